#pragma once
// Mail, tasks, growth, skills and training; and what developers may ask of a test server.
#include "net/protocol/player_records.h"
#include "net/protocol/result_records.h"

namespace msg_struct {

struct MailData : Message {
    struct Url : Message {
        int urlType = 0;
        std::string url;
        Url() {}
        MESSAGE_PART(Url, urlType, url)
    };

    int64_t MailID = 0, SenderPlayerID = 0;
    std::string SenderPlayerName;
    int64_t SendTime = 0;
    std::string Title, Content;
    bool IsRead = false, IsDeleteAfterRead = false, IsGetAttachment = false;
    std::optional<Url> url;
    int64_t snowID = 0;
    std::string btnTxt;
    std::optional<rewardRecord> AttachMents;
    std::string version;
    MESSAGE_PART(MailData,
        MailID, SenderPlayerID, SenderPlayerName, SendTime, Title, Content, IsRead, IsDeleteAfterRead, IsGetAttachment,
        (url, .number = 11), snowID, btnTxt, AttachMents, version)
};

/// The whole mailbox.
struct s2c_sync_mail : Message {
    std::vector<MailData> Mails;
    MESSAGE(s2c_sync_mail, Mails)
};

struct c2s_read_mail : Message {
    int64_t MailID = 0;
    MESSAGE(c2s_read_mail, MailID)
};

struct c2s_get_mail_attachment_request : Message {
    int64_t MailID = 0;
    MESSAGE(c2s_get_mail_attachment_request, MailID)
};

struct s2c_get_mail_attachment_response : Message {
    int ResultCode = 0;
    int64_t MailID = 0;
    MESSAGE(s2c_get_mail_attachment_response, ResultCode, MailID)
};

struct c2s_delete_mail : Message {
    int64_t MailID = 0;
    MESSAGE(c2s_delete_mail, MailID)
};

struct s2c_notify_delete_mail : Message {
    ENUM_INSIDE(ReasonE, kRead = 0, kGetAttachment = 1, kPlayerSelf = 2, KGM = 3)

    std::vector<int64_t> MailIDs;
    ReasonE Reason{};
    MESSAGE(s2c_notify_delete_mail, MailIDs, Reason)
};

struct c2s_batch_get_mail_attachment_request : Message {
    std::vector<int64_t> MailIDs;
    MESSAGE(c2s_batch_get_mail_attachment_request, MailIDs)
};

struct s2c_batch_get_mail_attachment_response : Message {
    int ResultCode = 0;
    std::vector<int64_t> MailIDs;
    MESSAGE(s2c_batch_get_mail_attachment_response, ResultCode, MailIDs)
};

struct C2SGetTaskRewardRequest : Message {
    int ID = 0;
    MESSAGE(C2SGetTaskRewardRequest, ID)
};

struct S2CGetTaskRewardResponse : Message {
    int ResultCode = 0;
    MESSAGE(S2CGetTaskRewardResponse, ResultCode)
};

struct S2CSyncStateChangeTask : Message {
    std::vector<common::TaskItem> Tasks;
    MESSAGE(S2CSyncStateChangeTask, Tasks)
};

struct S2CSyncTimeTaskStatus : Message {
    std::vector<common::TaskItem> Tasks;
    MESSAGE(S2CSyncTimeTaskStatus, Tasks)
};

/// The player has shown something to friends, which some tasks want.
struct C2SShareTaskComplete : Message {
    ENUM_INSIDE(TaskType, Unknown = 0, Lineup = 1, SingleRaffle = 2, MultiRaffle = 3, Highlights = 4, Footballer = 5)

    TaskType Type{};
    int Data = 0;
    MESSAGE(C2SShareTaskComplete, (Type, .required = true), Data)
};

/// All tasks of limited time.
struct S2CSyncFullTimeTask : Message {
    std::vector<common::TaskItem> Tasks;
    MESSAGE(S2CSyncFullTimeTask, Tasks)
};

struct C2SGetGrowthLevelRewardRequest : Message {
    int Level = 0;
    MESSAGE(C2SGetGrowthLevelRewardRequest, Level)
};

struct S2CGetGrowthLevelRewardResponse : Message {
    int ResultCode = 0, Level = 0;
    MESSAGE(S2CGetGrowthLevelRewardResponse, ResultCode, Level)
};

struct S2CSyncHasGetGrowhRewardLevels : Message {
    std::vector<int> Levels;
    MESSAGE(S2CSyncHasGetGrowhRewardLevels, Levels)
};

struct C2SGetActiveRewardRequest : Message {
    int ID = 0;
    MESSAGE(C2SGetActiveRewardRequest, ID)
};

struct S2CSyncActiveRewardState : Message {
    int ResultCode = 0, ID = 0, State = 0;
    MESSAGE(S2CSyncActiveRewardState, ResultCode, ID, State)
};

/// A new day or week of activity points.
struct S2CNotityActiveDataReset : Message {
    ENUM_INSIDE(ActiveTypeE, kDay = 1, kWeek = 2)

    ActiveTypeE Type{};
    MESSAGE(S2CNotityActiveDataReset, Type)
};

struct S2CSyncActiveWeeklyEndTime : Message {
    int TimeStamp = 0;
    MESSAGE(S2CSyncActiveWeeklyEndTime, TimeStamp)
};

struct C2SOpenSkillTypeRequest : Message {
    std::vector<int> SkillIDs;
    MESSAGE(C2SOpenSkillTypeRequest, SkillIDs)
};

struct S2COpenSkillTypeResponse : Message {
    int ResultCode = 0;
    std::vector<int> SkillIDs;
    MESSAGE(S2COpenSkillTypeResponse, ResultCode, SkillIDs)
};

struct C2SUpgradeSkillRequest : Message {
    int SkillID = 0;
    MESSAGE(C2SUpgradeSkillRequest, SkillID)
};

struct S2CUpgradeSkillResponse : Message {
    int ResultCode = 0, OldSkillID = 0, NewSkillID = 0;
    MESSAGE(S2CUpgradeSkillResponse, ResultCode, OldSkillID, NewSkillID)
};

struct C2SOpenEffectPositionRequest : Message {
    std::vector<int> TrainIDs;
    MESSAGE(C2SOpenEffectPositionRequest, TrainIDs)
};

struct S2COpenEffectPositionResponse : Message {
    int ResultCode = 0;
    std::vector<int> TrainIDs;
    MESSAGE(S2COpenEffectPositionResponse, ResultCode, TrainIDs)
};

struct C2SUpgradeTrainRequest : Message {
    int TrainID = 0;
    MESSAGE(C2SUpgradeTrainRequest, TrainID)
};

struct S2CUpgradeTrainResponse : Message {
    int ResultCode = 0, OldTrainID = 0, NewTrainID = 0;
    MESSAGE(S2CUpgradeTrainResponse, ResultCode, OldTrainID, NewTrainID)
};

struct S2CUpdatePlayerBattaBattleStatisticalData : Message {
    ENUM_INSIDE(DataTypeE, kPVP = 0, KPVE = 1)

    DataTypeE Type{};
    std::optional<common::PlayerBattaBattleStatistical> Data;
    MESSAGE(S2CUpdatePlayerBattaBattleStatisticalData, Type, Data)
};

/// A part of the game that the operators have closed, and why.
struct GMForbiddenMod : Message {
    int mod = 0;
    std::string reason;
    MESSAGE(GMForbiddenMod, mod, reason)
};

/// Nobody in the zone may chat.
struct S2CBanServerChat : Message {
    int op = 0;
    std::string reason;
    int zoneID = 0;
    MESSAGE(S2CBanServerChat, op, reason, zoneID)
};

struct C2SGMAddExp : Message {
    int exp = 0;
    MESSAGE(C2SGMAddExp, exp)
};

struct C2SGMAddGuildExp : Message {
    int exp = 0;
    MESSAGE(C2SGMAddGuildExp, exp)
};

/// Only test servers listen to this.
struct C2SGMAddItem : Message {
    int itemID = 0;
    int64_t itemNum = 0;
    bool isFootballer = false, isAdvancedFootballer = false;
    MESSAGE(C2SGMAddItem, itemID, itemNum, isFootballer, isAdvancedFootballer)
};

struct S2CGMAddItem : Message {
    int itemID = 0;
    int64_t itemNum = 0;
    bool isFootballer = false;
    MESSAGE(S2CGMAddItem, itemID, itemNum, isFootballer)
};

struct C2SSetHeadPicID : Message {
    int headPicID = 0;
    MESSAGE(C2SSetHeadPicID, headPicID)
};

struct S2CSetHeadPicID : Message {
    int headPicID = 0;
    MESSAGE(S2CSetHeadPicID, headPicID)
};

}  // namespace msg_struct
