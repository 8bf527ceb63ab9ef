#pragma once
// How the officials of a match look. Both match modes draw alike.
#include <vector>

#include "math/random.h"

/// DRAWS. Each takes another look, while there are some.
inline int drawLook(std::vector<int>& looks) {
    if (looks.empty()) return 1;
    const int chosen = looks.size() == 1 ? 0 : XRandom::Range(0, int(looks.size()));
    const int look = looks[size_t(chosen)];
    looks.erase(looks.begin() + chosen);
    return look == 0 ? 1 : look;
}
