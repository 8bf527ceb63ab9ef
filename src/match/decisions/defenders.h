#pragma once
// How well a defender stands, and which defender does what: who helps the one whom the user or the tree steers, and who
// takes over under a high ball. `fp` is the point at which the defence looks, see targets.h.
//
// Most answers hold for a frame. Many also know the last answer, and change only for a clear difference.
#include <optional>

#include "football/team_ai.h"
#include "match/fields.h"
#include "math/vectors.h"

struct Football;
struct GameMatch;

// ---- where a defender is effective: in front of the attack, the nearer the more he stands aside ----

/// `Has`: he has the attack under control there. `CanBe`: he can still get it. `isIn`: he was there before, which makes
/// the area larger. `isFpCloseBackLine`: near the own goal it is smaller.
bool CheckEffectiveArea(GameMatch& match, XVector2 place, bool isIn, bool isFpCloseBackLine, AreaEffectively area);
/// The same for a footballer, from one decision of his tree to the next. WRITES the answer.
bool CheckHas(Player& player, std::optional<XVector2> checkPos = {});
bool CheckCanBe(Player& player, std::optional<XVector2> checkPos = {});
/// He takes part in defending against the ball's owner, and is effective. WRITES as these two.
bool IsEffectiveDefender(Player& player, AreaEffectively area);
/// One of the defenders is, but not `except` or a goalkeeper. WRITES as above.
bool IsEffectivelyDefended(GameMatch& match, const Player* except, AreaEffectively area);
/// The same by direction and distance from the attacker. WRITES what each of them answers.
bool HasEffectivelyDefenceArea(Player* host, bool exceptControllerOrFrontP, AreaEffectively area);

// ---- judging one. They WRITE their answers ----

bool IsFpCloseBackLine(Player& player, std::optional<XVector2> checkPos = {});   ///< the attack is near his goal line
bool CanDefend_Point(Player& player, XVector2 point, bool isIn);
bool CanDefend_Fp(Player& player, XVector2 fp);
/// Where he will be when the attack arrives.
XVector2 GetFuturePoint(Player& player);
/// He can still get in front of the attack. WRITES the answer if `isFp`.
bool DefenderCanMeetToManualDefenceClassicalPoint(Player& player, XVector2 fp, bool isFp);
/// 0 for the best placed, to 4.
int getValidDefenceLevel(Player& player);
bool isInDuel(const Player& player);                   ///< he is busy with the man who has the ball
/// He was sent against this man, and is at it.
bool IsBallControllerDefenser(const Player& ballController, const Player& oppoPlayer);
bool IsNeedKeepDis(Player& player);                    ///< he keeps off his man instead of closing him down
/// He runs so fast that he has to brake before he can turn to `target`.
bool IsConditionInNeedStopArea(const Player& host, XVector2 from, XVector2 target, bool isWide, bool& wasIn);
bool IsExactAccess(const Player& player);              ///< his team has given him a man to mark
bool teamMatesCanHelp(const Player& player);           ///< one of them stands between him and their goalkeeper
bool IsMainMarker(const MatchTeam& team);              ///< its steered footballer is just passing the ball

// ---- attackers without the ball. They WRITE their answers ----

/// He stands goal-side of him, or near enough beside him.
bool CanDefenceNoBallPlayer(const Player& attacker, Player& defender);
/// An opponent runs into the room between the line that bears the pressure and another one.
bool OppPlayerThreat(MatchTeam& team, XNumber crossLine);
/// They threaten to get behind his side's defence before supports reach the line from which they can be played onside.
bool ConditionOppPlayerThreatCalc(const Player& defender);

// ---- choosing one ----

XVector2 getValidDefenceTargetPos(const Player& player);   ///< where he counts as standing
/// His way to a point, as it counts for defenders: shorter for the last choice.
XNumber GetL(const Player& player, const Player* last, XVector2 point, bool useBasePoint);
/// The nearest to a point, with the last choice and those of `preferred` ahead.
Player* DefenderBestDisPalyer(const std::vector<Player*>& list, const std::vector<Player*>* preferred, Player* last,
                              XVector2 point, bool useBasePoint);
/// The one who has to go the least way across the pitch to his place.
Player* OldBestPlayer2(const std::vector<Player*>& list, Player* last);

// ---- for a defending team, once a frame and in this order ----

void ActionChangeController(MatchTeam& team);          ///< WRITES its `defenderHelper`
void ActionChangeOldDefenderHelper(MatchTeam& team, Player* lastDefenderHelper);   ///< WRITES its `oldDefenderHelper`
void HighBallSwitch(MatchTeam& team, Football& ball);  ///< WRITES its `PassHighFutureController`
/// WRITES: steers him, when the time has come. Says whether it did.
bool NeedHighBallSwitch(MatchTeam& team, Football& ball);
/// A high ball comes down near the steered footballer: the user may not switch away.
bool NoManualSwitchInHighBall(MatchTeam& team, const Football& ball, XNumber height);
/// A better placed defender than the steered one, or null. WRITES as the judgements above.
Player* updateController_ByValid(MatchTeam& team);
/// While the ball is so far from his goal, he holds the line.
bool IsBelongMustPlayer(const Player& defencePlayer);
/// Who is steered instead of somebody who has to hold the line: the first of the list, if he need not. Else that one himself.
Player* GetFinalDefencer(Player* tempController, const std::vector<Player*>& list);
/// The steered defender does not hold the attack alone. WRITES as the judgements above.
bool calConditionDefenderCannotDefence(MatchTeam& team, Player& steered, XVector2 fp, XVector2 attackDir, XVector2 ballBase);
