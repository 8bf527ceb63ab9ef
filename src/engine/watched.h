#pragma once
// Fields that a component wants to hear of when they are set.
//
//     struct Label : Graphic { Watched<std::string> text{this}; FIELDS(Label, text) };
//     label->text = "Goal";                               // the label is laid out and drawn anew
//     if (label->text() == "Goal") ...
//
// Templates, clones and animations write such a field like any other; whoever does so later than at the component's
// birth calls its `fieldsSet()`.
#include "engine/node.h"

namespace engine {

template <class T> class Watched {
  public:
    explicit Watched(Component* owner, T value = {}) : value(std::move(value)), owner(owner) {}
    Watched(const Watched&) = delete;
    Watched& operator=(const Watched& other) { return *this = other.value; }
    Watched& operator=(T next) {
        if (next == value) return *this;
        value = std::move(next);
        owner->fieldsSet();
        return *this;
    }
    void setQuietly(T next) { value = std::move(next); }
    const T& operator()() const { return value; }
    operator const T&() const { return value; }
    const T* operator->() const { return &value; }

  private:
    T value;                                           // first, so that its address is the field's
    Component* owner;
};

}  // namespace engine

template <class T> struct TypeOf<engine::Watched<T>> : TypeOf<T> {};
