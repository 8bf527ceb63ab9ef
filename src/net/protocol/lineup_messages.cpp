/*
 * Names every message and record type of the line-up header in one list, so that code working on
 * lineupMessages can reach them without knowing each struct.
 */
#include "net/protocol/lineup_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

// TacticCard stands among the requests and answers though it is only a part of them. A struct
// added to the header isn't in the list until it is named here.
const MessageList lineupMessages = messageTypes<
    c2sOpenLineUp, s2cOpenLineUp, c2s_footballer_enter_lineup, s2c_footballer_enter_lineup,
    c2s_set_footballer_lineup_pos, s2c_set_footballer_lineup_pos, c2s_set_formation_id, s2c_set_formation_id,
    c2s_set_lineup_id, s2c_set_lineup_id, C2SSaveLineup, S2CSaveLineup, c2s_footballer_upgrade, s2c_footballer_upgrade,
    C2SFootballerUpLevel, S2CFootballerUpLevel, C2SFootballerAdvanceLevel, S2CFootballerAdvanceLevel,
    S2CSyncFootballerChange, C2SFootballerLock, S2CFootballerLock, C2SFootballerLevelUpToMax, S2CFootballerLevelUpToMax,
    c2sQueryAllTacticCards, TacticCard, s2cQueryAllTacticCards, c2sEquipTacticCards, s2cEquipTacticCards,
    c2sUnEquipTacticCards, s2cUnEquipTacticCards, c2sUpLevelTacticCard, s2cUpLevelTacticCard, c2sResolveTacticCard,
    s2cResolveTacticCard, s2cAddTacticCard>;
