#pragma once
// Small records that a team keeps.
#include "match/fields.h"

/// How well a computer side plays, out of the tables of difficulty. The numbers are rows there, or values of them.
struct AutoDifficultData {
    int freq = 1;                                      ///< its tree runs every so many frames; 0: only when it has to
    XNumber advanceDefenceTime;                        ///< seconds by which it sees a touch coming
    int defenderHelperDis = 0;                         ///< metres
    int dynamicAtt = 0, dynamicDefControl = 0, dynamicDefNoControl = 0;   ///< levels, see `LevelType`
    int level0 = 0, level1 = 0, levelDribble = 0;      ///< what the attacking level means
    FIELDS(AutoDifficultData,
        freq, advanceDefenceTime, defenderHelperDis, dynamicAtt, dynamicDefControl, dynamicDefNoControl, level0, level1,
        levelDribble)
};

/// Who is going to stop a ball that is about to be played, and where.
struct PrepareStopBall {
    Player* player = nullptr;
    XVector3 position;
    FIELDS(PrepareStopBall, player, position)
};

/// Where the team will get the ball: the earliest of the points that its footballers have asked for in this frame.
struct TeamGetBallData {
    XNumber timeIndex;                                 ///< match time for which it holds; -1: the ball was kicked since
    XVector2 targetPoint;
    XNumber dis2Ball, needTime;                        ///< how far the ball has to go there, and how long
    FIELDS(TeamGetBallData, timeIndex, targetPoint, dis2Ball, needTime)

    /// Where one of its men will get it. WRITES this, and his `useNew`.
    XVector2 cal(Player& man);
};

/// A goal as the windows tell it.
struct GoalInfo {
    std::string time, scorer;
    FIELDS(GoalInfo, time, scorer)
};

/// A slot of the line-up or of the bench, on the substitution board.
struct SubstitutionPlayerInfo {
    Player* role = nullptr;                            ///< who plays here; nobody on the bench or after a red card
    MatchPlayerInfo* info = nullptr;
    XNumber power = 100;                               ///< his stamina
    int yellowCard = 0;
    bool couldFight = true;                            ///< he may come on
    FIELDS(SubstitutionPlayerInfo, role, info, power, yellowCard, couldFight)

    bool redCard() const { return yellowCard > 1; }
    SubstitutionPlayerInfo clone() const { return {nullptr, info, power, yellowCard, couldFight}; }
    /// Another footballer takes the slot; the object on the pitch stays.
    void copy(const SubstitutionPlayerInfo& other) {
        *this = {role, other.info, other.power, other.yellowCard, other.couldFight};
    }
};
