#include "game/frames/frame_source.h"

#include "core/clock.h"
#include "football/sync_setting.h"

FrameInfo FrameSyncManager::DequeueFrame() {
    FrameInfo frame = std::move(mFrameDataQueue.front());
    mFrameDataQueue.pop_front();
    if (needAdd2List && recordInfo.frameList.size() < longestRecord) recordInfo.frameList.push_back(frame);
    return frame;
}

void PVEManager::OnUpdate(float deltaTime) {
    if (frameClock.scale == 0) return;
    constexpr int mostWaiting = 5;                     // or input would be too old when its frame runs
    const float interval = SyncSetting::intervalFloat();
    for (timeCounter += deltaTime; timeCounter >= interval; timeCounter -= interval)
        if (FrameCount() < mostWaiting) mFrameDataQueue.emplace_back();
}

FrameInfo PVEManager::DequeueFrame() {
    FrameInfo& frame = mFrameDataQueue.front();
    frame.FrameNum = nextFrameIndex++;
    (recordInfo.matchInfo.mySide == TeamCamp::A ? frame.TeamAInputs : frame.TeamBInputs) = input();
    return FrameSyncManager::DequeueFrame();
}
