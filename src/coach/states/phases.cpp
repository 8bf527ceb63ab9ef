#include "coach/states/phases.h"

#include "coach/clips.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "football/sync_setting.h"
#include "math/random.h"

using Flag = CGameMatch::UpdateFlag;
using enum MatchStateEnum;

// ---- the way onto the pitch ----

void CMatchState_Entry::OnEnter() {
    setAttackers();
    match.TeamA->InitControllMode();
    match.TeamB->InitControllMode();
    restBall(XVector2::zero);
    match.ball->kickPoint = match.ball->position2D();
    match.comGround->onMsgDeploy();
    if (!CCommonConfig::Singleton().useOpenningHighlight) return kickOff();
    const auto* const shows = CoachModule::Instance().recorders.find(int(CoachRecorderType::Entry));
    match.ATeamPlayer = match.authorityController;
    if (!shows || shows->empty() || !match.PlayHD(shows->front(), true)) return playOpenningKickoff();
    state = EntryState::WaitDeploy;
    delayTime = SyncSetting::interval * 3;
    entryDelayTime = 16;
}

void CMatchState_Entry::kickOff() { match.changeStateNow({eMidfielderKickoff, match.matchInfo.kickoffSide}); }

void CMatchState_Entry::playOpenningKickoff() {
    const CoachRecorderConfigItem* const clip = drawKickOffClip();
    if (clip) lineUpForKickOff();
    match.ATeamPlayer = match.authorityController;     // who kicks off in the clip
    if (!clip || !match.PlayHD(*clip, true)) return kickOff();
    state = EntryState::WaitOpeningAnim;
    delayTime = XNumber::half;
}

/// One that was recorded with both formations, else with that of who kicks off, else with the other one. DRAWS.
const CoachRecorderConfigItem* CMatchState_Entry::drawKickOffClip() const {
    std::array<std::vector<const CoachRecorderConfigItem*>, 4> groups;
    for (const CoachRecorderConfigItem& clip : CoachModule::Instance().KickOffRecorders[size_t(kickTeam().position)]) {
        const bool fitsA = clip.teamA_formation == match.TeamA->formationID;
        const bool fitsB = clip.teamB_formation == match.TeamB->formationID;
        const bool fits = kickCamp == TeamCamp::A ? fitsA : fitsB, fitsOthers = kickCamp == TeamCamp::A ? fitsB : fitsA;
        groups[(fits ? 0 : 2) + (fitsOthers ? 0 : 1)].push_back(&clip);
    }
    for (const auto& group : groups) if (!group.empty()) return group[size_t(XRandom::Range(0, int(group.size())))];
    return nullptr;
}

CMatchBaseState::UpdateFlag CMatchState_Entry::OnLogicUpdate(XNumber deltaTime) {
    if (state == EntryState::WaitEntry) {
        if (entryDelayTime > 0) entryDelayTime -= deltaTime;
        // A shorter clip fades out over the kick-off: the board would flash up between them.
        if (match.audience.skipsEntry() || match.HDState == coach::HDModeState::CrossOut) entryDelayTime = 0;
        if (entryDelayTime <= 0) playOpenningKickoff();
        return UpdateFlag::Continue;
    }
    delayTime -= deltaTime;
    if (delayTime > 0) return UpdateFlag::Continue;
    const auto waitFor = [&](EntryState next, XNumber time) {
        state = next;
        delayTime = time;
    };
    switch (state) {
        case EntryState::WaitDeploy: waitFor(EntryState::WaitEntry, 0); break;
        case EntryState::WaitOpeningAnim:
            match.audience.openWindow("Fight_opening");
            waitFor(EntryState::WaitCloseAnim, 1);
            break;
        case EntryState::WaitCloseAnim:
            match.audience.closeWindow("Fight_opening");
            waitFor(EntryState::WaitEmblemAnim, XNumber::half);
            break;
        case EntryState::WaitEmblemAnim:
            match.audience.showTeamEmblems();
            waitFor(EntryState::Over, CUIConfig::Singleton().time_AddPassNum);
            break;
        default: countPasses(deltaTime); break;
    }
    return UpdateFlag::Continue;
}

/// What the statistics show of the clip: side A has the ball, and passes it twice.
void CMatchState_Entry::countPasses(XNumber deltaTime) {
    delayTime = 0;
    match.TeamA->isAttacking = true;
    match.TeamB->isAttacking = false;
    updateControlBallTime(deltaTime);
    match.TeamA->PassCount = match.TeamA->PassRecvCount = 2;
    match.UpdateTeamPassData();
}

// ---- open play ----

void CMatchState_Running::OnEnter() {
    match.SetUpdateFlag(Flag::Authority, true);
    match.SetUpdateFlag(Flag::TeamAttackState, true);
    mNextTime2Sound = lastTime + 10;
}

/// The spectators cheer for the user's side. They draw whether it attacks or not.
CMatchBaseState::UpdateFlag CMatchState_Running::OnLogicUpdate(XNumber deltaTime) {
    updateControlBallTime(deltaTime);
    match.TickRunningMatchTime(false);
    if (lastTime < mNextTime2Sound) return UpdateFlag::Continue;
    mNextTime2Sound = lastTime + XRandom::Range(40_x, 60_x);
    const int cheer = XRandom::Success(50) ? 22 : 23;
    if (match.GetPlayTeam().isAttacking) match.audience.playSound2D(cheer);
    return UpdateFlag::Continue;
}

void CMatchState_Running::OnLeave() {
    match.SetUpdateFlag(Flag::Authority, false);
    match.SetUpdateFlag(Flag::TeamAttackState, false);
    match.UpdateTeamPassData();
}

// ---- the pause before a restart ----

static constexpr uint32_t resting = uint32_t(Flag::TeamAttackState) | uint32_t(Flag::Authority);

void CMatchState_Dead::OnEnter() {
    setAttackers();
    isWaiting = true;
    oldFlags = match.updateFlag;
    match.updateFlag &= ~resting;
    match.TriggerPlanEvent(CoachActionEventType::Dead, match.ball->pLastKickPlayer());
}

/// Where everybody is placed anew from one picture to the next, the old one fades out over it.
CMatchBaseState::UpdateFlag CMatchState_Dead::OnLogicUpdate(XNumber deltaTime) {
    match.TickMatchTime(deltaTime);
    if (!isWaiting || lastTime < endTime) return UpdateFlag::Continue;
    isWaiting = false;
    const auto restart = [&match = match, change = next] { match.changeStateNow(change); };
    if (next.state == eThrowIning || next.state == eGoalKick) match.mTransitionCrossFade->open(0, restart);
    else restart();
    return UpdateFlag::Continue;
}

void CMatchState_Dead::OnLeave() {
    isWaiting = false;
    match.mTransitionCrossFade->stop();                // a restart that waits for the picture is forgotten, too
    match.updateFlag = (match.updateFlag & ~resting) | (oldFlags & resting);
}

// ---- the goalkeeper has the ball ----

void CMatchState_CatchingBall::OnEnter() {
    setAttackers();
    CPlayer* const keeper = kickTeam().GetFormationPlayer(FormationPoint::Zero);
    take(keeper);
    match.kickOffed = false;
    match.TriggerPlanEvent(CoachActionEventType::CatchingBall, keeper);
}

CMatchBaseState::UpdateFlag CMatchState_CatchingBall::OnLogicUpdate(XNumber deltaTime) {
    match.TickMatchTime(deltaTime);
    if (match.kickOffed) {
        match.comGround->onMsgDeploy();
        match.changeRunning();
    }
    return UpdateFlag::Continue;
}

// ---- half-time ----

void CMatchState_HalfBreak::OnEnter() {
    for (CMatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) team->SetAttackState(team->isAttacking, true);
    isWaiting = true;
    delayTime = CCommonConfig::Singleton().coachHalfBreakTime;
    match.audience.playSound2D(17);
    match.halfBreaking = true;
    match.LuaTransState = 3;
}

CMatchBaseState::UpdateFlag CMatchState_HalfBreak::OnLogicUpdate(XNumber deltaTime) {
    if (isWaiting) {
        delayTime -= deltaTime;
        isWaiting = delayTime > 0;
        return UpdateFlag::Continue;
    }
    match.Reset();
    match.TeamA->changeSide();
    match.TeamB->changeSide();
    match.changeMidFielderKickoff(kickCamp, 100);
    return UpdateFlag::Continue;
}

void CMatchState_HalfBreak::OnLeave() {
    match.halfBreaking = false;
    match.LuaTransState = 2;
}

// ---- the end ----

void CMatchState_Leave::OnEnter() {
    match.audience.playSound2D(18);
    triggerGameOver = true;
    match.LuaTransState = 1;
}

/// The first frame comes after the window that ends the match.
CMatchBaseState::UpdateFlag CMatchState_Leave::OnLogicUpdate(XNumber) {
    if (std::exchange(triggerGameOver, false)) {
        match.audience.openWindow("FightSettlement");
        match.halfState = HalfType::Over;
        match.over = true;
        match.GameOver();
    }
    return UpdateFlag::End;
}
