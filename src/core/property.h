#pragma once
// Observable values. The match, the lobby and the windows publish what others show:
//
//     XProperty<int> score;
//     Connection shown = score.addListener([&](int value) { label.setText(toText(value)); });
//     score.setProperty(1);
//
// Every setter but `setPropertyOnce` and `setValue` tells the listeners, also when nothing has changed, and callers
// rely on it: listeners must bear being told the same again. Views bind as `property_binding.h` says. Main thread only.
#include <array>
#include <cstring>

#include "core/event.h"

/// The listeners of a value of type T, in the order in which they came. The same one may stand there several times.
template <class T> class ValueListeners {
  public:
    using Callback = std::function<void(const T&)>;

    /// Listening ends with the connection: never before a notification that is under way has passed, unless the
    /// connection itself is gone.
    Connection addListener(Callback callback) { return callback ? add(std::move(callback), {}) : Connection(); }
    template <class Owner, class Base, class Arg>
    Connection addListener(Owner* owner, void (Base::*function)(Arg)) {
        return add([owner, function](const T& value) { (owner->*function)(value); }, identity(owner, function));
    }
    /// Takes out the last listener with this owner and function, if there is one. A notification that is under way
    /// still reaches it.
    template <class Owner, class Base, class Arg>
    void removeListener(Owner* owner, void (Base::*function)(Arg)) {
        if (!listeners || !listeners->now) return;
        const Identity wanted = identity(owner, function);
        const auto& list = *listeners->now;
        for (size_t i = list.size(); i-- > 0;)
            if (static_cast<const Called&>(*list[i]).identity == wanted) return listeners->remove(list[i].get());
    }
    void removeListeners() { if (listeners) const auto old = std::exchange(listeners->now, nullptr); }

  protected:
    ValueListeners() = default;
    ValueListeners(ValueListeners&&) = default;
    ValueListeners& operator=(ValueListeners&&) = default;

    bool hasListeners() const { return listeners && listeners->now; }
    /// Calls those that listen at this moment, all with this value. The caller owns the value and touches nothing of
    /// his afterwards: listeners may set it again, or end its holder. What one of them throws reaches the caller.
    void notify(const T& value) const {
        if (!hasListeners()) return;
        const auto walked = listeners->now;
        for (const auto& listener : *walked)
            if (!listener->ended) static_cast<const Called&>(*listener).callback(value);
    }

  private:
    struct Identity {
        const void* owner = nullptr;
        std::array<std::byte, 16> function{};
        bool operator==(const Identity&) const = default;
    };
    struct Called : Listener {
        Called(Callback given, const Identity& who) : callback(std::move(given)), identity(who) {}
        Callback callback;
        Identity identity;
    };
    template <class Function> static Identity identity(const void* owner, Function function) {
        Identity made{owner, {}};
        static_assert(sizeof function <= sizeof made.function);
        std::memcpy(made.function.data(), &function, sizeof function);
        return made;
    }
    Connection add(Callback callback, const Identity& who) {
        auto listener = std::make_shared<Called>(std::move(callback), who);
        if (!listeners) listeners = std::make_shared<ListenerList>();
        listeners->add(listener);
        return Connection(listeners, listener);
    }
    std::shared_ptr<ListenerList> listeners;           // made for the first listener
};

/// Marks every property, whatever its type.
struct IXProperty {};

template <class T> class XProperty : public IXProperty, public ValueListeners<T> {
  public:
    XProperty() = default;
    explicit XProperty(T value) : _Value(std::move(value)) {}

    const T& Value() const { return _Value; }
    const T& getProperty() const { return _Value; }
    /// Changes the value and tells nobody.
    void setValue(T value) { _Value = std::move(value); }

    void setProperty(T value) {
        if (!this->hasListeners()) { _Value = std::move(value); return; }
        _Value = value;
        this->notify(value);
    }
    /// Does nothing at all when the value is the same: equal numbers and texts, the same object behind a pointer.
    void setPropertyOnce(T value) { if (!isSame(_Value, value)) setProperty(std::move(value)); }
    /// Lets `callback` edit what the property holds (an object behind a pointer, a list, a text), then tells the
    /// listeners. Numbers and other plain values are handed over as a copy and stay as they are.
    template <class Edit> void setPropertyA(Edit&& callback) {
        if constexpr (std::is_trivially_copyable_v<T>) callback(T(_Value));
        else callback(_Value);
        refresh();
    }
    /// The new value is what `callback` makes of the old one.
    template <class Change> void setPropertyF(Change&& callback) { setProperty(callback(std::as_const(_Value))); }
    /// Tells the value again.
    void refresh() {
        if (this->hasListeners()) this->notify(T(_Value));
    }

    /// Back to the default value. Tells nobody; the listeners stay.
    void Reset() { _Value = T(); }
    /// The end of its use: the default value, and nobody listens any more.
    void release() {
        Reset();
        this->removeListeners();
    }

  private:
    static bool isSame(const T& a, const T& b) {
        if constexpr (std::is_floating_point_v<T>) return a == b || (a != a && b != b);
        else return a == b;
    }
    T _Value{};
};

/// A value that lives elsewhere: reading and writing go through functions that are attached later, mostly those of a
/// property. It has listeners of its own. What is attached must live until `release`.
template <class T> class XRefData : public ValueListeners<T> {
  public:
    XRefData() = default;
    XRefData(const XRefData&) = delete;                // its relays point to it

    void setGetter(std::function<T()> callback) { _callback_get = std::move(callback); }
    void setSetter(std::function<void(const T&)> callback) { _callback_set = std::move(callback); }

    T getValue() const { return _callback_get ? _callback_get() : T(); }
    operator T() const { return getValue(); }
    /// The setter is expected to lead to the notification. Without one the listeners are told, and nothing is kept.
    void setValue(T value) {
        if (!_callback_set) return onValueChanged(value);
        const auto setter = _callback_set;
        setter(value);
    }
    void onValueChanged(const T& value) { this->notify(T(value)); }

    /// Reads and writes the property from now on and passes its notifications on. Calls nobody at once.
    void bindProperty(XProperty<T>& property) {
        setGetter([&property] { return property.getProperty(); });
        setSetter([&property](const T& value) { property.setProperty(value); });
        const auto relay = std::make_shared<Connection>(property.addListener(this, &XRefData::onValueChanged));
        addRelease([relay] { relay->disconnect(); });
    }
    void addRelease(std::function<void()> callback) { _callback_release.push_back(std::move(callback)); }
    /// Runs the release actions in their order and forgets everything; it can be bound again.
    void release() {
        const auto actions = std::exchange(_callback_release, {});
        for (const auto& action : actions) action();
        _callback_set = nullptr;
        this->removeListeners();
        _callback_get = nullptr;
    }

  private:
    std::function<T()> _callback_get;
    std::function<void(const T&)> _callback_set;
    std::vector<std::function<void()>> _callback_release;
};
