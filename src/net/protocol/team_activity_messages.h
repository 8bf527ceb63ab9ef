/*
 * Carries the life of a team between client and server: asking about the activity, making or
 * finding a team, joining it, changing it, claiming rewards and leaving. TeamID is the thread
 * through these steps, since the answers to creating and joining bring it and the later requests
 * take it. Player data is built in layers, with TeamActivityPlayerBriefData inside
 * TeamActivityPlayerTotalData. S2CTeamActivityInfoNotify and S2CTeamActivityEvent have no Ret,
 * which sets them apart from the answers to requests.
 */
#pragma once
// An activity in which players form teams and solve tasks together. Every message says for which version of the
// activity it is.
#include "net/protocol/lineup_records.h"
#include "net/protocol/player_records.h"

namespace msg_struct {

struct C2STeamActivityInfo : Message {
    int Version = 0;
    MESSAGE(C2STeamActivityInfo, Version)
};

// TaskID and Type are separate because TeamActivityPlayerTaskData counts by Type: two tasks of one
// Type with TargetNum 10 and 20 share a single CompleteNum.
struct TaskRewardData : Message {
    int TaskID = 0, Type = 0, TargetNum = 0, RewardID = 0;
    std::string ShowGift;
    MESSAGE_PART(TaskRewardData, TaskID, Type, TargetNum, RewardID, ShowGift)
};

struct TeamActivityStageData : Message {
    int Stage = 0;
    int64_t StartTimestamp = 0, StopTimestamp = 0;
    MESSAGE_PART(TeamActivityStageData, Stage, StartTimestamp, StopTimestamp)
};

struct S2CTeamActivityInfo : Message {
    int Ret = 0, Version = 0;
    std::vector<TeamActivityStageData> StageDataList;
    std::vector<TaskRewardData> TaskRewardDataList;
    int TeamActivityMemberLimit = 0;
    int64_t TeamID = 0;
    MESSAGE(S2CTeamActivityInfo, Ret, Version, StageDataList, TaskRewardDataList, TeamActivityMemberLimit, TeamID)
};

struct C2STeamActivityQuery : Message {
    int Version = 0;
    int64_t TeamID = 0;
    MESSAGE(C2STeamActivityQuery, Version, TeamID)
};

struct TeamActivityPlayerBriefData : Message {
    int64_t PlayerID = 0;
    std::string NickName;
    std::optional<common::TeamEmblem> Emblem;
    // AvatarBoxID starts at 1, unlike the other numbers in this header, which start at 0. A new
    // record in which nobody sets the frame thus holds 1.
    int AvatarBoxID = 1, ATK = 0;
    bool IsOnline = false;
    int64_t LastOfflineTimestamp = 0;
    std::optional<common::battleBriefStatistics> BattleStatistic;
    MESSAGE_PART(TeamActivityPlayerBriefData,
        PlayerID, NickName, Emblem, AvatarBoxID, ATK, IsOnline, LastOfflineTimestamp, BattleStatistic)
};

struct TeamActivityPlayerRewardData : Message {
    int ID = 0;
    bool IsClaimed = false;
    MESSAGE_PART(TeamActivityPlayerRewardData, ID, IsClaimed)
};

struct TeamActivityPlayerTaskData : Message {
    int Type = 0, CompleteNum = 0;
    MESSAGE_PART(TeamActivityPlayerTaskData, Type, CompleteNum)
};

struct TeamActivityPlayerTotalData : Message {
    // The brief record is optional, so PlayerID and the name may be absent while tasks and rewards
    // are present. Without it the entry cannot be assigned to a player.
    std::optional<TeamActivityPlayerBriefData> BriefData;
    int64_t JoinTimestamp = 0;
    std::vector<TeamActivityPlayerTaskData> TaskData;
    std::vector<TeamActivityPlayerRewardData> RewardData;
    MESSAGE_PART(TeamActivityPlayerTotalData, BriefData, JoinTimestamp, TaskData, RewardData)
};

struct TeamActivityEvent : Message {
    int NO = 0, ID = 0;
    std::vector<std::string> Params;
    int64_t CreatedAt = 0;
    MESSAGE_PART(TeamActivityEvent, (NO, .required = true), (ID, .required = true), Params, CreatedAt)
};

/// A team as others see it.
struct TeamActivityTeamData : Message {
    int64_t TeamID = 0;
    std::string TeamName;
    std::optional<TeamActivityPlayerBriefData> TeamLeader;
    // TeamMember is a number to hold against TeamMemberLimit, not a list; the people themselves
    // come beside this record in the answers.
    int TeamMember = 0, TeamMemberLimit = 0, TeamType = 0;
    std::string TeamAnnouncement;
    std::vector<TeamActivityEvent> Event;
    MESSAGE_PART(TeamActivityTeamData,
        TeamID, TeamName, TeamLeader, TeamMember, TeamMemberLimit, TeamType, TeamAnnouncement, Event)
};

struct S2CTeamActivityQuery : Message {
    int Ret = 0, Version = 0;
    // This string is what C2STeamActivitySearch takes to find a team, whereas the requests that
    // act on a known team use the 64-bit TeamID.
    std::string TeamIdentifier;
    std::optional<TeamActivityTeamData> TeamData;
    std::vector<TeamActivityPlayerTotalData> TeamPlayerList;
    MESSAGE(S2CTeamActivityQuery, Ret, Version, TeamIdentifier, TeamData, TeamPlayerList)
};

struct C2STeamActivityCreate : Message {
    int Version = 0;
    std::string TeamName;
    int TeamType = 0;
    MESSAGE(C2STeamActivityCreate, Version, TeamName, TeamType)
};

struct S2CTeamActivityCreate : Message {
    int Ret = 0, Version = 0;
    int64_t TeamID = 0;
    MESSAGE(S2CTeamActivityCreate, Ret, Version, TeamID)
};

struct C2STeamActivityRecommend : Message {
    int Version = 0;
    MESSAGE(C2STeamActivityRecommend, Version)
};

struct S2CTeamActivityRecommend : Message {
    int Ret = 0, Version = 0;
    std::vector<TeamActivityTeamData> RecommendTeamList;
    MESSAGE(S2CTeamActivityRecommend, Ret, Version, RecommendTeamList)
};

struct C2STeamActivitySearch : Message {
    int Version = 0;
    std::string TeamIdentifier;
    MESSAGE(C2STeamActivitySearch, Version, TeamIdentifier)
};

struct S2CTeamActivitySearch : Message {
    int Ret = 0, Version = 0;
    std::optional<TeamActivityTeamData> TeamData;
    MESSAGE(S2CTeamActivitySearch, Ret, Version, TeamData)
};

struct C2STeamActivityJoin : Message {
    int Version = 0;
    int64_t TeamID = 0;
    int JoinType = 0;
    MESSAGE(C2STeamActivityJoin, Version, TeamID, JoinType)
};

struct S2CTeamActivityJoin : Message {
    int Ret = 0, Version = 0;
    int64_t TeamID = 0;
    MESSAGE(S2CTeamActivityJoin, Ret, Version, TeamID)
};

// No team is named, so the client learns from the TeamID in the answer which one it has joined.
struct C2STeamActivityRandomJoin : Message {
    int Version = 0;
    MESSAGE(C2STeamActivityRandomJoin, Version)
};

struct S2CTeamActivityRandomJoin : Message {
    int Ret = 0, Version = 0;
    int64_t TeamID = 0;
    MESSAGE(S2CTeamActivityRandomJoin, Ret, Version, TeamID)
};

struct C2STeamActivitySetting : Message {
    int Version = 0;
    int64_t TeamID = 0;
    int EventType = 0, TeamType = 0;
    // TeamLeader is a 64-bit number here, whereas TeamActivityTeamData has a whole player record
    // under the same name. A TeamType of 0 or an empty announcement looks the same as an unset
    // one, so EventType has to say what is to be changed.
    int64_t TeamLeader = 0;
    std::string TeamAnnouncement;
    MESSAGE(C2STeamActivitySetting, Version, TeamID, EventType, TeamType, TeamLeader, TeamAnnouncement)
};

struct S2CTeamActivitySetting : Message {
    int Ret = 0, Version = 0;
    MESSAGE(S2CTeamActivitySetting, Ret, Version)
};

struct C2STeamActivityKickPlayer : Message {
    int Version = 0;
    int64_t TeamID = 0, PlayerID = 0;
    MESSAGE(C2STeamActivityKickPlayer, Version, TeamID, PlayerID)
};

struct S2CTeamActivityKickPlayer : Message {
    int Ret = 0, Version = 0;
    MESSAGE(S2CTeamActivityKickPlayer, Ret, Version)
};

struct C2STeamActivityQuit : Message {
    int Version = 0;
    int64_t TeamID = 0;
    MESSAGE(C2STeamActivityQuit, Version, TeamID)
};

struct S2CTeamActivityQuit : Message {
    int Ret = 0, Version = 0;
    MESSAGE(S2CTeamActivityQuit, Ret, Version)
};

struct C2STeamActivityClaimReward : Message {
    int Version = 0;
    int64_t TeamID = 0;
    int RewardTaskID = 0;
    MESSAGE(C2STeamActivityClaimReward, Version, TeamID, RewardTaskID)
};

struct S2CTeamActivityClaimReward : Message {
    int Ret = 0, Version = 0, RewardTaskType = 0, RewardTaskID = 0, RewardID = 0;
    MESSAGE(S2CTeamActivityClaimReward, Ret, Version, RewardTaskType, RewardTaskID, RewardID)
};

/// Only what has changed is there.
struct S2CTeamActivityInfoNotify : Message {
    int Version = 0, EventType = 0;
    // PlayerData can be tested for presence, but the plain numbers cannot: a TaskNum of 0 may be a
    // count or nothing at all. The receiver therefore has to go by EventType, which is required,
    // when it decides what to read.
    std::optional<TeamActivityPlayerBriefData> PlayerData;
    int TaskType = 0, TaskNum = 0, TeamType = 0;
    std::string Announcement;
    int64_t JoinTimestamp = 0;
    MESSAGE(S2CTeamActivityInfoNotify,
        (Version, .required = true), (EventType, .required = true), PlayerData, TaskType, TaskNum, TeamType,
        Announcement, JoinTimestamp)
};

struct C2STeamActivityTeamOverview : Message {
    int Version = 0;
    int64_t TeamID = 0;
    MESSAGE(C2STeamActivityTeamOverview, Version, TeamID)
};

// Lighter than S2CTeamActivityQuery: the players come as brief records, without tasks, rewards or
// the time they joined.
struct S2CTeamActivityTeamOverview : Message {
    int Ret = 0, Version = 0;
    std::optional<TeamActivityTeamData> TeamData;
    std::vector<TeamActivityPlayerBriefData> PlayerData;
    MESSAGE(S2CTeamActivityTeamOverview, Ret, Version, TeamData, PlayerData)
};

struct C2STeamActivityGetPlayerBriefData : Message {
    int Version = 0;
    std::vector<int64_t> MemberIDList;
    MESSAGE(C2STeamActivityGetPlayerBriefData, Version, MemberIDList)
};

struct S2CTeamActivityGetPlayerBriefData : Message {
    int Ret = 0, Version = 0;
    // Match the records by PlayerID and not by their place in MemberIDList, as nothing in these
    // types ties the two to the same length or order.
    std::vector<TeamActivityPlayerBriefData> PlayerData;
    MESSAGE(S2CTeamActivityGetPlayerBriefData, Ret, Version, PlayerData)
};

struct S2CTeamActivityEvent : Message {
    int Version = 0;
    int64_t TeamID = 0;
    // Version and TeamID stand once for all events in the vector, so events of two teams need two
    // messages.
    std::vector<TeamActivityEvent> Event;
    MESSAGE(S2CTeamActivityEvent, Version, TeamID, Event)
};

}  // namespace msg_struct
