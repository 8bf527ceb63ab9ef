#pragma once
// Developers' tools that measure time and memory while the game runs. None changes the game.
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "core/format.h"

int64_t memoryInUse();                                 ///< bytes of the device's memory that the program holds

/// Says in the log which steps of loading take memory. Off unless switched on: each measurement takes its time.
struct ProfilerTimer {
    static inline bool enable = false;
    static void begin();
    /// A line when the program or the scripts have grown by 128 KiB since the last mark; then marks anew.
    static void end(std::string_view tag);
    static void endLua(std::string_view tag) { end(tag); }
    static void log();                                 ///< what is in use now
    static std::string size2string(int64_t size);      ///< "1.5MB", "-2KB", "1024B"

    static inline std::function<int()> scriptMemory = [] { return 0; };        ///< bytes, after throwing away what can go
};

/// Steps and how long they took. Those that are slower than a picture of 1/30 s also come into a second log, each behind the
/// step before it. Off unless switched on.
struct TimeRecorder {
    static inline bool enable = false;
    static void log(std::string_view msg);
    template <class... Values> static void log(std::string_view msg, const Values&... args) { if (enable) log(formatText(msg, args...)); }
    static void writeFile();                           ///< both logs, below "Logs/"
};

/// How long each logic frame of a battle took, for a developer's collector.
struct ProfilerFPS {
    struct Data { int frame = 0, logicCost = 0, logicInterval = 0; };          ///< milliseconds
    static inline bool enable = false;
    static void counter_begin();
    static void counter_end();
    /// Sends all records since the program started. What comes of it does not matter to the caller.
    static void upload(int seed);
    static inline std::function<void(const std::string& text)> post;           ///< without it they go into a file below "Logs/"
};

/// Marks the sections of the logic frame. Nobody listens.
struct XProfiler {
    static void update() {}
    static void begin() {}
    template <class Tag> static void end(const Tag&) {}
    static void over() {}
};

/// What one section has cost so far, in seconds.
struct XProfilerCellData {
    int TotalCount = 0;
    float MinCostTime = 0, MaxCostTime = 0, TotalCostTime = 0, AvgCostTime = 0;
    int FrameMaxCount = 0;                             ///< the most in one frame
    float FrameMaxTime = 0;
    int mFrameCount = 0;                               ///< in this frame
    float mFrameTime = 0;

    void add(float costTime);
    void update();                                     ///< the frame has ended
    std::string ToString() const;                      ///< in milliseconds
    std::string ToCSVString() const;
};
