#pragma once
#include <deque>
#include <mutex>
#include <stdexcept>
#include <utility>

/// First in, first out, from any thread to any other. Each operation holds the lock for itself alone.
template <class T> class BlockQueue {
  public:
    BlockQueue() = default;
    explicit BlockQueue(int /*capacity*/) {}           // it grows by itself

    void enqueue(T item) {
        std::lock_guard hold(lock);
        queue.push_back(std::move(item));
    }
    /// The queue must not be empty: a single consumer reads `Count` first.
    T dequeue() {
        std::lock_guard hold(lock);
        if (queue.empty()) throw std::out_of_range("the queue is empty");
        T item = std::move(queue.front());
        queue.pop_front();
        return item;
    }
    /// For several consumers: false when there is nothing.
    bool tryDequeue(T& item) {
        std::lock_guard hold(lock);
        if (queue.empty()) return false;
        item = std::move(queue.front());
        queue.pop_front();
        return true;
    }
    int Count() const {
        std::lock_guard hold(lock);
        return static_cast<int>(queue.size());
    }
    void clear() {
        std::deque<T> old;                             // dies after the lock
        std::lock_guard hold(lock);
        old.swap(queue);
    }

  private:
    mutable std::mutex lock;
    std::deque<T> queue;
};
