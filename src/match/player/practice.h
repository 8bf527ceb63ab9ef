#pragma once
// What the practices measure on one footballer. Each of the two has a record while such a practice runs.
#include <functional>

#include "football/kicks.h"
#include "football/moves.h"
#include "football/touch_search.h"
#include "match/fields.h"

struct DribbleKickAreaDataConfigItem;

/// Who is measured on the benches, and against whom.
inline constexpr int testedPlayer = 1001, testedOpponent = 2001, testedKeeper = 2000;

/// Running from one point to another: four moments are stamped on the way.
struct PracticeData_RunSpeed {
    Player* opp = nullptr;                             ///< the other runner
    bool isEnd = false;                                ///< he has arrived
    XNumber sprintSpeedParam = 100, speedUpParam = 100;   ///< the abilities that were chosen
    XNumber speedUpStart = 4;                          ///< the speed at which he begins to sprint
    int startPoint = 18, targetPoint = 18;             ///< 1 to 35
    XNumber setAngle;                                  ///< degrees between his way and his first facing
    XNumber sprintSpeed, speedUp;                      ///< what follows from the abilities: a speed, a factor
    XVector2 startPos, targetPos;
    XVector3 forward;                                  ///< his first facing
    XNumber targetSpeed;
    // The start, the end of the first strides, the first frame at full speed, the arrival.
    XNumber x1, x2, x3, x4;                            ///< match time
    XVector2 pos_x1, pos_x2, pos_x3, pos_x4;
    bool enable_x1 = false, enable_x2 = false, enable_x3 = false, enable_x4 = false;   ///< still to come
    XNumber v1;                                        ///< his speed at the second
    XNumber angle;                                     ///< from his first facing to his way there
    std::function<void(PracticeData_RunSpeed&)> callback;   ///< called at the last
    FIELDS(PracticeData_RunSpeed,
        opp, isEnd, sprintSpeedParam, speedUpParam, speedUpStart, startPoint, targetPoint, setAngle, sprintSpeed,
        speedUp, startPos, targetPos, forward, targetSpeed, x1, x2, x3, x4, pos_x1, pos_x2, pos_x3, pos_x4, enable_x1,
        enable_x2, enable_x3, enable_x4, v1, angle)
};

/// One touch of a steal, played under exact control: the ball lies in a corner of the touch's box.
struct StealTraining {
    ENUM_INSIDE(State, None, WaitExec, Running)        // nobody trains; he is to play it; he has, and runs on
    State state = State::None;
    const Area3DDataConfigItem* touch = nullptr;
    std::array<int, 3> corner{};                       ///< 0 or 1: to the right, up, ahead
    XNumber kickSpeed;
    XVector3 targetForward = XVector3::right;          ///< where he runs on
    std::optional<bool> narrowly;                      ///< in a duel: whether his last draw would win him the ball
    FIELDS(StealTraining, state, touch, corner, kickSpeed, targetForward, narrowly)
};

/// One touch of a dribble, played under exact control: where the ball lies in its box, and where in the touch's ranges
/// the kick is.
struct DribbleTraining {
    ENUM_INSIDE(State, None, WaitExec, Running)        // as for a steal
    /// Until when nothing may break the touch off: the next action, the kick, or a share of the animation. `Origin`: as
    /// in a match.
    ENUM_INSIDE(InputType, ActionEnd, KickTime, Origin, NormalizeTime)
    State state = State::None;
    const DribbleKickAreaDataConfigItem* data = nullptr;
    DribbleCfgType dribbleType = DribbleCfgType::Train;    ///< the table in which it stands
    TarKickSpeedType tarSpeedType = TarKickSpeedType::Normal;
    XNumber dirFactor, xParam, zParam;                 ///< 0 to 1: the direction; across the box, and along it
    InputType inputType = InputType::ActionEnd;
    XNumber inputNormalizedTime;
    XNumber inputAngle;                                ///< degrees from the way of the ball to where he runs on
    bool forceNerverInterrupt = false;                 ///< the touch is being played
    XVector3 targetDribbleForward;                     ///< where the ball goes
    FIELDS(DribbleTraining,
        state, dribbleType, tarSpeedType, dirFactor, xParam, zParam, inputType, inputNormalizedTime, inputAngle,
        forceNerverInterrupt, targetDribbleForward)
};

/// One first touch, played under exact control: the ball lies in a corner of the touch's box, and leaves it as if it had
/// come in some way.
struct StopTraining {
    ENUM_INSIDE(State, None, WaitExec, Running)        // as for a steal
    ENUM_INSIDE(InputType, Origin, KickTime, ActionEnd, None)  // he holds the stick: all the time, from then on, never
    ENUM_INSIDE(PassType, Pass, PassHigh, None)        // what he plays next
    State state = State::None;
    const Area3DDataConfigItem* touch = nullptr;
    std::array<int, 3> corner{};                       ///< 0 or 1: to the right, up, ahead
    XVector3 kickDir;                                  ///< where the ball shall go; zero: anywhere
    int outDir = 25;                                   ///< the same as one of the table's sectors
    XVector3 ballVelocity;                             ///< with which it has come
    StopBallSpeedType speedType{};
    InputType inputType = InputType::Origin;
    XNumber inputAngle;                                ///< degrees from the way of the ball to the stick
    PassType passType = PassType::None;
    int passForce = 0;                                 ///< percent
    bool holdsStick = false;                           ///< now
    FIELDS(StopTraining,
        state, touch, corner, kickDir, outDir, ballVelocity, speedType, inputType, inputAngle, passType, passForce,
        holdsStick)
};

/// A kick out of the middle of a touch's box, to see how fast a ball the touch can send off.
struct KickTraining {
    bool start = false;                                ///< he is to kick; then the ball lies ready
    const Area3DDataConfigItem* touch = nullptr;
    XNumber hAngle, vAngle;                            ///< degrees from where he looks, to the side and upwards
    XNumber kickMaxSpeed;
    bool forceOnGround = false;                        ///< the ball lies at the bottom of the box
    XVector3 kickDir;
    FIELDS(KickTraining, start, touch, hAngle, vAngle, kickMaxSpeed, forceOnGround, kickDir)
};

/// Dribbling to a point.
struct PracticeData_Dribble {
    bool enable_end = false;                           ///< his arrival is still to come
    XVector2 endPos;
    std::function<void()> arriveEndPos;
    int frameStart = 0;                                ///< the match's frame at the start
    XNumber dribbleSpeed = 100;                        ///< his speed ability meanwhile
    bool isFiveDribble = true;                         ///< a touch every fifth step, not every second
    StealTraining steal;
    DribbleTraining touch;
    StopTraining stop;
    KickTraining kick;
    FIELDS(PracticeData_Dribble, enable_end, endPos, frameStart, dribbleSpeed, isFiveDribble, steal, touch, stop, kick)
};

/// He trains a steal; null when he doesn't.
StealTraining* stealTraining(const Player& player);
/// He trains a touch; null when he doesn't.
DribbleTraining* dribbleTraining(const Player& player);
/// He trains a first touch; null when he doesn't.
StopTraining* stopTraining(const Player& player);
/// He has trained it: from now on the stick is held as the training says, and a pass may follow.
void goOnAfterStop(Player& player, StopTraining::InputType moment);

/// On the steal bench: what was drawn for him.
void noteStealChance(Player& stealer, bool wins);
/// On the shooting bench he has struck the ball, and does nothing more.
void noteShot(Player& shooter, XNumber speed);
