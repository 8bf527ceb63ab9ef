#pragma once
// How footballers of the match run without the ball, for rules that it shares with the coach mode.
#include "match/team/full_mode.h"

struct SupportRuns : FullMode {
    // ---- footballers ----

    static XVector2 target(const Player& player);
    static XVector2 wayPoint(const Player& player);
    static XVector2 headsFor(const Player& player);
    static XVector2 basePosition(const Player& player);
    static XVector2 formationPlace(const Player& player);
    static bool isAtBall(const Player& player);
    static bool presses(const Player& player);

    // ---- the ball, and who has it ----

    static const Player* carrier(const Team& team);
    static bool hasBall(const Team& team);
    static bool isBallRolling(const Team& team);
    static XVector2 ballPlace(const Team& team);
    static XVector2 ballDirection(const Team& team);
    static XVector2 ballVelocity(const Team& team);
};
