#pragma once
// Handles to scene objects. Whoever does not own a node or component holds a handle: it reads as null once the object
// is gone, instead of pointing at freed memory.
#include <compare>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <typeinfo>

namespace engine {

/// What a handle can point at: nodes and components. Main thread only.
struct Object {
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    int id() const { return identity; }                ///< never used again, so it is good as a key

  private:
    friend struct AnyHandle;
    friend struct Life;
    friend void forget(Object&);
    uint32_t slot;
    int identity;
    bool hasEnded = false;                             ///< it has had its last callbacks
};

/// From now on all handles to the object are empty.
void forget(Object&);

/// An empty or dead handle was used. `guarded()` catches it, and only the callback that did so ends.
struct EmptyHandle : std::runtime_error { using std::runtime_error::runtime_error; };

struct AnyHandle {
    AnyHandle() = default;
    AnyHandle(const Object* object) : slot(object ? object->slot : 0), identity(object ? object->identity : 0) {}
    Object* object() const;                            ///< null when empty or dead
    explicit operator bool() const { return object() != nullptr; }
    int id() const { return identity; }
    friend bool operator==(AnyHandle a, AnyHandle b) { return a.identity == b.identity; }
    friend auto operator<=>(AnyHandle a, AnyHandle b) { return a.identity <=> b.identity; }

  protected:
    uint32_t slot = 0;
    int identity = 0;
};

[[noreturn]] void throwEmptyHandle(const char* type);

template <class T>
struct Handle : AnyHandle {
    Handle() = default;
    Handle(T* object) : AnyHandle(object) {}
    template <class U> requires std::is_convertible_v<U*, T*>
    Handle(Handle<U> other) : AnyHandle(other) {}
    /// For one expression, never stored.
    T* get() const { return static_cast<T*>(object()); }
    T* operator->() const {
        if (T* found = get()) return found;
        throwEmptyHandle(typeid(T).name());
    }
    T& operator*() const { return *operator->(); }
    /// For a handle that is known to point at this kind, as after a look-up by type name.
    static Handle sure(AnyHandle any) { Handle handle; static_cast<AnyHandle&>(handle) = any; return handle; }
};

}  // namespace engine

template <> struct std::hash<engine::AnyHandle> {
    size_t operator()(engine::AnyHandle handle) const { return std::hash<int>()(handle.id()); }
};
template <class T> struct std::hash<engine::Handle<T>> : std::hash<engine::AnyHandle> {};
