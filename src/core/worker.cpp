/*
 * Two queues link the main thread and a worker: run takes actions from one on its own thread,
 * onSyncUpdate takes them from the other wherever the task from beginLoop is called. endLoop asks
 * the thread to stop before it clears the queues, and beginLoop can start a new one after that.
 */
#include "core/worker.h"

#include <chrono>
#include <condition_variable>

Task XAsyncHelper::beginLoop() {
    if (mThread.joinable()) return {};
    mThread = std::jthread([this](std::stop_token stop) { run(std::move(stop)); });
    return [this] { onSyncUpdate(); };
}

void XAsyncHelper::endLoop() {
    if (!mThread.joinable()) return;
    mThread.request_stop();
    // Joining itself would be a deadlock.
    if (mThread.get_id() == std::this_thread::get_id()) mThread.detach();      // an action ends its own worker
    else mThread.join();
    mAsyncHandlers.clear();
    mSyncHandlers.clear();
}

void XAsyncHelper::run(std::stop_token stop) {
    std::mutex lock;
    std::condition_variable_any wakeUp;                // only for the end: actions wait for their turn
    std::unique_lock hold(lock);
    const auto isOver = [&] { return stop.stop_requested(); };
    while (!wakeUp.wait_for(hold, stop, std::chrono::milliseconds(16), isOver)) onAsyncUpdate();
}

void XAsyncHelper::onAsyncUpdate() {
    Task action;
    if (mAsyncHandlers.tryDequeue(action) && action) runGuarded("action on the worker", action);
}

void XAsyncHelper::onSyncUpdate() {
    Task action;
    if (mSyncHandlers.tryDequeue(action) && action) action();
}

XAsyncHelper& XAsyncUtils::AsyncHelper() {
    // The exchange lets only the first caller start the worker, even when several threads arrive
    // at once.
    if (!isStarted.exchange(true)) startWorker();
    return XAsyncHelper::Singleton();
}
