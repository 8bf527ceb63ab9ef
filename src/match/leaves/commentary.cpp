// What the commentary's tree asks about the match, and how it says a line. Nothing here can change play.
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/kinds/full_match.h"
#include "match/leaves/leaf_view.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "math/zones.h"

using enum NarratorEvent;

namespace {

// Dereferences the narrator without a test, so a match must have one before a leaf that goes
// through here is asked. The reference is const: questions can read the story but not move it on.
const Narrator& story(const MatchView& now) { return *now.match.narrator; }
// May be null. Each question below tests it before reading from the player, and answers no without
// one.
const Player* kicker(const MatchView& now) { return story(now).kicker; }
// Strictly ahead: a level score is not a lead, and neither is a null team, such as the last
// scorers when nobody has scored.
bool leads(const MatchTeam* team) { return team && team->score > team->oppTeam->score; }
// Gives the empty arm of a `?:` a type. `std::nullopt` beside an XNumber has no common type, while
// an XNumber converts to this optional.
std::optional<XNumber> none() { return {}; }

// ---- measures, compared with a setting. Where there is nothing to measure, the answer is no ----

#define MEASURE(Question, setting, ...)                                                 \
    struct Question {                                                                   \
        XNumber setting;                                                                \
        CompareType compareType = CompareType::Greater;                                 \
        FIELDS(Question, setting, compareType)                                          \
        bool holds(const MatchView& now) const {                                        \
            const std::optional<XNumber> measure = __VA_ARGS__;                         \
            return measure && CompareNumber(*measure, setting, compareType);            \
        }                                                                               \
    };

// Measured on the ground plane, to the goal of whichever team is defending when the question is
// asked. The same place can therefore give another distance once the sides change roles.
XNumber toDefendedGoal(const MatchView& now, XVector2 place) {
    return XVector2::Distance(place, now.match.GetDefenceTeam()->OwnDoor->getCenter());
}
// `distance` is filled in by GetNearest and is read only after that call has reported success. A
// null player or no opponent found gives an empty optional, which MEASURE turns into no.
std::optional<XNumber> toNearestOpponent(const Player* player) {
    XNumber distance;
    return player && player->oppTeam->GetNearest(player->position(), distance) ? std::optional(distance) : std::nullopt;
}
// A range test on the enum's order: the free kick events must stay together between these two, and
// an event inserted among them would count as a free kick as well.
bool isFreeKickGiven(NarratorEvent event) { return event >= FreeKickInDirectJudge && event <= FreeKickQuickJudge; }

// Each line becomes a struct whose `holds` evaluates the last argument, with `now` in scope, and
// passes it to CompareNumber ahead of the setting. An empty measure answers no whatever
// `compareType` is, so reversing the comparison does not give the opposite answer in that case. A
// plain XNumber, like the ball's distance here, is always compared.
MEASURE(ConditionNarratorCheckBallDis2DefenceTeamDoorCenter, distance, toDefendedGoal(now, now.ball.position2D()))
MEASURE(ConditionNarratorFreeKickPointDistance2DefenceDoor, distance,
        isFreeKickGiven(story(now).getCurrentEvent()) ? toDefendedGoal(now, story(now).freeKickPos) : none())
MEASURE(ConditionNarratorCheckKickerDistance2OpponentMinPlayer, distance, toNearestOpponent(kicker(now)))
MEASURE(ConditionNarratorCheckShootAngle, angle, story(now).lastShootAngle)
MEASURE(ConditionNarratorCheckShootDistance, distance, story(now).lastShootBallToDefenceDoorCenterDistance)
#undef MEASURE

struct ConditionNarratorCheckBallSheadingToward {
    bool isAttackSide = true;                          ///< degrees from the way to the attackers' own goal, else
    XNumber angle;                                     ///< from that to the defenders'
    CompareType compareType = CompareType::Greater;
    FIELDS(ConditionNarratorCheckBallSheadingToward, isAttackSide, angle, compareType)
    bool holds(const MatchView& now) const {
        // A team's forward direction turned round points at its own goal, which is why the sign is
        // flipped below. With `isAttackSide`, a ball sent straight back to the attackers' goal
        // measures 0 degrees and one sent straight up the pitch measures 180.
        const MatchTeam& team = isAttackSide ? *now.match.GetAttackTeam() : *now.match.GetDefenceTeam();
        return CompareNumber(XVector2::Angle(-team.GetForwardDir(), now.ball.curVelDirectionH), angle, compareType);
    }
};

struct ConditionNarratorCheckDistanceBetweenPasserAndBallBasePositionWithoutDelay {
    XNumber distance;
    CompareType compareType = CompareType::Greater;
    // Any other value, the default 0 included, takes the straight-line length.
    int dimension = 0;                                 ///< 1: along the pitch, 2: across it
    FIELDS(ConditionNarratorCheckDistanceBetweenPasserAndBallBasePositionWithoutDelay, distance, compareType, dimension)
    bool holds(const MatchView& now) const {
        // The current event must lie between PassKick and PassThroughHighAir in the enum's order,
        // with PassCenter left out by name. Reordering the enum changes which passes are measured.
        const NarratorEvent event = story(now).getCurrentEvent();
        if (event < PassKick || event > PassThroughHighAir || event == PassCenter || !kicker(now)) return false;
        // The way from where the kicker is now to the ball's base position, so the kicker must
        // have been tested by the line above.
        const XVector2 way = now.ball.GetBasePositionWithoutDelayTime() - kicker(now)->position2D();
        // The sign is dropped along either axis, so a pass backwards measures the same as one
        // forwards. A way of (3, -4) gives 3 for dimension 1, 4 for dimension 2 and 5 otherwise.
        return CompareNumber(dimension == 2   ? XIntMath::Abs(way.y)
                             : dimension == 1 ? XIntMath::Abs(way.x) : way.magnitude(), distance, compareType);
    }
};

// ---- what has happened ----

struct ConditionNarratorCheckNarratorEvent {
    // `{}` gives the enum's zero value, so a field left unset is ignored as long as `None` is
    // zero.
    NarratorEvent lastEventToCheck{}, curEventToCheck{};
    FIELDS(ConditionNarratorCheckNarratorEvent, lastEventToCheck, curEventToCheck)
    bool holds(const MatchView& now) const {
        // Each `None` below lets its half pass, so two of them would fit any moment. A question
        // with nothing set is answered no instead.
        if (lastEventToCheck == None && curEventToCheck == None) return false;
        // When both are set, both must fit: the previous event and the current one, in that order.
        return (lastEventToCheck == None || story(now).getLastEvent() == lastEventToCheck) &&
               (curEventToCheck == None || story(now).getCurrentEvent() == curEventToCheck);
    }
};

struct ConditionNarratorCheckNarratorEventList {
    std::vector<NarratorEvent> events;
    // The list goes to the narrator as it stands, even when empty; checkNarratorEvents alone
    // decides what counts as a match.
    FIELDS(ConditionNarratorCheckNarratorEventList, events)
    bool holds(const MatchView& now) const { return story(now).checkNarratorEvents(events); }
};

/// The last five events, from the newest one back: now, or before the last goal. `None` fits all.
#define FIVE_EVENTS(Question, isKnown, eventBack)                                       \
    struct Question {                                                                   \
        NarratorEvent event_1{}, event_2{}, event_3{}, event_4{}, event_5{};            \
        FIELDS(Question, event_1, event_2, event_3, event_4, event_5)                   \
        bool holds(const MatchView& now) const {                                        \
            if (!(isKnown)) return false;                                               \
            int back = 0;                                                               \
            for (const NarratorEvent wanted : {event_1, event_2, event_3, event_4, event_5}) { \
                if (wanted != None && wanted != eventBack) return false;                \
                ++back;                                                                 \
            }                                                                           \
            return true;                                                                \
        }                                                                               \
    };
// `eventBack` is pasted into the loop, where it reads the macro's own `back`, running from 0 to 4.
// `None` skips the comparison but still moves `back` on, so event_1 and event_3 with `None`
// between them ask for places 0 and 2, whatever stands at 1. Five times `None` holds here, unlike
// in ConditionNarratorCheckNarratorEvent. The second question needs a last goal first, since the
// record it reads belongs to that goal.
FIVE_EVENTS(ConditonNarratorCheckEventListFive, true, story(now).getHistoryEvent(back))
FIVE_EVENTS(ConditonNarratorCheckEventListBeforeGoal, story(now).lastGoalTeam,
            story(now).narratorEventsBeforeLastGoal[back].nEvent)
#undef FIVE_EVENTS

struct ConditionNarratorIsPassBack {
    XNumber angle = 90, distance;
    FIELDS(ConditionNarratorIsPassBack, angle, distance)
    bool holds(const MatchView& now) const {
        // Both values must be present: without a measured turn or a measured length there is no
        // pass back.
        const auto &turn = story(now).passByStopAngleBetweenPdAndAd, &length = story(now).passByStopDistance;
        // Both limits are strict. With the default angle a turn of exactly 90 fails, while 91
        // passes and leaves the answer to the length.
        return turn && length && *turn > angle && *length > distance;
    }
};

/// One side takes the ball off the other; or it fails to.
struct ConditionNarratorCheckStealBallResult {
    bool success = true;
    FIELDS(ConditionNarratorCheckStealBallResult, success)
    bool holds(const MatchView& now) const {
        // Compares the ball's previous owner with the narrator's kicker: different teams answer
        // `success`, the same team answers its opposite. If either player is missing the answer is
        // no for both settings, so one setting is not simply the negation of the other.
        const Player* const owner = now.ball.controlledPlayerPreviousNotNull();
        return owner && kicker(now) && (owner->team != kicker(now)->team) == success;
    }
};

struct ConditionNarratorIsKickBallThisFrameAndTeamIsSame {
    bool teamIsSame = true;
    FIELDS(ConditionNarratorIsKickBallThisFrameAndTeamIsSame, teamIsSame)
    bool holds(const MatchView& now) const {
        // A goalkeeper's catch counts as playing the ball even when the ball was not kicked this
        // time.
        const bool isPlayed = now.ball.isKickedThisTime() || story(now).getCurrentEvent() == GKCatchSuccess;
        // Two kicks are needed before there is anything to compare. Until the ball knows both
        // players, the answer is no whichever way `teamIsSame` is set.
        const Player *last = now.ball.pLastKickPlayer(), *before = now.ball.lastLastKickPlayer;
        return isPlayed && last && before && (last->team == before->team) == teamIsSame;
    }
};

// ---- who, and where ----

struct ConditionNarratorCheckKickPlayerFormationPoint {
    FormationPoint formation = FormationPoint::None;
    FIELDS(ConditionNarratorCheckKickPlayerFormationPoint, formation)
    bool holds(const MatchView& now) const {
        // A setting left at `None` answers no, even for a kicker whose own formation point is
        // `None`.
        return formation != FormationPoint::None && kicker(now) &&
               kicker(now)->formationCurrent.formationPoint == formation;
    }
};

struct ConditionNarratorCheckKickPlayerFormationPosition {
    FormationPosition fp = FormationPosition::None;
    FIELDS(ConditionNarratorCheckKickPlayerFormationPosition, fp)
    bool holds(const MatchView& now) const {
        // Reads `location4UI`, not the current formation used by the question above, so the two
        // need not agree about the same kicker.
        return fp != FormationPosition::None && kicker(now) && kicker(now)->location4UI == fp;
    }
};

struct ConditionLastKickerGroundPosition {
    FormationConfig formationConfig;
    FIELDS(ConditionLastKickerGroundPosition, formationConfig)
    bool holds(const MatchView& now) const {
        // Takes the last kicker from the ball, where the two questions above take theirs from the
        // narrator.
        const Player* const last = now.ball.pLastKickPlayer();
        return last && IsFormation(*last, formationConfig);
    }
};

struct ConditionNarratorCheckBallInRegion {
    bool isCurrent = true, defendSide = false;
    CommentaryRegion region = CommentaryRegion::PenaltyArea;
    FIELDS(ConditionNarratorCheckBallInRegion, isCurrent, defendSide, region)
    bool holds(const MatchView& now) const {
        // `isCurrent` chooses only which ball place the narrator tests; region and side mean the
        // same for both.
        return isCurrent ? story(now).CheckCurBallInRegion(region, defendSide)
                         : story(now).CheckLastBallInRegion(region, defendSide);
    }
};

struct ConditionNarratorNoOneElseBetweenControllerAndOppGK {
    XNumber offset = 10;                               ///< half the width of the strip between them
    FIELDS(ConditionNarratorNoOneElseBetweenControllerAndOppGK, offset)
    bool holds(const MatchView& now) const {
        const Player* const owner = now.ball.controlledPlayer();
        // The keeper is whoever holds formation point Zero for the other side at this moment. With
        // no owner there is no side to ask, so the null carries through to the test below.
        const Player* const keeper = owner ? owner->oppTeam->GetFormationPlayerCurrent(FormationPoint::Zero) : nullptr;
        if (!keeper) return false;
        // The strip runs from owner to keeper and reaches `offset` to each side: at the default
        // 10, a player 8 off the line is in the way and one 12 off is not.
        const Rectangle strip(owner->position2D(), keeper->position2D(), offset);
        // The two players at the ends are left out, as they would otherwise block their own strip.
        // Teams are not compared, so a teammate of the owner blocks it just as an opponent does.
        return std::ranges::none_of(now.match.playerList, [&](const Player* player) {
            return player != owner && player != keeper && strip.CheckIn(player->position2D());
        });
    }
};

// ---- shots that miss: over the bar or past a post, by not more than a limit ----

bool isHigh(const MatchView& now, XVector3 ball, XNumber limit) {
    // TeamA's goal serves for both ends, which relies on the two goals having the same size. With
    // a bar at 250 and a limit of 100, a ball at 300 is high, one at 400 is too far over, and one
    // at exactly 250 is not high. How far it is to the side plays no part.
    const XNumber over = ball.y - now.match.TeamA->OwnDoor->Height();
    return over > 0 && over <= limit;
}
bool isWide(const MatchView& now, XVector3 ball, XNumber limit) {
    const GoalDoor& goal = *now.match.TeamA->OwnDoor;
    // Needs a ball no higher than the bar, so no place is both high and wide. Taking `Abs` of z
    // treats both posts alike, which relies on the goal being centred on z = 0. With a half width
    // of 350 and a limit of 100, z = -400 is 50 past the post and fits, while z = 500 is 150 past
    // and does not.
    return ball.y <= goal.Height() && XIntMath::Abs(ball.z) - goal.HalfWidth() <= limit;
}
std::optional<XVector3> ballThatIsOut(const MatchView& now) {
    // The ball's live position stands for the miss only while the current event says it went out;
    // after that the ball may be anywhere.
    return story(now).getCurrentEvent() == BallOutsideOfBottomLine ? std::optional(now.ball.position) : std::nullopt;
}

#define MISS(Question, test, ball)                                                      \
    struct Question {                                                                   \
        XNumber threshold = 100;                                                        \
        FIELDS(Question, threshold)                                                     \
        bool holds(const MatchView& now) const {                                        \
            const std::optional<XVector3> place = ball;                                 \
            return place && test(now, *place, threshold);                               \
        }                                                                               \
    };
// The first pair uses the live ball and can hold only during the event of going out. The second
// pair uses the place kept by the narrator, so it does not depend on the current event. The limit
// itself still counts as a miss by that much.
MISS(ConditionNarratorIsShootHigh, isHigh, ballThatIsOut(now))
MISS(ConditionNarratorIsShootWide, isWide, ballThatIsOut(now))
MISS(ConditionNarratorOutOfBottomBecauseShootHigh, isHigh, story(now).lastOutOfBottomBallPosition)
MISS(ConditionNarratorOutOfBottomBecauseShootWide, isWide, story(now).lastOutOfBottomBallPosition)
#undef MISS

// ---- goals ----

struct ConditionNarratorCheckGoalManSelfGoalCount {
    int goalCount = 0;
    FIELDS(ConditionNarratorCheckGoalManSelfGoalCount, goalCount)
    bool holds(const MatchView& now) const { return story(now).CheckGoalManSelfGoalCount(goalCount); }
};

struct ConditionNarratorCheckLastGetScoreTeam {
    TeamCamp camp = TeamCamp::A;
    FIELDS(ConditionNarratorCheckLastGetScoreTeam, camp)
    bool holds(const MatchView& now) const {
        // Before the first goal there is no team, and the answer is no for either camp.
        return story(now).lastGoalTeam && story(now).lastGoalTeam->camp == camp;
    }
};

// ---- the penalty shoot-out ----

const MatchLocal_11v11* shootOut(const MatchView& now) { return dynamic_cast<const MatchLocal_11v11*>(&now.match); }

/// The first five kicks are the digits of `penaltyGoal1`, 1 for a goal; later ones stand alone.
bool hasScored(const MatchTeam& team) {
    // Kicks taken by this team alone. The answer is about its latest kick; earlier ones cannot be
    // asked for.
    const int count = team.penaltyBattleCount;
    if (count > 5) return team.penaltyGoal2.getProperty();
    // The first kick is the leftmost of five digits, so dividing once for each kick still to come
    // brings the latest one to the end. With 10100 and three kicks taken, two divisions leave 101,
    // whose last digit 1 is a goal; after two kicks, three divisions leave 10, a miss.
    int digit = team.penaltyGoal1.getProperty();
    for (int i = count; i < 5; ++i) digit /= 10;
    // A team that has not kicked yet answers yes. After one kick, four divisions have left a
    // single digit, so it is compared whole.
    return count <= 0 || (count == 1 ? digit : digit % 10) == 1;
}

struct ConditionNarratorCheckPenaltyGoalTeam {
    TeamCamp camp = TeamCamp::A;
    FIELDS(ConditionNarratorCheckPenaltyGoalTeam, camp)
    bool holds(const MatchView& now) const { return shootOut(now) && shootOut(now)->penaltyKickCamp == camp; }
};

struct ConditionNarratorPenaltyGoalBattle {
    bool lastGoal = false, amIGK = false;              ///< the last kick went in; the goalkeeper has taken it
    // The kicks of both teams together, matched exactly and not as a minimum.
    int index = 0;                                     ///< kicks so far
    FIELDS(ConditionNarratorPenaltyGoalBattle, lastGoal, amIGK, index)
    bool holds(const MatchView& now) const {
        if (now.match.TeamA->penaltyBattleCount + now.match.TeamB->penaltyBattleCount != index) return false;
        // With neither flag set the count decides alone, and the match need not be a
        // MatchLocal_11v11.
        if (!lastGoal && !amIGK) return true;
        // In another kind of match the cast gives null, and there is no `penaltyKickCamp` to tell
        // whose kick it was.
        if (!shootOut(now)) return false;
        const MatchTeam& team = *now.match.GetTeam(shootOut(now)->penaltyKickCamp);
        // A flag that is false asks nothing: `lastGoal = false` fits a goal as well as a miss.
        // With both set, both must be true of the same team.
        return (!lastGoal || hasScored(team)) && (!amIGK || isTakenByKeeper(team));
    }

  private:
    static bool isTakenByKeeper(const MatchTeam& team) {
        // An empty list must be ruled out first, as it would mean a remainder by zero and an entry
        // that does not exist.
        const int takers = int(team.penaltyList.size());
        // Counts start at 1 and entries at 0, hence the minus one; the remainder starts the list
        // again when it runs out. With 11 takers, kick 3 and kick 14 both belong to entry 2. `max`
        // keeps the index from falling below zero when no kick has been taken.
        return takers > 0 && team.penaltyList[size_t(std::max(0, team.penaltyBattleCount % takers - 1))]->IsGk();
    }
};

struct ConditionNarratorPenaltyGoalBattleCheckScore {
    int a_score = 0, b_score = 0;
    FIELDS(ConditionNarratorPenaltyGoalBattleCheckScore, a_score, b_score)
    bool holds(const MatchView& now) const {
        // Exact scores in this order: settings of 3 and 2 do not fit a shoot-out standing at 2 to
        // 3.
        return now.match.TeamA->penaltyBattleScore == a_score && now.match.TeamB->penaltyBattleScore == b_score;
    }
};

/// After the first five of each side: one has kicked more often, and its last kick counts against it.
bool mayEndShootOut(const MatchView& now) {
    const int kicks = now.match.TeamA->penaltyBattleCount + now.match.TeamB->penaltyBattleCount;
    // Five kicks each make 10, so 11 is the first total with a kick beyond them. An even total
    // means both sides have had the same number of kicks, so 12 answers no and 13 is looked at
    // again.
    if (kicks < 11 || kicks % 2 == 0 || !shootOut(now)) return false;
    const MatchTeam& team = *now.match.GetTeam(shootOut(now)->penaltyKickCamp);
    return team.penaltyBattleCount > 5 ? !team.penaltyGoal2.getProperty() : team.penaltyGoal1.getProperty() % 10 == 1;
}

// ---- what it says ----

struct ActionNarratorDoEvent {
    int eventId = 0;
    FIELDS(ActionNarratorDoEvent, eventId)
    void run(const MatchView& now) const { now.match.narrator->doEvent(eventId); }
};

}  // namespace

// The table through which the structs above are reached: one that is not listed here is missing
// from `commentaryLeaves`. Questions with settings are listed by type; those without are a name
// and a lambda that captures nothing. The array is static because the span below only points to
// it.
static constexpr Leaf leaves[] = {
    leaf<ConditionNarratorCheckBallDis2DefenceTeamDoorCenter>,
    leaf<ConditionNarratorFreeKickPointDistance2DefenceDoor>,
    leaf<ConditionNarratorCheckKickerDistance2OpponentMinPlayer>,
    leaf<ConditionNarratorCheckShootAngle>,
    leaf<ConditionNarratorCheckShootDistance>,
    leaf<ConditionNarratorCheckBallSheadingToward>,
    leaf<ConditionNarratorCheckDistanceBetweenPasserAndBallBasePositionWithoutDelay>,
    leaf<ConditionNarratorCheckNarratorEvent>,
    leaf<ConditionNarratorCheckNarratorEventList>,
    leaf<ConditonNarratorCheckEventListFive>,
    leaf<ConditonNarratorCheckEventListBeforeGoal>,
    leaf<ConditionNarratorIsPassBack>,
    leaf<ConditionNarratorCheckStealBallResult>,
    leaf<ConditionNarratorIsKickBallThisFrameAndTeamIsSame>,
    leaf<ConditionNarratorCheckKickPlayerFormationPoint>,
    leaf<ConditionNarratorCheckKickPlayerFormationPosition>,
    leaf<ConditionLastKickerGroundPosition>,
    leaf<ConditionNarratorCheckBallInRegion>,
    leaf<ConditionNarratorNoOneElseBetweenControllerAndOppGK>,
    leaf<ConditionNarratorIsShootHigh>,
    leaf<ConditionNarratorIsShootWide>,
    leaf<ConditionNarratorOutOfBottomBecauseShootHigh>,
    leaf<ConditionNarratorOutOfBottomBecauseShootWide>,
    leaf<ConditionNarratorCheckGoalManSelfGoalCount>,
    leaf<ConditionNarratorCheckLastGetScoreTeam>,
    leaf<ConditionNarratorCheckPenaltyGoalTeam>,
    leaf<ConditionNarratorPenaltyGoalBattle>,
    leaf<ConditionNarratorPenaltyGoalBattleCheckScore>,
    leaf<ActionNarratorDoEvent>,

    {"ConditionMustSuccess", [](const MatchView&) { return true; }},
    {"ConditionNarratorIsDribbleForward", [](const MatchView&) { return false; }},
    {"ConditionNarratorPenaltyGoalBattleWin", [](const MatchView& now) { return mayEndShootOut(now); }},
    {"ConditionNarratorBallWillIntoDefenceDoor",
     [](const MatchView& now) { return story(now).IsBallWillEnterOppositeDoor(); }},
    {"ConditionNarratorCheckBallAuthority",
     [](const MatchView& now) { return now.ball.controlledPlayer() != nullptr; }},
    {"ConditionNarratorCheckLastGetScoreTeamIsLeadTeam",
     [](const MatchView& now) { return leads(story(now).lastGoalTeam); }},
    {"ConditionNarratorLeadTeamShoot", [](const MatchView& now) { return leads(story(now).lastShootTeam); }},
    {"ConditionNarratorIsOwnGoal", [](const MatchView& now) { return story(now).lastGoalIsOwnGoal; }},
    {"ConditionNarratorIsBallKickedThisFrame", [](const MatchView& now) { return now.ball.isKickedThisTime(); }},
    {"ConditionNarratorEventFireThisTime",
     [](const MatchView& now) { return story(now).getCurrentEventFireTime() == now.match.realTimePassed; }},
    {"ConditionNarratorFreeKickHasWallPlayers",
     [](const MatchView& now) {
         // Looks at the state of the match, not at the narrator's event, so the wall is asked
         // about only while a direct or indirect free kick is the current state.
         const MatchStateEnum state = now.match.GameStateType();
         const bool isFreeKick = state == MatchStateEnum::FreeKick_InDirect || state == MatchStateEnum::FreeKick_Direct;
         return isFreeKick && now.match.hadWallPlayer();
     }},
};
// `extern` is needed because a const at namespace scope is otherwise private to its own file, and
// other files could not link to it.
extern const std::span<const Leaf> commentaryLeaves = leaves;
