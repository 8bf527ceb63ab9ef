/*
 * Turns the trees described in the data into live goals. The description is read once, checked as
 * a whole and shared; each footballer then gets his own copy of every tree. Building relies on the
 * check: it uses the kind of each goal without testing for null and follows references without
 * looking for circles, so a configuration must come through `parse` first, or be as plain as the
 * fallback.
 */
#include "match/goals/goal_config.h"

#include <algorithm>

#include "core/log.h"
#include "match/goals/goal_kinds.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

static const XGoalNode standIdle{.pGoalType = XGoalTypeEnum::Idle};

const XGoalConfig& XGoalConfig::load() {
    static const XGoalConfig loaded = [] {
        XGoalConfig config;
        const std::string file = "goalconfig.json";
        const bool isGood = runGuarded(file, [&] {
            const std::optional<std::string> text = DataFiles::loadRawString(file);
            if (!text) throw std::runtime_error("there is no such file");
            config = parse(*text, file);
        });
        return isGood ? std::move(config) : XGoalConfig{{{XGoalHeadTypeEnum::Top_None, standIdle}}};
    }();
    return loaded;
}

XGoalConfig XGoalConfig::parse(std::string_view json, std::string_view file) {
    XGoalConfig config;
    std::vector<std::string> unknown;
    // Names that no field has are collected here, and the first one refuses the file: a misspelt
    // field would otherwise just leave a default in place.
    mergeJson(parseJson(json, file), typeOf<XGoalConfig>, &config, file, &unknown);
    if (!unknown.empty()) throw JsonError(formatText("{0}: nothing is called {1}", file, unknown.front()));
    config.check();
    return config;
}

const XGoalNode& XGoalConfig::getReferenceNode(XGoalHeadTypeEnum type) const {
    // A head goal that isn't listed gives the idle leaf, so a reference to it passes the check and
    // becomes standing still.
    const auto head = std::ranges::find(pHeadGoals, type, &XGoalNode_Head::pHeadGoalType);
    return head == pHeadGoals.end() ? standIdle : head->pNode;
}

// ---- checking ----

namespace {

struct Checker {
    const XGoalConfig& config;
    std::vector<XGoalHeadTypeEnum> path;               // head goals that are being looked through

    [[noreturn]] void refuse(std::string_view what) const {
        throw std::runtime_error(formatText("{0}: {1}", nameOf(path.front()), what));
    }
    void check(XGoalHeadTypeEnum type, const XGoalNode& root) {
        // Tested before the push. With A referring to B and B to A, the path is A, B when A comes
        // up again. Since each entry is popped afterwards, two references to B side by side are
        // fine.
        if (std::ranges::count(path, type)) refuse(formatText("{0} leads back to itself", nameOf(type)));
        path.push_back(type);
        check(root);
        path.pop_back();
    }
    void check(const XGoalNode& node) {
        if (node.pIsHeadReference) {
            for (const XGoalNode_Head& head : config.pHeadGoals)
                if (head.pHeadGoalType == node.pGoalHeadType) check(head.pHeadGoalType, head.pNode);
            return;
        }
        const GoalKind* const kind = findGoalKind(node.pGoalType);
        if (!kind) refuse(formatText("there is no goal {0} {1}", int(node.pGoalType), nameOf(node.pGoalType)));
        // A trial instance shows whether the class can hold children; it is made just for nodes
        // that have some, and dies with this expression.
        if (!node.pChilds.empty() && !dynamic_cast<XBaseConditionGoal*>(kind->make().get()))
            refuse(formatText("{0} is an action and has no children", nameOf(node.pGoalType)));
        for (const XGoalNode& child : node.pChilds) check(child);
    }
};

}  // namespace

void XGoalConfig::check() const {
    Checker checker{*this, {}};
    for (const XGoalNode_Head& head : pHeadGoals) {
        checker.check(head.pHeadGoalType, head.pNode);
        if (std::ranges::count(pHeadGoals, head.pHeadGoalType, &XGoalNode_Head::pHeadGoalType) > 1)
            throw std::runtime_error(formatText("{0} stands there twice", nameOf(head.pHeadGoalType)));
    }
    if (!std::ranges::count(pHeadGoals, XGoalHeadTypeEnum::Top_None, &XGoalNode_Head::pHeadGoalType))
        throw std::runtime_error("there is no Top_None, in which everybody begins");
}

// ---- one footballer's goals ----

std::unique_ptr<XBaseGoal> XGoalConfig::build(const XGoalNode& node, XGoalHeadTypeEnum head, const Place& place) const {
    // The new head type goes only into `pRefHeadType`. `place` stays the same, so the borrowed
    // goals belong to the head goal that refers, and are remembered there.
    if (node.pIsHeadReference) return build(getReferenceNode(node.pGoalHeadType), node.pGoalHeadType, place);
    const GoalKind& kind = *findGoalKind(node.pGoalType);
    std::unique_ptr<XBaseGoal> goal = kind.make();
    goal->mGoalManager = &place.manager;
    goal->top = &place.top;
    goal->mOwner = place.top.host;
    goal->ball = place.ball;
    goal->kind = &kind;
    goal->pType = node.pGoalType;
    goal->pRefHeadType = head;
    if (kind.memory) place.top.remembering.push_back(goal.get());
    if (auto* const chooses = dynamic_cast<XBaseConditionGoal*>(goal.get()))
        for (const XGoalNode& child : node.pChilds) chooses->mChilds.push_back(build(child, head, place));
    return goal;
}

XGoalConfig::Trees XGoalConfig::toInstance(XGoalManager& goalManager, Player& owner, Football* ball) const {
    Trees trees;
    trees.reserve(pHeadGoals.size());
    for (const XGoalNode_Head& head : pHeadGoals) {
        // Made before its tree, whose goals keep its address; moving the pointer into the map
        // doesn't move the object.
        auto top = std::make_unique<TopGoal>(&owner, head.pHeadGoalType);
        top->goal = build(head.pNode, head.pHeadGoalType, {goalManager, *top, ball});
        trees.insert(head.pHeadGoalType, std::move(top));
    }
    return trees;
}
