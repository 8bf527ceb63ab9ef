#pragma once
// Where a ground pass to a team-mate should be played, and how: so that he is there before the ball and nobody else.
#include "config/settings/passing.h"
#include "football/kicks.h"
#include "match/fields.h"

struct Football;
struct MatchTeam;

/// Where a ground pass finds the receiver. WRITES and DRAWS as the judge below.
XVector2 GetPositionToPassTo(Player& kicker, Player& receiver);
/// The same for a lofted pass: some steps ahead of him, or aside of an opponent who is as near. DRAWS once to three times.
XVector2 GetPassHighPositionTo(const Player& receiver);
/// Where he will be when a ball from the passer's place has come to him.
XVector2 PlayerReciveBallPosition(const Player& player, const Player& passer);
/// How a throw-in to there leaves his hands. The distance alone decides, not how hard he swings.
PassBallConfig::KickBallSpeedCalculateParams::Result throwInTo(const Player& thrower, XVector2 place);

/// He can be served somewhere around where he will be. DRAWS twice for each place that it looks at.
bool receiverIsSafe(Player& receiver, Player& kicker);

/// Where a ground pass to its owner should be played, and how: so that he is there before the ball, no opponent gets it
/// on its way, and he has time for it. Worked out once a frame, for the first who asks.
struct JudgePositionToPassTo {
    // The answer.
    XVector2 passPosition;
    bool slowDown = false;                             ///< a slow one
    bool aggravateRotate = false;                      ///< with much spin
    bool smartFlip = false;                            ///< flicked over the foot of a defender
    PassSafeJudgeResult safeResult = PassSafeJudgeResult::None;
    XNumber lastTime;                                  ///< match time for which it holds
    FIELDS(JudgePositionToPassTo, passPosition, slowDown, aggravateRotate, smartFlip, safeResult, lastTime)

    struct Wish {
        XVector2 actionForward;                        ///< the direction of the kicker's touch
        bool passSuccess = true;                       ///< false: it is to fail
        bool isBodyDown = false, maySmartFlip = false, isPassFast = false;
    };
    /// DRAWS, and tells the opponents who of them will defend.
    void Judge(Player& receiver, XNumber curTime, Player& kicker, const Wish& wish);

    static XVector2 getSelectPointRefDirection(const Player& receiver, bool isPre);   ///< in which he would like to get it
    static bool NoEnemyAroundPos(XVector2 place, XNumber radius, const Player& receiver);
    /// DRAWS once for each opponent who stands close before the kicker, until one of them is too good for him.
    static bool passLineIsBlockByNearDefencer(const Player& kicker, XVector2 from, XVector2 target,
                                              const MatchTeam& defence);
};
/// What it says about a pass now.
JudgePositionToPassTo& getJudgePositionToPassTo(Player& receiver, Player& kicker,
                                                const JudgePositionToPassTo::Wish& wish);
