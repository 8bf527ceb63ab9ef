/*
 * Owns one object for each match state, moves the match between them and holds the helpers they
 * share. A request goes through allows, then the old state is left, the new one gets its camp,
 * mode and parameters, and last it is entered. A pause is the Dead state, which carries the change
 * to make afterwards. The helpers place men and ball and keep the possession time that the
 * statistics show.
 */
#include "coach/states/match_state.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/states/phases.h"
#include "coach/states/set_pieces.h"
#include "coach/team/match_team.h"
#include "core/lists.h"
#include "match/team/statistics.h"

template <class State> State& CMatchStateMachine::add(MatchStateEnum type) {
    auto made = std::make_unique<State>(match);
    State& state = *made;
    state.myType = type;
    state.memory = State::template fieldList<>;
    // The map takes over the pointer, not the object, so the reference returned stays valid.
    stateMap[size_t(type)] = std::move(made);
    return state;
}

CMatchStateMachine::CMatchStateMachine(CGameMatch& match) : match(match) {
    using enum MatchStateEnum;
    add<CMatchState_Entry>(eEntry);
    add<CMatchState_MidfielderKickoff>(eMidfielderKickoff);
    add<CMatchState_Running>(eRunning);
    add<CMatchState_Dead>(Dead);
    add<CMatchState_HalfBreak>(eHalfTimeBreak);
    add<CMatchState_CornerKick>(eCornerKick);
    add<CMatchState_CatchingBall>(eCatchingBall);
    add<CMatchState_Leave>(Leave);
    add<CMatchState_GoalKick>(eGoalKick);
    add<CMatchState_ThrowIning>(eThrowIning);
    add<CMatchState_FreeKick>(FreeKick_InDirect);
    add<CMatchState_FreeKick>(FreeKick_Direct);
    add<CMatchState_PenaltyKick>(PenaltyKick);
}
CMatchStateMachine::~CMatchStateMachine() = default;

bool CMatchStateMachine::allows(MatchStateEnum type) const {
    using enum MatchStateEnum;
    // A negative value turns into a huge size_t, so one comparison catches both ends. The second
    // test refuses types that were never added.
    if (size_t(type) >= stateMap.size() || !stateMap[size_t(type)]) return false;
    if (!currentState) return true;
    if (currentState->myType == Leave) return false;
    // Leave is final, and the half-time break ends only in Leave or a kickoff: a request for
    // eRunning during the break is refused.
    return currentState->myType != eHalfTimeBreak || type == Leave || type == eMidfielderKickoff;
}

template <class Prepare> void CMatchStateMachine::change(const CStateChange& to, Prepare prepare) {
    // A refused change is dropped without a word to the caller, and prepare does not run.
    if (!allows(to.state)) return;
    if (currentState) {
        match.lastMatchState = currentState->myType;
        match.lastMatchStateChangedTime = match.realTimePassed;
        // The old state is left while it is still current and its fields are untouched. This
        // matters when a state follows itself, since both are then the same object.
        currentState->Leave();
    }
    CMatchBaseState& state = *stateMap[size_t(to.state)];
    currentState = &state;
    match.updateBaseMatchState();
    state.kickCamp = to.kickCamp;
    state.commonMode = to.mode;
    state.lastTime = 0;
    state.param = to.param;
    // Runs after the common fields and before Enter, so that OnEnter can already read what it
    // sets, such as the end of a pause.
    prepare(state);
    // In Substitution mode the state becomes current, but neither OnEnter nor match.EnterState is
    // called.
    if (match.playMode != coach::PlayMode::Substitution) state.Enter();
}

/// The change may come from the state that is left, as the `next` of a pause: it needs a copy.
void CMatchStateMachine::changeState(const CStateChange& to) {
    const CStateChange copy = to;
    change(copy, [](CMatchBaseState&) {});
}

void CMatchStateMachine::changeAfterPause(const CStateChange& next, XNumber deadTime) {
    change({MatchStateEnum::Dead, next.kickCamp, {}, int(next.state)}, [&](CMatchBaseState& state) {
        auto& pause = static_cast<CMatchState_Dead&>(state);
        // Even a pause of zero or less lasts 0.1, so the Dead state is always passed through.
        pause.endTime = std::max(0.1_x, deadTime);
        pause.next = next;
    });
}

bool CMatchStateMachine::amIWallPlayer(const CPlayer& player) const {
    // The cast gives null for other states and when there is no current state yet, and the answer
    // is then false.
    const auto* const freeKick = dynamic_cast<const CMatchState_FreeKick*>(currentState);
    return freeKick && contains(freeKick->wallPlayers, &player);
}

// ---- what all states share ----

void CMatchBaseState::Enter() {
    OnEnter();
    match.EnterState(myType);
}

void CMatchBaseState::Leave() {
    // The reverse of Enter: the match hears of it first, while the state still has what OnLeave
    // clears, such as the wall players of a free kick.
    match.LeaveState(myType);
    OnLeave();
}

CMatchTeam& CMatchBaseState::kickTeam() const { return match.GetTeam(kickCamp); }
CMatchTeam& CMatchBaseState::otherTeam() const { return *kickTeam().oppTeam; }

void CMatchBaseState::setAttackers() {
    for (CMatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) team->SetAttackState(team->camp == kickCamp, true);
}

void CMatchBaseState::take(CPlayer* taker) {
    match.authorityController = taker;
    // With null nobody has authority, but the teams keep the men they control.
    if (taker) taker->team->SetControllPlayer(taker);
}

void CMatchBaseState::stand(CPlayer& player, XVector2 place) {
    player.TransportTo(place);
    // The target moves with him, or he would still have the old one to run to.
    player.SetTargetMovePoint(place);
}

void CMatchBaseState::place(CPlayer& player, XVector2 place) {
    // Reset comes first, so that it cannot undo the place and target that stand gives him.
    player.Reset();
    stand(player, place);
}

// The centre lies one radius up, so the ball touches the grass. The y of a flat place is the z of
// the pitch.
void CMatchBaseState::restBall(XVector2 place) { match.ball->reset({place.x, match.ball->radius, place.y}); }

void CMatchBaseState::updateControlBallTime(XNumber deltaTime) {
    CMatchTeam &a = *match.TeamA, &b = *match.TeamB;
    XNumber &shownA = a.statiticsData->controllBallTime, &shownB = b.statiticsData->controllBallTime;
    (a.isAttacking ? a : b).ControlBallTime += deltaTime;
    const XNumber realA = a.ControlBallTime, whole = realA + b.ControlBallTime, minutes = match.matchTimePassed / 60;
    const DataCheatParam& cheat = CCommonConfig::Singleton().controlBallCheat;
    // Until then the shown times are the real ones, and the later steps start from them.
    if (minutes < cheat.TimeMin_Rate) {
        shownA = realA;
        shownB = b.ControlBallTime;
        return;
    }
    const XNumber expected = XNumber(match.matchInfo.expectData.TeamAControlRate) / 10000;
    // With the default settings, a real share of 0.5 and a rate of 6000, expected is 0.6. A
    // quarter of the difference stays, so the target is 0.575, reached at minute 85; halfway, at
    // 57.5, the share is 0.5375.
    const XNumber share = cheat.shown(realA / whole, expected, minutes), now = shownA / (shownA + shownB);
    // The shown share must not move against the side that has the ball. If A attacks with 0.60
    // shown and the new share is 0.58, both times wait; at 0.62 of 100 seconds they become 62 and
    // 38.
    if (a.isAttacking ? share <= now : share >= now) return;
    shownA = share * whole;
    shownB = whole - shownA;
}
