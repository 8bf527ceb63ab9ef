#pragma once
// Running without a touch: the kinds of run, which animation shows which direction of the legs, and where in its stride
// a run can begin.
#include <unordered_set>

#include "config/tables/free_move.h"
#include "config/tables/stop_ball.h"
#include "core/ordered_map.h"
#include "modules/module.h"

struct GameMatch;

struct FreeMoveTypeMoudle : ModuleSingleton<FreeMoveTypeMoudle> {
    OrderedMap<int, FreeMovesDataConfigItem> mConfig;  ///< by `MoveType`
    OrderedMap<int, FreeMovesCategoryConfigItem> mCategoryMap;     ///< by `FreeMoveCategory`
    OrderedMap<int, MoveState> mLoopAction;            ///< by the hash of the loop
    std::vector<FreeMoveIdleActionDataConfigItem> list_ldles, list_warmUpActions;
    std::vector<EntryActionDataConfigItem> list_entryActions;

    void OnGameStart() override;
    /// Null for an unknown one, which is logged.
    const FreeMovesCategoryConfigItem* getCategory(int categoryId) const;
    /// How somebody of that category runs: null where the tables don't say.
    const FreeMovesDataConfigItem* GetConfigByCategory(FreeMoveCategory category, FreeMoveCategoryTransType turns,
                                                       FreeMoveCategorySpeedType speed) const;

    // DRAW. Somebody who stands moves a little now and then: the first movement that nobody has shown lately. What they
    // choose is written down in the match.
    int GetIdleHash(GameMatch& match, int curHash) const;          ///< or the movement that he shows already
    int GetWarmUpHash(GameMatch& match) const;         ///< or plain standing
    int GetEntryBodyHash(GameMatch& match) const;      ///< a gesture while he walks on; 0 for none

    /// Null for a kind of run without a row.
    const FreeMovesDataConfigItem* GetConfigByMoveType(MoveType type) const { return mConfig.find(int(type)); }
    /// The row of a slower run, or the same one.
    const FreeMovesDataConfigItem* GetNextConfigByMoveType(MoveType type, ChangeMoveType change) const;
    bool IsExistConfig(int hash) const { return mLoopAction.contains(hash); }
    /// `Idle` for what is no such loop.
    MoveState GetMoveStateByHash(int hash) const {
        const MoveState* const state = mLoopAction.find(hash);
        return state ? *state : MoveState::Idle;
    }
    bool IsMoveStateByHash(int hash, MoveState moveState) const { return GetMoveStateByHash(hash) == moveState; }
};

struct FreeMovesStopDisMoudle : ModuleSingleton<FreeMovesStopDisMoudle> {
    std::vector<FreeMovesStopDisConfigItem> list;

    void OnGameStart() override;
    /// Metres that he still goes until he stands, or until he runs slower; 0 where the table says nothing.
    XNumber GetStopDistance(bool isStop, MoveState moveState, XNumber speed) const;
};

/// Animations that lead from one run into another, that stop a runner, and that let him step to all sides.
struct TransMoveActionData2Module : ModuleSingleton<TransMoveActionData2Module> {
    using Transition = TransMoveActionData1ConfigItem;

    OrderedMap<int, Transition> mDicAction1;           ///< by `id`
    std::unordered_set<int> mDicHash2Action1;          ///< their hashes
    OrderedMap<int, std::vector<IntList>> mDicAction2; ///< which of them serve: see `GetTransMoveCandidates`
    std::vector<StopActionConfigItem> mListStopAction;
    OrderedMap<int, StopActionDataConfigItem> mDictStopAction;     ///< by `id`
    std::vector<multiActionConfigItem> mListMultiAction;
    OrderedMap<int, FreeMoveLoopActionCutinPointConfigItem> loopCutins;    ///< by `MoveState`
    OrderedMap<ActionLowBody, int> dict_lowBodyActions;

    void OnGameStart() override;
    /// For a turn by `angle` degrees; null where the tables have none.
    const IntList* GetTransMoveCandidates(MoveState start, MoveState end, FreeMoveSpeedType startSpeed,
                                          FreeMoveSpeedType endSpeed, XNumber angle) const;
    const Transition* GetConfigById(int id) const { return mDicAction1.find(id); }
    bool GetConfigByHash(int hash) const { return mDicHash2Action1.contains(hash); }
    /// The first that serves a runner who looks `angle_face` degrees beside his way. Without `isUseAngle` he only slows
    /// down.
    const StopActionConfigItem* GetStopActionByConfig(int type, MoveState now, MoveState need, XNumber angle,
                                                      XNumber angle_face, bool isUseAngle) const;
    /// Steps in a direction. The running ones go on for 10 degrees beyond their range.
    struct MultiActionStruct { int hash = 0; XNumber angle_min, angle_max, angle; };
    MultiActionStruct GetMultiMove(int type, XNumber angle, int curHash) const;
    const FreeMoveLoopActionCutinPointConfigItem* GetLoopCutinPointConfig(MoveState moveState) const {
        const auto* const own = loopCutins.find(int(moveState));
        return own ? own : loopCutins.find(int(MoveState::ForwardMove));
    }
    int GetLowBodyAction(
        ActionLowBody type) const;  ///< of a crouching defender; 0 and a word about it for a missing one

    static FreeMoveSpeedType GetFreeMoveSpeedType(XNumber speed);
    static int GetAngleIndex(XNumber angle);           ///< the eighth of a circle, from 1 (straight on) to 9
    /// Itself, or the bound that is nearer on the circle.
    static XNumber GetClampAngle(XNumber angle, XNumber angle_min, XNumber angle_max);
};

/// The part of a transition or stop that fits the stride of a run: 0 for one who stands.
template <class Row> XNumber GetNormalizedTimeByMoveState(const Row& row, MoveState state) {
    switch (state) {
        using enum MoveState;
        case ForwardMove: return row.time_forward;
        case LeftHoverMove: return row.time_leftHover;
        case RightHoverMove: return row.time_rightHover;
        case BackMove: return row.time_back;
        case CrossLeft: return row.time_leftCross;
        case CrossRight: return row.time_rightCross;
        case CrossBackLeft: return row.time_leftCrossBack;
        case CrossBackRight: return row.time_rightCrossBack;
        default: return 0;
    }
}
