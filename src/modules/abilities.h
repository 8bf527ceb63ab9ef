#pragma once
// The tables behind footballers' abilities.
#include "config/tables/energy.h"
#include "config/tables/moves.h"
#include "config/tables/training.h"
#include "core/ordered_map.h"
#include "modules/module.h"

/// What changes abilities for a while.
struct BufferModule : ModuleSingleton<BufferModule> {
    OrderedMap<int, BufferConfigItem> mDict_buffers;
    void OnGameStart() override;
    /// Null for an unknown one.
    const BufferConfigItem* GetBuff(int id) const { return mDict_buffers.find(id); }
};

/// The special moves that footballers may own.
struct SpmoveModule : ModuleSingleton<SpmoveModule> {
    OrderedMap<int, SpmoveConfigConfigItem> mDict_spmove;
    void OnGameStart() override;
    /// Null for an unknown one, which is logged.
    const SpmoveConfigConfigItem* GetConfig(int id) const;
};

/// The speed of a sprint by the speed ability.
struct SprintSpeeds : ModuleSingleton<SprintSpeeds> {
    OrderedMap<int, TestSprintSpeedConfigItem> rows;
    void OnGameStart() override;
};
