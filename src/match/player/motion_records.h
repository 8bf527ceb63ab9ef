#pragma once
// What goals hand over when they ask for a motion state. The first records are all that their states need: see
// `motion_state.h`. The others are read by states with a class of their own.
//
// `AnimationHash` names the animation, `a3d` the row of a touch, which names it too. Callbacks may be empty.
#include "match/player/kept_motion_records.h"
#include "match/player/motion_state.h"

using TimedCall = TimedActions::Call;
using KickedCount = std::function<int()>;              ///< the ball's touches for which it is still his

// ---- an animation ----

struct AnimationParam {
    static constexpr MotionRow states[] = {
        {PlayerStateEnum::InheritLastSpeed}, {PlayerStateEnum::CrouchingDown, 0.3_x},
        {PlayerStateEnum::NeverInterruptAnimation, 0.05_x, true}};
    int AnimationHash = 0;
    int animation() const { return AnimationHash; }
};

struct SimpleAnimationParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::SimpleAnimation}};
    int AnimationHash = 0;
    int animation() const { return AnimationHash; }
    XNumber feetHeight(const Player& host) const { return host.IsGk() ? 0.2_x : 0.05_x; }
};

/// For animations that lift the feet on purpose.
struct SimpleAnimationOverrideFeetHeightParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::SimpleAnimationOverrideFeetHeight}};
    int AnimationHash = 0;
    XNumber FeetHeight;
    int animation() const { return AnimationHash; }
    XNumber feetHeight(const Player&) const { return FeetHeight; }
};

// ---- an animation with calls ----

struct SimpleAnimationEventParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::SimpleAnimationEvent}};
    int AnimationHash = 0;
    XNumber time;                                      ///< seconds
    TimedCall Hook_UpTime;
    int animation() const { return AnimationHash; }
    void beside(TimedActions& does) const { does.callAt(time, Hook_UpTime); }
};

/// Two or four calls; times are shares of the animation.
struct SimpleAnimationEventsParam {
    static constexpr MotionRow states[] = {
        {PlayerStateEnum::SimpleAnimationTwoEvent}, {PlayerStateEnum::SimpleAnimationFourEvent}};
    int AnimationHash = 0;
    XNumber UpNormalizeTime1; TimedCall Hook_UpTime1;
    XNumber UpNormalizeTime2; TimedCall Hook_UpTime2;
    XNumber UpNormalizeTime3; TimedCall Hook_UpTime3;
    XNumber UpNormalizeTime4; TimedCall Hook_UpTime4;
    int animation() const { return AnimationHash; }
    void beside(TimedActions& does) const {
        does.callAtShare(UpNormalizeTime1, Hook_UpTime1);
        does.callAtShare(UpNormalizeTime2, Hook_UpTime2);
        does.callAtShare(UpNormalizeTime3, Hook_UpTime3);
        does.callAtShare(UpNormalizeTime4, Hook_UpTime4);
    }
};

struct NeverInterruptAnimation_delayCallParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::NeverInterruptAnimation_delayCall, 0.05_x, true}};
    int animHash = 0;
    XNumber delay;                                     ///< share of the animation
    int callbackAnimHash = 0;                          ///< handed to the callback
    std::function<void(int)> callback;
    int animation() const { return animHash; }
    void beside(TimedActions& does) const { does.callFromShare(delay, callback, callbackAnimHash); }
};

/// A steal with a push: the callback is asked whether it succeeds while the shoulder is at the opponent.
struct PushStealParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::PushSteal, 0.05_x, true}};
    int AnimationHash = 0;
    std::function<bool()> Hook_Callback;
    XNumber beginNormalizeTime, endNormalizeTime;
    int animation() const { return AnimationHash; }
    void beside(TimedActions& does) const {
        does.askBetweenShares(beginNormalizeTime, endNormalizeTime, Hook_Callback);
    }
};

// ---- turning ----

struct AdjustForwardParam {
    static constexpr MotionRow states[] = {
        {PlayerStateEnum::AdjustForward}, {PlayerStateEnum::ForwardAndNeverInterupt, 0.05_x, true}};
    int AnimationHash = 0;
    XVector3 TargetForward;
    int animation() const { return AnimationHash; }
    void beside(TimedActions& does) const { does.turnTo(TargetForward, 120, 10); }
};

struct AdjustForwardToBallParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::AdjustForwardToBall}};
    int AnimationHash = 0;
    XNumber Angle_Limited, Angle_PerSecond;            ///< degrees
    int animation() const { return AnimationHash; }
    void beside(TimedActions& does) const { does.turnToBall(Angle_PerSecond, Angle_Limited); }
};

// ---- with the ball in his hands, or at his foot before a set piece ----

constexpr XNumber toTheEnd = 9999;                     ///< seconds: as long as the state lasts

/// Metres. Who stands or walks with the ball never jumps, however his toes hang: he may let it go at any time.
constexpr XNumber toesHang = 0.2_x;

struct HoldingParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::HoldingStand, toesHang}, {PlayerStateEnum::HoldingJump}};
    int AnimationHash = 0;
    int animation() const { return AnimationHash; }
    void beside(TimedActions& does) const { does.holdBall(0, toTheEnd); }
};

struct HoldingMoveParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::HoldingMove, toesHang}};
    int AnimationHash = 0;
    XVector3 TargetForward;
    int animation() const { return AnimationHash; }
    void beside(TimedActions& does) const {
        does.turnTo(TargetForward, 120, 5);
        does.holdBall(0, toTheEnd);
    }
};

struct HoldingStandWithACParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::HoldingStandWithAC}};
    int AnimationHash = 0;
    XVector3 TargetForward;
    XNumber EventNormalizeTime;
    TimedCall Callback;
    int animation() const { return AnimationHash; }
    void beside(TimedActions& does) const {
        does.turnTo(TargetForward, 5400, 2);           // at once, but for a half turn
        does.holdBall(0, toTheEnd);
        does.callAtShare(EventNormalizeTime, Callback);
    }
};

struct HoldingKickOffParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::HoldingKickOff, 0.05_x, true}};
    int AnimationHash = 0;
    XNumber OutTime;                                   ///< seconds until the ball leaves
    TimedCall Hook_BallOut;
    KickedCount Callback_GetKickedCount;
    int animation() const { return AnimationHash; }
    void beside(TimedActions& does) const {
        does.callAt(OutTime, Hook_BallOut);
        does.holdBall(0, OutTime, Callback_GetKickedCount);
    }
};

struct CatchBallParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::CatchBall, 0.05_x, true}};
    int AnimationHash = 0;
    XNumber InTime, OutTime;                           ///< seconds between which the ball is in his hands
    TimedCall Hook_TouchBall;
    KickedCount Callback_GetKickedCount;
    XNumber BreakTime;                                 ///< seconds until he may do something else
    TimedCall Hook_UpTime;
    XVector3 Stretch;                                  ///< metres by which he reaches farther than the animation
    int animation() const { return AnimationHash; }
    void beside(TimedActions& does) const {
        if (Stretch != XVector3::zero) does.moveBy(Stretch, InTime);
        does.holdBall(InTime, OutTime, Callback_GetKickedCount);
        does.callAt(InTime, Hook_TouchBall);
        does.callAt(BreakTime, Hook_UpTime);
    }
};

// ---- touches: the row of the touch says when the ball is at his foot ----

struct SimpleKickParam {
    static constexpr MotionRow states[] = {
        {PlayerStateEnum::SimpleKick, 0.15_x}, {PlayerStateEnum::SimpleIKKick, 0.1_x},
        {PlayerStateEnum::StopBall, 0.1_x}};
    const Area3DDataConfigItem* a3d = nullptr;
    TimedCall Hook_BallOut;
    KickedCount Callback_GetKickedCount;
    int animation() const;
    void beside(TimedActions& does) const;
};

struct DribbleKickParam {
    static constexpr MotionRow states[] = {{PlayerStateEnum::eDribbleKick}};
    const Area3DDataConfigItem* a3d = nullptr;
    TimedCall Hook_BallOut;
    FeetStatus touchBallFoot{};
    KickedCount Callback_GetKickedCount;
    int animation() const;
    void beside(TimedActions& does) const;
};

// ==== read by states with a class of their own ====

struct FreeMoveToPointParam {
    int anim = 0;
    XNumber paramXoffset, paramZoffset;
};

/// The free-movement training: a run, a transition, a run.
struct TrainFreeMoveTransParam {
    MoveState moveState_forward{};
    XNumber time_forward, speed_forward;               ///< of the first run
    int hash = 0;                                      ///< of the transition
    XNumber paramAngle;
    MoveState moveState_back{};
    XNumber speed_back;                                ///< after the transition
    XNumber speedfix_start_min, speedfix_start_max, speedfix_stop_min, speedfix_stop_max;
    XNumber angle_forward_speed;                       ///< degrees from his facing to his way, after it
};

/// Running after the ball; asked in every frame.
struct Multi_AfterballParam {
    int animHash = 0;
    std::function<XNumber()> GetSpeed, GetDirection;
};

struct AdjustPositionAndForwardCommonParam {
    int hash = 0;
    XNumber adjustTime, adjustAngle;
};

/// Thrown in, and caught by the man at the line.
struct ThrowInCatchBallParam {
    int AnimationHash = 0;
};

struct DelayAnimationParam {
    XNumber playTime;                                  ///< match time
    int AnimationHash = 0;
};

/// Gives way to a push, and strikes back when the other one pushes.
struct NeverInterruptAnimation_delayCall_avoidPushParam : NeverInterruptAnimation_delayCallParam {
    std::function<void()> callback_execute;            ///< in every frame in which he pushes
};

/// His body may play the ball, unless the record names the moment when his foot does.
struct CapsuleKickParam {
    int AnimationHash = 0;
    XNumber kickTime;
    TimedCall Hook_BallOut;
    std::function<void()> Hook_CapsuleKick;            ///< called once, when his body has
};

struct CapsuleActionParam {
    int AnimationHash = 0;
    std::function<void()> Hook_CapsuleKick;
};

struct FakeSlideTackleActionParam {
    int AnimationHash = 0;
    std::function<void()> Hook_CapsuleKick;
    XNumber startTime, endTime;                        ///< seconds between which he follows the ball
};

/// Steps into an opponent's way and copies his moves.
struct StepBlockParam {
    int hash = 0;
    Player* opp = nullptr;
    XNumber time;                                      ///< seconds
};
