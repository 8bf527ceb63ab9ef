#pragma once
// A footballer owns some twenty objects, and whoever reads where he stands need not know their classes.
#include <cstddef>
#include <utility>

/// Like std::unique_ptr, but only where the object is made must its class be known, not where its owner ends. Every
/// file of the match reads some forty of these: they compile in a fraction of the time, too.
template <class T> class Owned {
  public:
    Owned(std::nullptr_t = nullptr) {}
    Owned(T* object, void (*end)(T*)) : object(object), end(end) {}
    Owned(Owned&& other) noexcept : object(std::exchange(other.object, nullptr)), end(other.end) {}
    Owned& operator=(Owned&& other) noexcept {
        T* const old = std::exchange(object, std::exchange(other.object, nullptr));
        void (*const endOld)(T*) = std::exchange(end, other.end);
        if (old) endOld(old);
        return *this;
    }
    ~Owned() { if (object) end(object); }

    T* get() const { return object; }
    T* operator->() const { return object; }
    T& operator*() const { return *object; }
    explicit operator bool() const { return object; }
    void reset() { *this = nullptr; }

  private:
    T* object = nullptr;
    void (*end)(T*) = nullptr;
};

template <class T, class... Args> Owned<T> makeOwned(Args&&... args) {
    return {new T(std::forward<Args>(args)...), [](T* object) { delete object; }};
}
