// The tree "CoachRecorder": what is worth a highlight clip of the coach mode.
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/replay/coach_recorder.h"

namespace {

/// Some seconds before who matters in it did what he did, and some after now.
struct ActionAddCoachRecorder {
    CoachRecorderType type{};
    XNumber timeBefore = 1, timeAfter = 1;
    FIELDS(ActionAddCoachRecorder, type, timeBefore, timeAfter)
    void run(const MatchView& now) const {
        if (now.match.coachRecorder) now.match.coachRecorder->AddItem(type, timeBefore, timeAfter);
    }
};

}  // namespace

static constexpr Leaf leaves[] = {
    leaf<ActionAddCoachRecorder>,
    {"ConditionCheckPassPermeate",
     [](const MatchView& now) { return now.match.coachRecorder && now.match.coachRecorder->isPassThroughNow(); }},
    {"ConditionCheckSomeonePassPlayer",
     [](const MatchView& now) { return now.match.coachRecorder && now.match.coachRecorder->isBreakThroughNow(); }},
};
extern const std::span<const Leaf> highlightLeaves = leaves;
