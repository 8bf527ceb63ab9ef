#include "app/frames/frame_pacing.h"

#include <cmath>

#include "config/settings/switches.h"
#include "football/sync_setting.h"
#include "platform/profilers.h"

void FramePacing::begin(float longestPicture, int most) {
    maxDeltaTime = longestPicture;
    mostFrames = most;
    deltaTimeRender = 0;
    isFastForwarding.setProperty(false);
    ProfilerFPS::enable = PerformanceTestConfig::Singleton().FpsUpload;
}

void FramePacing::end() { ProfilerFPS::upload(PerformanceTestConfig::Singleton().FixdRandomSeed); }

float FramePacing::lerp() const { return deltaTimeRender / SyncSetting::intervalFloat(); }

float FramePacing::run(int waiting, float deltaTime, const std::function<void()>& runFrame) {
    constexpr int fewEnough = 4;
    const float interval = SyncSetting::intervalFloat();
    int due = 0;
    if (isFastForwarding.getProperty()) {
        if (waiting <= fewEnough) {
            isFastForwarding.setProperty(false);
            deltaTimeRender = 0;
        }
        due = waiting;
    } else if (waiting > tooManyFrames) {
        isFastForwarding.setProperty(true);
        due = 1;
    } else {
        if (waiting > 0) deltaTime *= std::lerp(1.0f, 1.2f, std::min(float(waiting - 1) / 6, 1.0f));
        deltaTime = std::min(deltaTime, float(mostFrames) * interval);         // or curtains would run ahead of the match
        deltaTimeRender += deltaTime;
        due = std::min({waiting, int(deltaTimeRender / interval), mostFrames});
        if (due > 0) deltaTimeRender = std::fmod(deltaTimeRender, interval);
    }
    for (int i = 0; i < due; ++i) {
        ProfilerFPS::counter_begin();
        runFrame();
        ProfilerFPS::counter_end();
    }
    deltaTimeRender = std::clamp(deltaTimeRender, 0.0f, interval);
    return deltaTime;
}
