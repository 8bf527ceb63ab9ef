#pragma once
// The player's settings and the game's texts, which the lobby's scripts keep, and the numbers that tune a match.
#include "modules/module.h"

/// Reads all of them before the first match, so that none is read while one is played.
struct LocalSettingModule : ModuleSingleton<LocalSettingModule> {
    void OnGameStart() override;
};
