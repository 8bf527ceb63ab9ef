// What set pieces have in common.
#include "match/audience.h"
#include "match/game_match.h"
#include "match/replay/transitions.h"
#include "match/states/set_pieces.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

void SetPiece::take(Player* taker) {
    kickPlayer = taker;
    mOwner->authorityController = taker;
    mOwner->requestDropAuthorityControll = false;      // the ball may just have bounced off somebody in the goal
    kickTeam().SetControllPlayer(taker);
}

void SetPiece::aim(XVector3 ball, XVector3 towards) {
    MatchTeam& team = kickTeam();
    AimArrowOnGround& arrow = mOwner->pAimArrowOnGround;
    arrow.onEnable(mOwner->matchInfo->mySide == kickCamp && team.info->controllType == ControllerType::Manual, 0.1_x);
    arrow.position = ball;
    arrow.aimDirection = (towards - ball).ignoreY().normalized();
    arrow.upAngle = arrow.energy = 0;
}

/// A goalkeeper's kick goes far: then the whole map is in the way, otherwise only what lies behind it.
void SetPiece::showMap(bool shown) {
    if (myType == MatchStateEnum::eGoalKick) mOwner->audience->showMinimap(shown);
    else mOwner->audience->showMinimapBackground(shown);
}

void SetPiece::lookAlongAim() {
    MatchTeam& team = kickTeam();
    team.cameraForward = mOwner->pAimArrowOnGround.aimDirection;
    team.cameraRight = XVector3::Cross(XVector3::up, team.cameraForward);
}

void SetPiece::followAim(CameraStateEnum camera) {
    MatchTeam& team = kickTeam();
    lookAlongAim();
    mNeedResetCamera = mOwner->matchInfo->mySide == kickCamp && team.controllerType == ControllerType::Manual;
    mOwner->audience->changeCamera({.state = mNeedResetCamera ? camera : CameraStateEnum::Normal});
    if (mNeedResetCamera) showMap(false);
}

void SetPiece::updateAim(bool hasChosen) {
    if (kickPlayer) mOwner->pAimArrowOnGround.energy = kickPlayer->pInputInfo.pEnergy();
    if (hasChosen) resetCamera();
}

void SetPiece::resetCamera() {
    if (std::exchange(mNeedResetCamera, false)) {
        mOwner->audience->changeCamera({});
        showMap(true);
    }
    mOwner->pAimArrowOnGround.onDisable();
}

/// At a penalty the map would lie before the goal.
void SetPiece::showControls() {
    mOwner->audience->UICrossFade01(false);
    if (myType == MatchStateEnum::PenaltyKick) mOwner->audience->showMinimap(false);
}

void SetPiece::changeTaker(std::function<void()> change) {
    mOwner->audience->UICrossFade01(true);
    mOwner->mTransitionAnim->open(true, 0, [this, change = std::move(change)] {
        const MatchTeam& team = kickTeam();
        const auto& left = myType == MatchStateEnum::PenaltyKick   ? team.pPenaltyKickTimeCountDown
                           : myType == MatchStateEnum::eCornerKick ? team.pCornerKickTimeCountDown
                                                                   : team.pFreeKickTimeCountDown;
        const bool isNew = myType == MatchStateEnum::PenaltyKick && lastTime < 1;      // its time begins half a second late
        if (mOwner->CurrentState() == this && !isTaken() && (left.getProperty() > 0.2_x || isNew)) change();
        showControls();
    });
}

bool SetPiece::isTaken() const { return mOwner->kickOffed; }

XVector3 SetPiece::limitAim(XVector3 middle, XVector3 direction, XNumber most) {
    const XNumber angle = Math2D::Angle_Dir2Dir(middle.xz(), direction.xz());
    if (XIntMath::Abs(angle) <= most) return direction;
    return middle.rotate(angle > 0 ? most : -most).normalized();
}
