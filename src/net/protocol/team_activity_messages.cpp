/*
 * Turns the team activity types into the list teamActivityMessages. Records such as
 * TeamActivityEvent are listed as well as the messages that hold them. The list takes in just what
 * is named as a template argument, so a type added to the header must be added here too.
 */
#include "net/protocol/team_activity_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList teamActivityMessages = messageTypes<
    C2STeamActivityInfo, TaskRewardData, TeamActivityStageData, S2CTeamActivityInfo, C2STeamActivityQuery,
    TeamActivityPlayerBriefData, TeamActivityPlayerRewardData, TeamActivityPlayerTaskData, TeamActivityPlayerTotalData,
    TeamActivityEvent, TeamActivityTeamData, S2CTeamActivityQuery, C2STeamActivityCreate, S2CTeamActivityCreate,
    C2STeamActivityRecommend, S2CTeamActivityRecommend, C2STeamActivitySearch, S2CTeamActivitySearch,
    C2STeamActivityJoin, S2CTeamActivityJoin, C2STeamActivityRandomJoin, S2CTeamActivityRandomJoin,
    C2STeamActivitySetting, S2CTeamActivitySetting, C2STeamActivityKickPlayer, S2CTeamActivityKickPlayer,
    C2STeamActivityQuit, S2CTeamActivityQuit, C2STeamActivityClaimReward, S2CTeamActivityClaimReward,
    S2CTeamActivityInfoNotify, C2STeamActivityTeamOverview, S2CTeamActivityTeamOverview,
    C2STeamActivityGetPlayerBriefData, S2CTeamActivityGetPlayerBriefData, S2CTeamActivityEvent>;
