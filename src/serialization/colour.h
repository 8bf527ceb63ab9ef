#pragma once
// Lets fields hold colours.
#include "math/colour.h"
#include "serialization/fields.h"

RAW_TYPE(colour, float, "r g b a")
