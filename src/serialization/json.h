#pragma once
// JSON, of records and of anything else.
//
//     const std::string text = XJsonUtility::ToJson(teamInfo);
//     auto settings = XJsonUtility::FromJson<PassBallConfig>(text, "PassBallConfig.json");
//
// A record is an object of its fields. Enumerations are numbers, a fixed-point number is {"raw": 1536}, absent values
// are null, and a member of a family says its class first, under "$type". On reading, keys that are missing leave what
// the constructor set, keys that name no field are passed over, and lists and inner records are replaced, not merged.
// Numbers and flags may be written as texts, enumerations by name, fixed-point numbers as 1.5.
#include <stdexcept>
#include <variant>

#include "serialization/fields.h"

/// Its message names the file and the place: "PassBallConfig.json: speeds[2].raw: not a whole number".
struct JsonError : std::runtime_error { using std::runtime_error::runtime_error; };

struct JsonMember;
/// Any JSON value. Reading an absent member gives null, and null reads as the default that is asked for.
struct Json {
    using List = std::vector<Json>;
    using Object = std::vector<JsonMember>;             ///< in the order of the text

    Json();
    Json(const Json&);
    Json(Json&&) noexcept;
    Json& operator=(const Json&);
    Json& operator=(Json&&) noexcept;
    ~Json();
    template <class T> Json(const T& from);
    static Json list();
    static Json object();

    bool isNull() const { return holds<std::monostate>(); }
    bool isText() const { return holds<std::string>(); }
    bool isNumber() const { return holds<int64_t>() || holds<uint64_t>() || holds<double>(); }
    bool isList() const { return holds<List>(); }
    bool isObject() const { return holds<Object>(); }

    size_t size() const;                               ///< of a list or object
    const Json& operator[](std::string_view key) const;
    const Json& operator[](size_t index) const;
    Json& set(std::string_view key, Json value);       ///< turns null into an object; gives back this
    Json& add(Json value);                             ///< turns null into a list; gives back this
    const List& items() const;                         ///< none, when it is no list
    const Object& members() const;                     ///< none, when it is no object

    // Texts that hold a number or flag, and the other way round, are converted too.
    bool asBool(bool otherwise = false) const;
    int64_t asInt(int64_t otherwise = 0) const;
    double asReal(double otherwise = 0) const;
    std::string asText(std::string_view otherwise = {}) const;

    std::variant<std::monostate, bool, int64_t, uint64_t, double, std::string, List, Object> value;

  private:
    template <class T> bool holds() const { return std::holds_alternative<T>(value); }
};
struct JsonMember { std::string key; Json value; };

/// Comments are allowed. Throws JsonError with line and column; `file` is for its message.
Json parseJson(std::string_view text, std::string_view file = {});

struct JsonStyle {
    bool pretty = false;
    bool names = false;                                ///< for people and scripts: enumerations by name, absent texts as ""
};
std::string toJson(const Json& json, JsonStyle style = {});
std::string toJson(const FieldType& type, const void* value, JsonStyle style = {});
/// Throws JsonError; the value is then half read.
void fromJson(const Json& json, const FieldType& type, void* value, std::string_view file = {});
/// For texts that name only what differs: inner records, too, keep the members that are missing. Lists are replaced.
/// `unknown` takes the places of keys that name no field: slips of the pen, in files that people write.
void mergeJson(const Json& json, const FieldType& type, void* value, std::string_view file = {},
               std::vector<std::string>* unknown = nullptr);

struct XJsonUtility {
    template <class T> static std::string ToJson(const T& value) { return toJson(typeOf<T>, &value); }
    template <class T> static std::string ToJson_Pretty(const T& value) { return toJson(typeOf<T>, &value, {.pretty = true}); }
    template <class T> static T FromJson(std::string_view json, std::string_view file = {}) {
        T value{};
        fromJson(parseJson(json, file), typeOf<T>, &value, file);
        return value;
    }
};

/// What network logs and scripts see of a message.
struct ProtoBufExtension {
    template <class T> static std::string ToJson(const T& message) { return toJson(typeOf<T>, &message, {.names = true}); }
};

template <class T> Json::Json(const T& from) {
    if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, List> || std::is_same_v<T, Object>) value = from;
    else if constexpr (std::is_floating_point_v<T>) value = double(from);
    else if constexpr (std::is_enum_v<T>) value = int64_t(from);
    else if constexpr (std::is_same_v<T, uint64_t>) value = from;
    else if constexpr (std::is_integral_v<T>) value = int64_t(from);
    else value = std::string(std::string_view(from));
}
