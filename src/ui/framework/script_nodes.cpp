#include "ui/framework/script_nodes.h"

#include "engine/node.h"
#include "scripting/script_class.h"

using Node = engine::Handle<engine::Node>;

const Record& scriptNodes() {
    static constexpr std::array fields{Field{"name", offsetof(engine::Node, name), &typeOf<std::string>, {}},
                                       Field{"tag", offsetof(engine::Node, tag), &typeOf<std::string>, {}},
                                       Field{"layer", offsetof(engine::Node, layer), &typeOf<int>, {}}};
    static constexpr Record record{.name = "GameObject", .fields = fields};
    return record;
}

static void setActive(Node node, bool active) { node->setActive(active); }
static bool active(Node node) { return node->active(); }
static bool activeInTree(Node node) { return node->activeInTree(); }
static Node parent(Node node) { return node->parent(); }
static void setParent(Node node, Node parent, bool keepsPlace) {
    node->setParent(parent, keepsPlace ? engine::Keep::world : engine::Keep::local);
}
static Node child(Node node, const std::string& path) { return node->child(path); }
static Node childAt(Node node, int index) { return node->child(index); }
static int childCount(Node node) { return node->childCount(); }
static engine::Handle<engine::Component> get(Node node, const std::string& type) { return node->get(type); }
static void setIndex(Node node, int index) { node->setIndex(index); }
static vec3 position(Node node) { return node->position(); }
static void setPosition(Node node, vec3 place) { node->setPosition(place); }
static vec3 localPosition(Node node) { return node->localPosition(); }
static void setLocalPosition(Node node, vec3 place) { node->setLocalPosition(place); }
static vec3 localEuler(Node node) { return node->localEuler(); }
static void setLocalEuler(Node node, vec3 degrees) { node->setLocalEuler(degrees); }
static vec3 localScale(Node node) { return node->localScale(); }
static void setLocalScale(Node node, vec3 scale) { node->setLocalScale(scale); }

/// "hall/captain": from a root of the scene on, inactive ones too.
static Node find(const std::string& path) {
    const size_t end = std::min(path.find('/'), path.size());
    for (const Node& root : engine::sceneRoots())
        if (root->name == path.substr(0, end)) return end == path.size() ? root : root->child(path.substr(end + 1));
    return {};
}

void offerNodesToScripts() {
    offerFunctions("GameObject", {method<&find>("find")});
#define OFFER(_, name) method<&name>(#name),
    offeredToScripts().push_back({"GameObject",
                                  &scriptNodes(),
                                  {EACH(OFFER, , setActive, active, activeInTree, parent, setParent, child, childAt,
                                        childCount, get, setIndex, position, setPosition, localPosition,
                                        setLocalPosition, localEuler, setLocalEuler, localScale, setLocalScale)},
                                  false});
#undef OFFER
}
