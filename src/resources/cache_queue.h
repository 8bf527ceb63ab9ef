#pragma once
// Assets of one kind, by path. Users are counted; the last few assets that nobody uses any more stay loaded, so that a
// window which opens again at once finds its pictures.
#include <list>
#include <unordered_map>

#include "core/log.h"
#include "core/singleton.h"
#include "engine/assets.h"

template <class T> class ResStrategy_CacheQueue {
  public:
    using Asset = engine::Asset<T>;
    /// `capacity` unused assets stay. `loadRef`: every load counts as a use; otherwise whoever keeps what he got calls
    /// `refLoad`. `unLoadHook` hears of each asset that leaves.
    ResStrategy_CacheQueue(int capacity, bool loadRef, std::function<Asset(const std::string& path)> loadHook = engine::load<T>,
                           std::function<void(const Asset&)> unLoadHook = {})
        : capacity(capacity), loadRef(loadRef), loadHook(std::move(loadHook)), unLoadHook(std::move(unLoadHook)) {}

    /// Null, and nothing remembered, when there is none.
    Asset load(const std::string& path) {
        const auto found = cells.find(path);
        if (found == cells.end()) {
            Asset value = loadHook(path);
            if (value) {
                usedList.push_back({path, value, loadRef});
                cells[path] = pathMap[value.get()] = std::prev(usedList.end());
            }
            return value;
        }
        ResCell& cell = *found->second;
        if (cell.unused) {
            usedList.splice(usedList.end(), cacheList, found->second);
            cell.unused = false;
            cell.refCount = loadRef;
        } else {
            cell.refCount += loadRef;
        }
        return cell.value;
    }

    /// For whoever only holds it as long as he shows or plays it: it stays loaded among the last ones that were used.
    Asset recent(const std::string& path) {
        const Asset value = load(path);
        if (loadRef) unload(value);
        return value;
    }

    void refLoad(const Asset& value) {
        if (ResCell* cell = used(value)) ++cell->refCount;
    }

    /// Whoever releases more often than he took harms nobody else: an unused asset is not released again.
    void unload(const Asset& value) {
        ResCell* const cell = used(value);
        if (cell && --cell->refCount <= 0) retire(pathMap[value.get()]);
    }

    /// What nobody else holds any more is unused, however often it was taken. `holders`: lists that know it, this one too.
    void releaseUnheld(long holders = 1) {
        for (auto cell = usedList.begin(); cell != usedList.end();) {
            const auto next = std::next(cell);
            if (cell->value.use_count() <= holders) retire(cell);
            cell = next;
        }
    }
    size_t inUse() const { return usedList.size(); }

    void unloadAllUnused() {
        while (!cacheList.empty()) dropOldest();
    }

    void log() const {
        for (const ResCell& cell : usedList)
            XLogger::LogWarningFormat("path:{0}, name:{1}, refCount:{2}", cell.path, engine::pathOf(cell.value.get()), cell.refCount);
        XLogger::LogErrorFormat("type:{0} total res count: {1}", typeName<T>(), usedList.size());
    }

  private:
    struct ResCell {
        std::string path;
        Asset value;
        int refCount = 0;
        bool unused = false;
    };
    ResCell* used(const Asset& value) {
        const auto found = pathMap.find(value.get());
        return found == pathMap.end() || found->second->unused ? nullptr : &*found->second;
    }
    void retire(typename std::list<ResCell>::iterator cell) {
        cell->unused = true;
        cacheList.splice(cacheList.end(), usedList, cell);
        if (static_cast<int>(cacheList.size()) > capacity) dropOldest();
    }
    void dropOldest() {
        const ResCell cell = std::move(cacheList.front());
        cacheList.pop_front();
        cells.erase(cell.path);
        pathMap.erase(cell.value.get());
        if (unLoadHook) unLoadHook(cell.value);
    }

    int capacity;
    bool loadRef;
    std::function<Asset(const std::string&)> loadHook;
    std::function<void(const Asset&)> unLoadHook;
    std::list<ResCell> usedList, cacheList;            // the unused ones, oldest first
    std::unordered_map<std::string, typename std::list<ResCell>::iterator> cells;
    std::unordered_map<const T*, typename std::list<ResCell>::iterator> pathMap;
};
