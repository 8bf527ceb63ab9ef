#pragma once
// Activities of the lobby, the season of rank matches, and rewards for what was paid.
#include "net/protocol/player_records.h"

namespace msg_struct {

struct c2sQueryActivityReward : Message {
    int ActivityID = 0, Version = 0, CostType = 0;
    MESSAGE(c2sQueryActivityReward, (ActivityID, .required = true), Version, CostType)
};

struct c2sClaimActivityReward : Message {
    int ActivityID = 0, Version = 0, ClaimeID = 0, CostType = 0;
    MESSAGE(c2sClaimActivityReward,
        (ActivityID, .required = true), (Version, .required = true), (ClaimeID, .required = true), CostType)
};

struct c2sQueryAllActivities : Message { MESSAGE(c2sQueryAllActivities) };

/// An activity as the lobby shows it.
struct ActivityInfo : Message {
    int ID = 0, ClientEventType = 0, ServerEventType = 0, Version = 0, TimeType = 0;
    int64_t StartTime = 0, EndTime = 0;
    std::string TapName, PrefebName, Title, ImageBG, Desc, FuncJump, ShowType, Mark, ManBG, TimeInterval, AppChannel;
    int Order = 0;
    bool DisplayTime = false;
    int OpenLevel = 0;
    std::string LogContent;
    int Order2 = 0;
    std::string BtnPrefab, Params, ShowTypeGroup;
    int Regression = 0;
    MESSAGE_PART(ActivityInfo,
        ID, ClientEventType, ServerEventType, Version, TimeType, StartTime, EndTime, TapName, PrefebName, Title,
        ImageBG, Desc, FuncJump, ShowType, Mark, ManBG, TimeInterval, AppChannel, Order, DisplayTime, OpenLevel,
        LogContent, Order2, BtnPrefab, Params, ShowTypeGroup, Regression)
};

struct s2cQueryAllActivities : Message {
    int Ret = 0;
    std::vector<ActivityInfo> Activities;
    MESSAGE(s2cQueryAllActivities, (Ret, .required = true), Activities)
};

struct c2sQueryActivityRewardInfo : Message {
    int ActivityID = 0, Version = 0;
    MESSAGE(c2sQueryActivityRewardInfo, (ActivityID, .required = true), (Version, .required = true))
};

struct s2cQueryActivityRewardInfo : Message {
    int Ret = 0, ActivityID = 0, Version = 0;
    std::string RewardInfo;
    MESSAGE(s2cQueryActivityRewardInfo, (Ret, .required = true), ActivityID, Version, RewardInfo)
};

struct c2sQueryActivityItems : Message {
    int ActivityType = 0, Version = 0;
    MESSAGE(c2sQueryActivityItems, (ActivityType, .required = true), (Version, .required = true))
};

struct ActivityItemRecord : Message {
    int ActivityType = 0, Version = 0;
    std::vector<ItemData> Items;
    int AccumulatePayClearyType = 0;
    MESSAGE_PART(ActivityItemRecord,
        (ActivityType, .required = true), (Version, .required = true), Items, AccumulatePayClearyType)
};

struct s2cQueryActivityItems : Message {
    int Ret = 0;
    std::vector<ActivityItemRecord> Records;
    MESSAGE(s2cQueryActivityItems, (Ret, .required = true), Records)
};

struct c2sQueryActivityUserData : Message {
    int activityType = 0, version = 0;
    MESSAGE(c2sQueryActivityUserData, activityType, version)
};

/// Things can be exchanged for others, so many times.
struct UserExchangeActivity : Message {
    struct exchangeInfo : Message {
        int id = 0;
        int64_t latestExchTime = 0;
        int totalExchNum = 0;
        MESSAGE_PART(exchangeInfo, id, latestExchTime, totalExchNum)
    };

    int version = 0;
    std::vector<exchangeInfo> exchangeInfos;
    int64_t startTime = 0, endTime = 0;
    MESSAGE_PART(UserExchangeActivity, version, exchangeInfos, startTime, endTime)
};

struct s2cQueryActivityUserData : Message {
    int ret = 0, activityType = 0;
    std::vector<UserExchangeActivity> exchangeActivities;
    MESSAGE(s2cQueryActivityUserData, ret, activityType, exchangeActivities)
};

struct c2sGetUserActivityReward : Message {
    int activityType = 0, version = 0, exchange_id = 0, exchange_num = 0;
    MESSAGE(c2sGetUserActivityReward, activityType, version, exchange_id, exchange_num)
};

struct s2cGetUserActivityReward : Message {
    int ret = 0, activityType = 0, version = 0, exchange_id = 0;
    std::vector<UserExchangeActivity> exchangeActivities;
    MESSAGE(s2cGetUserActivityReward, ret, activityType, version, exchange_id, exchangeActivities)
};

struct c2sQueryCurRankSeason : Message { MESSAGE(c2sQueryCurRankSeason) };

struct RankSeasonReward : Message {
    int ID = 0;
    std::string Name, Icon;
    std::vector<ItemData> Items, Footballers, Cards, Coaches;
    MESSAGE_PART(RankSeasonReward, ID, Name, Icon, Items, Footballers, Cards, Coaches)
};

/// What happens when enough points protect a star.
ENUM(ProtcMechanism, KeepScore = 0, ExchangeRankStar = 1)

/// The season, and the player's place in it.
struct s2cQueryCurRankSeason : Message {
    int Ret = 0, RankID = 0, Season = 0;
    int64_t StartTime = 0, StopTime = 0, NextStartTime = 0;
    int RankDan = 0, RankStar = 0;
    std::string SeasonTitle;
    bool Settled = false;
    std::optional<RankSeasonReward> CurSettleReward;
    int LastRankDan = 0;
    std::vector<TimeBox> Boxes;
    int SeasonTopDan = 0, SeasonTopStar = 0, SettleSeason = 0;
    ProtcMechanism ProtcLogic{};
    int ProtcStar = 0, ProtcScore = 0;
    MESSAGE(s2cQueryCurRankSeason,
        (Ret, .required = true), RankID, Season, StartTime, StopTime, NextStartTime, RankDan, RankStar, SeasonTitle,
        Settled, CurSettleReward, LastRankDan, Boxes, SeasonTopDan, SeasonTopStar, SettleSeason, ProtcLogic, ProtcStar,
        ProtcScore)
};

struct c2sQueryCurRankSeasonReward : Message { MESSAGE(c2sQueryCurRankSeasonReward) };

struct s2cQueryCurRankSeasonReward : Message {
    int Ret = 0;
    std::vector<RankSeasonReward> RankInfo, SettleReward, DailyReward;
    MESSAGE(s2cQueryCurRankSeasonReward, (Ret, .required = true), RankInfo, SettleReward, DailyReward)
};

struct C2SActivityTemplate : Message {
    int activityID = 0, activityVersion = 0;
    MESSAGE(C2SActivityTemplate, activityID, activityVersion)
};

struct ActivityData : Message {
    struct intPair : Message {
        int64_t Value1 = 0, Value2 = 0;
        MESSAGE_PART(intPair, Value1, Value2)
    };

    int ID = 0, Version = 0;
    std::vector<int> IDList;
    std::vector<intPair> IntPairList;
    MESSAGE_PART(ActivityData, ID, Version, IDList, IntPairList)
};

/// Activities that need nothing but numbers.
struct ActivityTemplate : Message {
    int activityID = 0, activityVersion = 0;
    std::vector<ActivityData> Datas;
    MESSAGE_PART(ActivityTemplate, activityID, activityVersion, Datas)
};

struct S2CActivityTemplate : Message {
    int Ret = 0;
    std::vector<ActivityTemplate> activity;
    MESSAGE(S2CActivityTemplate, Ret, activity)
};

struct C2SQueryCumulativeRewardData : Message {
    int activityType = 0, activityVersion = 0;
    MESSAGE(C2SQueryCumulativeRewardData, activityType, activityVersion)
};

struct CumulativeRewardData : Message {
    int id = 0, claimTime = 0;
    MESSAGE_PART(CumulativeRewardData, id, claimTime)
};

struct S2CQueryCumulativeRewardData : Message {
    int ret = 0;
    std::vector<int> taskIDList;
    std::vector<CumulativeRewardData> rewardList;
    MESSAGE(S2CQueryCumulativeRewardData, ret, taskIDList, rewardList)
};

struct C2SClaimCumulativeReward : Message {
    int activityID = 0, activityVersion = 0, id = 0;
    MESSAGE(C2SClaimCumulativeReward, activityID, activityVersion, id)
};

struct S2CClaimCumulativeReward : Message {
    int ret = 0;
    std::optional<CumulativeRewardData> rewardData;
    MESSAGE(S2CClaimCumulativeReward, ret, rewardData)
};

struct C2SPlayerVipData : Message { MESSAGE(C2SPlayerVipData) };

struct S2CPlayerVipData : Message {
    int Ret = 0, PaidYuanbaoCount = 0, MonthCardCount = 0;
    MESSAGE(S2CPlayerVipData, Ret, PaidYuanbaoCount, MonthCardCount)
};

struct S2CCheckObtChargeRewardPlayer : Message {
    bool IsObtChargeRewardPlayer = false;
    MESSAGE(S2CCheckObtChargeRewardPlayer, IsObtChargeRewardPlayer)
};

struct TaskReward : Message {
    int TaskID = 0, Reward = 0;
    MESSAGE_PART(TaskReward, TaskID, Reward)
};

struct S2CObtChargeRewardData : Message {
    int Ret = 0;
    std::vector<TaskReward> TaskRewardList;
    int AlreadyClaimCount = 0;
    MESSAGE(S2CObtChargeRewardData, Ret, TaskRewardList, AlreadyClaimCount)
};

struct C2SClaimOBTChargeReward : Message {
    int ActivityID = 0, ActivityVersion = 0, ClaimTaskID = 0;
    MESSAGE(C2SClaimOBTChargeReward, ActivityID, ActivityVersion, ClaimTaskID)
};

struct S2CClaimOBTChargeReward : Message {
    int Ret = 0, AlreadyClaimCount = 0;
    MESSAGE(S2CClaimOBTChargeReward, Ret, AlreadyClaimCount)
};

struct C2SQueryChargeActivity : Message {
    int Version = 0;
    MESSAGE(C2SQueryChargeActivity, Version)
};

struct MsgCommonRewardData : Message {
    int RewardType = 0, RewardID = 0, RewardNum = 0;
    MESSAGE_PART(MsgCommonRewardData, RewardType, RewardID, RewardNum)
};

struct ChargeActivityData : Message {
    std::string ChargeID;
    int LimitNum = 0, BoughtTimes = 0;
    std::vector<MsgCommonRewardData> Reward;
    MESSAGE_PART(ChargeActivityData, ChargeID, LimitNum, BoughtTimes, Reward)
};

struct S2CQueryChargeActivity : Message {
    int Ret = 0, Version = 0;
    int64_t StartTimestamp = 0, EndTimestamp = 0;
    std::vector<ChargeActivityData> Data;
    bool IsRegist = false;
    MESSAGE(S2CQueryChargeActivity, Ret, Version, StartTimestamp, EndTimestamp, Data, IsRegist)
};

}  // namespace msg_struct
