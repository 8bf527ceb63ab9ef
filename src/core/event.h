#pragma once
// Events and the connections that listeners hold.
//
//     Event<int> goalScored;
//     Connection scoreboard = goalScored.add([&](int team) { show(team); });     // ends when `scoreboard` dies
//     goalScored(1);
//
// Listeners come and go at any time, also while they are being called: a call walks the list as it was when the call
// began, and passes over those whose connection has ended meanwhile. An event may die during its own call. Main thread.
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "core/log.h"

struct Listener {
    bool ended = false;                                // its connection is gone: never call it again
    virtual ~Listener() = default;
};

/// The listeners in the order in which they came. The list itself is never changed, only replaced, so that whoever
/// walks it needs no copy. It lives apart from its event, which may die while it is being walked.
struct ListenerList {
    using List = std::vector<std::shared_ptr<Listener>>;
    std::shared_ptr<const List> now;                   // null when empty

    void add(std::shared_ptr<Listener> listener);
    void remove(const Listener* listener);
    void endAll();
    bool has(const Listener* listener) const;
};

/// Listening lasts as long as this object. Empty ones are harmless.
class [[nodiscard]] Connection {
  public:
    Connection() = default;
    Connection(const std::shared_ptr<ListenerList>& list, const std::shared_ptr<Listener>& listener)
        : list(list), listener(listener) {}
    Connection(Connection&& other) noexcept = default;
    Connection& operator=(Connection&& other) noexcept {
        if (this != &other) {
            disconnect();
            list = std::move(other.list);
            listener = std::move(other.listener);
        }
        return *this;
    }
    ~Connection() { disconnect(); }

    void disconnect();
    bool connected() const;

  private:
    std::weak_ptr<ListenerList> list;
    std::weak_ptr<Listener> listener;
};

template <class... Args> class Event {
  public:
    using Callback = std::function<void(Args...)>;

    Event() = default;
    Event(Event&&) = default;
    Event& operator=(Event&&) = default;

    Connection add(Callback callback) {
        if (!callback) return {};
        auto listener = std::make_shared<Called>(std::move(callback));
        if (!listeners) listeners = std::make_shared<ListenerList>();
        listeners->add(listener);
        return Connection(listeners, listener);
    }
    /// Replaces all listeners by this one, which stays as long as the event, or until the next `set` or `clear`.
    void set(Callback callback) {
        clear();
        if (!callback) return;
        if (!listeners) listeners = std::make_shared<ListenerList>();
        listeners->add(std::make_shared<Called>(std::move(callback)));
    }
    void clear() { if (listeners) listeners->endAll(); }
    bool empty() const { return !listeners || !listeners->now; }

    /// Calls the listeners in the order in which they came. One that throws is logged; the others are still called.
    void operator()(const std::type_identity_t<Args>&... args) const {
        if (empty()) return;
        const auto walked = listeners->now;            // from here on `this` may be gone
        for (const auto& listener : *walked) {
            if (listener->ended) continue;
            runGuarded("event listener", [&] { static_cast<Called&>(*listener).callback(args...); });
        }
    }

  private:
    struct Called : Listener {
        explicit Called(Callback given) : callback(std::move(given)) {}
        Callback callback;
    };
    std::shared_ptr<ListenerList> listeners;           // made for the first listener
};
