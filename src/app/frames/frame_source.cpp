#include "app/frames/frame_source.h"

#include <algorithm>
#include <utility>

#include "core/clock.h"
#include "football/sync_setting.h"
#include "net/transport/udp_logger.h"

FrameInfo FrameSyncManager::DequeueFrame() {
    FrameInfo frame = std::move(mFrameDataQueue.front());
    mFrameDataQueue.pop_front();
    if (needAdd2List && recordInfo.frameList.size() < RecordInfo::longest) recordInfo.frameList.push_back(frame);
    return frame;
}

void FrameSyncManager::countTime(float deltaTime, const std::function<void()>& newFrame) {
    if (frameClock.scale == 0) return;                 // the game is paused
    const float interval = SyncSetting::intervalFloat();
    for (timeCounter += deltaTime; timeCounter >= interval; timeCounter -= interval) newFrame();
}

std::optional<XVector3> FrameSyncManager::GetClick(int frame) const {
    const auto& clicks = recordInfo.clickList;
    const auto found = std::ranges::lower_bound(clicks, frame, {}, [](XVector3 click) { return int(click.x); });
    if (found == clicks.end() || int(found->x) != frame) return {};
    return *found;
}

void PVEManager::OnUpdate(float deltaTime) {
    constexpr int mostWaiting = 5;                     // or input would be too old when its frame runs
    countTime(deltaTime, [this] { if (FrameCount() < mostWaiting) mFrameDataQueue.emplace_back(); });
}

FrameInfo PVEManager::DequeueFrame() {
    FrameInfo& frame = mFrameDataQueue.front();
    frame.FrameNum = nextFrameIndex++;
    (recordInfo.matchInfo.mySide == TeamCamp::A ? frame.TeamAInputs : frame.TeamBInputs) = input();
    return FrameSyncManager::DequeueFrame();
}

void PVPManager::OnPlayFrameData(const FrameInfo& frame) {
    ++nextFrameIndex;
    mFrameDataQueue.push_back(frame);
}

FrameInfo PVPManager::DequeueFrame() {
    FrameInfo frame = FrameSyncManager::DequeueFrame();
    UDPLogger::toLogic(frame.FrameNum);
    ++ranNow;
    return frame;
}

/// A word is sent when it is another one: the server repeats the last. The room sees to it that none is lost with its link.
void PVPManager::OnUpdate(float deltaTime) {
    UDPLogger::add(nextFrameIndex, std::exchange(ranNow, 0), FrameCount());
    if (!room.isOver()) {
        const FrameInput now = room.input();
        const bool isOther = now.Operation != std::exchange(lastSendInput, now.Operation);
        if (now.Command || isOther) room.send(now);
        return;
    }
    needAdd2List = false;
    countTime(deltaTime, [this] {
        FrameInfo& frame = mFrameDataQueue.emplace_back();
        frame.FrameNum = nextFrameIndex++;
        const uint32_t skip = room.onlySkip();
        if (!skip || room.own == TeamCamp::A) frame.TeamAInputs.emplace().Operation = skip;
        if (!skip || room.own == TeamCamp::B) frame.TeamBInputs.emplace().Operation = skip;
    });
}

void ReplayManager::OnUpdate(float deltaTime) {
    countTime(deltaTime, [this] {
        const auto& frames = recordInfo.frameList;
        if (size_t(nextFrameIndex) < frames.size()) {
            mFrameDataQueue.push_back(frames[size_t(nextFrameIndex++)]);
            return;
        }
        if (onEnd) std::exchange(onEnd, nullptr)();
        mFrameDataQueue.emplace_back().FrameNum = nextFrameIndex++;
    });
}
