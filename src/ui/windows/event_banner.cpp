#include "ui/windows/event_banner.h"

#include "core/clock.h"
#include "engine/device.h"
#include "engine/tween.h"
#include "match/audience.h"
#include "match/team/match_team.h"
#include "modules/lobby/line_up.h"
#include "ui/effects/states.h"
#include "ui/windows/badge.h"

static std::string textOf(const std::string& key) { return key.empty() ? "" : GetLocalizedText(key); }

void FightWindow_battle_info::show(const BattleInfo& info) {
    constexpr float shown = 5;
    hide();
    left = shown;
    info.show == 2 && info.footballer ? showGoal(info) : showLine(info);
}

void FightWindow_battle_info::hide() {
    left = 0;
    node(line)->setActive(false);
    node(goal)->setActive(false);
    node(goalEffect)->setActive(false);
}

void FightWindow_battle_info::onLateUpdate() { if (left > 0 && (left -= frameClock.delta) <= 0) hide(); }

void FightWindow_battle_info::showLine(const BattleInfo& info) {
    constexpr Colour red{0.85f, 0.12f, 0.1f, 1}, yellow{0.98f, 0.85f, 0.1f, 1};
    write(lineTitle, textOf(info.type));
    std::string text = info.time;
    for (const std::string& part : {info.team ? info.team->name : "", info.name, textOf(info.location)})
        if (!part.empty()) text += (text.empty() ? "" : "   ") + part;
    write(lineText, text);
    node(card)->setActive(info.card != 0);
    component<engine::SpritePicture>(card)->colour = info.card == 2 ? red : yellow;
    node(lineBadge)->setActive(info.team && !info.card);
    if (info.team) component<TeamBadge>(lineBadge)->show(*info.team->info);
    node(line)->setActive(true);
}

/// It comes up from below, and stars fly where a phone can draw so many.
void FightWindow_battle_info::showGoal(const BattleInfo& info) {
    constexpr float comingIn = 0.25f;
    constexpr int64_t enoughForStars = 1024ll << 20;
    const PlayerPropertyConfigData& scorer = info.footballer->config;
    write(goalTitle, textOf(info.type));
    write(goalKind, textOf(info.goalType));
    write(goalName, scorer.name);
    write(goalPlace, GetLocalizedText("CODETEXT_PLAYER_FORMATION_" + scorer.good_at));
    write(goalScore, std::to_string(GetPlayerScoreInLineup(scorer, 0, -1)));
    write(goalTime, info.time);
    component<UIStar>(goalStars)->setValue(float(scorer.grade) / 2);
    if (info.team) {
        write(goalTeam, info.team->name);
        component<TeamBadge>(goalBadge)->show(*info.team->info);
    }
    const engine::Handle<engine::Node> panel = node(goal);
    panel->setActive(true);
    node(goalEffect)->setActive(engine::device::memory() >= enoughForStars);
    if (!home) home = panel->localPosition();
    engine::tween::killAll(panel, false);
    panel->setLocalPosition(*home - vec3{0, 240, 0});
    engine::tween::move(panel, *home, comingIn);
}
