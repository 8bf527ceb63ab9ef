/*
 * Sums a match's rewards by kind and number, in paired lists where one index holds a number and
 * its count. Both add methods share a lookup that finds or makes the entry, then add to it.
 */
#include "football/lobby_news.h"

#include <algorithm>
#include <utility>

/// The reward's place in the lists of its kind, with a count of 0 for a new one; null when it is not shown here.
template <class Count>
static Count* place(std::vector<BattleRewardData4Lua::RewardData>& rewards, int id, int64_t num, int type,
                    std::vector<int> BattleRewardData4Lua::RewardData::* ids,
                    std::vector<Count> BattleRewardData4Lua::RewardData::* counts) {
    if (type == 25 || type == 26 || id == 0 || num == 0) return nullptr;
    auto kind = std::ranges::find(rewards, type, &BattleRewardData4Lua::RewardData::rewardType);
    // Growing the list may move it, so kind is taken again from the new end.
    if (kind == rewards.end()) rewards.push_back({.rewardType = type}), kind = rewards.end() - 1;
    auto &known = (*kind).*ids;
    auto &numbers = (*kind).*counts;
    const auto index = static_cast<size_t>(std::ranges::find(known, id) - known.begin());
    // Both lists grow together, so index, which was the old size, now points at the new 0.
    if (index == known.size()) known.push_back(id), numbers.push_back(0);
    return &numbers[index];
}

void BattleRewardData4Lua::addReward(int id, int64_t num, int type) {
    if (type == 29) return;                            // footballers alone
    if (int64_t* count = place(rewards, id, num, type, &RewardData::itemIds, &RewardData::itemNums)) *count += num;
}

void BattleRewardData4Lua::addRewardFootballerId(int id, int num, int type) {
    if (int* count = place(rewards, id, num, type, &RewardData::FootballerIds, &RewardData::FootballerIdNums)) *count += num;
}

void BattleRewardData4Lua::InvokeAction() {
    // Emptied before the call, so a callback that sets another one does not lose it.
    if (const Action act = std::exchange(callback, nullptr)) act();
}
