// Goals that begin a run, a stop or a stand.
#include "match/goals/free_moves.h"

#include "config/settings/constants.h"
#include "config/settings/defending.h"
#include "config/settings/running.h"
#include "config/settings/switches.h"
#include "config/tables/contact.h"
#include "core/lists.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/defenders.h"
#include "match/decisions/set_off.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/pitch/goal_door.h"
#include "match/player/motion_state.h"
#include "match/player/practice.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/report.h"
#include "match/running/free_move.h"
#include "match/running/run_changes.h"
#include "match/running/running.h"
#include "match/shove.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/touches/touch_fit.h"
#include "math/geometry3d.h"
#include "modules/goal_tables.h"

using enum XGoalStatusEnum;
using enum XGoalHeadTypeEnum;
using enum XGoalTypeEnum;

// Chooses and starts the animation with which a player without the ball at his feet brakes,
// stands, steps round his point or sets off on a run. The four goals share two stores: the goal's
// own record, reached by data(), and the Motion of the man, reached by motion(). onCheckGoalStatus
// works out the animation and its angles and leaves them in data().param; onCouldExcute_AnyOne
// decides whether that may replace what is running; onExcute then hands the param to the state
// machine. An execution therefore relies on a check that came before it. Results that later checks
// need are copied to Motion.
static const FreeMoveConfig& config() { return FreeMoveConfig::Singleton(); }
static FreeMoveSpeedType speedType(XNumber speed) { return TransMoveActionData2Module::GetFreeMoveSpeedType(speed); }

// ---- what they have in common ----

GoalStateData::FreeMove& XGoal_FreeMoveBase::data() const { return top->freemoveData; }
Motion& XGoal_FreeMoveBase::motion() const { return mOwner->motionEntity; }

// Clears the animation parameters alone; other fields of the record, such as transId and
// bufferPoint, keep what they held until a check or a full Reset() writes them.
void XGoal_FreeMoveBase::onEnter() { data().param.Reset(); }

// std::exchange gives back the old last point while it stores the new one, so the two points move
// down by one in a single step. Split into two assignments, the older point has to be written
// first, or both end up the same.
void XGoal_FreeMoveBase::onSaveInput() {
    motion().setLastUsedDirection(data().targetForward_bufferDis);
    motion().pLastLastExcutePoint = std::exchange(motion().pLastExcutePoint, motion().pFreeMoveTempPoint);
}

// Three answers are possible. Empty means that no touch is being played, and the caller goes on
// with its own rules; true lets the movement begin; false keeps the touch going. Callers must test
// for a value first, since an optional that holds false is itself true in a condition.
std::optional<bool> XGoal_FreeMoveBase::FreeMoveAfterKickBreakRule() const {
    const Player& man = *mOwner;
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    if (!touch) return {};
    // Up to and including preJudgeTimeOut nothing may cut the touch short, whatever the user or
    // the new task asks; the reasons to leave early are looked at after that moment.
    if (man.CurMotionTime() <= touch->preJudgeTimeOut) return false;
    const bool fetchesIt = man.IsManualControll() && InCollection(man.executionCom.expectGoalType, HeadGoalType::WantBall);
    if ((isAskedByUser(man) || fetchesIt) && man.hipsHeight() > 0.7_x) return true;    // the ball is gone, and he is on his feet
    const auto soon = [](const Player& of) {
        return of.position2D() + of.motionEntity.playerRealVelocity.xz() * SyncSetting::ms100;
    };
    // Players are compared by where their present velocity takes them in 100 ms, not by where they
    // are. The search makes no test of team, and of two at equal distance the first in the list is
    // kept, because of the >=.
    const XVector2 own = soon(man);
    const Player* nearest = nullptr;
    XNumber distance = XNumber::MaxValue;
    for (const Player* const other : man.match->playerList) {
        const XNumber his = XVector2::Distance(soon(*other), own);
        if (other == &man || his >= distance) continue;
        distance = his;
        nearest = other;
    }
    if (!nearest) return false;

    const Execution& execution = man.executionCom;
    const XGoalTypeEnum running = execution.mCurrentActionGoalType;
    // After a pass he may go as soon as the player nearest to him is less than 6 from the point at
    // which the kick was aimed. Here the present position of that player counts, not the one in
    // 100 ms.
    if ((running == PassKick || running == PassThrough) &&
        XVector2::Distance(nearest->position2D(), ball->lastKickParam.targetPoint2D()) < 6) return true;
    if (execution.expectGoalType == Top_SupplyPuncture) return true;
    const XVector2 between = (own + soon(*nearest)) / 2;
    // The two are about to run into each other: in 100 ms they are less than 0.8 apart, and the
    // middle between them lies within 45 degrees of his own way. From (0,0) to (0.5,0), with the
    // other at (1.1,0), the distance is 0.6 and the middle (0.8,0) lies straight ahead, so he may
    // break off.
    if (XVector2::Angle(own - man.position2D(), between - man.position2D()) < 45 && distance < 0.8_x) return true;

    // He has shot, and may cheer.
    const XGoalHeadTypeEnum head = man.Goal();
    const XNumber hips = man.hipsHeight();
    return (head == Top_Shoot || head == Top_ShootPush || head == Top_ShootFlip) &&
           execution.expectGoalType == Top_Celebrate_GetScorePlayer && man.getShotFoot() == FeetStatus::Both &&
           0.4_x <= hips && hips <= 0.8_x;
}

// Asks whether the legs are at a point of their stride from which the chosen change can follow.
// Those for whom the question does not matter get true at once: the man whom the user controls, a
// choice without a table entry (transId 0), a change that is not valid, and a man who stands.
// onCouldExcute_AnyOne of the run puts this behind nearly all of its reasons.
bool XGoal_FreeMoveBase::IsConfortable() const {
    Player& man = *mOwner;
    const TransMoveActionData& change = motion().trans_action;
    const bool isSteered = man.type == PlayerType::Player && man.team->GetControllPlayer() == &man;
    if (!FuncSwitchConfig::Singleton().Toggle_FreeMoveConfortableBreak || isSteered || data().transId == 0 ||
        !change.isValid)
        return true;
    const MoveState now = motion().moveState;
    if (now == MoveState::Idle || man.isInActionGoal(Idle)) return true;
    const XNumber phase = man.MotionIsLoop() ? man.MotionNorTime() : man.GetCommonNormalizedTime(now);
    const XNumber missing = GetNormalizedTimeByMoveState(change, now) - phase;
    constexpr XNumber window = 0.2_x;
    // The change may begin up to 0.2 of a cycle before its own phase. The second range handles the
    // step over the end of the cycle: at phase 0.95 with 0.05 wanted, missing is -0.9, which lies
    // between -1 and -0.8, so the real gap of 0.1 is accepted.
    return (0 <= missing && missing <= window) || (-1 <= missing && missing <= window - 1);
}

void XGoal_FreeMoveBase::setShutActionTime() {
    // When the chosen animation is the one that plays already, the protected span is left as it
    // is. Without this a goal that is executed again with the same animation would push the end of
    // the span further on.
    if (data().param.animHash == mOwner->animation.hash) return;
    motion().pFreeMoveLastShutActionTime = mOwner->match->realTimePassed;
    motion().pFreeMoveNextShutActionTime = mOwner->match->realTimePassed + data().moveTypeConfig->protect_time;
}

// Records what the movement is meant to do to his speed, for missesSpeed() to judge later. The aim
// can differ from the speed type of his target speed, as the run passes the speed type at the end
// of its change. If his exact speed equals the target while the types differ, the former
// expectation stays.
void XGoal_FreeMoveBase::noteExpectedSpeed(FreeMoveSpeedType aim) {
    motion().targetSpeedTypeAction = aim;
    const XNumber now = mOwner->roundData.speed, target = mOwner->pTargetMoveSpeed();
    if (speedType(now) == aim) motion().expectSpeedType = FreeMoveSpeedExpect::Stay;
    else if (target > now) motion().expectSpeedType = FreeMoveSpeedExpect::Up;
    else if (target < now) motion().expectSpeedType = FreeMoveSpeedExpect::Down;
}

// ---- turns ----

bool turnsAstray(const Player& man) {
    constexpr int off = 12;                            // degrees
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    if (!isSteeredInPlay(man) || !man.HasInputDirection() || man.isInActionGoal(XGoalTypeEnum::DribbleGesture) || !touch || !touch->isDribble() ||
        man.motionEntity.kickBallCount == man.ball->kickedCount) return false;
    // The turn to the stick and the direction of the dribble animation must have opposite signs.
    // With the stick at +30 degrees and a direction of -1 the product is -30, and he goes astray;
    // with the stick at +10 he is within the 12 degrees allowed, and the sign does not matter.
    const XNumber turn = Math2D::Angle_Dir2Dir(man.Forward2D, man.inputWorldDirection().xz());
    return XIntMath::Abs(turn) > off && turn * man.parameter(Player::pAnim_DribbleDirection) < 0;
}

// A dribble may be left for one of two reasons: the user steers to the other side, which needs no
// further test, or the touch has been played past preJudgeTimeOut and the ball will be within 20
// degrees of his facing in 200 ms.
bool CheckCanBreakDribble(const Player& owner) {
    if (turnsAstray(owner)) return true;
    const Area3DDataConfigItem* const touch = owner.getCurA3dCfg();
    return touch && owner.stateMachine->playerState->pStateId() == PlayerStateEnum::eDribbleKick &&
           owner.couldBreakAfterDribbleKickOut && owner.CurMotionTime() > touch->preJudgeTimeOut &&
           XVector2::Angle(owner.ball->positionAfter200ms.xz() - owner.position2D(), owner.Forward2D) < 20;
}

/// Degrees from a facing to the ball: to where it will be when it lies at somebody's feet, else to its way.
static XNumber angleToBall(const Player& owner, XVector2 forward) {
    Football& ball = *owner.ball;
    const XVector2 point = isAtFeet(ball) ? ball.positionAfter200ms.xz() : ball.GetVerticalPos(owner.position2D(), true);
    return Math2D::Angle_Dir2Dir(forward, point - owner.position2D());
}

// Near a half turn both ways round are about equally long, so the side on which the ball lies
// decides. A turn of 170 with the ball at -40 becomes -179, and one of -170 with the ball at +40
// becomes 179. Below 150 degrees, or with the ball on the side of the turn, the angle comes back
// unchanged.
XNumber GetCorrectAngle(const Player& owner, XVector2 forward, XNumber paramAngle) {
    if (XIntMath::Abs(paramAngle) < 150) return paramAngle;
    const XNumber ball = angleToBall(owner, forward);
    if (paramAngle > 0 && ball <= 0) return -179;
    return paramAngle < 0 && ball >= 0 ? 179 : paramAngle;
}

// Tells whether he should hurry beyond his plain target speed; endSpeedType() raises the speed by
// a step on it. The tests run from the broad ones, which hold at whatever speed he has, to those
// for a man who is still slower than FreeMoveSpeedType_Mid. useDefence switches off the back line
// test alone.
bool IsUrgencyAction(Player& owner, bool useDefence) {
    if (owner.type != PlayerType::Player) return false;
    const MatchTeam& team = *owner.team;
    if (useDefence && owner.formationCurrent.formationLine == FormationLine::BackLine &&
        team.defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&owner) &&
        (team.bearPressure <= BearPressure::High ||
         (team.bearPressure == BearPressure::Normal && ConditionOppPlayerThreatCalc(owner))))
        return true;

    const XGoalHeadTypeEnum goal = owner.Goal();
    constexpr int box = GroundDataConfig::RegionData::PenaltyAreaBig;
    const XVector2 place = owner.position2D();
    // The penalty area of either team counts, so this covers defending as well as attacking tasks
    // as long as they stand in the list of the configuration.
    if ((team.IsInRegion(box, place) || owner.oppTeam->IsInRegion(box, place)) &&
        contains(DefenceConfig::Singleton().superStopWhiteListOtherGoalType, goal)) return true;
    if (owner.SpeedValue >= config().FreeMoveSpeedType_Mid) return false;
    if (goal == Top_SupplySafe || goal == Top_WaitForPositionAttack) return true;

    const XVector2 ball = owner.ball->GetBasePositionPre(), soon = owner.positionAfter200ms.xz();
    if (XVector2::Distance(soon, ball) > 15) return false;
    // The goal that he attacks: it belongs to the other team, and depth() measures from its line
    // along x, with no regard to how far to the side somebody is.
    const XNumber goalLine = owner.oppTeam->OwnDoor->getCenter().x;
    const auto depth = [&](XNumber x) { return XIntMath::Abs(goalLine - x); };
    static constexpr XGoalHeadTypeEnum supports[] = {Top_SupplyCloseFront, Top_SupplyCloseBack,  Top_SupplyLeaveBehind,
                                                     Top_SupplyTrunk,      Top_DefenseFightBack, Top_PositionAttack};
    // He may be at most 5 nearer to that goal than the ball. With the ball 30 from the line and
    // him 26 from it the difference is 4, and he may still hurry; at 24 it is 6, and he may not. A
    // man behind the ball gives a negative difference and passes.
    return depth(ball.x) - depth(soon.x) <= 5 && contains(supports, goal) &&
           IsEffectivelyDefended(*owner.match, owner.oppTeam->GetFormationPlayerCurrent(FormationPoint::Zero),
                                 AreaEffectively::Has);
}

// Packs the five values into the decimal digits of one number: states 1 and 2, speeds 3 and 1 and
// angle index 4 give 12314. Numbers stay distinct as long as the last four values are each below
// 10.
int GetActionId(MoveState start, MoveState end, FreeMoveSpeedType startSpeed, FreeMoveSpeedType endSpeed, int angle) {
    return int(start) * 10000 + int(end) * 1000 + int(startSpeed) * 100 + int(endSpeed) * 10 +
           TransMoveActionData2Module::GetAngleIndex(angle);
}

namespace {

// ---- he brakes hard ----

struct XGoal_FreeMoveStop final : XGoal_FreeMoveBase {
    // eAccomplished means here that there is no hard stop to make, for want of a reason or of an
    // animation. The record is filled just before eUnaccomplished is returned, so onExcute must
    // not run on the strength of another answer.
    XGoalStatusEnum onCheckGoalStatus() override {
        Player& man = *mOwner;
        Motion& m = motion();
        GoalStateData::FreeMove& d = data();
        const FreeMovesDataConfigItem& row = *d.moveTypeConfig;
        if (man.isInDribbleGoal() || row.isUrgencySlowDown == 0 || m.moveStateTransAction == MoveState::Idle || runUnder(man))
            return eAccomplished;

        const XNumber speed = man.roundData.speed, drop = speed - man.pTargetMoveSpeed();
        const XVector2 place = man.position2D(), point = m.pFreeMoveTempPoint.xz(), way = point - place;
        const bool isUrgent = row.isUrgencySlowDown == 1 ||
                              (row.isUrgencySlowDown == 2 &&
                               IsConditionInNeedStopArea(man, place, point, false, m.isConditionInNeedStopArea));
        // The wider his run points away from the way to his point, the more reason to brake. Above
        // 90 degrees slowDownBigAngle is the speed he must have, from 45 to 90
        // urgencySlowDownSpeed, each no lower than the idle speed; below 45 the angle gives no
        // reason.
        const XNumber turn = XVector2::Angle(m.playerRealVelocity.xz(), way), idle = config().FreeMoveIdleSpeed;
        const bool isWide = turn > 90 ? speed >= std::max(idle, row.slowDownBigAngle)
                                      : turn >= 45 && speed >= std::max(idle, d.urgencySlowDownSpeed);
        FreeMoveSpeedType type = speedType(speed);
        // The loss of speed that is worth a stop depends on how fast he is now. It is tested for
        // stops without a big angle; a stop for a big angle goes ahead even when his target speed
        // is no lower than his speed.
        const XNumber enough = type <= FreeMoveSpeedType::Mid      ? config().FreeMoveSpeedType_SlowStop
                               : type == FreeMoveSpeedType::Normal ? config().FreeMoveSpeedType_MidStop
                                                                   : config().FreeMoveSpeedType_NormalStop;
        const bool isBigAngle = isUrgent && isWide;
        if (!isBigAngle && drop < enough) return eAccomplished;

        XNumber angle = Math2D::Angle_Dir2Dir(man.Forward2D, way);
        const XNumber face = man.roundData.angleForward;
        // Comes after the threshold was chosen, so it changes which stop animation is looked up,
        // not whether he stops. The step down ends at Slow.
        if (m.useSuperStop) type = FreeMoveSpeedType(std::max(int(type) - 1, int(FreeMoveSpeedType::Slow)));
        // Two angles of opposite sign can still point almost the same way across the half turn. A
        // face of 170 and a way of -165 leave 360 - 170 - 165 = 25 degrees between them, so at
        // High speed the way is replaced by 170 and both turns go round the same side.
        const bool isOtherSide = (face < 0) != (angle < 0) && 360 - XIntMath::Abs(face) - XIntMath::Abs(angle) < 30;
        if (type == FreeMoveSpeedType::High && isOtherSide) angle = face;      // he turns the short way
        const StopAction stop = GetStopAction(man, m.moveState, m.moveStateNeed, type,
                                              GetCorrectAngle(man, man.Forward2D, angle), face, isBigAngle);
        if (stop.hash == 0) return eAccomplished;

        // Written after the test for an empty hash, so that a stop for which there is no animation
        // leaves the needed state of Motion alone. A plain stop from High speed ends in the state
        // that fits the angle of his facing; the others keep the state he is in.
        m.moveStateNeed = !isBigAngle && type == FreeMoveSpeedType::High ? GetMoveStateByAngle(face) : m.moveState;
        d.breakTime = stop.breakTime;
        d.stopAsIdleTime = stop.stopAsIdleTime;
        d.stopAsIdleTime_super = stop.stopAsIdleTime_super;
        d.isTurn = stop.isTurn;
        d.isStopBigAngle = isBigAngle;
        d.param.animHash = stop.hash;
        d.param.paramAngle = stop.angle;
        d.param.forwardRotate = stop.forwardRotate;
        return eUnaccomplished;
    }

    // An order of the user during play ends the stop for whatever other goal comes next; the stop
    // does not give way to itself by this path.
    bool onCurrentGoalMustBreak(XGoalTypeEnum next) override { return next != pType && isAskedInPlay(*mOwner); }

    bool onCouldExcute_AnyOne(int) override {
        if (const auto answer = FreeMoveAfterKickBreakRule()) return *answer;
        const XGoalTypeEnum running = mOwner->executionCom.mCurrentActionGoalType;
        if (running == FreeMoveStop || running == JumpProtectBall) return false;
        const bool runs = running == FreeMoveTransMoves || motion().moveStateAction == MoveState::Idle;
        // A stop for a big angle is held back while a change of run is played, or no movement
        // state is active, if angleBreak is 30 or less: at 20 it is refused, at 40 it may begin. A
        // stop without a big angle passes here.
        return !(runs && data().angleBreak <= 30 && data().isStopBigAngle);
    }

    // Copies to Motion what is needed while the stop plays: the idle and step goals wait for the
    // time that getStopAsIdleTime() gives, and endsOther() reads isStopBigAngle. The record in
    // data() cannot serve for that, as the idle goal resets it as a whole.
    void onExcute() override {
        Motion& m = motion();
        FreeMoveParam& param = data().param;
        noteExpectedSpeed(speedType(mOwner->pTargetMoveSpeed()));
        param.moveState = m.moveState;
        param.needMoveState = m.moveStateNeed;
        m.dirStartForward = mOwner->Forward2D;
        m.dirStartTarget = data().targetForward_bufferDis.xz();
        m.lastForwardRotate = param.forwardRotate;
        // The angle from his velocity to his way is counted round the full circle in the direction
        // in which the body turns, so it can be more than 180. forwardRotate must therefore come
        // from the same check as the animation.
        m.angleVelocityRotate = Math2D::Angle_Dir2Dir360(m.playerRealVelocity.xz(), m.dirStartTarget,
                                                         param.forwardRotate == ForwardRotate::ClockWise);
        m.lastNeedMoveState = param.needMoveState;
        m.breakTime = data().breakTime;
        m.isStopBigAngle = data().isStopBigAngle;
        setShutActionTime();
        param.needTurnStop = data().isTurn && data().moveTypeConfig->stop_shift_enable == 1;
        mOwner->stateMachine->enterState(PlayerStateEnum::eFreeMoveStop, param);
        m.stopAsIdleTime = data().stopAsIdleTime;
        m.stopAsIdleTime_super = data().stopAsIdleTime_super;
    }
};

// ---- he is there ----

struct XGoal_FreeMoveIdle final : XGoal_FreeMoveBase {
    // Skips the version of the shared base, so that standing does not overwrite the last used
    // direction or move the last two points on.
    void onSaveInput() override { XBaseActionGoal::onSaveInput(); }

    XGoalStatusEnum onCheckGoalStatus() override {
        const Player& man = *mOwner;
        const FreeMovesDataConfigItem& row = *data().moveTypeConfig;
        const bool stands = man.isInActionGoal(FreeMoveIdle), stops = man.isInActionGoal(FreeMoveStop);
        // A stop that is still braking is left to finish: until the time from getStopAsIdleTime()
        // has passed, he does not count as standing, however near he is.
        if (man.isInDribbleGoal() || (stops && man.CurMotionTime() < motion().getStopAsIdleTime()))
            return eAccomplished;
        // Leaving is harder than arriving, so that he does not flicker between standing and moving
        // at the edge. With disIdle at 0.5 a man who comes running must get within 0.5, one who
        // steps round his point within 0.6, and one who stands already stays until he is more than
        // 0.7 away.
        const XNumber margin = stands ? 0.2_x : man.isInActionGoal(FreeMoveMulti) ? 0.1_x : 0;
        if (XVector2::Distance(man.position2D(), motion().pFreeMoveTempPoint.xz()) > row.disIdle + margin)
            return eAccomplished;
        if (!stands && man.SpeedValue > row.idle_limit_speed + 0.1_x) return eAccomplished;

        const auto& tables = TransMoveActionData2Module::Instance();
        const bool isLow = NeedLowCenterState(man), hasTurned = stands && contains(row.anim_stands, man.animation.hash);
        FreeMoveParam& param = data().param;
        // The limit depends on what plays now: idleEnterAngle while one of the stand animations
        // runs, idleLeaveAngle otherwise, for instance in the middle of a turn on the spot. Below
        // it he stands with no angle, from it on he turns by angleForward.
        if (man.roundData.absAngleForward < (hasTurned ? config().idleEnterAngle : config().idleLeaveAngle)) {
            // The flag serves as the index into anim_stands, 0 for the relaxed stand and 1 for the
            // alert one, so the size test has to hold before it can be true. An empty list is
            // caught separately by the fixed stand, and a low posture goes before both.
            const bool isReady = man.type == PlayerType::Player && row.anim_stands.size() > 1 &&
                                 getGuardStatus(man) != GuardStatus::Comfortable;
            param.animHash = isLow ? tables.GetLowBodyAction(ActionLowBody::IdleStand)
                             : row.anim_stands.empty() ? AnimationHashs::Stand_f_mid : row.anim_stands[isReady];
            param.paramAngle = 0;
        } else {
            param.animHash = isLow ? tables.GetLowBodyAction(ActionLowBody::IdleTurn) : row.anim_idle_turn_anim;
            param.paramAngle = man.roundData.angleForward;
        }
        param.moveState = motion().moveState;
        param.needMoveState = motion().moveStateNeed;
        return eUnaccomplished;
    }

    // Within the idle goal a new animation begins from Stand_f_mid, or when the chosen one is
    // neither that stand nor the one that plays. A choice of Stand_f_mid thus does not cut off
    // another idle animation by itself.
    bool onCouldExcute_AnyOne(int currentAnimationHash) override {
        if (const auto answer = FreeMoveAfterKickBreakRule()) return *answer;
        constexpr int stand = AnimationHashs::Stand_f_mid;
        if (!IsInCurrentGoal() || currentAnimationHash == stand) return true;
        return data().param.animHash != stand && data().param.animHash != currentAnimationHash;
    }

    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        FreeMoveParam& param = data().param;
        // The final animation has to be settled before setShutActionTime() compares it with the
        // one that plays.
        param.animHash = FreeMoveTypeMoudle::Instance().GetIdleHash(*mOwner->match, param.animHash);
        if (FuncSwitchConfig::Singleton().UseFreemoveProtectTime) setShutActionTime();
        mOwner->stateMachine->enterState(PlayerStateEnum::eFreeMoveIdle, param);
        // Must stay last: param is a reference into this record, and the state machine is given it
        // in the line before.
        data().Reset();
    }
};

// ---- he steps round his point ----

struct XGoal_FreeMoveMulti final : XGoal_FreeMoveBase {
    // As with standing, small steps leave the last used direction and the last two points as the
    // run or the stop saved them.
    void onSaveInput() override { XBaseActionGoal::onSaveInput(); }

    XGoalStatusEnum onCheckGoalStatus() override {
        const Player& man = *mOwner;
        const Motion& m = motion();
        const FreeMovesDataConfigItem& row = *data().moveTypeConfig;
        const bool runs = IsInCurrentGoal();
        const XVector2 way = m.pFreeMoveTempPoint.xz() - man.position2D();
        const XNumber speed = man.SpeedValue;
        if (man.isInDribbleGoal() || !row.IsNeedMultiMove() ||
            (!runs && speed > config().FreeMoveSpeedType_Normal + XNumber::half) ||
            way.magnitude() > (runs ? row.multi_enter_dis.y : row.multi_enter_dis.x) ||
            (man.isInActionGoal(FreeMoveStop) && man.CurMotionTime() < m.getStopAsIdleTime()) ||
            (m.pMoveTargetPoint == man.position() && speed > row.idle_limit_speed - 0.3_x))
            return eAccomplished;
        // With the toggle on, steps are for a man who still has to slow down: without a slowdown,
        // or once he is at its target speed, the goal has nothing to do.
        if (config().multiConditionToggle && (m.slowDownType == SlowDownType::None || speed <= m.slowDownTargetSpeed))
            return eAccomplished;

        const auto& tables = TransMoveActionData2Module::Instance();
        const int type = NeedLowCenterState(man) ? tables.GetLowBodyAction(ActionLowBody::Multi) : row.MultiMove;
        // The lookup gets the animation that plays as well as the angle from his facing to the
        // point. The angle and its range go into the param together with the hash, and belong to
        // that animation.
        const auto step = tables.GetMultiMove(type, Math2D::Angle_Dir2Dir(man.Forward2D, way), man.animation.hash);
        FreeMoveParam& param = data().param;
        param.animHash = step.hash;
        param.paramAngle = step.angle;
        param.angle_min = step.angle_min;
        param.angle_max = step.angle_max;
        param.moveState = m.moveState;
        param.needMoveState = m.moveStateNeed;
        return eUnaccomplished;
    }

    bool onCouldExcute_AnyOne(int currentAnimationHash) override {
        if (const auto answer = FreeMoveAfterKickBreakRule()) return *answer;
        // The same step is not begun again while it plays; it has to be a different animation, or
        // a different goal must be running.
        return !IsInCurrentGoal() || currentAnimationHash != data().param.animHash;
    }

    void onExcute() override {
        setShutActionTime();
        mOwner->MotionRevise_DirForce();
        mOwner->MotionRevise_ForwardApprox();
        mOwner->MotionRevise_NoPatchTime();
        mOwner->stateMachine->enterState(PlayerStateEnum::eFreeMoveMulti, data().param);
    }
};

// ---- he runs ----

/// A start, a turn, a change of step: the animation that leads to the run that he needs. Where the tables have none he
/// changes over to that run, and turns as if he had one.
struct XGoal_FreeMoveTransMoves final : XGoal_FreeMoveBase {
    /// The animation of a sharp turn carries him on for half a second first. A user has seen where he should go, and his man
    /// does not take the time for it. Who presses takes it for no turn, nor does he stand up first after a tackle.
    bool turnsAtOnce(MoveState from, XNumber angle) const {
        const Player& man = *mOwner;
        // A run counts from a lower speed, 1 instead of 2, when the user has asked for him. One
        // who presses may also come straight out of a tackle, with no speed required.
        const bool presses = isPressing(man), runs = from == MoveState::ForwardMove && man.SpeedValue > (isAskedInPlay(man) ? 1 : 2);
        const XNumber turn = XVector2::Angle(man.Forward2D, man.motionEntity.pFreeMoveTempPoint.xz() - man.position2D());
        return runsForUser(man) && (runs || (presses && man.isInActionGoal(XGoalTypeEnum::AutoSteal))) &&
               std::max(turn, XIntMath::Abs(angle)) > (presses ? 20 : 60);
    }

    /// He still runs against the stick, and is to go where it points.
    bool isToTurnBack() const {
        constexpr int back = 2;                        // m/s
        const Player& man = *mOwner;
        const XVector2 stick = man.inputWorldDirection().xz(), way = man.motionEntity.pFreeMoveTempPoint.xz() - man.position2D();
        // The product with the stick gives his speed along it, so with a stick of length 1 he must
        // run at more than 2 against it. At velocity (3,0), stick (-1,0) and way (-4,0) the
        // products are -3 and 4, and he is to turn back; at a speed of 1.5 he is not.
        return isSteeredInPlay(man) && XVector2::Dot(man.motionEntity.recordVelocity, stick) < -back && XVector2::Dot(way, stick) > 0;
    }

    // During a special slowdown the direction and the points of the run before it are kept.
    void onSaveInput() override { if (!data().param.isSpecialSlowDown) XGoal_FreeMoveBase::onSaveInput(); }

    /// How fast he will be after the change. `isUrgent`: he means to be faster still.
    FreeMoveSpeedType endSpeedType(FreeMoveSpeedType start, FreeMoveSpeedType target) {
        const GoalStateData::FreeMove& d = data();
        const XVector2 point = motion().pFreeMoveTempPoint.xz();
        const XNumber ahead = XIntMath::Interpolation(int(std::max(start, target)), 2, 5, XNumber::half, 1);
        const XVector2 after = d.bufferPoint + d.targetForward_bufferDis.xz().normalized() * ahead;
        // A product of zero or less means that the change would carry him to his point or past it.
        // From (0,0) with the point at (3,0) and an end at (3.5,0) it is -1.5, so he should arrive
        // at idle speed. An end at (2,0) gives 3, and the distance of 1 is then held against
        // slowdownRange.
        if (XVector2::Dot(after - point, mOwner->position2D() - point) <= 0)
            return speedType(d.moveTypeConfig->idle_limit_speed);
        if (XVector2::Distance(after, point) < d.moveTypeConfig->slowdownRange)
            return speedType(motion().slowDownTargetSpeed);
        const FreeMoveSpeedType end = speedType(mOwner->pTargetMoveSpeed());
        if (!IsUrgencyAction(*mOwner, true) && !IsNeedKeepDis(*mOwner)) return end;
        // In a hurry he aims one step faster, and at least at Normal. Max is no speed to run at,
        // so when the step would reach it the unraised type is kept.
        const FreeMoveSpeedType raised = std::max(FreeMoveSpeedType(int(end) + 1), FreeMoveSpeedType::Normal);
        return raised == FreeMoveSpeedType::Max ? end : raised;
    }

    // This goal finds an answer in each case: where the tables have no animation it falls back to
    // a pretended turn, and eUnaccomplished is its one result. It chooses in three steps: the
    // speed at the end, the change from the tables, then whether that is played or only blended to
    // the run.
    XGoalStatusEnum onCheckGoalStatus() override {
        Player& man = *mOwner;
        Motion& m = motion();
        GoalStateData::FreeMove& d = data();
        const FreeMovesDataConfigItem& row = *d.moveTypeConfig;
        const MoveState from = m.moveStateTransAction, need = m.moveStateNeed;
        const FreeMoveSpeedType target = speedType(man.pTargetMoveSpeed());
        // A standing man counts as Slow, so that his start is looked up among the changes that
        // begin at that speed.
        const FreeMoveSpeedType start =
            m.moveState == MoveState::Idle ? FreeMoveSpeedType::Slow : speedType(man.roundData.speed);
        const XVector2 way = d.targetForward_bufferDis.xz(), forward = man.Forward2D;
        XNumber angle = GetCorrectAngle(man, forward, d.angleForwardToTarget), actionAngle = angle;
        const FreeMoveSpeedType end = endSpeedType(start, target);

        int animation = 0;
        // Both are read after the check, by changeOver(), IsConfortable() and onExcute, and would
        // otherwise still hold the result of an earlier one. The short path for forward runs
        // leaves transId at 0, which also frees it from the test of the stride.
        d.forward_correct.reset();
        d.transId = 0;
        if (from == MoveState::ForwardMove && need == MoveState::ForwardMove && row.justForwardTrans == 1) {
            animation = GetForwardAnim(row, man);
        } else {
            // His body may look beside his run. When that is the side to which he turns, the change begins from there.
            const XVector2 facing =
                from == MoveState::Idle ? forward : m.playerRealVelocity.xz().rotate(-GetForwardVelocity(from));
            const XNumber toRun = Math2D::Angle_Dir2Dir(forward, facing), toWay = Math2D::Angle_Dir2Dir(forward, way);
            // Equal signs mean the same side, and the smaller of the two angles is taken off
            // first. With the run at +20 and the way at +60 the change starts from +20 and turns
            // 40 more; with the run at +80 it starts from +60 and has nothing left to turn. With
            // -20 and +60 his facing stays the start.
            if (toRun * toWay > 0) {
                d.forward_correct = man.forward().rotate(XIntMath::Abs(toRun) < XIntMath::Abs(toWay) ? toRun : toWay);
                const XVector2 corrected = d.forward_correct->xz();
                angle = GetCorrectAngle(man, corrected, Math2D::Angle_Dir2Dir(corrected, way));
            }
            d.transId = GetTransMoveIDs(man, from, need, start, end, angle);
            d.actionTargetMoveType = end;
            if (const auto* const change = TransMoveActionData2Module::Instance().GetConfigById(d.transId)) {
                animation = change->hash;
                // For an animation that runs backwards the angle is measured from his back. It
                // goes into action_id alone; paramAngle keeps the angle from his facing.
                if (FreeMoveTypeMoudle::Instance().IsMoveStateByHash(animation, MoveState::BackMove))
                    actionAngle = -MathUtil::GetRealAngle(-man.forward(), d.targetForward_bufferDis);
            }
        }
        d.param.paramAngle = angle;
        // Zero stands for no animation and leads to the pretended turn: by configuration, because
        // a user's man must turn at once, or because GetConfigLoopMove returns none. The hash is
        // then that of the run he needs, and isBlendAnim tells onExcute which of its two ways to
        // take.
        const int loop = config().onlyFakeTrans || turnsAtOnce(from, angle) ? 0 : GetConfigLoopMove(man, animation, row);
        d.isBlendAnim = loop == 0;
        d.param.animHash = d.isBlendAnim ? GetMoveStateHash(row, man, need) : loop;
        if (d.isBlendAnim) m.action_id = GetActionId(from, need, start, target, actionAngle.floor());
        d.param.moveState = m.moveState;
        d.param.needMoveState = need;
        return eUnaccomplished;
    }

    void onExcute() override {
        Player& man = *mOwner;
        Motion& m = motion();
        GoalStateData::FreeMove& d = data();
        if (const auto* const change = TransMoveActionData2Module::Instance().GetConfigById(d.transId)) {
            d.param.angle_min = change->angle1.x;
            d.param.angle_max = change->angle1.y;
            // Kept in Motion for the checks that follow while the change plays: they read its
            // phase, its end velocity and its aimed state from there.
            m.trans_action = GetTransActionData(man, *change, d.actionTargetMoveType, d.param.paramAngle);
        }
        m.executeBufferPoint = d.bufferPoint;
        if (PracticeData_RunSpeed* const measured = man.measuredRun();
            measured && std::exchange(measured->enable_x1, false)) {
            measured->x1 = man.match->realTimePassed;
            measured->pos_x1 = man.position2D();
        }
        noteExpectedSpeed(d.actionTargetMoveType);
        // Has to come before enterState, since both ways set noAngle in the param that the state
        // is given.
        d.isBlendAnim ? turnAsIfHeHadOne() : changeOver();
        man.stateMachine->enterState(PlayerStateEnum::eFreeMoveTransMoves, d.param);
        setShutActionTime();
    }

    void turnAsIfHeHadOne() {
        Player& man = *mOwner;
        FreeMoveParam& param = data().param;
        man.match->report->SaveBRTransFakeDetail(man, motion().action_id);
        // The body has to face beside the way when the needed state is not a forward run, so the
        // offset of that state is taken off the direction of the run. The angle for the turn is
        // measured to this facing, not to the way.
        const XVector2 facing = data().targetForward_bufferDis.xz().rotate(-GetForwardVelocity(param.needMoveState));
        const XNumber angle = GetCorrectAngle(man, man.Forward2D, Math2D::Angle_Dir2Dir(man.Forward2D, facing));
        param.noAngle = true;
        man.setParameter(Player::pSwitchAngle, GetForwardParam(param.needMoveState));
        man.setParameter(Player::pMoveDirection_noLerp, GetForwardParam(param.needMoveState));
        man.MotionRevise_NoPatchTime();
        const XVector2 velocity = motion().realVelocity;
        // Below the slow speed his velocity gives no useful direction, so it adds nothing to the
        // time of the turn.
        const XNumber turn =
            velocity.magnitude() < config().FreeMoveSpeedType_Slow ? 0 : XVector2::Angle(velocity, facing);
        // Whom a thumb sends off does not wait for his body: that turns as he runs.
        man.MotionRevise_FakeTrans(angle, (runsWhereAsked(man) ? turn : std::max(angle, turn)) / config().needCheatAngleParams.anglePerSecond);
    }

    void changeOver() {
        Player& man = *mOwner;
        data().param.noAngle = false;
        // A loop has no start or end to match, so its direction and facing are brought in
        // approximately. A real change has its own course, and gets its speed scaled and its
        // direction locked instead.
        if (IsFreeMoveLoopAction(data().param.animHash)) {
            man.MotionRevise_NoPatchTime();
            man.MotionRevise_DirApprox();
            man.MotionRevise_ForwardApprox();
        } else {
            man.MotionRevise_SpeedScale();
            man.MotionRevise_DirLock();
        }
        XNumber turn = data().forward_correct ? Math2D::Angle_Dir2Dir(man.Forward2D, data().forward_correct->xz()) : 0;
        // Who is sent elsewhere while he sets off goes on with that movement. It has only the rest of its turn left.
        if (runsForUser(man) && !man.MotionIsLoop() && man.animation.hash == data().param.animHash)
            turn += data().param.paramAngle * man.animation.share();
        const int fastest = runsForUser(man) ? 600 : 450;                  // degrees a second, to either side
        // The time grows with the angle: 90 degrees take 0.2 s at 450 a second and 0.15 s at 600,
        // each with 33 ms on top. That addition keeps the time above zero when there is nothing to
        // turn.
        man.MotionRevise_DelayRotate(turn, XIntMath::Abs(turn) / fastest + SyncSetting::ms033);
    }

    // ---- may it begin in place of what he does? ----

    bool onCouldExcute_AnyOne(int currentAnimationHash) override {
        // The first rule that applies decides, so the order matters: special cases of the running
        // goal come first, then a new task, then reasons of speed and state. Most of them still
        // wait for IsConfortable(); turning back against the stick does not.
        const Player& man = *mOwner;
        const Motion& m = motion();
        const TransMoveActionData& change = m.trans_action;
        const Execution& execution = man.executionCom;
        const XGoalTypeEnum running = execution.mCurrentActionGoalType;
        const bool isOtherTask = execution.expectGoalType != execution.currentGoalType;
        // A user's man has taken the ball down with his chest, and need not stand there until it is on the ground.
        if (running == StopBall)
            return (m.stopBallSpeedTypeLast == StopBallSpeedType::HighSpeed || (man.IsManualControll() && man.HasInputDirection())) &&
                   man.CurMotionTime() >= m.interruptTime && IsConfortable();
        // The change that began his run says nothing about where it has led by now.
        if (running == FreeMoveTransMoves && man.MotionIsLoop() && isToTurnBack()) return true;
        // Who sets off in a pretended turn, and is sent a little elsewhere in each frame, would begin it over and over, and never get going.
        const bool setsOff = man.IsManualControll() && man.IsInFakeTrans() && man.SpeedValue < 2;
        if (running == FreeMoveTransMoves && change.isValid && !setsOff) {
            // Multiplied by actionVelDir, a deviation to the side of the turn comes out positive
            // whether he turns left or right: with -1, a way 50 degrees to the negative side gives
            // +50. The two limits can therefore differ for too little and too much turn. Within
            // them the later rules decide.
            const XNumber off = Math2D::Angle_Dir2Dir(change.endVel, m.pFreeMoveTempPoint.xz() - man.position2D()) *
                                change.actionVelDir;
            if (off > config().transForwardAngle || off < config().transBackAngle) return IsConfortable();
        }
        if (isOtherTask && change.isValid && change.aim_moveState == int(m.moveStateTransAction) &&
            InCollection(execution.expectGoalType, HeadGoalType::WantBall)) return IsConfortable();
        if (isOtherTask) {
            // When a touch is being played its rule has the last word, and the tests below are not
            // reached. They serve the case of an empty answer: a listed goal may be cut short in
            // the last interruptAheadTime of its animation.
            if (const auto answer = FreeMoveAfterKickBreakRule()) return *answer && IsConfortable();
            if (contains(config().inferGoalTypeEnums, running) &&
                man.animation.length - man.animation.time <= config().interruptAheadTime &&
                man.WhetherGetBall != WhetherGetBall::NotGetBall)
                return IsConfortable();
        }
        if (CheckCanBreakDribble(man)) return IsConfortable();
        if (running != pType && endsOther(running)) return IsConfortable();
        // Reached when endsOther() has refused, which means that the two are still close together;
        // no later reason may then end the contact.
        if (running == BlockOut) return false;
        if ((running == FreeMoveTransMoves || running == FreeMoveStop) && missesSpeed(running, currentAnimationHash))
            return IsConfortable();
        if (data().moveTypeConfig->breakForAimMoveType == 1 && m.moveStateNeed != m.moveStateActionNeed)
            return IsConfortable();
        // What remains is a mere change of animation, and that waits for a loop and for a moment
        // with a foot on the ground.
        return man.MotionIsLoop() && m.feetStatus != FeetStatus::Neither &&
               currentAnimationHash != data().param.animHash && IsConfortable();
    }

    bool endsOther(XGoalTypeEnum running) const {
        const Player& man = *mOwner;
        const Motion& m = motion();
        // He was about to stand as the user got him.
        const bool hasTask = isAskedByUser(man) || (man.IsManualControll() && InCollection(man.Goal(), HeadGoalType::WantBall));
        // A stop may end in three ways: its idle time is reached, or it is a plain stop and he has
        // a task from the user or wants the ball, or it was for a big angle and his velocity has
        // come close enough to the way to his target.
        if (running == FreeMoveStop)
            return man.CurMotionTime() >= m.getStopAsIdleTime() || (!m.isStopBigAngle && hasTask) ||
                   (m.isStopBigAngle &&
                    m.absAngleVelocityToTarget < RunToPointConfig::Singleton().alignmentTarget.angleSpeedMax);
        if (running != BlockOut) return true;
        // Whichever of the two roles is filled gives the other man. Without one there is nothing
        // to wait for, and beyond 0.7 they have come apart.
        const Player* const other = m.blockOutData.blocked ? m.blockOutData.blocked : m.blockOutData.blocker;
        return !other || XVector3::Distance(other->position(), man.position()) > 0.7_x;
    }

    /// He has not got, or no longer needs, the speed to which the present change leads.
    bool missesSpeed(XGoalTypeEnum running, int currentAnimationHash) const {
        const Player& man = *mOwner;
        const Motion& m = motion();
        const FreeMoveSpeedType target = speedType(man.pTargetMoveSpeed()), now = speedType(man.roundData.speed);
        // A user's man who has just begun to walk, and is to run now, does not end that first. A pretended turn speeds up by itself.
        if (man.IsManualControll() && running == FreeMoveTransMoves && !man.IsInFakeTrans() &&
            m.targetSpeedTypeAction < FreeMoveSpeedType::Normal && data().actionTargetMoveType >= FreeMoveSpeedType::Normal) return true;
        // No miss is seen while the wanted speed is still the one the change aims at, nor while he
        // turns by 30 degrees or more, as the turn then matters more than the speed. A change
        // between two movement states is also left alone, except in a stop.
        if (target == m.targetSpeedTypeAction || man.type != PlayerType::Player || m.absAngleVelocityToTarget >= 30 ||
            (m.moveState != m.moveStateNeed && running != FreeMoveStop)) return false;
        // A change is given up when it leads beyond what is wanted. If he speeds up towards High
        // and now needs Normal, it goes on while he is slower than Normal and ends once he has
        // reached it. Slowing down is the mirror of this, and for Stay any difference counts.
        const bool fails = m.expectSpeedType == FreeMoveSpeedExpect::Up     ? now >= target
                           : m.expectSpeedType == FreeMoveSpeedExpect::Down ? now <= target : now != target;
        // A loop that is already the chosen animation is not ended, since it would only be begun
        // again.
        return fails && (!man.MotionIsLoop() || currentAnimationHash != data().param.animHash);
    }
};

}  // namespace

static constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::FreeMoveStop, goalClass<XGoal_FreeMoveStop>},
    {XGoalTypeEnum::FreeMoveIdle, goalClass<XGoal_FreeMoveIdle>},
    {XGoalTypeEnum::FreeMoveMulti, goalClass<XGoal_FreeMoveMulti>},
    {XGoalTypeEnum::FreeMoveTransMoves, goalClass<XGoal_FreeMoveTransMoves>},
};
// The extern gives the name external linkage, which a const at namespace scope does not have by
// default. The span does not own its entries; kinds is static, so they last as long as the
// program. The goal classes have no names outside, and are reached through this table.
extern const std::span<const GoalKind> freeMoveGoals = kinds;
