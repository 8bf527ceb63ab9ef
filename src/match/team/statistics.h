#pragma once
// What a team did in a match: for the result, the commentary, and the report to the server. Goals, states and the team
// count most of it themselves, when it happens. Marked with (u): kept only for the side of this device's user.
#include "football/battle_report.h"
#include "football/formation.h"
#include "football/goal_types.h"
#include "football/match_info.h"
#include "match/fields.h"

/// How often somebody did something. Goals go by his card, cards by his `ID`.
struct GoalPlayerIdAndCount {
    int playerId = 0, goalCount = 0;
    FIELDS(GoalPlayerIdAndCount, playerId, goalCount)
};
/// The first time that somebody did it, on the match clock.
struct GoalPlayerIdAndTime {
    int playerId = 0, goalTime = 0;
    FIELDS(GoalPlayerIdAndTime, playerId, goalTime)
};

struct MatchStatiticsData {
    /// By the goal that played them.
    struct PassCount {
        XGoalTypeEnum goal{};
        int count = 0;
        FIELDS(PassCount, goal, count)
    };
    /// A footballer's way over the pitch.
    struct ThermodynamicData {
        int playerId = 0;                              ///< his card
        std::vector<int> thermodynamicIdListFirst, thermodynamicIdListSecond;   ///< cells in which he was, each second
        XNumber runDistanceFirst, runDistanceSecond;   ///< metres
        XVector2 lastPosition;
        int lastFrameIndex = 0;
        FIELDS(ThermodynamicData,
            playerId, thermodynamicIdListFirst, thermodynamicIdListSecond, runDistanceFirst, runDistanceSecond,
            lastPosition, lastFrameIndex)
    };
    struct ControlBallTimeData {
        int templateId = 0;
        FormationPosition location4UI{};
        XNumber time;
        FIELDS(ControlBallTimeData, templateId, location4UI, time)
    };

    bool hostIsPlayTeam = false;                       ///< the user's side
    XNumber controllBallTime;                          ///< seconds with the ball
    // goals
    int goalCount = 0, realGoalCount = 0;              ///< what they count, and how many they are
    int fumbleCount = 0, ownGoalCount = 0;             ///< let in; own goals
    std::vector<GoalPlayerIdAndCount> goalList;
    GoalPlayerIdAndTime fastGoal;
    int scoredTwiceCount = 0, hatTrickCount = 0;
    GoalPlayerIdAndTime fastScoredTwice, fastHatTrick;
    int strikerShootGoal = 0, longShootCount = 0, longShootGoalCount = 0;
    bool giveUp = false;
    int realScore = 0;                                 ///< that counts for the result
    // the ball
    int shootKickCount = 0, shootHitCount = 0, ShootDoorpost = 0;
    int passCount = 0, passRecvCount = 0, passThroughCount = 0, passThroughRecvCount = 0, midfieldersPassRecv = 0;
    std::vector<PassCount> GoalPassCount, GoalReceiveCount;   ///< played, and received
    int stealCount = 0, slidingTackleCount = 0, backStealGoalCount = 0, defendSuccCount = 0;
    int spMoveCount = 0, fancyPassiveCount = 0, divingSaveCount = 0;
    // set pieces
    int freeKickCount = 0, freeKickGoalCount = 0, cornerKickCount = 0, cornerKickGoalCount = 0;
    int penaltyCount = 0, penaltyGoalCount = 0, bePenaltyCount = 0, bePenaltySavedCount = 0;
    // fouls
    int negativePassTime = 0, flagrantFoulTime = 0;
    int offsideCount = 0, foulCount = 0, PassiveFoulCount = 0;
    std::vector<GoalPlayerIdAndCount> yellowCardList, redCardList;
    // the report to the server (u)
    std::vector<ThermodynamicData> thermodynamicDataList;
    MatchDetailsCommandData commandData_firstHalf, commandData_secondHalf;
    std::vector<PassivePlay> passivePlays;
    struct ExBattleEvent {
        ExBattleInfo::EventType type{};
        FormationPosition position{};                  ///< its name goes into the report
        ExBattleInfo::Info info;
    };
    std::vector<ExBattleEvent> exBattleEvents;         ///< as they happened
    std::vector<ControlBallTimeData> tmpPlayerControlTimeList;
    std::vector<ShootDefendData> shootDefendData;

    FIELDS(MatchStatiticsData,
        controllBallTime, goalCount, realGoalCount, fumbleCount, ownGoalCount, goalList, fastGoal, scoredTwiceCount,
        hatTrickCount, fastScoredTwice, fastHatTrick, strikerShootGoal, longShootCount, longShootGoalCount, giveUp,
        realScore, shootKickCount, shootHitCount, ShootDoorpost, passCount, passRecvCount, passThroughCount,
        passThroughRecvCount, midfieldersPassRecv, GoalPassCount, GoalReceiveCount, stealCount, slidingTackleCount,
        backStealGoalCount, defendSuccCount, spMoveCount, fancyPassiveCount, divingSaveCount, freeKickCount,
        freeKickGoalCount, cornerKickCount, cornerKickGoalCount, penaltyCount, penaltyGoalCount, bePenaltyCount,
        bePenaltySavedCount, negativePassTime, flagrantFoulTime, offsideCount, foulCount, PassiveFoulCount,
        yellowCardList, redCardList)                   // not the report, which another device does not keep

    MatchStatiticsData(bool isPlayTeam, const TeamInfo& info);
    MatchStatiticsData() = default;

    void RecordYellowCard(int playerId);
    void RecordRedCard(int playerId);
    void addGoalPassCount(XGoalTypeEnum goal);
    void addGoalReceiveCount(XGoalTypeEnum goal);
    int getGoalPassCount(XGoalTypeEnum goal) const;
    int getGoalReceiveCount(XGoalTypeEnum goal) const;
    int GetGoalCountByPlayerId(int card) const;
    /// Seconds on the match clock, what the goal counts, and who scored it: with an own goal somebody of this side too.
    void RecordGoal(const Player& scorer, int goalTime, bool isOwnGoal, int score, bool isLongShoot);

    // ---- (u) ----

    void RecordExBattleInfo(ExBattleInfo::EventType type, const Player& player);
    void RecordExBattleInfoControlTime(const Player& player, XNumber deltaTime);
    void RecordExBattleInfoControlTime();              ///< the match is over: into the report
    ExBattleInfo exBattleInfo() const;
    void RecordThermodynamicId(const Player& player, int cell);   ///< where he is, each second of play
    void RecordPlayerRunDistance(const Player& player);   ///< each frame of play
    void RecordCommandData(const Player& player);      ///< he begins another goal
    void RecordCommandDataManualSwitch(HalfType half);

    std::string ToString() const;
    std::string getGoalPassCountLog(TeamCamp camp) const;

  private:
    ThermodynamicData* wayOf(const Player& player);
    int* commandCounter(const Player& player, MatchDetailsCommandData& half);
};
