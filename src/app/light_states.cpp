#include "app/light_states.h"

#include "animation/motions.h"
#include "app/game_manager.h"
#include "app/update_state.h"
#include "config/settings/all.h"
#include "config/settings/switches.h"
#include "core/timers.h"
#include "engine/engine.h"
#include "football/game_type.h"
#include "football/match_state.h"
#include "modules/lobby/player.h"
#include "modules/lobby/qualifying.h"
#include "modules/show/emblem.h"
#include "net/services/battle_room.h"
#include "net/services/online.h"
#include "presentation/audio.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "ui/framework/ui_manager.h"
#include "ui/scouting/scout_scene.h"
#include "ui/windows/guidance.h"
#include "ui/windows/notices.h"

static constexpr const char* hall = "Hall";
static constexpr int lobbyMusic = 25;

static void setQuality(engine::Shadow shadows, int shadowMap, float shadowDistance) {
    engine::Quality& quality = engine::quality();
    quality.shadows = shadows;
    quality.shadowMap = shadowMap;
    quality.shadowDistance = shadowDistance;
    quality.skinWeights = 4;
}

void GameLoginState::onEnter(const std::any&) {
    UIManager& windows = UIManager::Singleton();
    windows.CloseAll();
    windows.openLuaWindow("Login/LoginWindow");
    AudioModule::Instance().playBGM(lobbyMusic);
    if (engine::sceneName() != hall) engine::loadScene(hall);
}

/// The lobby has enough to load at first.
void GameLoginState::onLeave() {
    constexpr double moment = 5;
    XTimeManager::Singleton().delayCall(moment, [] { GameUpdateState::checkPatch(true); });
}

// ---- the lobby ----

/// Who plays without servers has none to lose.
static bool hasLostServer() {
    return GameManager::Singleton().onlineBoot() && !GamePlayerModule::Instance().login_ip.empty() &&
           !GameOnlineManager::MainConnection->Connected();
}
static void backToLogin() {
    GameManager::Singleton().changeStateNoLoading(GameStateEnum::Login);
    UIManager::Singleton().open(Notice::one, NoticeParam{.content = GetLocalizedText("COMMON_SERVER_DISCONNECTED")});
}

void GameMainState::onEnter(const std::any& param) {
    if (hasLostServer()) return ThreadHelper::addTask(backToLogin);
    mParam = param;
    AudioModule::Instance().playBGM(lobbyMusic);
    waitsForHall = true;
    UIManager::Singleton().enableInput(false, true);
    const bool hasShadows = GameManager::MemoryEnough() && FuncSwitchConfig::Singleton().EnableRealtimeShadowInHall;
    setQuality(hasShadows ? engine::Shadow::soft : engine::Shadow::none, 2048, 500);
    if (engine::sceneName() == hall || !engine::loadScene(hall)) onLevelWasLoaded(hall);
}

void GameMainState::onLevelWasLoaded(const std::string& scene) {
    if (scene == hall && waitsForHall && !running(opening)) opening = XCoroutineManager::Singleton().startCoroutine(openLobby());
}

void GameMainState::onLeave() {
    levels = {};
    if (ScoutOpenController::instance) ScoutOpenController::instance->Hide();
    // Left before the lobby was there: its windows must not open over whatever comes next.
    if (!std::exchange(waitsForHall, false)) return;
    XCoroutineManager::Singleton().stopCoroutine(opening);
    UIManager::Singleton().enableInput(true, true);
}

void GameMainState::onUpdate() {
    constexpr double interval = 5;
    if (frameClock.now - lastPatchLook < interval) return;
    lastPatchLook = frameClock.now;
    GameUpdateState::checkPatch(false);
}

Routine GameMainState::openLobby() {
    while (ModuleManager::progress < 1 || QAVMotionModule::Instance().isLoading()) co_await nextFrame();
    waitsForHall = false;
    UIManager& windows = UIManager::Singleton();
    windows.enableInput(true, true);
    const auto lastMatch = std::any_cast<MatchTypeEnum>(&mParam);
    runGuarded("State/EnterGameMainState", [&] {
        callService("State/EnterGameMainState", "doSomethingInLua");
        callService("State/EnterGameMainState", "openSomeUI", lastMatch ? *lastMatch : MatchTypeEnum::Empty,
                    std::exchange(BattleService::Singleton().lastGameType, GameType::None),
                    QualifyingModule::needGetRank());
    });
    mParam.reset();
    if (!GameManager::Singleton().CheckCurrentGameState(GameStateEnum::Main)) co_return;       // they have led on, to a match
    windows.enableInput(false, true);
    bool isGuided = false;                             // then the guide gives the input back
    runGuarded("GuidanceService", [&] { isGuided = GuidanceModule::Instance().CheckHallGuide(1.5f); });
    if (!isGuided) windows.enableInput(true, true);
    hearOfLevels();
}

/// A new level opens functions, whose guide comes at once.
void GameMainState::hearOfLevels() {
    XProperty<int>& level = GamePlayerModule::Instance().level;
    levels = level.addListener([before = level.getProperty()](int now) mutable {
        if (now > std::exchange(before, now)) runGuarded("GuidanceService", [] { GuidanceModule::Instance().CheckHallGuide(0); });
    });
}

// ---- looking at figures ----

void GameModelEditState::onEnter(const std::any&) {
    engine::loadScene(hall);
    TeamEmblemModule::Instance().teamEmblemInfo.setProperty({.emblemType = 1, .floorId = 0, .patternId = 0});
    runGuarded("scriptcode/ModelEditPlayers", [] { callService("scriptcode/ModelEditPlayers", "LoadModelEdit"); });
    UIManager::Singleton().openLuaWindow("PlayerInfo/PlayerInfoWindow_PlayerList");
    UIManager::Singleton().close("UI/Loading/LoadingWindow");
    setQuality(engine::Shadow::soft, 4096, 2000);
}
