#pragma once
// What the program is doing: updating itself, logging in, showing the lobby, playing. One state at a time.
#include <any>
#include <functional>

#include "serialization/fields.h"

struct MatchInfo;

ENUM(GameStateEnum,
    UnKnown, Update, Login, Main, Battle, CoachBattle, CoachBattleTest, Judge, Verify, Empty, ModelEdit)

/// All states live as long as the program, and are entered again and again.
class GameStateActionBase {
  public:
    virtual ~GameStateActionBase() = default;

    /// How far it has loaded. Below 1 it gets no callbacks of the frame but `onFixedUpdate_Always`.
    virtual float InitProgress() const { return 1; }
    /// Once it has loaded: whether the loading window may go. A match that goes on where it was left first catches up.
    virtual bool mayBeSeen() const { return true; }
    virtual void onEnter(const std::any& /*param*/) {}
    virtual void onLeave() {}
    /// Starts to unload its scene, and gives back how to ask whether that is done; empty when there is nothing to wait for.
    virtual std::function<bool()> unLoadScene() { return {}; }
    virtual void onUpdate() {}
    virtual void onLateUpdate() {}
    virtual void onFixdUpdate() {}
    virtual void onFixedUpdate_Always() {}
    virtual void onApplicationQuit() {}
    virtual void onLevelWasLoaded(const std::string& /*scene*/) {}

    /// The match that is played in this state; null when there is none.
    virtual const MatchInfo* match() const { return nullptr; }
};
