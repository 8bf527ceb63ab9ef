#pragma once
// Finds records by name: data from outside says which class a value has. Nothing registers itself. Each family of
// records has one function that lists it, and the program calls those functions when it starts:
//
//     void registerCommands() { registerRecords<CmdAutoControl, CmdCards, CmdSubsJobs>(); }
//
// Afterwards the registry is only read, from any thread. Names are compared exactly; misspelt ones are keys of stored
// data, and stay.
#include "serialization/fields.h"

struct Registered {
    const char* name;
    const FieldType* type;
    const std::type_info* actual;
    Stored stored = Stored::asIs;
    std::shared_ptr<void> (*make)() = nullptr;         ///< only for what is no record
};

/// Throws std::logic_error when a name is taken by another type.
void registerTypes(std::span<const Registered> types);

/// Records under their own names.
template <class... T> void registerRecords() {
    static constexpr Registered types[] = {{T::fieldListName, &typeOf<T>, &typeid(T)}...};
    registerTypes(types);
}
template <class T> Registered plainType(const char* name, Stored stored) {
    return {name, &typeOf<T>, &typeid(T), stored, []() -> std::shared_ptr<void> { return std::make_shared<T>(); }};
}
/// A second name for a type, or one that differs from the C++ name.
template <class T> void registerAs(const char* name, Stored stored = Stored::asIs) {
    const Registered type = plainType<T>(name, stored);
    registerTypes({&type, 1});
}

const Registered* findRegistered(std::string_view name);           ///< null for an unknown name
const Record* findRecord(std::string_view name);                   ///< null, too, for what is no record
const Registered* findRegistered(const std::type_info& actual);    ///< under the name that is written for it
std::span<const Registered* const> allRegistered();                ///< in the order of registration

struct MissingName { const char* family; std::string_view name; };
/// The names in stored data for which no type is registered yet.
std::vector<MissingName> missingRecords();

/// Whether the record is, or derives from, the head of a family.
bool belongsTo(const Record& record, const Record& family);
