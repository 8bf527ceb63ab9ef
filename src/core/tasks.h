#pragma once
// What waits for the main thread or for a later frame. All logic, all windows and all scripts run on the main thread,
// the one of the render loop; sockets and uploaders bring their results there through `ThreadHelper`.
#include <functional>

#include "core/routine.h"
#include "core/singleton.h"

using Task = std::function<void()>;

/// Tasks for the main thread.
struct ThreadHelper {
    /// From any thread.
    static void addTask(Task task);
    /// Runs the tasks that are queued now; those that come meanwhile wait for the next call. One that throws is logged.
    /// The render loop calls this twice a frame, so that a task's own task still runs in the same frame.
    static void onUpdate();
};

/// Starts routines through whatever the root object has set, and nothing before that.
class XCoroutineManager : public SingletonTemplate<XCoroutineManager> {
  public:
    using StartCoroutineHandler = std::function<RoutineId(Routine)>;
    using StopCoroutineHandler = std::function<void(RoutineId)>;

    void setHandlers(StartCoroutineHandler startEvent, StopCoroutineHandler stopEvent) {
        mStartCoroutineEvent = std::move(startEvent);
        mStopCoroutineEvent = std::move(stopEvent);
    }
    /// An empty id when there is no handler.
    RoutineId startCoroutine(Routine routine) {
        return mStartCoroutineEvent ? mStartCoroutineEvent(std::move(routine)) : RoutineId();
    }
    void stopCoroutine(RoutineId handle) { if (mStopCoroutineEvent) mStopCoroutineEvent(handle); }

    /// Calls `act` in the next frame.
    static Routine go(Task act) {
        co_await nextFrame();
        if (act) act();
    }
    RoutineId begin(Task act) { return startCoroutine(go(std::move(act))); }

  private:
    StartCoroutineHandler mStartCoroutineEvent;
    StopCoroutineHandler mStopCoroutineEvent;
};

/// Work that is written as an object with steps instead of a routine: one step a frame until it says false.
class CoroutineObject {
  public:
    virtual ~CoroutineObject() = default;
    virtual bool step() { return false; }
    virtual void Reset() {}
};

/// The object as a routine. It must live as long.
inline Routine stepByStep(CoroutineObject& object) {
    while (object.step()) co_await nextFrame();
}
