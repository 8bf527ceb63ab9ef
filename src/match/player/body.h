#pragma once
// How high the parts of a footballer's body are, in metres, and his thigh when he lifts it. By them he judges a ball in the air.
#include "math/number.h"

namespace body { inline constexpr XNumber ankle = 0.25_x, knee = 0.5_x, hips = 1, thigh = 1.1_x, chest = 1.4_x, head = 2; }
