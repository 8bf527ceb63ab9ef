#pragma once
// What a match is set up with, and what travels with it until it ends.
#include "football/footballer_card.h"
#include "football/game_type.h"
#include "football/match_state.h"
#include "football/rebattle_info.h"
#include "football/sides.h"
#include "math/vectors.h"
#include "serialization/colour.h"
#include "serialization/exact_values.h"

// ---- what a side looks like ----

struct EmblemInfo {
    int emblemID = 1;
    int emblemType = 1;                                ///< 1: its own layers or icon; 2: the default emblem
    int floorId = 1;                                   ///< the layer behind
    std::vector<colour> floorColor;
    int patternId = 1;                                 ///< the layer in front
    std::vector<colour> patternColor;
    std::string emblemUrl;
    std::string emblemIcon;                            ///< a ready-made picture; where there is one, it is the emblem
    FIELDS(EmblemInfo, emblemID, emblemType, floorId, floorColor, patternId, patternColor, emblemUrl, emblemIcon)
};

struct SponsorInfo {
    int sponsorId = 3;
    FIELDS(SponsorInfo, sponsorId)
};

/// A kit.
struct ClothInfo {
    std::vector<colour> colors;                        ///< in the order of the kit's pattern
    int fontId = 1, nameFontId = 1;
    int clothId = 0;
    int clothNeckId = 1;
    int sponsorId = 1;
    std::vector<int> replaceIds;                       ///< parts of the model that the kit replaces
    FIELDS(ClothInfo, colors, fontId, nameFontId, clothId, clothNeckId, sponsorId, replaceIds)
};

// ---- who plays ----

struct BadgeInfo {
    int Type = 0, Level = 0;
    FIELDS(BadgeInfo, Type, Level)
};

/// The card of a team's coach.
struct CoachInfo {
    int64_t UID = 0;
    int CoachID = 0, Level = 0, RelativeExp = 0, BreakLevel = 0;
    std::vector<BadgeInfo> Badges;
    FIELDS(CoachInfo, UID, CoachID, Level, RelativeExp, BreakLevel, Badges)
};

struct MatchPlayerInfo {
    int uniqID = 0;                                    ///< 1000 + slot for side A, 2000 + slot for B; bench 3000, 4000
    PlayerPropertyConfigData recordConfig;             ///< the card as it was when the team was built: what is recorded
    PlayerPropertyConfigData config;                   ///< the card that the match reads and changes
    FIELDS(MatchPlayerInfo, uniqID, recordConfig)
};

struct TeamInfo {
    int64_t accountID = 0;                             ///< of the owner; 0 for a generated team, -3 in a stage
    std::string accountIDStr, name, shortName;
    int formationID = 43300;
    TeamPosition location = TeamPosition::Left;        ///< its half at kick-off
    TeamCamp camp{};
    ControllerType controllType = ControllerType::Manual;
    EmblemInfo emblem;
    int avatarBoxID = 0;
    SponsorInfo sponsor, sponsorGK;
    ClothInfo cloth, clothGK;
    /// By slot of the line-up. A slot that this kind of match leaves empty has nobody.
    std::vector<std::optional<MatchPlayerInfo>> playerList;
    std::vector<std::optional<MatchPlayerInfo>> benchPlayerList;
    int BallId = 0, FootballField = 0;                 ///< its own ball, its home pitch
    int level = 0;
    int controllerAIID = 1;                            ///< how well the computer steers it
    XNumber ai_team_propertycoefficient = 1;
    int localmatchTeamID = 0;
    // What the owner has chosen in the settings.
    int SwitchMode = 0;                                ///< how the controlled footballer changes in defence
    int DefenceHelpMode = 0, DefenceMode = 0;
    SubsAutoMode subsAutoMode = SubsAutoMode::Auto;
    int responseForDirectionMode = 0;                  ///< 1: follow a held direction
    int SwitchContinueMove = 0;                        ///< 1: the stick carries over to the next footballer
    int HalfStateReqSwitch = 0;                        ///< 1: ask for substitutions at half-time
    int AutoPassToPassThrough = 0;                     ///< 1: a pass may become a through ball
    int passTargetSelectWeight = 0;                    ///< in percent
    std::vector<int> defaultKickBallLocationIndexes;   ///< slots of the takers of set pieces; the first for penalties
    int NewPlayerStrongCount = 0;                      ///< how much a newcomer is helped
    int titleBoxId = 0, titlePrefixId = 0, titleSuffixId = 0;
    int soccerShoes = 0;
    std::string resShoes;
    std::optional<CoachInfo> coach;
    std::string guildName;
    int guildPosition = 0;
    EmblemInfo guildEmblem;

    /// Gives every ability of every footballer one value; -1 changes nothing.
    void setProperty(int value);

    FIELDS(TeamInfo,
        accountID, accountIDStr, name, shortName, formationID, location, camp, controllType, emblem, avatarBoxID,
        sponsor, sponsorGK, cloth, clothGK, playerList, benchPlayerList, BallId, FootballField, level, controllerAIID,
        ai_team_propertycoefficient, localmatchTeamID, SwitchMode, DefenceHelpMode, DefenceMode, subsAutoMode,
        responseForDirectionMode, SwitchContinueMove, HalfStateReqSwitch, AutoPassToPassThrough, passTargetSelectWeight,
        defaultKickBallLocationIndexes, NewPlayerStrongCount, titleBoxId, titlePrefixId, titleSuffixId, soccerShoes,
        resShoes, coach, guildName, guildPosition, guildEmblem)
};

struct SimpleTeamInfo {
    int64_t playerId = 0;
    int homeTeamId = 0, awayTeamId = 0, formation = 0;
    FIELDS(SimpleTeamInfo, playerId, homeTeamId, awayTeamId, formation)
};

/// A story stage or a step of the tutorial.
struct MatchStageInfo {
    int stageId = 0, sub_stageId = 0, stageType = 0, ai_team_id = 0;
    int start_time = 0;                                ///< the minute at which it opens
    int myScore = 0, oppScore = 0;
    int openTeam = 0;                                  ///< the `TeamCamp` that plays first
    int openMatchState = 0;                            ///< the `RebattleState` of the opening
    int openBallPosX = 0, openBallPosZ = 0;            ///< whole metres
    std::string start_info;
    std::vector<std::string> myScoreInfo, opScoreInfo;
    int playground = 0;
    std::string stageName;
    FIELDS(MatchStageInfo,
        stageId, sub_stageId, stageType, ai_team_id, start_time, myScore, oppScore, openTeam, openMatchState,
        openBallPosX, openBallPosZ, start_info, myScoreInfo, opScoreInfo, playground, stageName)
};

// ---- the match ----

struct MatchInfo {
    MatchTypeEnum pMatchType{};
    FrameSyncType pSyncType = FrameSyncType::PVE;
    GameType pGameType = GameType::None;
    int pSceneId = 0;                                  ///< the pitch
    int64_t pSceneTimestamp = 0;                       ///< seconds since 1970. Together with the time zone it gives the
    int pSceneTimezone = 0;                            ///< hour where the player is: the pitch by day or by night
    int pBallId = 0;
    int wholeTime = 360;                               ///< seconds that the 90 minutes take
    TeamCamp mySide{}, kickoffSide{};
    int pRandomSeed = 0;
    bool skipOpenShow = false;                         ///< begins with the kick-off
    bool aiLevelLimit = false;
    XVector3 expectedScore;                            ///< own, opponent's, fluctuation
    bool needPenaltyBattle = false;                    ///< a draw is decided by penalties
    int match_negative = 0;                            ///< 1: passive play is punished
    bool dynamic_ai_enable = false;
    std::optional<TeamInfo> teamA, teamB;
    int64_t matchStartServerTime = 0;
    std::optional<MatchStageInfo> stageInfo;
    RebattleInfo rebattleInfo;
    bool newbieGuiding = false;
    int unSyncAILevel = 0;
    std::string recordFileNameInfo;                    ///< the stem of its recordings' names, once one was asked for

    /// Null when neither side has this camp.
    TeamInfo* GetTeamInfo(TeamCamp camp);
    void useRecordedCards();                           ///< after it was read from a record, which has no others

    FIELDS(MatchInfo,
        pMatchType, pSyncType, pGameType, pSceneId, pSceneTimestamp, pSceneTimezone, pBallId, wholeTime, mySide,
        kickoffSide, pRandomSeed, skipOpenShow, aiLevelLimit, expectedScore, needPenaltyBattle, match_negative,
        dynamic_ai_enable, teamA, teamB, matchStartServerTime, stageInfo, rebattleInfo, newbieGuiding, unSyncAILevel)
};

/// What every set-up that is built in code starts with. Reading a stored set-up never looks here.
struct MatchDefaults {
    int wholeTime = 360;
    bool skipOpenShow = false;
};
inline MatchDefaults matchDefaults;

/// A set-up for a match that starts now, with the process-wide defaults.
MatchInfo newMatchInfo(int64_t serverTime);

/// Whether matches of a type are recorded.
constexpr bool needRecord(MatchTypeEnum type) {
    return unsigned(type) < 22 && 0x3700FF >> unsigned(type) & 1;
}
