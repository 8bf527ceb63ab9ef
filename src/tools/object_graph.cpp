/*
 * Starts from the objects that the game keeps alive, takes each apart by its field list and
 * reports the way to the first record of a wanted type. everyRoot supplies the starting points,
 * eachPart opens a value by one level, and find calls itself through eachPart until a name
 * matches. One StackPath goes down with them, so at the moment of a match it already spells the
 * answer.
 */
#include "tools/object_graph.h"

#include "coach/difference.h"
#include "config/loaded_tables.h"
#include "config/settings/all.h"
#include "core/log.h"
#include "engine/node.h"
#include "engine/types.h"
#include "football/record_info.h"
#include "match/checks/difference.h"
#include "net/services/battle_room.h"

// The number goes up only for components that have a record, so it is not the place among all of
// them: of three where the second has none, the last gets 2.
static void everyComponent(const engine::Node& node, const auto& visit) {
    int number = 0;
    for (const auto& component : node.components())
        if (const Record* const record = component->type().record) {
            // Brothers may have the same name.
            visit(formatText("{0}#{1} {2}", node.path(), node.index(), ++number), *record, component.get());
        }
    for (int i = 0; i < node.childCount(); ++i) everyComponent(*node.child(i), visit);
}

void everyRoot(const std::function<void(const std::string&, const Record&, const void*)>& visit) {
    for (const SettingClass& setting : AllSettings::list()) visit(setting.name, setting.record(), setting.live().get());
    const BattleService::Played& played = BattleService::Singleton().played;
    const auto group = [&](const std::string& whose, const Record& type, const void* part) { visit(whose + " " + type.name, type, part); };
    if (played.match) everyGroup(*played.match, group);
    if (shownCoachMatch) everyGroup(*shownCoachMatch, group);
    if (played.record) visit("recording", RecordInfo::fieldList(), played.record);
    for (const auto root : engine::sceneRoots()) everyComponent(*root, visit);
}

void eachPart(const FieldType& type, const void* at, StackPath& path, const VisitPart& visit) {
    void* const object = const_cast<void*>(at);        // lists and holders have one way in for readers and writers
    const auto part = [&](const FieldType& of, const void* part, const auto& name) {
        path.push(name);
        visit(of, part);
        path.pop();
    };
    if (type.shape == Shape::record) {
        eachField(type.record(), [&](const Field& field) { part(*field.type, field.of(at), field.name); });
    } else if (type.shape == Shape::list) {
        // The bracket is a level of its own around the indices, so it takes its own pop after the
        // loop. The path must leave as it came, for the callers go on with it.
        path.pushBracket();
        for (size_t i = 0; i < type.list->size(at); ++i) part(*type.item, type.list->at(object, i), i);
        path.pop();
    } else if (type.shape == Shape::optional || type.shape == Shape::pointer) {
        if (const void* const held = type.holder->get(object)) visit(*type.item, held);
    }
}

// ---- who holds it? ----

static bool find(const FieldType& type, const void* at, StackPath& path, const std::vector<std::string>& types,
                 std::string& found) {
    if (type.shape == Shape::record && std::ranges::find(types, type.record().name) != types.end())
        found = path.ToString();
    // Once something is found, the remaining parts are still offered but no longer entered, which
    // keeps the first match.
    eachPart(type, at, path, [&](const FieldType& part, const void* inside) {
        if (found.empty()) find(part, inside, path, types, found);
    });
    return !found.empty();
}

std::string ProfilerObject::logObject(const std::vector<std::string>& types) {
    std::string found;
    everyRoot([&](const std::string& name, const Record& type, const void* object) {
        StackPath path;
        path.push(name);
        if (found.empty()) find(*type.type, object, path, types, found);
    });
    // Tables come last, and only their row type is compared; what lies inside a row is not
    // searched.
    for (const auto& [name, table] : loadedTables())
        if (found.empty() && table.row->record && std::ranges::find(types, table.row->record().name) != types.end()) found = "table " + name;
    if (!found.empty()) XLogger::LogFormat("{0}", found);
    return found;
}
