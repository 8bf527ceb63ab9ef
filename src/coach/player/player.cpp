#include "coach/player/player.h"

#include "ai/behaviour_tree.h"
#include "coach/ai/view.h"
#include "coach/goals/goal.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "config/settings/presentation.h"
#include "core/log.h"
#include "football/match_info.h"
#include "football/sync_setting.h"
#include "match/pitch/goal_door.h"
#include "match/rules/defence_areas.h"
#include "match/rules/lines.h"
#include "match/rules/officials.h"
#include "modules/formations.h"

static XNumber scaleOf(const MatchPlayerInfo& info) {
    return PlayerModelConfig::Singleton().getModelScaleByHeight(int(info.config.height));
}

int64_t matchNumber(const CPlayer* player) {
    if (!player) return 0;
    return player->type == PlayerType::Player ? player->ID : 9000 + player->ID;
}

CPlayer::CPlayer(CMatchTeam& team, MatchPlayerInfo& info)
    : match(team.match), ID(info.uniqID), team(&team), camp(team.camp), oppositeCamp(team.oppositeCamp), info(&info),
      scale(scaleOf(info)) {
    offsideCross = true;
    formationCurrent = FormationModule::Instance().place(team.formationID, FormationPoint(ID % 1000));
    location4UI = match.audience.shownPosition(team.formationID, formationCurrent.formationPoint);
    upperPhysical = curPhysical = 100;
    canSpeedUp = true;
}

CPlayer::CPlayer(CGameMatch& match, PlayerType type, std::vector<int>& models)
    : match(match), ID(int(type)), type(type) {
    const int look = drawLook(models);
    PlayerPropertyConfigData card = match.audience.cardOf(look);
    if (card.ID == 0) card = match.audience.cardOf(1);
    ownInfo = makeOwned<MatchPlayerInfo>(ID, card, card);
    info = ownInfo.get();
    scale = scaleOf(*info);
}

const PlayerPropertyConfigData& CPlayer::propertyA() const { return info->config; }

XNumber CPlayer::GetPropertyValueByType(PropertyType type) const {
    return type >= PropertyType::strong && type < PropertyType::max ? propertyA().rating(type) : 0;
}

std::string CPlayer::ToString() const {
    return std::to_string(ID) + ":" + std::string(nameOf(formationCurrent.formationPoint)) + "-" +
           std::string(nameOf(camp)) + "-" + propertyA().name;
}

// ---- a frame ----

void CPlayer::RecordUpdate() {
    lastOffset = (position - lastPosition).xz();
    const XNumber most = CPlayerConfig::Singleton().moveSpeed.FastSpeed * SyncSetting::interval;
    if (lastOffset.magnitude() > most) lastOffset = lastOffset.normalized() * most;
    lastPosition = position;
    lastMoveSpeed = moveSpeed;
}

void CPlayer::UpdateAI() {
    supplyName.reset();
    if (match.othersTree) match.othersTree->OnUpdate(CoachView(*this));
}

void CPlayer::LogicUpdate() {
    if (type != PlayerType::Player) return;
    updateGoal();
    updatePhysical();
    updateDefenceActive();
    position.y = 0;
}

void CPlayer::updateGoal() {
    const bool isNew = CurrentHeadGoalType != ExpectHeadGoalType;
    if (isNew) TimeEnterHeadGoal = match.realTimePassed;   // its first question may be how long it has lasted
    const CoachGoalNode* const next = coachGoal(ExpectHeadGoalType).choose(*this);
    if (!next) {
        XLogger::LogError("错误的目标执行情况,没有一个目标可以执行！" + std::string(nameOf(ExpectHeadGoalType)));
        return;
    }
    if (isNew) {
        LastHeadGoalType = std::exchange(CurrentHeadGoalType, ExpectHeadGoalType);
        isLastFPPredictDir = false;
    }
    LastActionGoal = std::exchange(CurrentActionGoal, next);
    if (next->kind && next->kind->does.run) next->kind->does.run(*this);
}

CXGoalTypeEnum CPlayer::CurrentActionGoalType() const {
    return CurrentActionGoal ? CurrentActionGoal->goalType : CXGoalTypeEnum::Common_Sequence;
}

bool CPlayer::isInShootTopGoal() const {
    using enum CXGoalHeadTypeEnum;
    const CXGoalHeadTypeEnum goal = CurrentHeadGoalType;
    return goal == Top_Shoot || goal == Top_ShootPush || goal == Top_ShootFlip;
}

void CPlayer::Reset() {
    isConditionInNeedStopArea = isAttacking = isAttackingLast = false;
    moveSpeed = lastMoveSpeed = targetMoveSpeed = 0;
    resetGoalData();
}

// ---- moving ----

void CPlayer::TransportTo(XVector2 place) {
    MoveTo(place);
    lastPosition = position;
    lastOffset = {};
}

void CPlayer::SetTargetMovePoint(XVector2 point) {
    lastTargetMovePoint = std::exchange(targetMovePoint, point);
    targetForward = (point - position2D()).normalized();
}

void CPlayer::SetTargetMoveSpeed(coach::MoveSpeedType type) { targetMoveSpeed = CPlayerConfig::GetMoveSpeed(type); }
void CPlayer::SetMoveSpeed(coach::MoveSpeedType type) { moveSpeed = CPlayerConfig::GetMoveSpeed(type); }

XVector2 CPlayer::PredictPoint() const {
    return moveSpeed == 0 ? position2D() : position2D() + targetForward * (moveSpeed * 0.2_x);
}

static XNumber timeFor(XNumber distance, XNumber speed) {
    return distance == 0 ? 0 : speed == 0 ? XNumber::MaxValue : distance / speed;
}
XNumber CPlayer::GetTime2Point(XVector2 point) const {
    return timeFor(XVector2::Distance(position2D(), point), moveSpeed);
}
XNumber CPlayer::GetTime2Point(XVector2 point, coach::MoveSpeedType type) const {
    const XNumber speed = type == coach::MoveSpeedType::Free ? moveSpeed : CPlayerConfig::GetMoveSpeed(type);
    return timeFor(XVector2::Distance(position2D(), point), speed);
}

bool CPlayer::HasLostedPosition() const {
    const XVector2 way = targetMovePoint - PredictPoint();
    return way.magnitude() > XIntMath::Clamp(0.156_x * XVector2::Angle(way, targetForward) - 8, 6, 20);
}

// ---- his place in the side ----

GoalDoor& CPlayer::GetShootDoor() const { return *oppTeam->OwnDoor; }
GoalDoor& CPlayer::GetDefenseDoor() const { return *team->OwnDoor; }
XVector2 CPlayer::GetBasePosition() const { return team->GetBasePosition(*this); }
XVector2 CPlayer::GetAttackDir() const { return team->GetAttackDir(position2D()); }
XVector2 CPlayer::getAttackForwardDir() const { return team->GetForwardDir(); }

XVector2 CPlayer::FailPoint() const {
    const CGoalConfig& config = CGoalConfig::Singleton();
    const XVector2 fp = GetCoachFP(*this), inwards(0, fp.y > 0 ? -1 : 1);
    return fp + oppTeam->GetAttackDir() * config.manualDefenceFail_dis_FailPointX +
           inwards * config.manualDefenceFail_dis_FailPointY;
}

bool CPlayer::IsFormation(FormationLine line, FormationSide side) const {
    return (line == FormationLine::AllLine || line == formationCurrent.formationLine) &&
           (side == FormationSide::AllPosition || side == formationCurrent.formationSide);
}

bool CPlayer::IsFormationMatch(std::span<const FormationConfig> configs) const {
    return std::ranges::any_of(configs, [this](const FormationConfig& config) { return IsFormation(config); });
}

bool CPlayer::IsCenterBack() const {
    const FormationSide side = formationCurrent.formationSide;
    return formationCurrent.formationLine == FormationLine::BackLine && side != FormationSide::RightPosition &&
           side != FormationSide::LeftPosition && side != FormationSide::AllPosition;
}

bool CPlayer::IamDF() const { return isDefender(formationCurrent, team->formationID); }

bool CPlayer::IsCanStopBall() const {
    return team->GetControllPlayer() == this || team->GetNearest(match.ball->position2D()) == this;
}

CPlayer* CPlayer::GetNearestTeammate() const { return team->GetNearest(position2D(), this); }

DefenceAreaResult CPlayer::GetDefenceActiveArea() const { return team->GetPlayerDefenceActiveArea(*this); }
DefenceAreaResult CPlayer::GetDefenceTriggeringArea() const { return team->GetPlayerDefenceTriggeringArea(*this); }
DefenceAreaResult CPlayer::GetDefenceDispenseArea() const { return team->GetPlayerDefenceDispenseArea(*this); }
