/*
 * Keeps one chance item per hash: searched in turn, added when new, its hash surviving a reset.
 */
#include "match/player/execution.h"

AIChanceData::Item& AIChanceData::CheckInit(int hash) {
    for (Item& item : dataSet)
        if (item.hash == hash) return item;
    return dataSet.emplace_back(hash);
}

void AIChanceData::Reset() {
    for (Item& item : dataSet) item = Item(item.hash);
}
