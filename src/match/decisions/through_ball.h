#pragma once
// Passes into the room ahead of a runner: along the ground, where he meets the ball before anybody else, or over the
// defence.
#include "math/vectors.h"

struct Area3DDataConfigItem;
struct Player;

struct ThroughBall {
    XVector2 place;
    XNumber distance;                                  ///< of the pass, in metres
    XNumber arriveSpeed;
    Player* defencer = nullptr;                        ///< the opponent who will go for it, if anybody
    bool aggravateRotate = false;                      ///< it needs much spin
    bool isSafe = false;
};
/// The movement that is to play it, as far as that is decided.
struct ThroughTouch {
    const Area3DDataConfigItem* animConfig = nullptr;
    XVector2 animDir;
};

struct PassThroughDecision {
    /// Whom the user means: he who would run best for a ball of this charge, 0 to 1. WRITES how well it suits each.
    static Player* SelectAPlayer(Player& passer, XNumber energy);
    /// WRITES how safe it is. DRAWS nothing. Without a receiver: just ahead.
    static ThroughBall CalculateThroughPosition(Player& passer, Player* receiver, bool aggravateRotate = false,
                                                const ThroughTouch& touch = {});
    /// Where he is expected to get one: far ahead if he runs boldly (`radicalness`), along `dirBuff` where that counts.
    static XVector2 calculateThroughPos(Player& receiver, bool radicalness, XVector2 dirBuff);
};

struct PassThroughHighDecision {
    static Player* SelectAPlayer(Player& passer, XNumber energy);
    /// `useSixFrame`: for a kick 200 ms from now.
    static XVector2 CalculateThroughPosition(Player& passer, Player* receiver, XNumber energy, bool useSixFrame);
    /// Any other high ball of a user's man, for a mate: so that he need not stop or turn round for it.
    static XVector2 onHisRun(Player& passer, Player& receiver);
};

/// Where he would run for a through ball: towards the goal, and rather straight ahead while that is far.
XVector2 GetThroughDirection(const Player& receiver);
