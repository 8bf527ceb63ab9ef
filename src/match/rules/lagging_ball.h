#pragma once
// Formations must not jump with every touch of the ball, so they follow points that chase it. Both match modes let them
// chase by this rule.
#include "math/vectors.h"

struct BallAftering;

/// Where such a point is a frame later. How fast it may go along the pitch depends on how far the ball is from
/// `goalLineX`. Near the ball it goes straight at it, farther away as fast along both axes as it may.
XVector2 chaseBall(XVector2 point, XVector2 ball, const BallAftering& limits, XNumber goalLineX);
