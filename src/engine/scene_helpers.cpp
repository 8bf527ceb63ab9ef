/*
 * Keeps idle scene objects for reuse, drives the worker from the frame loop, and gives routines a
 * home that a change of scene leaves alone. registerSceneHelpers makes both component types known
 * and sets the hook that creates the worker's node, while CoroutineHelper makes its own node at
 * first use.
 */
#include "engine/scene_helpers.h"

#include "core/utf8.h"
#include "core/worker.h"

namespace engine {

void XObjectPool::push(int type, Handle<Node> instance) {
    mObjs[type].push_back(instance);
    instance->setActive(false);
}

Handle<Node> XObjectPool::pop(int type, Handle<Node> pattern) {
    std::vector<Handle<Node>>& idle = mObjs[type];
    // A pooled object may have ended since it was pushed, so empty handles are dropped here, and
    // the pattern is copied only when none is left.
    while (!idle.empty()) {
        const Handle<Node> last = idle.back();
        idle.pop_back();
        if (last) return last;                         // others have ended with their scene
    }
    return instantiate(pattern);
}

void XAsyncBehavior::started() {
    mSyncUpdate = XAsyncHelper::Singleton().beginLoop();
    keepOverScenes(node);
}

void XAsyncBehavior::ending() {
    if (!mSyncUpdate) return;
    XAsyncHelper::Singleton().endLoop();
    XAsyncUtils::isStarted = false;
}

Handle<CoroutineHelper> CoroutineHelper::Instance() {
    static Handle<CoroutineHelper> _instance;
    // The static handle can outlast its node; once that has ended, the next call makes another.
    if (!_instance) {
        const Handle<Node> node = newNode("CoroutineHelper");
        keepOverScenes(node);
        _instance = node->add<CoroutineHelper>();
    }
    return _instance;
}

Handle<Node> FindChildRecursive(Handle<Node> tr, std::string_view name) {
    if (lowerCase(tr->name) == lowerCase(name)) return tr;
    for (int i = 0; i < tr->childCount(); ++i)
        if (const Handle<Node> found = FindChildRecursive(tr->child(i), name)) return found;
    return {};
}

void registerSceneHelpers() {
    registerType<XAsyncBehavior>("XAsyncBehavior");
    registerType<CoroutineHelper>("CoroutineHelper");
    XAsyncUtils::startWorker = [] { newNode("[AsyncHelper]")->add<XAsyncBehavior>(); };
}

}  // namespace engine
