#include "ui/windows/event_banner.h"

#include "core/clock.h"
#include "engine/device.h"
#include "engine/tween.h"
#include "match/audience.h"
#include "match/team/match_team.h"
#include "ui/framework/script_windows.h"
#include "ui/widgets/toggles.h"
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

/// Whose it is, and what he plays: a mark of one of two colours, and one for each line of a team.
void FightWindow_battle_info::showSide(Part sides, Part position, const BattleInfo& info) {
    component<UIMutexGroup>(sides)->CurrentState = !info.team ? 0 : info.team->camp == TeamCamp::A ? 1 : 2;
    component<UIMutexGroup>(position)->CurrentState = info.location.empty() ? 0 : info.positionType;
}

void FightWindow_battle_info::showLine(const BattleInfo& info) {
    constexpr Colour red{0.85f, 0.12f, 0.1f, 1}, yellow{0.98f, 0.85f, 0.1f, 1};
    write(lineTitle, textOf(info.type));
    std::string text = info.time;
    for (const std::string& part : {info.team ? info.team->name : "", info.name, textOf(info.location)})
        if (!part.empty()) text += (text.empty() ? "" : "   ") + part;
    write(lineText, text);
    node(card)->setActive(info.card != 0);
    component<engine::SpritePicture>(card)->colour = info.card == 2 ? red : yellow;
    showSide(lineSides, linePosition, info);
    node(lineBadge)->setActive(info.team && !info.card);
    if (info.team) component<TeamBadge>(lineBadge)->show(*info.team->info);
    node(line)->setActive(true);
}

/// It comes up from below, and stars fly where a phone can draw so many.
void FightWindow_battle_info::showGoal(const BattleInfo& info) {
    constexpr float comingIn = 0.25f;
    constexpr int64_t enoughForStars = 1024ll << 20;
    write(goalTitle, textOf(info.type));
    write(goalKind, textOf(info.goalType));
    write(goalName, info.name);
    write(goalPlace, textOf(info.location));
    write(goalTime, info.time);
    showSide(goalSides, goalPosition, info);
    displayFootballer(info.footballer->config);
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

void FightWindow_battle_info::displayFootballer(const PlayerPropertyConfigData& scorer) {
    if (!cardTable) cardTable = ScriptTable::ofScript("Fight/card_fight_goal");
    if (!cardTable) return;                            // nobody draws one
    cardTable.set("templateID", scorer.ID);
    cardTable.set("grade", scorer.grade);
    cardTable.set("level", scorer.level);
    if (hasCard) return void(cardTable.call("Refresh"));
    const engine::Handle<engine::Node> made = component<UIPrefab>(goalCard)->checkChild();
    if (!made) return;
    showView<CSView>(made->get<UIContext>(), cardTable);
    hasCard = true;
}
