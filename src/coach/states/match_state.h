#pragma once
// The states of a coach match: the way onto the pitch, open play, set pieces, half-time, the end.
//
//     match.changeState({MatchStateEnum::FreeKick_Direct, camp, {.place = where}});          // after the usual pause
//     match.changeStateNow({MatchStateEnum::eRunning});
#include <array>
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

/// A state's object lives as long as the match, and keeps its fields from visit to visit unless `OnEnter` sets them.
struct CMatchBaseState {
    enum class UpdateFlag { Continue, End };           ///< `End`: nothing else runs in this frame

    explicit CMatchBaseState(CGameMatch& match) : match(match) {}
    virtual ~CMatchBaseState() = default;

    CGameMatch& match;
    MatchStateEnum myType{};
    const Record& (*memory)() = nullptr;               ///< its field list, by which matches are compared
    TeamCamp kickCamp{};                               ///< who restarts
    int commonMode = 0;
    XNumber lastTime;                                  ///< seconds since it began
    CStateParam param;
    FIELDS(CMatchBaseState, myType, kickCamp, commonMode, lastTime, param)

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

    /// Who has the ball how long, as the statistics show it: they may be moved towards what the script expects, but
    /// only ever in favour of the side that has it.
    void updateControlBallTime(XNumber deltaTime);

    // ---- placing everybody for a restart ----

    CMatchTeam& kickTeam() const;                      ///< who restarts
    CMatchTeam& otherTeam() const;
    void setAttackers();                               ///< who restarts attacks, the others defend
    void take(CPlayer* taker);                         ///< he has the ball, and his side steers him. Null: nobody
    static void stand(CPlayer& player, XVector2 place);  ///< he is there, and stays
    static void place(CPlayer& player, XVector2 place);  ///< the same, and he forgets what he was doing
    void restBall(XVector2 place);
    void lineUpForKickOff();
};

class CMatchStateMachine {
  public:
    explicit CMatchStateMachine(CGameMatch& match);
    ~CMatchStateMachine();

    CMatchBaseState* currentState = nullptr;           ///< null until the match begins
    CMatchBaseState::UpdateFlag LogicUpdate(XNumber deltaTime) { return currentState->LogicUpdate(deltaTime); }
    /// At once. Nothing follows the end, and only the kick-off and the end follow half-time.
    void changeState(const CStateChange& change);
    /// A pause of a tenth of a second at least comes first. Who leaves it earlier forgets what was to follow.
    void changeAfterPause(const CStateChange& next, XNumber deadTime);
    /// A footballer who stands in the wall of the free kick that is on.
    bool amIWallPlayer(const CPlayer& player) const;

  private:
    template <class State> State& add(MatchStateEnum type);
    bool allows(MatchStateEnum type) const;
    template <class Prepare> void change(const CStateChange& to, Prepare prepare);

    CGameMatch& match;
    std::array<std::unique_ptr<CMatchBaseState>, size_t(MatchStateEnum::SigleTrainning) + 1> stateMap;
};
