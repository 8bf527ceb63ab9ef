#include "net/protocol/account_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList accountMessages = messageTypes<
    common::BlacklistPlayerBriefInfo, common::RoleTitleIDData, ValtoriPublicField2, C2SLogin, CommonGameRecordData,
    LocalMatchGameRecord, MatchGameRecord, RankGameRecord, CupGameRecord, SummitGameRecord, GuildPVPCupGameRecord,
    KeyValues, Vip, achievementCompletedTask, achievementCompletedTaskList, achievemetCompletedProcess,
    achievemetCompletedProcessList, refreshShopCostCfg, showGiftsCfg, PlayerData, S2CLogin, C2SCreateCharacter,
    S2CCreateCharacter, C2SLogout, S2CLogout, C2SHeartbeat, S2CHeartbeat, S2CKick, S2CRepeatLogin, C2SRename,
    S2CRename>;
