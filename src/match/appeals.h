#pragma once
#include "math/vectors.h"

struct GameMatch;

/// Who stands near the place where the ball went out claims it, by an arm. Of the kicker's own side they only join in.
void claimBall(GameMatch& match, XVector2 outPoint, XNumber opponentsWithin = 4);
