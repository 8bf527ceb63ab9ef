// Getting into the way of a ball that is meant for somebody else, or for the goal.
#include "animation/avatar.h"
#include "config/tables/contact.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/goals/kick_goal.h"
#include "match/narrator.h"
#include "match/team/match_team.h"
#include "match/touches/tackles.h"
#include "match/touches/touch_fit.h"
#include "math/random.h"

using enum XGoalStatusEnum;

namespace {

constexpr int blockSound = 9;

/// He stops where he is and stretches for it.
struct Interception : XBaseKickGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        if (!find()) return eAccomplished;
        mOwner->motionEntity.pMoveTargetPoint = mOwner->position();
        return eUnaccomplished;
    }
    void onExcute() override {
        const InterceptActionResult& found = result();
        excuteArea3dRes(*mOwner, found.res);
        noteStart();
        CapsuleKickParam param{found.animationHash, found.res.conf->preJudgeTimeOut};
        if (usesFoot()) param.Hook_BallOut = [this](XNumber kickTime) { OnKickCallback(kickTime); };
        param.Hook_CapsuleKick = [this] { lose(); };
        mOwner->stateMachine->enterState(PlayerStateEnum::CapsuleKick, std::move(param));
        startCommand(InputStatus::Doing);
    }
    void OnKick(XNumber) override {}

  protected:
    virtual bool find() = 0;
    virtual const InterceptActionResult& result() const { return mOwner->executionCom.interceptResult; }
    virtual bool usesFoot() const { return false; }    ///< else the ball only meets his body
    virtual void noteStart() {
        top->GetData<GoalStateData::Intercept>()->startPos = mOwner->rootAniCtrl->getNodeWorldPos(QAVBoneType::Ball_Bone);
    }
    /// The ball is nobody's now.
    void lose() const {
        mOwner->match->RequestDropBallControllAuthority();
        mOwner->match->playSound3D(blockSound, ball->position);
    }
};

/// As the reflex has found it.
struct XGoal_InterceptBall_Normal final : Interception {
    bool find() override { return result().canIntercept && mOwner->motionEntity.isChooseInterceptAction; }
    bool usesFoot() const override { return true; }
    void OnKick(XNumber kickTime) override {
        if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return;
        kickBall(*mOwner, GetMotionKickDir(*mOwner).ignoreY(), kickTime);
        lose();
        mOwner->match->narrator->Focus(NarratorEvent::Intercept, mOwner);
    }
};

/// A cross: he throws himself into it.
struct XGoal_InterceptBall_Urgency final : Interception {
    bool find() override {
        mOwner->executionCom.interceptResult = InterceptActionDataModule::Instance().getCrossResult(*mOwner);
        return result().canIntercept;
    }
    void noteStart() override {
        if (auto* const data = top->GetData<GoalStateData::Intercept>()) data->startPos = mOwner->position();
    }
};

struct XGoal_InterceptShootBall final : Interception {
    bool find() override { return result().canIntercept; }
};

/// Kicks it away, past who comes after it.
struct XGoal_InterceptOnLine final : Interception {
    InterceptActionDataModule::Active ret;
    XNumber excKickBallSpeed;                          ///< as it was started
    XVector3 excKickOutDir;
    FIELDS(XGoal_InterceptOnLine, excKickBallSpeed, excKickOutDir)

    bool find() override {
        ret = InterceptActionDataModule::Instance().getInterceptBallActiveActionDataResult(pType, *mOwner);
        return ret.ret.canIntercept;
    }
    const InterceptActionResult& result() const override { return ret.ret; }
    bool usesFoot() const override { return true; }
    void noteStart() override {
        excKickBallSpeed = ret.kickBallSpeed;
        excKickOutDir = ret.ret.res.conf->kickOutDir;
    }
    /// DRAWS the direction.
    void OnKick(XNumber kickTime) override {
        if (!CheckCanKickBallAndLookAtBallIfCouldnot(kickTime)) return;
        const XVector3 aside = mOwner->forward().ignoreY().rotate(XRandom::Range(0, 60) - 90);
        kickBall(*mOwner, (excKickOutDir + aside).normalized() * excKickBallSpeed, kickTime);
        ball->SetKickType(BallKickType::InterceptNormal);
        lose();
        mOwner->match->narrator->Focus(NarratorEvent::Intercept, mOwner);
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::InterceptBall_Normal, goalClass<XGoal_InterceptBall_Normal>},
    {XGoalTypeEnum::InterceptBall_Urgency, goalClass<XGoal_InterceptBall_Urgency>},
    {XGoalTypeEnum::InterceptOnLine, goalClass<XGoal_InterceptOnLine>},
    {XGoalTypeEnum::Run_To_InterceptOnLine,
     [](Player& host) { return calRunToInterceptOnlinePoint(host, *host.ball).value_or(host.position2D()); }},
    {XGoalTypeEnum::InterceptShootBall, goalClass<XGoal_InterceptShootBall>},
};

}  // namespace

extern const std::span<const GoalKind> interceptingGoals = kinds;
