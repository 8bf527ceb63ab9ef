#include "match/running/free_move.h"

#include "config/cells.h"
#include "config/settings/running.h"
#include "config/settings/switches.h"
#include "core/lists.h"
#include "core/log.h"
#include "football/animation_hashes.h"
#include "match/game_match.h"
#include "modules/rows_by.h"

// ---- kinds of run ----

void FreeMoveTypeMoudle::OnGameStart() {
    mConfig = readRowsBy(&FreeMovesDataConfigItem::id, "match/FreeMovesData");
    mCategoryMap = readRowsBy(&FreeMovesCategoryConfigItem::category, "match/FreeMovesCategory");
    const auto readActions = [](auto& rows, const char* table) {
        rows = ConfigReader::ReadCSV<std::remove_reference_t<decltype(rows[0])>>(table);
        for (auto& row : rows) row.Init();
    };
    readActions(list_ldles, "match/FreeMoveIdleActionData");
    readActions(list_warmUpActions, "match/WarmUpActionData");
    readActions(list_entryActions, "match/EntryActionData");
    mLoopAction.clear();
    for (const auto& row : ConfigReader::ReadCSV<FreeMoveLoopActionDataConfigItem>("match/FreeMoveLoopActionData"))
        if (!mLoopAction.insert(animationHash("Base.", row.anim_name), MoveState(row.move_type)).second)
            throw TableError(formatText("match/FreeMoveLoopActionData: {0} stands there twice", row.anim_name));
}

const FreeMovesCategoryConfigItem* FreeMoveTypeMoudle::getCategory(int categoryId) const {
    const auto* const row = mCategoryMap.find(categoryId);
    if (!row) writeLog(LogType::Error, formatText("找不到对应的 FreeMovesCategory categoryId:{0}", categoryId));
    return row;
}

const FreeMovesDataConfigItem* FreeMoveTypeMoudle::GetConfigByCategory(FreeMoveCategory category,
                                                                       FreeMoveCategoryTransType turns,
                                                                       FreeMoveCategorySpeedType speed) const {
    const auto* const row = getCategory(int(category));
    if (!row) return nullptr;
    using enum FreeMoveCategoryTransType;
    const IntList& moves = turns == Trans ? row->TransMoves : turns == NoTrans ? row->NoTransMoves
                           : turns == TransSide ? row->TransSideMoves : row->TransAttackMoves;
    const size_t place = size_t(speed) - 1;            // speeds count from 1
    return place < moves.size() ? GetConfigByMoveType(MoveType(moves[place])) : nullptr;
}

const FreeMovesDataConfigItem* FreeMoveTypeMoudle::GetNextConfigByMoveType(MoveType type, ChangeMoveType change) const {
    const auto* const row = GetConfigByMoveType(type);
    if (change == ChangeMoveType::Up) writeLog(LogType::Error, "不应该存在的 换挡类型 ： Up");
    return row && change == ChangeMoveType::Down ? GetConfigByMoveType(MoveType(row->down_id)) : row;
}

// ---- movements of those who stand ----

template <class Row> static int firstReady(GameMatch& match, const std::vector<Row>& rows, int otherwise) {
    const XNumber now = match.realTimePassed;
    for (const Row& row : rows) {
        const auto shown = std::ranges::find(match.dict_idles_cold, row.hash, &IdleCold::hash);
        if (shown == match.dict_idles_cold.end()) match.dict_idles_cold.push_back({row.hash, now + row.ColdDownTime});
        else if (now >= shown->time) shown->time = now + row.ColdDownTime;
        else continue;
        return row.hash;
    }
    return otherwise;
}

int FreeMoveTypeMoudle::GetIdleHash(GameMatch& match, int curHash) const {
    if (curHash != AnimationHashs::Stand_f_mid || XRandom::Success(90)) return curHash;
    return firstReady(match, list_ldles, curHash);
}
int FreeMoveTypeMoudle::GetWarmUpHash(GameMatch& match) const {
    return XRandom::Success(70) ? AnimationHashs::Stand_f_mid
                                : firstReady(match, list_warmUpActions, AnimationHashs::Stand_f_mid);
}
int FreeMoveTypeMoudle::GetEntryBodyHash(GameMatch& match) const {
    return XRandom::Success(50) ? 0 : firstReady(match, list_entryActions, 0);
}

// ---- braking ----

void FreeMovesStopDisMoudle::OnGameStart() {
    list = ConfigReader::ReadCSV<FreeMovesStopDisConfigItem>("match/FreeMovesStopDis");
}

XNumber FreeMovesStopDisMoudle::GetStopDistance(bool isStop, MoveState moveState, XNumber speed) const {
    if (moveState <= MoveState::Idle) return 0;
    for (const auto& row : list)
        if (row.goalType == int(isStop) && row.moveType == int(moveState) && row.speedMin <= speed &&
            speed <= row.speedMax)
            return XIntMath::Interpolation(speed, row.speedMin, row.speedMax, row.stopDistanceMin, row.stopDistanceMax);
    return 0;
}

// ---- from one run into another ----

static int keyOf(int startMove, int endMove, int startSpeed, int endSpeed) {
    return 1000 * startMove + 100 * endMove + 10 * startSpeed + endSpeed;
}

/// "0;0;12,15;..." has an entry for every 5 degrees from -180 on.
static std::vector<IntList> candidatesOf(const std::string& areas) {
    std::vector<IntList> all;
    for (const std::string_view area : splitAt(areas, ';')) {
        IntList& ids = all.emplace_back();
        for (const std::string_view id : splitAt(area, ',')) ids.push_back(listedNumber(id));
    }
    return all;
}

void TransMoveActionData2Module::OnGameStart() {
    mDicAction1.clear();
    mDicHash2Action1.clear();
    mDicAction2.clear();
    for (auto& row : ConfigReader::ReadCSV<TransMoveActionData1ConfigItem>("match/TransMoveActionData1")) {
        row.Init();
        mDicHash2Action1.insert(row.hash);
        mDicAction1.insert(row.id, std::move(row));    // others with its id are variants for tools
    }
    for (const auto& row : ConfigReader::ReadCSV<TransMoveActionData2ConfigItem>("match/TransMoveActionData2"))
        mDicAction2.insert(keyOf(row.start_moveState, row.aim_moveState, row.start_speedType, row.aim_speedType),
                           candidatesOf(row.angleAreaId));
    mListStopAction = ConfigReader::ReadCSV<StopActionConfigItem>("match/StopAction");
    mDictStopAction = readRowsBy(&StopActionDataConfigItem::id, "match/StopActionData");
    mListMultiAction = ConfigReader::ReadCSV<multiActionConfigItem>("match/multiAction");
    for (auto& row : mListMultiAction) row.Init();
    loopCutins = readRowsBy(&FreeMoveLoopActionCutinPointConfigItem::move_type, "match/FreeMoveLoopActionCutinPoint");
    dict_lowBodyActions.clear();
    for (const auto& [type, name] : FreeMoveConfig::Singleton().lowBodyActions)    // steps are known by their number
        dict_lowBodyActions.insert(type,
                                   type == ActionLowBody::Multi ? listedNumber(name) : animationHash("Base.", name));
}

const IntList* TransMoveActionData2Module::GetTransMoveCandidates(MoveState start, MoveState end,
                                                                  FreeMoveSpeedType startSpeed,
                                                                  FreeMoveSpeedType endSpeed, XNumber angle) const {
    const auto* const areas = mDicAction2.find(keyOf(int(start), int(end), int(startSpeed), int(endSpeed)));
    if (!areas) return nullptr;
    const int area = ((angle + 180) / 5).floor() - FuncSwitchConfig::Singleton().FreeMoveCount;
    return &(*areas)[size_t(std::clamp(area, 0, int(areas->size()) - 1))];
}

const StopActionConfigItem* TransMoveActionData2Module::GetStopActionByConfig(int type, MoveState now, MoveState need,
                                                                              XNumber angle, XNumber angle_face,
                                                                              bool isUseAngle) const {
    for (const StopActionConfigItem& row : mListStopAction) {
        const bool fits = contains(row.stopType, type) && contains(row.moveType_pre, int(now)) &&
                          contains(row.moveType_aim, int(need)) && row.angle_face_min <= angle_face &&
                          angle_face <= row.angle_face_max;
        if (fits && (isUseAngle ? row.angle_min <= angle && angle <= row.angle_max : row.usedForSlower != 0))
            return &row;
    }
    return nullptr;
}

TransMoveActionData2Module::MultiActionStruct TransMoveActionData2Module::GetMultiMove(int type, XNumber angle,
                                                                                       int curHash) const {
    const auto now = std::ranges::find(mListMultiAction, curHash, &multiActionConfigItem::hash);
    if (now != mListMultiAction.end()) {
        const XNumber min = now->angle_min, max = now->angle_max;
        if ((min - 10 < -180 && angle > min + 350) || (max + 10 > 180 && angle < max - 350) ||
            (min - 10 <= angle && angle <= max + 10))
            return {curHash, min, max, GetClampAngle(angle, min, max)};
    }
    MultiActionStruct found;
    for (const auto& row : mListMultiAction)           // the last one counts
        if (row.type == type && row.angle_min <= angle && angle <= row.angle_max)
            found = {row.hash, row.angle_min, row.angle_max, angle};
    return found;
}

int TransMoveActionData2Module::GetLowBodyAction(ActionLowBody type) const {
    if (const int* const hash = dict_lowBodyActions.find(type)) return *hash;
    writeLog(LogType::Error, formatText("找不到对应低重心动作{0}", nameOf(type)));
    return 0;
}

int TransMoveActionData2Module::GetAngleIndex(XNumber angle) {
    static constexpr struct {
        int below, index;
    } sectors[] = {{-150, 6}, {-110, 7}, {-70, 8}, {-30, 9}, {30, 1}, {70, 2}, {110, 3}, {150, 4}};
    for (const auto& [below, index] : sectors) if (angle < below) return index;
    return 5;
}

FreeMoveSpeedType TransMoveActionData2Module::GetFreeMoveSpeedType(XNumber speed) {
    const FreeMoveConfig& limits = FreeMoveConfig::Singleton();
    if (speed <= limits.FreeMoveSpeedType_Slow) return FreeMoveSpeedType::Slow;
    if (speed <= limits.FreeMoveSpeedType_Mid) return FreeMoveSpeedType::Mid;
    return speed <= limits.FreeMoveSpeedType_Normal ? FreeMoveSpeedType::Normal : FreeMoveSpeedType::High;
}

XNumber TransMoveActionData2Module::GetClampAngle(XNumber angle, XNumber angle_min, XNumber angle_max) {
    if (angle_min <= angle && angle <= angle_max) return angle;
    const auto distance = [angle](XNumber bound) {
        const XNumber way = XIntMath::Abs(angle - bound);
        return way >= 180 ? 360 - way : way;
    };
    return distance(angle_min) < distance(angle_max) ? angle_min : angle_max;
}
