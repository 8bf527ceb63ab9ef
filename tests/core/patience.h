#pragma once
// For tests that wait for another thread, a process or an answer over the network.
#include <chrono>
#include <thread>

/// Takes steps until it has happened. A busy machine may need long for that, so rounds are not counted, and only what
/// never happens takes all the `seconds`. Whoever expects that names fewer.
template <class Test, class Step> bool happens(Test test, Step step, double seconds = 60) {
    using Watch = std::chrono::steady_clock;
    for (const auto end = Watch::now() + std::chrono::duration<double>(seconds); !test();) {
        if (Watch::now() > end) return false;
        step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
