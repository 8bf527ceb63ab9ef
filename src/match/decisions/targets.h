#pragma once
// Where footballers run, corrected by those who run beside them; and the point at which a defence looks.
#include "match/fields.h"

struct Football;
struct GameMatch;

/// Ahead of the attacker on whom the defence gathers: where he will be, pushed on in the direction `referDir`. Nearly
/// all rules of defending start from it. Worked out once a frame.
struct ControllerForwardPoint {
    XVector2 controllerFP, controllerFPreferDir;
    XNumber controllerFPTime = -1;                     ///< match time for which it holds
    FIELDS(ControllerForwardPoint, controllerFP, controllerFPreferDir, controllerFPTime)
};

/// WRITES the answer down for the rest of the frame.
const ControllerForwardPoint& GetControllerFP(GameMatch& match);
/// For any attacker; (0, 0) for none. The ball's path REMEMBERS what it was asked.
ControllerForwardPoint FpCalc(Player* man);

// To the other goal from a place, when nothing else decides the way: straight at its middle from the goal line, and the
// farther out, the more along the pitch. `oppBottomLine`: that side's goal line.
XVector2 GetNoInputShootDir(XVector2 sixPoint, XNumber oppBottomLine, XVector2 oppDoorCenter);   ///< for a shot
XVector2 GetPassThroughAttackDir(XVector2 sixPoint, XNumber oppBottomLine, XVector2 oppDoorCenter);   ///< for a run

/// Who is about to get a pass goes on as he runs: he is fast, and the ball is near the man who will play it.
bool PassTargetShouldLock(const Player& player, XVector2 ballPos);

// ---- his point, corrected ----

/// Keeps out of the way of his team's steered footballer: within 4 metres of him, and until he is 6 metres away. WRITES
/// which of the two holds.
XVector2 GetAvoidDefenceControllerCorrect(Player& owner, XVector2 place);
/// No deeper than his team's last line but one, as long as his man isn't.
XVector2 GetAvoidDefendTooDeepCorrect(Player& owner, XVector2 place);
/// Steps aside for the attacking side's steered footballer. WRITES the time of it.
XVector2 getGiveWayCorrect(Player& owner, XVector2 place);
