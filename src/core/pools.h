#pragma once
// Things that are used again instead of being made anew, and values that are worked out only when they are asked for.
#include <algorithm>
#include <functional>
#include <memory>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "core/log.h"
#include "core/ordered_map.h"
#include "core/singleton.h"

/// What can lie in the `XCachePool`. A class of this kind also has an `onSpawn` with whatever arguments it needs.
struct ICache {
    virtual ~ICache() = default;
    virtual void onRecycle() = 0;
};

/// The process-wide pool of idle objects, kept apart by their exact class. Whoever takes one out owns it until he puts
/// it back.
class XCachePool : public SingletonTemplate<XCachePool> {
  public:
    void push(std::unique_ptr<ICache> object) {
        if (!object) return;
        object->onRecycle();
        const ICache& exact = *object;
        mPool[typeid(exact)].push_back(std::move(object));
    }
    /// The object of class T that was put back last, or a new one.
    template <class T, class... Args> std::unique_ptr<T> pop(Args&&... args) {
        std::unique_ptr<T> object;
        if (auto& idle = mPool[typeid(T)]; !idle.empty()) {
            object.reset(static_cast<T*>(idle.back().release()));
            idle.pop_back();
        } else {
            object = std::make_unique<T>();
        }
        object->onSpawn(std::forward<Args>(args)...);
        return object;
    }

  private:
    std::unordered_map<std::type_index, std::vector<std::unique_ptr<ICache>>> mPool;       // never walked
};

/// An owner's own stack of idle things (pointers or values). He cleans them himself, before or after.
template <class T> class XCommonPool {
  public:
    XCommonPool(std::function<T()> factory, int capacity) : mCallback(std::move(factory)) { mObjs.reserve(capacity); }

    void push(T instance) { mObjs.push_back(std::move(instance)); }
    void pushNoSame(T instance) {
        if (std::find(mObjs.begin(), mObjs.end(), instance) != mObjs.end()) {
            writeLog(LogType::Error, "Push了堆栈中存在的对象!");
            return;
        }
        push(std::move(instance));
    }
    T pop() {
        if (mObjs.empty()) return mCallback();
        T instance = std::move(mObjs.back());
        mObjs.pop_back();
        return instance;
    }

  private:
    std::vector<T> mObjs;
    std::function<T()> mCallback;
};

struct ICacheData {
    virtual ~ICacheData() = default;
    virtual void reset() = 0;
};

/// A value that is worked out at the first question after a reset. If working it out asks for it again, that inner
/// question gets the old value.
template <class T> class XCacheData final : public ICacheData {
  public:
    explicit XCacheData(std::function<T()> compute) : mCallback(std::move(compute)) {}
    const T& getValue() {
        if (!hasValue) {
            hasValue = true;
            mData = mCallback();
        }
        return mData;
    }
    void reset() override { hasValue = false; }

  private:
    T mData{};
    bool hasValue = false;
    std::function<T()> mCallback;
};

/// Such values of any types under keys, to be reset together.
template <class T> class XCacheDataManager {
  public:
    /// The first function for a key stays.
    template <class K> void add(const T& key, std::function<K()> compute) {
        if (!mCacheDatas.contains(key)) mCacheDatas.insert(key, std::make_unique<XCacheData<K>>(std::move(compute)));
    }
    template <class K> const K& get(const T& key) {
        auto* const data = dynamic_cast<XCacheData<K>*>(mCacheDatas.at(key).get());
        if (!data) throw std::logic_error(formatText("the value is of another type than {0}", typeName<K>()));
        return data->getValue();
    }
    void reset() { for (auto& [key, data] : mCacheDatas) data->reset(); }

  private:
    OrderedMap<T, std::unique_ptr<ICacheData>> mCacheDatas;
};

/// Makes objects 3000 at a time, so that one of them costs next to nothing. They are never handed out twice; a batch is
/// freed with the last of its objects.
template <class T> struct XGCClass {
    static constexpr int PerCount = 3000;

    static std::shared_ptr<T> create() {
        thread_local std::shared_ptr<T[]> caches;
        thread_local int index = PerCount;
        if (index == PerCount) {
            caches = std::make_shared<T[]>(PerCount);
            index = 0;
        }
        return {caches, &caches[index++]};
    }
};
