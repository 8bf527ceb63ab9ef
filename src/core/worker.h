#pragma once
// A worker thread for what is too long for a frame. Main thread and worker hand each other their actions.
#include <atomic>
#include <functional>
#include <memory>
#include <thread>

#include "core/block_queue.h"
#include "core/property.h"
#include "core/singleton.h"
#include "core/tasks.h"

/// A worker thread with a queue of its own, and a queue of what it wants done on the main thread. It takes one action
/// every 16 ms, so that it never competes with the frame.
class XAsyncHelper : public SingletonTemplate<XAsyncHelper> {
  public:
    XAsyncHelper() = default;
    ~XAsyncHelper() { endLoop(); }

    /// Starts the worker and gives back what the main thread must call once a frame; nothing if it runs already.
    Task beginLoop();
    /// Stops the worker, after the action that it is in, and empties both queues.
    void endLoop();

    /// From any thread. What is queued before the worker starts waits for it.
    void runAsync(Task callback) { mAsyncHandlers.enqueue(std::move(callback)); }
    void runSync(Task callback) { mSyncHandlers.enqueue(std::move(callback)); }

    /// One action each, if there is one. On the worker a failure is logged; on the main thread it reaches the caller.
    void onAsyncUpdate();
    void onSyncUpdate();

  private:
    void run(std::stop_token stop);

    std::jthread mThread;
    BlockQueue<Task> mAsyncHandlers, mSyncHandlers;
};

/// The worker as everybody uses it.
struct XAsyncUtils {
    /// Called at the first use, on the main thread. Whoever runs the frame loop starts the worker here, calls its pump
    /// every frame, and resets `isStarted` when he stops doing so.
    static inline std::function<void()> startWorker = [] {};
    static inline std::atomic<bool> isStarted = false;
    static XAsyncHelper& AsyncHelper();

    static void runAsync(Task callback) { AsyncHelper().runAsync(std::move(callback)); }
    static void runSync(Task callback) { AsyncHelper().runSync(std::move(callback)); }

    /// Works out a value on the worker and publishes it in a property, which `onDefault` makes and the caller gets at
    /// once. Listeners are views, so the property is always set on the main thread.
    template <class T> using Result = std::shared_ptr<XProperty<T>>;
    template <class T>
    static Result<T> runSync(std::function<T()> onHandle, const std::function<Result<T>()>& onDefault) {
        const Result<T> mProperty = onDefault();
        runAsync([mProperty, onHandle = std::move(onHandle)] {
            runSync([mProperty, result = onHandle()] { mProperty->setProperty(result); });
        });
        return mProperty;
    }
    template <class T>
    static Result<T> runAsync(std::function<T()> onHandle, const std::function<Result<T>()>& onDefault) {
        return runSync<T>(std::move(onHandle), onDefault);
    }
};
