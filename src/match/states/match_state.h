#pragma once
// The phases of a match: walk-on, kick-off, open play, set pieces, the end. Exactly one is on, and it runs once a
// frame, right after all footballers have moved.
//
// A phase is a class that derives from `MatchBaseState`. Its object lives as long as the match and keeps its fields
// from visit to visit, unless `OnEnter` sets them anew.
#include <array>
#include <memory>
#include <span>

#include "core/state_machine.h"
#include "football/match_state.h"
#include "football/sides.h"
#include "match/fields.h"

struct GameMatch;
struct MatchBaseState;

struct MatchStateMachine {
    enum class UpdateFlag { Continue, End };           ///< `End`: nothing else runs in this frame

    explicit MatchStateMachine(GameMatch& match);      ///< with all states
    ~MatchStateMachine();

    MatchBaseState* currentState = nullptr;            ///< null until the first change

    UpdateFlag LogicUpdate(XNumber deltaTime);

    /// Leaves the current state and enters another, or the same one anew. Nothing happens once the match is over
    /// (`Leave`), when half-time would end in anything but a kick-off or the end, or when there is no such state.
    ///
    /// Rules call `GameMatch::changeState`, which puts the pause in between that most changes need.
    void changeState(MatchStateEnum stateType, TeamCamp kickCamp, int mode) {
        change(stateType, kickCamp, mode, [](MatchBaseState&) {});
    }
    /// The new state gets the parameter before it is entered, if it takes one of this type: see `ISetParam`.
    template <class T> void changeState(MatchStateEnum stateType, TeamCamp kickCamp, int mode, const T& param);

    /// For the list of all states.
    template <class State> State& AddState(MatchStateEnum stateType);

  private:
    template <class Prepare> void change(MatchStateEnum stateType, TeamCamp kickCamp, int mode, Prepare prepare);
    bool allows(MatchStateEnum stateType) const;
    MatchBaseState* leaveFor(MatchStateEnum stateType);
    void enter(MatchBaseState& state);

    GameMatch& match;
    std::array<std::unique_ptr<MatchBaseState>, int(MatchStateEnum::SigleTrainning) + 1> stateMap;
};

struct MatchBaseState {
    using UpdateFlag = MatchStateMachine::UpdateFlag;

    virtual ~MatchBaseState() = default;

    GameMatch* mOwner = nullptr;
    MatchStateEnum myType{};
    const Record& (*memory)() = nullptr;               ///< its field list, by which matches are compared
    // Set by each change.
    TeamCamp kickCamp{};                               ///< who restarts play
    int commonMode = 0;                                ///< what it means is up to the state
    XNumber lastTime;                                  ///< seconds since it was entered
    FIELDS(MatchBaseState, myType, kickCamp, commonMode, lastTime)

    virtual void Init() {}                             ///< once, when the match is created
    virtual void OnEnter() {}
    virtual UpdateFlag OnLogicUpdate([[maybe_unused]] XNumber deltaTime) { return UpdateFlag::Continue; }
    virtual void OnLeave() {}

    // ---- what others ask about the set piece; see `GameMatch::getAssignedKickPlayer` and its neighbours ----

    virtual Player* getKickPlayer() { return nullptr; }   ///< who takes it
    virtual Player* getPassPlayer() { return nullptr; }   ///< who plays the ball to him
    virtual XVector3 getKickPoint() { return {}; }
    virtual std::span<Player* const> getWallPlayers() { return {}; }
    virtual bool checkPosInRightArea_pass(XVector3) { return true; }   ///< a pass may go there
    virtual bool checkPosInRightArea_passHigh(XVector3) { return true; }

    // ---- the taker's user ----

    virtual void ChangeKickPlayer([[maybe_unused]] int playerId) {}   ///< wants another taker
    /// Aims with the stick: the direction that the arrow may take.
    virtual XVector3 fixArrowDirection(XVector3 direction) { return direction; }

    TeamCamp GetKickCamp() const { return kickCamp; }
    void Enter();
    void Leave();

  protected:
    // ---- placing everybody for a restart ----

    MatchTeam& kickTeam() const;                       ///< who restarts play
    MatchTeam& otherTeam() const;
    /// Puts somebody there at once. He forgets what he was doing, looks at the ball and stays.
    static void place(Player& player, XVector2 where);
    static void faceBall(Player& player);
    void restBall(XVector3 where);                     ///< whose last kick was there
    void ResetRefereeAndLinesMan();                    ///< all three to where they belong, if there are any
};

template <class State> State& MatchStateMachine::AddState(MatchStateEnum stateType) {
    auto made = std::make_unique<State>();
    State& state = *made;
    state.mOwner = &match;
    state.myType = stateType;
    state.memory = State::template fieldList<>;
    stateMap[int(stateType)] = std::move(made);
    state.Init();
    return state;
}

template <class Prepare>
void MatchStateMachine::change(MatchStateEnum stateType, TeamCamp kickCamp, int mode, Prepare prepare) {
    if (!allows(stateType)) return;
    MatchBaseState& state = *leaveFor(stateType);
    state.kickCamp = kickCamp;
    state.commonMode = mode;
    state.lastTime = 0;
    prepare(state);
    enter(state);
}

template <class T>
void MatchStateMachine::changeState(MatchStateEnum stateType, TeamCamp kickCamp, int mode, const T& param) {
    change(stateType, kickCamp, mode, [&](MatchBaseState& state) {
        if (auto* taker = dynamic_cast<ISetParam<T>*>(&state)) taker->setParam(param);
    });
}
