// A team's part in a logic frame. What each step is for stands in docs/logic_frame.md.
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/team/crosses.h"
#include "match/team/defence_choice.h"
#include "match/team/lines.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/team/steering.h"
#include "match/team/supports.h"

void MatchTeam::LogicUpdate(XNumber deltaTime) {
    if (playerList.empty()) return;
    UpdateRuntimeNeedGoDefenceBackLine(*this);
    updateFormations();
    if (!isAttackingPre) {
        defenseDeployByOffsideData->LogicUpdate();
        defenseMatrixData->LogicUpdate();
    }
    defenceCornerKickData->LogicUpdate();
    defenceFreeKickData->LogicUpdate(*this);
    runtimeBoostLine->LogicUpdate(*this);
    UpdateRuntimeDefenseBackLine(*this, deltaTime);
    UpdateBallIsKeepFastAttacking();
    if (!isAttackingPre) defenceControllerScoreRank->LogicUpdate();
    selectBestDefenceController->LogicUpdate(*this);
    runtimeDefensiveAreaData->LogicUpdate(*this, match->ball->position.x);
    runtimeSupply->LogicUpdate(*this);
    runtimeCross->LogicUpdate();
    runtimeDefenderBlcoker->Update(*this);
    runtimeNoControllerMatch->Update(*this);
    updateControllPlayer(*this);
    updateAuxiliaryDefender(*this);
    UpdateAttackHeat();
    UpdateAttention();
    UpdateShowState();
    UpdateKeepInput();
    updatePrepareGoalMan();
    followAttackState();
    if (!match->IsMatch(MatchTypeEnum::Practice_11v11) && !match->IsMatch(MatchTypeEnum::Practice_Newbie))
        updateCountdown(deltaTime);
    if (controllPlayer) pControllerForward.setProperty((match->ball->position2D() - controllPlayer->position2D()).normalized());
    // Has the other side just lost the ball to this one?
    const Player *const loser = match->lastAuthorty, *const kicker = match->ball->pLastKickPlayer();
    if (!isAttacking && loser && loser->team == oppTeam && match->authorityController != oppTeam->controllPlayer &&
        (oppTeam->superGetBall || (kicker && kicker->team == this)))
        ++statiticsData->defendSuccCount;
}

/// Formations flow with the ball, or rather with its lagging images: the defence holds its line longer than the rest.
void MatchTeam::updateFormations() {
    const FootBallAfterimg& seen = match->ball->ballAfterImg;
    const bool isA = camp == TeamCamp::A;
    const XVector2 attack = isA ? seen.positionAttackA : seen.positionAttackB;
    const XVector2 defence = isA ? seen.positionDefenceA : seen.positionDefenceB;
    const XVector2 middle = isA ? seen.positionDefenceAMB : seen.positionDefenceBMB;
    for (auto* standard : {&defencePositionData3, &defencePositionData4, &defencePositionData5})
        standard->LogicUpdate3(defence.x, defence.y, middle.x, middle.y);

    const MatchStateEnum state = match->GameStateType();
    if (match->baseMatchState != state) return;
    if (state == MatchStateEnum::eThrowIning) {
        auto& places = isAttacking ? throwInAttackPositionData : throwInDefensePositionData;
        return places.UpdateRuntimeSnapData(match->ballOutPosition.x, match->ballOutPosition.z);
    }
    using enum MatchStateEnum;
    if (state != Dead && state != eRunning && state != FreeKick_Quick && state != FoulSliding) return;

    const XNumber bottom = GetBottomLine(), offside = GetOffsideCursor(), gap = XIntMath::Abs(offside - bottom);
    const auto keepOnside = [&](std::vector<XVector2>& places) {
        for (XVector2& place : places)
            if (XIntMath::Abs(place.x - bottom) - gap >= -XNumber::half)
                place.x = isLeft() ? offside - XNumber::half : offside + XNumber::half;
    };
    const XVector2 base = match->ball->GetBasePositionWithoutDelayTime();
    defencePositionData.LogicUpdate3(defence.x, defence.y, middle.x, middle.y);
    runtimeAutoDefenceBackLine->LogicNeedGoBackLine(*this, defencePositionData.snapRuntime);
    runtimeAutoDefenceBackLine->LogicUpdate(*this, defencePositionData.snapRuntime);
    keepOnside(defencePositionData.snapRuntime.positionList);
    defencePositionData.LogicUpdateGK(base.x, base.y);
    attackPositionData.LogicUpdate2(attack.x, attack.y, base.x, base.y);
    runtimeAutoAttackBackLine->LogicUpdate(*this, attackPositionData.snapRuntime.positionList);
    noDelayedAttackPositionData.LogicUpdate(base.x, base.y);
    noDelayedDefencePositionData.LogicUpdate(base.x, base.y);
    runtimeAutoDefenceBackLine->LogicNeedGoBackLine(*this, noDelayedDefencePositionData.snapRuntime);
    keepOnside(noDelayedDefencePositionData.snapRuntime.positionList);
    runtimeAutoDefenceBackLine->updateRealBackLine(*this);
}

/// Its men take in one by one that the ball was won or lost, but at once when it has gone far or a goalkeeper holds it.
void MatchTeam::followAttackState() {
    const Player* const owner = match->authorityController;
    const bool keeperHolds = owner && owner->IsGk() && (owner->Goal() == XGoalHeadTypeEnum::Top_Keeper_CatchingBall ||
                                                        owner->Goal() == XGoalHeadTypeEnum::Top_KeeperControll);
    const bool isFar = XVector2::Distance(match->ball->position2D(), attackStateChangeBallPosition) >= attackStateDelayX;
    const XNumber since = match->realTimePassed - attackStateSetTime;
    for (Player* player : playerList)
        if (isFar || keeperHolds || since >= player->attackStateChangeDelay) player->setIsAttacking(isAttackingPre);
}
