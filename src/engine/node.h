#pragma once
// The scene: nodes in a tree, and the components that give them behaviour.
//
// Life of a component. `created()` and `switchedOn()` run as soon as its node is active in the tree, parents first:
// inside `add`, before the caller sets fields; in a template only after the whole tree has its fields and references.
// `started()` runs once, in the next start pass; before that there are no frame callbacks. `destroy` only marks, and the
// object works until the end of the frame. A component that was never active gets neither `created()` nor `ending()`.
//
// Main thread only. Every callback runs guarded: an exception is logged with the node's path and ends only that call.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/log.h"
#include "engine/handle.h"
#include "engine/types.h"
#include "math/floats.h"

namespace engine {

struct Node;
struct Component;
struct ComponentType;
struct Box;
struct Touch;

/// Set while rectangles of windows wait for their places: whoever asks where a node is settles them first.
inline void (*settleLayout)() = nullptr;

enum class Keep { world, local };                      ///< what a node that changes its parent keeps
enum class Inactive { skip, see };
enum class Reach { node, tree };

struct Component : Object {
    Handle<Node> node;

    bool on() const { return isOn; }
    void setOn(bool);
    /// Switched on, on a node that is active in the tree.
    bool active() const;
    const ComponentType& type() const { return *description; }

    virtual void created() {}
    virtual void switchedOn() {}
    virtual void started() {}
    virtual void fixedStep() {}
    virtual void everyFrame() {}
    virtual void lateFrame() {}
    virtual void switchedOff() {}
    virtual void ending() {}
    virtual void paused(bool) {}
    virtual void debugGui() {}
    /// Its fields were set from outside: by an animation, the inspector, a script or a caller.
    virtual void fieldsSet() {}
    /// Its node has another parent or place among its brothers, or other children.
    virtual void treeChanged() {}
    virtual Box* asBox() { return nullptr; }

    // What fingers and keys do to it: see ui_pointer.h.
    virtual void pointerEnter(Touch&) {}
    virtual void pointerExit(Touch&) {}
    virtual void pointerDown(Touch&) {}
    virtual void pointerUp(Touch&) {}
    virtual void pointerClick(Touch&) {}
    virtual void pointerDrag(Touch&) {}
    virtual void pointerDrop(Touch&) {}
    virtual void pointerScroll(Touch&) {}
    virtual void pointerWhileSelected(Touch&) {}
    virtual void pointerSelect(Touch&) {}
    virtual void pointerDeselect(Touch&) {}
    virtual void pointerMove(Touch&) {}
    virtual void pointerDragReady(Touch&) {}
    virtual void pointerDragStart(Touch&) {}
    virtual void pointerDragEnd(Touch&) {}
    virtual void pointerSubmit(Touch&) {}
    virtual void pointerCancel(Touch&) {}
    /// Whether it handles pointer events of a kind. By itself, those whose function it overrides.
    virtual bool handles(int pointerEvent) const { return type().pointerEvents >> pointerEvent & 1; }

  private:
    friend struct Node;
    friend struct Life;
    const ComponentType* description = nullptr;
    bool isOn = true, wasCreated = false, isRunning = false, wasStarted = false;
};

struct Node final : Object {
    std::string name, tag;
    int layer = 0;
    void setLayer(std::string_view name, Reach);

    bool active() const { return isActive; }
    bool activeInTree() const { return inTree; }
    void setActive(bool);

    Handle<Node> parent() const { return above; }
    int childCount() const { return static_cast<int>(children.size()); }
    Handle<Node> child(int index) const;               ///< empty out of range
    Handle<Node> child(std::string_view path) const;   ///< "a/b": children by name, inactive too
    void setParent(Handle<Node>, Keep);                ///< empty: a root of the scene
    int index() const;                                 ///< among its brothers
    void setIndex(int);                                ///< -1: last, drawn on top
    Handle<Node> find(std::string_view name, Inactive);///< depth first, from itself
    std::string path() const;                          ///< "hall/stand/seat"

    template <class T> Handle<T> add();
    Handle<Component> add(const ComponentType&);
    template <class T> Handle<T> get() const;          ///< on this node; derived kinds too
    Handle<Component> get(std::string_view typeName) const;    ///< also by the name of a base with a field list
    template <class T> Handle<T> nearest() const;      ///< on this node or the first one above it that has it
    template <class T> std::vector<Handle<T>> all(Inactive) const;   ///< in the subtree, in tree order
    const std::vector<std::unique_ptr<Component>>& components() const { return parts; }
    /// Calls a registered call of every component that has it. Reaches active nodes only, switched-off components too.
    void send(std::string_view call, const Value& argument = {}, Reach = Reach::node);

    Box* box() const;                                  ///< its rectangle, if it belongs to a window

    vec3 localPosition() const {
        if (settleLayout) settleLayout();
        return place;
    }
    quat localRotation() const { return turn; }
    vec3 localEuler() const { return turn.euler(); }
    vec3 localScale() const { return size; }
    void setLocalPosition(vec3);
    void setLocalRotation(quat);
    void setLocalEuler(vec3 degrees) { setLocalRotation(quat::euler(degrees)); }
    void setLocalScale(vec3);
    void setLocal(vec3 position, quat rotation);       ///< both at once, for poses

    vec3 position() const { return matrix().position(); }
    quat rotation() const;
    vec3 euler() const { return rotation().euler(); }
    void setPosition(vec3);
    void setRotation(quat);
    void setEuler(vec3 degrees) { setRotation(quat::euler(degrees)); }
    const mat4& matrix() const;                        ///< from its own space to the world
    vec3 toWorld(vec3 point) const { return matrix().point(point); }
    vec3 toLocal(vec3 point) const { return matrix().inverse().point(point); }
    vec3 directionToWorld(vec3 d) const { return rotation() * d; }
    vec3 directionToLocal(vec3 d) const { return rotation().inverse() * d; }
    vec3 right() const { return rotation().right(); }
    vec3 up() const { return rotation().up(); }
    vec3 forward() const { return rotation().forward(); }
    void lookAt(vec3 point, vec3 up = vecUp) { setRotation(quat::look(point - position(), up)); }
    void rotate(vec3 axis, float degrees) { setLocalRotation(turn * quat::turn(axis, degrees)); }

    /// Where a template says so: the node's id in its file, and the template that it was made from.
    struct Origin { std::string id, use; size_t parts = 0, children = 0; };
    std::unique_ptr<Origin> origin;

  private:
    friend struct Life;
    friend struct Layout;
    void moved();
    void putAt(vec3);

    Node* above = nullptr;
    std::vector<std::unique_ptr<Node>> children;
    std::vector<std::unique_ptr<Component>> parts;
    bool isActive = true, inTree = false;
    vec3 place{}, size = vecOne;
    quat turn{};
    mutable mat4 world;
    mutable bool worldIsOld = true;
};

/// A new active node; without a parent, a root of the scene.
Handle<Node> newNode(std::string_view name, Handle<Node> parent = {});
/// A copy of the whole subtree, with the same name. References inside the original point inside the copy.
Handle<Node> clone(Handle<Node>, Handle<Node> parent, Keep);
/// Ends a node or component at the end of this frame, or after that many scaled seconds.
void destroy(AnyHandle, double after = 0);
/// At once. The memory stays until the end of the frame, so that an object may end itself.
void destroyNow(AnyHandle);
/// This root outlives the scene.
void keepOverScenes(Handle<Node>);

std::vector<Handle<Node>> sceneRoots();                ///< kept ones too, in the order of their making
Handle<Node> findNode(std::string_view name);          ///< active ones only
template <class T> std::vector<Handle<T>> everywhere(Inactive);

/// The number of a layer's name, 0..31; -1 for an unknown one. The 32 names are data.
int layerNamed(std::string_view name);
/// What a lens sees that sees only this layer; nothing for an unknown one.
uint32_t sightOf(std::string_view layer);
std::string layerName(int number);
void nameLayers(std::vector<std::string> names);

/// Runs one callback. What it throws is logged with the node's path, and ends only this call.
template <class Call> void guarded(const Node* where, Call&& call) {
    try {
        call();
    } catch (...) {
        logCurrentException(where ? where->path() : "engine");
    }
}

template <class T> Handle<T> Node::add() { return Handle<T>::sure(add(componentType<T>())); }
template <class T> Handle<T> Node::get() const {
    for (const auto& part : parts)
        if (T* found = dynamic_cast<T*>(part.get())) return found;
    return {};
}
template <class T> Handle<T> Node::nearest() const {
    for (const Node* node = this; node; node = node->above)
        if (Handle<T> found = node->get<T>()) return found;
    return {};
}
template <class T> void collect(const Node& node, Inactive inactive, std::vector<Handle<T>>& into) {
    if (inactive == Inactive::skip && !node.activeInTree()) return;
    for (const auto& part : node.components())
        if (T* found = dynamic_cast<T*>(part.get())) into.push_back(found);
    for (int i = 0; i < node.childCount(); ++i) collect(*node.child(i), inactive, into);
}
template <class T> std::vector<Handle<T>> Node::all(Inactive inactive) const {
    std::vector<Handle<T>> found;
    collect(*this, inactive, found);
    return found;
}
template <class T> std::vector<Handle<T>> everywhere(Inactive inactive) {
    std::vector<Handle<T>> found;
    for (Handle<Node> root : sceneRoots()) collect(*root, inactive, found);
    return found;
}

}  // namespace engine

template <class T> struct TypeOf<engine::Handle<T>> {
    static constexpr EngineOps ops{
        {.copy = [](const void* from, void* to) { *static_cast<engine::AnyHandle*>(to) = *static_cast<const engine::AnyHandle*>(from); }},
        true, [](engine::Node& node) -> engine::AnyHandle {
            if constexpr (std::is_same_v<T, engine::Node>) return &node;
            else return node.template get<T>();
        }, nullptr, nullptr, nullptr, nullptr};
    static constexpr FieldType type{.shape = Shape::custom, .size = sizeof(engine::Handle<T>), .name = "Handle", .custom = &ops};
};
