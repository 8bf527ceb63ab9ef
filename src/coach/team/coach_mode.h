#pragma once
// The coach mode, for rules with a memory that it shares with the other one: its classes, and where it differs.
#include "math/vectors.h"

struct CGameMatch;
struct CMatchTeam;
struct CPlayer;
struct GroundData;

struct CoachMode {
    using Player = CPlayer;
    using Team = CMatchTeam;

    static CGameMatch& match(const CMatchTeam& team);
    static bool startsInGoal(const CPlayer& player);
    static bool isOnBackLine(const CPlayer& player);
    static bool runsToCross(const CPlayer* player);
    static XVector2 soon(const CPlayer& player);       ///< where he will be in 200 ms
    static bool isInOpenPlay(const CMatchTeam& team);
    static const GroundData& pitch(const CMatchTeam& team);
    static XVector2 ballBase(const CMatchTeam& team);
    static constexpr int rankAmongEquals(const CPlayer&) { return 0; }   ///< throw-ins: equal ones keep their order
    static constexpr bool looksFartherBack = false;    ///< crosses: at the line of one frame ago
};
