// A side's part in a logic frame.
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "match/pitch/ground_data.h"
#include "match/rules/last_men.h"

void CMatchTeam::LogicUpdate(XNumber deltaTime) {
    if (playerList.empty()) return;
    updateRealBackLine();
    calLagAndBearPressureLine<CoachMode>(*this);
    followBall();
    // These must be up to date before UpdateControllPlayer, whose search for a future man asks the
    // matrix who marks the opponents' steered player.
    if (!isAttacking) {
        defenseDeployByOffsideData->LogicUpdate();
        defenseMatrixData->LogicUpdate();
    }
    runtimeSupply->LogicUpdate();
    runtimeCross->LogicUpdate();
    UpdateControllPlayer(*this);
    // Cleared whether or not it led to a switch, and only after UpdateControllPlayer has read it.
    needManualSwitch = false;
    updateCountdown(deltaTime);
    stampPassMatch();
}

/// Formations flow with the ball, or rather with its lagging images: the defence holds its line longer than the rest.
void CMatchTeam::followBall() {
    using enum MatchStateEnum;
    const MatchStateEnum state = match.GameStateType();
    // While the two states differ, the layouts stay as they were.
    if (match.baseMatchState != state) return;
    if (state == eThrowIning) {
        auto& places = isAttacking ? throwInAttackPositionData : throwInDefensePositionData;
        return places.UpdateRuntimeSnapData(match.ballOutPosition.x, match.ballOutPosition.z);
    }
    // In any other state the open-play layouts stand still.
    if (state != Dead && state != eRunning && state != FreeKick_Quick && state != FoulSliding) return;
    const CFootBallAfterimg& seen = match.ball->ballAfterImg;
    const bool isA = camp == TeamCamp::A;
    const XVector2 base = match.ball->GetBasePosition(), attack = seen.positionAttack;
    const XVector2 defence = isA ? seen.positionDefenceA : seen.positionDefenceB;
    const XVector2 middle = isA ? seen.positionDefenceAMB : seen.positionDefenceBMB;
    attackPositionData.LogicUpdate2(attack.x, attack.y, base.x, base.y);
    defencePositionData.LogicUpdate3(defence.x, defence.y, middle.x, middle.y);
    // These two follow the ball itself, with no lag, for whoever needs the place as it would be
    // now.
    noDelayedAttackPositionData.LogicUpdate(base.x, base.y);
    noDelayedDefencePositionData.LogicUpdate(base.x, base.y);
}

void CMatchTeam::UpdateAI() { if (controllPlayer) aiTree->OnUpdate(CoachView(*controllPlayer)); }

void CMatchTeam::UpdateThrowInData() {
    throwInSupportData->LogicUpdate(*this);
    throwInObstructData->LogicUpdate(*this);
}

void CMatchTeam::updateCountdown(XNumber deltaTime) {
    // Only a countdown above zero runs. The last step can take it below: 0.01 less 0.03 leaves
    // -0.02, and there it stays.
    for (auto* countdown : {&pGoalKeeperTimeCountDown, &pThrowInTimeCountDown, &pGoalKickTimeCountDown,
                            &pCornerKickTimeCountDown, &pFreeKickTimeCountDown, &pPenaltyKickTimeCountDown})
        if (countdown->getProperty() > 0) countdown->setProperty(countdown->getProperty() - deltaTime);
}

/// When the man whose passing game the script wants has played his first pass.
void CMatchTeam::stampPassMatch() {
    const CPlayer* const passer = GetPlanPassMatchPlayer();
    if (!passer || match.GameStateType() != MatchStateEnum::eRunning) {
        // -1 stands for no pass yet. It returns whenever play stops running or the script names
        // nobody, so the next spell can be stamped afresh.
        twoTeaseOneTime = -1;
        return;
    }
    const CFootball& ball = *match.ball;
    const bool isPass = ball.CheckKickType(BallKickType::Pass) || ball.CheckKickType(BallKickType::PassThrough);
    // Because the stamp must still be -1, later passes of the same man do not move it.
    if (ball.isKickedLastTime() && isPass && ball.pLastKickPlayer() == passer && twoTeaseOneTime == -1)
        twoTeaseOneTime = match.realTimePassed;
}
