// The event that is due: the entry's first one until it has happened, then the second one. Trees that ask here serve for
// both.
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/team/match_team.h"
#include "core/lists.h"
#include "football/coach_records.h"
#include "football/sync_setting.h"
#include "match/rules/named_lines.h"

namespace {

struct DueEvent {
    CoachPlanEvent event{};
    bool succeeds = true;
    int player = 0, zone = 0;                          ///< 0: anybody, anywhere
    XNumber since;
};

bool isSecondDue(const CoachMatchView& now) { return now.plan() && now.match.secondEventTime > 0; }

/// Nothing is due without a script. What a second event follows from succeeds, whatever the entry says.
std::optional<DueEvent> dueNow(const CoachMatchView& now) {
    const CoachScriptData* const plan = now.plan();
    if (!plan) return {};
    if (!isSecondDue(now))
        return DueEvent{CoachPlanEvent(plan->event1), plan->event1_result || plan->event2 != 0, plan->event1_player,
                        plan->event1_zone, now.match.planChangedTime};
    return DueEvent{CoachPlanEvent(plan->event2), plan->event2_result, plan->event2_player, plan->event2_zone,
                    now.match.secondEventTime};
}

/// Null for anybody, and where he does not play for the scripted side.
CPlayer* duePlayer(const CoachMatchView& now) {
    const auto due = dueNow(now);
    return due && due->player ? now.match.GetTeam(now.plan()->teamCamp()).GetPlayer(due->player) : nullptr;
}

/// As the scripted side sees the pitch.
const GroundDataConfig::RegionData* dueZone(const CoachMatchView& now) {
    const auto due = dueNow(now);
    return due && due->zone ? now.match.GetTeam(now.plan()->teamCamp()).GetZone(due->zone) : nullptr;
}

/// It still belongs to what was due before: who wins the ball may take two frames for it.
bool isOlder(const CoachMatchView& now, const CoachActionEvent2& event, XNumber since) {
    return now.match.realTimePassed - (now.match.FrameIndex - event.frameIndex) * SyncSetting::interval <
           since + SyncSetting::ms100;
}

// ---- what is due ----

/// One of these events. The flags want more of it.
struct CConditionEventIsDue {
    std::vector<CoachPlanEvent> events;                ///< none: any
    bool fails = false, namesPlayer = false, namesZone = false;
    FIELDS(CConditionEventIsDue, events, fails, namesPlayer, namesZone)
    bool holds(const CoachMatchView& now) const {
        const auto due = dueNow(now);
        return due && (events.empty() || contains(events, due->event)) && (!fails || !due->succeeds) &&
               (!namesPlayer || due->player != 0) && (!namesZone || due->zone != 0);
    }
};

struct CConditionEventIsDueFor {
    XNumber time = 1;                                  ///< more than so many seconds
    FIELDS(CConditionEventIsDueFor, time)
    bool holds(const CoachMatchView& now) const {
        const auto due = dueNow(now);
        return due && now.match.realTimePassed - due->since > time;
    }
};

/// It has come to pass, by the last things that were done. Where and by whom the script wants it counts for a while.
struct CConditionDueEventHappened {
    std::vector<CoachActionEventType> actions;         ///< any of them
    bool byOthers = false;                             ///< by the side that is not the scripted one
    bool asNamed = false;
    int checkCount = 3, times = 1;
    XNumber zoneTime = 15, playerTime = 25;            ///< seconds
    FIELDS(CConditionDueEventHappened, actions, byOthers, asNamed, checkCount, times, zoneTime, playerTime)
    bool holds(const CoachMatchView& now) const {
        const auto due = dueNow(now);
        if (!due) return false;
        const XNumber time = now.match.realTimePassed - due->since;
        const auto* const zone = asNamed && time <= zoneTime ? dueZone(now) : nullptr;
        const CPlayer* const named = asNamed && time <= playerTime ? duePlayer(now) : nullptr;
        const auto isIt = [&](const CoachActionEvent2& event) {
            const CPlayer* const player = now.match.GetPlayer(event.playerId);
            return player && contains(actions, event.type) && !isOlder(now, event, due->since) &&
                   (player->camp != now.plan()->teamCamp()) == byOthers && (!named || named == player) &&
                   (!zone || zone->CheckIn(event.playerPos));
        };
        const auto& events = now.match.planEvents;
        const auto checked = std::min(ptrdiff_t(events.size()), ptrdiff_t(checkCount));
        return std::count_if(events.end() - checked, events.end(), isIt) >= times;
    }
};

// ---- who does it, and where ----

bool isDuePlayer(const CoachView& now) {
    const CPlayer* const player = duePlayer(now);
    return now.plan() && (!player || player == &now.host);
}

bool isInDueZone(const CoachView& now) {
    const auto* const zone = dueZone(now);
    return now.plan() && (!zone || zone->CheckIn(now.host.position2D()));
}

struct CConditionDuePlayerIsNearBall {
    XNumber dis;
    FIELDS(CConditionDuePlayerIsNearBall, dis)
    bool holds(const CoachMatchView& now) const {
        const CPlayer* const player = duePlayer(now);
        return player && XVector2::Distance(player->position2D(), now.ball.position2D()) < dis;
    }
};

/// WRITES him down for a pass, unless he would be offside. An opponent never is.
bool canPassToDuePlayer(const CoachView& now) {
    CPlayer* const player = duePlayer(now);
    const bool isMate = player && player->team == now.host.team;
    if (!player || player == &now.host || (isMate && isOffside(*player->team, player->position.x))) return false;
    now.host.AITarget = player;
    return true;
}

struct CActionDribbleToDue {
    ENUM_INSIDE(Aim, Player, Zone)
    Aim aim{};
    bool couldSpeedUp = true;
    FIELDS(CActionDribbleToDue, aim, couldSpeedUp)
    TaskStatus run(const CoachView& now) const {
        const CPlayer* const player = duePlayer(now);
        const auto* const zone = dueZone(now);
        if (aim == Aim::Player ? !player : !zone) return TaskStatus::Failure;
        const XVector2 place = aim == Aim::Player ? player->position2D() : zone->Center();
        now.host.dribbleDirection = (place - now.ball.GetBasePosition()).normalized();
        now.host.dribbleSpeedUp = couldSpeedUp;
        now.host.ExpectHeadGoalType = CXGoalHeadTypeEnum::Top_Dribble;
        return TaskStatus::Success;
    }
};

// ---- the next one ----

/// What has happened so far counts for the first event only.
void makeSecondEventDue(const CoachMatchView& now) {
    now.match.secondEventTime = now.match.realTimePassed;
    now.match.planEvents.clear();
}

}  // namespace

static constexpr Leaf leaves[] = {
    leaf<CConditionEventIsDue>, leaf<CConditionEventIsDueFor>, leaf<CConditionDueEventHappened>,
    leaf<CConditionDuePlayerIsNearBall>, leaf<CActionDribbleToDue>,

    {"CConditionIsDuePlayer", [](const CoachView& now) { return isDuePlayer(now); }},
    {"CConditionIsInDueZone", [](const CoachView& now) { return isInDueZone(now); }},
    {"CConditionCanPassToDuePlayer", [](const CoachView& now) { return canPassToDuePlayer(now); }},
    {"CActionSteerDuePlayer",
     [](const CoachMatchView& now) {
         if (const CPlayer* const player = duePlayer(now)) player->team->SetControllPlayer(player);
     }},
    {"CConditionSecondEventIsDue", [](const CoachMatchView& now) { return isSecondDue(now); }},
    {"CActionSecondEventIsDue", [](const CoachMatchView& now) { makeSecondEventDue(now); }},
};
extern const std::span<const Leaf> coachDueEventLeaves = leaves;
