#pragma once
// What the leaves of a footballer's tree choose for the goal that they ask for.
#include "core/log.h"
#include "football/team_ai.h"

/// A choice that a second decision may overrule for as long as it holds.
template <class T> struct Parameter {
    T value1{}, value2{};
    bool isValue1 = false, isValue2 = false;           ///< chosen in this pass of the tree
    FIELDS(Parameter, value1, value2, isValue1, isValue2)

    void SetValue(T value) {
        (isValue1 ? value2 : value1) = value;
        (isValue1 ? isValue2 : isValue1) = true;
    }
    /// Between two passes: the last one.
    T GetValue() const { return isValue2 ? value2 : value1; }
    bool HasValue() const { return isValue1; }
    void Restore() { isValue2 = false; }               ///< the second decision is off
    void Reset() { isValue1 = isValue2 = false; }
};

struct AIParam {
    Parameter<SupplyPointName> SupplyName{.isValue1 = true};       ///< the point that he supports from
    FIELDS(AIParam, SupplyName)
    void Init() { SupplyName.Reset(); }                ///< before each pass of the tree
    void Restore() { SupplyName.Restore(); }
};

/// For leaves that have to say what is wrong.
struct AIDEBUG {
    template <class... Values> static void LogWarning(std::string_view fmt, const Values&... args) {
        XLogger::LogWarningFormat(fmt, args...);
    }
};
