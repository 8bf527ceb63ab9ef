#pragma once
// What the searches for a fitting touch answer, and what follows from it for a footballer's next action. A footballer
// keeps the answers until his goal plays them.
#include <array>

#include "football/moves.h"
#include "football/player_state.h"
#include "football/properties.h"
#include "football/touch_search.h"
#include "match/fields.h"

/// Degrees by which he may turn for the ball, in the order in which they are tried.
inline constexpr std::array<int, 9> CheatAngles{0, -15, 15, -30, 30, -45, 45, -60, 60};
/// The place of an angle in that list; 0 for any other.
constexpr int GetCheatAngleIdx(int cheatAngle) {
    for (size_t i = 0; i < CheatAngles.size(); ++i) if (CheatAngles[i] == cheatAngle) return int(i);
    return 0;
}

/// Whether the ball meets the box in which an animation's foot, head or hand can reach it.
struct Area3DResult {
    bool InArea = false;
    XNumber XParam, YParam, ZParam;                    ///< where in the box, 0 to 1: right, up, forward
    const Area3DDataConfigItem* conf = nullptr;        ///< the animation's row
    int cheatAngle = 0;                                ///< degrees by which the box was turned to reach the ball
    XNumber extraTime;                                 ///< seconds that the body needs to come into the first pose
    BallPathType ballPathType = BallPathType::Normal;  ///< the path on which the ball was sought
    XVector3 ballFix;                                  ///< moves the ball exactly into the box
    Area3dFitSpeedType fitSpeedType = Area3dFitSpeedType::FitNone;   ///< how well his speed suits the animation
    FIELDS(Area3DResult,
        InArea, XParam, YParam, ZParam, conf, cheatAngle, extraTime, ballPathType, ballFix, fitSpeedType)
};

/// The animation for a pass.
struct PassActionResult {
    bool quickPass = false;                            ///< the ball may be kicked at once
    bool canPass = false;
    Area3DResult res;
    XNumber angleParam;                                ///< degrees from his facing to the target
    const Area3DDataConfigItem* config = nullptr;
    XVector2 animDir;                                  ///< from where he kicks to the target
    XVector2 animForward;                              ///< where he looks while he kicks
    SpmoveLogicId spmoveId{};                          ///< the skill that plays it: `BackPass` or none
    FIELDS(PassActionResult, quickPass, canPass, res, angleParam, config, animDir, animForward, spmoveId)
};

struct StealActionResult {
    bool CouldSteal = false;
    int AnimationHash = 0;
    Area3DResult res;
    XNumber kickSpeed;
    bool CouldKick = false;
    StealMode mode{};
    FIELDS(StealActionResult, CouldSteal, AnimationHash, res, kickSpeed, CouldKick, mode)
};

struct InterceptActionResult {
    bool canIntercept = false, couldKick = false;
    int animationHash = 0;
    Area3DResult res;
    XNumber maxSpeed;
    FIELDS(InterceptActionResult, canIntercept, couldKick, animationHash, res, maxSpeed)
};

/// How he jumps over a ball that he must not touch.
struct AvoidBallData {
    int AnimationHash = 0;
    Area3DResult Area3DData;
    FIELDS(AvoidBallData, AnimationHash, Area3DData)
};
