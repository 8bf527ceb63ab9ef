#pragma once
#include "modules/module.h"

/// Reads all numbers that tune a match before the first one, so that none is read while it is played.
struct LocalSettingModule : ModuleSingleton<LocalSettingModule> {
    void OnGameStart() override;
};
