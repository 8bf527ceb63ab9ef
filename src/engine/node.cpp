/*
 * Keeps the tree of nodes and carries their components through life: created, switched on,
 * started, called each frame, switched off, ended. Owners hold children and parts by unique_ptr,
 * and the rest of the code refers to them by handles, because any callback may end any object. A
 * component runs while it is on and its node is in the tree with no inactive node above; refresh
 * brings a subtree in line after each change. New parts wait for startPass, which also enters them
 * for the frame callbacks that run() makes. Ended objects leave the tree at once but keep their
 * memory until bury().
 */
#include "engine/node.h"

#include <algorithm>

#include "core/routine.h"
#include "engine/life.h"
#include "engine/ui_box.h"

namespace engine {
namespace {

// The one shared state behind the functions here. roots and ended own their objects, while the
// other lists hold handles that may go empty at any time and are tested before use.
struct World {
    std::vector<std::unique_ptr<Node>> roots;
    std::vector<AnyHandle> kept, leaving;
    std::vector<std::pair<double, AnyHandle>> doomed;  // when, what
    std::vector<std::unique_ptr<Object>> ended;        // freed at the end of the frame
    std::vector<Handle<Component>> toStart;
    std::vector<Handle<Component>> listeners[4];       // one list for each frame callback, in order of creation
    std::vector<std::string> layers;
};
World& world() { static World only; return only; }

bool contains(const std::vector<AnyHandle>& list, AnyHandle one) { return std::ranges::find(list, one) != list.end(); }

/// The place of an owned object in its owner's list.
template <class T> auto placeOf(std::vector<std::unique_ptr<T>>& list, const T* one) {
    return std::ranges::find(list, one, [](const auto& owned) { return owned.get(); });
}

}  // namespace

double Life::now = 0;

// ---- components ----

bool Component::active() const { return isRunning; }

// Switching on below an inactive node only notes the wish; refresh wakes the part once the node
// comes into the tree.
void Component::setOn(bool value) {
    if (isOn == value) return;
    isOn = value;
    if (value && node && node->activeInTree()) Life::wake(*this);
    else if (!value) Life::rest(*this);
}

void Life::wake(Component& part) {
    const Handle<Component> handle = &part;            // any callback may end the component or switch it off again
    Node* const node = part.node.get();
    if (!part.wasCreated) {
        part.wasCreated = true;
        guarded(node, [&] { part.created(); });
    }
    // created() may have ended the part, switched it off, taken the node out of the tree or
    // already woken it through a nested call, so everything is asked again.
    if (!handle || part.isRunning || !part.isOn || !node->inTree) return;
    part.isRunning = true;
    // A part switched off and on again before the start pass is still waiting and must not be
    // queued twice.
    if (!part.wasStarted && !std::ranges::count(world().toStart, handle)) world().toStart.push_back(handle);
    guarded(node, [&] { part.switchedOn(); });
}

void Life::rest(Component& part) {
    if (!part.isRunning) return;
    // Cleared before the callback, so that a nested call from switchedOff() returns at once.
    part.isRunning = false;
    guarded(part.node.get(), [&] { part.switchedOff(); });
}

void Life::startPass() {
    std::vector<Handle<Component>>& waiting = world().toStart;
    std::ranges::sort(waiting);
    for (size_t i = 0; i < waiting.size(); ++i) {      // what wakes up meanwhile joins the end
        Component* part = waiting[i].get();
        // A part at rest is passed over with wasStarted still false, so waking it after this pass
        // queues it again.
        if (!part || !part->isRunning || part->wasStarted) continue;
        part->wasStarted = true;
        for (int bit = 0; bit < 4; ++bit) {
            // Each bit of callbacks stands for one list, in the numbering that run() uses: bit 2,
            // value 4, is the late frame.
            if (!(part->type().callbacks & 1 << bit)) continue;
            auto& list = world().listeners[bit];
            // Inserted at its sorted place and not at the end, because a part may start long after
            // others that were created later.
            list.insert(std::ranges::upper_bound(list, waiting[i]), waiting[i]);
        }
        guarded(part->node.get(), [&] { part->started(); });
    }
    waiting.clear();
}

void Life::run(Callback callback) {
    const int bit = callback == onFixedStep ? 0 : callback == onEveryFrame ? 1 : callback == onLateFrame ? 2 : 3;
    // Nobody is added outside the start pass, and the dead leave the list at the end of the frame.
    const auto& list = world().listeners[bit];
    for (size_t i = 0; i < list.size(); ++i) {
        // Parts that ended earlier in this round give null here. Those at rest are skipped but
        // keep their place for when they wake.
        Component* part = list[i].get();
        if (!part || !part->isRunning) continue;
        guarded(part->node.get(), [&] {
            switch (callback) {
                case onFixedStep: part->fixedStep(); break;
                case onEveryFrame: part->everyFrame(); break;
                case onLateFrame: part->lateFrame(); break;
                case onDebugGui: part->debugGui(); break;
            }
        });
    }
}

// Each part is tested again right before its call, since the callback of an earlier one may have
// ended it or switched it off.
void Life::paused(bool value) {
    for (Handle<Component> part : everywhere<Component>(Inactive::skip))
        if (part && part->active()) guarded(part->node.get(), [&] { part->paused(value); });
}

// ---- the tree ----

std::unique_ptr<Node> Life::outside(std::string_view name) {
    auto node = std::make_unique<Node>();
    node->name = name;
    return node;
}

// Nodes without a parent share the list of roots. A node still outside the tree gets that list
// too, although it is not in it.
std::vector<std::unique_ptr<Node>>& Life::siblings(Node& node) { return node.above ? node.above->children : world().roots; }

Node& Life::append(Node& parent, std::unique_ptr<Node> child) {
    child->above = &parent;
    child->moved();
    return *parent.children.emplace_back(std::move(child));
}

// Only attaches the part and runs no callback, which lets copy() fill in the fields before
// created() sees them.
Component& Life::append(Node& node, const ComponentType& type, bool on) {
    Component& part = *node.parts.emplace_back(type.make());
    part.description = &type;
    part.node = &node;
    part.isOn = on;
    return part;
}

Handle<Node> Life::enter(std::unique_ptr<Node> node, Handle<Node> parent) {
    Node& entered = parent ? append(*parent, std::move(node)) : *world().roots.emplace_back(std::move(node));
    // Taken before the callbacks below, which may already end the new node; callers should test
    // the handle they get.
    const Handle<Node> handle = &entered;
    tellOfTree(entered);
    refresh(entered);
    return handle;
}

void Life::tellOfTree(Node& node) {
    for (const auto& part : node.parts) part->treeChanged();
    if (node.above) for (const auto& part : node.above->parts) part->treeChanged();
}

/// Wakes or rests a subtree after something above it or in its place has changed.
void Life::refresh(Node& node) {
    // Having no parent is not enough: a node that is still being built has none either, and must
    // not wake its parts.
    const bool isRoot = !node.above && placeOf(world().roots, &node) != world().roots.end();
    const bool shouldBe = node.isActive && (node.above ? node.above->inTree : isRoot);
    // If nothing changes here, nothing changes below, as each child depends on this flag and its
    // own isActive.
    if (node.inTree == shouldBe) return;
    node.inTree = shouldBe;
    const Handle<Node> handle = &node;
    // Callbacks may end this node or add and remove parts and children, hence the handle and the
    // fresh size in every round.
    for (size_t i = 0; handle && i < node.parts.size(); ++i) shouldBe ? wake(*node.parts[i]) : rest(*node.parts[i]);
    for (size_t i = 0; handle && i < node.children.size(); ++i) refresh(*node.children[i]);
}

Handle<Component> Node::add(const ComponentType& type) {
    Component& part = Life::append(*this, type);
    const Handle<Component> handle = &part;
    if (inTree) Life::wake(part);
    return handle;
}

Handle<Component> Node::get(std::string_view typeName) const {
    const ComponentType* type = findType(typeName);
    // Matches the exact type first, then the names of its record and of the records it is based
    // on, so asking for a base finds a derived part.
    const auto isOne = [&](const Component& part) {
        if (&part.type() == type) return true;
        for (const Record* kind = part.type().record; kind; kind = kind->base ? kind->base() : nullptr)
            if (kind->name == typeName) return true;
        return false;
    };
    for (const auto& part : parts) if (isOne(*part)) return part.get();
    return {};
}

void Node::setActive(bool value) {
    if (isActive != value) Life::tellOfTree(*this);
    isActive = value;
    Life::refresh(*this);
}

Handle<Node> Node::child(int index) const {
    return index >= 0 && index < childCount() ? children[static_cast<size_t>(index)].get() : nullptr;
}

Handle<Node> Node::child(std::string_view path) const {
    const Node* node = this;
    while (node && !path.empty()) {
        // Takes one name a round: "arm/hand" looks for "arm" and leaves "hand". The min covers the
        // last name, which has no slash after it. An empty path gives the node itself.
        const std::string_view step = path.substr(0, path.find('/'));
        path.remove_prefix(std::min(path.size(), step.size() + 1));
        const auto found = std::ranges::find_if(node->children, [&](const auto& one) { return one->name == step; });
        node = found == node->children.end() ? nullptr : found->get();
    }
    return const_cast<Node*>(node);
}

void Node::setParent(Handle<Node> parent, Keep keep) {
    // Starts at the new parent itself, so a node as its own parent is refused as well, before
    // anything has changed.
    for (const Node* node = parent.get(); node; node = node->above)
        if (node == this) throw std::logic_error("a node cannot stand below itself: " + path());
    // Read before the move, as both are computed through the old parent.
    const vec3 oldPosition = position();
    const quat oldRotation = rotation();
    if (parent.get() != above) {
        auto& old = Life::siblings(*this);
        const auto place = placeOf(old, this);
        if (place == old.end()) throw std::logic_error("this node is not in the tree yet: " + name);
        // Ownership is taken out first; erasing the place while it still held the node would
        // delete the node in the middle of its own method.
        std::unique_ptr<Node> self = std::move(*place);
        old.erase(place);
        if (above) for (const auto& part : above->parts) part->treeChanged();
        above = parent.get();
        Life::siblings(*this).push_back(std::move(self));
        moved();
        Life::tellOfTree(*this);
    }
    // Position and rotation in the world are restored, but the scale is not: the node takes on
    // that of its new parent.
    if (keep == Keep::world) {
        setPosition(oldPosition);
        setRotation(oldRotation);
    }
    Life::refresh(*this);
}

int Node::index() const {
    auto& list = Life::siblings(const_cast<Node&>(*this));
    return static_cast<int>(placeOf(list, this) - list.begin());
}

void Node::setIndex(int wanted) {
    auto& list = Life::siblings(*this);
    const auto from = placeOf(list, this);
    const int last = static_cast<int>(list.size()) - 1;
    // Negative or too large means the last place.
    const auto to = list.begin() + (wanted < 0 ? last : std::min(wanted, last));
    // Shifts what lies between by one and keeps its order: moving A to 2 in A B C D gives B C A D.
    if (to > from) std::rotate(from, from + 1, to + 1);
    else std::rotate(to, from, from + 1);
    Life::tellOfTree(*this);
}

// Looks at the node itself, then depth first through its children. With skip, a node out of the
// tree hides everything below it.
Handle<Node> Node::find(std::string_view wanted, Inactive inactive) {
    if (inactive == Inactive::skip && !inTree) return {};
    if (name == wanted) return this;
    for (const auto& one : children)
        if (Handle<Node> found = one->find(wanted, inactive)) return found;
    return {};
}

std::string Node::path() const { return above ? above->path() + "/" + name : name; }

void Node::send(std::string_view call, const Value& argument, Reach reach) {
    const Handle<Node> self = this;
    // A part at rest still gets the call, as long as its node is in the tree. The call may end the
    // node or change its parts, so both are tested in every round.
    for (size_t i = 0; self && inTree && i < parts.size(); ++i) {
        const auto& calls = parts[i]->type().calls;
        if (const auto found = calls.find(call); found != calls.end())
            guarded(this, [&] { found->second(*parts[i], argument); });
    }
    for (size_t i = 0; reach == Reach::tree && self && i < children.size(); ++i) children[i]->send(call, argument, reach);
}

Handle<Node> newNode(std::string_view name, Handle<Node> parent) { return Life::enter(Life::outside(name), parent); }

// Builds the copy outside the tree, where nothing wakes, and notes for each old id the new object.
// Handles in copied fields still point at the originals until clone() redirects them.
std::unique_ptr<Node> Life::copy(const Node& from, std::unordered_map<int, Object*>& copies) {
    std::unique_ptr<Node> node = outside(from.name);
    node->tag = from.tag;
    node->layer = from.layer;
    node->isActive = from.isActive;
    node->place = from.place, node->turn = from.turn, node->size = from.size;
    copies[from.id()] = node.get();
    for (const auto& part : from.parts) {
        Component& made = append(*node, part->type(), part->isOn);
        copies[part->id()] = &made;
        if (part->type().record) copyFields(*part->type().record, part.get(), &made);
    }
    for (const auto& child : from.children) append(*node, copy(*child, copies));
    return node;
}

Handle<Node> Life::clone(const Node& source, Handle<Node> parent, Keep keep) {
    std::unordered_map<int, Object*> copies;
    std::unique_ptr<Node> node = copy(source, copies);
    // A handle to something inside the source becomes one to its counterpart; a handle to anything
    // else stays as it is.
    const auto inCopy = [&](AnyHandle old) {
        const auto found = copies.find(old.id());
        return found == copies.end() ? old : AnyHandle(found->second);
    };
    for (const auto& [id, object] : copies)
        if (auto* part = dynamic_cast<Component*>(object); part && part->type().record)
            replaceHandles(*part->type().record, part, inCopy);
    if (keep == Keep::world) {
        node->place = parent ? parent->toLocal(source.position()) : source.position();
        node->turn = parent ? parent->rotation().inverse() * source.rotation() : source.rotation();
    }
    // Comes last, so that the first callbacks find fields, handles and placement complete.
    return enter(std::move(node), parent);
}

Handle<Node> clone(Handle<Node> source, Handle<Node> parent, Keep keep) { return Life::clone(*source, parent, keep); }

// ---- the end ----

void destroy(AnyHandle handle, double after) {
    // Only makes a note, and bury() does the work once its time reaches the sum: at 10 with a
    // delay of 2.5, that is 12.5. Negative delays count as 0.
    if (handle) world().doomed.emplace_back(Life::now + std::max(after, 0.0), handle);
}

// The flag goes up first, so a callback that ends the part again changes nothing. Routines stop
// before switchedOff() and ending() run, and ending() is kept for parts that had their created().
void Life::endPart(Component& part) {
    if (part.hasEnded) return;
    part.hasEnded = true;
    frameRoutines().stopOwnedBy(static_cast<RoutineOwner>(part.id()));
    rest(part);
    if (part.wasCreated) guarded(part.node.get(), [&] { part.ending(); });
}

void Life::endTree(Node& node) {
    for (size_t i = 0; i < node.parts.size(); ++i) endPart(*node.parts[i]);
    for (size_t i = 0; i < node.children.size(); ++i) endTree(*node.children[i]);
}

// Called after endTree, when the last callbacks of the whole subtree are over.
void Life::forgetTree(Node& node) {
    for (const auto& part : node.parts) forget(*part);
    for (const auto& child : node.children) forgetTree(*child);
    forget(node);
    node.inTree = false;
}

void destroyNow(AnyHandle handle) {
    if (Object* object = handle.object()) Life::end(*object);
}

void Life::end(Object& object) {
    if (object.hasEnded) return;                       // it is ending already: this call comes from its last callback
    // Moves the object to ended instead of freeing it, because one of its own methods may still be
    // running further up the call stack.
    const auto moveOut = [](auto& list, const auto* one) {
        const auto place = placeOf(list, one);
        world().ended.push_back(std::move(*place));
        list.erase(place);
    };
    if (auto* part = dynamic_cast<Component*>(&object)) {
        auto& list = part->node->parts;                // stays, even if the last callback ends the node
        endPart(*part);
        forget(*part);
        moveOut(list, part);
    } else {
        Node& node = static_cast<Node&>(object);
        node.hasEnded = true;
        endTree(node);
        forgetTree(node);
        moveOut(siblings(node), &node);
        // Told only now, when the node is gone from the list of children.
        if (node.above) for (const auto& part : node.above->parts) part->treeChanged();
    }
}

void Life::bury(double time) {
    now = time;
    // Collected first, because ending an object runs callbacks that may call destroy() and so
    // change doomed during the walk.
    std::vector<std::pair<double, AnyHandle>> due;
    std::erase_if(world().doomed, [&](const auto& one) {
        if (one.first > time) return false;
        due.push_back(one);
        return true;
    });
    for (const auto& [when, handle] : due) destroyNow(handle);
    world().ended.clear();
    std::erase_if(world().leaving, [](AnyHandle one) { return !one; });
    for (auto& list : world().listeners) std::erase_if(list, [](const auto& one) { return !one; });
}

// Roots are only marked and doomed here; they end at the next bury(). Until then leaving hides
// them from sceneRoots() and findNode(), and keeps a second call from dooming them again.
void Life::endScene() {
    for (const auto& root : world().roots) {
        if (contains(world().kept, root.get()) || contains(world().leaving, root.get())) continue;
        world().leaving.push_back(root.get());
        destroy(root.get());
    }
}

void Life::endAll() {
    while (!world().roots.empty()) destroyNow(world().roots.back().get());
    // This also drops the layer names, so nameLayers() has to be called again before layers are
    // used.
    world() = {};
}

void keepOverScenes(Handle<Node> node) {
    // endScene() looks at roots alone, so a node can be kept only as one of them.
    if (node->parent()) node->setParent({}, Keep::world);
    if (!contains(world().kept, node)) world().kept.push_back(node);
}

std::vector<Handle<Node>> sceneRoots() {
    std::vector<Handle<Node>> roots;
    for (const auto& root : world().roots)
        if (!contains(world().leaving, root.get())) roots.push_back(root.get());
    return roots;
}

Handle<Node> findNode(std::string_view name) {
    for (Handle<Node> root : sceneRoots())
        if (Handle<Node> found = root->find(name, Inactive::skip)) return found;
    return {};
}

// ---- placement ----

void Node::moved() {
    // Holds because matrix() freshens everything above a node before the node itself: a fresh node
    // never stands below an old one.
    if (worldIsOld) return;                            // then everything below is old as well
    worldIsOld = true;
    for (const auto& child : children) child->moved();
}

const mat4& Node::matrix() const {
    // Layout that is still pending may move nodes, so it comes before the cached matrix is judged.
    if (settleLayout) settleLayout();
    if (worldIsOld) {
        const mat4 own = mat4::place(place, turn, size);
        world = above ? above->matrix() * own : own;
        worldIsOld = false;
    }
    return world;
}

// Multiplies the turns up to the root on every call, without a cache and without regard to scale.
quat Node::rotation() const { return above ? above->rotation() * turn : turn; }
/// A rectangle's offset from its anchors follows.
void Node::putAt(vec3 value) {
    Box* const rectangle = box();
    if (rectangle && settleLayout) settleLayout();
    // The rectangle is told while place still holds the old value.
    if (rectangle) rectangle->follow(value.xy());
    place = value;
}
Box* Node::box() const {
    for (const auto& part : parts)
        if (Box* found = part->asBox()) return found;
    return nullptr;
}
void Node::setLocalPosition(vec3 value) { putAt(value); moved(); }
void Node::setLocalRotation(quat value) { turn = value; moved(); }
void Node::setLocalScale(vec3 value) { size = value; moved(); }
void Node::setLocal(vec3 position, quat rotation) { putAt(position); turn = rotation; moved(); }
void Node::setPosition(vec3 value) { setLocalPosition(above ? above->toLocal(value) : value); }
// Takes the parent's rotation off again: below a parent turned by 90 degrees, a wanted 120 about
// the same axis becomes 30.
void Node::setRotation(quat value) { setLocalRotation(above ? above->rotation().inverse() * value : value); }

// ---- layers ----

void nameLayers(std::vector<std::string> names) { world().layers = std::move(names); }

int layerNamed(std::string_view name) {
    const auto found = std::ranges::find(world().layers, name);
    return found == world().layers.end() ? -1 : static_cast<int>(found - world().layers.begin());
}

// The third layer has number 2 and gives 4. An unknown name gives 0, which matches no layer. The
// shift needs numbers below 32.
uint32_t sightOf(std::string_view layer) {
    const int number = layerNamed(layer);
    return number < 0 ? 0 : 1u << number;
}

std::string layerName(int number) {
    const auto& names = world().layers;
    return number >= 0 && number < static_cast<int>(names.size()) ? names[static_cast<size_t>(number)] : "";
}

void Node::setLayer(std::string_view wanted, Reach reach) {
    const int number = layerNamed(wanted);
    if (number < 0) return XLogger::LogWarningFormat("unknown layer {0}", wanted);
    // A lambda cannot name itself, so it receives itself as an argument in order to go down the
    // tree.
    const auto set = [number, reach](const auto& self, Node& node) -> void {
        node.layer = number;
        if (reach == Reach::tree) for (const auto& child : node.children) self(self, *child);
    };
    set(set, *this);
}

}  // namespace engine
