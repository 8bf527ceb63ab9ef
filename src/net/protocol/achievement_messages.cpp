#include "net/protocol/achievement_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList achievementMessages = messageTypes<
    common::Stage, c2sGetAchievementAward, s2cGetAchievementAward, s2cAchievementCompleted,
    s2cAchievementCompletedProcess, S2CUpdateAchievementPoint, C2SQueryAllRefreshChapter, Chapter,
    S2CQueryAllRefreshChapter, C2SQueryAchievedStages, S2CQueryAchievedStages, C2SStageAchieve, S2CStageAchieve>;
