/*
 * Lists the parts that describe results for the registry; those with no number of their own stand
 * under `msg_star_id`.
 */
#include "net/protocol/result_records.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList resultRecords = messageTypes<
    common::GoalPlayerIdAndCount, common::GoalPlayerIdAndTime, common::SimpleMatchData,
    common::PlayerBattaBattleStatistical, common::LocalLeagueTeamBattleResult, common::LocalLeaguePlayerBattleResult,
    common::LocalLeague, PlayerBattleBasicResult, PlayerBattleResult, PlayerBattleResults>;
