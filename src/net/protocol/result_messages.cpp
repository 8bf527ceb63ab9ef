/*
 * Hands the registry the types that end, verify, record or resume a match.
 */
#include "net/protocol/result_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

// The span points into `messageTypes`, which has static storage, so it stays valid. A type left
// out here still compiles, but `findMessage` cannot find it.
const MessageList resultMessages = messageTypes<
    c2s_buy_cloth_template_id, s2c_buy_cloth_template_id, c2sCompleteGame, battleRewardRecord, GreenProtcScoreItem,
    GreenProtectionStarInfo, DecProtectStarInfo, ProtectStarInfo, s2cCompleteGame, c2sGetPveVerifyFlag,
    s2cGetPveVerifyFlag, C2SUploadBattleRecord, S2CUpdateBattleRecord, C2SQueryBattleStatistics,
    S2CQueryBattleStatistics, C2SQueryBattleRecordUrl, S2CQueryBattleRecordUrl, C2SCancelReBattle, S2CCancelReBattle,
    C2SStartPVEGame, S2CStartPVEGame, C2SPVEBattleDelta, S2CPVEBattleDelta, C2SAdvanceEndPVEGame,
    s2cCompleteGame::localMatch>;
