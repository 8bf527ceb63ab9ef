#pragma once
// The session of a player on his game server, and all that the server knows of him.
#include "net/protocol/lineup_records.h"
#include "net/protocol/mail_messages.h"
#include "net/protocol/player_records.h"
#include "net/protocol/result_records.h"

namespace common {

struct BlacklistPlayerBriefInfo : Message {
    int64_t playerID = 0;
    std::optional<TeamEmblem> teamEm;
    std::string name;
    int avatarBoxID = 1;
    std::optional<UsedRoleTitleIDData> RoleTitleIDData;
    MESSAGE_PART(BlacklistPlayerBriefInfo, playerID, teamEm, name, avatarBoxID, RoleTitleIDData)
};

struct RoleTitleIDData : Message {
    std::optional<common::UsedRoleTitleIDData> UsedRoleTitleIDData;
    std::optional<common::UnlockedRoleTitleIDData> UnlockedRoleTitleIDData;
    MESSAGE_PART(RoleTitleIDData, UsedRoleTitleIDData, UnlockedRoleTitleIDData)
};

}  // namespace common

namespace msg_struct {

/// The device, for the server's statistics.
struct ValtoriPublicField2 : Message {
    std::string logTime, ipAddress, os_name, os_ver, mac_addr, app_ver, sdk_ver, network, udid, app_channel, root;
    std::string emulator, nation, account_id, old_accountid, role_id, role_name, create_time, level, vip_level, server;
    std::string abbreviation, sponsor, capacity, device_model;
    int64_t aid = 0;
    std::string imei, location, lang;
    int64_t time_zone = 0;
    std::string login_type, engine_ver;
    MESSAGE_PART(ValtoriPublicField2,
        logTime, ipAddress, os_name, os_ver, mac_addr, app_ver, sdk_ver, network, udid, app_channel, root, emulator,
        nation, account_id, old_accountid, role_id, role_name, create_time, level, vip_level, server, abbreviation,
        sponsor, capacity, device_model, aid, imei, location, lang, time_zone, login_type, engine_ver)
};

/// Begins a session, as the login server has allowed.
struct C2SLogin : Message {
    std::string account;
    int64_t AccountID = 0;
    int gateID = 0;
    std::optional<ValtoriPublicField2> publicField2;
    int loginType = 0;
    std::string regid;
    int luaHotfixVer = 0, hostID = 0;
    bool GMLogin = false;
    std::optional<common::Version> ClientVersion;
    int ZoneID = 0;
    MESSAGE(C2SLogin,
        account, AccountID, gateID, publicField2, (loginType, .number = 6), regid, luaHotfixVer, hostID, GMLogin,
        ClientVersion, ZoneID)
};

/// A match that was played, in the list of the last ones.
struct CommonGameRecordData : Message {
    int64_t roomID = 0;
    GameType gameType{};
    int battleResult = 0, battleDate = 0, battleDuration = 0;
    std::optional<PlayerBattleBasicResult> myBasicResult, opBasicResult;
    std::string clientRecordURL;
    std::optional<common::Version> recordVersion;
    MESSAGE_PART(CommonGameRecordData,
        roomID, gameType, battleResult, battleDate, battleDuration, (myBasicResult, .number = 10), opBasicResult,
        clientRecordURL, recordVersion)
};

struct LocalMatchGameRecord : Message {
    int difficulty = 0;
    std::optional<CommonGameRecordData> commonData;
    MESSAGE_PART(LocalMatchGameRecord, difficulty, commonData)
};

struct MatchGameRecord : Message {
    std::optional<CommonGameRecordData> commonData;
    MESSAGE_PART(MatchGameRecord, commonData)
};

struct RankGameRecord : Message {
    std::optional<CommonGameRecordData> commonData;
    MESSAGE_PART(RankGameRecord, commonData)
};

struct CupGameRecord : Message {
    std::optional<CommonGameRecordData> commonData;
    MESSAGE_PART(CupGameRecord, commonData)
};

struct SummitGameRecord : Message {
    std::optional<CommonGameRecordData> commonData;
    MESSAGE_PART(SummitGameRecord, commonData)
};

struct GuildPVPCupGameRecord : Message {
    std::optional<CommonGameRecordData> commonData;
    MESSAGE_PART(GuildPVPCupGameRecord, commonData)
};

/// What the client keeps on the server, under names of its own.
struct KeyValues : Message {
    std::vector<KeyValueUnit> keyValues;
    MESSAGE_PART(KeyValues, keyValues)
};

struct Vip : Message {
    uint32_t GetGiftPacket = 0;
    MESSAGE_PART(Vip, GetGiftPacket)
};

struct achievementCompletedTask : Message {
    int id = 0;
    bool recvedAward = false;
    MESSAGE_PART(achievementCompletedTask, id, recvedAward)
};

struct achievementCompletedTaskList : Message {
    std::vector<achievementCompletedTask> achCmpTaskList;
    MESSAGE_PART(achievementCompletedTaskList, achCmpTaskList)
};

struct achievemetCompletedProcess : Message {
    int type = 0, args = 0;
    MESSAGE_PART(achievemetCompletedProcess, type, args)
};

struct achievemetCompletedProcessList : Message {
    std::vector<achievemetCompletedProcess> achCmpProcList;
    MESSAGE_PART(achievemetCompletedProcessList, achCmpProcList)
};

struct refreshShopCostCfg : Message {
    int Id = 0, refreshShopId = 0, refreshTimes = 0, refreshMoney = 0, moneyType = 0;
    MESSAGE_PART(refreshShopCostCfg, Id, refreshShopId, refreshTimes, refreshMoney, moneyType)
};

struct showGiftsCfg : Message {
    int itemId = 0, showWay = 0;
    std::string type;
    int playerId = 0;
    std::string icon, name;
    int num = 0;
    std::string tips;
    int ContentID = 0, ShowOutside = 0;
    std::string RewardValue;
    int ExtraNum = 0, StartTimestamp = 0, StopTimestamp = 0, CoachID = 0;
    MESSAGE_PART(showGiftsCfg,
        itemId, showWay, type, playerId, icon, name, num, tips, ContentID, ShowOutside, RewardValue, ExtraNum,
        StartTimestamp, StopTimestamp, CoachID)
};

/// All that the server knows of a player.
struct PlayerData : Message {
    int64_t PlayerId = 0;
    int HeadPortraitId = 0, PlayerLevel = 0;
    std::string ClubName;
    int CaptainId = 0;
    std::vector<FootballerData> Footballers;
    int TopDanId = 0, CurrentDanId = 0, HeadPicID = 0, SeasonTopDan = 0, SeasonWinningStreak = 0, SeasonTopStar = 0;
    int FootballTeamAchievement = 0, MatchGameWinTimes = 0, MatchGameLoseTimes = 0, MatchGameDrawTimes = 0;
    int RankGameWinTimes = 0, RankGameStreakLoseTimes = 0, RankGameDrawTimes = 0;
    std::string NickName;
    int RelativeExperience = 0;
    std::vector<common::ClothData> Clothes;
    std::string TeamShortName;
    int SponsorID = 0, TestGame_1 = 0, TestGame_2 = 0, TestGame_3 = 0, TestGame_4 = 0, TestGame_5 = 0;
    int RankGameWinStreakTimes = 0, RankGameEloScore = 0, RankGameTimes = 0, RankGameLoseTimes = 0, RankGameStar = 0;
    int RankGameStartNeed = 0;
    std::vector<int> clothTemplateIdList;
    int MatchGameTimes = 0, MatchGameEloScore = 0, MatchGameScores = 0, RankGameScores = 0, TrainningGameTimes = 0;
    std::vector<LocalMatchGameRecord> TrainningGameRecords;
    std::vector<RankGameRecord> RankGameRecords;
    std::vector<MatchGameRecord> MatchGameRecords;
    int64_t timestamp = 0;
    int timezone = 0;
    std::vector<ItemData> itemList;
    std::vector<int> HasGetActiveRewardIDs, SkillIDs, TrainIDs;
    std::vector<common::TaskItem> Tasks;
    int ChangedNickName = 0;
    std::optional<common::PlayerBattaBattleStatistical> PVPStatisticalData, PVEStatisticalData;
    std::optional<common::LocalLeague> LocalLeague;
    std::optional<KeyValues> keyValues;
    int64_t lastLoginTimestamp = 0, createRoleTimestamp = 0;
    std::optional<Vip> vipData;
    int RankGameTopStar = 0;
    std::vector<CupGameRecord> CupGameRecords;
    std::optional<achievemetCompletedProcessList> achCmpProcList;
    std::optional<achievementCompletedTaskList> achCmpTaskList;
    int achievementPoint = 0;
    int64_t midScoutFreeTimestamp = 0;
    bool advanced = false;
    std::optional<common::lineupObj> lineup;
    std::vector<refreshShopCostCfg> refreshShopCostCfgList;
    std::vector<showGiftsCfg> showGiftsCfgList;
    int luckyPointFootballerUp = 0;
    std::optional<common::TeamEmblem> DefaultTeamEmble;
    std::vector<int> Emoticons;
    int FootballFieldID = 0, BallID = 0;
    std::string DefaultTeamEmbleName;
    std::vector<GMForbiddenMod> gmForbiddenModules;
    std::vector<common::BlacklistPlayerBriefInfo> blacklist;
    int LineupScoreTop = 0, RankExStarWinningStreak = 0, UsedAvatarBoxID = 1;
    std::vector<int> UnlockedAvatarBoxIDList;
    int LineupRealScoreTop = 0, FreeYuanbao = 0;
    std::vector<SummitGameRecord> SummitGameRecords;
    std::optional<common::RoleTitleIDData> RoleTitleIDData;
    std::vector<common::RoleTitleData> RoleTitleTimeData;
    std::optional<common::CoachLineUp> CoachLineUp;
    std::vector<GuildPVPCupGameRecord> GuildPVPcupGameRecords;
    int UsedSoccerShoes = 0;
    std::vector<int> UnlockedSoccerShoesList;
    MESSAGE_PART(PlayerData,
        PlayerId, HeadPortraitId, PlayerLevel, ClubName, CaptainId, Footballers, TopDanId, CurrentDanId, HeadPicID,
        SeasonTopDan, SeasonWinningStreak, SeasonTopStar, (FootballTeamAchievement, .number = 21), MatchGameWinTimes,
        MatchGameLoseTimes, MatchGameDrawTimes, RankGameWinTimes, RankGameStreakLoseTimes, RankGameDrawTimes, NickName,
        RelativeExperience, (Clothes, .number = 33), TeamShortName, SponsorID, (TestGame_1, .number = 41), TestGame_2,
        TestGame_3, TestGame_4, TestGame_5, (RankGameWinStreakTimes, .number = 47), RankGameEloScore, RankGameTimes,
        RankGameLoseTimes, RankGameStar, RankGameStartNeed, clothTemplateIdList, MatchGameTimes, MatchGameEloScore,
        MatchGameScores, RankGameScores, TrainningGameTimes, TrainningGameRecords, RankGameRecords, MatchGameRecords,
        timestamp, timezone, (itemList, .number = 65), HasGetActiveRewardIDs, SkillIDs, TrainIDs, Tasks,
        ChangedNickName, PVPStatisticalData, PVEStatisticalData, LocalLeague, keyValues, lastLoginTimestamp,
        (createRoleTimestamp, .number = 82), vipData, RankGameTopStar, (CupGameRecords, .number = 86), achCmpProcList,
        achCmpTaskList, achievementPoint, midScoutFreeTimestamp, advanced, lineup,
        (refreshShopCostCfgList, .number = 95), (showGiftsCfgList, .number = 97), luckyPointFootballerUp,
        DefaultTeamEmble, Emoticons, FootballFieldID, BallID, DefaultTeamEmbleName, gmForbiddenModules, blacklist,
        LineupScoreTop, RankExStarWinningStreak, UsedAvatarBoxID, UnlockedAvatarBoxIDList, LineupRealScoreTop,
        FreeYuanbao, SummitGameRecords, RoleTitleIDData, RoleTitleTimeData, CoachLineUp, GuildPVPcupGameRecords,
        UsedSoccerShoes, UnlockedSoccerShoesList)
};

/// `playerInRoom` is there when a match waits for the player.
struct S2CLogin : Message {
    int ret = 0;
    std::optional<PlayerData> playerData;
    int auditFlag = 0, bitsFlag = 0, footballerNameSwitch = 0, serverID = 0;
    int64_t roomId = 0;
    std::optional<ReBattleData> playerInRoom;
    int64_t disconnPunishCantMatchTs = 0;              ///< until then no match-making, for leaving one
    int64_t playerID = 0;
    int RankSeason = 0;
    std::optional<banInfo> ban;
    std::vector<std::string> formerNames;
    bool AntiAddictionOpen = false;
    int RoleEnterCode = 0;
    std::string RoleEnterRes, RankSeasonTitle;
    int64_t Timestamp = 0;
    bool isCreateRoleAndLogin = false;
    int zone = 0;
    MESSAGE(S2CLogin,
        ret, playerData, auditFlag, bitsFlag, footballerNameSwitch, serverID, roomId, playerInRoom,
        disconnPunishCantMatchTs, playerID, RankSeason, ban, formerNames, AntiAddictionOpen, RoleEnterCode,
        RoleEnterRes, RankSeasonTitle, Timestamp, isCreateRoleAndLogin, zone)
};

struct C2SCreateCharacter : Message {
    std::string nickname, account, teamShortName;
    std::optional<ValtoriPublicField2> publicField2;
    int loginType = 0, Country = 0, luaHotfixVer = 0;
    std::string regid;
    int hostID = 0;
    std::optional<common::Version> ClientVersion;
    int ZoneID = 0, BirthDay = 0;
    MESSAGE(C2SCreateCharacter,
        (nickname, .number = 2), account, teamShortName, publicField2, loginType, Country, luaHotfixVer, regid, hostID,
        ClientVersion, ZoneID, BirthDay)
};

struct S2CCreateCharacter : Message {
    int ret = 0;
    std::optional<PlayerData> playerData;
    int serverID = 0;
    int64_t PlayerID = 0;
    int ClientID = 0, RankSeason = 0;
    bool AntiAddictionOpen = false;
    int RoleEnterCode = 0;
    std::string RoleEnterRes, RankSeasonTitle;
    MESSAGE(S2CCreateCharacter,
        ret, playerData, serverID, PlayerID, ClientID, RankSeason, AntiAddictionOpen, RoleEnterCode, RoleEnterRes,
        RankSeasonTitle)
};

struct C2SLogout : Message { MESSAGE(C2SLogout) };
struct S2CLogout : Message { MESSAGE(S2CLogout) };

/// Somebody must send now and then, or nobody sees that the line is dead.
struct C2SHeartbeat : Message {
    int timestamp = 0;
    MESSAGE(C2SHeartbeat, timestamp)
};

struct S2CHeartbeat : Message {
    int timestamp = 0;
    MESSAGE(S2CHeartbeat, timestamp)
};

struct S2CKick : Message {
    std::string msg;
    int ret = 0;
    std::optional<banInfo> ban;
    MESSAGE(S2CKick, msg, ret, ban)
};

/// The account is in use on another phone.
struct S2CRepeatLogin : Message { MESSAGE(S2CRepeatLogin) };

struct C2SRename : Message {
    std::string newname;
    MESSAGE(C2SRename, newname)
};

struct S2CRename : Message {
    int ret = 0;
    std::string newname;
    MESSAGE(S2CRename, ret, newname)
};

}  // namespace msg_struct
