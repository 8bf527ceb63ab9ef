#pragma once
// Values whose type is known only by its name while the program runs: for developer tools, dumps and scripts.
#include <unordered_map>

#include "serialization/binary.h"
#include "serialization/json.h"
#include "serialization/registry.h"

/// A value of any registered type.
struct AnyValue {
    const Registered* registered = nullptr;            ///< null: there is no value
    std::shared_ptr<void> value;
    /// Null when it is of another type.
    template <class T> T* as() const { return registered && *registered->actual == typeid(T) ? static_cast<T*>(value.get()) : nullptr; }
};

struct XBufferFactory {
    /// Reads a value of the named type. Nothing when it is absent, and when reading fails, also for an unknown name.
    static AnyValue deserialize(std::string_view typeName, Reader& in);
    /// The name of the value's type, then the value.
    template <class T> static void serialize(const T& value, Writer& out) { serialize(typeid(T), &value, out); }
    static void serialize(const std::type_info& actual, const void* value, Writer& out);
    /// What `serialize` wrote, if it is of the family: who writes does not choose what is made here.
    template <class Family> static std::unique_ptr<Family> deserialize(Reader& in) {
        const std::string name = in.text();
        return std::unique_ptr<Family>(static_cast<Family*>(readMemberRecord(in, Family::fieldList(), name)));
    }
};

/// Fields by name. The values are JSON; a name that the record does not have throws JsonError.
struct objectExtension {
    template <class T> static Json getField(const T& object, std::string_view fieldName) { return getField(T::fieldList(), &object, fieldName); }
    template <class T> static void setField(T& object, std::string_view fieldName, const Json& value) {
        setField(T::fieldList(), &object, fieldName, value);
    }
    static Json getField(const Record& record, const void* object, std::string_view fieldName);
    static void setField(const Record& record, void* object, std::string_view fieldName, const Json& value);
};

/// A text in which people can compare two objects line by line: indented, every plain value in quotes.
struct XJsonReflection {
    template <class T> static std::string serialize(std::string_view valueName, const T& value) { return serialize(valueName, typeOf<T>, &value); }
    static std::string serialize(std::string_view valueName, const FieldType& type, const void* value);

    /// What is shown of a family's member: the name of its kind, its own name if it has one, and its fields.
    struct Member { std::string_view type; std::optional<std::string_view> name; const Record* record; const void* fields; };
    /// For families whose members are more than registered classes. By the family's field list; set when the program starts.
    static inline std::unordered_map<const Record*, Member (*)(const void* member)> members;
};
