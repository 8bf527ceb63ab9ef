#include "match/states/free_kick.h"

#include "config/settings/set_pieces.h"
#include "config/settings/shooting.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/shots.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/input/input_commands.h"
#include "match/narrator.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/rules/free_kick_plan.h"
#include "match/rules/set_pieces.h"
#include "match/team/full_mode.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

using Flag = GameMatch::UpdateFlag;
using enum XGoalHeadTypeEnum;

namespace {
struct FreeKickMode : FullMode {
    static FeetStatus expertFoot(const Player& player) { return player.expertFoot(); }
    static XNumber skill(const Player& player, PropertyType type) { return player.property->GetPropertyValue(type); }
    static Player* manAt(const MatchTeam& team, FormationLine line, FormationSide side) {
        return team.GetFormationPlayer(FormationState::FormationCurrent, line, side);
    }
    static Player* keeper(const MatchTeam& team) { return team.GetFormationPlayerCurrent(FormationPoint::Zero); }
    static Player* usualTaker(const MatchTeam& team, FoulGoalType kick) {
        if (!team.match->kind.hasUsualTakers) return nullptr;
        return team.GetFormationPlayer(FormationState::FormationOrigion,
                                       FormationPoint(team.GetDefaultKickPlayerPoint(kick)));
    }
    static Player* bestKicker(const MatchTeam& team) {
        return GetPropertyMaxPlayer(team, PropertyType::freekick, true);
    }
    static bool isOffside(MatchTeam& team, XNumber x) { return IsOffset(team, x); }
};
}  // namespace

void MatchState_FreeKick::setParam(XVector3 where) {
    mKickPoint = freeKickPoint(kickTeam(), where.xz(), *mOwner->groundData).x0z();
}

/// Who takes it, if not the one who is wished for. DRAWS.
Player* MatchState_FreeKick::planPlaces(Player* taker) {
    const MatchTeam& others = otherTeam();
    const XVector2 ball = mKickPoint.xz(), goal = others.OwnDoor->getCenter(), toGoal = (goal - ball).normalized();
    FreeKickPlan<FreeKickMode> plan{*mOwner->groundData, kickTeam(), otherTeam(), ball, taker, wallPlayers};
    if (plan.isNear()) mOwner->needDelayChangeState = true;
    plan.make();
    if (!wallPlayers.empty()) {
        const WallLine line = placeWall(ball, goal, *mOwner->groundData);
        const XVector2 middle = line.along * (0.25_x * int(wallPlayers.size()));
        mOwner->audience->markFreeKickLine(line.start - toGoal * 0.6_x + middle, toGoal.x0z());
    }
    return plan.taker;
}

XVector3 MatchState_FreeKick::goal() const { return otherTeam().OwnDoor->getLineCenterPosition(); }

void MatchState_FreeKick::OnEnter() {
    GameMatch& match = *mOwner;
    MatchTeam &kicks = kickTeam(), &others = otherTeam();
    match.setAttackers(kickCamp, true);
    match.SetUpdateFlag(Flag::ManualOperate, true);
    match.SetUpdateFlag(Flag::TeamAttackState, false);
    Player* const taker = planPlaces(kicks.GetPlayer(match.practiceKickerId()));
    match.SetPracticeKickerIdOnly(taker->ID);
    for (Player* player : match.playerList) player->ResetMatchState();

    mSubState = SubState::Wait2Kick;
    match.kickOffed = false;
    match.ball->reset(mKickPoint);
    take(taker);
    placeTeam(kicks);
    placeTaker(kickPlayer->expertFoot());
    kicks.pFreeKickTimeCountDown.setProperty(FreeKickConfig::Singleton().timeoutSecond);
    placeTeam(others);
    match.TeamA->LogicUpdate(0);
    match.TeamB->LogicUpdate(0);
    others.updateController_minDis2Ball();
    ResetRefereeAndLinesMan();
    mShootBestForce =
        std::min(XVector3::DistanceXZ(goal(), mKickPoint) / ShootConfig::Singleton().shootEnergyParamA, 1_x);
    showAim();
    match.comGround->onMsgDeploy();
    if (isDirect()) match.narrator->Focus(NarratorEvent::FreeKickDirectDeploy);
    kicks.statiticsData->RecordExBattleInfo(ExBattleInfo::EventType::Freekick, *kickPlayer);
    for (MatchTeam* team : {&kicks, &others}) team->defenderHelper = nullptr;
    match.TeamA->areaBestPlayer = match.TeamA->oldBestPlayer = nullptr;
}

void MatchState_FreeKick::placeTeam(MatchTeam& team) {
    const auto& places =
        &team == &kickTeam() ? team.runtimeFreeKickAttackPosition : team.runtimeFreeKickDefencePosition;
    for (Player* player : team.playerList)
        if (player != kickPlayer) place(*player, places[size_t(player->formationCurrent.formationPoint)]);
}

/// Behind the ball, to the side of his foot.
void MatchState_FreeKick::placeTaker(FeetStatus foot) {
    const XVector2 ball = mKickPoint.xz();
    place(*kickPlayer, runUp(ball, ball - goal().xz(), foot, 45, FreeKickConfig::Singleton().kickPlayerDisToKickPoint));
    mOwner->audience->markFreeKickCircle(ball, (goal() - mKickPoint).normalized());
}

void MatchState_FreeKick::showAim() {
    aim(mKickPoint, goal());
    followAim(CameraStateEnum::FreeKick);
    mOwner->audience->UICrossFade01(false);
}

MatchBaseState::UpdateFlag MatchState_FreeKick::OnLogicUpdate(XNumber deltaTime) {
    mOwner->TickMatchTime(deltaTime);
    if (mSubState != SubState::Wait2Kick) return UpdateFlag::Continue;
    const FreeKickType chosen = kickPlayer->executionCom.inputGoalType == Top_FreeKick
                                    ? kickPlayer->motionEntity.freeKickType
                                    : FreeKickType::Idle;
    updateAim(chosen != FreeKickType::Idle);
    if (chosen == FreeKickType::Shoot) {               // which has to get there
        const XVector2 from = CheckBallPos(*mOwner, mOwner->ball->GetBasePositionWithoutDelayTime());
        XNumber& energy = mOwner->pAimArrowOnGround.energy;
        energy = GetCorrectEnergy(*kickPlayer, from, energy) / 100;
    }
    if (mOwner->kickOffed) {
        mSubState = SubState::None;
        if (!isDirect()) mOwner->ball->SetKickType(BallKickType::FreeKick_InDirect);
        mOwner->changeRunning();
    }
    return UpdateFlag::Continue;
}

void MatchState_FreeKick::OnLeave() {
    wallPlayers.clear();
    mOwner->SetUpdateFlag(Flag::TeamAttackState, true);
    mOwner->SetUpdateFlag(Flag::OperateMode, true);
    resetCamera();
    mOwner->audience->hideFreeKickMarks();
    if (!kickPlayer) return;                           // the match ended while men were changed before the kick
    kickPlayer->team->resetCamera();
    kickPlayer->team->pFreeKickTimeCountDown.setProperty(-1);
    kickPlayer = nullptr;
}

// ---- the taker's user ----

/// The others stay where they are: they have seen nothing.
void MatchState_FreeKick::ChangeKickPlayer(int playerId) {
    changeTaker([=, this] {
        MatchTeam &team = kickTeam(), &others = otherTeam();
        const std::vector<Player*> wall = wallPlayers;
        const std::vector<XVector2> places = others.runtimeFreeKickDefencePosition;
        take(planPlaces(team.GetPlayer(playerId)));
        wallPlayers = wall;
        others.runtimeFreeKickAttackPosition = others.runtimeFreeKickDefencePosition = places;
        placeTeam(team);
        placeTaker(kickPlayer->usedFoot);
        showAim();
    });
}

XVector3 MatchState_FreeKick::fixArrowDirection(XVector3 direction) {
    if (direction == XVector3::zero || !kickPlayer) return direction;
    const PlayerInput& input = kickPlayer->pInputInfo;
    const bool isShot = input.pCurentCommand && input.pCurentCommand->pEnergyType == EnergyType::Shoot;
    if (isShot && input.pEnergy() > 0) return mOwner->pAimArrowOnGround.aimDirection;    // the stick gives it spin
    return limitAim((goal() - mKickPoint).normalized(), direction, AngleFreeKick);
}

bool MatchState_FreeKick::isTowardsGoal(XVector3 pos) const {
    return !kickPlayer || XVector3::Angle(goal() - mKickPoint, pos - mKickPoint) <= AngleFreeKick;
}
bool MatchState_FreeKick::checkPosInRightArea_pass(XVector3 pos) {
    return !kickPlayer || (XVector3::DistanceXZ(pos, mKickPoint) <= 30 && isTowardsGoal(pos));
}
bool MatchState_FreeKick::checkPosInRightArea_passHigh(XVector3 pos) {
    const XNumber distance = XVector3::DistanceXZ(pos, mKickPoint);
    return distance >= 10 && distance <= 30 && isTowardsGoal(pos);
}

// ---- quick free kicks ----

void MatchState_FreeKick_Quick::OnEnter() {
    mOwner->setAttackers(kickCamp, true);
    if (mData.passPlayer) {
        mSubState = SubState::Wait2Pass;
        mOwner->authorityController = mData.passPlayer;
        mData.passPlayer->executionCom.passPosition = mData.kickPos.xz();
    } else {
        waitForKick();
    }
    if (!mData.kickPlayer) return;
    kickTeam().SetControllPlayer(mData.kickPlayer);
    kickTeam().statiticsData->RecordExBattleInfo(ExBattleInfo::EventType::Freekick, *mData.kickPlayer);
}

void MatchState_FreeKick_Quick::waitForKick() {
    mSubState = SubState::Wait2Kick;
    mOwner->authorityController = mData.kickPlayer;
    mOwner->kickOffed = false;
}

MatchBaseState::UpdateFlag MatchState_FreeKick_Quick::OnLogicUpdate(XNumber deltaTime) {
    mOwner->TickMatchTime(deltaTime);
    if (mSubState == SubState::None) return UpdateFlag::Continue;
    if (lastTime >= 5) {
        mSubState = SubState::None;
        mOwner->playTransition([this] { change2OldMode(); });
    } else if (mSubState == SubState::Wait2Kick) {
        if (mOwner->kickOffed) mOwner->changeRunning();
    } else if (!mOwner->ball->CheckKickType(BallKickType::FreeKick2Point)) {
        mOwner->kickOffed = false;                     // any other touch is not this pass
    } else if (mOwner->kickOffed) {                    // the ball has left his foot, and does not just go along with it
        waitForKick();
    }
    return UpdateFlag::Continue;
}

void MatchState_FreeKick_Quick::change2OldMode() {
    const bool isDirect = mData.oldIsDirectFreeKick;
    mOwner->UpdateRelex();
    mOwner->changeState(isDirect ? MatchStateEnum::FreeKick_Direct : MatchStateEnum::FreeKick_InDirect, kickCamp,
                        mData.kickPos);
    mOwner->narrator->Focus(isDirect ? NarratorEvent::FreeKickDirectJudge : NarratorEvent::FreeKickInDirectJudge,
                            mData.kickPos.xz());
}
