/*
 * Builds behaviour trees from JSON or compiled bytes and hands them out by name from a cache. JSON
 * is parsed into nodes, compiled and read back, so both sources end in readTree. A loaded tree is
 * then woken, which fetches the trees it refers to through the same cache. Failures are kept as
 * text in a second table, from which addFaults collects them. The coach conversion works on
 * finished nodes and touches neither table.
 */
#include "ai/tree_files.h"

#include <algorithm>
#include <map>

#include "ai/leaf.h"
#include "core/format.h"
#include "core/log.h"
#include "core/utf8.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

// ---- from JSON ----

namespace {

Task taskOf(const Json& json, const std::string& place);

// Children keep the order of the list. The index goes into the place, so an error in the second
// child of a root selector is reported at "x.json.Selector[1]".
template <class T> Task listOf(const Json& json, const std::string& place) {
    if (!json.isList()) throw JsonError(place + ": not a list of nodes");
    auto node = std::make_unique<T>();
    for (size_t i = 0; i < json.size(); ++i)
        node->mChilds.push_back(taskOf(json[i], formatText("{0}[{1}]", place, i)));
    return node;
}

// The inner kinds are compared before findLeaf is asked, so a leaf with one of these four names
// could not be reached.
Task taskOf(const std::string& kind, const Json& json, const std::string& place) {
    if (kind == "Selector") return listOf<Selector_BTree>(json, place);
    if (kind == "Sequence") return listOf<Sequence_BTree>(json, place);
    if (kind == "Inverter") {
        auto node = std::make_unique<Inverter_BTree>();
        node->mChild = taskOf(json, place);
        return node;
    }
    if (kind == "Reference") {
        auto node = std::make_unique<Reference_BTree>();
        // Only the name is kept here; the tree behind it is fetched in OnAwake.
        node->ReferName = json.asText();
        return node;
    }
    const Leaf* leaf = findLeaf(kind);
    if (!leaf) throw JsonError(place + ": there is no such leaf");
    auto node = std::make_unique<Leaf_BTree>(*leaf);
    std::vector<std::string> unknown;
    // A leaf written as a bare name comes with a null value and keeps its defaults. Names that
    // match no setting are collected, and the first one is reported.
    if (!json.isNull()) mergeJson(json, *leaf->settings().type, node->settings, place, &unknown);
    if (!unknown.empty()) throw JsonError(formatText("{0}: there is no setting {1}", place, unknown.front()));
    return node;
}

// Bare text returns early and gets no label. An object must have exactly one key besides the three
// label keys, and that key is the kind.
Task taskOf(const Json& json, const std::string& place) {
    if (json.isText()) return taskOf(json.asText(), {}, formatText("{0}.{1}", place, json.asText()));
    Task node;
    for (const auto& [key, value] : json.members()) {
        if (key == "Name" || key == "FriendlyName" || key == "Disabled") continue;
        const std::string inside = formatText("{0}.{1}", place, key);
        if (node) throw JsonError(inside + ": a second node in one place");
        node = taskOf(key, value, inside);
    }
    if (!node) throw JsonError(place + ": not a node");
    node->label = std::make_unique<NodeLabel>(json["Name"].asText(), json["FriendlyName"].asText(), json["Disabled"].asBool());
    return node;
}

}  // namespace

Task parseTree(std::string_view json, std::string_view file) { return taskOf(parseJson(json, file), std::string(file)); }

// ---- compiled ----

std::vector<uint8_t> compileTree(const ITask_BTree& root) {
    Writer out;
    ITask_BTree::writeMember(out, &root);
    if (!out.ok()) throw std::runtime_error(out.error());
    return {out.bytes().begin(), out.bytes().end()};
}

Task readTree(std::span<const uint8_t> compiled) {
    Reader in(compiled);
    Task root = ITask_BTree::readMember(in);
    if (!in.ok()) throw std::runtime_error(in.error());
    // A null root can be read without a reader error, so it needs a check of its own.
    if (!root) throw std::runtime_error("the tree has no node");
    return root;
}

// ---- for the coach mode ----

void makeCoachTree(Task& task) {
    for (Task& child : task->children()) makeCoachTree(child);
    const auto* node = dynamic_cast<const Leaf_BTree*>(task.get());
    if (!node) return;
    Task made = std::make_unique<UnKnown_BTree>();
    // "ActionGetBall" becomes "CActionGetBall" if there is such a leaf.
    if (const Leaf* twin = findLeaf("C" + std::string(node->leaf.name))) {
        // No list for unknown names is passed to the merge, so settings that the twin lacks are
        // dropped without an error.
        auto leaf = std::make_unique<Leaf_BTree>(*twin);
        // Enumerations go over as numbers: their names may differ.
        mergeJson(parseJson(toJson(*node->leaf.settings().type, node->settings)), *twin->settings().type, leaf->settings);
        made = std::move(leaf);
    }
    // The label must move first: the assignment below lets go of the old node, to which `node`
    // still points.
    made->label = std::move(task->label);
    task = std::move(made);
}

// ---- by name ----

// What leaves look at is checked when a tree is loaded, so each kind of view has its own. Null: it is being read.
static std::map<std::pair<std::string, const ViewKind*>, std::shared_ptr<const XBehaviorTree>> trees;
// Keyed by address, so it must be emptied together with `trees`: a new tree could get the address
// of a freed one and inherit its fault.
static std::map<const XBehaviorTree*, std::string> wrong;  // why a tree could not be read

static Task loadTree(const std::string& name) {
    if (name.find_first_of("/\\") != name.npos) throw std::runtime_error("a tree has a name, not a path");
    // The prefix is compared in lower case, so "Coach_X" goes to the coach folder, too. Packed
    // files are looked up in lower case, JSON files as the name is written.
    const std::string path = (lowerCase(name).starts_with("coach_") ? "coachai/" : "AI_configs/") + name;
    if (DataFiles::useAB) {
        const std::optional<Bytes> compiled = DataFiles::loadRawBytes(lowerCase(path));
        if (!compiled) throw std::runtime_error("there is no file " + path);
        return readTree(*compiled);
    }
    const std::optional<std::string> written = DataFiles::loadRawString(path + ".json");
    if (!written) throw std::runtime_error("there is no file " + path + ".json");
    return readTree(compileTree(*parseTree(*written, path + ".json")));        // as the packed game will see it
}

std::shared_ptr<const XBehaviorTree> AICreator::createTree(const std::string& name, const ViewKind& view) {
    // The null entry marks the tree as being read. If A refers to B and B to A, B's request finds
    // A's entry still null and throws. The iterator stays valid while nested calls insert, as
    // std::map does not move its entries.
    const auto [entry, isNew] = trees.try_emplace({name, &view});
    if (!isNew && !entry->second) throw std::runtime_error("it leads back to " + name);
    if (!isNew) return entry->second;
    auto tree = std::make_shared<XBehaviorTree>(name);
    try {
        Task root = loadTree(name);
        root->OnAwake(view);                           // loads the trees that this one refers to
        // Only after waking has succeeded, so a tree that failed has no root.
        tree->mTask = std::move(root);
    } catch (const std::exception& error) {
        // The failed tree is cached like a good one: later requests neither read the file nor log
        // again until unloadBtrees.
        writeLog(LogType::Exception, wrong[tree.get()] = formatText("behaviour tree {0}: {1}", name, error.what()));
    }
    return entry->second = std::move(tree);
}

static void addFaults(const Task& task, std::vector<std::string>& faults) {
    if (!task) return;
    // Crosses into the other tree by the public addFaults, which looks up that tree's own fault
    // and comes back here for its nodes.
    if (const auto* const other = dynamic_cast<const Reference_BTree*>(task.get()); other && other->child)
        AICreator::addFaults(*other->child, faults);
    for (const Task& child : task->children()) addFaults(child, faults);
}

void AICreator::addFaults(const XBehaviorTree& tree, std::vector<std::string>& faults) {
    const auto found = wrong.find(&tree);
    if (found != wrong.end() && !std::ranges::count(faults, found->second)) faults.push_back(found->second);
    ::addFaults(tree.mTask, faults);
}

void AICreator::unloadBtrees() {
    trees.clear();
    wrong.clear();
}
