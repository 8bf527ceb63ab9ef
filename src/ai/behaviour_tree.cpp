/*
 * Answers questions put to behaviour trees, prepares loaded trees, and turns nodes into bytes and
 * back. Leaf tables have to be registered before a tree is read, because reading looks up the
 * stored kind among the leaves first and takes an unknown one for a node type. OnAwake then goes
 * down the tree with the kind of view it will be asked with, and throws where a leaf does not fit.
 * After that OnUpdate walks the nodes without changing them.
 */
#include "ai/behaviour_tree.h"

#include <algorithm>
#include <map>

#include "ai/leaf.h"
#include "ai/tree_files.h"
#include "core/format.h"
#include "core/log.h"
#include "serialization/registry.h"

// ---- nodes ----

TaskStatus Selector_BTree::OnUpdate(const AnyView& now) const {
    // Children after the first success are not asked, so their actions do not run. Without
    // children it fails.
    for (const Task& child : mChilds) if (child->OnUpdate(now) == TaskStatus::Success) return TaskStatus::Success;
    return TaskStatus::Failure;
}

TaskStatus Sequence_BTree::OnUpdate(const AnyView& now) const {
    // Stops at the first child that does not succeed, Inactive included. Without children it
    // succeeds.
    for (const Task& child : mChilds) if (child->OnUpdate(now) != TaskStatus::Success) return TaskStatus::Failure;
    return TaskStatus::Success;
}

TaskStatus Inverter_BTree::OnUpdate(const AnyView& now) const {
    // An Inactive child counts as not succeeding, so the answer is Success; a missing child gives
    // Failure.
    return mChild && mChild->OnUpdate(now) != TaskStatus::Success ? TaskStatus::Success : TaskStatus::Failure;
}

void Reference_BTree::OnAwake(const ViewKind& view) { child = AICreator::createTree(ReferName, view); }

void UnKnown_BTree::OnAwake(const ViewKind&) { XLogger::LogError("this leaf exists only in the other match mode"); }

/// Leaves look things up by their settings' values.
static void requireNamedValues(const Record& settings, const void* at) {
    // Goes down into nested records and throws at the first enumeration value without a name.
    // Enumerations that have no table of names pass.
    eachField(settings, [&](const Field& field) {
        const auto check = [&](const FieldType& type, const void* value) {
            if (type.shape == Shape::record) return requireNamedValues(type.record(), value);
            if (type.shape != Shape::enumeration || !type.names) return;
            const int64_t number = wholeNumber(type, value);
            if (type.names().nameOf(number).empty())
                throw std::runtime_error(formatText("{0}.{1}: {2} has no name", settings.name, field.name, number));
        };
        const FieldType& type = *field.type;
        if (type.shape != Shape::list) return check(type, field.of(at));
        // The items of a list are checked one by one, but a list within a list is not looked into.
        // The const_cast serves the signature of `at`; the items are just read.
        for (size_t i = 0; i < type.list->size(field.of(at)); ++i)
            check(*type.item, type.list->at(const_cast<void*>(field.of(at)), i));
    });
}

void Leaf_BTree::OnAwake(const ViewKind& view) {
    if (!view.includes(*leaf.looksAt))
        throw std::runtime_error(formatText("{0} looks at {1}, and the tree is asked about {2}", leaf.name,
                                            leaf.looksAt->name, view.name));
    // Comes before init, which may already work with these values and may change the settings in
    // place.
    requireNamedValues(leaf.settings(), settings);
    if (leaf.init) leaf.init(settings);
}

// ---- leaves by name ----

static std::map<std::string_view, const Leaf*>& allLeaves() {
    static std::map<std::string_view, const Leaf*> leaves;
    return leaves;
}

void registerLeaves(std::span<const Leaf> leaves) {
    for (const Leaf& leaf : leaves) {
        const Record& settings = leaf.settings();
        const Registered type{leaf.name, settings.type, settings.cls};
        registerTypes({&type, 1});
        // The first leaf of a name stays; a later one with the same name is ignored. The map keeps
        // pointers into the table and its names, so the table must outlive it.
        allLeaves().try_emplace(leaf.name, &leaf);
    }
}

const Leaf* findLeaf(std::string_view name) {
    const auto found = allLeaves().find(name);
    return found == allLeaves().end() ? nullptr : found->second;
}

// ---- the stored form ----

void ITask_BTree::writeMember(Writer& out, const ITask_BTree* task) {
    const UnKnown_BTree nothing;                       // the form has no empty places
    if (!task) task = &nothing;
    // Loaded nodes have no label; they are written with empty names and a cleared flag.
    const NodeLabel label = task->label ? *task->label : NodeLabel();
    out.text(label.Name);
    out.text(label.FriendlyName);
    out.number<uint8_t>(label.Disabled);
    if (const auto* node = dynamic_cast<const Leaf_BTree*>(task)) {
        out.text(node->leaf.name);
        write(out, *node->leaf.settings().type, node->settings);
    } else {
        writeMemberName(out, fieldList(), task);
        writeMemberRecord(out, fieldList(), task);
    }
}

Task ITask_BTree::readMember(Reader& in) {
    // Passes over the two names and the flag in the order writeMember puts them, which is why
    // loaded nodes have no label.
    in.skipText();
    in.skipText();
    in.flag();
    const std::string kind = in.text();
    const Leaf* leaf = findLeaf(kind);
    if (!leaf) return Task(static_cast<ITask_BTree*>(readMemberRecord(in, fieldList(), kind)));
    const bool isAbsent = in.left() && *in.take(0);    // then nothing follows the flag
    auto node = std::make_unique<Leaf_BTree>(*leaf);
    if (!in.mayAllocate(leaf->settings().type->size)) return nullptr;
    // Reads even if the record is absent, to move past the flag before the node is dropped.
    read(in, *leaf->settings().type, node->settings);
    return isAbsent ? nullptr : std::move(node);
}

void Composite_BTree::writeBinary(Writer& out) const {
    const size_t start = out.size();
    size_t count = 0;
    // Holds the place of the count, which is known after the loop: of five children with two
    // disabled, three are written and the 0 becomes 3.
    out.count(0);
    for (const Task& child : mChilds) {
        if (child && child->label && child->label->Disabled) continue;
        write(out, child);
        ++count;
    }
    out.setCount(start, count);
}

void Composite_BTree::readBinary(Reader& in) {
    read(in, mChilds);
    // OnUpdate calls the children without checking for null, so absent ones must go.
    std::erase(mChilds, nullptr);
}
