#pragma once
// Items: used, sold, opened and mixed; and how many are left.
#include "net/protocol/player_records.h"

namespace common {

struct Int64Pair : Message {
    int64_t Value1 = 0, Value2 = 0;
    MESSAGE_PART(Int64Pair, Value1, Value2)
};

}  // namespace common

namespace msg_struct {

struct C2SAddFootballerExp : Message {
    int FootballerUID = 0;
    MESSAGE_PART(C2SAddFootballerExp, FootballerUID)
};

struct C2STransferFootballerExp : Message {
    int FootballerSrcUID = 0, FootballerDesUID = 0, FootballerDesLevel = 0;
    MESSAGE_PART(C2STransferFootballerExp, FootballerSrcUID, FootballerDesUID, FootballerDesLevel)
};

struct OptionalPackageItem : Message {
    int ItemType = 0, ItemID = 0, ItemNum = 0;
    MESSAGE_PART(OptionalPackageItem, ItemType, ItemID, ItemNum)
};

struct C2SUseOptionalPackage : Message {
    std::vector<OptionalPackageItem> items;
    MESSAGE_PART(C2SUseOptionalPackage, items)
};

/// Some items need to know on whom, or what to take out of them.
struct C2SUseItem : Message {
    int ItemID = 0, ItemNum = 0;
    std::optional<C2SAddFootballerExp> c2sAddFootballerExp;
    std::optional<C2STransferFootballerExp> c2sTransferFootballerExp;
    std::optional<C2SUseOptionalPackage> c2sUseOptionalPackage;
    MESSAGE(C2SUseItem, ItemID, ItemNum, c2sAddFootballerExp, c2sTransferFootballerExp, c2sUseOptionalPackage)
};

struct S2CAddFootballerExp : Message {
    int FootballerUID = 0, FootballerLevel = 0, FootballerRelativeExp = 0;
    MESSAGE_PART(S2CAddFootballerExp, FootballerUID, FootballerLevel, FootballerRelativeExp)
};

struct S2CTransferFootballerExp : Message {
    int FootballerSrcUID = 0, FootballerDesUID = 0, FootballerSrcLevel = 0, FootballerSrcRelativeExp = 0;
    int FootballerDesLevel = 0, FootballerDesRelativeExp = 0;
    MESSAGE_PART(S2CTransferFootballerExp,
        FootballerSrcUID, FootballerDesUID, FootballerSrcLevel, FootballerSrcRelativeExp, FootballerDesLevel,
        FootballerDesRelativeExp)
};

struct footballerAdvance : Message {
    int advanceLevel = 0, advancePoint = 0, footballerUid = 0;
    MESSAGE_PART(footballerAdvance, advanceLevel, advancePoint, footballerUid)
};

struct S2CUseLuckyBag : Message {
    int64_t luckyBagID = 0;
    std::optional<CommonReward> reward;
    MESSAGE_PART(S2CUseLuckyBag, luckyBagID, reward)
};

/// Only what came of this item is there.
struct S2CUseItem : Message {
    int ret = 0;
    std::vector<CommercialContractConf> CommercialContract;
    std::vector<ItemData> Footballers;
    std::optional<S2CUseLuckyBag> LuckyBag;
    std::optional<S2CAddFootballerExp> s2cAddFootballerExp;
    std::optional<S2CTransferFootballerExp> s2cTransferFootballerExp;
    std::optional<footballerAdvance> fd;
    bool useOptionalPackageResult = false;
    MESSAGE(S2CUseItem,
        ret, CommercialContract, Footballers, LuckyBag, (s2cAddFootballerExp, .number = 7), s2cTransferFootballerExp,
        fd, useOptionalPackageResult)
};

struct C2SSellItem : Message {
    int itemID = 0;
    int64_t itemNum = 0;
    MESSAGE(C2SSellItem, itemID, itemNum)
};

struct S2CSellItem : Message {
    int ret = 0, itemID = 0;
    MESSAGE(S2CSellItem, ret, itemID)
};

struct C2SSellFootballer : Message {
    std::vector<int> footballerUIDs;
    MESSAGE(C2SSellFootballer, footballerUIDs)
};

struct S2CSellFootballer : Message {
    std::vector<int> footballerUIDs;
    MESSAGE(S2CSellFootballer, footballerUIDs)
};

/// A pack that gives each of its rewards once.
struct C2SQueryUnrepeatablePack : Message {
    int PackID = 0;
    MESSAGE(C2SQueryUnrepeatablePack, PackID)
};

struct S2CQueryUnrepeatablePack : Message {
    int Ret = 0, PackID = 0;
    std::vector<int> ClaimedIDs;
    MESSAGE(S2CQueryUnrepeatablePack, Ret, PackID, ClaimedIDs)
};

struct C2SOpenUnrepeatablePack : Message {
    int PackID = 0, Num = 0;
    MESSAGE(C2SOpenUnrepeatablePack, PackID, Num)
};

struct S2COpenUnrepeatablePack : Message {
    int Ret = 0, PackID = 0;
    std::vector<int> CurRewardIDs, ClaimedIDs;
    MESSAGE(S2COpenUnrepeatablePack, Ret, PackID, CurRewardIDs, ClaimedIDs)
};

ENUM(ItemChangeSource, SourceNone = 0, SourceTask = 1)

struct Source : Message {
    ItemChangeSource Type{};
    std::vector<uint8_t> Info;
    MESSAGE_PART(Source, Type, Info)
};

ENUM(updateItemListSpecMod,
    DefaultUpdateItemList = 0, FootballerCardPackIMod = 27, FootballerUpgradeFail = 13001, SlotMachineItemMod = 157001,
    OptionalRewardItemGet = 177001, LuckyBagItemGet = 191001, LuckyBagDrawItemGet = 191002)

/// How many there are now, of those that have changed.
struct S2CUpdateItemNumList : Message {
    updateItemListSpecMod module{};
    std::vector<ItemData> ItemIDAndNumList;
    std::optional<Source> ChangeSource;
    int FreeYuanbao = 0;
    MESSAGE(S2CUpdateItemNumList, module, ItemIDAndNumList, ChangeSource, FreeYuanbao)
};

struct S2CGetResFromFootballer : Message {
    std::vector<ItemData> resList;
    MESSAGE(S2CGetResFromFootballer, resList)
};

/// The player has gained experience. `relativeExperience` counts from the last level.
struct S2CAddExp : Message {
    int addExp = 0, relativeExperience = 0, level = 0;
    MESSAGE(S2CAddExp, addExp, (relativeExperience, .number = 3), level)
};

struct footballerExpAndLevel : Message {
    int FootballerUID = 0, FootballerID = 0, FootballerLevel = 0, FootballerRelativeExp = 0, FootballerAdvanceLevel = 0;
    int FootballerRelativeAdvancePoint = 0;
    MESSAGE_PART(footballerExpAndLevel,
        FootballerUID, FootballerID, FootballerLevel, FootballerRelativeExp, FootballerAdvanceLevel,
        FootballerRelativeAdvancePoint)
};

struct S2CAddFootballerExpInCurLineup : Message {
    std::vector<footballerExpAndLevel> footballers;
    MESSAGE(S2CAddFootballerExpInCurLineup, footballers)
};

/// Of some items one may only ever get so many.
struct NumLimitItem : Message {
    int ItemID = 0;
    int64_t ItemNum = 0, AcquiredNum = 0;
    MESSAGE_PART(NumLimitItem, ItemID, ItemNum, AcquiredNum)
};

struct S2CSyncNumLimitItem : Message {
    std::vector<NumLimitItem> Items;
    MESSAGE(S2CSyncNumLimitItem, Items)
};

struct S2CSyncItemVariation : Message {
    struct delta : Message {
        int Type = 0, Version = 0;
        std::optional<common::Int64Pair> Items;
        MESSAGE_PART(delta, Type, Version, Items)
    };

    std::vector<delta> Datas;
    MESSAGE(S2CSyncItemVariation, Datas)
};

struct c2sItemMix : Message {
    int itemID = 0, itemNum = 0;
    MESSAGE(c2sItemMix, itemID, itemNum)
};

struct s2cItemMix : Message {
    int errCode = 0;
    MESSAGE(s2cItemMix, errCode)
};

}  // namespace msg_struct
