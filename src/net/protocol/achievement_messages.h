#pragma once
// Achievements, and the stages of the story.
#include "net/protocol/player_records.h"
#include "net/protocol/result_records.h"

namespace common {

struct Stage : Message {
    int ID = 0, AchieveTimes = 0;
    MESSAGE_PART(Stage, (ID, .required = true), AchieveTimes)
};

}  // namespace common

namespace msg_struct {

struct c2sGetAchievementAward : Message {
    int id = 0;
    MESSAGE(c2sGetAchievementAward, id)
};

struct s2cGetAchievementAward : Message {
    int ret = 0, id = 0, achPoint = 0;
    MESSAGE(s2cGetAchievementAward, ret, id, achPoint)
};

struct s2cAchievementCompleted : Message {
    int id = 0;
    MESSAGE(s2cAchievementCompleted, id)
};

struct s2cAchievementCompletedProcess : Message {
    int type = 0, args = 0;
    MESSAGE(s2cAchievementCompletedProcess, type, (args, .number = 3))
};

struct S2CUpdateAchievementPoint : Message {
    int Num = 0;
    MESSAGE(S2CUpdateAchievementPoint, Num)
};

struct C2SQueryAllRefreshChapter : Message { MESSAGE(C2SQueryAllRefreshChapter) };

/// Some stages, open for a while.
struct Chapter : Message {
    int ID = 0;
    std::vector<int> StageList;
    int StartTime = 0, StopTime = 0;
    MESSAGE_PART(Chapter, (ID, .required = true), StageList, StartTime, StopTime)
};

struct S2CQueryAllRefreshChapter : Message {
    int Ret = 0;
    std::vector<Chapter> Chaptes;
    int RefreshLeftTime = 0;
    MESSAGE(S2CQueryAllRefreshChapter, (Ret, .required = true), Chaptes, RefreshLeftTime)
};

struct C2SQueryAchievedStages : Message { MESSAGE(C2SQueryAchievedStages) };

struct S2CQueryAchievedStages : Message {
    int Ret = 0;
    std::vector<common::Stage> AchievedStages;
    MESSAGE(S2CQueryAchievedStages, (Ret, .required = true), AchievedStages)
};

/// A stage of the story was won.
struct C2SStageAchieve : Message {
    int StageID = 0;
    std::optional<PlayerBattleResults> battleResult;
    MESSAGE(C2SStageAchieve, (StageID, .number = 2, .required = true), battleResult)
};

struct S2CStageAchieve : Message {
    int Ret = 0, ID = 0, AchievedTime = 0;
    std::vector<rewardRecord> Rewards;
    MESSAGE(S2CStageAchieve, (Ret, .required = true), ID, AchievedTime, Rewards)
};

}  // namespace msg_struct
