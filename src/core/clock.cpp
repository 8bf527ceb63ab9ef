#include "core/clock.h"

#include <algorithm>
#include <chrono>

namespace {
const auto programStart = std::chrono::steady_clock::now();
}

void Clock::advance(double seconds) {
    constexpr double longestFrame = 1.0 / 3;           // after a hitch the game goes on slower instead of jumping
    seconds = std::max(seconds, 0.0);
    const double scaled = std::min(seconds, longestFrame) * scale;
    now += scaled;
    unscaledNow += seconds;
    delta = static_cast<float>(scaled);
    unscaledDelta = static_cast<float>(seconds);
    ++frame;
}

double Clock::real() { return std::chrono::duration<double>(std::chrono::steady_clock::now() - programStart).count(); }
