#pragma once
// Typed values out of JSON from outside: messages of the phone's services, key maps, download lists.
//
// What is absent gives 0, false, "" or null. A number may stand as a text and the other way round; a fraction is rounded
// to the nearest whole number, a half to the even one. Only `GetInt` of an object forgives what cannot be converted:
// the others throw JsonError.
#include "serialization/json.h"

struct SimpleJsonExtension {
    /// Null when it is absent. Throws for a value that is no object.
    static const Json& GetJsonObject(const Json& object, std::string_view key);
    static const Json& GetArray(const Json& object, std::string_view key);     ///< null, too, for what is no list
    static int GetInt(const Json& object, std::string_view key);
    static uint32_t GetUInt(const Json& object, std::string_view key);
    static int64_t GetLong(const Json& object, std::string_view key);
    static float GetFloat(const Json& object, std::string_view key);
    static bool GetBool(const Json& object, std::string_view key);
    static std::string GetString(const Json& object, std::string_view key);
    static std::vector<std::string> GetAllKeys(const Json& object);

    static const Json& GetJsonObject(const Json& array, size_t index);
    static const Json& GetJsonArray(const Json& array, size_t index);          ///< throws for what is no list
    static int GetInt(const Json& array, size_t index);
    static std::string GetString(const Json& array, size_t index);
};
