/*
 * Gathers the server records, with the enums left out, into serverRecords, a list of types that is
 * kept in header order.
 */
#include "net/protocol/server_records.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList serverRecords = messageTypes<
    c2s_complete_trainning_game, C2sMatchTest, S2cMatchTest, MatchConntest, thermodynamicData,
    PlayerThermodynamicDataList, BallThermodynamicDataList, battleVerifyData, KickClient, ServerInfo,
    NoticeBroadCastMsg, BroadcastNotice, MailBox, MailItemData, MailAttachmentData, TaskInfo, purchaseRecord>;
