#pragma once
// How replays are cut: which stretch of the last seconds a lens shows, how fast, and from where.
#include <vector>

#include "config/settings/presentation.h"
#include "config/tables/camera.h"
#include "core/ordered_map.h"
#include "football/match_state.h"
#include "modules/module.h"

struct ReplayDataModule : ModuleSingleton<ReplayDataModule> {
    using Lenses = std::vector<const ReplayLensConfigItem*>;

    /// By `replayType` and `area`, in the order of the table.
    OrderedMap<int, std::vector<ReplayLensConfigItem>> mDictReplay;
    OrderedMap<int, CameraReplay> mDictCamera;         ///< by `id`

    void OnGameStart() override;
    /// The quarter of the pitch, from 1.
    static int GetArea(XVector3 place) { return (place.x > 0 ? 3 : 1) + (place.z < 0); }
    static int GetKey_Replay(int replayType, int area) { return replayType * 100 + area * 10; }
    /// The lenses to show one after the other, out of several groups; none when the table knows no such replay.
    /// DRAWS: also for every list that stands before the one that is looked for.
    Lenses GetConfigList(ReplayType replayType, int area) const;
    /// One of those that exist; null without any. DRAWS, whatever there is.
    const CameraReplay* GetRandomCameraByList(const IntList& camerasId) const;
    const CameraReplay* GetRandomCameraByList(const IntList& camerasId, int index) const;
};
