#pragma once
// The motion set: read while the game starts, spread over frames, and shared by everybody on the pitch.
#include "animation/avatar.h"
#include "core/owned.h"
#include "modules/module.h"

struct QAVMotionModule : ModuleSingleton<QAVMotionModule> {
    std::unique_ptr<const QAVAnimator> controller;     ///< null until the set has been read
    LoadingCoroutine loadCoroutine;                    ///< done when it has
    bool hasFailed = false;                            ///< it is missing or damaged: then it never gets done

    void OnGameStart() override;
    bool isLoading() const { return !loadCoroutine.IsDone && !hasFailed; }
    /// Waits for the set, and throws when it cannot be read.
    Routine loaded() const;
    /// A new body. Only once the set is there; see `QAVAvatar` for the clock.
    Owned<QAVAvatar> loadAvatar(int id, const XNumber& matchTime) const;

    /// How an animation begins: what tells how long it takes to get there from another pose.
    struct FitData { XVector3 lFoot, rFoot; XNumber hipY, speed; };
    std::optional<FitData> GetFitData(int hash) const; ///< nothing for an unknown one, which is logged

  private:
    Routine load();
};
