/*
 * Data records for three ways to gain a footballer, each with a query, an action and their
 * answers, and for handing one back. The draw is described by tabs and buttons in separate lists;
 * a button's ID then starts a draw, opens its pool or resets its box. Exchanges are addressed by
 * version, route and sequence, guide tasks by version and a number of completed tasks.
 * RaffleActivity sits in another namespace and has to come first because the buttons contain it.
 */
#pragma once
// New footballers: drawn, exchanged, earned by tasks; and those who are given back.
#include "net/protocol/player_records.h"

namespace common {

struct RaffleActivity : Message {
    // Values 1 and 2 agree with CoachRaffleActivity::ActivityType, but 3 and 4 have no such
    // meaning there, so the two enums cannot be exchanged.
    ENUM_INSIDE(ActivityType, Unknown = 0, Discount = 1, PurchaseLimitation = 2, FirstRaffle = 3, Loop = 4)

    ActivityType Type{};
    int Version = 0, Count = 0;
    int64_t LastRaffleTime = 0;
    int RaffleID = 0;
    MESSAGE_PART(RaffleActivity, Type, Version, Count, LastRaffleTime, RaffleID)
};

}  // namespace common

namespace msg_struct {

struct C2SFootballerRaffleInfo : Message { MESSAGE(C2SFootballerRaffleInfo) };

/// A page of the draw. Its buttons have the same `TabGroup`.
struct RaffleTabInfo : Message {
    int TabGroup = 0;
    std::string TabPrefab, TabName, TabIcon, ScoutTips;
    int LuckyGroup = 0;
    // Dates and times are strings in separate fields. To get one moment a reader has to join
    // StartDate with StartTime, and EndDate with EndTime.
    std::string LuckIllustrate, EventBG, Banner, StartDate, StartTime, EndDate, EndTime, TabBG, CDNEventBG, CDNBanner;
    int ScoutRule = 0;
    std::string PointSign, PointSignName;
    int WACount = 0;
    std::vector<int> CertainFootballers;
    int CertainTopLimit = 0;
    bool ShowMainPlayer = false;
    MESSAGE_PART(RaffleTabInfo,
        TabGroup, TabPrefab, TabName, TabIcon, ScoutTips, LuckyGroup, LuckIllustrate, EventBG, Banner, StartDate,
        StartTime, EndDate, EndTime, TabBG, CDNEventBG, CDNBanner, ScoutRule, PointSign, PointSignName, WACount,
        CertainFootballers, CertainTopLimit, ShowMainPlayer)
};

struct RaffleButtonInfo : Message {
    int ID = 0, LuckyGroup = 0, LuckyLimit = 0, PurchaseType = 0, PurchaseLimit = 0, DiscountType = 0;
    int DiscountTimes = 0;
    std::string Illustrate;
    int CardNum = 0;
    // Costs are text here, whereas a CoachRaffleButton has them as optional Int32Pair values, so
    // code for the one does not fit the other.
    std::string ExtractCost, GetItem;
    int TabGroup = 0, RaffleTimes = 0;
    bool IsDiscount = false, IsPurchaseLimit = false, IsOpen = false;
    std::string ScoutBG;
    std::vector<common::RaffleActivity> Activity;
    int ResidualPurchaseCount = 0, ResidualDiscountCount = 0;
    std::string DiscountCost;
    bool IsBinBox = false;
    std::optional<BinBox> BinBoxInfo;
    std::string BtnPrefab;
    int GroupWACount = 0;
    std::string ScoutTitle, SpecialScoutGroup;
    // TabGroup is the twelfth entry but is given number 16 by hand. Its number must not be derived
    // from its place in this list, and the override has to stay when entries move.
    MESSAGE_PART(RaffleButtonInfo,
        ID, LuckyGroup, LuckyLimit, PurchaseType, PurchaseLimit, DiscountType, DiscountTimes, Illustrate, CardNum,
        ExtractCost, GetItem, (TabGroup, .number = 16), RaffleTimes, IsDiscount, IsPurchaseLimit, IsOpen, ScoutBG,
        Activity, ResidualPurchaseCount, ResidualDiscountCount, DiscountCost, IsBinBox, BinBoxInfo, BtnPrefab,
        GroupWACount, ScoutTitle, SpecialScoutGroup)
};

// The two lists are flat and joined by the receiver: a tab with TabGroup 3 shows the buttons whose
// TabGroup is 3, so a button without a matching tab has no page. The coach draw nests its buttons
// in the group instead.
struct S2CFootballerRaffleInfo : Message {
    int Ret = 0;
    std::vector<RaffleTabInfo> TabInfo;
    std::vector<RaffleButtonInfo> ButtonInfo;
    MESSAGE(S2CFootballerRaffleInfo, (Ret, .required = true), TabInfo, ButtonInfo)
};

/// Who draws often without luck gets more of it.
struct LuckyPoint : Message {
    int Group = 0, Lucky = 0;
    // A required Lucky keeps zero points apart from points that were left out.
    MESSAGE_PART(LuckyPoint, (Group, .required = true), (Lucky, .required = true))
};

struct S2CFootballerLuckyPoint : Message {
    int Ret = 0;
    std::vector<LuckyPoint> LuckyPoints;
    MESSAGE(S2CFootballerLuckyPoint, (Ret, .required = true), LuckyPoints)
};

struct C2SFootballerRaffle : Message {
    int ID = 0;
    MESSAGE(C2SFootballerRaffle, (ID, .required = true))
};

// Names no footballers drawn, unlike S2CCoachRaffle with its Provs. It can bring the data of one
// button, which the client may refresh without querying the tabs again.
struct S2CFootballerRaffle : Message {
    int Ret = 0, ID = 0, Lucky = 0;
    std::optional<RaffleButtonInfo> ButtonInfo;
    MESSAGE(S2CFootballerRaffle, (Ret, .required = true), ID, Lucky, ButtonInfo)
};

struct C2SQueryRafflePool : Message {
    int ButtonID = 0, PageNo = 0;
    MESSAGE(C2SQueryRafflePool, ButtonID, PageNo)
};

struct FootballerInPool : Message {
    int ID = 0;
    bool Gained = false;
    MESSAGE_PART(FootballerInPool, ID, Gained)
};

struct S2CQueryRafflePool : Message {
    int Ret = 0, TotalPage = 0, CurPage = 0;
    std::vector<FootballerInPool> Footballers;
    MESSAGE(S2CQueryRafflePool, Ret, TotalPage, CurPage, Footballers)
};

struct C2SResetRaffleBinBox : Message {
    int ButtonID = 0;
    MESSAGE(C2SResetRaffleBinBox, ButtonID)
};

struct S2CResetRaffleBinBox : Message {
    int Ret = 0, ButtonID = 0;
    std::optional<BinBox> BinBoxInfo;
    MESSAGE(S2CResetRaffleBinBox, Ret, ButtonID, BinBoxInfo)
};

struct C2SQueryFootballerPromotion : Message {
    int version = 0;
    MESSAGE(C2SQueryFootballerPromotion, version)
};

struct S2CQueryFootballerPromotion : Message {
    struct SequenceInfo : Message {
        int sequenceId = 0, exchangeTimes = 0;
        MESSAGE_PART(SequenceInfo, sequenceId, exchangeTimes)
    };
    struct RouteInfo : Message {
        int routeId = 0;
        std::vector<SequenceInfo> sequenceList;
        MESSAGE_PART(RouteInfo, routeId, sequenceList)
    };

    int ret = 0, version = 0;
    // Routes hold sequences, and exchangeTimes is kept per sequence, so a count is found by route
    // and sequence together.
    std::vector<RouteInfo> routeList;
    int type = 0;
    MESSAGE(S2CQueryFootballerPromotion, ret, version, routeList, type)
};

/// Gives footballers for a better one.
struct C2SExchangeFootballerPromotionSequence : Message {
    // Both halves are 64 bits wide in spite of the name, so costUID can hold a full UID.
    struct intPair : Message {
        int64_t costType = 0, costUID = 0;
        MESSAGE_PART(intPair, costType, costUID)
    };

    int version = 0, routeID = 0, sequenceID = 0;
    std::vector<intPair> costFootballerDataList;
    MESSAGE(C2SExchangeFootballerPromotionSequence, version, routeID, sequenceID, costFootballerDataList)
};

// Repeats the address of the exchange, so the client can update one SequenceInfo: for route 2,
// sequence 5 and exchangeTimes 3, that entry's count becomes 3.
struct S2CExchangeFootballerPromotionSequence : Message {
    int ret = 0, exchangeTimes = 0, version = 0, routeID = 0, sequenceID = 0;
    MESSAGE(S2CExchangeFootballerPromotionSequence, ret, exchangeTimes, version, routeID, sequenceID)
};

struct C2SQueryFootballerGuideTask : Message {
    int Version = 0;
    MESSAGE(C2SQueryFootballerGuideTask, Version)
};

struct FootballerGuideTaskStageTask : Message {
    int Stage = 0;
    std::vector<int> TaskList;
    MESSAGE_PART(FootballerGuideTaskStageTask, Stage, TaskList)
};

struct FootballerGuideTaskReward : Message {
    // CompleteTaskNum doubles as the key of the reward: an entry with 5 is claimed by sending 5
    // along with the Version. Within one Version the numbers therefore have to differ.
    int CompleteTaskNum = 0, Reward = 0;
    bool IsClaimed = false;
    std::string ShowGift;
    MESSAGE_PART(FootballerGuideTaskReward, CompleteTaskNum, Reward, IsClaimed, ShowGift)
};

/// Tasks in stages, with a footballer at the end.
struct FootballerGuideTaskData : Message {
    int Version = 0, ActivedFootballerID = 0, CurrentStage = 0;
    int64_t CurrentStageStartTimestamp = 0, CurrentStageEndTimestamp = 0;
    std::vector<FootballerGuideTaskStageTask> AllStageTask;
    std::vector<int> FootballerIDList;
    int ShopID = 0;
    std::vector<FootballerGuideTaskReward> Reward;
    std::string FootballerImage, TitleImage;
    int64_t ActivityStartTimestamp = 0, ActivityEndTimestamp = 0;
    bool IsActivityStart = false;
    MESSAGE_PART(FootballerGuideTaskData,
        Version, ActivedFootballerID, CurrentStage, CurrentStageStartTimestamp, CurrentStageEndTimestamp, AllStageTask,
        FootballerIDList, ShopID, Reward, FootballerImage, TitleImage, ActivityStartTimestamp, ActivityEndTimestamp,
        IsActivityStart)
};

struct S2CQueryFootballerGuideTask : Message {
    int Ret = 0;
    std::vector<FootballerGuideTaskData> Data;
    MESSAGE(S2CQueryFootballerGuideTask, Ret, Data)
};

struct C2SClaimFootballerGuideTaskReward : Message {
    int Version = 0, CompleteTaskNumForClaimReward = 0;
    MESSAGE(C2SClaimFootballerGuideTaskReward, Version, CompleteTaskNumForClaimReward)
};

struct S2CClaimFootballerGuideTaskReward : Message {
    int Ret = 0, Version = 0, CompleteTaskNumForClaimReward = 0;
    MESSAGE(S2CClaimFootballerGuideTaskReward, Ret, Version, CompleteTaskNumForClaimReward)
};

struct C2SQueryFootballerIllustration : Message {
    // MESSAGE_AS takes two names, and the first says C2C where the struct says C2S. Keep the
    // difference: making them equal would change the name given for the message.
    MESSAGE_AS(C2CQueryFootballerIllustration, C2SQueryFootballerIllustration)
};

struct S2CQueryFootballerIllustration : Message {
    int Ret = 0;
    std::vector<int> FootballerIDList;
    MESSAGE(S2CQueryFootballerIllustration, Ret, FootballerIDList)
};

struct C2SFootballerReturn : Message {
    int returnType = 0, footballerUID = 0;
    MESSAGE(C2SFootballerReturn, returnType, footballerUID)
};

struct S2CFootballerReturn : Message {
    int ret = 0, critType = 0;
    std::vector<ItemData> returnItems;
    // Starts at 0, not 1, so an unset ratio used as a factor would give nothing.
    float critRatio = 0;
    MESSAGE(S2CFootballerReturn, ret, critType, returnItems, critRatio)
};

}  // namespace msg_struct
