#include "presentation/baked_animation.h"

#include <cmath>

#include "core/clock.h"

void LowBAnimation::everyFrame() {
    constexpr float perSecond = 30;
    if (frames.size() < 2) return;
    curIdx = std::fmod(curIdx + perSecond * frameClock.delta, float(frames.size() - 1));
    const size_t first = size_t(curIdx);
    const std::vector<quat>&from = frames[first].PoseList, &to = frames[first + 1].PoseList;
    for (size_t i = 0; i < std::min({bones.size(), from.size(), to.size()}); ++i)
        if (bones[i]) bones[i]->setLocalRotation(lerp(from[i], to[i], curIdx - float(first)));
}
