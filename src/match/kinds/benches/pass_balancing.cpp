#include "match/kinds/benches/pass_balancing.h"

#include "core/format.h"
#include "core/log.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/input/manual_control.h"
#include "match/pitch/ground_component.h"
#include "match/player/practice.h"
#include "match/team/match_team.h"

using enum XGoalHeadTypeEnum;
using enum QorTrainMoveType;

void QorPassTrain::InitCompleted() {
    heard = {comGround->pHandlerOnGoal.add([](TeamCamp) { XLogger::Log("on goal!"); }),
             comGround->pHandlerOnKickOut.add([](XVector2) { XLogger::Log("KickOut!"); })};
    SetUpdateFlag(UpdateFlag::ManualOperate, true);
    SetUpdateFlag(UpdateFlag::UpdateFoulSliding, false);
    SetUpdateFlag(UpdateFlag::UpdateOffside, false);
    changeRunning();
    ResetTrainData();
}

void QorPassTrain::tryOut() {
    playerAMoveType = 慢速;
    playerAMoveAngle = 90;
    playerAMoveDistance = 4;
    playerAPassStrength = 0.3_x;
    autoMode = true;
    const RunningMatch running(*this);
    passes = received = 0;
    ResetTrainData();
}

std::string QorPassTrain::report() const { return formatText("{0} passes, {1} received\n", std::max(passes - 1, 0), received); }

void QorPassTrain::ResetTrainData() {
    Player &a = *GetPlayerA(), &b = *GetPlayerB();
    passPoint.reset();
    heldTime = 0;
    ++passes;
    SetUpdateFlag(UpdateFlag::NoUpdateOperate, autoMode);
    SetUpdateFlag(UpdateFlag::ManualOperate, !autoMode);
    putAllAside(*this);
    const XVector2 way = AngleToDir(playerAMoveAngle).normalized();
    const bool runsUp = autoMode && playerAMoveType != 静止;
    const XVector2 start = runsUp ? playerAPos - way * playerAMoveDistance : playerAPos;
    for (const auto& [man, place] : {std::pair(&a, start), std::pair(&b, playerBPos)}) {
        putTo(*man, place);
        man->ResetPhysicalPower();
    }
    ball->reset(start.x0z());
    authorityController = &a;
    steer(&a);
    steer(GetPlayer(testedOpponent));
    if (runsUp) {
        a.executionCom.inputGoalType = Top_GetBall;
        a.setForward(way.x0z());
        a.pInputInfo.setInputWorldDirection(way.x0z());
        a.pInputInfo.pSpeedUp = playerAMoveType == 全速;
        b.executionCom.inputGoalType = Top_FreeMoves;
        if (playerBMoveType != 静止)
            b.motionEntity.pMoveTargetPoint = (playerBPos + AngleToDir(playerBMoveAngle).normalized() * 100).x0z();
        b.pInputInfo.pSpeedUp = playerBMoveType == 全速;
    } else if (autoMode) {
        letPass();
    }
    XLogger::LogError("准备开始跑测");
}

void QorPassTrain::letPass() {
    AutoPass(*GetPlayerA(), playerAPassStrength, false);
    GetPlayerA()->executionCom.inputGoalType = playerAPassType == QorPassTrainPassType::直塞 ? Top_PassThrough : Top_Pass;
    GetPlayerB()->executionCom.inputGoalType = Top_GetBall;
}

/// To whom the user's thumbs would pass.
void QorPassTrain::AutoPass(Player& player, XNumber energy, bool charging) {
    Thumbs{player, comManual->poolOf(player.camp), {}, SyncSetting::interval}.AutoPass(energy, charging);
    passPoint = player.executionCom.passPosition;
    audience->markReceiver(player.executionCom.passTarget, player.camp);
}

void QorPassTrain::onLogicUpdate(XNumber deltaTime, const FrameInfo&) {
    constexpr XNumber longEnough = 1.5_x;              // he may well run on with the ball
    Player &a = *GetPlayerA(), &b = *GetPlayerB();
    const bool hasPassed = ball->lastKickIsPass() && ball->pLastKickPlayer() == &a;
    if (autoMode && hasPassed) {                       // or he would run after it
        a.executionCom.inputGoalType = Top_FreeMoves;
        a.motionEntity.pMoveTargetPoint = playerAPos.x0z();
    } else if (autoMode && playerAMoveType != 静止 && XVector2::Distance(a.position2D(), playerAPos) < 1) {
        letPass();
    }
    const bool ballRests = ball->curVelocity.magnitude() < 0.01_x;
    const auto stands = [](const Player& man) { return man.SpeedValue < 0.1_x; };
    heldTime = authorityController == &b ? heldTime + deltaTime : 0;
    const bool hasArrived = authorityController == &b && ((ballRests && stands(b)) || (autoMode && heldTime > longEnough));
    if (!hasArrived && !(ballRests && !authorityController && stands(a) && stands(b))) return;
    received += hasArrived;
    ResetTrainData();
}
