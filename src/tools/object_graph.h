#pragma once
// All records that the running game keeps: tuning settings, the match with its recording, and what stands in the scene.
// Tools that look at the memory walk them by their field lists; what has none is not seen.
#include <functional>

#include "platform/stack_path.h"
#include "serialization/fields.h"

struct CGameMatch;
/// The coach match that is shown, if there is one. Its state says so.
inline const CGameMatch* shownCoachMatch = nullptr;

/// Calls for each of them, with a name under which it is found again: "player 1003 PlayerMotion".
void everyRoot(const std::function<void(const std::string& name, const Record& type, const void* object)>& visit);

/// Calls for the fields of a record, the items of a list, or what a pointer holds. `path` has the name of each
/// meanwhile.
using VisitPart = std::function<void(const FieldType& type, const void* at)>;
void eachPart(const FieldType& type, const void* at, StackPath& path, const VisitPart& visit);

/// Finds out who holds an object.
struct ProfilerObject {
    /// The way to the first one of these types, also in the log; empty without one. Types have the names of their
    /// records. A row of a table leads to the table.
    static std::string logObject(const std::vector<std::string>& types);
};
