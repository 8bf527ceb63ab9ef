/*
 * Answers from tables to which groups a goal belongs, when a goal calls for a second decision, and
 * at which moments an animation or touch may be broken off. Group membership is a flag in the
 * goal's row, picked by the number of the group. Animations are cut into timed parts at game
 * start, checked as they are read, and later searched by hash and normalized time.
 */
#include "modules/goal_tables.h"

#include <algorithm>

#include "core/log.h"
#include "modules/rows_by.h"

// ---- groups of goals ----

void XGoalTypeEnumModule::OnGameStart() {
    mDict_child = readRowsBy(&XGoalTypeEnumConfigItem::id, "match/XGoalTypeEnum");
    mDict_head = readRowsBy(&XGoalHeadTypeEnumConfigItem::id, "match/XGoalHeadTypeEnum");
}

bool belongsTo(const XGoalTypeEnumConfigItem* row, ChildGoalType type) {
    using Row = XGoalTypeEnumConfigItem;
    // The number of the type is the index, so type 2 reads IsShootKick. A new enumerator needs its
    // flag at the same position, or each later group would read its neighbour's flag.
    static constexpr bool Row::*flags[] = {                        // in the order of the enumeration
        &Row::TouchBall, &Row::DribbleTouchBall, &Row::IsShootKick, &Row::IsShootHighKick, &Row::IsShoot,
        &Row::IsPassKick, &Row::IsPassHighKick, &Row::IsPass, &Row::IsThrough, &Row::IsPassOrThrough, &Row::IsSteal,
        &Row::CannotControlBall, &Row::PSSTouchBall, &Row::IsStopBall, &Row::IsTouchBall};
    // The checks run from left to right: a missing row or a number outside the array gives false
    // before anything is read through them.
    return row && size_t(type) < std::size(flags) && row->*flags[size_t(type)];
}

bool belongsTo(const XGoalHeadTypeEnumConfigItem* row, HeadGoalType type) {
    using Row = XGoalHeadTypeEnumConfigItem;
    // Follows HeadGoalType in the same way: type 3 reads DefenceNoneController.
    static constexpr bool Row::*flags[] = {
        &Row::DefenceController, &Row::ManualDefenceController, &Row::AllPass, &Row::DefenceNoneController,
        &Row::StoringForce, &Row::WantBall, &Row::DFDefence, &Row::AttackSupply};
    return row && size_t(type) < std::size(flags) && row->*flags[size_t(type)];
}

// ---- second decisions, and getting up ----

void PlayerDataModule::OnGameStart() {
    catchUpData = readRowsBy(&GkCatchBallFailConfigItem::srcAnimHash, "match/GkCatchBallFail");
    needSecondaryGoalList = ConfigReader::ReadCSV<DoubleAIConfigItem>("match/DoubleAI");
}

const DoubleAIConfigItem* PlayerDataModule::GetNeedSecGoal(XGoalHeadTypeEnum goal) const {
    // Several rows with the same id are allowed here, and the first one counts.
    const auto row = std::ranges::find(needSecondaryGoalList, int(goal), &DoubleAIConfigItem::id);
    return row == needSecondaryGoalList.end() ? nullptr : &*row;
}

// ---- breaking off ----

void InterruptDataModule::OnGameStart() {
    // Without this a second start would take every animation for a duplicate and throw.
    mDatas.clear();
    for (const InterruptDataConfigItem& row : ConfigReader::ReadCSV<InterruptDataConfigItem>("match/InterruptData")) {
        // The timeline decides how many parts there are. Shorter companion lists are refused
        // before the loop could read past their end, while surplus entries in them are ignored.
        const size_t parts = row.timeline.size();
        if (row.interruptline.size() < parts || row.footline.size() < parts)
            throw TableError(formatText("match/InterruptData: {0} has more times than other entries", row.name));
        std::vector<InterruptData> data;
        for (size_t i = 0; i < parts; ++i)
            data.push_back({row.timeline[i], ActionInterruptType(row.interruptline[i]), FeetStatus(row.footline[i])});
        if (!mDatas.insert(animationHash("Base.", row.name), std::move(data)).second)
            throw TableError(formatText("match/InterruptData: {0} stands there twice", row.name));
    }
    mCouldInterruptActions = readRowsBy(&InterrupGoalListConfigItem::goal_type, "match/InterrupGoalList");
}

const InterruptData* InterruptDataModule::getData(int nameHash, XNumber normalizedTime) const {
    const auto* const parts = mDatas.find(nameHash);
    if (!parts) return nullptr;
    // A part reaches up to and including its end, and the ends must rise. With ends 0.3, 0.7 and
    // 1, a time of 0.3 is in the first part and 0.5 in the second; 1.2 lies behind them all, so it
    // is logged and gives null.
    for (const InterruptData& part : *parts) if (part.time >= normalizedTime) return &part;
    XLogger::LogError("错误的填写了动作打断表 时间轴没有覆盖完全");
    return nullptr;
}

bool InterruptDataModule::couldInterruptTouchAction(XGoalTypeEnum goal, int animType, bool isBeforeKick) const {
    const InterrupGoalListConfigItem* const row = mCouldInterruptActions.find(int(goal));
    // A goal without a row may not break off any touch.
    if (!row) return false;
    // The same goal can have different rights before and after the kick, so the caller's flag
    // selects the list.
    const IntList& touches = isBeforeKick ? row->inter_anim_type_list_before : row->inter_anim_type_list_after;
    return std::ranges::count(touches, animType) > 0;
}
