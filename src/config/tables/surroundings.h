#pragma once
// What is seen, heard and said around a match.
#include "config/tables/columns.h"

/// Pictures (`type` 0) and videos (1).
struct advertising_boardConfigItem {
    COLUMNS(advertising_boardConfigItem, (std::string, name, name_na), (int, type, numPerCycle, limitNum))
    /// Some editions show other boards.
    const std::string& getName(std::string_view gameId) const { return gameId == "kp27xe" ? name_na : name; }
};

/// `maxVolumeSpeed` is the change of speed at which it is loudest; 0: always. `newbie`: also in the tutorial.
TABLE_ROW(SoundEffectConfigItem, (int, id), (std::string, name), (XNumber, maxVolumeSpeed), (bool, newbie));

TABLE_ROW(emojiConfigItem, (std::string, Name, Key), (int, Frames), (XNumber, X, Y, Size, Scale));

/// What the commentator says of an event. `audiolist` holds ways to say it, "prefix;name;suffix|...", each part
/// numbers of clips; a suffix "6:30:10:1" adds weight, pause and whether it is said only once.
struct NarratorEventConfigItem {
    COLUMNS(NarratorEventConfigItem, (int, type, priority), (XNumber, delay, cdTime), (std::string, audiolist, comment))

    struct AudioUnit {
        IntList prefixAudios, playerAudios, suffixAudios;
        int weight = 0, cd = 0;
        bool onlyOne = false;
    };
    std::vector<AudioUnit> units;
    void InitAudios();                                 ///< throws std::invalid_argument for what is no number
    void Init() { InitAudios(); }
    std::string ToString() const;
};
