#include "net/protocol/raffle_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList raffleMessages = messageTypes<
    C2SQueryAllSlotMachine, SlotItemInfo, Slot, SlotMachine, S2CQueryAllSlotMachine, C2SQuerySlotMachine,
    S2CQuerySlotMachine, C2SRaffleSlotMachine, S2CRaffleSlotMachine, C2SClaimAccReward, S2CClaimAccReward,
    C2SRefreshSlotMachine, S2CRefreshSlotMachine, C2SRaffleReward, S2CRaffleReward, C2SNewRaffleReward,
    RaffleRewardData, S2CNewRaffleReward, C2SExchangeForNewRaffleReward, S2CExchangeForNewRaffleReward,
    C2SOptionalRewardInit, OptionalRewardCurInfo, S2COptionalRewardInit, C2SOptionalRewardSelectPreferReward,
    S2COptionalRewardSelectPreferReward, C2SOptionalRewardSelect, S2COptionalRewardSelect, C2SOptionalRewardGoto,
    S2COptionalRewardGoto, C2SGetUniqueReward, S2CGetUniqueReward>;
