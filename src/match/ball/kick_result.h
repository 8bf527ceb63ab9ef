#pragma once
// What the shot and pass solvers hand to the ball with a kick: how the flight is shaped.
#include <optional>

#include "football/goal_types.h"
#include "math/vectors.h"

struct ShootSpeedConfigItem;

/// How well a free kick was drawn, from the taker's touches: it sets the spin.
struct FreeKickData { XNumber n0, nHor, nVer; };

/// A flight through the air's resistance.
struct AirDragCurveData {
    const ShootSpeedConfigItem* config = nullptr;      ///< resistance and curl by speed
    bool isFirstEquation = false;                      ///< spin counts until the first bounce. The predictor clears it.
    int rotateType = 0;                                ///< 0 no curl, 1 to one side, any other value to the other side
    XNumber radian;                                    ///< the kicker's attribute for curled shots
    std::optional<FreeKickData> data_freeKick;
    XNumber w;                                         ///< spin
    XNumber vx_average;                                ///< the flight's mean speed over the ground
    XNumber beta;                                      ///< where the spin pushes the ball, in degrees
    XNumber realDistance;                              ///< over the ground
    XGoalTypeEnum goal{};                              ///< some kinds of shot fall faster than others
};

/// A solved kick. The predictor writes to it while it follows the ball: NEVER use one for a second kick, not even after
/// one that was only tried.
struct KickResult {
    ENUM_INSIDE(CurveType, None, Banana, ThroughHigh, AirDrag)

    CurveType type = CurveType::None;
    XVector3 v;                                        ///< the kick's velocity
    XVector3 a;                                        ///< curl and lift, or what slows a high through ball
    XNumber ay2;                                       ///< how fast a high through ball falls, above zero
    XNumber z_q, y_q;                                  ///< what is left of curl and lift later on
    XNumber t0, t1, t2;                                ///< highest point, landing, end of the full curl
    XNumber w, beta;                                   ///< spin, and where it pushes the ball, in degrees
    std::optional<AirDragCurveData> data_airDrag;
    XVector2 shootPoint;
};
