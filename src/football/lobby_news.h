#pragma once
// What the match tells the lobby's scripts: who said what, and what there is to win.
#include "serialization/action.h"

/// A ready-made message of the match chat, or a list of them.
struct MatchChatData {
    int id = 0;
    std::string message;
    int message_icon = 0;
    std::vector<MatchChatData> cfgList;
    void addList(const MatchChatData& cfg) { cfgList.push_back(cfg); }
    FIELDS(MatchChatData, id, message, message_icon, cfgList)
};

struct MatchChatMsg {
    int chatId = 0;
    int64_t opponentID = 0;
    bool isSelf = false;
    FIELDS(MatchChatMsg, chatId, opponentID, isSelf)
};

/// The rewards of a match, for the window that shows them.
struct BattleRewardData4Lua {
    /// The numbers of a kind of reward, and how many there are of each.
    struct RewardData {
        int rewardType = 0;
        std::vector<int> itemIds;
        std::vector<int64_t> itemNums;
        std::vector<int> FootballerIds, FootballerIdNums;
        FIELDS(RewardData, rewardType, itemIds, itemNums, FootballerIds, FootballerIdNums)
    };

    std::vector<RewardData> rewards;                   ///< in the order in which their kinds came
    int result = 0, goalCount = 0;
    Action callback;                                   ///< once they have been shown

    // Rewards of the same number and kind add up. Some kinds are shown elsewhere, and passed over here.
    void addReward(int id, int64_t num, int type);
    void addRewardFootballerId(int id, int num, int type);
    bool HasRewards() const { return !rewards.empty(); }
    void InvokeAction();                               ///< once
    void release() { *this = {}; }

    FIELDS(BattleRewardData4Lua, rewards, result, goalCount, callback)
};

/// How a developer's tool shows a value of a script.
struct LuaValueInfo {
    std::string name, valueType, valueStr;
    bool isValue = false;
    FIELDS(LuaValueInfo, name, valueType, valueStr, isValue)
};
