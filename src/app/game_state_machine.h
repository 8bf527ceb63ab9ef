#pragma once
#include <deque>
#include <map>

#include "app/game_state.h"
#include "core/routine.h"

class GameStateMachine {
  public:
    /// With all states.
    GameStateMachine();

    /// Throws std::logic_error when the place is taken.
    template <class T> void AddState(GameStateEnum id) { add(id, std::make_unique<T>()); }

    // The old state is left before the new one is entered. Unknown states change nothing. While a scene unloads, or a state
    // has asked for it, a change waits for its turn.
    void ChangeState(GameStateEnum id, std::string loadingTipsKey, std::any param = {});   ///< behind the loading window
    /// On a device with little memory the old state's scene goes first.
    void ChangeStateNoLoading(GameStateEnum id, std::any param = {});
    GameStateActionBase* ChangeStateNoCloseUI(GameStateEnum id, std::any param = {});      ///< null for an unknown one

    /// For a state that calls scripts and goes on afterwards: whoever ends it meanwhile does so once `act` is over.
    void stayDuring(const std::function<void()>& act);

    GameStateActionBase* getGameState(GameStateEnum id) const;
    bool CheckCurrentGameState(GameStateEnum id) const { return currentState && getGameState(id) == currentState; }
    float GetCurrentGameStateLoadingProgress(GameStateEnum id) const;
    GameStateActionBase* current() const { return currentState; }
    bool unloading() const { return isUnloading; }     ///< nothing ticks meanwhile

    void OnUpdate();
    void OnLateUpdate();
    void OnFixdUpdate();
    void OnApplicationQuit();
    void OnLevelWasLoaded(const std::string& scene);

  private:
    void add(GameStateEnum id, std::unique_ptr<GameStateActionBase> state);
    void leave();
    void enter(GameStateActionBase& state, const std::any& param);
    bool waits(std::function<void()> change);
    void goOn();                                       ///< with the changes that have waited
    Routine enterOnceUnloaded(std::function<bool()> isUnloaded, GameStateEnum id, std::any param);

    std::map<GameStateEnum, std::unique_ptr<GameStateActionBase>> mStateActions;
    GameStateActionBase* currentState = nullptr;
    bool isUnloading = false, isStaying = false;
    std::deque<std::function<void()>> waiting;
};
