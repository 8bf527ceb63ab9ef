#pragma once
// A footballer owns some twenty objects, and whoever reads where he stands need not know their classes.
#include <memory>

template <class T> struct EndOwned {
    void (*end)(T*) = nullptr;
    void operator()(T* object) const { end(object); }
};

/// Like std::unique_ptr, but only where the object is made must its class be known, not where its owner ends.
template <class T> using Owned = std::unique_ptr<T, EndOwned<T>>;

template <class T, class... Args> Owned<T> makeOwned(Args&&... args) {
    return {new T(std::forward<Args>(args)...), {[](T* object) { delete object; }}};
}
