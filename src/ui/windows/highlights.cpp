#include "ui/windows/highlights.h"

#include "core/timers.h"
#include "game/match/game_match.h"
#include "match/audience.h"
#include "resources/manager.h"
#include "ui/framework/windows.h"
#include "ui/windows/badge.h"
#include "ui/windows/settlement.h"

using engine::Handle;
using engine::Label;

constexpr float fading = 0.5f;

/// What the match calls after a cut, when the window may have gone.
template <class Call> static std::function<void()> ifOpen(Call call) {
    return [call] { if (auto* const open = dynamic_cast<Fight_Playback*>(UIManager::Singleton().getOpendWindow(Fight_Playback::path))) call(*open); };
}

void Fight_Playback::onAddListeners() {
    onClick(skip, [this] { onBtnSkip(); });
    onClick(close, [this] { onBtnClose(); });
    onClick(show, [this] {
        stopDelayCor();
        fadeControls(!areControlsSeen, fading);
    });
}

void Fight_Playback::onOpened() {
    showList(true);
    node(cell)->setActive(false);
    if (shown.match) for (MatchMoment& moment : shown.match->moments) addCell(moment);
}

void Fight_Playback::addCell(MatchMoment& moment) {
    const Handle<engine::Node> made = ResManger::instantiate(node(cell), "moment", node(cell)->parent());
    const Handle<UIContext> parts = made->get<UIContext>();
    const auto set = [&](CellPart part, const std::string& text) { parts->getComponent<Label>(part)->text = text; };
    set(type, GetLocalizedText("CODETEXT_PLAYBACK_" + std::to_string(int(moment.type))));
    set(name, moment.roleName);
    set(location, GetLocalizedText(moment.location));
    set(clock, moment.time);
    parts->getComponent<TeamBadge>(badge)->show(*shown.match->matchInfo->GetTeamInfo(moment.camp));
    made->setActive(true);
    listen(made->get<engine::PushButton>()->clicked, [this, &moment] {
        if (isCutting) return;                         // a second finger chose another one
        isCutting = shown.match->playMoment(moment, ifOpen([](Fight_Playback& open) { open.onBtnCell(); }));
    });
}

void Fight_Playback::showList(bool isList) {
    isCutting = false;
    node(list)->setActive(isList);
    node(playback)->setActive(!isList);
}

void Fight_Playback::onBtnCell() {
    constexpr double readingTime = 2;
    showList(false);
    shown.match->audience->useStadiumCamera(nullptr, -1);
    fadeControls(true, 0);
    stopDelayCor();
    delayCor = XTimeManager::Singleton().delayCall(readingTime, [this] { fadeControls(false, fading); });
}

void Fight_Playback::onBtnClose() {
    if (!areControlsSeen || isCutting) return;
    isCutting = true;
    shown.match->stopMoment(ifOpen([](Fight_Playback& open) { open.showList(true); }));
}

void Fight_Playback::onBtnSkip() {
    if (isCutting) return;
    UIManager::Singleton().open(FightSettlementWindow::path, shown);
    if (shown.match) shown.match->over = true;
    closeSelf();
}

void Fight_Playback::fadeControls(bool in, float seconds) {
    areControlsSeen = in;
    for (const Handle<engine::Graphic>& part : node(controls)->all<engine::Graphic>(engine::Inactive::see))
        seconds > 0 ? part->fadeAlpha(in, seconds) : part->setDrawAlpha(in);
}

void Fight_Playback::stopDelayCor() { XTimeManager::Singleton().cancelCall(std::exchange(delayCor, 0)); }

void registerHighlights() { registerWindow<Fight_Playback>(Fight_Playback::path); }
