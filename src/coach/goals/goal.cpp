/*
 * Builds the goal trees from JSON and finds the leaf that a footballer carries out. `parseTrees`
 * reads the written form, and `TreeBuilder` turns it into nodes that point into the goal tables,
 * with references replaced by copies of the trees they name. `coachGoal` does this once and keeps
 * the result; `checkCoachGoals` does the same parsing but throws at the first problem. `choose`
 * walks down a finished tree and calls the conditions, but leaves `run` to its caller. The helpers
 * at the end serve the goals in the tables.
 */
#include "coach/goals/goal.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/tables.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "core/format.h"
#include "core/log.h"
#include "core/ordered_map.h"
#include "match/rules/defending_places.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

// ---- the trees, as they are written ----

struct CXGoalNode {
    bool headReference = false;                        ///< stands for the whole tree of `goalHeadType`
    // Read only in a reference; `goalType` and `pChilds` are then ignored.
    CXGoalHeadTypeEnum goalHeadType{};
    CXGoalTypeEnum goalType{};
    std::vector<CXGoalNode> pChilds;
    FIELDS(CXGoalNode, headReference, goalHeadType, goalType, pChilds)
};
struct CXGoalNode_Head {
    CXGoalHeadTypeEnum headGoalType{};
    CXGoalNode node;
    FIELDS(CXGoalNode_Head, headGoalType, node)
};
struct CXGoalConfig {
    std::vector<CXGoalNode_Head> headGoals;
    FIELDS(CXGoalConfig, headGoals)
};

// ---- as they are followed ----

static const CoachGoalKind* findKind(CXGoalTypeEnum type) {
    // The first match wins, so a type listed in two tables is served by the earlier one. The
    // search is linear but happens only while trees are built, not in every frame.
    for (const CoachGoalTable table : {kickGoals, setPieceKickGoals, movementGoals, manualDefenceGoals, keeperGoals,
                                       defenceGoals, supplyGoals, ballWinningGoals})
        for (const CoachGoalKind& kind : table) if (kind.type == type) return &kind;
    return nullptr;
}

namespace {

using Trees = OrderedMap<CXGoalHeadTypeEnum, CoachGoalNode>;

/// What is wrong is told and left out; the rest serves.
struct TreeBuilder {
    const CXGoalConfig& config;
    std::vector<std::string>& problems;
    std::vector<CXGoalHeadTypeEnum> path;              // head goals that are being followed

    // Should no table hold `Idle`, its kind is null, and `choose` takes the node for an empty
    // sequence that yields nothing.
    CoachGoalNode idle() const { return {CXGoalTypeEnum::Idle, findKind(CXGoalTypeEnum::Idle), {}}; }

    CoachGoalNode headGoal(CXGoalHeadTypeEnum head) {
        const auto found = std::ranges::find(config.headGoals, head, &CXGoalNode_Head::headGoalType);
        // Not reported here, since `parseTrees` counts every head goal and tells which are
        // missing.
        if (found == config.headGoals.end()) return idle();
        // If A refers to B and B to A, the path is A, B when A comes up again: that place becomes
        // idle, where the recursion would otherwise never end. The same head twice side by side is
        // fine, as it has been popped in between.
        if (std::ranges::count(path, head)) {
            problems.push_back(formatText("{0} leads back to itself", nameOf(head)));
            return idle();
        }
        path.push_back(head);
        std::optional<CoachGoalNode> tree = build(found->node);
        path.pop_back();
        return tree ? std::move(*tree) : idle();
    }

    // An empty result means that the node is left out. `path` must not be empty here, because the
    // message reads its last entry; `headGoal` pushes before it calls.
    std::optional<CoachGoalNode> build(const CXGoalNode& from) {
        if (from.headReference) return headGoal(from.goalHeadType);
        CoachGoalNode node{from.goalType, findKind(from.goalType), {}};
        if (!node.kind && node.goalType != CXGoalTypeEnum::Common_Sequence) {
            problems.push_back(formatText("【教练模式】找不到目标, goalType: {0}, headType: {1}", int(node.goalType),
                                          int(path.back())));
            return {};
        }
        // Only sequences and conditions have children. Those of a plain goal are reported and
        // dropped, while the goal itself stays.
        if (node.kind && !node.kind->does.chooses) {
            if (!from.pChilds.empty()) problems.push_back("【教练模式】目标配置错误！");
            return node;
        }
        for (const CXGoalNode& child : from.pChilds)
            if (auto built = build(child)) node.pChilds.push_back(std::move(*built));
        return node;
    }
};

Trees parseTrees(std::string_view json, const std::string& file, std::vector<std::string>& problems) {
    CXGoalConfig config;
    mergeJson(parseJson(json, file), typeOf<CXGoalConfig>, &config, file, &problems);
    Trees trees;
    TreeBuilder builder{config, problems, {}};
    for (const EnumNames::Value& head : enumNames(CXGoalHeadTypeEnum()).all()) {
        const auto type = CXGoalHeadTypeEnum(head.value);
        // Catches both none and several. Of several, the first in the file is used.
        const auto count = std::ranges::count(config.headGoals, type, &CXGoalNode_Head::headGoalType);
        if (count != 1) problems.push_back(formatText("{0} stands there {1} times", head.name, count));
        trees.insert(type, builder.headGoal(type));
    }
    return trees;
}

constexpr const char* fileName = "coachgoals.json";

}  // namespace

void checkCoachGoals(std::string_view json) {
    std::vector<std::string> problems;
    parseTrees(json, fileName, problems);
    if (!problems.empty()) throw std::runtime_error(formatText("{0}: {1}", fileName, problems.front()));
}

const CoachGoalNode& coachGoal(CXGoalHeadTypeEnum head) {
    // Built once, at the first call, and kept until the program ends, so the returned references
    // stay valid. A failed load is not tried again: the trees stay empty, and each head gets the
    // idle node below.
    static const Trees trees = [] {
        Trees loaded;
        runGuarded(fileName, [&] {
            const std::optional<std::string> text = DataFiles::loadRawString(fileName);
            if (!text) throw std::runtime_error("there is no such file");
            std::vector<std::string> problems;
            loaded = parseTrees(*text, fileName, problems);
            for (const std::string& problem : problems) XLogger::LogError(problem);
        });
        return loaded;
    }();
    static const CoachGoalNode idle{CXGoalTypeEnum::Idle, findKind(CXGoalTypeEnum::Idle), {}};
    const CoachGoalNode* const tree = trees.find(head);
    return tree ? *tree : idle;
}

const CoachGoalNode* CoachGoalNode::choose(CPlayer& host) const {
    // A sequence: children that are done are passed over, but what their `isDone` has set remains.
    // For a pass, `Run2KickPoint` sets the target and reports done, so the next child has its
    // turn.
    if (!kind) {
        for (const CoachGoalNode& child : pChilds)
            if (const CoachGoalNode* const leaf = child.choose(host)) return leaf;
        return nullptr;
    }
    if (kind->does.chooses) {
        // True takes child 0, false child 1. Without a second child a false condition yields null,
        // and a sequence around it goes on.
        const size_t chosen = kind->does.chooses(host) ? 0 : 1;
        return chosen < pChilds.size() ? pChilds[chosen].choose(host) : nullptr;
    }
    // A goal without `isDone` is never done and is chosen whenever the walk reaches it.
    return kind->does.isDone && kind->does.isDone(host) ? nullptr : this;
}

// ---- what goals share ----

XVector2 GetCoachFP(const CPlayer& host) { return host.match.ball->GetBasePosition(); }

void keepVelocity(CPlayer& host) {
    host.MoveTo(host.position2D() + host.lastOffset * CGoalConfig::Singleton().kickBallVelocityLossA);
}

void kickBall(CPlayer& host, XVector3 velocity, KickResult* result, bool addKickCount, bool refreshKickType) {
    host.match.ball->Kick(&host, velocity, addKickCount, refreshKickType, result);
}

bool canKickBallOnGround(const CPlayer& host) {
    // Measured on the ground: the height of the ball does not count, so whoever minds it must test
    // it himself.
    return XVector2::Distance(host.match.ball->position2D(), host.position2D()) <=
           CCDataModule::Instance().getCanKickBallDis(host.CurrentHeadGoalType);
}

XVector2 GetAvoidDefenceControllerCorrect(CPlayer& host, XVector2 target) {
    const CPlayer* const steered = host.team->GetControllPlayer();
    if (!steered || steered == &host) return target;
    // Two ranges keep him from wavering at the edge. A target 5 m from the steered man is left
    // alone if it was so before, but is still corrected if he was already keeping clear.
    const XNumber range = host.isAvoidDefenceControllerCorrect ? 6 : 4;    // he goes on keeping out of the way
    host.isAvoidDefenceControllerCorrect = XVector2::Distance(steered->position2D(), target) <= range;
    if (!host.isAvoidDefenceControllerCorrect) return target;
    const XVector2 his = steered->PredictPoint();
    const bool isLevel = XIntMath::Abs(host.targetMovePoint.x - his.x) < 1;
    return keptClearOf(his, target, (isLevel && !host.team->isLeft()) || target.x > his.x);
}

XVector2 awayFromMarker(const CPlayer& host, XVector2 place) {
    const CPlayer* const marker = host.oppTeam->defenseMatrixData->GetPlayerDefenser(&host);
    const XNumber least = CGoalConfig::Singleton().disSupplyAway;
    if (!marker || XVector2::Distance(place, marker->targetMovePoint) >= least) return place;
    // With 3 m wanted, a marker running to (10, 0) and a place at (11, 0), he is sent to (13, 0):
    // same direction, full distance.
    return marker->targetMovePoint + (place - marker->targetMovePoint).normalized() * least;
}
