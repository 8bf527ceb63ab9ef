#pragma once
// Every record of the game (table rows, settings, tree nodes, commands, set-ups, snapshots, messages) names its
// fields once, beside its members. Binary form, JSON, table columns, inspector and scripts all work from that list.
//
//     struct FreeMove {
//         int id = 0;
//         MoveType type = MoveType::run;
//         XNumber speedEnd;
//         int sector = 0;                                      // worked out after loading, so not listed
//         FIELDS(FreeMove, id, (type, .byName = true), (speedEnd, .column = "SpeedEnd ", .stored = Stored::int16))
//     };
//
// The order of the list is the stored order. Enumerations list their names the same way:
//
//     ENUM(TeamCamp, A = 1, B = 2)
//
// The lists build constant tables and no code: a service over records is one ordinary function with one switch over
// `Shape`, in a source file. A new service touches no record.
#include <array>
#include <atomic>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "serialization/each.h"

/// What kind of thing a field holds. `raws` are plain little-endian parts that lie side by side in memory: fixed-point
/// numbers and vectors, rotations, short forms, float vectors, colours.
enum class Shape : uint8_t { boolean, integer, real, text, enumeration, raws, record, list, optional, pointer, custom };

/// A stored form of another width than the member's own.
enum class Stored : uint8_t {
    asIs, int8, uint8, int16, uint16, int32, int64,    ///< numbers and raw parts; what does not fit is cut off
    whole16,                                           ///< a fixed-point number without its fraction, in 16 bits
    half,                                              ///< floats, in 16 bits
};

/// Exceptions that one field makes, said in the list behind its name.
struct Notes {
    const char* column = nullptr;                      ///< the table column's title, where it is not the field's name
    const char* json = nullptr;                        ///< the key in JSON, where it is not the field's name
    Stored stored = Stored::asIs;
    bool byName = false;                               ///< an enumeration that tables store by name
    bool inBinary = true, inJson = true, inTable = true;   ///< false: this form does not have the field
    bool writtenToJson = true;                         ///< false: it is only read from there
    const char* label = nullptr;                       ///< developer tools show it in place of the name
    const char* comment = nullptr;
};

struct Field;
struct Record;
struct BinaryPlan;
struct Json;
class Reader;
class Writer;

/// An enumeration's names, read from the text of its declaration at first use.
class EnumNames {
  public:
    struct Value { std::string name; int64_t value; };
    explicit EnumNames(std::string_view declaration);
    const std::vector<Value>& all() const { return values; }
    /// The first name that was declared for a value; empty for a value without one.
    std::string_view nameOf(int64_t value) const;
    std::optional<int64_t> valueOf(std::string_view name) const;

  private:
    std::vector<Value> values;
};

/// How a service walks a list without knowing its type.
struct ListOps {
    size_t (*size)(const void* list);
    void (*resize)(void* list, size_t count);          ///< an array of fixed length ignores it
    void* (*at)(void* list, size_t index);
    bool fixed;
    bool sideBySide;                                   ///< the items lie in one block of memory
};

/// How a service reaches what an optional or owning pointer holds.
struct HolderOps {
    void* (*get)(void* holder);                        ///< null for an absent value
    void* (*make)(void* holder);                       ///< a new value with its defaults, in place of the old one
    void (*clear)(void* holder);
    void (*take)(void* holder, void* made);            ///< pointers only: now owns `made`, an object of the held class
};

/// Types unlike all others (handles and assets of the engine) bring their own operations: see `Shape::custom`.
struct CustomOps {
    // Null where there is no such form.
    void (*write)(Writer& out, const void* value);
    void (*read)(Reader& in, void* value);
    void (*toJson)(Json& json, const void* value);
    void (*fromJson)(const Json& json, void* value);   ///< throws std::runtime_error
    void (*copy)(const void* from, void* to);
};

struct FieldType {
    Shape shape;
    uint32_t size;                                     ///< of the member in memory
    uint8_t width = 0;                                 ///< bytes of an integer, real or enumeration, or of one raw part
    uint8_t parts = 1;                                 ///< how many raw parts
    bool isSigned = true;
    bool isFloat = false;
    bool isFixed = false;                              ///< raw parts that are fixed-point numbers themselves
    const char* name = "";                             ///< the name under which the codec is registered
    const char* partNames = "";                        ///< of raw parts, with a blank between them
    const EnumNames& (*names)() = nullptr;
    const Record& (*record)() = nullptr;
    const FieldType* item = nullptr;                   ///< of a list, optional or pointer
    const ListOps* list = nullptr;
    const HolderOps* holder = nullptr;
    const CustomOps* custom = nullptr;
};

struct Field {
    const char* name;
    uint32_t offset;
    const FieldType* type;
    Notes notes;
    void* of(void* record) const { return static_cast<char*>(record) + offset; }
    const void* of(const void* record) const { return static_cast<const char*>(record) + offset; }
};

struct Record {
    const char* name;
    std::span<const Field> fields;                     ///< its own, without those of the base
    const Record* (*base)();                           ///< null where there is none; the base lies at the record's start
    const FieldType* type;
    std::atomic<const BinaryPlan*>* plan;              ///< how the binary form is copied, worked out at first use
    bool storedAsValue;                                ///< the binary form has no null flag
    void (*construct)(void* at);                       ///< with its defaults; null for an abstract class
    void (*destruct)(void* at);
    const char* label;                                 ///< developer tools show it in place of the name; may be null
    const std::type_info* cls;
    const std::type_info& (*actualType)(const void*);  ///< the class of an object, which may be a derived one; null without virtual functions
    /// A binary form of its own, in place of the field list: `void writeBinary(Writer&) const`, `void readBinary(Reader&)`.
    void (*writeOwn)(Writer& out, const void* record) = nullptr;
    void (*readOwn)(Reader& in, void* record) = nullptr;
    /// Set where the class heads a family: pointers to it hold any member, stored with the name of its class.
    void (*writeMember)(Writer& out, const void* member) = nullptr;      ///< null for an absent one
    void* (*readMember)(Reader& in) = nullptr;                           ///< the caller owns what it gets; null: none

    void* make() const;                                ///< a new one with its defaults; null for an abstract class
    void destroy(void* record) const;
    void reset(void* record) const;                    ///< gives it its defaults again
};

template <class T> inline constinit std::atomic<const BinaryPlan*> binaryPlan{};

/// Calls `visit(field)` for the fields of the bases, then for the record's own.
template <class Visit>
void eachField(const Record& record, Visit&& visit) {
    if (record.base) eachField(*record.base(), visit);
    for (const Field& field : record.fields) visit(field);
}

/// Finds a field by its name, in the bases too; null when there is none.
const Field* findField(const Record& record, std::string_view name);

/// The whole number at `at`, whatever its width: a boolean, integer, enumeration or whole raw part.
int64_t wholeNumber(const FieldType& type, const void* at);
/// Sets one; what does not fit is cut off.
void setWholeNumber(const FieldType& type, void* at, int64_t value);

/// Copies all listed fields, the bases' too, from one object of the class to another.
void copyFields(const Record& record, const void* from, void* to);
void copyValue(const FieldType& type, const void* from, void* to);

// ---- from C++ types to their descriptions ----

template <class T> concept HasFields = requires { T::fieldListName; };
template <class T> concept HasEnumNames = requires(T value) { enumNames(value); };

template <class T> struct TypeOf;                      // undefined for a type that no field may have
template <class T> inline constexpr const FieldType& typeOf = TypeOf<T>::type;

template <> struct TypeOf<bool> {
    static constexpr FieldType type{.shape = Shape::boolean, .size = 1, .width = 1, .name = "bool"};
};
template <> struct TypeOf<std::string> {
    static constexpr FieldType type{.shape = Shape::text, .size = sizeof(std::string), .name = "string"};
};
template <class T> requires std::is_integral_v<T>
struct TypeOf<T> {
    static constexpr const char* name() {
        constexpr const char* names[2][4] = {{"byte", "ushort", "uint", "ulong"}, {"sbyte", "short", "int", "long"}};
        return names[std::is_signed_v<T>][sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3];
    }
    static constexpr FieldType type{.shape = Shape::integer, .size = sizeof(T), .width = sizeof(T),
                                    .isSigned = std::is_signed_v<T>, .name = name()};
};
template <class T> requires std::is_floating_point_v<T>
struct TypeOf<T> {
    static constexpr FieldType type{.shape = Shape::real, .size = sizeof(T), .width = sizeof(T), .isFloat = true,
                                    .name = sizeof(T) == 4 ? "float" : "double"};
};
template <class T> requires std::is_enum_v<T>
struct TypeOf<T> {
    static const EnumNames& names() { return enumNames(T{}); }
    static constexpr FieldType type{.shape = Shape::enumeration, .size = sizeof(T), .width = sizeof(T),
                                    .isSigned = std::is_signed_v<std::underlying_type_t<T>>, .name = "int", .names = names};
};
template <HasFields T>
struct TypeOf<T> {
    static constexpr FieldType type{.shape = Shape::record, .size = sizeof(T), .name = T::fieldListName, .record = T::fieldList};
};

/// Describes a type that is nothing but plain little-endian parts. Those of src/math/ stand in `values.h`.
#define RAW_TYPE(T, Part, names) \
    template <> struct TypeOf<T> { \
        static_assert(sizeof(T) % sizeof(Part) == 0 && std::is_trivially_copyable_v<T>); \
        static constexpr FieldType type{ \
            .shape = Shape::raws, .size = sizeof(T), .width = sizeof(Part), .parts = sizeof(T) / sizeof(Part), \
            .isSigned = !std::is_unsigned_v<Part>, .isFloat = std::is_floating_point_v<Part>, \
            .isFixed = !std::is_arithmetic_v<Part>, .name = #T, .partNames = names}; \
    };

template <class List, class Item, bool isFixed>
struct ListType {
    static constexpr ListOps ops{
        [](const void* list) { return static_cast<const List*>(list)->size(); },
        []([[maybe_unused]] void* list, [[maybe_unused]] size_t count) {
            if constexpr (!isFixed) static_cast<List*>(list)->resize(count);
        },
        [](void* list, size_t index) -> void* { return &(*static_cast<List*>(list))[index]; }, isFixed,
        requires(List& list) { list.data(); }};
    static constexpr FieldType type{.shape = Shape::list, .size = sizeof(List), .item = &typeOf<Item>, .list = &ops};
};
template <class T> struct TypeOf<std::vector<T>> : ListType<std::vector<T>, T, false> {
    static_assert(!std::is_same_v<T, bool>, "a vector of bool has no elements to point at: use std::deque<bool>");
};
template <class T> struct TypeOf<std::deque<T>> : ListType<std::deque<T>, T, false> {};
template <class T, size_t N> struct TypeOf<std::array<T, N>> : ListType<std::array<T, N>, T, true> {};

template <class T> struct TypeOf<std::optional<T>> {
    using Holder = std::optional<T>;
    static constexpr HolderOps ops{
        [](void* holder) -> void* { auto& held = *static_cast<Holder*>(holder); return held ? &*held : nullptr; },
        [](void* holder) -> void* { return &static_cast<Holder*>(holder)->emplace(); },
        [](void* holder) { static_cast<Holder*>(holder)->reset(); }, nullptr};
    static constexpr FieldType type{.shape = Shape::optional, .size = sizeof(Holder), .item = &typeOf<T>, .holder = &ops};
};

/// Owning pointers hold a value that may be absent, or, where the held class heads a family, any member of it.
template <class Holder, class T> struct PointerType {
    static constexpr HolderOps ops{
        [](void* holder) -> void* { return static_cast<Holder*>(holder)->get(); },
        [](void* holder) -> void* {
            if constexpr (std::is_abstract_v<T>) return nullptr;
            else { static_cast<Holder*>(holder)->reset(new T()); return static_cast<Holder*>(holder)->get(); }
        },
        [](void* holder) { static_cast<Holder*>(holder)->reset(); },
        [](void* holder, void* made) { static_cast<Holder*>(holder)->reset(static_cast<T*>(made)); }};
    static constexpr FieldType type{.shape = Shape::pointer, .size = sizeof(Holder), .item = &typeOf<T>, .holder = &ops};
};
template <class T> struct TypeOf<std::unique_ptr<T>> : PointerType<std::unique_ptr<T>, T> {};
template <class T> struct TypeOf<std::shared_ptr<T>> : PointerType<std::shared_ptr<T>, T> {};

// ---- the macros ----

/// Names the fields of a record, inside its braces and behind its members. An entry is a member, or a member with
/// notes in brackets. A record without null flag in the binary form says `static constexpr bool storedAsValue = true;`,
/// one with a label for developer tools `static constexpr const char* NickName = "...";`.
#define FIELDS(T, ...) FIELDS_MAKE(T, nullptr, __VA_ARGS__)

/// The same for a record whose base has fields too: those come first.
#define FIELDS_WITH_BASE(T, Base, ...) FIELDS_MAKE(T, (baseRecord<T, Base>), __VA_ARGS__)

/// Declares an enumeration together with its names. Values are whole numbers or earlier names.
#define ENUM(E, ...) ENUM_OF(E, int32_t, __VA_ARGS__)
#define ENUM_OF(E, Underlying, ...) \
    enum class E : Underlying { __VA_ARGS__ }; \
    inline const EnumNames& enumNames(E) { static const EnumNames names(#__VA_ARGS__); return names; }
/// The same inside a class.
#define ENUM_INSIDE(E, ...) \
    enum class E : int32_t { __VA_ARGS__ }; \
    friend const EnumNames& enumNames(E) { static const EnumNames names(#__VA_ARGS__); return names; }

template <HasEnumNames E> std::string_view nameOf(E value) { return enumNames(value).nameOf(static_cast<int64_t>(value)); }
template <HasEnumNames E> std::optional<E> valueOf(std::string_view name) {
    const std::optional<int64_t> value = enumNames(E{}).valueOf(name);
    return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}

template <class T, class Base> const Record* baseRecord() {
    static_assert(std::is_base_of_v<Base, T> && std::is_polymorphic_v<T> == std::is_polymorphic_v<Base>,
                  "the base must lie at the record's start");
    return &Base::fieldList();
}

/// A class with virtual functions that says `using Family = ItsName;` heads a family: see `Record::writeMember`.
void writeFamilyMember(Writer& out, const Record& head, const void* member);
void* readFamilyMember(Reader& in, const Record& head);

template <class T> constexpr Record describe(std::span<const Field> fields, const Record* (*base)()) {
    static_assert(alignof(T) <= __STDCPP_DEFAULT_NEW_ALIGNMENT__);
    Record record{T::fieldListName, fields, base, &typeOf<T>, &binaryPlan<T>, false, nullptr,
                  [](void* at) { static_cast<T*>(at)->~T(); }, nullptr, &typeid(T), nullptr};
    if constexpr (requires { { T::NickName } -> std::same_as<const char* const&>; }) record.label = T::NickName;
    if constexpr (std::is_polymorphic_v<T>)
        record.actualType = [](const void* of) -> const std::type_info& { return typeid(*static_cast<const T*>(of)); };
    if constexpr (requires { T::storedAsValue; }) record.storedAsValue = T::storedAsValue;
    if constexpr (std::is_default_constructible_v<T>) record.construct = [](void* at) { new (at) T(); };
    if constexpr (requires { &T::writeBinary; }) {
        record.writeOwn = [](Writer& out, const void* of) { static_cast<const T*>(of)->writeBinary(out); };
        record.readOwn = [](Reader& in, void* of) { static_cast<T*>(of)->readBinary(in); };
    }
    if constexpr (requires { requires std::is_same_v<typename T::Family, T>; }) {
        if constexpr (requires { &T::writeMember; }) {   // in a form of its own
            record.writeMember = [](Writer& out, const void* of) { T::writeMember(out, static_cast<const T*>(of)); };
            record.readMember = [](Reader& in) -> void* { return T::readMember(in).release(); };
        } else {
            record.writeMember = [](Writer& out, const void* of) { writeFamilyMember(out, T::fieldList(), of); };
            record.readMember = [](Reader& in) { return readFamilyMember(in, T::fieldList()); };
        }
    }
    return record;
}

// A list is a template only so that headers with many fields cost nothing where no service uses them.
#define FIELDS_MAKE(T, baseOf, ...) \
    [[maybe_unused]] static constexpr const char* fieldListName = #T; \
    template <class Self = T> static const Record& fieldList() { \
        static constexpr std::array<Field, 0 EACH(FIELDS_ONE, , __VA_ARGS__)> list{EACH(FIELDS_ENTRY, Self, __VA_ARGS__)}; \
        static constexpr Record record = ::describe<Self>(list, baseOf); \
        return record; \
    }
#define FIELDS_ONE(c, entry) + 1
#define FIELDS_ENTRY(T, entry) FIELDS_JOIN(FIELDS_, FIELDS_KIND(FIELDS_PROBE entry))(T, entry)
#define FIELDS_PROBE(...) ~, NOTED                     // takes hold only of an entry in brackets
#define FIELDS_KIND(...) FIELDS_SECOND(__VA_ARGS__, PLAIN, ~)
#define FIELDS_SECOND(a, b, ...) b
#define FIELDS_JOIN(a, b) FIELDS_JOIN_(a, b)
#define FIELDS_JOIN_(a, b) a##b
#define FIELDS_PLAIN(T, member) Field{#member, offsetof(T, member), &typeOf<decltype(T::member)>, {}},
#define FIELDS_NOTED(T, entry) FIELDS_WITH_NOTES(T, FIELDS_OPEN entry)
#define FIELDS_OPEN(...) __VA_ARGS__
#define FIELDS_WITH_NOTES(...) FIELDS_WITH_NOTES_(__VA_ARGS__)
#define FIELDS_WITH_NOTES_(T, member, ...) \
    Field{#member, offsetof(T, member), &typeOf<decltype(T::member)>, Notes{__VA_ARGS__}},
