#pragma once
// Goals whose animation plays the ball. One starts a touch that was found, and kicks when its foot is there:
//
//     void onExcute() override {
//         excuteArea3dRes(*mOwner, data->res);
//         mOwner->stateMachine->enterState(PlayerStateEnum::SimpleKick, touchParam(data->res.conf));
//     }
//     void OnKick(XNumber kickTime) override { kickBall(*mOwner, data->kickDir * data->kickSpeed, kickTime); }
#include "match/decisions/run_to_ball.h"
#include "match/goals/goal.h"
#include "match/player/motion_records.h"
#include "match/touches/touches.h"

/// Since his foot began to swing for this kick his user has pressed a button again, and means the same ball: not the receiver's.
bool asksAnew(const Player& player, XGoalTypeEnum kick);

/// The ball is at his foot or head, and if his user has asked for a shot, a pass or a clearance, he plays it now, however he moves. False: not this ball.
bool shootsNow(Player& man, XNumber kickTime, bool isHeader);
bool passesNow(Player& man, XNumber kickTime, bool isHeader);
bool clearsNow(Player& man, XNumber kickTime, bool isHeader);

struct XBaseKickGoal : XBaseActionGoal {
  protected:
    /// What is at the ball may play it, though no movement was begun for that.
    void meetBallNow();
    /// His foot is at the ball in `kickTime` seconds, within this frame.
    virtual void OnKick(XNumber kickTime) = 0;
    /// For the motion state of a touch: it calls back once, and holds the ball until somebody else kicks it.
    SimpleKickParam touchParam(const Area3DDataConfigItem* touch);
    /// What his abilities make of the touch, then the kick.
    void OnKickCallback(XNumber kickTime);
    void useAbilities();                               ///< that first half of it
    /// The command is carried out, unless his foot misses the ball: a user still wants his kick then.
    void startCommandAtBall(XNumber kickTime);
    /// Before their goal his user has asked for a shot since the touch began: he strikes the ball with what is at it now.
    bool shootsInstead(XNumber kickTime);
    /// Or for a pass: another swing would come too late, and the foot that is at the ball sends it on, whatever it was to do.
    bool passesInstead(XNumber kickTime);
    /// Or to clear a ball that he was to take down.
    bool clearsInstead(XNumber kickTime);
};

/// Runs to where he can play it.
template <RunToPointType type> struct RunToKick final : XBaseActionGoal {
    std::optional<CommonRunToPoint> judge;
    void OnInit() override { judge.emplace(*mOwner, *ball, type); }
    void onEnter() override { judge->Reset(); }
    XGoalStatusEnum onCheckGoalStatus() override {
        judge->ComputePoint();
        return XGoalStatusEnum::eAccomplished;
    }
};
