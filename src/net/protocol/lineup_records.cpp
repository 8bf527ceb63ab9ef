/*
 * Lists the records of the line-up header, from both the common and msg_struct namespaces.
 * FootballerData without a prefix is the one in msg_struct; common has its own, listed with the
 * lobby records.
 */
#include "net/protocol/lineup_records.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList lineupRecords = messageTypes<
    common::CardGrid, common::lineupObj, common::footballerInLineup, common::CoachInLineup, common::CoachLineUp,
    common::battleBriefStatistic, common::battleBriefStatistics, common::cupHistoryPlayerData, common::cupHistoryBattle,
    common::cupData, common::cupStatistics, FootballerData, footballer_in_lineup, footballersInLineUp,
    playerMinimalBriefInfo, playerData4Battle, battleInfo4Room, ReBattleData, SpecialMatchConfigData,
    TavishTourBossInfo, SpecialMatchData>;
