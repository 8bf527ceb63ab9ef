#include "match/states/dead_pause.h"

#include "config/tables/camera.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/narrator.h"
#include "match/team/match_team.h"
#include "modules/cameras.h"

using Flag = GameMatch::UpdateFlag;

/// Steps of the frame that rest with the ball.
static constexpr uint32_t resting = uint32_t(Flag::ManualOperate) | uint32_t(Flag::TeamAttackState) |
                                    uint32_t(Flag::Authority) | uint32_t(Flag::OperateMode);

void MatchState_Dead::OnEnter() {
    GameMatch& match = *mOwner;
    match.setAttackers(kickCamp);
    isSecondCamera = false;
    timeCounter = 0;
    oldFlags = match.updateFlag;
    match.updateFlag &= ~resting;
    if (mParam.transitionImmediately) {
        if (mParam.state == MatchStateEnum::eThrowIning) match.crossTransition({});
        else match.playTransition({});
    }

    const bool afterFoul = match.lastMatchState == MatchStateEnum::FoulSliding;
    state = mParam.state;
    if (afterFoul && state == MatchStateEnum::eGoalKick) {         // the referee takes his time as for any other foul
        state = MatchStateEnum::FreeKick_Direct;
        mParam.endTime += 3;
    }
    if (state == MatchStateEnum::FreeKick_Direct && match.mFoulSliding.card == ReferManCard::None &&
        XRandom::Success(mParam.newTimeProbability * 100)) mParam.endTime = mParam.newTime;
    canSkip = afterFoul || match.lastMatchState == MatchStateEnum::OffSide || state == MatchStateEnum::eGoalKick;
    if (canSkip) match.openFightSkip();
}

MatchBaseState::UpdateFlag MatchState_Dead::OnLogicUpdate(XNumber deltaTime) {
    mOwner->TickMatchTime(deltaTime);
    if (mParam.isLockCamera && lastTime >= mParam.delayCamera + XNumber::half) {
        mParam.isLockCamera = false;
        cameraList = CameraModule::Instance().GetLockCameraList(mOwner->lastMatchState, MatchStateEnum::Dead, state);
        LockCamera(true);
    }
    if (canSkip && lastTime >= 1 && wantsToSkip()) lastTime = mParam.endTime + 1;
    if (lastTime >= mParam.endTime && mParam.callback) {
        finish();
    } else if (timeCounter > 0) {
        timeCounter -= deltaTime;
        if (timeCounter > 0) return UpdateFlag::Continue;
        timeCounter = 0;
        LockCamera(false);
    }
    return UpdateFlag::Continue;
}

/// After a foul or an offside the guilty side alone decides, since the other one may enjoy it. If nobody plays that side,
/// the other one does.
bool MatchState_Dead::wantsToSkip() const {
    const GameMatch& match = *mOwner;
    const Player* guilty = nullptr;
    if (match.lastMatchState == MatchStateEnum::OffSide) guilty = match.offsideDatas.player;
    else if (match.lastMatchState == MatchStateEnum::FoulSliding) guilty = match.mFoulSliding.player_foul;
    else return match.teamAWannaSkip && match.teamBWannaSkip;
    if (!guilty) return false;
    const bool isPlayed = match.getClientInput(guilty->camp) != FrameInfo::absent;
    return match.wantsToSkip((isPlayed ? guilty->team : guilty->oppTeam)->camp);
}

/// Restarts for which everybody is placed anew begin behind a curtain.
void MatchState_Dead::finish() {
    std::function<void()> restart = std::exchange(mParam.callback, nullptr);
    if (mParam.transitionImmediately) return restart();
    switch (mParam.state) {
        using enum MatchStateEnum;
        case eThrowIning: return mOwner->crossTransition(std::move(restart));
        case eGoalKick: case eCornerKick: case FreeKick_InDirect: case FreeKick_Direct: case PenaltyKick:
            if (mParam.endTime <= 0) break;
            return mOwner->playTransition(std::move(restart));
        case eMidfielderKickoff:
            if (!mOwner->IsMatchPractice11v11()) break;
            return mOwner->playTransition(std::move(restart));
        default: break;
    }
    if (mOwner->kind.cutsToRestarts && mParam.endTime > 0) return mOwner->playTransition(std::move(restart));
    restart();
}

void MatchState_Dead::OnLeave() {
    GameMatch& match = *mOwner;
    match.audience->closeWindow("FightSkip");
    cameraList = {};
    match.RedCardShutPlayer();
    match.updateFlag = (match.updateFlag & ~resting) | (oldFlags & resting);
    mParam.callback = nullptr;
    match.pShouldRefereeType = RefereeType::None;
    match.enterSubstitutionIfNeed();
    match.stopTransition();
    match.audience->showTopBar(true);
}

// ---- close-ups ----

/// Nobody can skip the cut itself.
void MatchState_Dead::LockCamera(bool isFirst) {
    const bool couldSkip = std::exchange(canSkip, false);
    if (cameraList.empty()) return showOffside();
    mOwner->crossTransition([=, this] {
        canSkip = couldSkip;
        nextCamera(isFirst);
    });
}

/// It ends the pause, so nothing else may do that any more.
void MatchState_Dead::showOffside() {
    GameMatch& match = *mOwner;
    if (match.lastMatchState != MatchStateEnum::OffSide || !match.kind.replaysOffside || !mParam.callback) return;
    const OffsideData offside = match.offsideDatas;
    const auto begin = [&match, offside] {
        match.audience->changeCamera({.state = CameraStateEnum::Replay_OffSide, .player = offside.player});
        match.narrator->Focus(NarratorEvent::OffsideRelay, offside.player);
    };
    match.EnterReplay(offside.OffsideTime - 1, offside.OffsideTime + XNumber::half, 0.4_x, begin,
                      std::exchange(mParam.callback, nullptr));
}

void MatchState_Dead::nextCamera(bool isFirst) {
    if (isFirst) {
        mOwner->pShouldRefereeType = RefereeType::FoulMove;
        mOwner->audience->showTopBar(false);
    } else if (mOwner->lastMatchState == MatchStateEnum::FoulSliding && !std::exchange(isSecondCamera, true)) {
        showFoul();
    }
    if (cameraList.empty()) return;
    const LockCameraDataConfigItem& shot = cameraList.front();
    cameraList = cameraList.subspan(1);
    const Player* const player = mOwner->getLockCameraPlayer(LockPlayerType(shot.playerType));
    if (!player) return;
    timeCounter = shot.cameraTime;
    mOwner->audience->changeCamera({.state = CameraStateEnum::Feature, .player = player, .close = &shot});
}

/// The referee stands before the fouler and shows him the card. Others make room.
void MatchState_Dead::showFoul() {
    GameMatch& match = *mOwner;
    Player* const referee = match.refereeMan;
    if (!referee) return;
    const XVector2 foul = match.mFoulSliding.pPosition.xz(), way = (foul - referee->position2D()).normalized();
    const auto stand = [](Player& player, XVector2 place, XVector2 forward) {
        player.Reset();
        player.motionEntity.pMoveTargetPoint = place.x0z();
        player.TransportTo(place);
        player.setForward(forward.x0z());
    };
    stand(*referee, referee->motionEntity.pMoveTargetPoint.xz(), way);
    match.pShouldRefereeType = RefereeType::FoulShow;
    Player* const fouler = match.mFoulSliding.player_foul;
    if (fouler) stand(*fouler, foul + way, -way);
    const XVector2 aside = way.cross() * XNumber::half;
    const auto isTooNear = [](const Player& player, const Player* other) {
        return other && XVector2::Distance(player.position2D(), other->position2D()) < XNumber::half;
    };
    for (Player* player : match.playerList) {
        if (player == fouler) continue;
        if (isTooNear(*player, referee)) player->TransportTo(player->position2D() + aside);
        else if (isTooNear(*player, fouler)) player->TransportTo(player->position2D() - aside);
    }
}
