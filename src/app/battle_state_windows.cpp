// The windows of a match, and what fingers and developers see beside them.
#include "app/battle_state.h"
#include "app/game_manager.h"
#include "config/settings/switches.h"
#include "core/clock.h"
#include "engine/debug_gui.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "engine/shown.h"
#include "football/commands.h"
#include "football/input_word.h"
#include "match/ball/football.h"
#include "modules/cameras.h"
#include "resources/settings.h"
#include "scripting/script.h"
#include "ui/framework/windows.h"
#include "ui/windows/head_bars.h"
#include "ui/windows/kicker.h"
#include "ui/windows/practice.h"
#include "ui/windows/property_benches.h"

void GameBattleState::openWindows() {
    const PerformanceTestConfig& test = PerformanceTestConfig::Singleton();
    if (test.CloseAllUI || test.CloseFightUI || test.CloseDisplay) {
        UIManager::Singleton().CloseAll();
        return UIManager::Singleton().setAllEnable(!test.CloseAllUI);
    }
    const bool hasOwnWindows = setUp.pMatchType == MatchTypeEnum::Practice_Property || setUp.pMatchType == MatchTypeEnum::Practice_FreeMove;
    if (!hasOwnWindows) UIManager::Singleton().open(FightWindow::path, FightControls{
        .match = mMatch.get(), .input = input.get(), .pause = &pause, .isFastForwarding = &pacing.isFastForwarding, .isPlayBack = isPlayBack,
        .leave = [this] { leaveBattle(); }, .nextCamera = [this] { showNextView(); },
        .giveUp = [this] { giveUp(); }, .camera = [this] { return screen.camera ? screen.camera->view->id : 1; }, .rules = &room.rules,
        .change = &mMatch->subsUpDownList, .nextChange = [this] { mMatch->checkSubsUpDownInfo(); },
        .record = record.get(), .setSpeed = [this](float speed) { SetRecordReplaySpeed(speed); }, .restart = [this] { watchAgain(); }});
    for (const char* over : {MeshFightHeadBarWindow::path, KickerPanel::path}) UIManager::Singleton().open(over, screen.shown);
    const auto effects = ClubGroundModule::Instance().GetGroundEffectConfig(groundConfigData.res);
    if (effects && !effects->extra_window.empty()) {
        registerWindow<FightExtraWindow>(effects->extra_window);
        UIManager::Singleton().open(effects->extra_window, screen.shown);
    }
    if (mMatch->GameStateType() == MatchStateEnum::eEntry)         // which had nothing to hide when it began
        for (const char* window : {"FightWindow", "FightHeadBarWindow"}) screen.showWindow(window, false);
}

/// A script says with what the training begins, or lets the user choose.
void GameBattleState::openPractice() {
    UIManager::Singleton().open(PracticePanel::path, screen.shown);
    if (GameManager::Singleton().pBootState == GameStateEnum::Battle) UIManager::Singleton().open(Practice_ChargingWindow::path, screen.shown);
    constexpr const char* choice = "Fight/Fight_practice_pause";
    const int first = callService<int>(choice, "quickStartPracticeType").value_or(0);
    if (first < int(PracticeType::FreeBattle) || first > int(PracticeType::SingleTraining)) {
        UIManager::Singleton().openLuaWindow(choice);
        return;
    }
    auto command = std::make_shared<CmdReqChangePractice11PracticeType>();
    command->type = PracticeType(first);
    room.sendCommand(std::move(command));
}

void GameBattleState::showNextView() {
    if (!screen.camera) return;
    if (const auto* const next = BattleCameraConfigModule::Instance().GetNextConfigById(screen.camera->view->id)) screen.camera->view = next;
    if (!isPlayBack) GameSettingModule::Instance().SetCameraMode(screen.camera->view->id);
    screen.resetCamera();
}

/// The frame in which somebody points is recorded with the place.
std::optional<XVector2> GameBattleState::clickedPoint() {
    const int frame = mMatch->FrameIndex;
    if (isPlayBack) {
        const std::optional<XVector3> click = frameSync->GetClick(frame);
        return click ? std::optional(XVector2(click->y, click->z)) : std::nullopt;
    }
    const auto& fingers = engine::input::fingers();
    const auto camera = engine::mainCamera();
    if (fingers.empty() || !camera) return {};
    const vec2 at = fingers.front().at;
    const engine::Ray ray = camera->ray({at.x / float(engine::screen().width), at.y / float(engine::screen().height)});
    const vec3 place = groundPoint(ray);
    constexpr float farthest = 200;                    // else he points at the sky
    if (ray.direction.y >= 0 || length(place - ray.start) > farthest) return {};
    const XVector2 point = toFixed(place).xz();
    record->clickList.push_back({frame, point.x, point.y});
    return point;
}

void GameBattleState::onGUI() const {
    if (!mMatch) return;
    const engine::gui::Style style{.size = 22};
    const auto tell = [&style](const char* name, const std::string& value, float x, float y) {
        engine::gui::label(name, style, {100, y, 200, 50});
        engine::gui::label(value, style, {x, y, 100, 50});
    };
    const InputWord own{mMatch->getClientInput(setUp.mySide)};
    const vec2 stick = toFloat(own.getHVDirection());
    engine::gui::line({50, 50}, {50 + 50 * stick.x, 50 - 50 * stick.y});
    tell("Kick Ball Count: ", toText(mMatch->ball->kickedCount), 320, 300);
    tell("FPS:", formatText("{0:F1}", 1 / std::max(frameClock.unscaledDelta, 0.001f)), 300, 350);
    tell("FPS_avg:", formatText("{0:F1}", pictures.average), 300, 400);
}
