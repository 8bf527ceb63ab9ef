#include "match/player/player.h"

#include "animation/avatar.h"
#include "config/settings/switches.h"
#include "config/tables/contact.h"
#include "football/footballer_card.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/goals/goal_manager.h"
#include "match/player/motion_state.h"
#include "match/player/property.h"
#include "match/shove.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/action_fit.h"
#include "modules/abilities.h"

int64_t matchNumber(const Player* player) {
    if (!player) return 0;
    return player->type == PlayerType::Player ? player->ID : 9000 + player->ID;      // a linesman's ID is 0
}

bool Player::IsGKAndInPenaltyArea() const {
    return IsGk() && team && team->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, Position2D);
}

bool Player::IsManualControll() const {
    return team && team->controllPlayer == this && team->controllerType == ControllerType::Manual;
}

bool Player::IsControllingBall() const { return match->authorityController == this; }

void Player::setIsAttacking(bool attacking) {
    if (attacking == _isAttaking) return;
    _isAttaking = attacking;
    match->onPlayerAttackPreChange(ID);
}

void Player::setTargetMoveSpeed(XNumber speed) {
    const XNumber sprint = property->manager_property.extension_Speed.sprintSpeed;
    _targetMoveSpeed = measuredRun() ? speed : std::min(speed, sprint);
}

XGoalHeadTypeEnum Player::GetBasicTopGoal() const {
    const XBaseGoal* const action = executionCom.mCurrentActionGoal;
    return action ? action->pRefHeadType : XGoalHeadTypeEnum::Top_None;
}

XVector3 Player::pSpeedForward() const {
    if (IsFreeMoveTypeGoal()) return (motionEntity.pFreeMoveTempPoint - Position3D).normalized();
    const XVector3 wanted = motionEntity.targetForward;
    return wanted == XVector3::zero ? Forward3D : XVector3{wanted.x, 0, wanted.z};
}

bool Player::isInDribbleKickGoal() const {
    return stateMachine->playerState->pStateId() == PlayerStateEnum::eDribbleKick;
}

bool Player::isInDribbleGoal() const { return isInDribbleKickGoal() || isInActionGoal(XGoalTypeEnum::DribbleFake); }

bool Player::isInShootTopGoal() const {
    using enum XGoalHeadTypeEnum;
    const XGoalHeadTypeEnum goal = Goal();
    return goal == Top_Shoot || goal == Top_ShootPush || goal == Top_ShootFlip || goal == Top_ShootVirtuosity;
}

XNumber Player::getIntputChangedAngle() const {
    const XVector3 stick = pInputInfo.inputWord, run = motionEntity.pLastUsedDirection;
    return stick == XVector3::zero || run == XVector3::zero ? 45 : XVector3::Angle(stick, run);
}

bool Player::getInputStable(XNumber threshold) const {
    const XVector3 now = pInputInfo.inputWord, before = pInputInfo.lastInputWorld;
    return now != XVector3::zero && before != XVector3::zero && XVector3::Angle(now, before) < threshold;
}

bool Player::isInShoveEvent() const { return match->comShove && match->comShove->isInEvent(this); }

// ---- place and facing: his avatar has them, too ----

void Player::setPosition(XVector3 position) {
    Position3D = position;
    Position2D = position.xz();
    if (!rootAniCtrl) return;
    rootAniCtrl->Position3D = Position3D;
    rootAniCtrl->Position2D = Position2D;
}

void Player::setYaw(XNumber yaw) {
    Yaw = yaw;
    Forward3D = XVector3::createForwardByYaw(yaw);
    Forward2D = Forward3D.xz();
    Right3D = XVector3::createRightByYaw(yaw);
    if (rootAniCtrl) rootAniCtrl->SetYaw(yaw);
}

void Player::setForward(XVector3 forward) {
    const XVector3 direction = forward.normalized();
    const XNumber angle = XIntMath::Asin10(direction.x * 10);
    setYaw(direction.z < 0 ? 180 - angle : angle);
    Forward3D = direction;                             // exactly, not by way of the angle
    Forward2D = direction.xz();
    if (rootAniCtrl) rootAniCtrl->SetForward(forward);
}

void Player::setScale(XNumber scale) {
    Scale = scale;
    if (rootAniCtrl) rootAniCtrl->Scale = scale;
}

void Player::TransportTo(XVector2 pos) {
    setPosition({pos.x, 0, pos.y});
    motionEntity.playerLastPosition = renderPosition = lastRenderPosition = Position3D;
    positionAfter166ms = positionAfter200ms = positionAfter333ms = positionAfter400ms = Position3D;
    if (rootAniCtrl) rootAniCtrl->LastData.Position3D = Position3D;
    ResetMotion();
}

void Player::ResetMotion() {
    clearGroups<PlayerRevise>();
    ClearMotion();
    if (rootAniCtrl) rootAniCtrl->cancelIkAndBlend();
}

FeetStatus Player::expertFoot() const {
    return propertyA && propertyA->expert_foot == int(FeetStatus::Left) ? FeetStatus::Left : FeetStatus::Right;
}

const Area3DDataConfigItem* Player::getCurA3dCfg() const {
    const Area3DDataConfigItem* const touch = LastArea3DRes.conf;
    return touch && touch->animHash == animation.hash ? touch : nullptr;
}

XVector2 Player::GetBallDirInEye() const {
    const FakeData& fake = motionEntity.fakeData;
    return fake.isInFake(match->realTimePassed) ? fake.velocity_fake : ball->GetVelocityFakeNor().xz();
}

void Player::Reset() {
    setIsAttacking(false);
    clearGroups<PlayerPlay, PlayerForecast, PlayerShown>();
    ResetMotion();
    MotionRevise_NoPatchTime();
    stateMachine->Reset();
    pXGoalManager->Reset();
    executionCom.OnReset();
    motionEntity.OnReset();
    delayUpdatePhysicShove.targets.clear();            // they keep their memory
    delayUpdatePhysicShove.timesUpdate.clear();
    pInputInfo.Reset();
    _targetMoveSpeed = 0;
    if (type == PlayerType::Player) formationCurrent = formationOrigionRuning;
    LogicTime = match->realTimePassed;
    if (mActionFitData) mActionFitData->time = -1;
}

// ---- special moves ----

void Player::AddShowSpmoveId(int id) {
    if (FuncSwitchConfig::Singleton().Toggle_CloseOppSpmoveIcon && team != match->GetPlayTeam()) return;
    const auto order = [](int move) {
        const auto* const row = SpmoveModule::Instance().GetConfig(move);
        return row ? row->order : -1;
    };
    if (order(id) == -1) return;
    ++team->statiticsData->fancyPassiveCount;
    if (std::count(showSpmoveIds.begin(), showSpmoveIds.end(), id)) return;
    // The lowest order comes first and drives out those that wait. Others queue behind it, at most two.
    if (showSpmoveIds.empty() || order(id) < order(showSpmoveIds[0])) showSpmoveIds.clear();
    else if (showSpmoveIds.size() > 2) showSpmoveIds.erase(showSpmoveIds.begin() + 1);
    showSpmoveIds.push_back(id);
}

void Player::UpdateShownSpmove() {
    const XNumber now = match->realTimePassed;
    if (showSpmoveId && showSpmoveUntil <= now && !showSpmoveIds.empty() && showSpmoveIds.front() == showSpmoveId)
        showSpmoveIds.erase(showSpmoveIds.begin());
    const int next = showSpmoveIds.empty() ? 0 : showSpmoveIds.front();
    if (std::exchange(showSpmoveId, next) != next) showSpmoveUntil = now + 1;
}

void Player::ShowSpmoveByLogicId(SpmoveLogicId situation) {
    const auto* const best = property->manager_spmove.GetSpmoveConfigByLogicId(situation);
    if (best) AddShowSpmoveId(best->id);
}

void Player::ExecuteSpmoveBuff(SpmoveLogicId situation, bool isShow) {
    for (const auto* const fired : property->manager_spmove.ExecuteSpmoveBuff(situation)) {
        if (situation == SpmoveLogicId::GoldDefense) showGoldDefenceList.push_back(fired->id);
        else if (isShow) AddShowSpmoveId(fired->id);
    }
}

void Player::ExecuteSpmoveBuff(std::span<const int> offered) {
    if (const auto* const fired = property->manager_spmove.ExecuteSpmoveBuff(offered)) AddShowSpmoveId(fired->id);
}

// ---- what the substitution board knows of him ----

void Player::onSubsYellowCard(ReferManCard card) {
    if (match->enableSubs) team->mainPlayers[subsIdx].yellowCard += int(card);
}

void Player::onSubsPowerChanged() {
    if (match->enableSubs) team->mainPlayers[subsIdx].power = upperPhysical;
}
