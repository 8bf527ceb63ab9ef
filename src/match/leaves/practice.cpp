// What the tutorial and practices want of computer sides. In other matches the answer is always no.
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/player/player.h"

namespace {

// Like the two leaves after it, it hands its number to the match and keeps nothing, so the answer
// may change from one asking to the next.
struct ConditionCheckMatchPracticeNewbieLogicId {
    int logicId = 0;
    FIELDS(ConditionCheckMatchPracticeNewbieLogicId, logicId)
    bool holds(const LeafView& now) const { return now.match.CheckLogicId(logicId); }
};

struct ConditionCheckStoryId {
    int storyId = 0;
    FIELDS(ConditionCheckStoryId, storyId)
    bool holds(const LeafView& now) const { return now.match.checkCurrentStoryId(storyId); }
};

struct ConditionCheckObstacleConditionResult {
    int obstacleId = 0;
    FIELDS(ConditionCheckObstacleConditionResult, obstacleId)
    bool holds(const LeafView& now) const { return now.match.hasPassedObstacle(obstacleId); }
};

struct ConditionCheckMatchPracticeType {
    std::vector<PracticeType> types;
    FIELDS(ConditionCheckMatchPracticeType, types)
    bool holds(const LeafView& now) const {
        // One fitting type is enough; with an empty list the answer is no.
        return std::ranges::any_of(types, [&](PracticeType type) { return now.match.CheckPracticeType(type); });
    }
};

struct ConditionCheckMatchPracticeSigleDefenceType {
    int defenceType = 0;
    FIELDS(ConditionCheckMatchPracticeSigleDefenceType, defenceType)
    bool holds(const LeafView& now) const {
        // The order matters for the standing defenceType of 0: outside single training the answer
        // is no before the two numbers are compared.
        return now.match.CheckPracticeType(PracticeType::SingleTraining) &&
               now.match.GetSigleDefenceType() == defenceType;
    }
};

}  // namespace

// Questions that need just the match take a MatchView; ConditionAmIChoosedInNewbie needs the host
// and so takes a LeafView. Keep to the narrower view where no player is read.
static constexpr Leaf leaves[] = {
    leaf<ConditionCheckMatchPracticeNewbieLogicId>, leaf<ConditionCheckStoryId>,
    leaf<ConditionCheckObstacleConditionResult>, leaf<ConditionCheckMatchPracticeType>,
    leaf<ConditionCheckMatchPracticeSigleDefenceType>,

    {"ConditionIsInMatchPractice", [](const MatchView& now) { return now.match.IsMatchPractice11v11(); }},
    {"ConditionIsPracticeInfoVisible", [](const MatchView& now) { return now.match.isShowingHelp(); }},
    {"ConditionNeedGetBallInMatchNewbie", [](const MatchView& now) { return now.match.needGetBall(); }},
    {"ConditionAmIChoosedInNewbie", [](const LeafView& now) { return now.match.amIChoosed4Newbie(now.host); }},
};
// Declared again in register.cpp, so name and type have to stay the same in both places.
extern const std::span<const Leaf> practiceLeaves = leaves;
