#pragma once
// Routines: functions that go on over many frames.
//
//     Routine kickOff(Ball& ball) {
//         co_await seconds(0.5);                      // of scaled time
//         co_await until([&] { return ball.isPlaced; });
//         co_await walkToCentre();                    // another routine: runs to its end first
//         co_await endOfFrame();                      // after this frame's picture
//     }
//     RoutineId id = start(kickOff(ball));
//
// `start` runs a routine at once up to its first wait. Its next step never comes in the same frame, except after
// `endOfFrame()`. When a nested routine ends, the outer one goes on in that same step. Exceptions pass outward and are
// logged at the outermost. Arguments taken by reference, and `this`, must outlive the routine: name the owner for that.
// A lambda that is a routine must outlive it too, so hand over what it needs as parameters, not captures. Main thread.
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "core/clock.h"

/// Names a started routine. Never 0 and never used again, so an old one is harmless.
struct RoutineId {
    uint64_t value = 0;
    explicit operator bool() const { return value != 0; }
    bool operator==(const RoutineId&) const = default;
};

/// Who ends a routine by ending himself: any number that is not used again, such as the id of an engine object.
using RoutineOwner = uint64_t;

struct Wait {
    enum class Kind : uint8_t { none, frame, seconds, test, endOfFrame };
    Kind kind = Kind::none;
    double seconds = 0;
    std::function<bool()> test;
};

class Routine {
  public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Handle made) : handle(made) {}
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept { std::swap(handle, other.handle); return *this; }
    ~Routine() { if (handle) handle.destroy(); }       // its locals, and with them the nested routines
    explicit operator bool() const { return handle != nullptr; }

  private:
    friend class RoutineRun;
    Handle handle;
};

/// One started routine with all that it nests: knows the innermost, which is the one to go on.
class RoutineRun {
  public:
    explicit RoutineRun(Routine outermost, bool sync = false);
    RoutineRun(const RoutineRun&) = delete;            // its routines point to it
    /// Goes on to the next wait. An exception that nobody caught comes out here, and ends the routine.
    void step();
    bool done() const { return !innermost; }

    Wait wait;                                         // what the routine waits for between two steps
    const bool ignoresWaits;

  private:
    friend struct Routine::promise_type;
    struct Nested;
    Routine root;
    Routine::Handle innermost;
};

struct RoutineRun::Nested {                            // co_await another routine
    Routine routine;
    bool await_ready() const noexcept { return !routine; }
    void await_suspend(Routine::Handle outer);
    void await_resume() const;
};

struct Routine::promise_type {
    struct Pause {                                     // co_await nextFrame() and the like
        promise_type& promise;
        bool await_ready() const;
        void await_suspend(Handle) const noexcept {}
        void await_resume() const noexcept {}
    };
    struct End {
        bool await_ready() const noexcept { return false; }
        void await_suspend(Handle ended) const noexcept { ended.promise().run->innermost = ended.promise().outer; }
        void await_resume() const noexcept {}
    };

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    End final_suspend() const noexcept { return {}; }
    void return_void() const noexcept {}
    void unhandled_exception() noexcept { error = std::current_exception(); }
    Pause await_transform(Wait wait);
    RoutineRun::Nested await_transform(Routine nested) { return {std::move(nested)}; }

    RoutineRun* run = nullptr;
    Handle outer;                                      // goes on when this one has ended
    std::exception_ptr error;
};

inline Wait nextFrame() { return {Wait::Kind::frame, 0, {}}; }
/// Scaled time: waits on while the game is paused. At least until the next frame.
inline Wait seconds(double length) { return {Wait::Kind::seconds, length, {}}; }
/// Tested once a frame, for the first time in the next one.
inline Wait until(std::function<bool()> test) { return {Wait::Kind::test, 0, std::move(test)}; }
inline Wait endOfFrame() { return {Wait::Kind::endOfFrame, 0, {}}; }

/// The routines of one frame loop.
class Routines {
  public:
    explicit Routines(const Clock& clock) : clock(clock) {}
    Routines(const Routines&) = delete;

    RoutineId start(Routine routine, RoutineOwner owner = 0);
    /// Frees all its locals. Called from inside the routine itself, it acts at the next wait.
    void stop(RoutineId id);
    void stopOwnedBy(RoutineOwner owner);
    void stopAll();
    bool running(RoutineId id) const;

    /// The two moments of a frame: steps those whose wait is over, oldest first.
    void onFrame() { stepAll(false); }
    void onEndOfFrame() { stepAll(true); }

    /// Says in the log where a failing routine belongs, such as the path of its owner's scene object.
    std::function<std::string(RoutineOwner)> describeOwner;

  private:
    struct Running {
        uint64_t id;
        RoutineOwner owner;
        std::unique_ptr<RoutineRun> run;               // empty once it has ended or was stopped
        int waitsSince = 0;                            // the frame in which it came to its wait
        double waitsUntil = 0;
        bool stepping = false, stopped = false;
    };
    void stepAll(bool atEndOfFrame);
    bool isDue(const Running& one, bool atEndOfFrame) const;
    void step(Running& one);
    void stop(Running& one);
    void sweep();
    std::shared_ptr<Running> find(RoutineId id) const; // null when it has ended

    const Clock& clock;
    uint64_t lastId = 0;
    int walks = 0;                                     // while above 0, nobody leaves `all`
    std::vector<std::shared_ptr<Running>> all;         // oldest first
};

/// Those of `frameClock`.
Routines& frameRoutines();

inline RoutineId start(Routine routine, RoutineOwner owner = 0) {
    return frameRoutines().start(std::move(routine), owner);
}
inline void stop(RoutineId id) { frameRoutines().stop(id); }
inline bool running(RoutineId id) { return frameRoutines().running(id); }

/// Runs a routine to its end at once, passing over its waits. An `until` that is still false cannot come true here: it
/// ends the routine with an error. Exceptions reach the caller.
void syncRun(Routine routine);
