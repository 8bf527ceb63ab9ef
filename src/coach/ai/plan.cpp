// The plan's tree: has what the script wants come to pass? It is asked whenever something has happened.
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/team/match_team.h"
#include "football/coach_records.h"
#include "football/sync_setting.h"

namespace {

// Tells whether one recorded event is what a setting asks for: type, team, and the script's player
// and zone where the flags call for them. The plan is dereferenced without a test, so callers must
// make sure that there is one, as both questions below do before they call it.
bool fits(const CoachActionEventParam& wanted, const CoachMatchView& now, const CoachActionEvent2& event) {
    using enum CoachActionEventParam::TeamCategory;
    const CPlayer* const player = now.match.GetPlayer(event.playerId);
    if (event.type != wanted.type || !player) return false;
    const CoachScriptData& plan = *now.plan();
    // A 0 in the script leaves that part open, so a script with neither player nor zone accepts
    // anybody anywhere. The zone is looked up in the team of the player who caused the event, and
    // a zone that team lacks does not match.
    const auto isAsScripted = [&](int id, int zone) {
        const auto* const area = player->team->GetZone(zone);
        return (id == 0 || id == event.playerId) && (zone == 0 || (area && area->CheckIn(event.playerPos)));
    };
    return (!wanted.flag1 || isAsScripted(plan.event1_player, plan.event1_zone)) &&
           (!wanted.flag2 || isAsScripted(plan.event2_player, plan.event2_zone)) &&
           (wanted.teamcategory == None || (player->camp == plan.teamCamp()) == (wanted.teamcategory == ConfigTeam));
}

struct CConditionCoachEventInThePast {
    CoachActionEventParam eventParam;
    int checkCount = 10;                               ///< of so many last events; always of the last one
    FIELDS(CConditionCoachEventInThePast, eventParam, checkCount)
    bool holds(const CoachMatchView& now) const {
        const auto& events = now.match.planEvents;
        // The lower limit comes before the cast, because a negative number would turn into a huge
        // size_t. With 3 events, a checkCount of 10 looks at 3 and one of 0 looks at 1. With no
        // events the range is empty and nothing is found.
        const size_t count = std::min(events.size(), size_t(std::max(checkCount, 1)));
        // The plan is tested first because `fits` needs it.
        return now.plan() && std::any_of(events.end() - ptrdiff_t(count), events.end(),
                                         [&](const auto& event) { return fits(eventParam, now, event); });
    }
};

/// One came after the other, the last one first: each in a later frame, or all of the rest in the oldest one.
struct CConditionCoachEventListWithScript {
    // Newest first: the first item is looked for in the latest frame that has events.
    std::vector<CoachActionEventParam> items;
    FIELDS(CConditionCoachEventListWithScript, items)
    bool holds(const CoachMatchView& now) const {
        const auto& events = now.match.planEvents;
        // There must be at least one event, since the loop reads events[end - 1], and no fewer
        // events than items. An empty list of items holds once there is any event.
        if (!now.plan() || events.empty() || events.size() < items.size()) return false;
        size_t end = events.size();                    // the frame's events are those from `start` to here
        for (const CoachActionEventParam& item : items) {
            // Takes in the whole frame, so the order of events within it does not matter. For
            // frames 5, 7, 7, 9 the first item is sought in 9, the second in both of 7, the third
            // in 5. Frames that do not fit are not skipped.
            size_t start = end;
            while (start > 0 && events[start - 1].frameIndex == events[end - 1].frameIndex) --start;
            if (std::none_of(events.begin() + ptrdiff_t(start), events.begin() + ptrdiff_t(end),
                             [&](const auto& event) { return fits(item, now, event); }))
                return false;
            // At the oldest frame `end` stays put, so further items are sought there again and one
            // event may serve several of them. Moving it to 0 would make the next round read
            // before the first event.
            if (start > 0) end = start;
        }
        return true;
    }
};

// Each flag switches on one test against the current plan, and a value whose flag is off is
// ignored. With all flags off, it holds for any plan.
struct CConditionCoachScriptParameter {
    bool flag_team = false;
    int team = 0;
    bool flag_event1 = false;
    CoachPlanEvent event1{};
    // The result has a value to compare with; player and zone have none. Their flags ask only
    // whether the script names one at all, that is, whether its number is not 0.
    bool flag_event1_result = false, event1_result = false, flag_event1_player = false, flag_event1_zone = false;
    bool flag_event2 = false;
    CoachPlanEvent event2{};
    bool flag_event2_result = false, event2_result = false, flag_event2_player = false, flag_event2_zone = false;
    bool flag_event2_fail = false;
    int event2_fail = 0;
    FIELDS(CConditionCoachScriptParameter,
        flag_team, team, flag_event1, event1, flag_event1_result, event1_result, flag_event1_player, flag_event1_zone,
        flag_event2, event2, flag_event2_result, event2_result, flag_event2_player, flag_event2_zone, flag_event2_fail,
        event2_fail)
    bool holds(const CoachMatchView& now) const {
        const CoachScriptData* const plan = now.plan();
        return plan && (!flag_team || team == plan->team) && (!flag_event1 || int(event1) == plan->event1) &&
               (!flag_event1_result || event1_result == plan->event1_result) &&
               (!flag_event1_player || plan->event1_player != 0) && (!flag_event1_zone || plan->event1_zone != 0) &&
               (!flag_event2 || int(event2) == plan->event2) &&
               (!flag_event2_result || event2_result == plan->event2_result) &&
               (!flag_event2_player || plan->event2_player != 0) && (!flag_event2_zone || plan->event2_zone != 0) &&
               (!flag_event2_fail || event2_fail == plan->event2_fail);
    }
};

// Holds once the plan has run for longer than scriptTime; at exactly that time it does not yet.
struct CConditionScriptTimeRunning {
    XNumber scriptTime = 1;                            ///< seconds
    FIELDS(CConditionScriptTimeRunning, scriptTime)
    bool holds(const CoachMatchView& now) const { return now.plan() && now.match.planExecuteTime() > scriptTime; }
};

// ---- what follows from it ----

struct CActionCoachScriptResultJudge {
    // When false, the action does nothing: plan and events both stay as they are.
    bool resultSuccess = true;
    FIELDS(CActionCoachScriptResultJudge, resultSuccess)
    void run(const CoachMatchView& now) const {
        if (!resultSuccess) return;
        now.match.NextPlan();
        // The list is shared by the questions above, so events of the finished plan would
        // otherwise count for the next one.
        now.match.planEvents.clear();
    }
};

/// Play goes on with a restart after a clip has shown how it was interrupted.
struct CActionSetMatchSate {
    // Seen from the team the script is about, not from a player: OurTeam is the plan's team, any
    // other value its opponents.
    coach::TeamSide teamSide{};
    MatchStateEnum nextMatchState = MatchStateEnum::eRunning;
    FIELDS(CActionSetMatchSate, teamSide, nextMatchState)
    void run(const CoachMatchView& now) const {
        // Without a plan there is no team to give the restart to, and before the clip has been
        // played it would come too early. In these cases the match state is left alone.
        if (now.match.midfieldKickOffFromHalfBreak || !now.plan() || !now.plan()->highlightPlayed) return;
        const CMatchTeam& scripted = now.match.GetTeam(now.plan()->teamCamp());
        now.match.changeState(
            {nextMatchState, teamSide == coach::TeamSide::OurTeam ? scripted.camp : scripted.oppositeCamp,
             {.place = now.ball.position}},
            SyncSetting::interval);
    }
};

}  // namespace

// Questions and actions share one table: a type with `holds` answers, a type with `run` changes
// the match. They take a view of the match, not of a single player.
static constexpr Leaf leaves[] = {
    leaf<CConditionCoachEventInThePast>,
    leaf<CConditionCoachEventListWithScript>,
    leaf<CConditionCoachScriptParameter>,
    leaf<CConditionScriptTimeRunning>,
    leaf<CActionCoachScriptResultJudge>,
    leaf<CActionSetMatchSate>,

    {"CConditionCoachScriptHaveEvent2",
     [](const CoachMatchView& now) { return now.plan() && now.plan()->event2 != 0; }},
    {"CConditionNoScriptsNow", [](const CoachMatchView& now) { return !now.plan(); }},
    {"CActionSetScriptIsOverTime", [](const CoachMatchView& now) { now.match.curPlanOverTime = true; }},
};
// Other source files reach the table through this span, which `extern` makes visible to them.
extern const std::span<const Leaf> coachPlanLeaves = leaves;
