#pragma once
// Gestures on the screen, each of which asks for a trick with the ball.
#include "config/tables/moves.h"
#include "math/random.h"
#include "modules/module.h"

struct GestureDataModule : ModuleSingleton<GestureDataModule> {
    std::vector<GestureConfigItem> mGestureCfgs;

    void OnGameStart() override;
    /// DRAWS. The trick of any of them; 0 where the table has none.
    int GetRandomGestureCode() const {
        return mGestureCfgs.empty() ? 0 : int(mGestureCfgs[size_t(XRandom::Range(0, int(mGestureCfgs.size())))].code_logic);
    }
};
