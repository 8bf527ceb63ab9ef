#include "serialization/json_values.h"

#include <cmath>
#include <limits>

namespace {

[[noreturn]] void fail(const Json& json, const char* wanted) { throw JsonError(toJson(json) + " is not " + wanted); }

const Json& sure(const Json& json, bool isIt, const char* wanted) {
    if (!isIt && !json.isNull()) fail(json, wanted);
    return json;
}
const Json& sureObject(const Json& json) { return sure(json, json.isObject(), "an object"); }
const Json& sureList(const Json& json) { return sure(json, json.isList(), "a list"); }

template <class T> T whole(const Json& json) {
    if (json.isNull()) return 0;
    Json number = json;
    if (const double* real = std::get_if<double>(&json.value)) number = std::nearbyint(*real);
    // Two answers for "otherwise" tell a failure from a number.
    const int64_t value = number.asInt(0);
    if (value != number.asInt(1)) fail(json, "a whole number");
    if (value < int64_t{std::numeric_limits<T>::min()} || value > int64_t{std::numeric_limits<T>::max()}) fail(json, "so small a number");
    return static_cast<T>(value);
}

}  // namespace

const Json& SimpleJsonExtension::GetJsonObject(const Json& object, std::string_view key) { return sureObject(object[key]); }
const Json& SimpleJsonExtension::GetArray(const Json& object, std::string_view key) {
    static const Json none;
    return object[key].isList() ? object[key] : none;
}
int SimpleJsonExtension::GetInt(const Json& object, std::string_view key) try {
    return whole<int>(object[key]);
} catch (const JsonError&) {
    return 0;
}
uint32_t SimpleJsonExtension::GetUInt(const Json& object, std::string_view key) { return whole<uint32_t>(object[key]); }
int64_t SimpleJsonExtension::GetLong(const Json& object, std::string_view key) { return whole<int64_t>(object[key]); }
float SimpleJsonExtension::GetFloat(const Json& object, std::string_view key) {
    const Json& value = object[key];
    const double number = value.asReal(0);
    if (!value.isNull() && number != value.asReal(1)) fail(value, "a number");
    return static_cast<float>(number);
}
bool SimpleJsonExtension::GetBool(const Json& object, std::string_view key) {
    const Json& value = object[key];
    const bool flag = value.asBool(false);
    if (!value.isNull() && flag != value.asBool(true)) fail(value, "true or false");
    return flag;
}
std::string SimpleJsonExtension::GetString(const Json& object, std::string_view key) { return object[key].asText(); }
std::vector<std::string> SimpleJsonExtension::GetAllKeys(const Json& object) {
    std::vector<std::string> keys;
    for (const JsonMember& member : object.members()) keys.push_back(member.key);
    return keys;
}

const Json& SimpleJsonExtension::GetJsonObject(const Json& array, size_t index) { return sureObject(array[index]); }
const Json& SimpleJsonExtension::GetJsonArray(const Json& array, size_t index) { return sureList(array[index]); }
int SimpleJsonExtension::GetInt(const Json& array, size_t index) { return whole<int>(array[index]); }
std::string SimpleJsonExtension::GetString(const Json& array, size_t index) { return array[index].asText(); }
