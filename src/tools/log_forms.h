#pragma once
// How developers write down the values of a match, for a log line or another program. The game itself never does.
#include <string>
#include <vector>

#include "core/format.h"
#include "math/floats.h"
#include "math/vectors.h"

template <class T> std::string List2String(const std::vector<T>& items, std::string_view between = "") {
    std::string text;
    for (size_t i = 0; i < items.size(); ++i) text.append(i ? between : "").append(toText(items[i]));
    return text;
}
inline std::string ListIntToString(const std::vector<int>& list) { return List2String(list, ","); }
inline std::string ListXNumberToString(const std::vector<XNumber>& list) { return List2String(list, ","); }

/// A place on the pitch, a little above the grass: there a drawn mark can be seen.
constexpr XVector3 GetLogXV3(XVector2 place) { return {place.x, XNumber::create_row(204), place.y}; }
/// For programs whose depth runs the other way.
constexpr quat ConvertRotation(quat q) { return {q.x, q.y, -q.z, -q.w}; }
