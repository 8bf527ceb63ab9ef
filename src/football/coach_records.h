#pragma once
// What a coach match is set up with, and what is kept of matches for it: highlight clips, which it plays between.
#include "football/coach.h"
#include "football/frame.h"
#include "football/match_info.h"
#include "football/snapshots.h"

/// An entry of the script: one event, or one after which another follows.
struct CoachScriptData {
    int chapter = 0;
    int team = 0;                                      ///< 0 for side A, 1 for side B
    int event1 = 0;                                    ///< a `CoachPlanEvent`
    bool event1_result = false;
    int event1_player = 0, event1_zone = 0;
    int event2 = 0;
    bool event2_result = false;
    int event2_player = 0, event2_fail = 0, event2_zone = 0;
    int highlight = 0;                                 ///< the `CoachRecorderType` of the clip to play; 0: none
    bool highlightPlayed = false;

    TeamCamp teamCamp() const { return TeamCamp(team + 1); }
    FIELDS(CoachScriptData,
        chapter, team, event1, event1_result, event1_player, event1_zone, event2, event2_result, event2_player,
        event2_fail, event2_zone, highlight, (highlightPlayed, .inBinary = false))
};

/// What the statistics should show in the end, in ten-thousandths.
struct CoachExpectData {
    int TeamAControlRate = 0, TeamAPassRate = 0, TeamBPassRate = 0;
    FIELDS(CoachExpectData, TeamAControlRate, TeamAPassRate, TeamBPassRate)
};

struct CMatchInfo {
    int pSceneId = 0;                                  ///< the next three as in `MatchInfo`
    int64_t pSceneTimestamp = 0;
    int pSceneTimezone = 0;
    int pBallId = 0;
    int wholeTime = 300;                               ///< seconds
    TeamCamp mySide{}, kickoffSide{};
    int pRandomSeed = 0;
    std::optional<TeamInfo> teamA, teamB;
    std::vector<CoachScriptData> coachScripts;
    CoachExpectData expectData;
    FIELDS(CMatchInfo,
        pSceneId, pSceneTimestamp, pSceneTimezone, pBallId, wholeTime, mySide, kickoffSide, pRandomSeed, teamA, teamB,
        coachScripts, expectData)
};

/// A recorded coach match: all that can change it are commands.
struct CRecordInfo {
    CMatchInfo matchInfo;
    std::vector<std::shared_ptr<ICommand>> frames;
    FIELDS(CRecordInfo, matchInfo, frames)
};

/// Something that happened on the pitch.
struct CoachActionEvent {
    CoachActionEventType type{};
    int playerId = 0;
    CoachAreaType area{};

    static constexpr bool storedAsValue = true;
    FIELDS(CoachActionEvent, type, playerId, area)
};

/// What a leaf of the plan's tree compares events with.
struct CoachActionEventParam {
    ENUM_INSIDE(TeamCategory, None, ConfigTeam, NoConfigTeam)

    CoachActionEventType type{};
    bool flag1 = false, flag2 = false;                 ///< must fit the footballer and zone of the script's first, second event
    TeamCategory teamcategory = TeamCategory::None;    ///< any side, the script's, or the other
    FIELDS(CoachActionEventParam, type, flag1, flag2, teamcategory)
};

// ---- highlight clips ----

struct CoachRecordKickInfo {
    XNumber kickTime;
    int playerIdx = 0;
    FIELDS(CoachRecordKickInfo, kickTime, playerIdx)
};

struct CoachRecordInfo {
    std::vector<XNumber> Scales;                       ///< of the models, in the order of the match's list
    std::vector<CoachRecordKickInfo> KickInfos;
    std::vector<MatchSnapData> SnapDatas;
    std::vector<XNumber> yellowCardTimes;
    FIELDS(CoachRecordInfo, Scales, KickInfos, SnapDatas, yellowCardTimes)
};

/// The same clip in half the room.
struct CoachRecordLMInfo {
    std::vector<XNumber> Scales;
    std::vector<CoachRecordKickInfo> KickInfos;
    std::vector<MatchSnapLMData> SnapDatas;
    std::vector<XNumber> yellowCardTimes;
    FIELDS(CoachRecordLMInfo, Scales, KickInfos, SnapDatas, yellowCardTimes)
};

struct CoachRecordKeyPlayerInfo {
    int playerIdx = 0;
    XVector2 initPos;
    FIELDS(CoachRecordKeyPlayerInfo, playerIdx, initPos)
};

/// By which a clip is found that suits the situation.
struct CoachRecordSumary {
    XVector2 BallPos;
    std::vector<CoachRecordKeyPlayerInfo> KeyPlayerInfos;
    int PenalyArea = 0;
    FIELDS(CoachRecordSumary, BallPos, KeyPlayerInfos, PenalyArea)
};
