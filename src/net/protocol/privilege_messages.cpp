#include "net/protocol/privilege_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList privilegeMessages = messageTypes<
    C2SCheckBattlePassTicket, S2CCheckBattlePassTicket, C2SBuyBPExp, S2CBuyBPExp, C2SQueryBPInfo, BPInfo,
    S2CQueryBPInfo, C2SClaimBPReward, S2CClaimBPReward, S2CSyncBPTasks, C2SBuyBattlePassTicket, S2CBuyBattlePassTicket,
    C2SQueryNovicePrivilege, S2CQueryNovicePrivilege, C2SBuyPrivilegeByYuanBao, S2CBuyPrivilegeByYuanBao,
    MinorPrivilege, S2CMinorPrivilegeQuery, C2SMinorPrivilegeQuery, S2CGetNewMinorPrivilege, MonthCard,
    S2CQueryMonthCard, C2SBuyMonthCardCheck, S2CBuyMonthCardCheck, C2SBuyMonthCardByYuanBao, S2CBuyMonthCardByYuanBao,
    C2SQueryCommContract, CommercialContract, CommercialContractGroup, S2CQueryCommContract, C2SSignCommContract,
    S2CSignCommContract, C2SClaimCommContract, S2CClaimCommContract>;
