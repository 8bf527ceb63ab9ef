#pragma once
// Does the ball come to where an animation's foot, head or hand will be? The footballer's side of that question: his
// body, his speed, opponents in the way. Goals ask it through the lists of animations (see match/touches/passes.h and its
// neighbours); dribbles, stops and slide tackles search by themselves (see area_checker.h).
#include "football/goal_types.h"
#include "football/kicks.h"
#include "football/touch_search.h"
#include "match/ball/kick_records.h"
#include "match/touches/touch_results.h"

struct Area2DDataConfigItem;
struct Area2DResult;

// ---- directions ----

XVector3 GetKickDir(const Player& player);             ///< the stick's, or where he looks
XVector3 GetKickDirInCharging(const Player& player);
XVector3 GetMotionKickDir(const Player& player);       ///< in which the touch that he plays sends the ball
XVector3 getCheatForward(const Player& player, int cheatAngle);            ///< where he looks once he has turned for it
XVector2 getKickBallPos(const Player& player);         ///< a metre from him towards the ball
/// The user's man, while the stick rests: he shall stand. The computer's men always run somewhere.
bool hasLetGo(const Player& player);
/// How fast he wants to go on with the ball.
TarKickSpeedType GetTarKickSpeedType(const Player& player);
StopBallSpeedType GetStopBallSpeedType(const Player& player, BallKickType lastKick);

// ---- one animation ----

/// Where the ball will be when his foot is there, as he sees it then. `extraTime`: seconds until the animation begins.
BallOffset getOffset(const Player& player, XNumber preJudgeTime, int cheatAngle, XNumber extraTime, BallPathType path);
/// Whether he is as fast as the animation begins, now that he has turned for it.
Area3dFitSpeedType checkActionFitSpeed(Player& player, const Area3DDataConfigItem& touch, const Area3DResult& found);
bool checkActionFitSpeed(Player& player, const Area2DDataConfigItem& step, XNumber x, XNumber z);
/// All of it for one row. `jumpHeight` is how high he can head a ball; `keepsLegsDown`: he may not reach for a high
/// one.
Area3DResult getArea3DRes(Player& player, XGoalTypeEnum goal, const Area3DDataConfigItem& touch, int cheatAngle,
                          XNumber extraTime, XNumber jumpHeight, bool keepsLegsDown);
/// It needs so much room that he cannot shield the ball meanwhile.
bool isWide(const Area3DDataConfigItem& touch);
/// An opponent would be struck with the ball, in his own half of the way to it.
bool IsBlockedWithBall(const Player& player, XVector3 touchPoint, const Area3DDataConfigItem& touch);
/// An opponent is so near to the touch that somebody would get hurt. Never in a penalty area.
bool checkDanger(const Player& player, XVector3 touchPoint);
/// The second moment suits him better than the first.
bool IsBetterKickTime(const Player& player, XNumber kickTimeCur, XNumber kickTimeNxt);
/// 0 to 100: how long he likes to wait for the ball.
void setTensity(Player& player, XNumber value);

// ---- the best of some ----

/// Nothing (`InArea` false) when none of them fits.
Area3DResult checkArea3D(Player& player, XGoalTypeEnum goal, const std::vector<int>& ids, int cheatAngle,
                         bool needMaxTime);
struct TouchWish {
    XNumber kickSpeed;                                 ///< the animation has to be able to give it
    int cheatAngle = 0;
    bool needInstepKick = false;                       ///< rather with the foot that he uses
    bool needMaxTime = false;
    bool isQuickPass = false;
};
Area3DResult checkArea3D(Player& player, XGoalTypeEnum goal, const std::vector<int>& ids, const TouchWish& wish);
int checkArea3D_empty(Player& player, const std::vector<int>& ids);        ///< without a ball; 0 for none

/// A step to the side that ends at a place, or at an opponent.
Area2DResult getArea2DRes(const Player& player, const Area2DDataConfigItem& step, XVector2 target);
Area2DResult cheatArea2D(Player& player, const std::vector<int>& ids, const Player& opponent);

// ---- may he play it at once? ----

/// His charge is full enough, or the ball is not his yet and he need not wait.
bool IsCanAutoKickBall(Player& player, XGoalTypeEnum goal);
/// The ball is about to be lost or to leave the pitch: he plays it as well as he can. Worked out once a frame.
bool CheckEmergency(Player& player);
/// He `kicksAtOnce`, and this is such a kick.
bool isAskedKick(const Player& player, XGoalTypeEnum goal);
/// And an opponent will be at the ball in a moment: the quickest touch that fits is the best one.
bool isRushed(const Player& player);
/// He is asked to kick a ball that drops, and an opponent who already goes up for it has it before a touch at that time: rather than stand
/// there he runs on at it, and is there when it comes off that one.
bool waitsInVain(const Player& player, XNumber time);
/// Nobody has touched the ball since he did, nor has it come back off the woodwork.
bool hasTouchedLast(const Player& player);
bool hasPlayedLast(const Player& player);              ///< and it has not only bounced off him
/// In open play a ball comes to him that somebody else has played: he takes it, however he stands or runs. So a user's man does with
/// one that has only bounced off him.
bool receives(const Player& player);
/// A user has turned the stick since his man began what he does with the ball.
bool turnsWithBall(const Player& player);
/// How his touch sends the ball: near a line a user's man plays it along the line, and only so far towards it that he can still turn it away. He
/// may walk it into their goal, but not into his own: there his thumb still points after a pass back.
XVector3 keptInPlay(const Player& player, XVector3 velocity);
/// For any of these he need not wait until a foot is down, if he runs or dribbles. Nor to bend a turn to where his user now wants him.
bool playsInStride(const Player& player);
/// He stretches for a ball that is a little out of a movement's reach, draws one that lies under him before his foot, and
/// plays one that bounces. `under`: how far he draws one, in metres.
void stretch(BallOffset& offset, const Area3DDataConfigItem& touch, XNumber under = 0.6_x);
/// From one frame to the next a ball that comes down steeply drops past all heights of a touch. He meets it in between.
void meetFalling(BallOffset& offset, const Area3DDataConfigItem& touch, XNumber upwards);
/// Headers go ahead, up to 90 degrees aside. Who is asked for one to an eighth behind that does not turn first: he glances the ball on.
int headedTo(const Player& player, int direction);
