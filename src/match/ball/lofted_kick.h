#pragma once
#include "config/settings/ball.h"
#include "match/ball/kick_result.h"

/// The flight of a lofted pass, without spin: `velocity` and height of the kick, what slows the ball as it rises and
/// falls, and `axParam`, what slows it over the ground.
KickResult GetPassThroughHighResult(XVector3 velocity, XNumber y0, const FootballConfig::PassThroughHighAccelerate& c,
                                    XNumber axParam);
