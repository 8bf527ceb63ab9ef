/*
 * Gathers the coach message types into one list by naming them as template arguments, so a new
 * type has to be written here as well as in the header. Pieces declared at namespace level, such
 * as Coach, are listed beside the messages that hold them.
 */
#include "net/protocol/coach_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

// Structs nested in a message, such as Coach::badge, have no entry of their own.
const MessageList coachMessages = messageTypes<
    C2SGMAddCoach, S2CGMAddCoach, Coach, S2CSyncCoachAdd, C2SSellCoach, S2CSellCoach, C2SCoachAddExp, S2CCoachAddExp,
    C2SCoachBreakLevel, S2CCoachBreakLevel, C2SCoachBadgeAdvance, S2CCoachBadgeAdvance, C2SSaveCoachBadge,
    S2CSaveCoachBadge, S2CSyncAllCoach, S2CSyncCoachDel, C2SQueryCoachRaffle, CoachRaffleActivity, CoachRaffleButton,
    CoachRaffleGroup, S2CQueryCoachRaffle, C2SCoachRaffle, S2CCoachRaffle, C2SQueryCoachRafflePool,
    S2CQueryCoachRafflePool, C2SSaveCoachRankLineup, S2CSaveCoachRankLineup, C2SQuerySomeOneCoachRankLineup,
    S2CQuerySomeOneCoachRankLineup, C2SMatchCoachRank, coachRankBattlePlayerData4Battle, coachbattleInfo4Room,
    S2CMatchCoachRank, C2SQueryCoachMatchList, CoachMatchInfo, S2CQueryCoachMatchList, C2SEndCoachRank, S2CEndCoachRank,
    C2SRewardRecognition, S2CRewardRecognition, C2SRefreshOp, S2CRefreshOp, C2SQueryCoachRankList,
    S2CQueryCoachRankList, C2SQueryCoachRankBattleRecord, miniCoachBattleRecord, S2CQueryCoachRankBattleRecord,
    C2SQueryCoachRankBattleRecordRoomInfo, S2CQueryCoachRankBattleRecordRoomInfo, S2CUpdateCoachRankBattleRecord>;
