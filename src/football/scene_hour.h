#pragma once
#include <cstdint>

/// The hour for which a pitch is dressed, by day or by night.
struct SceneHour {
    int64_t timestamp = 0;                             ///< seconds since 1970
    int timezone = 0;                                  ///< hours
    static SceneHour now();                            ///< where the player is
};
