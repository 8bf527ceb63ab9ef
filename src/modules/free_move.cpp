/*
 * Chooses how players run, idle and brake without a touch, from tables read at game start. A
 * category, a way of turning and a speed lead to a list of move types, and the move type leads to
 * the row that describes the run. Idle, warm-up and entry movements are drawn at random and then
 * held back by cooldowns, which are kept in the match and not in these modules. The rest measures
 * stopping distances, recognises transition animations by hash and sorts speeds and angles into
 * their ranges.
 */
#include "modules/free_move.h"

#include "config/settings/running.h"
#include "core/log.h"
#include "football/animation_hashes.h"
#include "game/match/game_match.h"
#include "modules/rows_by.h"

// ---- kinds of run ----

void FreeMoveTypeMoudle::OnGameStart() {
    mConfig = readRowsBy(&FreeMovesDataConfigItem::id, "match/FreeMovesData");
    mCategoryMap = readRowsBy(&FreeMovesCategoryConfigItem::category, "match/FreeMovesCategory");
    // The row type comes from the list that is passed in, so one lambda serves lists of different
    // rows. Init runs on each row before anything else uses it.
    const auto readActions = [](auto& rows, const char* table) {
        rows = ConfigReader::ReadCSV<std::remove_reference_t<decltype(rows[0])>>(table);
        for (auto& row : rows) row.Init();
    };
    readActions(list_ldles, "match/FreeMoveIdleActionData");
    readActions(list_warmUpActions, "match/WarmUpActionData");
    readActions(list_entryActions, "match/EntryActionData");
    // Needed because a repeated insert counts as an error: without the clearing, a second start
    // would throw at the first row.
    mLoopAction.clear();
    // Loops are stored by hash, so two different names with the same hash would be refused as
    // well.
    for (const auto& row : ConfigReader::ReadCSV<FreeMoveLoopActionDataConfigItem>("match/FreeMoveLoopActionData"))
        if (!mLoopAction.insert(animationHash("Base.", row.anim_name), MoveState(row.move_type)).second)
            throw TableError(formatText("match/FreeMoveLoopActionData: {0} stands there twice", row.anim_name));
}

const FreeMovesCategoryConfigItem* FreeMoveTypeMoudle::getCategory(int categoryId) const {
    const auto* const row = mCategoryMap.find(categoryId);
    if (!row) writeLog(LogType::Error, formatText("找不到对应的 FreeMovesCategory categoryId:{0}", categoryId));
    return row;
}

const FreeMovesDataConfigItem* FreeMoveTypeMoudle::GetConfigByCategory(FreeMoveCategory category, FreeMoveCategoryTransType turns,
                                                                       FreeMoveCategorySpeedType speed) const {
    const auto* const row = getCategory(int(category));
    if (!row) return nullptr;
    using enum FreeMoveCategoryTransType;
    // Whatever is none of the three named ways of turning takes the attack list.
    const IntList& moves = turns == Trans ? row->TransMoves : turns == NoTrans ? row->NoTransMoves
                           : turns == TransSide ? row->TransSideMoves : row->TransAttackMoves;
    // Speed 1 is place 0. Speed 0 wraps round to the largest size_t, so the range check below
    // turns it into null, just as it does a speed past the end of the list.
    const size_t place = size_t(speed) - 1;            // speeds count from 1
    return place < moves.size() ? GetConfigByMoveType(MoveType(moves[place])) : nullptr;
}

// Down follows down_id and gives null if that id has no row. Up is logged as an error and then
// keeps the row, as any other change does.
const FreeMovesDataConfigItem* FreeMoveTypeMoudle::GetNextConfigByMoveType(MoveType type, ChangeMoveType change) const {
    const auto* const row = GetConfigByMoveType(type);
    if (change == ChangeMoveType::Up) writeLog(LogType::Error, "不应该存在的 换挡类型 ： Up");
    return row && change == ChangeMoveType::Down ? GetConfigByMoveType(MoveType(row->down_id)) : row;
}

// ---- movements of those who stand ----

template <class Row> static int firstReady(GameMatch& match, const std::vector<Row>& rows, int otherwise) {
    // Table order is priority: the first row that isn't cooling down is taken, and its next time
    // is set at once. With a cooldown of 20, a movement shown at 100 is passed over until 120, and
    // at 110 a later row gets its turn. The idle, warm-up and entry lists share these records, so
    // a hash that stands in two of them also shares its cooldown.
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
    // The order matters: a player in another animation returns before the draw, so he doesn't use
    // up a random number.
    if (curHash != AnimationHashs::Stand_f_mid || XRandom::Success(90)) return curHash;
    return firstReady(match, list_ldles, curHash);
}
int FreeMoveTypeMoudle::GetWarmUpHash(GameMatch& match) const {
    return XRandom::Success(70) ? AnimationHashs::Stand_f_mid : firstReady(match, list_warmUpActions, AnimationHashs::Stand_f_mid);
}
int FreeMoveTypeMoudle::GetEntryBodyHash(GameMatch& match) const {
    // 0 comes both from the draw and from a list in which everything is still cooling down.
    return XRandom::Success(50) ? 0 : firstReady(match, list_entryActions, 0);
}

// ---- braking ----

void FreeMovesStopDisMoudle::OnGameStart() {
    list = ConfigReader::ReadCSV<FreeMovesStopDisConfigItem>("match/FreeMovesStopDis");
}

XNumber FreeMovesStopDisMoudle::GetStopDistance(bool isStop, MoveState moveState, XNumber speed) const {
    if (moveState <= MoveState::Idle) return 0;
    // Both ends of a speed range count, so at a shared edge the earlier row wins. A row from speed
    // 4 to 6 with distances 1 to 2 gives 1.5 at speed 5.
    for (const auto& row : list)
        if (row.goalType == int(isStop) && row.moveType == int(moveState) && row.speedMin <= speed && speed <= row.speedMax)
            return XIntMath::Interpolation(speed, row.speedMin, row.speedMax, row.stopDistanceMin, row.stopDistanceMax);
    return 0;
}

// ---- from one run into another ----

void TransMoveActionData2Module::OnGameStart() {
    // Only the hashes survive this reading; the rows themselves are dropped.
    mDicHash2Action1.clear();
    for (auto& row : ConfigReader::ReadCSV<TransMoveActionData1ConfigItem>("match/TransMoveActionData1")) {
        row.Init();
        mDicHash2Action1.insert(row.hash);
    }
    loopCutins = readRowsBy(&FreeMoveLoopActionCutinPointConfigItem::move_type, "match/FreeMoveLoopActionCutinPoint");
}

FreeMoveSpeedType TransMoveActionData2Module::GetFreeMoveSpeedType(XNumber speed) {
    const FreeMoveConfig& limits = FreeMoveConfig::Singleton();
    // Each limit belongs to the slower class, and the limits must rise from Slow to Normal for
    // every class to be reachable.
    if (speed <= limits.FreeMoveSpeedType_Slow) return FreeMoveSpeedType::Slow;
    if (speed <= limits.FreeMoveSpeedType_Mid) return FreeMoveSpeedType::Mid;
    return speed <= limits.FreeMoveSpeedType_Normal ? FreeMoveSpeedType::Normal : FreeMoveSpeedType::High;
}

XNumber TransMoveActionData2Module::GetClampAngle(XNumber angle, XNumber angle_min, XNumber angle_max) {
    if (angle_min <= angle && angle <= angle_max) return angle;
    // Takes the shorter way round the circle. For angle 170 and the range -170 to -90 the plain
    // differences are 340 and 260, which become 20 and 100, so -170 is chosen. The angles must lie
    // within one turn of each other, or the way would come out negative. On a tie the upper bound
    // wins.
    const auto distance = [angle](XNumber bound) {
        const XNumber way = XIntMath::Abs(angle - bound);
        return way >= 180 ? 360 - way : way;
    };
    return distance(angle_min) < distance(angle_max) ? angle_min : angle_max;
}
