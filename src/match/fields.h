#pragma once
// Field lists for what lives in a match.
//
// The match's own objects hold plain pointers to each other, and all of them live until the match is released. In field
// lists such a pointer stands for its object's number, so that two matches can be compared and hashed: an address would
// differ between two runs of the same match.
#include "serialization/exact_values.h"

void writeMatchNumber(Writer& out, int64_t number);
void matchNumberToJson(Json& json, int64_t number);

template <class T> struct MatchPointer {
    static const T* held(const void* at) { return *static_cast<T* const*>(at); }
    static constexpr CustomOps ops{
        [](Writer& out, const void* at) { writeMatchNumber(out, matchNumber(held(at))); }, nullptr,
        [](Json& json, const void* at) { matchNumberToJson(json, matchNumber(held(at))); }, nullptr};
    static constexpr FieldType type{.shape = Shape::custom, .size = sizeof(T*), .name = "pointer", .custom = &ops};
};

/// Lets field lists hold pointers to a class. `matchNumber` gives the number that stands for an object, 0 for none; it
/// is defined beside the class.
#define MATCH_POINTER(T) \
    struct T; \
    int64_t matchNumber(const T*); \
    template <> struct TypeOf<T*> : MatchPointer<T> {}; \
    template <> struct TypeOf<const T*> : MatchPointer<const T> {};

MATCH_POINTER(Player)
MATCH_POINTER(MatchTeam)
MATCH_POINTER(TopGoal)
MATCH_POINTER(XBaseGoal)
MATCH_POINTER(MatchPlayerInfo)
// Rows of tables stand for their ids.
MATCH_POINTER(Area3DDataConfigItem)
MATCH_POINTER(FreeMovesDataConfigItem)
MATCH_POINTER(FoulShowActionDataConfigItem)

/// A big class is put together from plain groups of fields, one for each topic, so that its users still read
/// `motion.moveState`. What a reset clears and what survives it never share a group: the members' default values are
/// the reset values.
template <class... Groups> struct Grouped : Groups... {
    using AllGroups = Grouped;
    template <class... Cleared> void clearGroups() { (clear<Cleared>(*this), ...); }

  private:
    template <class Group> static void clear(Group& group) {
        const Group fresh{};
        group = fresh;                                 // copied, so lists keep their memory
    }
};

/// Calls `visit(record, address)` for each group: for comparing, hashing and dumping.
template <class... Groups, class Visit> void eachGroup(const Grouped<Groups...>& whole, Visit&& visit) {
    (visit(Groups::fieldList(), static_cast<const void*>(static_cast<const Groups*>(&whole))), ...);
}
