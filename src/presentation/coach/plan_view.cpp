#include "presentation/coach/plan_view.h"

#include "coach/match/game_match.h"
#include "coach/team/match_team.h"
#include "config/settings/switches.h"
#include "core/format.h"
#include "engine/debug_gui.h"
#include "engine/device.h"
#include "football/match_info.h"

void CoachPlanView::debugGui() {
    const bool showsPlan = DebugSwichConfig::Singleton().Coach_Display_EventCurrent;
    if (!match || (!showsPlan && !more)) return;
    showMatch();
    if (!showsPlan || !match->curPlan) return;
    const CoachScriptData& plan = *match->curPlan;
    const auto event = [](int type) { return nameOf(CoachPlanEvent(type)); };
    engine::Area place{float(engine::screen().width) - 300, 100, 200, 50};
    const auto show = [&](std::string_view words, const auto& value) {
        engine::gui::label(formatText(words, value), {}, place);
        place.y += 50;
    };
    show("chapter:{0}", plan.chapter);
    show("team:{0}", plan.team == 0 ? "A队" : "B队");
    show("event1:{0}", event(plan.event1));
    show("event1_result:{0}", plan.event1_result);
    show("event1_player:{0}", plan.event1_player);
    show("event1_zone:{0}", plan.event1_zone);
    show("event2:{0}", event(plan.event2));
    show("event2_result:{0}", plan.event2_result);
    show("event2_player:{0}", plan.event2_player);
    show("event2_fail:{0}", plan.event2_fail);
    show("event2_zone:{0}", plan.event2_zone);
    show("已耗时:{0}", match->planExecuteTime());
    show("GameTime:{0}", match->realTimePassed / match->wholeTime());
    show("EventTime:{0}", match->planProgress());
    show("精彩镜头:{0}", plan.highlight);
    show("剧本进度:{0}", match->planProgress());
}

void CoachPlanView::showMatch() const {
    const CMatchTeam &a = *match->TeamA, &b = *match->TeamB;
    const int seconds = int(match->matchTimePassed), thousandths = int((match->matchTimePassed - seconds) * 1000);
    std::vector<std::string> lines{
        formatText("{2} {0}:{1} {3}", a.score, b.score, a.info.name, b.info.name),
        formatText("{0:D2}:{1:D2}({2})", seconds / 60, seconds % 60, thousandths),
        std::string("进攻队伍:") + (a.isAttacking ? "TeamA" : "TeamB"),
        formatText("Frame Index:{0}", match->FrameIndex)};
    if (more) for (std::string& line : more()) lines.push_back(std::move(line));
    engine::Area place{100, 50, 200, 50};
    for (const std::string& line : lines) {
        engine::gui::label(line, {.size = 30}, place);
        place.y += 50;
    }
}
