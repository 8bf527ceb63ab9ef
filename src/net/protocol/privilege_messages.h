#pragma once
// The battle pass, privileges, month cards, and contracts with sponsors.
#include "net/protocol/player_records.h"

namespace msg_struct {

struct C2SCheckBattlePassTicket : Message {
    int ID = 0;
    MESSAGE(C2SCheckBattlePassTicket, ID)
};

struct S2CCheckBattlePassTicket : Message {
    int Ret = 0;
    std::string ChargeID;
    MESSAGE(S2CCheckBattlePassTicket, Ret, ChargeID)
};

struct C2SBuyBPExp : Message {
    int ID = 0;
    int64_t Exp = 0;
    MESSAGE(C2SBuyBPExp, ID, Exp)
};

struct S2CBuyBPExp : Message {
    int Ret = 0;
    MESSAGE(S2CBuyBPExp, Ret)
};

struct C2SQueryBPInfo : Message {
    int ID = 0;
    MESSAGE(C2SQueryBPInfo, ID)
};

/// A battle pass: rewards for everybody, and more for who holds the ticket.
struct BPInfo : Message {
    int ID = 0, Exp = 0;
    std::vector<int> ClaimedFLevel, ClaimedPLevel;
    int64_t StartTime = 0, StopTime = 0;
    int HoldTicket = 0;
    MESSAGE_PART(BPInfo, ID, Exp, ClaimedFLevel, ClaimedPLevel, StartTime, StopTime, HoldTicket)
};

struct S2CQueryBPInfo : Message {
    int Ret = 0;
    std::vector<BPInfo> BPs;
    int LastSeason = 0;
    std::optional<BPInfo> LastBP;
    int64_t NextStartTime = 0;
    int NextSeason = 0;
    int64_t CurrentWeekMaxPoint = 0;
    MESSAGE(S2CQueryBPInfo, Ret, BPs, LastSeason, LastBP, NextStartTime, NextSeason, CurrentWeekMaxPoint)
};

struct C2SClaimBPReward : Message {
    int ID = 0, FLevel = 0, PLevel = 0;
    MESSAGE(C2SClaimBPReward, ID, FLevel, PLevel)
};

struct S2CClaimBPReward : Message {
    int Ret = 0, ID = 0;
    std::vector<int> FLevel, PLevel;
    MESSAGE(S2CClaimBPReward, Ret, ID, FLevel, PLevel)
};

struct S2CSyncBPTasks : Message {
    std::vector<common::TaskItem> Tasks;
    MESSAGE(S2CSyncBPTasks, Tasks)
};

struct C2SBuyBattlePassTicket : Message {
    int ID = 0;
    MESSAGE(C2SBuyBattlePassTicket, ID)
};

struct S2CBuyBattlePassTicket : Message {
    int Ret = 0;
    std::optional<S2CQueryBPInfo> Info;
    MESSAGE(S2CBuyBattlePassTicket, Ret, Info)
};

struct C2SQueryNovicePrivilege : Message { MESSAGE(C2SQueryNovicePrivilege) };

struct S2CQueryNovicePrivilege : Message {
    struct novicePrivilege : Message {
        int ID = 0;
        int64_t EndTime = 0;
        std::vector<int> TaskID;
        std::string ChargeID;
        int ExtraRewardID = 0, PrivilegeType = 0;
        bool Active = false;
        MESSAGE_PART(novicePrivilege, ID, EndTime, TaskID, ChargeID, ExtraRewardID, PrivilegeType, Active)
    };

    int Ret = 0;
    std::vector<novicePrivilege> Privileges;
    MESSAGE(S2CQueryNovicePrivilege, Ret, Privileges)
};

struct C2SBuyPrivilegeByYuanBao : Message {
    int version = 0;
    MESSAGE(C2SBuyPrivilegeByYuanBao, version)
};

struct S2CBuyPrivilegeByYuanBao : Message {
    int ret = 0;
    MESSAGE(S2CBuyPrivilegeByYuanBao, ret)
};

/// A small advantage for some days.
struct MinorPrivilege : Message {
    int item_id = 0;
    int64_t expiretime = 0;
    int remain = 0;
    int64_t last_reward_time = 0;
    MESSAGE_PART(MinorPrivilege, item_id, expiretime, remain, last_reward_time)
};

struct S2CMinorPrivilegeQuery : Message {
    int ret = 0;
    std::vector<MinorPrivilege> privileges;
    MESSAGE(S2CMinorPrivilegeQuery, ret, privileges)
};

struct C2SMinorPrivilegeQuery : Message { MESSAGE(C2SMinorPrivilegeQuery) };

struct S2CGetNewMinorPrivilege : Message {
    int ret = 0;
    std::optional<MinorPrivilege> privilege;
    MESSAGE(S2CGetNewMinorPrivilege, ret, privilege)
};

struct MonthCard : Message {
    int ID = 0;
    int64_t ExpireTime = 0;
    MESSAGE_PART(MonthCard, ID, ExpireTime)
};

struct S2CQueryMonthCard : Message {
    int Ret = 0;
    std::vector<MonthCard> Cards;
    MESSAGE(S2CQueryMonthCard, Ret, Cards)
};

struct C2SBuyMonthCardCheck : Message {
    std::string ID;
    bool byYuanBao = false;
    std::string ChargeID;
    MESSAGE(C2SBuyMonthCardCheck, ID, byYuanBao, ChargeID)
};

struct S2CBuyMonthCardCheck : Message {
    int Ret = 0;
    MESSAGE(S2CBuyMonthCardCheck, Ret)
};

struct C2SBuyMonthCardByYuanBao : Message {
    std::string ID;
    MESSAGE(C2SBuyMonthCardByYuanBao, ID)
};

struct S2CBuyMonthCardByYuanBao : Message {
    int ret = 0;
    MESSAGE(S2CBuyMonthCardByYuanBao, ret)
};

struct C2SQueryCommContract : Message { MESSAGE(C2SQueryCommContract) };

struct CommercialContract : Message {
    std::optional<common::CommercialContractStor> Storage;
    std::optional<CommercialContractConf> Conf;
    MESSAGE_PART(CommercialContract, Storage, Conf)
};

/// Contracts with sponsors, who want certain footballers to take part.
struct CommercialContractGroup : Message {
    int Type = 0, SignedNum = 0, ProceedingNum = 0;
    std::vector<CommercialContract> Contracts;
    MESSAGE_PART(CommercialContractGroup, Type, SignedNum, ProceedingNum, Contracts)
};

struct S2CQueryCommContract : Message {
    int Ret = 0;
    std::vector<CommercialContractGroup> CyclicalContracts, ExtraContracts;
    std::vector<int> WantedFootballers;
    int64_t WantedFootballerExpiredTime = 0;
    MESSAGE(S2CQueryCommContract,
        Ret, CyclicalContracts, ExtraContracts, WantedFootballers, WantedFootballerExpiredTime)
};

struct C2SSignCommContract : Message {
    int UID = 0, Type = 0;
    std::vector<int> FootballerUIDs;
    MESSAGE(C2SSignCommContract, UID, Type, FootballerUIDs)
};

struct S2CSignCommContract : Message {
    int Ret = 0, UID = 0, Type = 0, SignedNum = 0, ProceedingNum = 0;
    std::optional<common::CommercialContractStor> Contract;
    MESSAGE(S2CSignCommContract, Ret, UID, Type, SignedNum, ProceedingNum, Contract)
};

struct C2SClaimCommContract : Message {
    int UID = 0, Type = 0;
    MESSAGE(C2SClaimCommContract, UID, Type)
};

struct S2CClaimCommContract : Message {
    int Ret = 0, UID = 0, Type = 0;
    MESSAGE(S2CClaimCommContract, Ret, UID, Type)
};

}  // namespace msg_struct
