#pragma once
// The states of a coach match: the way onto the pitch, open play, set pieces, half-time, the end.
//
//     match.changeState({MatchStateEnum::FreeKick_Direct, camp, {.place = where}});          // after the usual pause
//     match.changeStateNow({MatchStateEnum::eRunning});
#include <map>
#include <memory>

#include "coach/fields.h"
#include "football/match_state.h"
#include "football/sides.h"

struct CGameMatch;

/// What a state needs to know beside its side. Each reads its own.
struct CStateParam {
    XVector3 place;                                    ///< of a free kick
    XNumber RealTime;                                  ///< match time when the ball went out, of a corner
    FIELDS(CStateParam, place, RealTime)
};
struct CStateChange {
    MatchStateEnum state{};
    TeamCamp kickCamp = TeamCamp::A;
    CStateParam param;
    int mode = 0;
    FIELDS(CStateChange, state, kickCamp, param, mode)
};

struct CMatchBaseState {
    enum class UpdateFlag { Continue, End };           ///< `End`: nothing else runs in this frame

    explicit CMatchBaseState(CGameMatch& match) : match(match) {}
    virtual ~CMatchBaseState() = default;

    CGameMatch& match;
    MatchStateEnum myType{};
    TeamCamp kickCamp{};                               ///< who restarts
    int commonMode = 0;
    XNumber lastTime;                                  ///< seconds since it began
    CStateParam param;
    FIELDS(CMatchBaseState, kickCamp, commonMode, lastTime, param)

    void Enter();
    void Leave();
    UpdateFlag LogicUpdate(XNumber deltaTime) {
        lastTime += deltaTime;
        return OnLogicUpdate(deltaTime);
    }

  protected:
    virtual void OnEnter() {}
    virtual void OnLeave() {}
    virtual UpdateFlag OnLogicUpdate(XNumber) { return UpdateFlag::Continue; }
    /// Who has the ball how long, as the statistics show it.
    void updateControlBallTime(XNumber deltaTime);
};

class CMatchStateMachine {
  public:
    explicit CMatchStateMachine(CGameMatch& match);

    CMatchBaseState* currentState = nullptr;           ///< null until the match begins
    CMatchBaseState::UpdateFlag LogicUpdate(XNumber deltaTime) { return currentState->LogicUpdate(deltaTime); }
    /// At once. Nothing follows the end, and only the kick-off and the end follow half-time. `deadTime`: of a pause, how
    /// long it lasts, and `next` what follows it.
    void changeState(const CStateChange& change);
    /// A pause of a tenth of a second at least comes first.
    void changeAfterPause(const CStateChange& next, XNumber deadTime);
    /// A footballer who stands in the wall of the free kick that is on.
    bool amIWallPlayer(const CPlayer& player) const;

  private:
    template <class State> void add(MatchStateEnum type);
    void replace(CMatchBaseState& by, const CStateChange& change);

    CGameMatch& match;
    std::map<MatchStateEnum, std::unique_ptr<CMatchBaseState>> stateMap;
};
