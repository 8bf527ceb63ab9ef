#pragma once
// Draws: slot machines, raffles that tasks lead to, and a grid of hidden rewards.
#include "net/protocol/player_records.h"

namespace msg_struct {

struct C2SQueryAllSlotMachine : Message { MESSAGE(C2SQueryAllSlotMachine) };

struct SlotItemInfo : Message {
    int ItemID = 0;
    int64_t ItemNum = 0;
    std::string ExtraIcon, ExtraText;
    MESSAGE_PART(SlotItemInfo, ItemID, ItemNum, ExtraIcon, ExtraText)
};

struct Slot : Message {
    std::optional<SlotItemInfo> Prop, Footballer;
    bool Claimed = false, Unrepeatable = false;
    int LeftCount = 0, CurID = 0;
    std::optional<SlotItemInfo> Coach;
    MESSAGE_PART(Slot, Prop, Footballer, Claimed, Unrepeatable, LeftCount, CurID, Coach)
};

/// A ring of rewards, and sometimes a second one inside.
struct SlotMachine : Message {
    int ID = 0, Version = 0, Type = 0;
    int64_t NextRefreshTime = 0;
    std::vector<Slot> Slots;
    int Count = 0, AccCount = 0, AccType = 0;
    std::vector<Int32Pair> AccReward;
    std::string AccRewardClaimed;
    int Lucky = 0, LuckyLimit = 0;
    std::string Banner;
    int64_t EndTime = 0;
    std::string GiftBag;
    int CostItemID = 0;
    std::vector<int> CostFactor, LuxCellIndex;
    int ContinuousDraw = 0, AccRewardGroup = 0, MainPrefab = 0, RegenerateForLuxEmpty = 0;
    std::vector<Slot> SecondLoop;
    int CurRound = 0, CostNum = 0, ContinuousCost = 0;
    MESSAGE_PART(SlotMachine,
        ID, Version, Type, NextRefreshTime, Slots, Count, AccCount, AccType, AccReward, AccRewardClaimed, Lucky,
        LuckyLimit, Banner, EndTime, GiftBag, CostItemID, CostFactor, LuxCellIndex, ContinuousDraw, AccRewardGroup,
        MainPrefab, RegenerateForLuxEmpty, SecondLoop, CurRound, CostNum, ContinuousCost)
};

struct S2CQueryAllSlotMachine : Message {
    int Ret = 0;
    std::vector<SlotMachine> Machines;
    MESSAGE(S2CQueryAllSlotMachine, Ret, Machines)
};

struct C2SQuerySlotMachine : Message {
    int ID = 0, Version = 0;
    MESSAGE(C2SQuerySlotMachine, ID, Version)
};

struct S2CQuerySlotMachine : Message {
    int Ret = 0, ID = 0, Version = 0;
    std::optional<SlotMachine> Machine;
    MESSAGE(S2CQuerySlotMachine, Ret, ID, Version, Machine)
};

struct C2SRaffleSlotMachine : Message {
    int ID = 0, Version = 0, Count = 0;
    MESSAGE(C2SRaffleSlotMachine, ID, Version, Count)
};

struct S2CRaffleSlotMachine : Message {
    int Ret = 0, ID = 0, Version = 0;
    std::vector<int> RaffledIDs;
    std::optional<SlotMachine> Machine;
    int CurRaffledSecondLoopID = 0;
    MESSAGE(S2CRaffleSlotMachine, Ret, ID, Version, RaffledIDs, Machine, CurRaffledSecondLoopID)
};

struct C2SClaimAccReward : Message {
    int ID = 0, Version = 0, Count = 0;
    MESSAGE(C2SClaimAccReward, ID, Version, Count)
};

struct S2CClaimAccReward : Message {
    int Ret = 0, ID = 0, Version = 0;
    std::string AccRewardClaimed;
    MESSAGE(S2CClaimAccReward, Ret, ID, Version, AccRewardClaimed)
};

struct C2SRefreshSlotMachine : Message {
    int ID = 0, Version = 0;
    MESSAGE(C2SRefreshSlotMachine, ID, Version)
};

struct S2CRefreshSlotMachine : Message {
    int Ret = 0, ID = 0, Version = 0;
    MESSAGE(S2CRefreshSlotMachine, Ret, ID, Version)
};

struct C2SRaffleReward : Message {
    int version = 0;
    MESSAGE(C2SRaffleReward, version)
};

struct S2CRaffleReward : Message {
    int activityID = 0, version = 0;
    std::vector<int> footballerIDList, taskIDList;
    MESSAGE(S2CRaffleReward, activityID, version, footballerIDList, taskIDList)
};

struct C2SNewRaffleReward : Message {
    int version = 0;
    MESSAGE(C2SNewRaffleReward, version)
};

struct RaffleRewardData : Message {
    int TaskID = 0;
    std::string BlackCardValue;
    int RewardType = 0, ExchangeID = 0;
    MESSAGE_PART(RaffleRewardData, TaskID, BlackCardValue, RewardType, ExchangeID)
};

struct S2CNewRaffleReward : Message {
    int activityID = 0, version = 0;
    std::vector<RaffleRewardData> RaffleRewardDataList;
    MESSAGE(S2CNewRaffleReward, activityID, version, RaffleRewardDataList)
};

struct C2SExchangeForNewRaffleReward : Message {
    int Version = 0, ExchangeID = 0, TaskID = 0;
    MESSAGE(C2SExchangeForNewRaffleReward, Version, ExchangeID, TaskID)
};

struct S2CExchangeForNewRaffleReward : Message {
    int Ret = 0;
    MESSAGE(S2CExchangeForNewRaffleReward, Ret)
};

struct C2SOptionalRewardInit : Message { MESSAGE(C2SOptionalRewardInit) };

/// A grid of hidden rewards on several floors. The player names the one he would like best.
struct OptionalRewardCurInfo : Message {
    struct optionalCurSelectInfo : Message {
        int position = 0;
        bool isBigReward = false;
        std::optional<rewardRecord> reward;
        int boxID = 0, boxType = 0;
        MESSAGE_PART(optionalCurSelectInfo, position, isBigReward, reward, (boxID, .number = 10), boxType)
    };
    struct optionalGridInfo : Message {
        int row = 0, column = 0;
        bool isSelectBigReward = false;
        std::optional<rewardRecord> preferReward;
        std::vector<optionalCurSelectInfo> curSelectInfo;
        int costItemID = 0;
        int64_t costItemNum = 0;
        optionalGridInfo() {}
        MESSAGE_PART(optionalGridInfo,
            row, column, isSelectBigReward, preferReward, curSelectInfo, costItemID, costItemNum)
    };
    struct optionalRewardInfo : Message {
        int id = 0;
        std::optional<rewardRecord> reward;
        int curSelectTimes = 0, maxSelectTimes = 0;
        MESSAGE_PART(optionalRewardInfo, id, reward, curSelectTimes, maxSelectTimes)
    };
    struct OptionalRewardShowInfo : Message {
        int floor = 0;
        std::vector<optionalRewardInfo> reward;
        MESSAGE_PART(OptionalRewardShowInfo, floor, reward)
    };
    struct optionalGridInitUseData : Message {
        std::vector<optionalRewardInfo> commonRewards;
        std::vector<OptionalRewardShowInfo> allPreferRewards;
        optionalGridInitUseData() {}
        MESSAGE_PART(optionalGridInitUseData, commonRewards, allPreferRewards)
    };

    int version = 0;
    int64_t startTime = 0, endTime = 0;
    int curRound = 0, curFloor = 0, maxFloor = 0;
    std::optional<optionalGridInfo> grid;
    std::optional<optionalGridInitUseData> gridInitUse;
    MESSAGE_PART(OptionalRewardCurInfo, version, startTime, endTime, curRound, curFloor, maxFloor, grid, gridInitUse)
};

struct S2COptionalRewardInit : Message {
    int errCode = 0;
    std::optional<OptionalRewardCurInfo> info;
    MESSAGE(S2COptionalRewardInit, errCode, info)
};

struct C2SOptionalRewardSelectPreferReward : Message {
    int id = 0;
    MESSAGE(C2SOptionalRewardSelectPreferReward, id)
};

struct S2COptionalRewardSelectPreferReward : Message {
    int errCode = 0, id = 0;
    MESSAGE(S2COptionalRewardSelectPreferReward, errCode, id)
};

struct C2SOptionalRewardSelect : Message {
    int position = 0;
    MESSAGE(C2SOptionalRewardSelect, position)
};

struct S2COptionalRewardSelect : Message {
    int errCode = 0;
    std::optional<OptionalRewardCurInfo::optionalCurSelectInfo> rewardInfo;
    MESSAGE(S2COptionalRewardSelect, errCode, (rewardInfo, .number = 5))
};

struct C2SOptionalRewardGoto : Message {
    bool isGotoFirst = false;
    MESSAGE(C2SOptionalRewardGoto, isGotoFirst)
};

struct S2COptionalRewardGoto : Message {
    int errCode = 0;
    std::optional<OptionalRewardCurInfo> info;
    MESSAGE(S2COptionalRewardGoto, errCode, info)
};

struct C2SGetUniqueReward : Message {
    int reward = 0;
    MESSAGE(C2SGetUniqueReward, reward)
};

struct S2CGetUniqueReward : Message {
    int errCode = 0, reward = 0;
    MESSAGE(S2CGetUniqueReward, errCode, reward)
};

}  // namespace msg_struct
