#pragma once
// Motion states: what a footballer's body plays. Goals ask for one:
//
//     host.stateMachine->changeState(PlayerStateEnum::CatchBall, CatchBallParam{.AnimationHash = ..., .InTime = ...});
//
// Most states are an animation and something that happens beside it. They need no class: the record that goals hand
// over says all of it (see `motion_records.h`). Those that steer his body themselves derive from `PlayerState_Base`.
#include <stdexcept>

#include "core/state_machine.h"
#include "match/player/player.h"
#include "match/player/timed_actions.h"

/// A state that needs no class.
struct MotionRow {
    PlayerStateEnum state;
    XNumber feetHeight = 0.05_x;                       ///< metres below which a foot is on the ground
    bool neverInterrupted = false;                     ///< else only while he touches the ball
};

/// A record for such states: `states` lists them, `animation()` is what they play. It may have `beside(TimedActions&)`,
/// and `feetHeight(host)` where the row's does not do.
template <class T> concept AnimationRecord = requires(const T& record) { T::states[0].state; record.animation(); };

class PlayerState_Base;
int64_t matchNumber(const PlayerState_Base* state);
template <> struct TypeOf<PlayerState_Base*> : MatchPointer<PlayerState_Base> {};

class PlayerState_Base : public XStateAction<Player> {
  public:
    PlayerStateEnum pStateId() const { return PlayerStateEnum(mStateId); }
    void onEnter() override {}
    void onLeave() override {}
    virtual void onLogicUpdate(XNumber) {}
    virtual XNumber getFeetHeightThrehold() const { return 0.05_x; }
    virtual bool neverInterrupted() const { return false; }
    virtual bool needAdjustNormalizedTime() const { return true; }     ///< its runs begin where his feet fit
    /// What it has worked out since it began: matches are compared by it. Most states remember nothing.
    virtual const Record& memory() const;
    FIELDS(PlayerState_Base)

    // The motion driver asks these while the correction that needs them is switched on.
    virtual XVector3 GetStartMoveDir();                ///< where he meant to go when the state began
    virtual XVector3 GetTarMoveDir();                  ///< where he means to go now
    struct TarYaw { XNumber tarYaw, limitAngleVel; };  ///< degrees, and degrees per second
    virtual std::optional<TarYaw> GetTarYaw();
    virtual XVector3 GetExtraOffset();                 ///< metres that he is moved in this frame
    virtual XNumber GetSpeedRateBegin();               ///< factor for the animation's speed at its start,
    virtual XNumber GetSpeedRateEnd();                 ///< at its end

    /// The speed at which the bridge to its animation ends, where that is not the animation's own. `now`: his speed.
    virtual std::optional<XNumber> speedAfterPatch(XNumber /*now*/) const { return {}; }

  protected:
    /// A loop that plays already goes on. Another run begins where his feet fit, whatever the time, if `keepsStride`.
    void playAnimation(int stateNameHash, XNumber normalizedTime = 0, bool keepsStride = true);
};

/// An animation with timed actions: all states without a class of their own, and the base of some that have one.
class PlayerBaseState : public PlayerState_Base {
  public:
    TimedActions actions;
    int AnimationHash = 0;
    MotionRow row{};

    void onEnter() override;
    void onLeave() override;
    void onLogicUpdate(XNumber) override;
    XNumber getFeetHeightThrehold() const override { return row.feetHeight; }
    bool neverInterrupted() const override { return row.neverInterrupted; }

    template <AnimationRecord T> void set(const T& record, const MotionRow& of) {
        mStateId = int(of.state);
        row = of;
        if constexpr (requires { record.feetHeight(*mOwner); }) row.feetHeight = record.feetHeight(*mOwner);
        AnimationHash = record.animation();
        actions.clear();
        if constexpr (requires { record.beside(actions); }) record.beside(actions);
    }
};

struct PlayerStateMachine {
    /// He stands idle, though he has not begun to.
    explicit PlayerStateMachine(Player& player);

    /// Nothing happens when he is in this state already, and it keeps the record that it has. False, and nothing else,
    /// for a state that does not exist, or not with this record.
    bool changeState(PlayerStateEnum state) { return playerState->pStateId() == state || enterState(state); }
    template <class Record> bool changeState(PlayerStateEnum state, const Record& record) {
        return playerState->pStateId() == state || enterState(state, record);
    }
    /// Also leaves and enters the running state again.
    bool enterState(PlayerStateEnum state) { return enter(find(state), [] {}); }
    template <class Record> bool enterState(PlayerStateEnum state, const Record& record) {
        if constexpr (AnimationRecord<Record>)
            for (const MotionRow& row : Record::states)
                if (row.state == state) return enter(&animated, [&] { animated.set(record, row); });
        PlayerState_Base* const next = find(state);
        if (!next) return false;
        if (auto* const taker = dynamic_cast<ISetParam<Record>*>(next))
            return enter(next, [&] { taker->setParam(record); });
        throw std::logic_error(formatText("motion state {0} takes no {1}", nameOf(state), typeName<Record>()));
    }
    /// Idle, and free to begin anything.
    void Reset();
    void onLogicUpdate(XNumber fDeltaTime) { playerState->onLogicUpdate(fDeltaTime); }
    /// Once a frame, when his animation has moved on and his feet are known.
    void updateInterruptType();

    PlayerState_Base* playerState = nullptr;           ///< the current one
    ActionInterruptType pInterruptType{};              ///< whether goals may break it off; they ask, nobody enforces it
    FIELDS(PlayerStateMachine, playerState, pInterruptType)

  private:
    PlayerState_Base* find(PlayerStateEnum state) const;
    template <class Prepare> bool enter(PlayerState_Base* next, Prepare prepare) {
        if (!next) return false;
        playerState->onLeave();
        playerState = next;
        prepare();
        next->onEnter();
        return true;
    }
    void add(PlayerStateEnum state, std::unique_ptr<PlayerState_Base> made);

    Player& mOwner;
    PlayerBaseState animated;                          ///< in turn, all states without a class
    std::array<std::unique_ptr<PlayerState_Base>, int(PlayerStateEnum::eMax)> states;
};

/// All states of a kind, for the machine that gets them.
using AddMotionState = std::function<void(PlayerStateEnum, std::unique_ptr<PlayerState_Base>)>;
void addContactStates(const AddMotionState& add);
void addFreeMoveStates(const AddMotionState& add);
void addRunStates(const AddMotionState& add);
void addOfficialStates(const AddMotionState& add);     ///< and warming up
