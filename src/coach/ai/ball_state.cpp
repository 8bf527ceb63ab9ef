// Questions about the ball and its kicks, the state of the match, and his side as a whole.
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/team/match_team.h"
#include "core/lists.h"

namespace {

// Makes a question with one setting that holds when the view's value equals it. `value` is pasted
// after `now.`, so it must be a path from the view: `match.lastMatchState` becomes
// `now.match.lastMatchState == lastMatchState`. `setting` names the field, and so also what FIELDS
// sees.
#define IS(Question, View, Type, setting, start, value)                    \
    struct Question {                                                      \
        Type setting = start;                                              \
        FIELDS(Question, setting)                                          \
        bool holds(const View& now) const { return now.value == setting; } \
    };
IS(CConditionCheckLastMatchState, CoachMatchView, MatchStateEnum, lastMatchState, MatchStateEnum::eRunning,
   match.lastMatchState)
IS(CConditionLastKickType, CoachMatchView, BallKickType, kickType, BallKickType::Pass, ball.LastKickType())
IS(CConditionMatchState, CoachMatchView, MatchStateEnum, state, MatchStateEnum::eRunning, match.GameStateType())
IS(CConditionTeamPositionJudge, CoachView, TeamPosition, type, TeamPosition::Left, host.team->position)
#undef IS

struct CConditionBallInAirNow {
    // Compared with the height y. A ball at exactly this height counts as in the air.
    XNumber ballHeight = 1;
    FIELDS(CConditionBallInAirNow, ballHeight)
    bool holds(const CoachMatchView& now) const { return now.ball.position.y >= ballHeight; }
};

struct CConditionCheckLastKickTypeAndIsItHead {
    // One match is enough. An empty list does not mean any kick: it makes the question fail.
    std::vector<BallKickType> kickTypes;
    FIELDS(CConditionCheckLastKickTypeAndIsItHead, kickTypes)
    bool holds(const CoachMatchView& now) const {
        // Both are needed: a header of a type not listed fails, and so does a listed type played
        // with the foot.
        return now.ball.lastKickData.lastKickTypeIsHeadKick && contains(kickTypes, now.ball.LastKickType());
    }
};

struct CConditionCheckMatchTimePassed {
    CompareType compareType = CompareType::GreaterEqual;
    XNumber matchTimePassed;                           ///< minutes of the clock
    FIELDS(CConditionCheckMatchTimePassed, compareType, matchTimePassed)
    bool holds(const CoachMatchView& now) const {
        // The clock of the match runs in seconds and the setting in minutes: 75 is compared as
        // 4500.
        return CompareNumber(now.match.matchTimePassed, matchTimePassed * 60, compareType);
    }
};

/// It is on, and has been for so many seconds.
struct CConditionMatchStateTime {
    MatchStateEnum state = MatchStateEnum::eMidfielderKickoff;
    CompareType compare = CompareType::GreaterEqual;
    // With the defaults it holds once the kickoff has lasted 3 seconds, the third one included.
    XNumber time = 3;
    FIELDS(CConditionMatchStateTime, state, compare, time)
    bool holds(const CoachMatchView& now) const {
        const CMatchBaseState* const current = now.match.mStateMachine->currentState;
        // The time belongs to the state that is on now, so the state is checked first; otherwise
        // the age of another state would answer. No current state means no.
        return current && current->myType == state && CompareNumber(current->lastTime, time, compare);
    }
};

struct CConditionCheckMyFormation {
    std::vector<int> formationIDs;
    FIELDS(CConditionCheckMyFormation, formationIDs)
    bool holds(const CoachView& now) const { return contains(formationIDs, now.host.team->formationID); }
};

}  // namespace

// `static` keeps the name to this source, so each source of leaves can call its table the same.
static constexpr Leaf leaves[] = {
    leaf<CConditionCheckLastMatchState>,
    leaf<CConditionLastKickType>,
    leaf<CConditionMatchState>,
    leaf<CConditionTeamPositionJudge>,
    leaf<CConditionBallInAirNow>,
    leaf<CConditionCheckLastKickTypeAndIsItHead>,
    leaf<CConditionCheckMatchTimePassed>,
    leaf<CConditionMatchStateTime>,
    leaf<CConditionCheckMyFormation>,

    {"CConditionAtmosphereHome",
     [](const CoachMatchView& now) {
         // Nobody on the ball counts as no, so this turns false while the ball is loose, even if
         // TeamA had it last.
         const CPlayer* const owner = now.match.authorityController;
         return owner && owner->team == now.match.TeamA.get();
     }},
    {"CConditionAttackState", [](const CoachView& now) { return now.host.team->isAttacking; }},
    {"CConditionBallInFarAwayHalfGround", [](const CoachMatchView& now) { return now.ball.position.z > 0; }},
    {"CConditionIsBallHasController",
     [](const CoachMatchView& now) { return now.match.authorityController != nullptr; }},
    {"CConditionIsControllBall", [](const CoachView& now) { return now.match.authorityController == &now.host; }},
    {"CConditionIsMyTeamKick",
     [](const CoachView& now) {
         // No until somebody has kicked. It asks about the side of the last kicker, who may be the
         // host himself.
         const CPlayer* const kicker = now.ball.pLastKickPlayer();
         return kicker && kicker->camp == now.host.camp;
     }},
    {"CConditionIsReciver", [](const CoachView& now) { return now.ball.lastKickParam.receiverID == now.host.ID; }},
    {"CConditionLastKickPlayerIsDifferentFromLastLast",
     [](const CoachMatchView& now) {
         // Compares the sides and not the men: two different players of one team in a row give no.
         // Both kicks must be known, so the first kick alone gives no as well.
         const CPlayer *const last = now.ball.pLastKickPlayer(), *const before = now.ball.lastLastKickPlayer;
         return last && before && last->team != before->team;
     }},
};
extern const std::span<const Leaf> coachBallLeaves = leaves;
