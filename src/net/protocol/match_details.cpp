#include "net/protocol/match_details.h"

#include "net/protocol/registry.h"

const MessageList matchDetailRecords = messageTypes<
    battle_struct::MatchDetailsNegativeMatch, battle_struct::MatchDetailsPlayerCount,
    battle_struct::MatchDetailsPlayerData, battle_struct::MatchDetailsShootData,
    battle_struct::MatchDetailsPassBallData, battle_struct::MatchDetailsDribbleCommonData,
    battle_struct::MatchDetailsFoul, battle_struct::MatchDetailsSubsData, battle_struct::MatchDetailsTeamData,
    battle_struct::MatchDetailsData, battle_struct::MatchDetails, battle_struct::MatchDetailsPaceData,
    msg_struct::BattleRecordShootData, msg_struct::c2sBattleRecord>;
