#pragma once
// Which defender does what: who helps the one whom the user or the tree steers, who takes over under a high ball, and
// who stands where he can really defend. `fp` is the point at which the defence looks, see targets.h.
#include "football/team_ai.h"
#include "match/fields.h"

struct Football;

// Bodies come with the rules of defending.

// ---- choosing one ----

/// `place` lies in the area in which he may help. WRITES the answer, which widens the area next time.
bool IsInDefencerHelperArea(Player& host, XVector2 place);
/// The one whose place in the formation is nearest to `fp`, of those in whose area it lies; `lastBest` counts 2 metres
/// less. WRITES as the test above.
Player* AreaBestFit(const std::vector<Player*>& list, const Player* ignore, const Player* lastBest, XVector2 fp);
/// The nearest to a point, with the last choice and those of `preferred` ahead.
Player* DefenderBestDisPalyer(const std::vector<Player*>& list, const std::vector<Player*>* preferred, Player* last,
                              XVector2 point, bool useBasePoint);
/// The one who has to go the least way across the pitch to his place.
Player* OldBestPlayer2(const std::vector<Player*>& list, Player* last);
/// Whether the next of two defenders is nearer; one who has priority counts four fifths.
bool CompareL(XNumber current, XNumber next, bool currentHasPriority, bool nextHasPriority);

/// Whom `GetDefenceArray` leaves out.
struct HelperRules {
    bool whoMarks = false, whoIsOutside = false, whoComesLate = false, whoCannotDefend = false, whoPlaysAhead = false;
};
/// Defenders who may help: those who stand best between attacker and goal. WRITES into a list of the match, which holds
/// until the next call, and as the tests that it makes.
const std::vector<Player*>& GetDefenceArray(MatchTeam& team, XVector2 fp, HelperRules without);

// ---- judging one ----

/// He can still get in front of the attack. WRITES the answer if `isFp`, which makes it easier next time.
bool ConditionDefenderCanMeetToManualDefenceClassicalPoint(Player& player, XVector2 fp, bool isFp);
bool IsExactAccess(const Player& player);              ///< his team has given him a man to mark
bool IsMainMarker(const MatchTeam& team);              ///< its steered footballer is just passing the ball

/// In front of `fp` a defender has the attack under control (`Has`), or can still get it (`CanBe`). The area is wider
/// for whoever was in it last time.
bool CheckEffectiveArea(XVector2 place, bool isIn, bool isFpCloseBackLine, AreaEffectively area);
/// Any defender does, `except` apart if he is not needed. WRITES what each of them answers.
bool IsEffectivelyDefended(Player* except, AreaEffectively area);
/// The same by direction and distance from the attacker. WRITES what each of them answers.
bool HasEffectivelyDefenceArea(Player* host, bool exceptControllerOrFrontP);
/// He runs so fast at a place that he has to brake before he can turn there. `wasIn` makes the area wider, and takes
/// the answer.
bool IsConditionInNeedStopArea(const Player& host, XVector2 target, XVector2 place, bool isWide, bool& wasIn);

// ---- for a defending team, once a frame and in this order ----

void ActionChangeController(MatchTeam& team);          ///< WRITES its `defenderHelper`
void ActionChangeOldDefenderHelper(MatchTeam& team, Player* lastDefenderHelper);   ///< WRITES its `oldDefenderHelper`
void HighBallSwitch(MatchTeam& team, Football& ball);  ///< WRITES its `PassHighFutureController`
/// WRITES: steers him, when the time has come. Says whether it did.
bool NeedHighBallSwitch(MatchTeam& team, Football& ball);
/// A high ball comes down near the steered footballer: the user may not switch away.
bool NoManualSwitchInHighBall(const MatchTeam& team, const Football& ball, XNumber height);
