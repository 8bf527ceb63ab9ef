#pragma once
// Running without a touch: which animation is which kind of run.
#include "core/ordered_map.h"
#include "football/moves.h"
#include "modules/module.h"

struct FreeMoveTypeMoudle : ModuleSingleton<FreeMoveTypeMoudle> {
    OrderedMap<int, MoveState> mLoopAction;            ///< by the hash of the loop

    void OnGameStart() override;
    bool IsExistConfig(int hash) const { return mLoopAction.contains(hash); }
    /// `Idle` for what is no such loop.
    MoveState GetMoveStateByHash(int hash) const {
        const MoveState* const state = mLoopAction.find(hash);
        return state ? *state : MoveState::Idle;
    }
    bool IsMoveStateByHash(int hash, MoveState moveState) const { return GetMoveStateByHash(hash) == moveState; }
};
