#include "app/game_state_machine.h"

#include <stdexcept>

#include "app/battle_state.h"
#include "app/coach_battle_state.h"
#include "app/game_manager.h"
#include "app/light_states.h"
#include "app/update_state.h"
#include "app/verify_state.h"
#include "core/log.h"
#include "core/tasks.h"
#include "ui/framework/markers.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/waiting.h"

GameStateMachine::GameStateMachine() {
    using enum GameStateEnum;
    AddState<GameUpdateState>(Update);
    AddState<GameLoginState>(Login);
    AddState<GameMainState>(Main);
    AddState<GameBattleState>(Battle);
    AddState<CoachGameBattleState>(CoachBattle);
    AddState<CoachGameBattleStateTest>(CoachBattleTest);
    AddState<GameJudgeState>(Judge);
    AddState<GameVerifyState>(Verify);
    AddState<GameModelEditState>(ModelEdit);
    AddState<GameEmptyState>(Empty);
}

void GameStateMachine::add(GameStateEnum id, std::unique_ptr<GameStateActionBase> state) {
    if (!mStateActions.emplace(id, std::move(state)).second) throw std::logic_error("there is a state " + std::string(nameOf(id)));
}

GameStateActionBase* GameStateMachine::getGameState(GameStateEnum id) const {
    const auto found = mStateActions.find(id);
    return found == mStateActions.end() ? nullptr : found->second.get();
}

float GameStateMachine::GetCurrentGameStateLoadingProgress(GameStateEnum id) const {
    return CheckCurrentGameState(id) ? currentState->InitProgress() : 0;
}

// ---- changes ----

// A state that fails must not keep the next one from coming.
void GameStateMachine::leave() { if (currentState) runGuarded("leaving a game state", [this] { currentState->onLeave(); }); }
void GameStateMachine::enter(GameStateActionBase& state, const std::any& param) {
    currentState = &state;
    runGuarded("entering a game state", [&] { state.onEnter(param); });
}

bool GameStateMachine::waits(std::function<void()> change) {
    if (!isUnloading && !isStaying) return false;
    waiting.push_back(std::move(change));
    return true;
}

void GameStateMachine::goOn() {
    while (!isUnloading && !isStaying && !waiting.empty()) {
        const std::function<void()> change = std::move(waiting.front());
        waiting.pop_front();
        change();
    }
}

void GameStateMachine::stayDuring(const std::function<void()>& act) {
    const bool stayed = std::exchange(isStaying, true);
    const auto end = [&] {
        isStaying = stayed;
        goOn();
    };
    try {
        act();
    } catch (...) {
        end();
        throw;
    }
    end();
}

void GameStateMachine::ChangeState(GameStateEnum id, std::string loadingTipsKey, std::any param) {
    GameStateActionBase* const state = getGameState(id);
    if (!state || waits([=, this] { ChangeState(id, loadingTipsKey, param); })) return;
    leave();
    XLogger::LogFormat("GameStateMachine 45 change game state:{0}", id);
    currentState = state;
    UIManager::Singleton().open(LoadingWindow::path, LoadingWindow::Param{
        [this, state] { return currentState == state ? state->InitProgress() : 1; },
        [this, state] { return currentState != state || state->mayBeSeen(); }, loadingTipsKey, [state] {
            if (const MatchInfo* const match = state->match(); match && match->stageInfo)
                callService("StageService", "CheckStageGuide", match->stageInfo->stageId);
        }});
    enter(*state, param);
}

void GameStateMachine::ChangeStateNoLoading(GameStateEnum id, std::any param) {
    GameStateActionBase* const state = getGameState(id);
    if (!state || waits([=, this] { ChangeStateNoLoading(id, param); })) return;
    const std::function<bool()> isUnloaded = currentState ? currentState->unLoadScene() : nullptr;
    if (!isUnloaded || GameManager::MemoryEnough()) {
        leave();
        XLogger::LogFormat("GameStateMachine 89 change game state:{0}", id);
        return enter(*state, param);
    }
    isUnloading = true;
    leave();
    XCoroutineManager::Singleton().startCoroutine(enterOnceUnloaded(isUnloaded, id, std::move(param)));
}

Routine GameStateMachine::enterOnceUnloaded(std::function<bool()> isUnloaded, GameStateEnum id, std::any param) {
    co_await until(isUnloaded);
    XLogger::LogFormat("GameStateMachine 73 change game state:{0}", id);
    enter(*getGameState(id), param);
    isUnloading = false;
    goOn();
}

GameStateActionBase* GameStateMachine::ChangeStateNoCloseUI(GameStateEnum id, std::any param) {
    GameStateActionBase* const state = getGameState(id);
    if (!state || waits([=, this] { ChangeStateNoCloseUI(id, param); })) return state;
    leave();
    enter(*state, param);
    return state;
}

// ---- what the root object passes on ----

void GameStateMachine::OnUpdate() {
    if (currentState && currentState->InitProgress() >= 1) currentState->onUpdate();
}

void GameStateMachine::OnLateUpdate() {
    if (!currentState) return;
    const float progress = currentState->InitProgress();
    if (const auto show = UILoadingAction::LoadingAction) show(progress);
    if (progress >= 1) currentState->onLateUpdate();
}

void GameStateMachine::OnFixdUpdate() {
    if (!currentState) return;
    currentState->onFixedUpdate_Always();
    if (currentState->InitProgress() >= 1) currentState->onFixdUpdate();
}

void GameStateMachine::OnApplicationQuit() { if (currentState) currentState->onApplicationQuit(); }
void GameStateMachine::OnLevelWasLoaded(const std::string& scene) { if (currentState) currentState->onLevelWasLoaded(scene); }
