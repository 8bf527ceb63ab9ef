/*
 * Makes the behaviour tree's node kinds known by name and tells the JSON reflection how to show a
 * node, by its kind, its label and its settings. registerTreeNodes() has to run before trees are
 * read or shown.
 */
#include "match/leaves/register.h"

#include "ai/leaf.h"
#include "serialization/by_name.h"

// A new table needs its name here and in `tables` below.
extern const std::span<const Leaf> ballPlayLeaves, ballStateLeaves, chanceLeaves, commentaryLeaves, crossRunLeaves,
    defendingLeaves, distanceLeaves, goalkeepingLeaves, highlightLeaves, interceptionLeaves, markingLeaves,
    matchFlowLeaves, orderLeaves, ownStateLeaves, practiceLeaves, setPieceLeaves, standingLeaves, supportRunLeaves,
    supportingLeaves, teamStateLeaves;

static XJsonReflection::Member shownMember(const void* member) {
    const auto& task = *static_cast<const ITask_BTree*>(member);
    const std::string_view name = task.label ? std::string_view(task.label->Name) : "";
    // Leaves share one C++ type, so their name and settings come from the table entry they point
    // to.
    if (const auto* node = dynamic_cast<const Leaf_BTree*>(&task))
        return {node->leaf.name, name, &node->leaf.settings(), node->settings};
    // Other nodes are found by their dynamic type, so each such type has to be in
    // registerRecords() below.
    const Registered* const kind = findRegistered(typeid(task));
    return {kind->name, name, &kind->type->record(), &task};
}

void registerTreeNodes() {
    XJsonReflection::members[&ITask_BTree::fieldList()] = shownMember;
    registerRecords<Selector_BTree, Sequence_BTree, Inverter_BTree, Reference_BTree, UnKnown_BTree>();
    registerAs<std::shared_ptr<ITask_BTree>>("XTask");           // any node, behind its names
    const std::span<const Leaf> tables[] = {
        ballPlayLeaves, ballStateLeaves, chanceLeaves, commentaryLeaves, crossRunLeaves, defendingLeaves,
        distanceLeaves, goalkeepingLeaves, highlightLeaves, interceptionLeaves, markingLeaves, matchFlowLeaves,
        orderLeaves, ownStateLeaves, practiceLeaves, setPieceLeaves, standingLeaves, supportRunLeaves, supportingLeaves,
        teamStateLeaves};
    for (const auto leaves : tables) registerLeaves(leaves);
}
