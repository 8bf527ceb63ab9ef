// Questions about the match as a whole: its state, its clock and score, and who has a part in a restart.
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/states/dead_pause.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"

namespace {

// ---- its state ----

struct ConditionMatchState {
    MatchStateEnum state = MatchStateEnum::eRunning;
    FIELDS(ConditionMatchState, state)
    bool holds(const MatchView& now) const { return now.match.GameStateType() == state; }
};

// Holds for a stretch of one state. With the defaults that is the kickoff from its third second
// on; in another state it fails, however long that one has lasted.
struct ConditionMatchStateTime {
    MatchStateEnum state = MatchStateEnum::eMidfielderKickoff;
    CompareType compare = CompareType::GreaterEqual;
    XNumber time = 3;                                  ///< seconds that it has lasted
    FIELDS(ConditionMatchStateTime, state, compare, time)
    bool holds(const MatchView& now) const {
        const MatchBaseState* const current = now.match.CurrentState();
        return current && current->myType == state && CompareNumber(current->lastTime, time, compare);
    }
};

// This can hold during the dead pause alone. The cast gives null for another kind of state, and
// also when there is no state, so both fail without a test of their own.
struct ConditionDeadStateNext {
    MatchStateEnum next = MatchStateEnum::eRunning;
    FIELDS(ConditionDeadStateNext, next)
    bool holds(const MatchView& now) const {
        const auto* const pause = dynamic_cast<const MatchState_Dead*>(now.match.CurrentState());
        return pause && pause->GetNextState() == next;
    }
};

/// His side, or the other one, takes the kick of this state.
struct ConditionCheckServingSide {
    bool checkOpp = false;
    FIELDS(ConditionCheckServingSide, checkOpp)
    bool holds(const LeafView& now) const {
        // The side is asked of the state itself. Without a current state neither side serves, so
        // the leaf fails for both values of `checkOpp`.
        const MatchBaseState* const current = now.match.CurrentState();
        return current && current->GetKickCamp() == (checkOpp ? now.host.oppositeCamp : now.host.camp);
    }
};

// The throw-in leaves below ask this first, so the thrower and the team's throw-in data are not
// consulted in other states.
bool isThrowIn(const LeafView& now) { return now.match.GameStateType() == MatchStateEnum::eThrowIning; }

// ---- what kind of match it is ----

struct ConditionMatchType {
    MatchTypeEnum type = MatchTypeEnum::Local_11v11;
    FIELDS(ConditionMatchType, type)
    bool holds(const MatchView& now) const { return now.match.IsMatch(type); }
};
struct ConditionCheckMatchType {                       // the same
    MatchTypeEnum type = MatchTypeEnum::Local_11v11;
    FIELDS(ConditionCheckMatchType, type)
    bool holds(const MatchView& now) const { return now.match.IsMatch(type); }
};

// A match without stage info fails for any id, the default 0 included, because the info is tested
// before its id is read.
struct ConditionCheckStoryStageId {
    int stageId = 0;
    FIELDS(ConditionCheckStoryStageId, stageId)
    bool holds(const MatchView& now) const {
        const auto& stage = now.match.matchInfo->stageInfo;
        return stage && stage->stageId == stageId;
    }
};

// ---- clock and score ----

struct ConditionCheckMatchTimePassed {
    CompareType compareType = CompareType::GreaterEqual;
    XNumber matchTimePassed;                           ///< minutes on the spectators' clock
    FIELDS(ConditionCheckMatchTimePassed, compareType, matchTimePassed)
    bool holds(const MatchView& now) const {
        // The field is in minutes and the match clock in seconds, hence the factor: 45 is compared
        // as 2700. With the default comparison the leaf holds from that moment on.
        return CompareNumber(now.match.matchTimePassed, matchTimePassed * 60, compareType);
    }
};

// An exact score, counted by team and not from the host's side: 1 and 0 holds when A leads by one
// goal to nil, not when B does.
struct ConditionCheckScore {
    int teamAScore = 0, teamBScore = 0;
    FIELDS(ConditionCheckScore, teamAScore, teamBScore)
    bool holds(const MatchView& now) const {
        return now.match.TeamA->score == teamAScore && now.match.TeamB->score == teamBScore;
    }
};

// The lead without regard to who has it: 3:1 and 1:3 both give 2, and 0 means a draw. A negative
// value can never hold.
struct ConditionCheckScoreDiff {
    int scoreDiff = 0;
    FIELDS(ConditionCheckScoreDiff, scoreDiff)
    bool holds(const MatchView& now) const {
        return std::abs(now.match.TeamA->score - now.match.TeamB->score) == scoreDiff;
    }
};

// ---- a goal ----

/// He is one of the four team-mates who run to the scorer: those next farther from where he celebrates.
bool celebratesToo(const LeafView& now) {
    // Nobody celebrating means nobody to run to, and the scorer does not run to himself.
    const Player* const scorer = now.match.celebratePlayer;
    if (!scorer || scorer == &now.host) return false;
    const auto way = [&](const Player& player) {
        // Distances go to the cheer point of the host's team, not to where the scorer stands now.
        return XVector2::Distance(player.position2D(), now.host.team->cheerPoint);
    };
    // Counts the mates who are farther from that point than the scorer but nearer than the host.
    // Both comparisons are strict, so two mates at the same distance do not count as ahead of each
    // other.
    const auto ahead = std::ranges::count_if(now.host.team->playerList, [&](const Player* mate) {
        return mate != scorer && mate != &now.host && way(*scorer) < way(*mate) && way(*mate) < way(now.host);
    });
    // Example: the scorer is 2 away and his mates 5, 7, 9, 12 and 14. The one at 12 has three
    // ahead of him and goes; the one at 14 has four and stays.
    return ahead <= 3;
}

/// It has happened in this very frame.
struct ConditionCheckNarratorEvent {
    NarratorEvent eventToCheck{};
    FIELDS(ConditionCheckNarratorEvent, eventToCheck)
    bool holds(const MatchView& now) const {
        // Ten entries of the history are looked through, not just one, because several events can
        // fall in the same frame.
        for (int i = 0; i < 10; ++i) {
            const Narrator::EventData event = now.match.narrator->getHistoryEventData(i);
            // The times must be equal, so an event answers for its own frame and no longer. A tree
            // that does not ask in that frame misses it.
            if (event.nEvent == eventToCheck && event.timeIndex == now.match.realTimePassed) return true;
        }
        return false;
    }
};

}  // namespace

// Lambdas and structs that take a MatchView need no footballer; those that take a LeafView are
// asked for a host. The parameter type alone makes the difference, so take the narrower view where
// the host is not used.
static constexpr Leaf leaves[] = {
    leaf<ConditionMatchState>, leaf<ConditionMatchStateTime>, leaf<ConditionDeadStateNext>,
    leaf<ConditionCheckServingSide>, leaf<ConditionMatchType>, leaf<ConditionCheckMatchType>,
    leaf<ConditionCheckStoryStageId>, leaf<ConditionCheckMatchTimePassed>, leaf<ConditionCheckScore>,
    leaf<ConditionCheckScoreDiff>, leaf<ConditionCheckNarratorEvent>,

    {"ConditionIsPenaltyBattle",
     [](const MatchView& now) { return now.match.halfState == HalfType::PenaltyGoalBattle; }},
    {"ConditionAtmosphereHome",
     [](const MatchView& now) {
         const Player* const owner = now.match.authorityController;
         // The home side is team A here. While nobody has the authority, the leaf fails.
         return owner && owner->camp == TeamCamp::A;
     }},
    {"ConditionAtmosphereHomeLead",
     [](const MatchView& now) { return now.match.TeamA->score > now.match.TeamB->score; }},

    {"ConditionIsThrowInBall",
     [](const LeafView& now) { return isThrowIn(now) && now.match.authorityController == &now.host; }},
    {"ConditionIsThrowInObstructor",
     [](const LeafView& now) {
         return isThrowIn(now) && now.host.team->throwInObstructData->IsThrowInObstructor(&now.host);
     }},
    {"ConditionIsThrowInSupporter",
     [](const LeafView& now) {
         return isThrowIn(now) && now.host.team->throwInSupportData->IsThrowInSupporter(now.host);
     }},
    {"ConditionAmIAssignedKicker",
     [](const LeafView& now) { return now.match.getAssignedKickPlayer() == &now.host; }},
    {"ConditionAmIAssignedPassPlayer",
     [](const LeafView& now) { return now.match.getAssignedPassPlayer() == &now.host; }},
    {"ConditionAmIDefensiveWallPlayer",
     [](const LeafView& now) { return now.match.amIAssignedWallPlayer(now.host); }},
    {"ConditionIAmFreeKickSupplyPlayer",               // WRITES his target: nine metres ahead of the ball
     [](const LeafView& now) {
         // This comes before the write, so the target of a player who is not assigned stays
         // untouched.
         if (!now.match.amIAssignedFreeKickSupplyPlayer(now.host)) return false;
         const XVector2 ball = now.match.getAssignedKickPoint().xz();
         const XVector2 way = (now.host.oppTeam->OwnDoor->getCenter() - ball).normalized();
         // The way is of length one, so the factor is the distance. With the ball at (20, 0) and
         // the goal straight along x in the positive direction, he is sent to (29, 0).
         now.host.motionEntity.pMoveTargetPoint = (ball + way * 9).x0z();
         return true;
     }},

    {"ConditionIsGetScorePlayer", [](const LeafView& now) { return now.match.celebratePlayer == &now.host; }},
    {"ConditonnIsGetScoreTeam",
     [](const LeafView& now) {
         // With no scorer the first half fails, and his team is not read.
         return now.match.celebratePlayer && now.match.celebratePlayer->team == now.host.team;
     }},
    {"ConditionIsNeedCelebratePlayer", [](const LeafView& now) { return celebratesToo(now); }},
};
// Needs `extern` for the same reason as the other leaf tables: a const would otherwise stay
// private to this file.
extern const std::span<const Leaf> matchFlowLeaves = leaves;
