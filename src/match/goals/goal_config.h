#pragma once
// "goalconfig.json" says which head goals there are, and draws a tree of goals for each:
//
//     {"pHeadGoals": [
//         {"pHeadGoalType": "Top_None", "pNode": {"pGoalType": "Idle"}},
//         {"pHeadGoalType": "Top_GetBall", "pNode": {"pGoalType": "Common_Sequence", "pChilds": [
//             {"pGoalType": "RunToStopPoint"},
//             {"pIsHeadReference": true, "pGoalHeadType": "Top_FreeMoves"}
//         ]}}
//     ]}
//
// A reference stands for the whole tree of another head goal. Every footballer gets goals of his own.
#include "core/ordered_map.h"
#include "match/goals/head_goal.h"

struct XGoalNode {
    bool pIsHeadReference = false;
    XGoalHeadTypeEnum pGoalHeadType{};                 ///< of a reference
    XGoalTypeEnum pGoalType{};
    std::vector<XGoalNode> pChilds;
    FIELDS(XGoalNode, pIsHeadReference, pGoalHeadType, pGoalType, pChilds)
};

struct XGoalNode_Head {
    XGoalHeadTypeEnum pHeadGoalType{};
    XGoalNode pNode;
    FIELDS(XGoalNode_Head, pHeadGoalType, pNode)
};

struct XGoalConfig {
    std::vector<XGoalNode_Head> pHeadGoals;
    FIELDS(XGoalConfig, pHeadGoals)

    /// Throws std::runtime_error. Refuses what nobody could follow: a goal that does not exist, children of an action,
    /// a head goal that stands there twice or leads back to itself, no `Top_None`.
    static XGoalConfig parse(std::string_view json, std::string_view file);

    using Trees = OrderedMap<XGoalHeadTypeEnum, std::unique_ptr<TopGoal>>;
    /// One footballer's goals.
    Trees toInstance(XGoalManager& goalManager, Player& owner, Football* ball) const;

    /// The one in the data, read at the first request and shared by all. With a broken file, which is logged, everybody
    /// stands idle.
    static const XGoalConfig& load();

  private:
    void check() const;
    const XGoalNode& getReferenceNode(XGoalHeadTypeEnum type) const;
    struct Place { XGoalManager& manager; TopGoal& top; Football* ball; };
    std::unique_ptr<XBaseGoal> build(const XGoalNode& node, XGoalHeadTypeEnum head, const Place& place) const;
};
