/*
 * Lists the footballer messages and their shared pieces for the registry, in the order in which
 * the header declares them.
 */
#include "net/protocol/footballer_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

// RaffleActivity lives in common, which the using directive above does not open, so it keeps its
// prefix.
const MessageList footballerMessages = messageTypes<
    common::RaffleActivity, C2SFootballerRaffleInfo, RaffleTabInfo, RaffleButtonInfo, S2CFootballerRaffleInfo,
    LuckyPoint, S2CFootballerLuckyPoint, C2SFootballerRaffle, S2CFootballerRaffle, C2SQueryRafflePool, FootballerInPool,
    S2CQueryRafflePool, C2SResetRaffleBinBox, S2CResetRaffleBinBox, C2SQueryFootballerPromotion,
    S2CQueryFootballerPromotion, C2SExchangeFootballerPromotionSequence, S2CExchangeFootballerPromotionSequence,
    C2SQueryFootballerGuideTask, FootballerGuideTaskStageTask, FootballerGuideTaskReward, FootballerGuideTaskData,
    S2CQueryFootballerGuideTask, C2SClaimFootballerGuideTaskReward, S2CClaimFootballerGuideTaskReward,
    C2SQueryFootballerIllustration, S2CQueryFootballerIllustration, C2SFootballerReturn, S2CFootballerReturn>;
