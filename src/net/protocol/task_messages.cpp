/*
 * Lists the task message types for the protocol code in the order of their header.
 * TimeTaskActivity needs its common:: prefix since the using directive opens msg_struct alone, and
 * ConfigInfo is not named because it is nested.
 */
#include "net/protocol/task_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList taskMessages = messageTypes<
    common::TimeTaskActivity, C2SQueryTimeTaskActivities, S2CQueryTimeTaskActivities, C2SClaimTaskReward,
    S2CClaimTaskReward, C2SClaimActiveReward, S2CClaimActiveReward, C2SSignContract, S2CSignContract,
    C2SActivitySigninMonth, S2CActivitySigninMonth, C2SUseTimeBox, S2CUseTimeBox, C2SOpenTimeBox, S2COpenTimeBox,
    C2SReduceBoxTime, S2CReduceBoxTime, S2CSyncTimeBox, C2SChangeUsedAvatarBox, S2CChangeUsedAvatarBox,
    C2SQueryUnlockedAvatarBoxIDList, S2CQueryUnlockedAvatarBoxIDList, C2SChangeUsedSoccerShoes,
    S2CChangeUsedSoccerShoes, C2SQueryUnlockedSoccerShoesList, S2CQueryUnlockedSoccerShoesList>;
