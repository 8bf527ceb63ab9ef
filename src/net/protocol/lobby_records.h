/*
 * Defines lobby requests, answers and records for titles, clothes and emblems, activities, the
 * ladder, guild rankings and line-up sites. They are declared with MESSAGE_PART like mere parts,
 * so a struct here has fields and their numbers but no message number, even where its name has the
 * form of a request or answer. To give one a number, its macro would have to change as well. The
 * title, emblem, card and guild types come from the other protocol headers and are held by value,
 * which is why those must be included first.
 */
#pragma once
// Messages of the lobby for which no number is agreed yet.
#include "net/protocol/club_messages.h"
#include "net/protocol/guild_messages.h"
#include "net/protocol/lineup_records.h"
#include "net/protocol/player_records.h"

namespace common {

// A worn title has three pieces, box, prefix and suffix, and each is optional by itself.
// UnlockedRoleTitleTimeData has the same three pieces as lists.
struct UsedRoleTitleTimeData : Message {
    std::optional<RoleTitleData> UsedRoleTitleBoxTimeData, UsedRoleTitlePrefixTimeData, UsedRoleTitleSuffixTimeData;
    MESSAGE_PART(UsedRoleTitleTimeData,
        UsedRoleTitleBoxTimeData, UsedRoleTitlePrefixTimeData, UsedRoleTitleSuffixTimeData)
};

struct UnlockedRoleTitleTimeData : Message {
    std::vector<RoleTitleData> UnlockedRoleTitleBoxTimeDataList, UnlockedRoleTitlePrefixTimeDataList;
    std::vector<RoleTitleData> UnlockedRoleTitleSuffixTimeDataList;
    MESSAGE_PART(UnlockedRoleTitleTimeData,
        UnlockedRoleTitleBoxTimeDataList, UnlockedRoleTitlePrefixTimeDataList, UnlockedRoleTitleSuffixTimeDataList)
};

struct RoleTitleDBData : Message {
    // Written with common:: although it is in that namespace, because the member has the same name
    // as its type and would otherwise hide it.
    std::optional<common::UsedRoleTitleTimeData> UsedRoleTitleTimeData;
    std::optional<common::UnlockedRoleTitleTimeData> UnlockedRoleTitleTimeData;
    MESSAGE_PART(RoleTitleDBData, UsedRoleTitleTimeData, UnlockedRoleTitleTimeData)
};

// Matches the first eleven fields of msg_struct::FootballerData, numbers included, but stops
// before ExpireTime and Type. The two are separate types, so copying from one to the other goes
// field by field, and a change to the shared part has to be made twice.
struct FootballerData : Message {
    int FootballerUID = 0, FootBallerId = 0, Number = 0, FootballerGrade = 0, Quality = 0, FootBallerLevel = 0;
    int FootballerRelativeExp = 0;
    std::vector<CardGrid> TacticCards;
    int advanceLevel = 0, relativeAdvancePoint = 0;
    std::vector<int> skills;
    MESSAGE_PART(FootballerData,
        FootballerUID, FootBallerId, Number, FootballerGrade, Quality, FootBallerLevel, FootballerRelativeExp,
        TacticCards, advanceLevel, relativeAdvancePoint, skills)
};

}  // namespace common

namespace msg_struct {

struct C2SChangeRoleTitleData : Message {
    // Required, hence held directly and not as an optional: the member always exists, with default
    // values until it is filled.
    common::UsedRoleTitleIDData RoleTitleIDData;
    MESSAGE_PART(C2SChangeRoleTitleData, (RoleTitleIDData, .required = true))
};

struct S2CChangeRoleTitleData : Message {
    int ret = 0;
    common::UsedRoleTitleIDData RoleTitleIDData;
    MESSAGE_PART(S2CChangeRoleTitleData, ret, (RoleTitleIDData, .required = true))
};

struct C2SQueryUnlockedRoleTitleList : Message { MESSAGE_PART(C2SQueryUnlockedRoleTitleList) };

struct S2CQueryUnlockedRoleTitleList : Message {
    std::optional<common::UnlockedRoleTitleIDData> UnlockedRoleTitleIDData;
    std::vector<common::RoleTitleData> RoleTitleTimeData;
    // UnlockedRoleTitleIDData starts at number 71, which makes RoleTitleTimeData 72 and not 2.
    MESSAGE_PART(S2CQueryUnlockedRoleTitleList, (UnlockedRoleTitleIDData, .number = 71), RoleTitleTimeData)
};

// Without fields, so the message says all by its type; which clothes were made comes back as
// ClothID in the answer.
struct C2SAddCustomClothes : Message { MESSAGE_PART(C2SAddCustomClothes) };

struct S2CAddCustomClothes : Message {
    int Ret = 0, ClothID = 0;
    MESSAGE_PART(S2CAddCustomClothes, (Ret, .required = true), ClothID)
};

struct C2SAddCustomTeamEmblem : Message { MESSAGE_PART(C2SAddCustomTeamEmblem) };

struct S2CAddCustomTeamEmblem : Message {
    int Ret = 0, ID = 0;
    MESSAGE_PART(S2CAddCustomTeamEmblem, (Ret, .required = true), ID)
};

struct c2s_switch_cloth_tmplate_id : Message {
    int clothId = 0, templateId = 0;
    MESSAGE_PART(c2s_switch_cloth_tmplate_id, clothId, templateId)
};

// Has the same fields as the request and no result code, so a receiver can only compare the two
// numbers with what it asked for.
struct s2c_switch_cloth_tmplate_id : Message {
    int clothId = 0, templateId = 0;
    MESSAGE_PART(s2c_switch_cloth_tmplate_id, clothId, templateId)
};

struct c2sOpenEmblemPage : Message {
    int id = 0;
    MESSAGE_PART(c2sOpenEmblemPage, id)
};

struct s2cOpenEmblemPage : Message {
    int ret = 0, id = 0;
    std::string coin_type;
    int coin = 0;
    // Laid out like the start of s2cOpenLineUp: ret is 1, id jumps to 3, coin_type is 4 and coin
    // 5.
    MESSAGE_PART(s2cOpenEmblemPage, ret, (id, .number = 3), coin_type, coin)
};

struct C2SBuyClubItem : Message {
    // The empty braces give a defined value until the caller picks a type. The field is required,
    // so that choice mustn't be forgotten.
    ClubItemType Type{};
    std::vector<ItemData> Items;
    MESSAGE_PART(C2SBuyClubItem, (Type, .required = true), Items)
};

struct c2sOpenActivities : Message { MESSAGE_PART(c2sOpenActivities) };

// Type and Version are both required, as they are in CommonActivityReq, so an activity can be
// named there by the same pair.
struct ActivityRecord : Message {
    int Type = 0, Version = 0;
    std::string TapName, Title, ExtraData;
    MESSAGE_PART(ActivityRecord, (Type, .required = true), (Version, .required = true), TapName, Title, ExtraData)
};

struct s2cOpenActivities : Message {
    int Ret = 0;
    std::vector<ActivityRecord> Activities;
    MESSAGE_PART(s2cOpenActivities, (Ret, .required = true), Activities)
};

struct s2cActivityRewardRes : Message {
    int Ret = 0, ActivityID = 0, Version = 0;
    std::vector<int> AchieveIDs, RewardIDs;
    MESSAGE_PART(s2cActivityRewardRes, (Ret, .required = true), ActivityID, Version, AchieveIDs, RewardIDs)
};

struct CommonActivityReq : Message {
    int Type = 0, Version = 0;
    // The spelling VaildTime is part of the field's name, here and in GameActivityRewardReq; code
    // has to use it as it stands.
    int64_t VaildTime = 0;
    int id = 0;
    int64_t StartTime = 0, StopTime = 0;
    int ZoneID = 0;
    std::string Param;
    MESSAGE_PART(CommonActivityReq,
        (Type, .required = true), (Version, .required = true), VaildTime, id, StartTime, StopTime, ZoneID, Param)
};

struct GameActivityRewardReq : Message {
    // The prefix keeps the type reachable, since the member is called GameType too.
    msg_struct::GameType GameType{};
    int RewardID = 0;
    int64_t VaildTime = 0;
    MESSAGE_PART(GameActivityRewardReq, (GameType, .required = true), RewardID, VaildTime)
};

struct highLadderHistory : Message {
    int64_t initialTime = 0, opID = 0;
    std::string nickName;
    bool isAttacked = false;
    // The opponent's emblem is spread over single fields here, where other records nest a
    // TeamEmblem. Code that draws emblems has to gather type, address, floor and pattern itself.
    int myScore = 0, opScore = 0, OpponentTeamEmblemType = 0;
    std::string OpponentTeamEmblemUrl;
    int OpponentTeamEmblemFloorID = 0;
    std::vector<common::RGBColor> OpponentTeamEmblemFloorColor;
    int OpponentTeamEmblemPatternID = 0;
    std::vector<common::RGBColor> OpponentTeamEmblemPatternColor;
    int avatarBoxID = 1;
    std::optional<common::UsedRoleTitleIDData> RoleTitleIDData;
    MESSAGE_PART(highLadderHistory,
        initialTime, opID, nickName, isAttacked, myScore, opScore, OpponentTeamEmblemType, OpponentTeamEmblemUrl,
        OpponentTeamEmblemFloorID, OpponentTeamEmblemFloorColor, OpponentTeamEmblemPatternID,
        OpponentTeamEmblemPatternColor, avatarBoxID, RoleTitleIDData)
};

struct highLadderReward : Message {
    int itemID = 0, itemNum = 0;
    MESSAGE_PART(highLadderReward, itemID, itemNum)
};

/// The ladder: who wins takes the place of the one he beat.
struct highLadderPlayerData : Message {
    // What is left and the full allowance come in pairs, for battles here and for purchases below.
    // The spelling sucessiveWin, with one c, is the one to use.
    int myRank = 0, historyMaxRank = 0, sucessiveWin = 0, successDefend = 0, restCanBattle = 0, totalCanBattle = 0;
    int restCanBuy = 0, totalCanBuy = 0;
    std::vector<highLadderReward> amountSuccessDefendReward;
    std::vector<highLadderHistory> history;
    // Numbers 5 and 10 are left out: successDefend is 4, restCanBattle 6, totalCanBuy 9,
    // amountSuccessDefendReward 11 and history 12.
    MESSAGE_PART(highLadderPlayerData,
        myRank, historyMaxRank, sucessiveWin, successDefend, (restCanBattle, .number = 6), totalCanBattle, restCanBuy,
        totalCanBuy, (amountSuccessDefendReward, .number = 11), history)
};

struct highLadderEvent : Message {
    int timePoint = 0;
    bool isMine = false;
    int position = 0, eventID = 0;
    MESSAGE_PART(highLadderEvent, timePoint, isMine, position, eventID)
};

struct C2SQueryGuildRanking : Message { MESSAGE_PART(C2SQueryGuildRanking) };

struct S2CQueryGuildRanking : Message {
    int Ret = 0;
    // Spelled out in full because the member is itself called Guild. This is the one in
    // msg_struct, not the common::Guild that player records carry.
    std::vector<msg_struct::Guild::gBase> Guild;
    int MyGuildRanking = 0, RankingCount = 0;
    MESSAGE_PART(S2CQueryGuildRanking, Ret, Guild, MyGuildRanking, RankingCount)
};

struct UpdateFootballerData : Message {
    int ItemUID = 0, ItemID = 0;
    MESSAGE_PART(UpdateFootballerData, ItemUID, ItemID)
};

struct footballerIDAndNum : Message {
    int footballerUId = 0, number = 0;
    MESSAGE_PART(footballerIDAndNum, footballerUId, number)
};

struct coachesInLineUp : Message {
    std::vector<common::CoachInLineup> coaches;
    MESSAGE_PART(coachesInLineUp, coaches)
};

struct C2SSetLineupSites : Message {
    std::vector<int> sites;
    MESSAGE_PART(C2SSetLineupSites, sites)
};

// Returns a list of sites without a result code, so success can't be read from a separate field.
struct S2CSetLineupSites : Message {
    std::vector<int> sites;
    MESSAGE_PART(S2CSetLineupSites, sites)
};

// The values start at 1, so 0 is none of the named errors.
ENUM(FriendModErrCode, OpFriendListLimit = 1, FriendAlreadyIs = 2, YourFriendListLimit = 3)

}  // namespace msg_struct
