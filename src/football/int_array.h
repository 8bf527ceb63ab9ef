#pragma once
#include <vector>

#include "core/lists.h"
#include "serialization/fields.h"

/// A list of numbers where the settings want a record, as for the gestures of a dribble.
struct IntArray {
    std::vector<int> data;
    bool CheckIn(int id) const { return contains(data, id); }
    FIELDS(IntArray, data)
};
