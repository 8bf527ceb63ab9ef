#pragma once
// Where a defender stands who does not press the ball, by the job that he has. Goals send him there; others ask them
// where he would go.
#include <optional>

#include "config/interpolation.h"
#include "football/sides.h"
#include "match/fields.h"
#include "match/player/records.h"

struct DefenceAreaResult;
struct Football;

/// The area in which he acts while his side defends. A lesson may give him one of its own.
DefenceAreaResult GetDefenceActiveArea(const Player& defender);

// ---- marking an attacker ----

/// The attacker's way to the goal, turned towards the side on which the ball is: the more, the farther it is `across`.
struct BreakThroughWay {
    XVector2 dir;
    XNumber angle;                                     ///< by which it is turned, in degrees
    XNumber across;
};
/// `side`: the defenders'.
BreakThroughWay getDefenceBreakThroughDir(const Football& ball, XVector2 attacker, TeamPosition side);

/// Brings a defender's point to the attacker's side of the offside line, onto the pitch and into the area in which he
/// acts. WRITES as `MatchTeam::GetOffsideCursor` does.
XVector2 fixDefenceTargetPos(Player& defender, XVector2 point, XVector2 attacker);

/// What is left of the distance to his man when that one comes near the line that bears the pressure; 1 for nobody.
/// `byOwnPlace`: more of it is left to who is already far up.
XNumber getNeedKeepPointParamA(const Player& defender, const InterpolationConfig& byMan,
                               const InterpolationConfig& byOwnPlace);

/// What the gap between an attacker's skill and a defender's is worth: `winFrom` for the better defender, `winTo` for the
/// better attacker. Between which gaps it changes depends on how good one of them is.
XNumber getValueByPropertyVSProperty(XNumber attack, XNumber defence, bool defenceAsBase,
                                     const InterpolationConfig& deltaDown, const InterpolationConfig& deltaUp,
                                     XNumber winFrom, XNumber winTo);
/// Where a marker steps out of a corridor whose side, from a to b, lies between his man and his place: five metres from
/// his man, still on that side. Nothing when it doesn't.
std::optional<XVector2> GetCrossCorrctPoint(const Player& player, XVector2 oppPos, XVector2 targetPos, XVector2 a,
                                            XVector2 b);

// ---- the back line ----

/// In his place of the line, but across the pitch in the way of an attack from `from`. WRITES as above.
XVector2 GetDefenderBlockPoint(Player& defender, XVector2 from);
/// Between whom and him the door must be shut: the other centre-back. Null for any but centre-backs.
Player* GetNearMidCB(const Player& defender);

// ---- without the ball's owner, and beside the one who presses him ----

/// Where he marks `attacker`, who is at `place`. `last`: how he did it so far. WRITES how he doubles up with others.
PointTypeData getTargetPos(Player& defender, Player* attacker, XVector2 place, DefenceType last);
/// Where he helps the steered footballer against the attacker on whom the defence gathers; nothing when there is none.
/// WRITES which gap he closes.
std::optional<XVector2> GetHelperPoint(Player& owner);
/// Who is close to his own goal line meets an attacker ahead of it. `linePos`: where he would, on the way from `fp`.
XVector2 OffsideCorrect(const Player& owner, XVector2 fp, XVector2 linePos, XVector2 refer);
