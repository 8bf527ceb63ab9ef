#pragma once
// The states that do not play: updating, logging in, the lobby, looking at figures.
#include "app/game_state.h"
#include "core/event.h"
#include "core/log.h"
#include "core/tasks.h"

/// Nothing happens. Between two matches without the lobby, the game waits here.
struct GameEmptyState : GameStateActionBase {};

struct GameLoginState : GameStateActionBase {
    void onEnter(const std::any& param) override;
    void onLeave() override;
};

/// The lobby. Its windows are scripts; here the hall is loaded and waited for.
class GameMainState : public GameStateActionBase {
  public:
    /// `param`: the `MatchTypeEnum` of the match that has just ended, or nothing.
    void onEnter(const std::any& param) override;
    void onLeave() override;
    void onUpdate() override;
    void onLevelWasLoaded(const std::string& scene) override;

  private:
    Routine openLobby();
    void hearOfLevels();
    std::any mParam;
    RoutineId opening;
    Connection levels;
    bool waitsForHall = false;
    double lastPatchLook = 0;
};

/// A tool for looking at figures.
struct GameModelEditState : GameStateActionBase { void onEnter(const std::any& param) override; };
