/*
 * Lists the cup and summit messages, with shared pieces such as PVECupMatchNode, for the registry.
 * A new namespace-level struct in the header needs an entry here to be part of the list.
 */
#include "net/protocol/cup_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList cupMessages = messageTypes<
    c2sInitCupData, s2cInitCupData, c2sCupDecTicket, s2cCupDecTicket, c2sCupGetFirstWinReward, s2cCupGetFirstWinReward,
    PVECupMatchNode, PVECupMatchReward, S2CQueryPVECupMatch, S2CQueryPVECupMatchEveryData, S2CPVECupMatchNotice,
    C2SQueryPVECupMatch, C2SStartPVECupMatch, S2CStartPVECupMatch, C2SClaimPVECupMatchReward, S2CClaimPVECupMatchReward,
    C2SQuitPVECupMatch, S2CQuitPVECupMatch, C2SQueryPVECupMatchRank, PVECupMatchRankData, S2CQueryPVECupMatchRank,
    C2SQueryPVECupMatchEveryData, C2SQuerySummitInfo, S2CQuerySummitInfo, C2SQuerySummitRankingList,
    S2CQuerySummitRankingList, C2SQuerySummitSeasonReward, S2CQuerySummitSeasonReward>;
