/*
 * Names the service message types as template arguments, so the contents of the list are settled
 * when the program is compiled.
 */
#include "net/protocol/service_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

// S2CNoticeChargeOrderShip is listed by itself although S2CNoticeChargeOrderShips holds a vector
// of it, because it is also a message of its own.
const MessageList serviceMessages = messageTypes<
    c2sHxPushOperation, s2cHxPushOperation, C2SClientLog, c2sGMSdkGetToken, s2cGMSdkGetToken, s2cGMSdkNoticeMsg,
    c2sCDKey, s2cCDKey, C2SBindGuest, S2CBindGuest, c2s_key_value, s2c_key_value, s2c_hotfix, c2sVipGetGiftPacket,
    s2cVipGetGiftPacket, S2CNoticeChargeOrderShip, S2CNoticeChargeOrderShips, c2sQueryFirstPay, c2sClaimFirstPayReward,
    c2s_set_cloth_nick_id, s2c_set_cloth_nick_id, c2sRankListRankElo, s2cRankListRankElo, c2sRankListRankGroupElo,
    s2cRankListRankGroupElo, c2sATKRankList, s2cATKRankList, c2sShootHitRankList, s2cShootHitRankList,
    c2sAverageShootHitRankList, s2cAverageShootHitRankList, c2sLocalMatchNetGoalRankList, s2cLocalMatchNetGoalRankList,
    C2SQueryMobile, S2CQueryMobile, C2SSendSMS, S2CSendSMS, C2SUpdateMobile, S2CUpdateMobile, C2SQueryAasInfo,
    S2CQueryAasInfo>;
