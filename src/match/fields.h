#pragma once
// Field lists for what lives in a match.
//
// The match's own objects hold plain pointers to each other, and all of them live until the match is released. In field
// lists such a pointer stands for its object's number, so that two matches can be compared and hashed: an address would
// differ between two runs of the same match.
#include "serialization/binary.h"
#include "serialization/json.h"
#include "serialization/values.h"

struct Player;
struct MatchTeam;

/// The number that stands for an object; 0 for none. Defined beside each class.
int64_t matchNumber(const Player*);
int64_t matchNumber(const MatchTeam*);

template <class T> struct MatchPointer {
    static const T* held(const void* at) { return *static_cast<T* const*>(at); }
    static constexpr CustomOps ops{
        [](Writer& out, const void* at) { out.number<int64_t>(matchNumber(held(at))); }, nullptr,
        [](Json& json, const void* at) { json = Json(matchNumber(held(at))); }, nullptr};
    static constexpr FieldType type{.shape = Shape::custom, .size = sizeof(T*), .name = "pointer", .custom = &ops};
};
template <> struct TypeOf<Player*> : MatchPointer<Player> {};
template <> struct TypeOf<const Player*> : MatchPointer<const Player> {};
template <> struct TypeOf<MatchTeam*> : MatchPointer<MatchTeam> {};
