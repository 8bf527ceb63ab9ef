/*
 * Moves the state of activities, sign-ins, timed boxes and worn items between client and server.
 * Fields marked as required have to be set by the sender; elsewhere a number left at 0 cannot be
 * told from a real 0. A timed box is first put to use in a slot, may then have its time shortened,
 * and is opened at last. All three steps find it by SlotID, and S2CSyncTimeBox brings several
 * boxes at once.
 */
#pragma once
// Tasks of limited time, signing in day by day, boxes that open after a while, picture frames and shoes.
#include "net/protocol/player_records.h"

namespace common {

/// Tasks for points, and a contract that is haggled over.
struct TimeTaskActivity : Message {
    int ID = 0, Active = 0;
    // Rewards are claimed by level: C2SClaimActiveReward names one level in Active, and the levels
    // already claimed gather here.
    std::vector<int> ClaimedActive;
    int64_t LastNegotiationTime = 0;
    int LeftNegotiationCount = 0;
    std::vector<TaskItem> Tasks;
    int64_t OpenTime = 0, CloseTime = 0;
    bool NegotiationCompleted = false;
    MESSAGE_PART(TimeTaskActivity,
        (ID, .required = true), Active, ClaimedActive, LastNegotiationTime, LeftNegotiationCount, Tasks, OpenTime,
        CloseTime, NegotiationCompleted)
};

}  // namespace common

namespace msg_struct {

struct C2SQueryTimeTaskActivities : Message { MESSAGE(C2SQueryTimeTaskActivities) };

struct S2CQueryTimeTaskActivities : Message {
    int Ret = 0;
    std::vector<common::TimeTaskActivity> Activities;
    MESSAGE(S2CQueryTimeTaskActivities, (Ret, .required = true), Activities)
};

struct C2SClaimTaskReward : Message {
    int ID = 0;
    MESSAGE(C2SClaimTaskReward, (ID, .required = true))
};

struct S2CClaimTaskReward : Message {
    int Ret = 0, ID = 0;
    MESSAGE(S2CClaimTaskReward, (Ret, .required = true), ID)
};

struct C2SClaimActiveReward : Message {
    int ID = 0, Active = 0;
    MESSAGE(C2SClaimActiveReward, (ID, .required = true), (Active, .required = true))
};

// ID and Active come back so that the client can tell which claim was answered, but only Ret is
// marked as required.
struct S2CClaimActiveReward : Message {
    int Ret = 0, ID = 0, Active = 0;
    MESSAGE(S2CClaimActiveReward, (Ret, .required = true), ID, Active)
};

struct C2SSignContract : Message {
    int ID = 0, Gold = 0, Diamond = 0;
    MESSAGE(C2SSignContract, ID, Gold, Diamond)
};

// The answer does not name the contract, so the client has to remember which ID it asked about.
// LeftNegotiationCount matches the field of that name in TimeTaskActivity.
struct S2CSignContract : Message {
    int Ret = 0, LeftNegotiationCount = 0;
    MESSAGE(S2CSignContract, (Ret, .required = true), LeftNegotiationCount)
};

struct C2SActivitySigninMonth : Message {
    int SigninID = 0;
    bool IsSignin = false;
    int SignVersion = 0;
    MESSAGE(C2SActivitySigninMonth, SigninID, IsSignin, SignVersion)
};

struct S2CActivitySigninMonth : Message {
    // Has to stand before Config, whose vector uses it. IsSpecial is a number rather than a bool.
    struct ConfigInfo : Message {
        int SigninID = 0, RewardID = 0, IsSpecial = 0, ReplenishItemID = 0, ReplenishItemNum = 0;
        MESSAGE_PART(ConfigInfo, SigninID, RewardID, IsSpecial, ReplenishItemID, ReplenishItemNum)
    };

    int ret = 0, Version = 0;
    int64_t StartTime = 0, EndTime = 0;
    int ShouldSigninID = 0;
    // The entries refer to SigninID in Config, so what belongs to a day is found by that ID and
    // not by its position.
    std::vector<int> SigninIDs;
    std::vector<ConfigInfo> Config;
    MESSAGE(S2CActivitySigninMonth, ret, Version, StartTime, EndTime, ShouldSigninID, SigninIDs, Config)
};

struct C2SUseTimeBox : Message {
    int SlotID = 0, BoxID = 0;
    MESSAGE(C2SUseTimeBox, SlotID, BoxID)
};

struct S2CUseTimeBox : Message {
    int Ret = 0, SlotID = 0, BoxID = 0;
    int64_t ClaimTime = 0;
    MESSAGE(S2CUseTimeBox, (Ret, .required = true), SlotID, BoxID, ClaimTime)
};

struct C2SOpenTimeBox : Message {
    int SlotID = 0;
    MESSAGE(C2SOpenTimeBox, (SlotID, .required = true))
};

struct S2COpenTimeBox : Message {
    int Ret = 0, SlotID = 0;
    MESSAGE(S2COpenTimeBox, (Ret, .required = true), SlotID)
};

/// Items shorten the wait.
struct C2SReduceBoxTime : Message {
    int SlotID = 0;
    std::vector<ItemData> Items;
    MESSAGE(C2SReduceBoxTime, SlotID, Items)
};

struct S2CReduceBoxTime : Message {
    int Ret = 0, SlotID = 0;
    // ClaimTime has the same name and type as in S2CUseTimeBox, so the new value can take the
    // place of the old one without any subtraction.
    int64_t ClaimTime = 0;
    MESSAGE(S2CReduceBoxTime, (Ret, .required = true), SlotID, ClaimTime)
};

struct S2CSyncTimeBox : Message {
    std::vector<TimeBox> Boxes;
    MESSAGE(S2CSyncTimeBox, Boxes)
};

struct C2SChangeUsedAvatarBox : Message {
    int avatarBoxID = 0;
    MESSAGE(C2SChangeUsedAvatarBox, (avatarBoxID, .required = true))
};

// Here the ID is required and ret is not, the reverse of the box answers above. A ret of 0 may
// therefore also mean that it was not set. S2CChangeUsedSoccerShoes is built the same way.
struct S2CChangeUsedAvatarBox : Message {
    int avatarBoxID = 0, ret = 0;
    MESSAGE(S2CChangeUsedAvatarBox, (avatarBoxID, .required = true), ret)
};

struct C2SQueryUnlockedAvatarBoxIDList : Message { MESSAGE(C2SQueryUnlockedAvatarBoxIDList) };

struct S2CQueryUnlockedAvatarBoxIDList : Message {
    std::vector<int> unlockedAvatarBoxIDList;
    MESSAGE(S2CQueryUnlockedAvatarBoxIDList, unlockedAvatarBoxIDList)
};

struct C2SChangeUsedSoccerShoes : Message {
    int SoccerShoes = 0;
    MESSAGE(C2SChangeUsedSoccerShoes, (SoccerShoes, .required = true))
};

struct S2CChangeUsedSoccerShoes : Message {
    int SoccerShoes = 0, ret = 0;
    MESSAGE(S2CChangeUsedSoccerShoes, (SoccerShoes, .required = true), ret)
};

struct C2SQueryUnlockedSoccerShoesList : Message { MESSAGE(C2SQueryUnlockedSoccerShoesList) };

struct S2CQueryUnlockedSoccerShoesList : Message {
    std::vector<int> unlockedSoccerShoesList;
    MESSAGE(S2CQueryUnlockedSoccerShoesList, unlockedSoccerShoesList)
};

}  // namespace msg_struct
