/*
 * Registers the composite node types, the shared node pointer and the leaves in ownStateLeaves
 * with the serialization registry.
 */
#include "ai/register.h"

#include "ai/leaf.h"
#include "serialization/registry.h"

extern const std::span<const Leaf> ownStateLeaves;

void registerTreeNodes() {
    registerRecords<Selector_BTree, Sequence_BTree, Inverter_BTree, Reference_BTree, UnKnown_BTree>();
    registerAs<std::shared_ptr<ITask_BTree>>("XTask");           // any node, behind its names
    for (const std::span<const Leaf> leaves : {ownStateLeaves}) registerLeaves(leaves);
}
