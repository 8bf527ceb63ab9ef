/*
 * Gives the registry the types that pass between a client and a match room, from entering to the
 * end, and those for solo rooms.
 */
#include "net/protocol/room_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

// The order matters only among equal ids: `allMessages` sorts stably, so parts without a number
// stay as listed.
const MessageList roomMessages = messageTypes<
    C2RsEnterRoom, RoomPlayerInfo, RoomTeamInfo, Rs2CEnterRoom, C2RsActiveKcpSession, RS2CActiveKcpSession,
    Rs2CNotice_EnterRoom, C2RsUniformsInfomation, C2RsReadyToLoad, RS2CNotice_UniformsInfomation,
    Rs2CNotice_ReadyToLoad, C2RsLoadProcess, C2RsReadyToBattle, Rs2CNotice_LoadProcess, C2RsChat, C2RsAdmitDefeat,
    C2RsEndBattle, Rs2CNotice_Chat, Rs2CNotice_AdmitDefeat, Rs2CNotice_EndBattle, C2RsCommitVeritySnapShoot,
    Rs2CNotice_UnSync_Ai_Takeover, Rs2CNotice_DestoryRoom, C2RsReenterRoom, Rs2CReenterRoom, C2RsPing, Rs2CPing,
    Rs2CNotice_RoomState, Rs2CNotice_ReenterRoom, Rs2CNotice_ExitRoom, C2RsTemporaryBattle, Rs2CTemporaryBattle,
    GMReplyCreateSoloRoomReq, GMReplyCreateSoloRoomRes, GMReplyEnterSoloRoomReq, GMReplyNoticeSoloRoom>;
