#pragma once
#include "config/setting.h"

/// How far a script of the lobby may go wrong before it gets an error.
struct ScriptConfig : XBaseLocalSetting<ScriptConfig> {
    int mostMemory = 512;                              ///< MB that all of them may hold
    int mostSeconds = 5;                               ///< of work in one call
    FIELDS(ScriptConfig, mostMemory, mostSeconds)
};
