#include "match/goals/avoiding.h"

#include "config/settings/running.h"
#include "config/tables/contact.h"
#include "config/tables/free_move.h"
#include "football/footballer_card.h"
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/ball_line.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/player/motion_records.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/running/running.h"
#include "match/team/match_team.h"
#include "match/touches/area_checker.h"
#include "match/touches/sidesteps.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"
#include "math/near.h"
#include "math/random.h"
#include "modules/goal_tables.h"

using enum XGoalStatusEnum;
using enum XGoalHeadTypeEnum;

static bool isAtHome(const Player& player) {
    return player.IsGk() || player.team->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, player.position2D());
}

// ---- who avoids whom? ----

bool avoid_Condition3(const Player& own, const Area3DDataConfigItem* touch) {
    const auto tackles = [&](const Player* man) {
        const Area3DDataConfigItem* const his = man ? man->getCurA3dCfg() : nullptr;
        return his && (his->anim_type == TouchType::Steal || his->anim_type == TouchType::Catch) &&
               (IsKickRealBallLine(*man) || man->ball->pLastKickPlayer() == man);
    };
    const bool isKick = touch && touch->isKick();
    const bool hasPlayed = isKick && IsKickRealBallLine(own) && own.CurMotionTime() > touch->preJudgeTimeOut;
    return tackles(own.oppTeam->GetControllPlayer()) || tackles(own.oppTeam->bestAuxiliaryDefender) || hasPlayed ||
           !own.team->superGetBall;
}

bool IsCanPush(const Player& player, const Player* target) {
    if (!target || target->motionEntity.pAvoidJumpAnimation != -1 || target->motionEntity.pAvoidPushHash != -1)
        return false;
    const XVector2 toPlayer = player.position2D() - target->position2D();
    return toPlayer.magnitude() <= 1 && !isAtHome(player) && !isAtHome(*target) &&
           XVector2::Angle(target->Forward2D, toPlayer) <= 60 &&
           XVector2::Angle(player.Forward2D, target->Forward2D) >= 135;
}

bool isPushBufferMySelf(const Player& player) {
    const XGoalHeadTypeEnum goal = player.Goal();
    const Area3DDataConfigItem* const touch = player.getCurA3dCfg();
    const Football& ball = *player.ball;
    const bool wantsToKick = InCollection(goal, HeadGoalType::StoringForce) && ball.pLastKickPlayer() != &player &&
                             !ball.CheckKickType(BallKickType::Steal) && !ball.CheckKickType(BallKickType::Capsule);
    // A user's man has somewhere to go, and a light touch of bodies does not hold him up. Nor does it those who play against him,
    // unless they are beginners: he would be away with the ball while they brace themselves.
    constexpr int beginners = 3;
    const bool playsOn = isHurriedByUser(player) && player.team->autoDiff().dynamicAtt > beginners;
    return !player.IsManualControll() && !playsOn && !isAtHome(player) && !(goal == Top_AutoSteal && touch && touch->anim_type != TouchType::Evade) &&
           !player.isInShoveEvent() && !wantsToKick &&
           !player.oppTeam->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, player.position2D());
}

bool IsPushBufferWithOpp(const Player& player, const Player& opp) {
    if (isFarther(opp.position2D(), player.position2D(), 0.8_x)) return false;
    const XGoalHeadTypeEnum his = opp.Goal();
    if (his == Top_SlideTackle || his == Top_Collision || his == Top_Avoid) return false;
    const bool isPushing = his == Top_AvoidPush;
    if (isFarther(player.positionAfter200ms.xz(), opp.positionAfter200ms.xz(), isPushing ? 1.5_x : 1.3_x)) return false;

    const XVector2 way = opp.position2D() - player.position2D(), facing = player.Forward2D, hisFacing = opp.Forward2D;
    const XNumber distance = way.magnitude(), between = XVector2::Angle(facing, hisFacing);
    const XVector2 velocity = player.motionEntity.playerRealVelocity.xz(),
                   hisVelocity = opp.motionEntity.playerRealVelocity.xz();
    const XNumber speed = velocity.magnitude(), closing = speed - XVector2::Dot(hisVelocity, velocity.normalized());
    if (speed < 0.1_x) {
        if (closing < 1.5_x) return false;
    } else if (player.Goal() == Top_GetBall && his == Top_GetBall) {
        if (between < 40) return false;
    } else if (closing < 3.5_x && XVector2::Dot(facing, hisFacing) > 0) {
        return false;
    }
    const bool isHeadOn =
        between > 150 && XVector2::Angle(facing, way) <= 30 && XVector2::Angle(hisFacing, -way) <= 150;
    if (!isHeadOn && XVector2::Dot(velocity, way) < XNumber(1, 5) &&
        XVector2::Dot(player.motionEntity.playerRealAddSpeed.xz(), way) < 0.333_x) return false;
    const int limit = 30 + (isPushing ? 30 : 0) + (distance < XNumber::half ? 15 : 0);
    if (XVector2::Angle(facing, way) > limit || IsInGround(opp)) return false;
    if (isPushing && (XVector2::Angle(hisFacing, -way) > 60 || between < 135)) return false;
    return player.Goal() != Top_AvoidPush;
}

bool findStepAside(Player& player) {
    const auto* const touches = AvoidBallDataModule::Instance().getConfig(player.Forward2D, player.pSpeedForward().xz(),
                                                                          player.motionEntity.feetStatus);
    if (!touches) return false;
    for (const Area3DDataConfigItem* const touch : *touches) {
        // Only where it really goes: the slack that kicks get is for a ball that a foot can still reach.
        const Area3DResult found =
            checkIn(*touch, getOffset(player, touch->preJudgeTime, 0, 0, BallPathType::Normal).Pos);
        if (!found.InArea) continue;
        player.motionEntity.pAvoidBallData = {touch->animHash, found};
        return true;
    }
    return false;
}

namespace {

/// Steps aside, or jumps.
struct XGoal_Avoid final : XBaseActionGoal {
    int animation = 0, cheatAngle = 0;                 ///< 0: there is nothing that he could do
    XNumber XParam, ZParam, time;
    FIELDS(XGoal_Avoid, animation, cheatAngle, XParam, ZParam, time)

    void onEnter() override { animation = 0; }
    bool onCurrentGoalNoBreak(XGoalTypeEnum goal) override {
        return goal != XGoalTypeEnum::AvoidPush && goal != XGoalTypeEnum::Collision && !isAskedKick(*mOwner, goal);
    }
    /// A user's man who reaches the ball on his way round kicks it, as he was asked.
    bool onCurrentGoalMustBreak(XGoalTypeEnum goal) override { return isAskedKick(*mOwner, goal); }
    bool onCouldExcute_AnyOne(int hash) override {
        if (IsInCurrentGoal()) return false;
        if (mOwner->isInActionGoal(XGoalTypeEnum::AvoidPush))
            return mOwner->motionEntity.pAvoidPushStep == AvoidPushStep::Step1;
        return XBaseActionGoal::onCouldExcute_AnyOne(hash);
    }
    XGoalStatusEnum onCheckGoalStatus() override {
        Player& man = *mOwner;
        const Motion& motion = man.motionEntity;
        animation = cheatAngle = 0;
        if (motion.pAvoidJumpAnimation != -1) {
            animation = motion.pAvoidJumpAnimation;
            XParam = ZParam = XNumber::half;
            time = 0;
            return eUnaccomplished;
        }
        const Player* const other = motion.pAvoidPlayer;
        if (!other) return eAccomplished;
        const XVector2 his = other->motionEntity.playerRealVelocity.xz();
        const auto* const run = other->motionEntity.moveTypeConfig;
        const bool isFast = XVector2::Distance(man.position2D(), other->position2D()) < 1.5_x &&
                            ((run && GetAddSpeedByProperty(*run, *other) >= 15) || his.magnitude() > 4.5_x);
        const AvoidReason reason{avoid_Condition3(man, man.getCurA3dCfg()), isFast, man.getShotFoot(),
                                 XVector2::Angle180(man.Forward2D, his) > 0};
        const Area2DResult step = AvoidDataModule::Instance().SetAvoidAnim(man, *other, reason);
        if (!step.InArea) return eAccomplished;
        animation = step.conf->hash;
        cheatAngle = step.cheatAngle;
        XParam = step.XParam;
        ZParam = step.ZParam;
        time = step.conf->time;
        return eUnaccomplished;
    }
    void onExcute() override {
        Player& man = *mOwner;
        const AvoidConfig& config = AvoidConfig::Singleton();
        man.MotionRevise_NoPatchTime();
        man.setParameter(Player::pFrequency, config.avoid_fre_A - config.avoid_fre_B * PropertyPercentage1::calValue(
                                                 man.property->GetPropertyValue(PropertyType::flexible), 1));
        man.setParameter(Player::pAnim_Offset_X, XParam);
        man.setParameter(Player::pAnim_Offset_Z, ZParam);
        man.MotionRevise_DelayRotate(cheatAngle, time);
        man.stateMachine->enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{animation});
    }
    void onLeave_Child() override { mOwner->setParameter(Player::pFrequency, 1); }
};

/// Steps out of the way of a team-mate's ball.
struct XGoal_AvoidBall : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override { return eUnaccomplished; }
    void onExcute() override {
        const AvoidBallData& step = mOwner->motionEntity.pAvoidBallData;
        mOwner->MotionRevise_NoPatchTime();
        mOwner->setParameter(Player::pAnim_Offset_X, step.Area3DData.XParam);
        mOwner->setParameter(Player::pAnim_Offset_Y, step.Area3DData.YParam);
        mOwner->setParameter(Player::pAnim_Offset_Z, step.Area3DData.ZParam);
        mOwner->stateMachine->enterState(PlayerStateEnum::NeverInterruptAnimation, AnimationParam{step.AnimationHash});
    }
};

/// The referee, out of the way of everybody's.
struct XGoal_RefereeAvoidBall final : XGoal_AvoidBall {
    XGoalStatusEnum onCheckGoalStatus() override {
        using enum MatchStateEnum;
        const MatchStateEnum state = mOwner->match->GameStateType();
        const bool isInPlay = state != eHalfTimeBreak && state != Leave && state != Dead;
        const bool isNear = XVector3::DistanceXZ(ball->positionAfter200ms, mOwner->position()) <= 1;
        return isInPlay && isNear && findStepAside(*mOwner) ? eUnaccomplished : eAccomplished;
    }
};

/// Runs on, but past somebody who is right before him.
std::optional<XVector2> besideHim(Player& host) {
    const Player* const other = host.motionEntity.pAvoidPlayer;
    if (!other) return {};
    const XVector2 ahead = host.motionEntity.playerRealVelocity.xz().normalized();
    const XNumber angle = Math2D::Angle_Dir2Dir(ahead, other->position2D() - host.position2D());
    const XVector2 way = XIntMath::Abs(angle) > 15 ? ahead : ahead.rotate(angle >= 0 ? -30 : 30);
    return host.position2D() + way * 3;
}

/// Holds against somebody who runs into him, then pushes. The stronger and heavier one wins.
struct XGoal_AvoidPush final : XBaseActionGoal {
    Player* other() const { return mOwner->motionEntity.pAvoidPushPlayer; }

    XGoalStatusEnum onCheckGoalStatus() override { return eUnaccomplished; }
    bool onCouldExcute_AnyOne(int hash) override {
        if (!mOwner->isInActionGoal(XGoalTypeEnum::Avoid)) return XBaseActionGoal::onCouldExcute_AnyOne(hash);
        const XVector3 foot =
            mOwner->getShotFoot() == FeetStatus::Left ? mOwner->pose.foot_left : mOwner->pose.foot_right;
        return mOwner->CurMotionTime() <= SyncSetting::ms200 && foot.y < 0.1_x;
    }
    void onExcute() override {
        Motion& motion = mOwner->motionEntity;
        mOwner->MotionRevise_NoPatchTime();
        motion.pAvoidPushSpeed = mOwner->SpeedValue;
        if (other() && other()->motionEntity.pAvoidPushStep == AvoidPushStep::Step1) return ActionPush();
        motion.pAvoidPushStep = AvoidPushStep::Step1;
        NeverInterruptAnimation_delayCall_avoidPushParam holds;
        holds.animHash = motion.pAvoidPushHash;
        holds.delay = 0.8_x;
        holds.callback = [this](int) {
            if (other() && IsCanPush(*mOwner, other()) && IsCanPush(*other(), mOwner)) ActionPush();
        };
        holds.callback_execute = [this] { ActionPush(); };
        mOwner->stateMachine->enterState(PlayerStateEnum::NeverInterruptAnimation_delayCall_avoidPush, holds);
    }
    /// DRAWS between two who are equal.
    void ActionPush() {
        if (!other() || other()->team == mOwner->team) return;
        const auto force = [](const Player& man) {
            return man.property->GetPropertyValue(PropertyType::strong) * man.info->config.weight;
        };
        const XNumber more = force(*mOwner) - force(*other());
        const bool wins = XIntMath::Abs(more) < 100 ? XRandom::Success(50) : more > 0;
        mOwner->motionEntity.pAvoidPushStep = AvoidPushStep::Step2;
        const int push =
            AvoidDataModule::Instance().GetAvoidPushHash(wins ? AvoidPushType::Success : AvoidPushType::Failure);
        mOwner->stateMachine->enterState(PlayerStateEnum::NeverInterruptAnimation, AnimationParam{push});
    }
    void onLeave_Child() override { mOwner->motionEntity.pAvoidPushStep = AvoidPushStep::None; }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::Avoid, goalClass<XGoal_Avoid>},
    {XGoalTypeEnum::AvoidBall, goalClass<XGoal_AvoidBall>},
    {XGoalTypeEnum::RefereeAvoidBall, goalClass<XGoal_RefereeAvoidBall>},
    {XGoalTypeEnum::AvoidPoint, besideHim},
    {XGoalTypeEnum::AvoidPush, goalClass<XGoal_AvoidPush>},
};

}  // namespace

extern const std::span<const GoalKind> avoidingGoals = kinds;
