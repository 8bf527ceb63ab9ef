#pragma once
// The states in which no set piece is taken.
#include "coach/states/match_state.h"

struct CoachRecorderConfigItem;

/// The first state. With clips it shows how the footballers walk on, then a kick-off, from which play goes on; over the
/// second one lie the windows that present both sides. Without clips the kick-off follows at once.
struct CMatchState_Entry final : CMatchBaseState {
    using CMatchBaseState::CMatchBaseState;
    ENUM_INSIDE(EntryState, WaitEntry, WaitDeploy, WaitOpeningAnim, WaitCloseAnim, WaitEmblemAnim, Over)
    EntryState state = EntryState::WaitEntry;
    XNumber delayTime;                                 ///< seconds until the next one
    XNumber entryDelayTime;                            ///< that are left for walking on
    FIELDS_WITH_BASE(CMatchState_Entry, CMatchBaseState, state, delayTime, entryDelayTime)

  protected:
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;

  private:
    void kickOff();                                    ///< a real one
    void playOpenningKickoff();
    const CoachRecorderConfigItem* drawKickOffClip() const;
    void countPasses(XNumber deltaTime);
};

struct CMatchState_Running final : CMatchBaseState {
    using CMatchBaseState::CMatchBaseState;
    XNumber mNextTime2Sound;                           ///< of `lastTime`: the spectators are heard
    FIELDS_WITH_BASE(CMatchState_Running, CMatchBaseState, mNextTime2Sound)

  protected:
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;
};

/// The pause between play and a restart. `commonMode` says which one follows.
struct CMatchState_Dead final : CMatchBaseState {
    using CMatchBaseState::CMatchBaseState;
    XNumber endTime;                                   ///< seconds that it lasts
    CStateChange next;
    bool isWaiting = false;                            ///< `next` has still to come
    uint32_t oldFlags = 0;                             ///< of the match, when the pause began
    FIELDS_WITH_BASE(CMatchState_Dead, CMatchBaseState, endTime, next, isWaiting, oldFlags)

  protected:
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;
};

/// The goalkeeper has the ball in his hands.
struct CMatchState_CatchingBall final : CMatchBaseState {
    using CMatchBaseState::CMatchBaseState;

  protected:
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
};

struct CMatchState_HalfBreak final : CMatchBaseState {
    using CMatchBaseState::CMatchBaseState;
    XNumber delayTime;                                 ///< seconds that are left of it
    bool isWaiting = false;                            ///< the second half begins one frame after they are over
    FIELDS_WITH_BASE(CMatchState_HalfBreak, CMatchBaseState, delayTime, isWaiting)

  protected:
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;
};

/// The match is over.
struct CMatchState_Leave final : CMatchBaseState {
    using CMatchBaseState::CMatchBaseState;
    bool triggerGameOver = false;                      ///< nobody has been told yet
    FIELDS_WITH_BASE(CMatchState_Leave, CMatchBaseState, triggerGameOver)

  protected:
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
};
