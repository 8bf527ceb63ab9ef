/*
 * Turns JSON into trees of nodes, and nodes back into JSON. instantiate calls build, which makes
 * the nodes depth first and fills their components through readFields and readValue. References to
 * nodes wait in a Building until all ids of that file are known; then they are resolved, and
 * Life::enter brings the tree into the scene. save works in three passes: nameAll gives ids, write
 * puts down what differs from the usual values and notes which ids are used, and dropIds removes
 * the idle ones. Node::Origin joins both ways, for it records what came from a nested template and
 * need not be written again.
 */
#include "engine/template.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/life.h"
#include "engine/ui_box.h"

namespace engine {

using Json = nlohmann::ordered_json;

namespace {

constexpr int deepest = 32;                            // templates inside templates; more is a circle

/// One file being built: its ids, and the references that wait until all nodes stand.
struct Building {
    std::string path;
    std::map<std::string, Node*> ids;
    // `at` is the address of the handle inside its component, so nothing may move that field
    // before the reference is resolved.
    struct Reference { const EngineOps* ops; void* at; std::string id; };
    std::vector<Reference> references;

    template <class... Values> void complain(const char* format, const Values&... values) const {
        XLogger::LogWarning(path + ": " + formatText(format, values...));
    }
};

void readValue(Building&, const Json&, const FieldType&, void* at, const std::string& place);

/// What a field is called in templates. "type" is taken there: it names the component.
const char* keyOf(const Field& field) { return field.notes.json ? field.notes.json : field.name; }
const Field* fieldFor(const Record& record, std::string_view key) {
    const Field* found = nullptr;
    // The search runs through all fields, so if two share a key, the later one is found.
    eachField(record, [&](const Field& field) { if (key == keyOf(field)) found = &field; });
    return found;
}

void readFields(Building& building, const Json& json, const Record& record, void* at, const std::string& place,
                const std::set<std::string_view>& others = {}) {
    // The JSON leads, not the record: a field that it does not name keeps its value. `others` are
    // keys that the caller reads itself, which therefore bring no warning.
    for (const auto& [key, value] : json.items()) {
        if (const Field* field = fieldFor(record, key)) readValue(building, value, *field->type, field->of(at), place + "." + key);
        else if (!others.contains(key)) building.complain("{0} has no field {1}", place, key);
    }
}

void readValue(Building& building, const Json& json, const FieldType& type, void* at, const std::string& place) {
    // A value that does not fit costs a warning, and building goes on with the rest.
    const auto wrong = [&] { building.complain("{0}: {1} does not fit here", place, json.dump()); };
    // Only the low bytes are copied, so a number too large for its field wraps: 300 in one byte
    // becomes 44.
    const auto integer = [&](int64_t value) { std::memcpy(at, &value, type.width); };       // little-endian, like all our machines
    const auto real = [&](double value, uint8_t width, void* to) {
        const float single = static_cast<float>(value);
        if (width == 8) std::memcpy(to, &value, 8); else std::memcpy(to, &single, 4);
    };
    switch (type.shape) {
        case Shape::boolean: if (json.is_boolean()) *static_cast<bool*>(at) = json.get<bool>(); else wrong(); break;
        case Shape::integer: if (json.is_number_integer()) integer(json.get<int64_t>()); else wrong(); break;
        case Shape::real: if (json.is_number()) real(json.get<double>(), type.width, at); else wrong(); break;
        case Shape::text: if (json.is_string()) *static_cast<std::string*>(at) = json.get<std::string>(); else wrong(); break;
        case Shape::enumeration:
            if (const auto value = json.is_string() ? type.names().valueOf(json.get<std::string>()) : std::nullopt) integer(*value);
            else wrong();
            break;
        case Shape::raws:
            if (!json.is_array() || json.size() != type.parts) return wrong();
            // Parts are written as they are read: [1, "x", 3] sets the first, warns, and leaves
            // the other two as they were.
            for (size_t i = 0; i < type.parts; ++i) {
                if (!json[i].is_number()) return wrong();
                char* part = static_cast<char*>(at) + i * type.width;
                const int64_t whole = type.isFloat ? 0 : json[i].get<int64_t>();
                if (type.isFloat) real(json[i].get<double>(), type.width, part); else std::memcpy(part, &whole, type.width);
            }
            break;
        case Shape::record: if (json.is_object()) readFields(building, json, type.record(), at, place); else wrong(); break;
        case Shape::list:
            if (!json.is_array()) return wrong();
            // The list gets its size before any item is read, since references keep addresses
            // inside the items. It may refuse the size, so the loop stops at the shorter of the
            // two.
            type.list->resize(at, json.size());
            for (size_t i = 0; i < std::min(json.size(), type.list->size(at)); ++i)
                readValue(building, json[i], *type.item, type.list->at(at, i), place + "[" + std::to_string(i) + "]");
            break;
        case Shape::optional: case Shape::pointer:
            // Null empties the holder; anything else makes a value in it first, which is then read
            // like a plain field.
            if (json.is_null()) type.holder->clear(at);
            else if (void* made = type.holder->make(at)) readValue(building, json, *type.item, made, place);
            break;
        case Shape::custom:
            if (!isOfScene(type) || !json.is_string()) return wrong();
            if (engineOps(type).isHandle) {
                // The node may come later in the file, so only the address and the id are kept for
                // now. Assets do not depend on the tree and are loaded at once; an empty name
                // leaves the field alone.
                building.references.push_back({&engineOps(type), at, json.get<std::string>()});
            } else if (const std::string asset = json.get<std::string>(); !asset.empty()) {
                engineOps(type).load(at, asset);
                if (engineOps(type).path(at).empty()) building.complain("{0}: there is no asset {1}", place, asset);
            }
            break;
    }
}

// Makes one node with all below it. A node that is no object throws, as does a name, tag, layer or
// active of the wrong type, and that gives up the whole template; an unknown key or component only
// costs a warning. `depth` grows with each template inside another, not with each child. A
// template that uses itself is therefore built down to depth 32, where a plain node ends the
// chain.
std::unique_ptr<Node> build(Building& building, const Json& json, int depth) {
    if (!json.is_object()) throw std::runtime_error("a node must be an object, not " + json.dump().substr(0, 60));
    std::unique_ptr<Node> node;
    const std::string use = json.value("use", ""), id = json.value("id", "");
    if (!use.empty()) {
        const Asset<Template> used = load<Template>(use);
        if (!used) building.complain("there is no template {0}", use);
        else if (depth >= deepest) building.complain("{0} contains itself", use);
        else {
            // A nested template has ids of its own, so the same id may stand in both files without
            // a clash. Its references are resolved right here, because the ids are gone after this
            // block; the outer file can refer to its root only, by the id given beside `use`.
            Building inner{used->path, {}, {}};
            node = build(inner, *used->content, depth + 1);
            for (const auto& reference : inner.references) {
                const auto found = inner.ids.find(reference.id.substr(std::min<size_t>(1, reference.id.size())));
                if (found != inner.ids.end()) *static_cast<AnyHandle*>(reference.at) = reference.ops->pick(*found->second);
                else inner.complain("there is no node {0}", reference.id);
            }
        }
    }
    // If the template is missing or too deep, a plain node takes its place, and what this file
    // adds is still put on it.
    if (!node) node = Life::outside("node");
    // This must come before the file's own components and children are added, because the counts
    // mark where those begin. If the template brought two components, the file's first one has
    // index 2, and write starts there. It also replaces the origin that the inner build left on
    // the same node.
    node->origin = std::make_unique<Node::Origin>(id, use, node->components().size(), static_cast<size_t>(node->childCount()));
    // If an id is given twice, the node built later gets it.
    if (!id.empty()) building.ids[id] = node.get();

    // What the file does not say stays as the used template left it, hence the node's present
    // values as defaults.
    node->name = json.value("name", node->name);
    node->tag = json.value("tag", node->tag);
    const auto vector = [&](const char* key, vec3 value) {
        if (json.contains(key)) readValue(building, json[key], typeOf<vec3>, &value, key);
        return value;
    };
    node->setLocalPosition(vector("position", node->localPosition()));
    // The default here is no rotation at all, so without this test a nested template would lose
    // its own.
    if (json.contains("rotation")) node->setLocalEuler(vector("rotation", {}));
    node->setLocalScale(vector("scale", node->localScale()));
    if (json.contains("layer")) node->setLayer(json["layer"].get<std::string>(), Reach::node);
    if (json.contains("active")) node->setActive(json["active"].get<bool>());

    // `sky` and `ambient` are accepted without a warning, though nothing in this function reads
    // them.
    static const std::set<std::string_view> known{"name", "tag", "layer", "active", "position", "rotation", "scale",
                                                  "id", "use", "components", "nodes", "sky", "ambient"};
    for (const auto& [key, value] : json.items())
        if (!known.contains(key)) building.complain("a node has no {0}", key);

    for (const Json& part : json.value("components", Json::array())) {
        const std::string typeName = part.value("type", "");
        const ComponentType* type = findType(typeName);
        if (!type) continue;                           // it has been logged
        Component& made = Life::append(*node, *type, part.value("on", true));
        // For a component without fields: every key but `type` and `on` is then reported as
        // unknown.
        static const Record none{};
        readFields(building, part, type->record ? *type->record : none, &made, node->name + "." + typeName, {"type", "on"});
    }
    for (const Json& child : json.value("nodes", Json::array())) Life::append(*node, build(building, child, depth));
    return node;
}

// ---- and back ----

/// The shortest text that reads back as the same float, so that 0.1 stays 0.1.
Json number(float value) {
    char text[32];
    const auto [end, error] = std::to_chars(text, text + sizeof text, value);
    // Widened directly, the float 0.1 would be written as 0.10000000149011612. Going through its
    // shortest text gives the double that prints as 0.1.
    double shortest = 0;
    std::from_chars(text, end, shortest);
    // Whole numbers are written without a fraction, 2 and not 2.0. The limit keeps the conversion
    // well within 64 bits.
    if (shortest == std::floor(shortest) && std::abs(shortest) < 1e15) return static_cast<int64_t>(shortest);
    return shortest;
}

int64_t wholeAt(const FieldType& type, const void* at) {
    int64_t value = 0;
    std::memcpy(&value, at, type.width);
    // Copies the sign into the upper bytes: -2 in one byte is read as 254, and shifting it up by
    // 56 bits and back makes it -2 again.
    if (type.isSigned && type.width < 8) value = value << (64 - 8 * type.width) >> (64 - 8 * type.width);
    return value;
}

using Ids = std::map<int, std::string>;                // of nodes and components, by object id

// The counterpart of readValue, shape by shape. Records inside a field are written with all their
// fields; only write leaves out usual values, and only for whole fields of a component.
Json writeValue(const FieldType& type, const void* at, const Ids& ids) {
    switch (type.shape) {
        case Shape::boolean: return *static_cast<const bool*>(at);
        case Shape::integer: return wholeAt(type, at);
        case Shape::real: return type.width == 4 ? number(*static_cast<const float*>(at)) : Json(*static_cast<const double*>(at));
        case Shape::text: return *static_cast<const std::string*>(at);
        case Shape::enumeration: return std::string(type.names().nameOf(wholeAt(type, at)));
        case Shape::raws: {
            Json parts = Json::array();
            FieldType part = type;
            for (int i = 0; i < type.parts; ++i) {
                const char* place = static_cast<const char*>(at) + i * type.width;
                parts.push_back(type.isFloat ? number(*reinterpret_cast<const float*>(place)) : Json(wholeAt(part, place)));
            }
            return parts;
        }
        case Shape::record: {
            Json fields = Json::object();
            eachField(type.record(), [&](const Field& field) { fields[keyOf(field)] = writeValue(*field.type, field.of(at), ids); });
            return fields;
        }
        case Shape::list: {
            Json items = Json::array();
            for (size_t i = 0; i < type.list->size(at); ++i)
                items.push_back(writeValue(*type.item, type.list->at(const_cast<void*>(at), i), ids));
            return items;
        }
        case Shape::optional: case Shape::pointer: {
            const void* held = type.holder->get(const_cast<void*>(at));
            // An empty holder becomes null, which readValue takes as the order to clear it.
            return held ? writeValue(*type.item, held, ids) : Json();
        }
        case Shape::custom: {
            if (!isOfScene(type)) return {};
            if (!engineOps(type).isHandle) return engineOps(type).path(at);
            // A component is listed under its node's id, so a handle to either gives the same
            // text, and the field's type decides on reading which of them is picked. What lies
            // outside the saved tree has no id and becomes an empty text.
            const auto found = ids.find(static_cast<const AnyHandle*>(at)->id());
            return found == ids.end() ? Json("") : Json("#" + found->second);
        }
    }
    return {};
}

void nameAll(const Node& node, Ids& ids, std::set<std::string>& taken) {
    std::string id = node.origin ? node.origin->id : "";
    // An id from the file is tried first, then the name, then the name with a number: three nodes
    // named cell without ids become cell, cell2 and cell3. The loop also ends for a node without a
    // name, which gets 2 when the empty id is refused.
    for (int i = 2; id.empty() || !taken.insert(id).second; ++i) id = i == 2 ? node.name : node.name + std::to_string(i - 1);
    ids[node.id()] = id;
    for (const auto& part : node.components()) ids[part->id()] = id;
    for (int i = 0; i < node.childCount(); ++i) nameAll(*node.child(i), ids, taken);
}

void collectReferences(const Json& json, std::set<std::string>& used) {
    // Any text that starts with # counts, even if it is no reference. At worst this keeps an id
    // that nobody needs.
    if (json.is_string() && json.get_ref<const std::string&>().starts_with('#')) used.insert(json.get<std::string>().substr(1));
    else if (json.is_structured()) for (const Json& part : json) collectReferences(part, used);
}

Json write(const Node& node, const Ids& ids, std::set<std::string>& used) {
    Json json = Json::object();
    const Node::Origin none, &origin = node.origin ? *node.origin : none;
    // Written for every node at first, since a reference to it may turn up later in the tree.
    json["id"] = ids.at(node.id());
    json["name"] = node.name;
    if (!origin.use.empty()) json["use"] = origin.use;
    if (!node.tag.empty()) json["tag"] = node.tag;
    if (node.layer) json["layer"] = layerName(node.layer);
    if (!node.active()) json["active"] = false;
    const auto vector = [&](const char* key, vec3 value, vec3 usual) { if (value != usual) json[key] = writeValue(typeOf<vec3>, &value, ids); };
    vector("position", node.localPosition(), {});
    if (node.localRotation() != quat{}) {              // degrees come back from the quaternion a little off
        const vec3 degrees = node.localEuler();
        // Rounded to thousandths, so that 89.99999 is written as 90.
        const auto tidy = [](float angle) { return std::round(angle * 1000) / 1000; };
        vector("rotation", {tidy(degrees.x), tidy(degrees.y), tidy(degrees.z)}, {-1, -1, -1});
    }
    vector("scale", node.localScale(), vecOne);

    Json parts = Json::array(), children = Json::array();
    // Components that the nested template brought are skipped, and so are its children below;
    // `use` stands for them.
    for (size_t i = origin.parts; i < node.components().size(); ++i) {
        const Component& part = *node.components()[i];
        Json entry{{"type", part.type().name}};
        if (!part.on()) entry["on"] = false;
        if (part.type().record) {
            // A fresh component supplies the usual values. Both sides are compared as JSON, which
            // works for every shape of field without a comparison of its own.
            const std::unique_ptr<Component> usual(part.type().make());
            eachField(*part.type().record, [&](const Field& field) {
                Json value = writeValue(*field.type, field.of(&part), ids);
                if (value != writeValue(*field.type, field.of(usual.get()), ids)) entry[keyOf(field)] = std::move(value);
            });
        }
        // Only what is really written is searched, so a reference that was left out does not keep
        // an id alive.
        collectReferences(entry, used);
        parts.push_back(std::move(entry));
    }
    for (int i = static_cast<int>(origin.children); i < node.childCount(); ++i) children.push_back(write(*node.child(i), ids, used));
    if (!parts.empty()) json["components"] = std::move(parts);
    if (!children.empty()) json["nodes"] = std::move(children);
    return json;
}

/// Ids that no reference uses and that no file has given say nothing.
void dropIds(const Node& node, Json& json, const std::set<std::string>& used) {
    if (!(node.origin && !node.origin->id.empty()) && !used.contains(json["id"])) json.erase("id");
    // The written nodes begin after those of the nested template: if it brought three children,
    // nodes[0] is child 3. This must match the start of the loop in write.
    const int first = node.origin ? static_cast<int>(node.origin->children) : 0;
    if (json.contains("nodes"))
        for (size_t i = 0; i < json["nodes"].size(); ++i) dropIds(*node.child(first + static_cast<int>(i)), json["nodes"][i], used);
}

}  // namespace

std::shared_ptr<Template> AssetKind<Template>::read(std::span<const uint8_t> bytes, const std::string& path) {
    // The last argument lets template files contain comments. Malformed JSON throws.
    return std::make_shared<Template>(path, std::make_shared<Json>(Json::parse(bytes.begin(), bytes.end(), nullptr, true, true)));
}
std::shared_ptr<Template> AssetKind<Template>::standIn() {
    return std::make_shared<Template>("broken", std::make_shared<Json>(Json{{"name", "broken"}}));
}

Handle<Node> instantiate(const Asset<Template>& asset, Handle<Node> parent, Keep keep) {
    if (!asset) return XLogger::LogWarning("a template is missing"), Handle<Node>();
    // Layout rests while the tree is incomplete; every way out of this function ends the pause.
    std::optional<LayoutPause> pause(std::in_place);
    Building building{asset->path, {}, {}};
    std::unique_ptr<Node> node;
    // After a failure the caller gets an empty handle, and nothing has entered the scene.
    if (!runGuarded(asset->path, [&] { node = build(building, *asset->content, 0); })) return {};
    // All ids of the file are known by now, so a reference may point forward as well as back. One
    // without # is treated as unknown.
    for (const auto& [ops, at, id] : building.references) {
        const auto found = id.starts_with('#') ? building.ids.find(id.substr(1)) : building.ids.end();
        if (found == building.ids.end()) building.complain("there is no node {0}", id);
        else if (!(*static_cast<AnyHandle*>(at) = ops->pick(*found->second))) building.complain("node {0} has no such component", id);
    }
    // The file's position and rotation are then meant in the world and are turned into the
    // parent's terms before the node is put below it. With an unturned, unscaled parent at (10, 0,
    // 0), a position of (12, 0, 0) becomes (2, 0, 0). The scale stays as it is.
    if (keep == Keep::world && parent) {
        const quat rotation = node->localRotation();
        node->setLocal(parent->toLocal(node->localPosition()), parent->rotation().inverse() * rotation);
    }
    pause.reset();                                     // whoever wakes up may measure
    return Life::enter(std::move(node), parent);
}

// Fills a plain record with the same rules and warnings as a component's fields; `path` serves
// only to name the source in them. Nothing is caught here, so malformed JSON throws to the caller.
void readRecord(std::span<const uint8_t> json, const Record& record, void* at, const std::string& path) {
    Building building{path, {}, {}};
    readFields(building, Json::parse(json.begin(), json.end(), nullptr, true, true), record, at, record.name);
}

// The order of the passes matters: write needs the ids of nodes it has not reached yet, and
// dropIds needs every reference in the tree. The node must exist, and it is not changed; ids made
// up here live only in the text.
std::string save(Handle<Node> node) {
    Ids ids;
    std::set<std::string> taken, used;
    nameAll(*node, ids, taken);
    Json json = write(*node, ids, used);
    dropIds(*node, json, used);
    return json.dump(2) + "\n";
}

}  // namespace engine
