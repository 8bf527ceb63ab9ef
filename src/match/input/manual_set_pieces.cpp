// The user restarts play, or his goalkeeper holds the ball. While a kick charges its taker waits; an arrow on the grass
// shows where it will go.
#include "config/settings/passing.h"
#include "match/ball/football.h"
#include "match/decisions/pass_choice.h"
#include "match/decisions/pass_position.h"
#include "match/game_match.h"
#include "match/goals/shooting.h"
#include "match/input/manual_control.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/states/free_kick.h"
#include "match/states/penalty.h"
#include "match/team/match_team.h"
#include "match/touches/area_checker.h"
#include "math/geometry2d.h"

using enum XGoalHeadTypeEnum;
using enum CmdType;
using Bend = AimArrowOnGround::Bend;

namespace {

bool isIn(const Thumbs& now, MatchStateEnum state) { return now.match.GameStateType() == state; }
bool isFreeKick(const Thumbs& now) {
    return isIn(now, MatchStateEnum::FreeKick_Direct) || isIn(now, MatchStateEnum::FreeKick_InDirect);
}

/// The picture has turned with the arrow. Who takes the stick anew means what he sees by then.
void lookAlong(const Thumbs& now) {
    const AimArrowOnGround& arrow = now.match.pAimArrowOnGround;
    now.team.cameraForward = isFreeKick(now) ? arrow.aimDirection : Math2D::Rotate_Dir2Dir(arrow.aimRotationY, XVector2::down).x0z();
    now.team.cameraRight = XVector3::Cross(XVector3::up, now.team.cameraForward);
}

/// Who points back along the touch line, or over it, still wants his high corner to come down on the pitch.
XVector3 intoPitch(const Thumbs& now, XVector3 stick) {
    constexpr XNumber least = 0.25_x;                  // of its way leads across the pitch
    const int side = now.ball.position.z > 0 ? -1 : 1;
    if (stick == XVector3::zero || !now.command(Corner_PassHigh).isHeld || stick.z * side >= least) return stick;
    return XVector3(stick.x, 0, least * side).normalized();
}

/// The state keeps the arrow within what makes sense, and the stick points along it from then on. It turns slowly, for a fine aim.
/// But a pass goes where the stick points while its button is held, also back: thumbs leave both together.
void aim(const Thumbs& now) {
    AimArrowOnGround& arrow = now.match.pAimArrowOnGround;
    const bool isAtOnce = std::ranges::any_of(now.pool.mCommands, [](const InputCmd& command) {
        const bool isFreeShot = command.pEnergyType == EnergyType::Shoot && command.mControllMode != ControllMode::PenaltyKick;
        return command.isHeld && command.pType == InputType::Energy && !isFreeShot;
    });
    const XVector3 stick = now.input.pInputWorldDirection();
    const bool isOverLine = isIn(now, MatchStateEnum::eCornerKick) && XVector2::Dot(stick.xz(), now.team.GetForwardDir()) > 0;
    const bool isAsItIs = isAtOnce && !isOverLine && !isIn(now, MatchStateEnum::PenaltyKick);
    const XVector3 wanted = isAsItIs ? intoPitch(now, stick) : now.match.CurrentState()->fixArrowDirection(stick);
    now.input.setInputWorldDirection(arrow.setDirection(wanted, isAtOnce));
    if (stick == XVector3::zero && !isIn(now, MatchStateEnum::PenaltyKick)) lookAlong(now);
}

void lift(const Thumbs& now, XNumber degrees) { now.match.pAimArrowOnGround.upAngle = degrees; }

/// Away from the own goal, 45 degrees to either side of it, as the stick pointed while the button was held.
XVector2 GetBigFootKickDir(const Thumbs& now) {
    const XVector2 attack = now.team.GetAttackDir(), aimed = now.input.chargingInputWorld.xz();
    const XVector2 wanted = aimed == XVector2() ? attack : aimed;
    if (XVector2::Angle(wanted, attack) <= 45) return wanted;
    const XVector2 right = attack.rotate(45), left = attack.rotate(-45);
    return XVector2::Angle(wanted, right) < XVector2::Angle(wanted, left) ? right : left;
}

/// A high ball is for him who stands where it points: how long the button was held has only chosen him.
void flyToReceiver(const Thumbs& now) {
    constexpr int there = 15, each = 3, near = 8;      // degrees, percent of the charge for a metre, metres
    const Player* const receiver = now.execution.passTarget;
    AimArrowOnGround& arrow = now.match.pAimArrowOnGround;
    const XVector2 way = receiver ? receiver->position2D() - now.ball.position2D() : XVector2();
    if (!receiver || XVector2::Angle(way, arrow.aimDirection.xz()) > there) return;
    now.execution.passEnergy = XIntMath::Clamp(each * (way.magnitude() - near), 0, 100);
    now.input.setInputWorldDirection(arrow.setDirection(way.normalized().x0z(), true));
}

/// A corner or free kick by a pass: until it is ready, he waits. While he runs up the others move on, but it is still for the same man.
template <class Kind> InputCmd* pass(const Thumbs& now, CmdType type, Kind& kind, XGoalHeadTypeEnum goal, bool isHigh) {
    InputCmd& command = now.command(type);
    const Kind chosen = isHigh ? Kind::PassHigh : Kind::Pass;
    if (kind != chosen && !now.isReady(command)) {
        kind = Kind::Idle;
    } else if (kind != chosen) {
        if (isHigh) now.AutoPassHigh(command, false);
        else now.AutoPass(command);
        kind = chosen;
    } else if (now.execution.passTarget && !isHigh) {
        now.execution.passPosition = GetPositionToPassTo(now.player, *now.execution.passTarget);
    }
    if (isHigh && kind == chosen) flyToReceiver(now);
    now.request(goal);
    lift(now, isHigh ? 30 : 0);
    if (isHigh) now.match.pAimArrowOnGround.setCurve(&now.player, now.energy(command), Bend::HighPass);
    return &command;
}

}  // namespace

// ---- the goalkeeper has it in his hands ----

InputCmd* doCommonad_GK(const Thumbs& now) {
    now.request(Top_KeeperControll);
    Execution& execution = now.execution;
    const auto walk = [&] {
        execution.keeperInputType = KeeperInputType::HoldMove;
        execution.willingDirection = now.input.pInputWorldDirection();
    };
    if (now.isDue(GoalKeeper_BigFoot)) {
        InputCmd& command = now.command(GoalKeeper_BigFoot);
        if (!now.isReady(command)) return walk(), &command;
        const XVector2 aimed = now.ball.position2D() + GetBigFootKickDir(now) * (30 + 20 * now.energy(command));
        Player* const receiver = now.team.GetNearest(aimed.x0z(), &now.player);
        execution.keeperInputType = KeeperInputType::BigFoot;
        execution.passTarget = receiver;
        execution.passPosition = receiver ? PlayerReciveBallPosition(*receiver, now.player) : aimed;
        return &command;
    }
    if (now.isDue(GoalKeeper_Throw)) {
        InputCmd& command = now.command(GoalKeeper_Throw);
        if (!now.isReady(command)) return walk(), &command;
        const XNumber farthest = PassBallConfig::Singleton().disThrowBallMax;
        const PassParam aimed = getAutoSelectPassTargetParam(now.player, now.energy(command), farthest, false);
        Player* const receiver = aimed.targetPlayer
                                     ? aimed.targetPlayer
                                     : now.team.GetNearest(aimed.targetPos, &now.player, FormationPoint::Zero);
        execution.keeperInputType = KeeperInputType::ThrowBall;
        execution.passTarget = receiver;
        execution.passPosition = receiver ? PlayerReciveBallPosition(*receiver, now.player) : aimed.targetPos.xz();
        return &command;
    }
    if (now.isDue(Goalkeeper_PutDown)) {
        execution.keeperInputType = KeeperInputType::PutDown;
        return &now.command(Goalkeeper_PutDown);
    }
    execution.willingDirection = now.input.pInputWorldDirection();
    return nullptr;
}

// ---- restarts ----

/// It counts where the stick pointed while the button was held: by the time of the kick the thumb has left it, or says where to run
/// next. Who presses too early does not have to press again.
InputCmd* doCommonad_Kickoff(const Thumbs& now) {
    const bool isDue = now.isDue(KickOff);
    Player*& partner = now.execution.passTarget;
    if (!isDue && !now.command(KickOff).isPressing()) {
        if (now.player.Goal() == Top_WaitKickOff) partner = nullptr;
        return nullptr;
    }
    if ((now.player.HasInputDirection() && !isDue) || !partner) partner = now.team.GetMiddleFieldKickOffPlayer(now.player);
    if (!isDue || !partner) return nullptr;
    if (!now.match.CheckUpdateFlag(GameMatch::UpdateFlag::ManualOperate)) {
        now.command(KickOff).pDurationWait2Do = 0;
        return nullptr;
    }
    now.execution.passPosition = partner->position2D();
    now.execution.passNeedNow = true;
    now.request(Top_KickOff);
    return nullptr;
}

InputCmd* doCommonad_ThrowIn(const Thumbs& now) {
    InputCmd& command = now.command(Throwin_Throw);
    if (command.pStatus == InputStatus::Wait2Do) {
        now.request(Top_ThrowIn);
        SelectThrowInTarget(now.player, now.energy(command), true);
        now.execution.throwinType = ThrowInType::Fire;
    } else if (now.team.pThrowInTimeCountDown.getProperty() > 0) {
        now.request(Top_ThrowIn);
        now.execution.throwinType = ThrowInType::Hold;
    }
    return &command;
}

/// Nobody has pressed anything in time: a long ball to whoever offers himself.
static void kickGoalKickAlone(const Thumbs& now) {
    Execution& execution = now.execution;
    execution.passEnergy = 100;
    for (Player* man : now.team.playerList) {
        if (man == &now.player || !IsConditionIAmGoalKickSupplyPlayer(*man)) continue;
        execution.passTarget = man;
        execution.passPosition = man->positionAfter200ms.xz();
        const XNumber away = XVector2::Distance(execution.passPosition, now.ball.position2D());
        execution.passEnergy = XIntMath::Max((away - 10) * 100 / 30, 10);
        break;
    }
    now.player.motionEntity.goalKickType = GoalKickType::PassHigh;
    execution.passNeedNow = true;
    execution.biographyPointType = BiographyPointType::None;
}

InputCmd* doCommonad_GoalKick(const Thumbs& now) {
    GoalKickType& kind = now.player.motionEntity.goalKickType;
    if (!isIn(now, MatchStateEnum::eGoalKick) || kind != GoalKickType::Idle) return nullptr;
    aim(now);
    now.request(Top_GoalKick);
    if (now.isDue(Door_PassHigh)) {
        InputCmd& command = now.command(Door_PassHigh);
        const XNumber charge = now.energy(command);
        const XVector2 aimed = now.ball.position2D() + GetBigFootKickDir(now) * (18 + 32 * charge);
        Player* const receiver = now.team.GetNearest(aimed.x0z(), &now.player);
        now.execution.passPosition = receiver ? PlayerReciveBallPosition(*receiver, now.player) : aimed;
        now.execution.passNeedNow = now.isReady(command);
        now.execution.biographyPointType = BiographyPointType::None;
        now.execution.passTarget = receiver;
        now.execution.passEnergy = 100 * charge;
        if (now.execution.passNeedNow) kind = GoalKickType::PassHigh;
        lift(now, 30);
        return &command;
    }
    lift(now, 0);
    if (now.isDue(Door_Pass)) {
        InputCmd& command = now.command(Door_Pass);
        now.AutoPass(command);
        now.request(Top_GoalKick);                     // whatever became of the pass
        if (now.execution.passNeedNow) kind = GoalKickType::Pass;
        return &command;
    }
    if (now.team.pGoalKickTimeCountDown.getProperty() <= 0) kickGoalKickAlone(now);
    return nullptr;
}

InputCmd* doCommonad_CornerKick(const Thumbs& now) {
    if (!isIn(now, MatchStateEnum::eCornerKick)) return nullptr;
    aim(now);
    now.player.motionEntity.needDirection = now.input.pInputWorldDirection();
    CornerKickType& kind = now.player.motionEntity.cornerKickType;
    if (now.isDue(Corner_PassHigh)) return pass(now, Corner_PassHigh, kind, Top_CornerKick, true);
    if (now.isDue(Corner_Pass)) return pass(now, Corner_Pass, kind, Top_CornerKick, false);
    XProperty<XNumber>& left = now.team.pCornerKickTimeCountDown;
    if (left.getProperty() <= 0) return nullptr;
    if (now.isDue(Corner_KickSupplyNear)) {
        constexpr int comes = 4;                       // seconds, until he is there and gets the ball
        if (!now.team.cornerKickSupplyNearPlayerId) left.setProperty(XIntMath::Max(left.getProperty(), comes));
        now.team.CallForCornerKickSupplyNear();
        now.command(Corner_KickSupplyNear).clear();    // no kick that waits with its aim: the stick is free for the pass
    }
    kind = CornerKickType::Idle;
    now.request(Top_CornerKick);
    lift(now, 0);
    return nullptr;
}

// ---- free kicks ----

static InputCmd* passFreeKick(const Thumbs& now, CmdType high, CmdType low) {
    FreeKickType& kind = now.player.motionEntity.freeKickType;
    if (now.isDue(high)) return pass(now, high, kind, Top_FreeKick, true);
    if (now.isDue(low)) return pass(now, low, kind, Top_FreeKick, false);
    if (now.team.pFreeKickTimeCountDown.getProperty() <= 0) return nullptr;
    kind = FreeKickType::Idle;
    now.request(Top_FreeKick);
    lift(now, 0);
    return nullptr;
}

InputCmd* doCommonad_FreeKick_InDirect(const Thumbs& now) {
    if (!isFreeKick(now)) return nullptr;
    aim(now);
    return passFreeKick(now, Free_PassHigh_InDirect, Free_Pass_InDirect);
}

/// While a shot charges, the stick gives the ball spin instead of aiming it.
static void recordSpin(const Thumbs& now, XVector2 aimed) {
    Motion& motion = now.player.motionEntity;
    const XNumber angle = Math2D::Angle_Dir2Dir(aimed, now.stick()), size = XIntMath::Abs(angle);
    if (size >= 30 && size <= 150) motion.freeKickHorizontalRecord += angle > 0 ? now.deltaTime : -now.deltaTime;
    if (size <= 60) motion.freeKickVeritcalRecord += now.deltaTime;
    if (size >= 120) motion.freeKickVeritcalRecord -= now.deltaTime;
    for (XNumber* record : {&motion.freeKickHorizontalRecord, &motion.freeKickVeritcalRecord})
        *record = XIntMath::Min(*record, SyncSetting::ms333);
}

/// Who has not turned the arrow yet points at his corner as he presses.
static void pointAtCorner(const Thumbs& now) {
    constexpr XNumber together = 0.15_x;               // seconds: both thumbs at once
    constexpr int turned = 4;                          // degrees
    AimArrowOnGround& arrow = now.match.pAimArrowOnGround;
    const XVector2 ball = now.ball.position2D(), middle = now.team.oppTeam->OwnDoor->getCenter() - ball;
    if (now.command(Free_Shoot_Direct).pDurationDown > together || now.stick() == XVector2() ||
        XVector2::Angle(middle, arrow.aimDirection.xz()) > turned) return;
    arrow.setDirection(aimAtGoal(now.player, now.stick(), ball).normalized().x0z(), true);
}

InputCmd* doCommonad_FreeKick_Direct(const Thumbs& now) {
    if (!isFreeKick(now)) return nullptr;
    if (now.isDue(Defend_Switch)) {
        now.team.RequestManualSwitch(true);
        now.command(Defend_Switch).clear();
        return &now.command(Defend_Switch);
    }
    Motion& motion = now.player.motionEntity;
    InputCmd& shot = now.command(Free_Shoot_Direct);
    if (shot.pStatus == InputStatus::Up && shot.pDurationDown == 0)
        motion.freeKickHorizontalRecord = motion.freeKickVeritcalRecord = 0;
    AimArrowOnGround& arrow = now.match.pAimArrowOnGround;
    // A pass that has been asked for is played: who presses the shot before the foot is at the ball means what comes after it.
    const bool passes = std::ranges::any_of(std::array{Free_PassHigh_Direct, Free_Pass_Direct}, [&](CmdType type) {
        return now.isDue(type) && !now.command(type).isPressing();
    });
    const bool aimsShot = shot.charging() && !passes;
    if (aimsShot) pointAtCorner(now);
    const XVector2 aimed = arrow.aimDirection.xz();
    if (!aimsShot) aim(now);
    else if (now.stick() != XVector2()) recordSpin(now, aimed);
    if (passes || !now.isDue(Free_Shoot_Direct)) return passFreeKick(now, Free_PassHigh_Direct, Free_Pass_Direct);

    motion.freeKickType = FreeKickType::Idle;
    if (now.isReady(shot)) {
        now.AutoShoot(shot, aimed);
        motion.freeKickTouchTime = shot.pDurationDown;
        motion.freeKickType = FreeKickType::Shoot;
    }
    now.request(Top_FreeKick);
    lift(now, now.energy(shot) * 30);
    if (const auto* state = dynamic_cast<const MatchState_FreeKick*>(now.match.CurrentState()))
        arrow.bestEnergy = state->mShootBestForce;
    arrow.setCurve(&now.player, now.energy(shot), Bend::Shot);
    return &shot;
}

/// Who presses before the ball lies at its place and he stands behind it does not have to press again.
InputCmd* doCommonad_FreeKick_Quick(const Thumbs& now) {
    Execution& execution = now.execution;
    InputCmd& command = now.command(Free_Pass_Quick);
    const bool isPasser = now.match.getAssignedPassPlayer() == &now.player,
               isThere = !isPasser && (execution.mCurrentActionGoalType == XGoalTypeEnum::Idle2FreeQuicklyKick ||
                                       now.player.isInExpectGoal(Top_FreeKick_PassQuickly));
    if (!isThere || !now.isDue(Free_Pass_Quick)) {
        command.pDurationWait2Do = 0;
        now.request(isPasser ? Top_Pass2FreeKickArea : Top_Ready2FreeKick_PassQuickly);
        return nullptr;
    }
    now.AutoPass(command);
    if (execution.passNeedNow && !execution.passTarget) {
        execution.passTarget = now.team.GetNearest(execution.passPosition.x0z(), &now.player);
        if (execution.passTarget) execution.passPosition = GetPositionToPassTo(now.player, *execution.passTarget);
    }
    now.request(Top_FreeKick_PassQuickly);
    return &command;
}

// ---- penalties ----

InputCmd* doCommonad_PenaltyKick(const Thumbs& now) {
    const auto* const state = dynamic_cast<const MatchState_PenaltyKick*>(now.match.CurrentState());
    if (!state) return nullptr;
    aim(now);
    InputCmd& command = now.command(Penalty_Shoot);
    now.request(Top_WaitFreeKick);
    if (!state->mayAim()) now.input.clearAll();
    if (state->attackerShouldIdle()) return &command;
    Execution& execution = now.execution;
    // A swipe has said all there is to say. Its aim lies where the word has the button otherwise.
    const XNumber swiped = now.word.getPenaltyInputEnergy();
    execution.penaltyInputPoint = swiped > 0 ? now.word.getPenaltyInputPoint() : XVector2();
    if (swiped > 0) {
        const XVector2 target = state->getShootTargetPoint(execution.penaltyInputPoint).xz();
        execution.shootDir = (target - now.ball.position2D()).normalized();
        execution.shootEnergy = swiped;
        execution.shootAuto = false;
        now.request(Top_PenaltyKick);
        return &command;
    }
    execution.shootDir = now.stick();
    // Who runs up shoots. Another press still turns the aim.
    if (now.player.Goal() == Top_PenaltyKick) {
        now.request(Top_PenaltyKick);
        return &command;
    }
    const XNumber charge = now.energy(command);
    if (charge != 0) {
        now.match.pAimArrowOnGround.bestEnergy = state->mShootBestForce;
        lift(now, charge * 30);
        if (command.charging()) return &command;
        execution.shootEnergy = charge;
    } else if (!state->needAutoKick) {
        return &command;
    }
    execution.shootAuto = charge == 0;
    now.request(Top_PenaltyKick);
    return &command;
}

InputCmd* doCommonad_PenaltyDefend(const Thumbs& now) {
    now.execution.penaltyInputPoint = now.word.getPenaltyInputPoint();
    now.request(Top_PenaltyCatch);
    return nullptr;
}

// ---- lessons of the tutorial: each allows one kind of action ----

/// What a button of a lesson asks for, in the order in which they count.
static InputCmd* kickInLesson(const Thumbs& now) {
    const XVector2 aimed = now.input.chargingInputWorld.xz();
    const auto shoot = [&](XGoalHeadTypeEnum goal) {
        return [&now, aimed, goal](const InputCmd& command) {
            now.AutoShoot(command, aimed);
            return goal;
        };
    };
    const auto due = [&](CmdType type, auto&& act) -> InputCmd* {
        if (!now.isDue(type)) return nullptr;
        InputCmd& command = now.command(type);
        now.request(act(command));
        return &command;
    };
    if (auto* done = due(NewPlayer_Pass, [&](InputCmd& c) { return now.AutoPass(c), Top_Pass; })) return done;
    if (auto* done = due(NewPlayer_PassHigh, [&](InputCmd& c) { return now.AutoPassHigh(c, true), Top_PassHigh; })) return done;
    if (auto* done = due(NewPlayer_PassThrough, [&](InputCmd& c) {
            now.AutoPassThrough(c);
            return now.execution.passTarget ? Top_PassThrough : Top_Pass;
        })) return done;
    if (auto* done = due(NewPlayer_PassThroughHigh, [&](InputCmd& c) { return now.AutoPassThroughHigh(c), Top_PassThroughHigh; })) return done;
    if (auto* done = due(NewPlayer_Shoot, shoot(Top_Shoot))) return done;
    if (auto* done = due(NewPlayer_Shoot_Fantacy, shoot(Top_ShootVirtuosity))) return done;
    // Until a slide gets to the ball he does as the stick says: a pupil cannot know from how far it does.
    if (now.isDue(NewPlayer_Tackle) && !now.player.A3DChecker_SlideTackle->Check(now.player).InArea) {
        now.command(NewPlayer_Tackle).pDurationWait2Do = 0;
        return nullptr;
    }
    if (auto* done = due(NewPlayer_Tackle, [](InputCmd&) { return Top_SlideTackle; })) return done;
    if (auto* done = due(NewPlayer_ShootFlip, [&](InputCmd& c) {
            return now.shouldDoClearance() ? Top_Clearance : shoot(Top_ShootFlip)(c);
        })) return done;
    return due(NewPlayer_ShootLow, shoot(Top_ShootPush));
}

static InputCmd* defendInLesson(const Thumbs& now) {
    now.input.pDefendDown = true;
    if (now.isDue(NewPlayer_Defend) || now.isDue(NewPlayer_Defend_Notice)) {
        if (now.player.WhetherGetBall == WhetherGetBall::PositiveGetBall) {
            now.request(Top_GetBall);
            return nullptr;
        }
        SetDefenceGoal(now.player);
        return &now.command(now.isDue(NewPlayer_Defend) ? NewPlayer_Defend : NewPlayer_Defend_Notice);
    }
    SetDefenceGoal(now.player);
    return &now.command(NewPlayer_Defend);
}

InputCmd* doCommonad_NewPlayer(const Thumbs& now) {
    const bool isCorner = isIn(now, MatchStateEnum::eCornerKick);
    if (now.match.isShowingHelp()) return nullptr;
    if (!isCorner && !isIn(now, MatchStateEnum::eRunning) && !isIn(now, MatchStateEnum::FreeKick_Direct)) return nullptr;
    if (isCorner) {
        aim(now);
        now.player.motionEntity.needDirection = now.input.pInputWorldDirection();
    }
    const ControllMode mode = now.team.pControllMode.getProperty();
    now.input.pSpeedUp = now.isDue(NewPlayer_Dribble) || (mode == ControllMode::NewPlayer_Tackle && now.isDue(NewPlayer_Tackle_SpeedUp));
    if (InputCmd* const kicked = kickInLesson(now)) return kicked;

    CornerKickType& corner = now.player.motionEntity.cornerKickType;
    if (now.isDue(NewPlayer_Corner_PassHigh)) return pass(now, NewPlayer_Corner_PassHigh, corner, Top_CornerKick, true);
    for (const CmdType low : {NewPlayer_Corner_Pass, NewPlayer_Corner_Pass_Tactical})
        if (now.isDue(low)) return pass(now, low, corner, Top_CornerKick, false);
    for (const CmdType defence : {NewPlayer_Defend, NewPlayer_Defend_Notice, NewPlayer_SideDefend})
        if (now.isDue(defence)) return defendInLesson(now);

    if (mode != ControllMode::NewPlayer_CornerKick && mode != ControllMode::NewPlayer_Tactical_CornerKick) {
        // Until the pupil has begun, nobody begins for him.
        const bool isUntouched = now.ball.CheckKickType(BallKickType::Reset) && now.ball.curVelocity == XVector3::zero;
        const bool waits = isUntouched && !now.player.HasInputDirection();
        if (now.player.WhetherGetBall == WhetherGetBall::PositiveGetBall && !waits) now.request(Top_GetBall);
        else now.freeMove();
    } else if (now.team.pCornerKickTimeCountDown.getProperty() > 0) {
        if (now.isDue(NewPlayer_Corner_Supply)) now.team.CallForCornerKickSupplyNear();
        corner = CornerKickType::Idle;
        now.request(Top_CornerKick);
        lift(now, 0);
    }
    return nullptr;
}
