#include "ai/register.h"

#include "ai/behaviour_tree.h"
#include "serialization/registry.h"

void registerTreeNodes() {
    registerRecords<Selector_BTree, Sequence_BTree, Inverter_BTree, Reference_BTree, UnKnown_BTree>();
    registerAs<std::shared_ptr<ITask_BTree>>("XTask");           // any node, behind its names
}
