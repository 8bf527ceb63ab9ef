#include "net/protocol/activity_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList activityMessages = messageTypes<
    c2sQueryActivityReward, c2sClaimActivityReward, c2sQueryAllActivities, ActivityInfo, s2cQueryAllActivities,
    c2sQueryActivityRewardInfo, s2cQueryActivityRewardInfo, c2sQueryActivityItems, ActivityItemRecord,
    s2cQueryActivityItems, c2sQueryActivityUserData, UserExchangeActivity, s2cQueryActivityUserData,
    c2sGetUserActivityReward, s2cGetUserActivityReward, c2sQueryCurRankSeason, RankSeasonReward, s2cQueryCurRankSeason,
    c2sQueryCurRankSeasonReward, s2cQueryCurRankSeasonReward, C2SActivityTemplate, ActivityData, ActivityTemplate,
    S2CActivityTemplate, C2SQueryCumulativeRewardData, CumulativeRewardData, S2CQueryCumulativeRewardData,
    C2SClaimCumulativeReward, S2CClaimCumulativeReward, C2SPlayerVipData, S2CPlayerVipData,
    S2CCheckObtChargeRewardPlayer, TaskReward, S2CObtChargeRewardData, C2SClaimOBTChargeReward, S2CClaimOBTChargeReward,
    C2SQueryChargeActivity, MsgCommonRewardData, ChargeActivityData, S2CQueryChargeActivity>;
