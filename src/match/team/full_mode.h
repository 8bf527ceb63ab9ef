#pragma once
// The match, for rules with a memory that it shares with the coach mode: its classes, and where it differs.
#include "math/vectors.h"

struct GameMatch;
struct GroundData;
struct MatchTeam;
struct Player;

struct FullMode {
    using Player = ::Player;
    using Team = MatchTeam;

    static GameMatch& match(const Team& team);
    static bool startsInGoal(const Player& player);    ///< by the line-up
    static bool isOnBackLine(const Player& player);    ///< now
    static bool runsToCross(const Player* player);
    static XVector2 soon(const Player& player);        ///< where he will be in 200 ms
    static bool isInOpenPlay(const Team& team);
    static const GroundData& pitch(const Team& team);
    static XVector2 ballBase(const Team& team);
    static int rankAmongEquals(const Player& player);  ///< throw-ins: which of two equal attackers comes first
    static constexpr bool looksFartherBack = true;     ///< crosses: at the line of two frames ago, not of one
};
