#pragma once
// Will a pass arrive? Opponents may stand in its way, or be at its end before the receiver.
#include "football/kicks.h"
#include "math/vectors.h"

struct Football;
struct FutureController;
struct Player;

/// A pass that is thought of, or that is under way.
struct PassInQuestion {
    XVector2 place;                                    ///< where the receiver gets it
    Player& receiver;
    FuturePosType kind = FuturePosType::Pass;
    const XVector3* velocity = nullptr;                ///< if it is yet to be played; null asks about the ball as it flies
    bool isPre = false;                                ///< it is played 200 ms from now
    bool aggravateRotate = false;                      ///< with much spin

    bool isThrough() const {
        return kind == FuturePosType::PassThroughRadicalness || kind == FuturePosType::PassThroughConservatism;
    }
};
/// `opponents`: who will defend against it. The ball ends as it began. REMEMBERS where opponents get it, as
/// `getGetballPoint` does.
PassSafeJudgeResult PassSafeJudge(Player& passer, const FutureController& opponents, const PassInQuestion& pass);

/// The same for a ball on its way to `originPoint`, if it turned towards `passPoint` now. `None`, too, where it goes out or
/// where the receiver comes late.
PassSafeJudgeResult pointIsSafe(const FutureController& opponents, XVector2 passPoint, XVector2 originPoint, Football& ball,
                                Player* receiver, bool isPassThrough);

/// Where a defender will stand against the attacker who gets the ball at `meetPoint`. Null: the one on whom his side
/// gathers.
XVector2 GetDefencePointClassicPredict(const Player& defender, const Player* attacker, XVector2 meetPoint);
