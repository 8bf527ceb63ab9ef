#pragma once
#include "match/leaves/leaf_view.h"

/// DRAWS. How hard a computer side shoots, from 0 to 1: too hard or too soft, the weaker it shall look.
XNumber GetShootForce(const Player& host);
