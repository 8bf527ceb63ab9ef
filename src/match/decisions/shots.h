#pragma once
// A shot: from the stick and the charge to where the ball goes, and what the goalkeeper can do about it.
//
// Nobody hits what he aims at. The aim meets the goal line somewhere; a draw says whether the shot is good, another one
// whether the goalkeeper gets there; from both follows where in the mouth or beside it the ball is sent, and how fast.
// The order of the draws is part of the rules: goalkeeper, place, speed.
#include <span>

#include "config/settings/shooting.h"
#include "football/goal_types.h"
#include "match/ball/lofted_kick.h"

struct Area3DDataConfigItem;
struct GameMatch;
struct Player;
struct ShootActionResult;
struct ShootSpeedConfigItem;

// ---- the whole shot ----

/// The shot that he plays now, with the touch that he plays. `kickEnergy`: in percent. DRAWS. WRITES the goalkeeper's
/// chances down for him.
KickResult GetShootResult(XGoalTypeEnum goal, Player& player, XVector2 inputDir, XNumber kickEnergy,
                          const ShootActionResult& touch);
/// Where a shot that he thinks of would go. DRAWS, and WRITES whether it would miss.
XVector2 GetAutoShootDir(XGoalTypeEnum goal, Player& player, XVector2 ballPos, XVector2 inputDir, XNumber kickEnergy);
/// He shoots with an opponent at his shoulder.
bool isPressed(const Player& shooter);
/// The ball flies from a user's foot, and the draw has let this goalkeeper see in time where to.
bool hasReadShot(const Player& keeper);

// ---- its aim and its power ----

/// A ball behind a goal line counts as in front of it.
XVector2 CheckBallPos(const GameMatch& match, XVector2 ballPos);
/// The stick's direction, turned to the goal as far as it points wide of it; without one, his own way to the goal.
XVector2 GetCorrectInputDir(const Player& player, XVector2 ballPos, XVector2 inputDirection);
struct ShootRange { XVector2 v2_left, v2_right; };
/// How far to the left and right of the goal a stick may aim.
ShootRange GetShootHorizontalRange(const Player& player, XVector2 ballPos);
/// The direction itself where it lies in the range, else the nearer limit.
XVector2 GetInAngleDir(XVector2 inputDirection, ShootRange range);
/// The power of a shot in percent: the charge, 0 to 1, but no less than it needs from there.
XNumber GetCorrectEnergy(const Player& player, XVector2 ballPos, XNumber inputEnergy);
XNumber GetMinEnergy(const Player& player, XVector2 ballPos);
/// The force of a charge when `bestForce` is the right one: whoever comes near it, hits it.
XNumber getShootForce(XNumber inputEnergy, XNumber bestForce);

// ---- where it goes ----

struct ShootPlace {
    XVector2 point;
    bool isSuccess = true;                             ///< it is a good one
};
/// DRAWS. `plan_Y`: by how much the shooter is better than the goalkeeper.
ShootPlace GetShootPoint(XGoalTypeEnum goal, Player& player, XVector2 ballBasic, XVector2 kickDir, XNumber kickEnergy,
                         XNumber plan_Y);
/// The same for a dead ball. DRAWS once: the longer and harder the shot, the farther aside.
XVector2 GetShootFreeKickShootPoint(XGoalTypeEnum goal, const Player& player, XVector2 ballPos, XVector2 kickDir,
                                    XNumber kickEnergy);
/// DRAWS once: one of the entries, the heavier the likelier.
int GetIndex(std::span<const XNumber> list_pi);
/// Out of the dead corner beside a post, or into it. `roll`: 1 the goalkeeper gets there, 2 he is beaten. DRAWS.
XVector2 ShootPointCorrect(Player& player, const Player* oppGk, XVector2 point, int roll);

// ---- how fast, and with which curl ----

/// The shot's velocity and flight to a point. `roll` as above. DRAWS.
KickResult GetShootSpeed(XGoalTypeEnum goal, Player& player, XVector2 kickDir, XVector2 shootPoint, XNumber kickEnergy,
                         const ShootActionResult& touch, int roll);
/// DRAWS. Its velocity, as long as nobody is in its way.
XVector3 GetKickVelocity(Player& player, XGoalTypeEnum goal, XVector2 kickDir, XNumber kickEnergy);
/// Over the ground. DRAWS only where the goalkeeper gets there.
XVector3 GetVHor(const Player& player, const ShootSpeedConfigItem& row, XVector2 kickDir, XNumber energy, int roll);
/// Upwards. DRAWS.
XVector3 GetVVer(Player& player, XGoalTypeEnum goal, const ShootSpeedConfigItem& row, XNumber energy);
/// Where the spin pushes the ball, in degrees. `radian_type`: 1 and -1 for its two sides; without one there is no spin.
XNumber GetBeta(XVector3 hor, int radian_type, XNumber& w);

// ---- how good he is at it ----

/// His ability for such a shot from there.
XNumber GetShootProperty(const Player& player, XGoalTypeEnum goal);
/// A factor for how high it goes: the worse he is, the more it varies. DRAWS, for headers under pressure twice.
XNumber GetShootSpeedVRate(Player& player, XGoalTypeEnum goal, XNumber energy, XNumber spread);
XNumber GetShootSpeedHRate(const Player& player, XNumber share);
/// The chance of a good shot, 0 to 1. `dis_deviation`: how far outside the mouth he aims, in cells of half a metre.
XNumber GetShootSuccessRate(const Player& player, XGoalTypeEnum goal, XVector2 ballBasic, int dis_deviation,
                            XNumber plan_Y);
struct ShootFactors { XNumber down, up; };
ShootFactors GetShootSuccessConfig(std::span<const ShootConfig::ShootParamsConfig> conf, XNumber param);

// ---- passes with spin ----

/// The flight of a lofted pass, see lofted_kick.h, with the spin that his present touch gives to the ball.
KickResult GetPassThroughHighResult(const Player& player, XVector3 velocity, XNumber y0,
                                    const FootballConfig::PassThroughHighAccelerate& c, XNumber axParam);
/// Plays a pass that leaves the ground so that it runs on towards its target after the bounce, if the passer has an eye for
/// it. DRAWS at most once.
void KickBall_Rool(Player& player, XNumber deltaTime, XVector3 kickVelocity, XVector2 target, bool aggravateRotate);

// ---- ranges ----

/// The part of a range of directions, from left to right, within `angle` of `dir`.
std::optional<ShootRange> GetAngleCrossRange(XNumber angle, XVector2 dir, ShootRange range);
struct NumberRange {
    XNumber min, max;
    bool operator==(const NumberRange&) const = default;
};
std::optional<NumberRange> GetCrossRange(NumberRange a, NumberRange b);
