#include "match/rules/momentum.h"

#include <algorithm>

/// He leaves a state at another momentum than he came into it, so that it does not flicker.
static StableState nextState(StableState state, XNumber a) {
    using enum StableState;
    switch (state) {
        case StableIdle: return a >= 30 ? NoStableForward : a <= -30 ? NoStableBack : StableIdle;
        case StableBack: return a >= -70 ? NoStableBack : StableBack;
        case StableQuickForword: return a <= 100 ? StableNormalForword : StableQuickForword;
        case StableNormalForword:
            return a <= 70 ? NoStableForward : a >= 120 ? StableQuickForword : StableNormalForword;
        case NoStableForward: return a <= 0 ? StableIdle : a >= 100 ? StableNormalForword : NoStableForward;
        case NoStableBack: return a >= 0 ? StableIdle : a <= -100 ? StableBack : NoStableBack;
    }
    return state;
}

void updateMomentum(XNumber& active, StableState& state, XNumber towardsGoal, XNumber add, XNumber sub) {
    const auto rise = [&](XNumber to) { active = std::min(active + add, to); };
    const auto fall = [&](XNumber to) { active = std::max(active - sub, to); };
    if (towardsGoal > 5) rise(120);
    else if (towardsGoal >= 2) state == StableState::StableQuickForword ? fall(100) : rise(100);
    else if (towardsGoal <= -2) fall(-100);
    else state == StableState::StableBack ? rise(0) : fall(0);
    state = nextState(state, active);
}
