#pragma once
// Rows of the configuration tables. A row class names each column once: the line that declares a column is all that its
// text form, its packed form, the checks and the developer tools need.
//
//     TABLE_ROW(AgileTimeConfigItem, (std::string, name));
//
//     struct InterceptUrgencyActionDataConfigItem {
//         COLUMNS(InterceptUrgencyActionDataConfigItem,
//             (int, (ballLineType, .column = "ballLineType "), faceToball), (IntList, anim))
//         int hash = 0;                                // worked out after loading, so no column
//     };
//
// A group is a type and up to 40 columns of that type; notes stand in brackets, as in field lists. Rows are packed in
// the order of their columns. An array stands for numbered columns, of which its notes name the first: "rank0", "rank1"
// and so on; in an array of arrays "position10" to "position14", then "position20" to "position24".
//
// Many rows work out more after loading, animation hashes above all: the module that reads them calls `Init` once.
#include <array>
#include <string>
#include <utility>
#include <vector>

#include "core/crc.h"
#include "serialization/values.h"

using IntList = std::vector<int>;
using NumberList = std::vector<XNumber>;
using TextList = std::vector<std::string>;
using PointList = std::vector<XVector2>;

template <size_t count> using Ints = std::array<int, count>;
template <size_t count> using Numbers = std::array<XNumber, count>;
template <size_t count> using Texts = std::array<std::string, count>;
template <size_t count> using IntLists = std::array<IntList, count>;
template <size_t rows> using TextGrid = std::array<Texts<5>, rows>;

/// A row that is nothing but its columns.
#define TABLE_ROW(Row, ...) struct Row { COLUMNS(Row, __VA_ARGS__) }
/// The same columns as another row.
#define TABLE_ROW_AS(Row, Other) struct Row : Other { FIELDS_WITH_BASE(Row, Other) }

#define COLUMNS(Row, ...) \
    EACH(COLUMNS_DECLARE, , __VA_ARGS__) \
    static constexpr bool storedAsValue = true; \
    COLUMNS_LIST(Row EACH(COLUMNS_NAMES, , __VA_ARGS__))

/// Animation states are known by the hash of their full name.
inline int animationHash(std::string_view group, std::string_view name) {
    return CRCHelper::CRC32(std::string(group).append(name));
}
inline IntList animationHashes(std::string_view group, const TextList& names) {
    IntList hashes;
    for (const std::string& name : names) hashes.push_back(animationHash(group, name));
    return hashes;
}

// ---- how COLUMNS works ----

#define COLUMNS_LIST(...) FIELDS(__VA_ARGS__)
#define COLUMNS_NAMES(c, group) , COLUMNS_BEHIND_TYPE group
#define COLUMNS_BEHIND_TYPE(Type, ...) __VA_ARGS__
#define COLUMNS_DECLARE(c, group) COLUMNS_1 group
#define COLUMNS_MEMBER(Type, entry) FIELDS_JOIN(COLUMNS_, FIELDS_KIND(FIELDS_PROBE entry))(Type, entry)
#define COLUMNS_PLAIN(Type, name) Type name{};
#define COLUMNS_NOTED(Type, entry) Type COLUMNS_FIRST entry{};
#define COLUMNS_FIRST(name, ...) name
#define COLUMNS_1(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_2(t, __VA_ARGS__))
#define COLUMNS_2(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_3(t, __VA_ARGS__))
#define COLUMNS_3(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_4(t, __VA_ARGS__))
#define COLUMNS_4(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_5(t, __VA_ARGS__))
#define COLUMNS_5(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_6(t, __VA_ARGS__))
#define COLUMNS_6(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_7(t, __VA_ARGS__))
#define COLUMNS_7(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_8(t, __VA_ARGS__))
#define COLUMNS_8(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_9(t, __VA_ARGS__))
#define COLUMNS_9(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_10(t, __VA_ARGS__))
#define COLUMNS_10(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_11(t, __VA_ARGS__))
#define COLUMNS_11(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_12(t, __VA_ARGS__))
#define COLUMNS_12(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_13(t, __VA_ARGS__))
#define COLUMNS_13(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_14(t, __VA_ARGS__))
#define COLUMNS_14(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_15(t, __VA_ARGS__))
#define COLUMNS_15(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_16(t, __VA_ARGS__))
#define COLUMNS_16(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_17(t, __VA_ARGS__))
#define COLUMNS_17(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_18(t, __VA_ARGS__))
#define COLUMNS_18(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_19(t, __VA_ARGS__))
#define COLUMNS_19(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_20(t, __VA_ARGS__))
#define COLUMNS_20(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_21(t, __VA_ARGS__))
#define COLUMNS_21(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_22(t, __VA_ARGS__))
#define COLUMNS_22(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_23(t, __VA_ARGS__))
#define COLUMNS_23(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_24(t, __VA_ARGS__))
#define COLUMNS_24(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_25(t, __VA_ARGS__))
#define COLUMNS_25(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_26(t, __VA_ARGS__))
#define COLUMNS_26(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_27(t, __VA_ARGS__))
#define COLUMNS_27(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_28(t, __VA_ARGS__))
#define COLUMNS_28(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_29(t, __VA_ARGS__))
#define COLUMNS_29(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_30(t, __VA_ARGS__))
#define COLUMNS_30(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_31(t, __VA_ARGS__))
#define COLUMNS_31(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_32(t, __VA_ARGS__))
#define COLUMNS_32(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_33(t, __VA_ARGS__))
#define COLUMNS_33(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_34(t, __VA_ARGS__))
#define COLUMNS_34(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_35(t, __VA_ARGS__))
#define COLUMNS_35(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_36(t, __VA_ARGS__))
#define COLUMNS_36(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_37(t, __VA_ARGS__))
#define COLUMNS_37(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_38(t, __VA_ARGS__))
#define COLUMNS_38(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_39(t, __VA_ARGS__))
#define COLUMNS_39(t, a, ...) COLUMNS_MEMBER(t, a) __VA_OPT__(COLUMNS_40(t, __VA_ARGS__))
#define COLUMNS_40(t, a) COLUMNS_MEMBER(t, a)
