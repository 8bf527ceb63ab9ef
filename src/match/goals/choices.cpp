// Goals that choose between others.
#include "config/settings/defending.h"
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/defenders.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/input/manual_control.h"
#include "match/player/practice.h"
#include "match/team/match_team.h"

using enum XGoalStatusEnum;

namespace {

/// A defender runs to meet an opponent's pass if he can get in its way; else he does what his first child does.
struct XGoalIFTryToGetPassBall final : XBaseConditionGoal {
    bool isInTryToGetPassBall = false;                 ///< he did so a frame ago: he doesn't give up for a little
    FIELDS(XGoalIFTryToGetPassBall, isInTryToGetPassBall)

    XGoalStatusEnum onCheckGoalStatus() override {
        if (const auto point = meetingPoint()) {
            isInTryToGetPassBall = true;
            mOwner->motionEntity.pMoveTargetPoint = point->x0z();
            return eAccomplished;
        }
        isInTryToGetPassBall = false;
        if (mChilds.empty()) return eAccomplished;
        mIndex = 0;
        return mChilds[0]->onCheckGoalStatus();
    }

  private:
    std::optional<XVector2> meetingPoint() const {
        if (!ball->CheckKickType(BallKickType::Pass)) return {};
        const auto& config = DefenceConfig::Singleton().conf_tryToGetPassBall;
        Player& man = *mOwner;
        const XVector2 place = man.position2D(), classic = GetDefencePointClassic(man),
                       kicked = ball->lastKickData.lastKickPos.xz();
        const XNumber turn = XVector2::Angle(ball->GetPredictPos(SyncSetting::ms400).xz() - place, classic - place);
        const XNumber time =
            XIntMath::Interpolation(turn, config.start_x, config.end_x, config.start_y_time, config.end_y_time);
        const XVector2 meets = ball->GetPredictPos(time).xz();
        const XVector2 own = ball->GetVerticalPos(man.positionAfter200ms.xz(), false) - kicked, way = meets - kicked;
        const XNumber later = XVector2::Distance(ball->GetPredictPos(time + SyncSetting::ms100).xz(), kicked);
        if (XVector2::Dot(own, way) <= 0 || own.magnitude() <= way.magnitude()) return {};
        if (!isInTryToGetPassBall && own.magnitude() <= later) return {};

        // It has to be well before the man for whom the ball is meant.
        XVector2 end = meets;
        if (const Player* const attacker = man.match->GetAttackTeam()->mainMarkedPlayer) {
            const XVector2 his = ball->GetVerticalPos(attacker->position2D(), false) - kicked,
                           soon = ball->positionAfter200ms.xz() - kicked;
            if (XVector2::Dot(his, soon) > 0 && his.magnitude() > soon.magnitude())
                end = GetControllerFP(*man.match).controllerFP;
        }
        const XNumber reach = XVector2::Distance(kicked, end);
        if ((!isInTryToGetPassBall && reach - later < config.dis_ballcross) ||
            reach - way.magnitude() < config.dis_ballcross)
            return {};

        bool& mustBrake = man.motionEntity.isConditionInNeedStopArea4;
        if (IsConditionInNeedStopArea(man, place, classic, true, mustBrake)) return {};
        const XVector2 near = place + (meets - place).normalized() * 2;
        const bool isNew = man.match->realTimePassed - ball->lastKickParam.beKickedTime <= SyncSetting::ms200;
        if (isNew && !IsConditionInNeedStopArea(man, place, near, false, mustBrake)) return near;
        return IsConditionInNeedStopArea(man, place, meets, false, mustBrake) ? std::nullopt : std::optional(meets);
    }
};

/// The user leads him with the stick, where his settings say so.
bool followsStick(Player& host) {
    if (host.team->info->responseForDirectionMode != 1 || !host.HasInputDirection()) return false;
    host.motionEntity.pMoveTargetPoint = GetInputDir(host.inputWorldDirection(), host);
    return true;
}

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::HasInputDirection,
     [](Player& host) {
         return host.HasInputDirection() || host.pInputInfo.code_gesture > 0 ||
                stealTraining(host) || dribbleTraining(host);
     }},
    {XGoalTypeEnum::IfBallInWalkAbleArea,
     [](Player& host) { return host.team->IsInRegion(GroundDataConfig::RegionData::All, host.ball->position2D()); }},
    {XGoalTypeEnum::IfRespoinseDirection, followsStick},
    {XGoalTypeEnum::IFTryToGetPassBall, goalClass<XGoalIFTryToGetPassBall>},
};

}  // namespace

extern const std::span<const GoalKind> choosingGoals = kinds;
