/*
 * Lists the lobby types, requests and answers as well as plain records, since all of them are
 * declared with MESSAGE_PART.
 */
#include "net/protocol/lobby_records.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

// common::FootballerData needs its prefix: with msg_struct opened above, the plain name would mean
// the fuller record already in lineupRecords. FriendModErrCode is left out, being an enumeration.
const MessageList lobbyRecords = messageTypes<
    common::UsedRoleTitleTimeData, common::UnlockedRoleTitleTimeData, common::RoleTitleDBData, common::FootballerData,
    C2SChangeRoleTitleData, S2CChangeRoleTitleData, C2SQueryUnlockedRoleTitleList, S2CQueryUnlockedRoleTitleList,
    C2SAddCustomClothes, S2CAddCustomClothes, C2SAddCustomTeamEmblem, S2CAddCustomTeamEmblem,
    c2s_switch_cloth_tmplate_id, s2c_switch_cloth_tmplate_id, c2sOpenEmblemPage, s2cOpenEmblemPage, C2SBuyClubItem,
    c2sOpenActivities, ActivityRecord, s2cOpenActivities, s2cActivityRewardRes, CommonActivityReq,
    GameActivityRewardReq, highLadderHistory, highLadderReward, highLadderPlayerData, highLadderEvent,
    C2SQueryGuildRanking, S2CQueryGuildRanking, UpdateFootballerData, footballerIDAndNum, coachesInLineUp,
    C2SSetLineupSites, S2CSetLineupSites>;
