#include "net/protocol/mail_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList mailMessages = messageTypes<
    MailData, s2c_sync_mail, c2s_read_mail, c2s_get_mail_attachment_request, s2c_get_mail_attachment_response,
    c2s_delete_mail, s2c_notify_delete_mail, c2s_batch_get_mail_attachment_request,
    s2c_batch_get_mail_attachment_response, C2SGetTaskRewardRequest, S2CGetTaskRewardResponse, S2CSyncStateChangeTask,
    S2CSyncTimeTaskStatus, C2SShareTaskComplete, S2CSyncFullTimeTask, C2SGetGrowthLevelRewardRequest,
    S2CGetGrowthLevelRewardResponse, S2CSyncHasGetGrowhRewardLevels, C2SGetActiveRewardRequest,
    S2CSyncActiveRewardState, S2CNotityActiveDataReset, S2CSyncActiveWeeklyEndTime, C2SOpenSkillTypeRequest,
    S2COpenSkillTypeResponse, C2SUpgradeSkillRequest, S2CUpgradeSkillResponse, C2SOpenEffectPositionRequest,
    S2COpenEffectPositionResponse, C2SUpgradeTrainRequest, S2CUpgradeTrainResponse,
    S2CUpdatePlayerBattaBattleStatisticalData, GMForbiddenMod, S2CBanServerChat, C2SGMAddExp, C2SGMAddGuildExp,
    C2SGMAddItem, S2CGMAddItem, C2SSetHeadPicID, S2CSetHeadPicID>;
