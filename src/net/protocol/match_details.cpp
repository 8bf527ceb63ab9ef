#include "net/protocol/match_details.h"

#include "net/protocol/registry.h"

using namespace battle_struct;

const MessageList matchDetailRecords = messageTypes<
    MatchDetailsNegativeMatch, MatchDetailsPlayerCount, IntVector3, MatchDetailsPlayerData, MatchDetailsCommandData,
    LocationData, MatchDetailsShootData, MatchDetailsGoalKeeperData, MatchDetailsPassBallData,
    MatchDetailsPassFaultRelative, MatchDetailsDribbleData, MatchDetailsDribbleMistakeData,
    MatchDetailsDribbleCommonData, MatchDetailsStopBallData, MatchDetailsStopBallMistakeData, MatchDetailsFoul,
    MatchActionData, MatchSPMoveData, MatchDetailsSubsPlayerData, MatchDetailsSubsData, MatchDetailsTeamData,
    MatchDetailsData, MatchDetails, MatchDetailsPaceData, msg_struct::BattleRecordShootData,
    msg_struct::c2sBattleRecord>;
