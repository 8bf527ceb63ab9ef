/*
 * Turns a running match into short lines of text by comparing it with what was remembered at the
 * last call. Actions on the ball arrive through a subscription while the frame is still being
 * worked out; state, goals, clips and script chapters are compared in `afterFrame`, so two changes
 * between two calls are told as one. `describe` words a script entry for it, while `whereabouts`
 * needs no diary and can be asked about a match on its own.
 */
#include "coach/diary.h"

#include "coach/goals/goal.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/team/match_team.h"
#include "config/tables/coach.h"
#include "core/format.h"

std::string describe(const CoachScriptData& entry) {
    const auto event = [](int type, int player, int zone, bool result, int fail) {
        // Zero for player, zone or fail means that nothing is given, and drops out of the text.
        std::string text(nameOf(CoachPlanEvent(type)));
        if (player) text += formatText(" by {0}", player);
        if (zone) text += formatText(" in zone {0}", zone);
        if (!result) text += fail ? formatText(", but {0}", nameOf(CoachPlanEvent(fail))) : " fails";
        return text;
    };
    std::string text = formatText("{0} {1}", nameOf(entry.teamCamp()),
                                  event(entry.event1, entry.event1_player, entry.event1_zone, entry.event1_result, 0));
    if (entry.event2)
        text += "; " + event(entry.event2, entry.event2_player, entry.event2_zone, entry.event2_result, entry.event2_fail);
    return text;
}

CoachDiary::CoachDiary(CGameMatch& match, std::function<void(const std::string&)> teller)
    : match(match), tell(std::move(teller)) {
    // The callback holds `this`, so the diary must stay at its address while the subscription
    // lasts.
    events = match.onCoachActionEvent.add([this](CoachActionEventType type, CPlayer* player) {
        if (type != CoachActionEventType::Dribble) tell(formatText("{0} {1}", nameOf(type), player->ID));
    });
}

void CoachDiary::afterFrame() {
    if (state != match.GameStateType()) tell(std::string(nameOf(state = match.GameStateType())));
    if (const int now = match.TeamA->score + match.TeamB->score; std::exchange(goals, now) != now)
        tell(formatText("goal {0}:{1}", match.TeamA->score, match.TeamB->score));
    // Clips are compared by address, so the same row shown again without a break is not told
    // twice.
    const auto* const shown = match.playMode == coach::PlayMode::HD ? match.HDConf : nullptr;
    if (std::exchange(clip, shown) != shown)
        tell(shown ? formatText("clip {0}, mirror {1}", shown->name, shown->mirror_type) : "clip over");
    const int next = match.curPlan ? match.curPlan->chapter : -1;
    if (next == chapter) return;
    // This line needs the old chapter and its start, so both are overwritten afterwards: begun at
    // 10 s and left at 31.5 s gives 21.5 s. Chapter -1, for no plan, stays silent.
    if (chapter > 0) tell(formatText("script {0} done after {1} s", chapter, match.realTimePassed - since));
    chapter = next;
    since = match.realTimePassed;
    if (next > 0) tell(formatText("script {0}: {1}", next, describe(*match.curPlan)));
}

std::string whereabouts(const CGameMatch& match) {
    const CFootball& ball = *match.ball;
    std::string lines = formatText("ball {0}, {1} m/s, {2}, owner {3}\n", ball.position, ball.curVelocity.magnitude(),
                                   nameOf(ball.LastKickType()), match.authorityController ? match.authorityController->ID : 0);
    for (const CPlayer* player : match.playerList)
        lines += formatText("{0}{1} {2}: {3} {4}, to {5} at {6} m/s\n", player->ID,
                            player == player->team->GetControllPlayer() ? "*" : "", player->position2D(),
                            nameOf(player->CurrentHeadGoalType), nameOf(player->CurrentActionGoalType()),
                            player->targetMovePoint, player->moveSpeed);
    return lines;
}
