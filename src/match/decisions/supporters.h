#pragma once
// Attackers without the ball: which places are free for them, and how good they are.
#include <optional>

#include "football/goal_types.h"
#include "football/team_ai.h"
#include "match/fields.h"

struct Football;
struct GameMatch;

/// Who may have which place: the one whose wish has the higher priority, and keeps others this far away.
struct PlaceConflict { bool yields = false; XNumber range; };

// ---- how good is a footballer's place? All 0 to 100, but for the threat ----

XNumber attackScore(const Player& player);             ///< for a shot: near the goal, and wide open
XNumber passScore(const Player& player, XNumber ownAttackScore);   ///< for a pass: neither near nor far
/// How dangerous the ball is for the side that defends: its place, and how near its owner's team is.
XNumber BallThreatValue(const GameMatch& match, XVector2 ballPos);
/// A high pass flies so long that he is there first.
bool CouldInterceptPassHigh(const Player& controller, const Player& receiver, const Player& intercepter, XNumber speed);

/// Nobody of a team reaches a pass that takes `time` seconds. `toUp23`, `toDown23`: metres of its way after which it
/// rises over 2.3 metres, and after which it falls below that.
bool IsBallPathSafe(const MatchTeam& team, XVector2 from, XVector2 to, XNumber speed, XNumber time, XNumber toUp23,
                    XNumber toDown23);
/// With which the ball would leave for him in a high pass.
XVector3 GetPassHighVelocity(const Player& target, const Player& passer);

// ---- keeping places apart ----

PlaceConflict CheckConflictProperty(const Player& host, const Player& other);
/// Moves a place out of the way of team-mates who come first, onside and on the pitch. WRITES the circles of his head
/// goal.
XVector2 CheckGoalPositionBeTaken(XVector2 place, Player& owner, Football& ball, bool checkOffside);
XVector2 CheckPredictOffside(XVector2 place, const Player& owner);
/// Bends his foreseen place towards where he would defend best, when he is far from the ball's way.
XVector2 CorrectFirst(Player& host, XVector2 place);
XVector2 CalcBasePositionPredict(Player& player);      ///< where an attack wants him: bent like that, onside, on the pitch
/// His run stays out of the way of the steered footballer.
bool IsTargetPointNoBlockController(const Player& owner, XVector2 target, bool isInGoal, bool onlySegment);
bool isParallel(const Player& owner, XVector2 place, XVector2 ballBase, bool isInGoal);   ///< to an opponent near him

/// A user asks for a through ball to him: where he runs meanwhile. Nothing otherwise.
std::optional<XVector2> placeAhead(const Player& player);

/// A user's side has got past their defence, or just taken a corner: where in the box he runs, if he is one of the three who are farthest
/// forward. Nothing otherwise.
std::optional<XVector2> placeOnBreak(const Player& player);

// ---- the point that his team gives him, once a frame ----

Player* GetMyDefencerPlayer(const Player& player);     ///< who marks him, or null
XVector2 headsFor(const Player& player);               ///< where he runs freely, else where he will be in 200 ms
/// He stands, or is about to, where the ball would have to pass on its way to a place. Nobody never does.
bool IsBlockCondition(const Player* player, XVector2 ballBase, XVector2 place);
/// When a user passes nobody knows beforehand: his mates stay a step behind where the line will be in a moment.
XVector2 heldOnside(const Player& player, XVector2 place);
/// Onside and on the pitch. WRITES as `MatchTeam::GetOffsideCursor` does.
XVector2 PreventOffsetAndOutCorrect(const Player& player, XVector2 place);

/// WRITES his target: held back while the ball is played past defenders, else his point or the best of its corrections.
void SupplyCorrect(Player& player, Football& ball);

XGoalHeadTypeEnum GetGoalBySupplyType(SupplyType type);
XVector2 GetSupplyByPointType(SupplyPointType point, const Player& host);
