#pragma once
// How a view listens to properties: through an `XPropertyBingderMgr`, which ends all of it when the view closes.
#include "core/pools.h"
#include "core/property.h"

struct IPropertybinder : ICache {
    virtual void bind(bool callOnFirst) = 0;
};

/// Ties one listener to one property for as long as a view is open.
template <class T> class XPropertyBinder final : public IPropertybinder {
  public:
    using Callback = typename XProperty<T>::Callback;
    struct Argument { XProperty<T>* property; Callback callback; };

    void onSpawn(Argument argument) {
        mProperty = argument.property;
        mCallback = std::move(argument.callback);
    }
    /// With `callOnFirst` this listener alone is called at once with the value as it is. That call may throw, or close
    /// the view and so recycle this very binder.
    void bind(bool callOnFirst) override {
        if (!mProperty || !mCallback) return;
        connection = mProperty->addListener(mCallback);
        if (!callOnFirst) return;
        const Callback callback = mCallback;
        callback(T(mProperty->getProperty()));
    }
    void unbind() { connection.disconnect(); }
    void onRecycle() override {
        unbind();
        mProperty = nullptr;
        mCallback = nullptr;
    }

  private:
    XProperty<T>* mProperty = nullptr;
    Callback mCallback;
    Connection connection;
};

/// All that one view listens to. The view takes a manager from the `XCachePool` when it is made and puts it back when
/// it is recycled.
class XPropertyBingderMgr final : public ICache {
  public:
    ~XPropertyBingderMgr() override { unbindProperties(); }
    void onSpawn() {}

    /// Null, and nothing bound, without a property or a callback. The binding is on record before the immediate first
    /// call, so that a call which throws or closes the view leaves nothing behind.
    template <class T>
    IPropertybinder* bindProperty(XProperty<T>* property,
                                  std::type_identity_t<typename XProperty<T>::Callback> callback, bool callOnFirst) {
        if (!property || !callback) return nullptr;
        using Binder = XPropertyBinder<T>;
        typename Binder::Argument argument{property, std::move(callback)};
        mPropertyUnbinders.push_back(XCachePool::Singleton().pop<Binder>(std::move(argument)));
        IPropertybinder* const binder = mPropertyUnbinders.back().get();
        binder->bind(callOnFirst);                     // after it nothing of this manager is touched
        return binder;
    }
    /// Ends them all, in the order in which they were bound. The manager can be used on.
    void unbindProperties() {
        std::vector<std::unique_ptr<IPropertybinder>> ending;
        ending.swap(mPropertyUnbinders);
        for (auto& binder : ending) XCachePool::Singleton().push(std::move(binder));
        ending.clear();
        if (mPropertyUnbinders.empty()) mPropertyUnbinders.swap(ending);       // keeps its memory for the next view
    }
    void onRecycle() override { unbindProperties(); }

  private:
    std::vector<std::unique_ptr<IPropertybinder>> mPropertyUnbinders;
};
