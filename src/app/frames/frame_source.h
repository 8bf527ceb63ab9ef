#pragma once
// Where a match gets its logic frames from, one after the other, and the record of those that ran.
#include <deque>
#include <functional>
#include <optional>

#include "football/record_info.h"

class FrameSyncManager {
  public:
    explicit FrameSyncManager(RecordInfo& record) : recordInfo(record) {}
    virtual ~FrameSyncManager() = default;

    /// Frames that wait to be run.
    int FrameCount() const { return int(mFrameDataQueue.size()); }
    /// The oldest of them, which then stands in the record. There must be one.
    virtual FrameInfo DequeueFrame();
    /// Once for each picture, with the seconds since the last one.
    virtual void OnUpdate(float /*deltaTime*/) {}
    virtual void Finish() {}                           ///< the match is left
    void endRecord() { needAdd2List = false; }         ///< it is decided: what follows is only looked at
    void clearAll() { mFrameDataQueue.clear(); }
    /// Where the user touched the ground in that frame, with the frame as x. Only the practice of running asks.
    std::optional<XVector3> GetClick(int frame) const;

  protected:
    void countTime(float deltaTime, const std::function<void()>& newFrame);   ///< one for each interval that has gone by

    RecordInfo& recordInfo;
    std::deque<FrameInfo> mFrameDataQueue;
    float timeCounter = 0;                             // seconds that are not frames yet
    bool needAdd2List = true;                          // frames are recorded
};

/// Against the computer, and practices: frames come as time goes by.
class PVEManager final : public FrameSyncManager {
  public:
    /// `input` is asked when a frame is about to run, not when its time came.
    PVEManager(RecordInfo& record, std::function<FrameInput()> input)
        : FrameSyncManager(record), input(std::move(input)) {}
    FrameInfo DequeueFrame() override;
    void OnUpdate(float deltaTime) override;

  private:
    std::function<FrameInput()> input;
    int nextFrameIndex = 0;
};

/// Against another player: a server joins the inputs of both, and sends the same frames to both devices.
class PVPManager final : public FrameSyncManager {
  public:
    /// The room, as this source sees it.
    struct Room {
        std::function<FrameInput()> input;             ///< what the user wants now; a command only once
        std::function<void(const FrameInput&)> send;
        std::function<bool()> isOver;                  ///< no more frames come: the match plays its end by itself
        std::function<uint32_t()> onlySkip;            ///< his wish to cut that short
        TeamCamp own = TeamCamp::A;
    };
    PVPManager(RecordInfo& record, Room room) : FrameSyncManager(record), room(std::move(room)) {}
    void OnPlayFrameData(const FrameInfo& frame);      ///< in their order
    FrameInfo DequeueFrame() override;
    void OnUpdate(float deltaTime) override;

  private:
    Room room;
    uint32_t lastSendInput = 0;
    int ranNow = 0;                                    // since the last picture
    int nextFrameIndex = 0;
};

/// A recorded match, as time goes by. After its last frame it says so, and goes on with empty ones.
class ReplayManager final : public FrameSyncManager {
  public:
    ReplayManager(RecordInfo& record, std::function<void()> onEnd) : FrameSyncManager(record), onEnd(std::move(onEnd)) {
        needAdd2List = false;
    }
    void OnUpdate(float deltaTime) override;

  private:
    std::function<void()> onEnd;
    int nextFrameIndex = 0;
};
