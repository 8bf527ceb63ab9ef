#pragma once
// Two small frameworks for an owner with parts: a state machine, of whose states one is current, and a container with
// at most one component of each class.
#include <any>
#include <memory>
#include <stdexcept>

#include "core/format.h"
#include "core/ordered_map.h"
#include "core/singleton.h"

template <class TOwner> class XStateAction {
  public:
    virtual ~XStateAction() = default;
    /// Called once, when the state is added.
    virtual void onCreate(TOwner* owner, int stateId) {
        mOwner = owner;
        mStateId = stateId;
    }
    virtual void onEnter() = 0;
    virtual void onLeave() = 0;

  protected:
    TOwner* mOwner = nullptr;
    int mStateId = -1;
};

/// A state that takes a parameter derives from this as well.
template <class T> struct ISetParam {
    virtual ~ISetParam() = default;
    virtual void setParam(T param) = 0;
};

/// States known by numbers. `TAction` is the machine's own kind of XStateAction, `TMachine` the class that derives
/// from this one and adds its states in `onAddStates`.
///
/// Before the first change the id is -1, but `currentState` is already the state that was added first, though it was
/// never entered: machines that pass each frame on to `currentState` run it until then.
template <class TOwner, class TAction, class TMachine> class XStateMachine {
  public:
    static std::unique_ptr<TMachine> create(TOwner* owner) {
        auto machine = std::make_unique<TMachine>();
        machine->onCreated(owner);
        machine->onAddStates();
        return machine;
    }
    virtual ~XStateMachine() = default;

    /// Leaves the current state and enters the other, which may be the same one. False, and nothing else, when there
    /// is no such state.
    virtual bool changeState(int stateId) { return change(stateId, [] {}); }
    /// The new state gets the parameter before it is entered; it must be an `ISetParam` of exactly this type.
    template <class T> bool changeState(int stateId, T param) {
        return change(stateId, [&] { setParam<T>(std::move(param)); });
    }
    template <class T> void setParam(T param) {
        if (!mStateActions.contains(mCurrentState)) return;
        auto* const taker = dynamic_cast<ISetParam<T>*>(currentState);
        if (!taker) throw std::logic_error(formatText("state {0} takes no {1}", mCurrentState, typeName<T>()));
        taker->setParam(std::move(param));
    }
    int getCurrentStateId() const { return mCurrentState; }

    TAction* currentState = nullptr;

  protected:
    virtual void onCreated(TOwner* owner) {
        mCurrentState = -1;
        mOwner = owner;
        mStateActions.clear();
    }
    virtual void onAddStates() = 0;

    /// The first one that is added under an id stays.
    template <class T> void addState(int stateId) {
        if (mStateActions.contains(stateId)) return;
        auto state = std::make_unique<T>();
        state->onCreate(mOwner, stateId);
        if (!currentState) currentState = state.get();
        mStateActions.insert(stateId, std::move(state));
    }
    void onEnter() { if (mStateActions.contains(mCurrentState)) currentState->onEnter(); }
    void onLeave() { if (mStateActions.contains(mCurrentState)) currentState->onLeave(); }

    TOwner* mOwner = nullptr;
    int mCurrentState = -1;
    OrderedMap<int, std::unique_ptr<TAction>> mStateActions;

  private:
    template <class Prepare> bool change(int stateId, Prepare prepare) {
        const auto* const next = mStateActions.find(stateId);
        if (!next) return false;
        TAction* const state = next->get();
        onLeave();
        mCurrentState = stateId;
        currentState = state;
        prepare();
        onEnter();
        return true;
    }
};

template <class TOwner, class TComponent, class TContainer> class IComponent {
  public:
    virtual ~IComponent() = default;
    void onSpawn(TOwner* owner, TContainer* container) {
        mOwner = owner;
        mContainer = container;
    }
    void onRecycle() { onSpawn(nullptr, nullptr); }
    virtual void onAdd(const std::vector<std::any>& args) = 0;
    virtual void onRemove() = 0;

  protected:
    TOwner* mOwner = nullptr;
    TContainer* mContainer = nullptr;
};

/// At most one component of each class. `TContainer` is the class that derives from this one.
template <class TOwner, class TComponent, class TContainer> class XContainer {
  public:
    static std::unique_ptr<TContainer> create(TOwner* owner) {
        auto container = std::make_unique<TContainer>();
        container->mOwner = owner;
        return container;
    }

    /// The component of this class, made with the arguments if there is none yet.
    template <class K> K* addComponent(const std::vector<std::any>& args = {}) {
        if (K* const old = getComponent<K>()) return old;
        auto made = std::make_unique<K>();
        K* const component = made.get();
        component->onSpawn(mOwner, static_cast<TContainer*>(this));
        component->onAdd(args);
        mComponents.insert(key<K>(), std::move(made));
        return component;
    }
    template <class K> K* getComponent() {
        const auto* const found = mComponents.find(key<K>());
        return found ? static_cast<K*>(found->get()) : nullptr;
    }
    template <class K> void removeComponent() {
        if (K* const component = getComponent<K>()) {
            component->onRemove();
            component->onRecycle();
            mComponents.erase(key<K>());
        }
    }
    /// Removes all of them, in the order in which they came. The container is not used again.
    void onRecycle() {
        for (auto& [type, component] : mComponents) {
            component->onRemove();
            component->onRecycle();
        }
        mComponents.clear();
        mOwner = nullptr;
    }

  protected:
    TOwner* mOwner = nullptr;
    OrderedMap<const void*, std::unique_ptr<TComponent>> mComponents;

  private:
    /// One address for each class.
    template <class K> static const void* key() {
        static char mark;
        return &mark;
    }
};
