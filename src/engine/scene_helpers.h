#pragma once
// Scene objects that serve the framework: a pool for lists that show the same few kinds of cells, and the nodes that
// pump the worker and own routines which belong to nobody else.
#include <functional>
#include <vector>

#include "core/ordered_map.h"
#include "core/tasks.h"
#include "engine/engine.h"

namespace engine {

/// Idle scene objects by kind, the last one put back first. They wait switched off.
class XObjectPool {
  public:
    using MakeCopy = std::function<Handle<Node>(Handle<Node>)>;
    explicit XObjectPool(MakeCopy instantiate = [](Handle<Node> pattern) { return clone(pattern, {}, Keep::local); })
        : instantiate(std::move(instantiate)) {}

    void push(int type, Handle<Node> instance);
    /// One of this kind as it was put back, still switched off, or else a new copy of the pattern.
    Handle<Node> pop(int type, Handle<Node> pattern);

  private:
    MakeCopy instantiate;
    OrderedMap<int, std::vector<Handle<Node>>> mObjs;
};

/// Runs the worker for as long as it lives, and every frame one action that the worker wants done here.
struct XAsyncBehavior : Component {
    void started() override;
    void everyFrame() override { if (mSyncUpdate) mSyncUpdate(); }
    void ending() override;

  private:
    Task mSyncUpdate;
};

/// Owns routines that outlive the scene.
struct CoroutineHelper : Component {
    static Handle<CoroutineHelper> Instance();
    RoutineId Begin(Routine routine) { return start(std::move(routine), Handle<Component>(this)); }
    /// Calls `act` in the next frame.
    RoutineId Begin(Task act) { return Begin(Go(std::move(act))); }
    static Routine Go(Task act) { return XCoroutineManager::go(std::move(act)); }
};

/// The first node of that name, in letters of any size: itself, or depth first below it.
Handle<Node> FindChildRecursive(Handle<Node> tr, std::string_view name);

void registerSceneHelpers();

}  // namespace engine
