#pragma once
// The players and their teams, as the lobby's scripts describe them before a match. Texts named after other records here
// hold their JSON.
#include "serialization/values.h"

/// Who has logged in.
struct SimplePlayerData {
    int64_t PlayerId = 0;
    std::string NickName;
    int PlayerLevel = 0;
    std::string TeamShortName;
    int64_t createRoleTimestamp = 0, timestamp = 0;    ///< seconds since 1970
    int timezone = 0, guideGroupId = 0, RankGameStar = 0, CurrentDanId = 0;
    int defaultTeamEmbleId = 0, defaultTeamEmbleType = 1, defaultTeamEmbleFloorID = 0;
    std::vector<uint32_t> defaultTeamFloorColor;
    int defaultTeamEmblePatternID = 0;
    std::vector<uint32_t> defaultTeamPatternColor;
    FIELDS(SimplePlayerData,
        PlayerId, NickName, PlayerLevel, TeamShortName, createRoleTimestamp, timestamp, timezone, guideGroupId,
        RankGameStar, CurrentDanId, defaultTeamEmbleId, defaultTeamEmbleType, defaultTeamEmbleFloorID,
        defaultTeamFloorColor, defaultTeamEmblePatternID, defaultTeamPatternColor)
};

/// A team that the computer leads, for a match that starts without the lobby.
struct AITeamConstructCfg {
    int teamAbilityType = 15, teamFormationID = 43300;
    int teamProperty = -1;                             ///< every attribute of every footballer; -1: their own
    int expectScore = 0, passTargetSelectWeight = 0;
    FIELDS(AITeamConstructCfg, teamAbilityType, teamFormationID, teamProperty, expectScore, passTargetSelectWeight)
};

/// Where and by which rules two sides meet.
struct LuaRoomData {
    std::string roomId;
    bool holding = false;                              ///< the user's side is at home
    int gameType = 0, cupId = 0, cupRoun = 0, randomSeed = 0, rankSeason = 0, Ball = 0, FootballField = 0;
    bool dynamicDiffcultBool = false;
    std::string time, replySrvAddr;                    ///< the server's address and port
    int ownExpectedScore = 0, oppExpectedScore = 0, fluctuateScore = 0;
    int64_t timestamp = 0;
    int timezone = 0, unSyncAILevel = 0;
    FIELDS(LuaRoomData,
        roomId, holding, gameType, cupId, cupRoun, randomSeed, rankSeason, Ball, FootballField, dynamicDiffcultBool,
        time, replySrvAddr, ownExpectedScore, oppExpectedScore, fluctuateScore, timestamp, timezone, unSyncAILevel)
};

struct LuaCoachBattleData {
    std::string roomId;
    bool holding = false;
    int randomSeed = 0, Ball = 0, FootballField = 0;
    std::string time;
    int64_t timestamp = 0;
    int timezone = 0;
    FIELDS(LuaCoachBattleData, roomId, holding, randomSeed, Ball, FootballField, time, timestamp, timezone)
};

/// Colours are 0xRRGGBBAA.
struct LuaTeamEmblem {
    int ID = 0, FloorID = 0, PatternID = 0;
    std::vector<uint32_t> FloorColor, PatternColor, NameColor;
    std::string Words, Icon;
    FIELDS(LuaTeamEmblem, ID, FloorID, PatternID, FloorColor, PatternColor, NameColor, Words, Icon)
};

struct LuaClothData {
    int Id = 0, templateId = 0, fontId = 0, nameFontId = 0, clothNeckId = 0, sponsorId = 0;
    std::vector<uint32_t> colors;
    std::vector<int> replaceIds;
    FIELDS(LuaClothData, Id, templateId, fontId, nameFontId, clothNeckId, sponsorId, colors, replaceIds)
};

/// Footballers by their `FootballerUID`.
struct LuaLineup {
    int formationId = 0;
    std::vector<int> footballerUid, kickBallLocations, understudyUid;
    FIELDS(LuaLineup, formationId, footballerUid, kickBallLocations, understudyUid)
};

struct LuaFootballer {
    int FootballerUID = 0, FootballerID = 0, FootballerLevel = 0, FootballerGrade = 0, Number = 0;
    std::vector<int> Skills;
    FIELDS(LuaFootballer, FootballerUID, FootballerID, FootballerLevel, FootballerGrade, Number, Skills)
};

struct LuaCoach {
    int64_t UID = 0;
    int CoachID = 0, Level = 0, RelativeExp = 0, BreakLevel = 0;
    std::vector<int> Badges;                           ///< type and level of each in turn
    FIELDS(LuaCoach, UID, CoachID, Level, RelativeExp, BreakLevel, Badges)
};

struct LuaTeamInfo {
    int camp = 0;
    std::string accountIDStr, sdk_accountId, name, shortName;
    int level = 0, controllType = 0, controllerAIID = 0, localmatchTeamID = 0;
    // How the user wants to be helped.
    int SwitchMode = 0, DefenceHelpMode = 0, DefenceMode = 0, subsAutoMode = 0, responseForDirectionMode = 0;
    int SwitchContinueMove = 0, HalfStateReqSwitch = 0, AutoPassToPassThrough = 0, passTargetSelectWeight = 0;
    int rankLevel = 0, rankStar = 0, eloScore = 0, waitTime = 0, avatarBoxID = 0, ballID = 0, soccerShoes = 0;
    std::string resShoes;
    int fieldID = 0;
    std::string clothes;                               ///< a list of `LuaClothData`
    std::string emblem, lineup;
    std::string footballers;                           ///< a list of `LuaFootballer`
    int titleBoxId = 0, titlePrefixId = 0, titleSuffixId = 0;
    std::string coachInfo;
    int useClothID = 0;
    std::string guildName, guildEmblem;
    int guildPosition = 0;
    FIELDS(LuaTeamInfo,
        camp, accountIDStr, sdk_accountId, name, shortName, level, controllType, controllerAIID, localmatchTeamID,
        SwitchMode, DefenceHelpMode, DefenceMode, subsAutoMode, responseForDirectionMode, SwitchContinueMove,
        HalfStateReqSwitch, AutoPassToPassThrough, passTargetSelectWeight, rankLevel, rankStar, eloScore, waitTime,
        avatarBoxID, ballID, soccerShoes, resShoes, fieldID, clothes, emblem, lineup, footballers, titleBoxId,
        titlePrefixId, titleSuffixId, coachInfo, useClothID, guildName, guildEmblem, guildPosition)
};
