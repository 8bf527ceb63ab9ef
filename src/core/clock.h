#pragma once
// The time of the frame loop. Whoever runs the loop (the engine, a server, a test) calls `advance` once at the start of
// each frame; everybody else reads. The match has its own time, counted in logic frames, and never looks here.

struct Clock {
    double now = 0;                                    ///< seconds of scaled time; stands still while paused
    double unscaledNow = 0;
    double scale = 1;                                  ///< 0 while paused
    float delta = 0;                                   ///< scaled length of this frame, at most 1/3 s before scaling
    float unscaledDelta = 0;
    float fixedDelta = 0.02f;                          ///< length of a fixed step
    int frame = 0;                                     ///< number of frames begun

    void advance(double seconds);

    /// Seconds since the program started, read at this moment and not once a frame.
    static double real();
};

/// The clock of the running frame loop.
inline Clock frameClock;
