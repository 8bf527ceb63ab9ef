#pragma once
// Running without a touch: the kinds of run, which animation shows which direction of the legs, and where in its stride
// a run can begin.
#include <unordered_set>

#include "config/tables/free_move.h"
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

/// Animations that lead from one run into another.
struct TransMoveActionData2Module : ModuleSingleton<TransMoveActionData2Module> {
    std::unordered_set<int> mDicHash2Action1;          ///< all of them
    OrderedMap<int, FreeMoveLoopActionCutinPointConfigItem> loopCutins;    ///< by `MoveState`

    void OnGameStart() override;
    bool GetConfigByHash(int hash) const { return mDicHash2Action1.contains(hash); }
    const FreeMoveLoopActionCutinPointConfigItem* GetLoopCutinPointConfig(MoveState moveState) const {
        return loopCutins.find(int(moveState));
    }
    static FreeMoveSpeedType GetFreeMoveSpeedType(XNumber speed);
    /// Itself, or the bound that is nearer on the circle.
    static XNumber GetClampAngle(XNumber angle, XNumber angle_min, XNumber angle_max);
};
