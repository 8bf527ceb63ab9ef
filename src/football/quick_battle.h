#pragma once
#include "math/random.h"

/// For developers, who want to see what follows a match: it ends before it begins. 0: it is played. 1: the user wins,
/// 2: he loses, any other number: nobody wins.
inline int fastEndBattle = 0;

struct QuickScore { int own, other; };
inline QuickScore drawQuickScore(int result, RandomSequence& chance) {
    const bool isDraw = result != 1 && result != 2;
    const int more = chance.Range(isDraw ? 0 : 1, 50), less = isDraw ? more : chance.Range(0, more);
    return result == 2 ? QuickScore{less, more} : QuickScore{more, less};
}
