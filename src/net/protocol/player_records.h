#pragma once
// Parts of many messages: what players, their clubs and their belongings are made of.
#include "net/protocol/message.h"

namespace common {

/// Two layers and their colours, each 0xRRGGBBAA.
struct TeamEmblem : Message {
    int ID = 0, FloorID = 0;
    std::vector<uint32_t> FloorColor;                  ///< of the layer behind
    int PatternID = 0;
    std::vector<uint32_t> PatternColor;                ///< of the layer in front
    std::vector<uint32_t> NameColor;
    MESSAGE_PART(TeamEmblem, ID, FloorID, FloorColor, PatternID, PatternColor, (NameColor, .number = 7))
};

struct RGBColor : Message {
    int Color_R = 0, Color_G = 0, Color_B = 0;
    int Color_Alpha = 100;                             ///< percent
    MESSAGE_PART(RGBColor, Color_R, Color_G, Color_B, Color_Alpha)
};

/// A kit. Colours are 0xRRGGBBAA.
struct ClothData : Message {
    int ClothID = 0, TemplateID = 0, NeckID = 0, FontID = 0, NameFontID = 0;
    std::vector<uint32_t> BodyColors;
    std::string Name;
    int SponsorID = 0;
    MESSAGE_PART(ClothData, ClothID, TemplateID, NeckID, FontID, NameFontID, BodyColors, Name, SponsorID)
};

struct Guild : Message {
    int64_t ID = 0;
    std::string Name;
    int Position = 0, Active = 0;
    int64_t LastDecayTimestamp = 0;
    std::optional<TeamEmblem> Emblem;
    MESSAGE_PART(Guild, ID, Name, Position, Active, LastDecayTimestamp, Emblem)
};

/// A title has three parts.
struct UsedRoleTitleIDData : Message {
    int roleTitleBoxID = 0, roleTitlePrefixID = 0, roleTitleSuffixID = 0;
    MESSAGE_PART(UsedRoleTitleIDData, roleTitleBoxID, roleTitlePrefixID, roleTitleSuffixID)
};

struct UnlockedRoleTitleIDData : Message {
    std::vector<int> roleTitleBoxIDList, roleTitlePrefixIDList, roleTitleSuffixIDList;
    MESSAGE_PART(UnlockedRoleTitleIDData, roleTitleBoxIDList, roleTitlePrefixIDList, roleTitleSuffixIDList)
};

struct RoleTitleData : Message {
    int ID = 0;
    int64_t startTimestamp = 0, endTimestamp = 0;
    MESSAGE_PART(RoleTitleData, (ID, .required = true), startTimestamp, endTimestamp)
};

/// Of a client, or of the one that recorded a match.
struct Version : Message {
    int Engine = 0, Pack = 0, Patch = 0, Svn = 0;
    MESSAGE_PART(Version, Engine, Pack, Patch, Svn)
};

struct Int32Pair : Message {
    int Value1 = 0, Value2 = 0;
    MESSAGE_PART(Int32Pair, Value1, Value2)
};

ENUM(TaskStateE,
    kUnknown = 0, kInDoing = 1, kComplete = 2, kHasGetReward = 3, kClosed = 4, kCompleteAndClosed = 5,
    kGrantedAndClosed = 6, kRemoved = 7)

struct TaskItem : Message {
    int ID = 0, Progress = 0;
    TaskStateE State{};
    MESSAGE_PART(TaskItem, ID, Progress, State)
};

/// A contract, and how far it has come.
struct CommercialContractStor : Message {
    ENUM_INSIDE(Status, UNKNOWN = 0, Available = 1, Proceeding = 2, Succeeded = 3)
    struct Footballer : Message {
        int ID = 0, UID = 0, Level = 0, Grade = 0;
        MESSAGE_PART(Footballer, ID, UID, Level, Grade)
    };
    struct Item : Message {
        int ID = 0;
        int64_t Num = 0;
        MESSAGE_PART(Item, ID, Num)
    };
    struct Reward : Message {
        std::vector<Item> RewardItems, RewardFootballer;
        Reward() {}
        MESSAGE_PART(Reward, RewardItems, RewardFootballer)
    };

    int UID = 0, ID = 0;
    Status ConTractStatus{};
    int64_t SignedTime = 0, AvailableTime = 0;
    std::vector<Footballer> Footballers;
    std::optional<Reward> SucceededReward;
    MESSAGE_PART(CommercialContractStor,
        UID, ID, ConTractStatus, SignedTime, AvailableTime, Footballers, SucceededReward)
};

}  // namespace common

namespace msg_struct {

struct banInfo : Message {
    ENUM_INSIDE(BanType,
        banRoleChat = 1, banRole = 2, banAccountChat = 3, banAccount = 4, banDeviceChat = 5, banDevice = 6)

    BanType banType{};
    int reason = 0;
    int64_t endTime = 0;
    MESSAGE_PART(banInfo, banType, reason, endTime)
};

/// So many of one kind: items, footballers, cards or coaches.
struct ItemData : Message {
    int ItemID = 0;
    int64_t ItemNum = 0;
    MESSAGE_PART(ItemData, ItemID, ItemNum)
};

struct CommonReward : Message {
    std::vector<ItemData> Items, Footballers;
    MESSAGE_PART(CommonReward, Items, Footballers)
};

struct rewardRecord : Message {
    std::vector<ItemData> Rewards, Footballers, TacticCards;
    int AccountExp = 0, FootballerExp = 0;
    std::vector<ItemData> Coaches;
    MESSAGE_PART(rewardRecord, Rewards, Footballers, TacticCards, AccountExp, FootballerExp, Coaches)
};

struct KeyValueUnit : Message {
    std::string key, value;
    MESSAGE_PART(KeyValueUnit, key, value)
};

struct Int32Pair : Message {
    int Value1 = 0, Value2 = 0;
    MESSAGE_PART(Int32Pair, Value1, Value2)
};

struct TimeBox : Message {
    int SlotID = 0;
    bool Locked = false;
    int BoxID = 0;
    int64_t ClaimTime = 0;
    bool Claimed = false;
    MESSAGE_PART(TimeBox, SlotID, Locked, BoxID, ClaimTime, Claimed)
};

/// A draw without putting back: how many of each quality are left.
struct BinBox : Message {
    struct BinBoxType : Message {
        int Quality = 0, GainNum = 0, LeftNum = 0;
        MESSAGE_PART(BinBoxType, Quality, GainNum, LeftNum)
    };

    std::vector<BinBoxType> Datas;
    MESSAGE_PART(BinBox, Datas)
};

struct CCFootballerLimitComb : Message {
    int Type = 0;
    std::vector<int> Params;
    MESSAGE_PART(CCFootballerLimitComb, Type, Params)
};

struct CommercialContractConf : Message {
    int Type = 0, Level = 0;
    std::string LevelShow;
    int64_t ProceedDuration = 0, AvaliableDuration = 0;
    int NumMin = 0;
    std::vector<CCFootballerLimitComb> LimitedFootballers;
    std::optional<common::CommercialContractStor::Reward> BasicReward;
    int BusinessContent = 0;
    MESSAGE_PART(CommercialContractConf,
        Type, Level, LevelShow, ProceedDuration, AvaliableDuration, NumMin, LimitedFootballers, BasicReward,
        BusinessContent)
};

}  // namespace msg_struct
