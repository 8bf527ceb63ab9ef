#include "ui/windows/highlights.h"

#include "config/settings/constants.h"
#include "core/clock.h"
#include "core/format.h"
#include "core/timers.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "platform/phone.h"
#include "platform/sdk.h"
#include "resources/manager.h"
#include "scripting/script.h"
#include "ui/framework/windows.h"
#include "ui/windows/badge.h"
#include "ui/windows/settlement.h"

using engine::Handle;
using engine::Label;

constexpr float fading = 0.5f;

/// The game is interrupted: no frame runs then, so a window cannot notice it by itself.
struct Interruption : engine::Component {
    void paused(bool isPaused) override { if (isPaused && began) began(); }
    std::function<void()> began;
};

/// What the match calls after a cut, when the window may have gone.
template <class Call> static std::function<void()> ifOpen(Call call) {
    return [call] {
        const auto open = dynamic_cast<Fight_Playback*>(UIManager::Singleton().getOpendWindow(Fight_Playback::path));
        if (open) call(*open);
    };
}

void Fight_Playback::onAddListeners() {
    onClick(skip, [this] { onBtnSkip(); });
    onClick(close, [this] { onBtnClose(); });
    onClick(share, [this] { onBtnShare(); });
    node(sharePage)->add<Interruption>()->began = [this] { onInterrupted(); };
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
    showSprite(parts->getComponent<engine::SpritePicture>(head), moment.roleIcon);
    parts->getComponent<TeamBadge>(badge)->show(*shown.match->matchInfo->GetTeamInfo(moment.camp));
    made->setActive(true);
    listen(made->get<engine::PushButton>()->clicked, [this, &moment] { play(moment); });
}

void Fight_Playback::play(MatchMoment& chosen) {
    if (isCutting) return;                             // a second finger chose another one
    moment = &chosen;
    isCutting = shown.match->playMoment(chosen, ifOpen([](Fight_Playback& open) { open.onBtnCell(); }));
}

void Fight_Playback::showList(bool isList) {
    isCutting = false;
    node(list)->setActive(isList);
    node(playback)->setActive(!isList);
    node(sharePage)->setActive(false);
}

void Fight_Playback::onBtnCell() {
    constexpr double readingTime = 2;
    showList(false);
    node(share)->setActive(moment->isOwnMoment && phone::isThere());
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

// ---- a film of it, which the phone records from the screen ----

void Fight_Playback::onBtnShare() {
    if (isCutting) return;
    isCutting = true;
    shown.match->shareMoment(*moment, ifOpen([](Fight_Playback& open) {
        open.isCutting = false;
        open.shareStartTime = Clock::real();
        SdkManager::OnZVStartRecordCallback = ifOpen([](Fight_Playback& recorded) {
            if (recorded.shareStartTime) recorded.shareStartTime = 0;
        });
        SdkManager::OnZVRecordBeRejected = ifOpen([](Fight_Playback& refused) { refused.stopShareAndBack2Play(); });
        const TeamInfo& own = *open.shown.match->GetPlayTeam()->info;
        open.write(ownName, own.name);
        open.write(ownLevel, formatText(GetLocalizedText("CODETEXT_LEVEL"), own.level));
        open.component<TeamBadge>(ownBadge)->show(own);
        open.node(playback)->setActive(false);
        open.node(sharePage)->setActive(true);
        callServiceFunction("SDKService", "ccStartRecord");
    }), ifOpen([](Fight_Playback& open) {
        open.stopRecording(true);
        callService("ShareService", "openShareVideoWindow");
        open.shown.match->stopMoment(ifOpen([](Fight_Playback& shared) { shared.showList(true); }));
    }));
}

void Fight_Playback::stopRecording(bool isWhole) {
    constexpr int film = 1;
    if (!std::exchange(shareStartTime, {})) return;
    SdkManager::OnZVStartRecordCallback = SdkManager::OnZVRecordBeRejected = nullptr;
    callServiceFunction("SDKService", "ccStopRecord", film, isWhole);
}

void Fight_Playback::stopShareAndBack2Play() {
    if (!shareStartTime) return;
    stopRecording(false);
    shown.match->stopMoment(ifOpen([](Fight_Playback& open) { open.play(*open.moment); }));
}

/// A phone asks its user whether it may record, which interrupts the game for a moment. Any other pause spoils the film.
void Fight_Playback::onInterrupted() {
    if (!shareStartTime) return;
    if (Clock::real() - *shareStartTime >= float(ConstConfig::Singleton().sharePauseJudgeThreshold))
        stopShareAndBack2Play();
}

void Fight_Playback::onClose() {
    stopDelayCor();
    stopRecording(false);
}

void Fight_Playback::onBtnSkip() {
    if (isCutting) return;
    UIManager::Singleton().open(FightSettlementWindow::path, shown);
    if (shown.match) shown.match->over = true;
    closeSelf();
}

/// Once faded they are gone, or a button that a finger leaves would paint its plate again.
void Fight_Playback::fadeControls(bool in, float seconds) {
    areControlsSeen = in;
    node(controls)->setActive(true);
    for (const Handle<engine::Graphic>& part : node(controls)->all<engine::Graphic>(engine::Inactive::see)) {
        part->setDrawAlpha(in && seconds > 0 ? 0 : 1);
        part->fadeAlpha(in, seconds);
    }
    if (!in) delayCor = XTimeManager::Singleton().delayCall(seconds, [this] { node(controls)->setActive(false); });
}

void Fight_Playback::stopDelayCor() { XTimeManager::Singleton().cancelCall(std::exchange(delayCor, 0)); }

void registerHighlights() {
    engine::registerType<Interruption>("Interruption");
    registerWindow<Fight_Playback>(Fight_Playback::path);
}
