#include "match/states/breaks.h"

#include "config/tables/camera.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/narrator.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"
#include "modules/cameras.h"
#include "modules/celebration.h"

using Flag = GameMatch::UpdateFlag;

// ---- a goal ----

/// They gather where there is room to celebrate, as near to the scorer as possible.
static XVector2 drawCheerPoint(const MatchTeam& team, const Player& scorer) {
    using GroundDataConfig::RegionData;
    const RegionData* nearest = nullptr;
    XNumber least = XNumber::MaxValue;
    for (const int name : {RegionData::CelebrateArea1, RegionData::CelebrateArea2, RegionData::CelebrateArea3,
                           RegionData::CelebrateArea4}) {
        const RegionData* const area = team.GetRegion(name);
        const XNumber distance = area ? XVector2::Distance(area->Center(), scorer.position2D()) : XNumber::MaxValue;
        if (distance >= least) continue;
        least = distance;
        nearest = area;
    }
    return nearest ? nearest->RandomPoint() : scorer.position2D();
}

void MatchState_Cheers::OnEnter() {
    GameMatch& match = *mOwner;
    MatchTeam& team = otherTeam();
    isSecondCamera = false;
    timeCounter = 0;
    focusPlayer = nullptr;
    Player* const scorer =
        match.celebratePlayer ? match.celebratePlayer : team.GetFormationPlayerCurrent(FormationPoint::Nine);
    team.cheerPoint = drawCheerPoint(team, *scorer);
    match.SetUpdateFlag(Flag::ManualOperate, false);
    mSubState = SubState::Delay;
    match.narrator->Focus(NarratorEvent::Cheers, scorer);
    match.audience->UICrossFade02(true);
    const CelebrateModule& celebrations = CelebrateModule::Instance();
    celebrate_hash = celebrations.GetActionCameraListHash(scorer->propertyA ? scorer->propertyA->ID : 0);
    cameraList = CameraModule::Instance().GetLockCameraListByGroup(
        match.lastMatchState, MatchStateEnum::Cheers, MatchStateEnum::eRunning,
        celebrations.GetActionCameraList(celebrate_hash));
}

MatchBaseState::UpdateFlag MatchState_Cheers::OnLogicUpdate(XNumber deltaTime) {
    if (mSubState == SubState::Delay && lastTime >= mDelayTime) {
        mSubState = SubState::Cheer;
        LockCamera(true);
    } else if (mSubState == SubState::Cheer && lastTime >= 2) {
        mSubState = SubState::None;
    }
    if (timeCounter > 0 && (timeCounter -= deltaTime) <= 0) {
        timeCounter = 0;
        LockCamera(false);
    }
    return UpdateFlag::Continue;
}

void MatchState_Cheers::LockCamera(bool isFirst) {
    if (!isFirst && focusPlayer && !std::exchange(isSecondCamera, true)) arrangeSecondShot();
    if (cameraList.empty()) return;
    const LockCameraDataConfigItem& shot = cameraList.front();
    cameraList = cameraList.subspan(1);
    timeCounter = shot.cameraTime;
    focusPlayer = mOwner->getLockCameraPlayer(LockPlayerType(shot.playerType));
    if (focusPlayer)
        mOwner->audience->changeCamera({.state = CameraStateEnum::Feature, .player = focusPlayer, .close = &shot});
}

/// They stand together before a corner, and the linesmen are out of the picture.
void MatchState_Cheers::arrangeSecondShot() {
    const auto moveTo = [](Player* player, XVector2 place) {
        if (!player) return;
        player->Reset();
        player->TransportTo(place);
    };
    const XVector2 target = focusPlayer->motionEntity.pMoveTargetPoint.xz();
    moveTo(focusPlayer, target);
    if (mOwner->leftLinesman) moveTo(mOwner->leftLinesman, {20, mOwner->leftLinesman->position().z});
    if (mOwner->rightLinesman) moveTo(mOwner->rightLinesman, {-20, mOwner->rightLinesman->position().z});
    const XVector2 corner = mOwner->groundData->getCornerBallPos(target.x > 0 ? 1 : -1, target.y > 0 ? 1 : -1);
    if (!focusPlayer->team) return;                    // an official celebrates with nobody
    for (Player* player : focusPlayer->team->playerList) {
        if (XVector3::Distance(player->motionEntity.pMoveTargetPoint, player->position()) > 8) continue;
        player->Reset();
        player->setForward((corner - player->position2D()).x0z());
    }
}

void MatchState_Cheers::OnLeave() {
    cameraList = {};
    mDelayTime = 0;
    mOwner->SetUpdateFlag(Flag::ManualOperate, true);
    mOwner->audience->UICrossFade02(false);
    mOwner->enterSubstitutionIfNeed();
}

// ---- half-time ----

void MatchState_HalfBreak::OnEnter() {
    GameMatch& match = *mOwner;
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) team->SetAttackState(team->isAttacking);
    match.SetUpdateFlag(Flag::ManualOperate, false);
    mSubState = SubState::walk;
    match.playSound2D(17);
    match.pShouldRefereeType = RefereeType::Over;
    match.stopTransition();
    match.audience->UICrossFade02(true);
    match.audience->openWindow("FightHalfInfoWindow");
    match.UpdateRelex();
    match.UpdateRelaxData();
}

MatchBaseState::UpdateFlag MatchState_HalfBreak::OnLogicUpdate(XNumber) {
    if (mSubState == SubState::walk && lastTime >= 3) {
        mSubState = SubState::info;
        mOwner->playTransition([this] { endBreak(); });
    } else if (mSubState == SubState::info && lastTime >= 7) {
        mSubState = SubState::none;
    }
    return UpdateFlag::Continue;
}

void MatchState_HalfBreak::endBreak() {
    GameMatch& match = *mOwner;
    match.TeamA->changeSide();
    match.TeamB->changeSide();
    match.changeMidFielderKickoff(kickCamp, 100);
    match.narrator->Focus(NarratorEvent::EnterSecondHalf);
}

void MatchState_HalfBreak::OnLeave() {
    mOwner->audience->closeWindow("FightHalfInfoWindow");
    mOwner->SetUpdateFlag(Flag::ManualOperate, true);
    mOwner->pShouldRefereeType = RefereeType::None;
    mOwner->audience->UICrossFade02(false);
    mOwner->enterSubstitutionIfNeed();
}

// ---- the end ----

void MatchState_Leave::OnEnter() {
    GameMatch& match = *mOwner;
    if (!match.audience->watchesEnd()) {
        match.over = true;
        return;
    }
    waitCrossFade = true;
    match.needTakeReplay = false;
    match.playSound2D(18);
    match.pShouldRefereeType = RefereeType::Over;
    match.audience->UICrossFade02(true);
    match.GameOver();
    match.UpdateRelex();
    match.UpdateRelaxData();
    match.halfState = HalfType::Over;
    match.audience->openChat(false);
    match.openFightSkip();
    for (const char* const window : {"Fight_kickoff", "Penaltykicklist"}) match.audience->closeWindow(window);
}

MatchBaseState::UpdateFlag MatchState_Leave::OnLogicUpdate(XNumber deltaTime) {
    GameMatch& match = *mOwner;
    if (match.over) return UpdateFlag::Continue;
    if (waitCrossFade) {
        if (lastTime > deltaTime * 20) begin();
        return UpdateFlag::Continue;
    }
    if (match.wantsToSkip(match.matchInfo->mySide)) skip();
    const OpeningCameraConfigItem* const shot = CameraModule::Instance().GetLeaveCamera(cameraIndex);
    if (shot && lastTime * 1000 >= shot->end_time) showCamera(cameraIndex + 1);
    updateWindow();
    const auto isAway = [](const Player* player) { return player->position().z <= -40; };
    needStopLogic = std::ranges::all_of(match.playerList, isAway);
    return UpdateFlag::Continue;
}

void MatchState_Leave::begin() {
    waitCrossFade = uiOpen = false;
    lastTime = 0;
    currentUIIndex = 0;
    showCamera(0);
    mOwner->SetUpdateFlag(Flag::ManualOperate, false);
    mOwner->audience->showWindow("FightHeadBarWindow", false);
    mOwner->audience->showWindow("FightWindow", false);
    mOwner->audience->showMinimap(false);
    if (!CameraModule::Instance().GetLeaveUI(0)) mOwner->room->leaveBattle();  // there is nothing to tell
}

/// On to the next window, or to the present one if it has still to open.
void MatchState_Leave::skip() {
    mOwner->audience->closeWindow("FightSkip");
    for (const int index : {currentUIIndex, currentUIIndex + 1}) {
        const OpeningUIConfigItem* const window = CameraModule::Instance().GetLeaveUI(index);
        if (!window) return;
        const XNumber start = window->start_time / 1000;
        if (lastTime >= start) continue;
        lastTime = start;
        return;
    }
}

/// DRAWS its movement. That does not matter any more: nothing that follows counts.
void MatchState_Leave::showCamera(int index) {
    cameraIndex = index;
    const OpeningCameraConfigItem* const shot = CameraModule::Instance().GetLeaveCamera(index);
    const bool moves = shot && !shot->anims.empty();
    mOwner->crossTransition({});
    mOwner->audience->useStadiumCamera(shot, moves ? XRandom::Range(0, int(shot->anims.size())) : -1);
    if (!shot) return;
    const MatchTeam &a = *mOwner->TeamA, &b = *mOwner->TeamB;
    switch (shot->focusing_who) {
        case 0: return mOwner->audience->changeCamera({});
        case 1: {                                      // the best man of the winners
            const auto& men = (a.score > b.score ? a : b).playerList;
            if (men.empty()) return mOwner->audience->changeCamera({});        // a lesson without opponents
            const auto rating = [](const Player* player) { return player->propertyA->score; };
            return mOwner->audience->changeCamera(
                {.state = CameraStateEnum::FollowPlayerPlus, .player = *std::ranges::max_element(men, {}, rating)});
        }
        case 2:                                        // the goalkeeper of the losers
            return mOwner->audience->changeCamera(
                {.state = CameraStateEnum::FollowPlayerPlus,
                 .player = (a.score > b.score ? b : a).GetFormationPlayerCurrent(FormationPoint::Zero)});
        default: return;
    }
}

void MatchState_Leave::updateWindow() {
    const CameraModule& shots = CameraModule::Instance();
    const OpeningUIConfigItem* const window = shots.GetLeaveUI(currentUIIndex);
    if (!window) return;
    if (uiOpen && lastTime * 1000 > window->end_time) {
        uiOpen = false;
        if (shots.GetLeaveUI(++currentUIIndex)) mOwner->audience->closeWindow(window->res);
        else mOwner->room->leaveBattle();
    } else if (!uiOpen && lastTime * 1000 > window->start_time) {
        uiOpen = true;
        openWindow(window->res);
    }
}

void MatchState_Leave::openWindow(std::string_view name) {
    MatchAudience& audience = *mOwner->audience;
    if (name == "Fight_ending") {
        audience.openWindow(name);
        audience.openWindow("FightSkip");
        mOwner->narrator->Focus(NarratorEvent::MatchOver);
    } else if (name == "FightSettlement") {
        mOwner->narrator->Focus(NarratorEvent::MatchOver2);
        audience.openWindow(mOwner->moments.empty() ? name : "Fight_Playback");
        if (mOwner->moments.empty() && needStopLogic) mOwner->over = true;
        audience.closeWindow("FightSkip");
        audience.changeCamera({.state = CameraStateEnum::FightSettlement});
    }
}
