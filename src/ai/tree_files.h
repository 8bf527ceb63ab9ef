#pragma once
// Behaviour trees as people write them, in "AI_configs/<name>.json":
//
//     // Who has the ball plays it. Everybody else goes to his place.
//     {"Selector": [
//         {"Sequence": ["ConditionIsControllBall", {"ActionGetBall": {"couldSpeedUp": false}}]},
//         {"Sequence": [{"Inverter": "ConditionIsHighBall"}, {"Reference": "FindPlace"}]},
//         {"ActionSetGoal": {"goalType": "Top_ResetPosition"}}
//     ]}
//
// A leaf without settings is just its name, and settings that are left out keep their defaults. "Disabled": true beside
// a node's kind takes it out; "Name" and "FriendlyName" may say what it is for. The packed game holds the trees compiled.
#include "ai/behaviour_tree.h"

/// Throws JsonError with the file and the place in it.
Task parseTree(std::string_view json, std::string_view file);
std::vector<uint8_t> compileTree(const ITask_BTree& root);
/// Throws std::runtime_error.
Task readTree(std::span<const uint8_t> compiled);
/// Turns a tree into one for the coach mode: each leaf becomes the one with a "C" in front of its name and keeps the
/// settings that both have. Where there is none, an unknown leaf stands in its place.
void makeCoachTree(Task& tree);

struct AICreator {
    /// The tree of that name. It is read once, and everybody who asks for it gets the same one. One that is missing or
    /// broken says so in the log and fails whenever it is asked. Trees of the coach mode have names with "coach_" in
    /// front, and a folder of their own.
    template <class View> static std::shared_ptr<const XBehaviorTree> createTree(const std::string& name) {
        return createTree(name, viewKind<View>);
    }
    static std::shared_ptr<const XBehaviorTree> createTree(const std::string& name, const ViewKind& view);
    /// Adds what is wrong with a tree and with those that it refers to, each once.
    static void addFaults(const XBehaviorTree& tree, std::vector<std::string>& faults);
    /// New requests read the files again. Trees in use stay.
    static void unloadBtrees();
};
