/*
 * Carries shop contents, purchases and instalments between client and server as plain data. A
 * whole shop travels as RestructShopData with its goods inside it. A purchase then names ShopID
 * and GoodID and gets back only the figures of that one good, while a manual refresh can bring a
 * new copy of the shop. The answers about instalments share the Instalment record: the query
 * returns a list, and starting, entering a stage and activating return at most one.
 */
#pragma once
// Shops, footballers paid in instalments, and how much a player may spend.
#include "net/protocol/message.h"

namespace msg_struct {

struct C2SSendAllRestructShopData : Message { MESSAGE(C2SSendAllRestructShopData) };

/// It may cost two kinds of items.
struct RestructGoodData : Message {
    struct BenchTestGoodData : Message {
        int Group = 0;
        // The constructor is written out so that std::optional below can use this nested type
        // while RestructGoodData is still incomplete. An implicit one would need the initializer
        // of Group, which is available only after the outer class ends.
        BenchTestGoodData() {}
        MESSAGE_PART(BenchTestGoodData, Group)
    };

    // Each of the two costs is a group of three: the item's ID, its full number and the number
    // after discount. The second group starts out as zeros, so a good with a single cost can leave
    // it alone.
    int GoodID = 0, LeftCount = 0, BoughtTime = 0, GoodType = 0, ItemID = 0, ItemNum = 0, CostItem1ID = 0;
    int CostItem1Num = 0, CostItem1AfterDiscount = 0, CostItem2ID = 0, CostItem2Num = 0, CostItem2AfterDiscount = 0;
    int ShowModel = 0;
    std::string ChargeName;
    int AutoOpen = 0, LimitType = 0, LimitNum = 0, BatchBuy = 0;
    std::string SignPath;
    int GoodWeight = 0;
    std::string ShopSignName;
    std::optional<BenchTestGoodData> GoodTestData;
    std::string ExtraShow;
    int SingleBuyMax = 0, GuildLV = 0;
    MESSAGE_PART(RestructGoodData,
        GoodID, LeftCount, BoughtTime, GoodType, ItemID, ItemNum, CostItem1ID, CostItem1Num, CostItem1AfterDiscount,
        CostItem2ID, CostItem2Num, CostItem2AfterDiscount, ShowModel, ChargeName, AutoOpen, LimitType, LimitNum,
        BatchBuy, SignPath, GoodWeight, ShopSignName, GoodTestData, ExtraShow, SingleBuyMax, GuildLV)
};

/// A shop and what it sells today.
struct RestructShopData : Message {
    struct BenchTestShopData : Message {
        std::string GroupConfig;
        BenchTestShopData() {}
        MESSAGE_PART(BenchTestShopData, GroupConfig)
    };

    // NextRefreshTime is an int, while StartTimestamp and EndTimestamp below have 64 bits, so mind
    // the width when one is assigned to the other.
    int ShopID = 0, NextRefreshTime = 0;
    std::vector<RestructGoodData> GoodsList;
    int ShopType = 0, LabelType = 0;
    std::string LabelName, SubTagList, Location;
    int IsHot = 0;
    std::string ShopPrefab;
    int MoneyType = 0, Sequence = 0, TimeType = 0;
    int64_t StartTimestamp = 0, EndTimestamp = 0;
    int showEnd = 0;
    std::string bannerName;
    int ShowLevel = 0, ManualRefreshCondition = 0, ManualRefreshedTimes = 0, NextManualRefreshCostItemID = 0;
    int NextManualRefreshCostItemNum = 0, ManualRefreshMaxTime = 0, ShopGroupID = 0;
    std::string ShowIcon;
    std::optional<BenchTestShopData> ShopTestData;
    std::string ShopBG, ShopItem;
    bool GuildShop = false;
    MESSAGE_PART(RestructShopData,
        ShopID, NextRefreshTime, GoodsList, ShopType, LabelType, LabelName, SubTagList, Location, IsHot, ShopPrefab,
        MoneyType, Sequence, TimeType, StartTimestamp, EndTimestamp, showEnd, bannerName, ShowLevel,
        ManualRefreshCondition, ManualRefreshedTimes, NextManualRefreshCostItemID, NextManualRefreshCostItemNum,
        ManualRefreshMaxTime, ShopGroupID, ShowIcon, ShopTestData, ShopBG, ShopItem, GuildShop)
};

struct S2CSendAllRestructShopData : Message {
    std::vector<RestructShopData> ShopList;
    MESSAGE(S2CSendAllRestructShopData, ShopList)
};

struct C2SQueryRestructShopData : Message {
    int ShopID = 0;
    MESSAGE(C2SQueryRestructShopData, ShopID)
};

struct S2CQueryRestructShopData : Message {
    int Ret = 0;
    // The optional leaves room for an answer that has only Ret, so ShopData must be tested before
    // it is used.
    std::optional<RestructShopData> ShopData;
    MESSAGE(S2CQueryRestructShopData, Ret, ShopData)
};

struct C2SBuyInRestructShop : Message {
    int ShopID = 0, GoodID = 0, Count = 0, CostType = 0, NextAutoRefreshTime = 0;
    MESSAGE(C2SBuyInRestructShop, ShopID, GoodID, Count, CostType, NextAutoRefreshTime)
};

// LeftCount and BoughtTime bear the names of fields in RestructGoodData, so the good found by
// ShopID and GoodID can be updated in place.
struct S2CBuyInRestructShop : Message {
    int Ret = 0, ShopID = 0, GoodID = 0, LeftCount = 0, BoughtTime = 0;
    MESSAGE(S2CBuyInRestructShop, Ret, ShopID, GoodID, LeftCount, BoughtTime)
};

struct C2SManualRefreshShop : Message {
    int ShopID = 0, NextAutoRefreshTime = 0;
    MESSAGE(C2SManualRefreshShop, ShopID, NextAutoRefreshTime)
};

struct S2CManualRefreshShop : Message {
    int Ret = 0, CostID = 0, CostNum = 0;
    std::optional<RestructShopData> ShopData;
    MESSAGE(S2CManualRefreshShop, Ret, CostID, CostNum, ShopData)
};

struct C2SRefreshShopQueryCanBuy : Message {
    int ShopID = 0, GridID = 0;
    MESSAGE(C2SRefreshShopQueryCanBuy, ShopID, GridID)
};

struct S2CRefreshShopQueryCanBuy : Message {
    int Ret = 0;
    bool canBuy = false;
    MESSAGE(S2CRefreshShopQueryCanBuy, Ret, canBuy)
};

struct C2SQueryInstalment : Message { MESSAGE(C2SQueryInstalment) };

/// A footballer who is paid for in stages.
struct Instalment : Message {
    int ID = 0, Stage = 0;
    // The end of the next stage is sent along with the two times of the current one, so the client
    // need not work it out from them.
    int64_t StageStartTime = 0, StageStopTime = 0, NextStageStopTime = 0;
    int FootballerUID = 0, Granted = 0;
    MESSAGE_PART(Instalment, ID, Stage, StageStartTime, StageStopTime, NextStageStopTime, FootballerUID, Granted)
};

struct S2CQueryInstalment : Message {
    int Ret = 0;
    std::vector<Instalment> Info;
    MESSAGE(S2CQueryInstalment, Ret, Info)
};

struct C2SStartInstalment : Message {
    int ID = 0;
    MESSAGE(C2SStartInstalment, ID)
};

struct S2CStartInstalment : Message {
    int Ret = 0;
    std::optional<Instalment> Info;
    MESSAGE(S2CStartInstalment, Ret, Info)
};

struct C2SEnterInstalmentStage : Message {
    int ID = 0, Stage = 0;
    MESSAGE(C2SEnterInstalmentStage, ID, Stage)
};

struct S2CEnterInstalmentStage : Message {
    int Ret = 0;
    std::optional<Instalment> Info;
    MESSAGE(S2CEnterInstalmentStage, Ret, Info)
};

struct C2SActivateFootballer : Message {
    int ID = 0;
    MESSAGE(C2SActivateFootballer, ID)
};

struct S2CActivateFootballer : Message {
    int Ret = 0;
    std::optional<Instalment> Info;
    MESSAGE(S2CActivateFootballer, Ret, Info)
};

struct C2SQueryRechargeLimit : Message { MESSAGE(C2SQueryRechargeLimit) };

// There is no Ret here: the limit is the entire content, and 0 is also what an unset field holds.
struct S2CUpdateRechargeLimit : Message {
    int limit = 0;
    MESSAGE(S2CUpdateRechargeLimit, limit)
};

}  // namespace msg_struct
