#pragma once
// The length of a logic frame, and the round times that rules are written with. They are counts of 1/1024 s, cut off
// like everywhere: 50 ms are 51/1024, or 0.0498 s. Every device must use exactly these.
#include "math/number.h"

struct SyncSetting {
    static constexpr int defaultMs = 50;
    static inline XNumber interval = XNumber::create(0, defaultMs);          ///< seconds
    static inline XNumber logic_fps = XNumber::one / interval;
    static inline XNumber scale = interval * 30;                             ///< pictures of 1/30 s in a logic frame
    static constexpr int msTrain = 33;

    /// For pictures and windows; the match counts in `interval`.
    static float intervalFloat() { return float(interval); }
    /// Never while a match runs. Refuses what is shorter than a millisecond.
    static void set(int ms);

    static constexpr XNumber ms010{0, 10}, ms016{0, 16}, ms033{0, 33}, ms050{0, 50}, ms060{0, 60}, ms066{0, 66},
        ms100{0, 100}, ms133{0, 133}, ms166{0, 166}, ms200{0, 200}, ms233{0, 233}, ms266{0, 266}, ms300{0, 300},
        ms333{0, 333}, ms366{0, 366}, ms400{0, 400}, ms433{0, 433}, ms466{0, 466}, ms500{0, 500}, ms533{0, 533},
        ms666{0, 666}, ms833{0, 833}, ms966{0, 966}, ms2333{2, 333}, ms3333{3, 333};
};
