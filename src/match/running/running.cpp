/*
 * Sorts a man's run by the angle between his facing and his movement, and from that state and a
 * row of the movement table finds his animation, acceleration and braking. The angle helpers give
 * the state and turn it back into degrees for the animation parameters. The two speed functions
 * take the state from `motionEntity.moveState`, so it has to be up to date before they are asked.
 * `GetCorrectMoveState` alone writes to the player; the rest read him. When a loop begins,
 * `GetFootRelative` describes the feet and `GetAnimNormalizedTime` turns that into the point of
 * the loop that fits them.
 */
#include "match/running/running.h"

#include "config/settings/running.h"
#include "football/footballer_card.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/player/motion_state.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/running/free_move.h"
#include "match/team/match_team.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"

using enum MoveState;

// ---- his legs against his body ----

MoveState GetMoveStateByAngle(XNumber a) {
    // Positive angles are to his right. The bands share their edges and the first match wins, so
    // the order of the lines decides: 60 is still CrossRight, but -60 is already LeftHoverMove.
    // What lies beyond 150 on either side falls through to BackMove.
    if (a >= -30 && a <= 30) return ForwardMove;
    if (a >= 30 && a <= 60) return CrossRight;
    if (a >= 60 && a <= 120) return RightHoverMove;
    if (a >= 120 && a <= 150) return CrossBackRight;
    if (a >= -150 && a <= -120) return CrossBackLeft;
    if (a >= -120 && a <= -60) return LeftHoverMove;
    return a >= -60 && a <= -30 ? CrossLeft : BackMove;
}

MoveState GetFreeMoveStateByAngle(XVector2 forward, XVector2 speedDir, XNumber playerSpeed) {
    // At such a low speed the direction of his movement says nothing about his legs, so the angle
    // isn't asked for.
    if (playerSpeed < FreeMoveConfig::Singleton().FreeMoveIdleSpeed) return Idle;
    return GetMoveStateByAngle(Math2D::Angle_Dir2Dir(forward, speedDir));
}

// Returns degrees, not a speed: one angle for each band of `GetMoveStateByAngle`, which maps it
// back to the same state. The crossing steps forward stand at 50, not in the middle of their band
// at 45. Idle gets 0 like ForwardMove.
XNumber GetForwardVelocity(MoveState moveState) {
    switch (moveState) {
        case LeftHoverMove: return -90;
        case RightHoverMove: return 90;
        case BackMove: return 180;
        case CrossLeft: return -50;
        case CrossRight: return 50;
        case CrossBackLeft: return -135;
        case CrossBackRight: return 135;
        default: return 0;
    }
}
// Running backwards gives 0 instead of 180, the same parameter as running forward; the animation
// alone tells the two apart.
XNumber GetForwardParam(MoveState moveState) { return moveState == BackMove ? 0 : GetForwardVelocity(moveState); }
XNumber GetForwardParam(int anim) { return GetForwardParam(FreeMoveTypeMoudle::Instance().GetMoveStateByHash(anim)); }

XVector3 GetParamTargetDir(MoveState moveState, const Player& player, XVector3 tempTargetPoint, bool isStop) {
    const Motion& motion = player.motionEntity;
    const XVector3 velocity = motion.playerRealVelocity, way = tempTargetPoint - player.position();
    // Nearness is measured to the point stored in his motion, while `way` leads to the point that
    // was passed in; the two may differ.
    const XNumber distance = XVector2::Distance(player.position2D(), motion.pFreeMoveTempPoint.xz());
    // So near his point the direction to it would swing about with each small step, so he keeps
    // the way he is moving, or his facing when he stands.
    if (motion.moveTypeConfig && distance < motion.moveTypeConfig->disIdle)
        return velocity.magnitude() == 0 ? player.forward() : velocity;
    if (player.IsManualControll() && player.Goal() == XGoalHeadTypeEnum::Top_FreeMoves) return way;

    const XVector2 ahead = velocity.xz().normalized();
    // A man who has to turn still slides on while he brakes, so he aims from where he would come
    // to rest. With 2 m of braking along x and a target 3 m ahead and 4 m aside, he steers along
    // (1, 4) instead of (3, 4).
    if (XVector2::Angle(way.xz(), ahead) > 15) {
        const XNumber braking = FreeMovesStopDisMoudle::Instance().GetStopDistance(isStop, moveState, player.SpeedValue);
        const XVector2 fromThere = tempTargetPoint.xz() - (player.position2D() + ahead * braking);
        // When braking would carry him past the target, the corrected direction can point
        // backwards. For a target at (1, 0.5) and the same 2 m it is (-1, 0.5), the product is
        // -0.75, and he takes the straight way.
        if (XVector2::Dot(fromThere, way.xz()) > 0) return fromThere.x0z();
    }
    return way;
}

XVector3 GetDirVerticalP(XVector2 pos) {
    return pos.y >= GameMatch::current->groundData->pLeftDown().y ? XVector3::back : XVector3::forward;
}
XVector2 GetMultiAfterBallFollowPos(const Player& player) {
    // The point lies 0.6 m back along his own facing, not along the roll of the ball, so that on
    // arriving he has the ball before his feet.
    return player.ball->positionAfter200ms.xz() - player.Forward2D * 0.6_x;
}

bool IsFreeMoveLoopAction(int stateNameHash) { return FreeMoveTypeMoudle::Instance().IsExistConfig(stateNameHash); }

bool GetIsInTransAction(const Player& player) {
    const Motion& motion = player.motionEntity;
    if (player.isInActionGoal(XGoalTypeEnum::FreeMoveStop)) {      // a stop that is as good as over
        const XNumber time = player.CurMotionTime(), asIdle = motion.stopAsIdleTime;
        // A stop at a big angle counts as over from `stopAsIdleTime` on, or in the last tick
        // before the longer of that time and the animation ends. If neither holds, the tests below
        // still get their say.
        if (motion.isStopBigAngle ? time >= asIdle || time + SyncSetting::interval > std::max(player.animation.length, asIdle)
                                  : player.stateMachine->pInterruptType == ActionInterruptType::Must) return true;
    }
    const XNumber share = player.animation.share();
    // Only the middle of the animation counts, from 0.2 to 0.8 with both ends included.
    if (share < 0.2_x || share > 0.8_x) return false;
    const XVector2 way = motion.pFreeMoveTempPoint.xz() - player.position2D();
    return XVector2::Angle(motion.playerRealVelocity.xz(), way) > 60 &&
           TransMoveActionData2Module::Instance().GetConfigByHash(player.animation.hash);
}

// The result goes to `moveStateTransAction`, and `moveState` stays as it is. Idle stands for a man
// in the midst of such a movement; a looping animation or a speed from `FreeMoveSpeedType_Mid` up
// passes the calculated state through.
void GetCorrectMoveState(Player& player, MoveState cal_MoveState) {
    const bool isChanging = !player.MotionIsLoop() &&
                            player.motionEntity.playerRealVelocity.magnitude() < FreeMoveConfig::Singleton().FreeMoveSpeedType_Mid &&
                            GetIsInTransAction(player);
    player.motionEntity.moveStateTransAction = isChanging ? Idle : cal_MoveState;
}

// ---- the row of his kind of run, as he runs it ----

/// He hurries: near his target, wherever the defence depends on him, and where his user's thumb sends him.
static bool IsUrgency(const FreeMovesDataConfigItem& row, const Player& player) {
    if (player.type != PlayerType::Player) return false;
    if (row.id == int(MoveType::RunInTime) || player.IsGk() || isAskedInPlay(player)) return true;
    const MatchTeam& team = *player.team;
    // For the back line this answer is final: only the ball's distance along x to the line of
    // retreat decides, and neither a marked opponent nor the nearness of his own target is looked
    // at.
    if (player.formationCurrent.formationLine == FormationLine::BackLine)
        return XIntMath::Abs(player.ball->GetBasePositionWithoutDelayTime().x - team.GetDefenseNeedGoBackLine()) <= 15;
    if (team.mainMarkedPlayer && !team.isAttacking && team.GetControllPlayer() == &player)
        return player.isInShoveEvent() ||
               XVector2::Distance(player.position2D(), team.mainMarkedPlayer->positionAfter200ms.xz()) <= 4;
    const Motion& motion = player.motionEntity;
    return motion.moveTypeConfig && XVector2::Distance(player.position2D(), motion.pFreeMoveTempPoint.xz()) <
                                        motion.moveTypeConfig->slowdownRange;
}

/// The table's value for his speed; the faster he can sprint, the more he gets of it.
static XNumber bySpeed(const Player& player, XNumber slow, XNumber normal, XNumber high) {
    const auto speed = TransMoveActionData2Module::GetFreeMoveSpeedType(player.SpeedValue);
    // The class comes from his present speed, not from the speed he wants. A value of 6 with a
    // ratio of 1.1 gives 6.6, and a measured run with a `speedUp` of 1.05 makes it 6.93.
    const XNumber value = speed == FreeMoveSpeedType::High ? high : speed == FreeMoveSpeedType::Normal ? normal : slow;
    const XNumber his = value * player.property->manager_property.extension_Speed.springSpeedRatio;
    const PracticeData_RunSpeed* const measured = player.measuredRun();
    return measured ? his * measured->speedUp : his;
}

// ForwardMove and Idle have the factor 1, so the table's values are meant for running straight
// ahead.
static XNumber byLegs(MoveState state, XNumber side, XNumber back, XNumber cross, XNumber backCross) {
    switch (state) {
        case LeftHoverMove: case RightHoverMove: return side;
        case BackMove: return back;
        case CrossLeft: case CrossRight: return cross;
        case CrossBackLeft: case CrossBackRight: return backCross;
        default: return 1;
    }
}

/// A user's man who already walks or jogs gains as much as one who sets off from a stand. On his last metres to a ball that comes he has to be
/// in time, but who sprints with his own, or after one that rolls away, wants to get away with it.
static bool getsGoing(const Player& player) {
    constexpr XNumber near = 5, low = XNumber::half, slow = 2;         // metres, m/s
    const XVector2 way = player.ball->position2D() - player.position2D(), rolls = player.ball->curVelocity.xz();
    // A ball counts as coming when he wasn't the last to touch it and it is above half a metre, or
    // rolls at 2 m/s or more and not away from him. With the ball 6 m off along x, a roll of (-3,
    // 0) gives -18 and comes; (3, 0) gives 18 and doesn't.
    const bool comes = !hasTouchedLast(player) && (player.ball->position.y > low || (rolls.magnitude() >= slow && XVector2::Dot(rolls, way) <= 0));
    // A coming ball only rules out the sprint; who runs where he is asked, more than 5 m from the
    // ball, gets going all the same.
    return (player.speedUpKeydown() && !comes && isAskedInPlay(player)) || (runsWhereAsked(player) && way.magnitude() > near);
}

XNumber GetAddSpeedByProperty(const FreeMovesDataConfigItem& row, const Player& player) {
    constexpr int firstSteps = 9;                      // m/s in a second, by the movement that begins a run
    // Getting going is asked before urgency and replaces the table at slow and normal speed; at
    // high speed the urgent value holds. With a ratio of 1.1 and a leg factor of 0.8, the 9
    // becomes 7.92.
    return (getsGoing(player) ? bySpeed(player, firstSteps, firstSteps, row.vigilant_addSpeedHigh)
            : IsUrgency(row, player)
                ? bySpeed(player, row.vigilant_addSpeed, row.vigilant_addSpeedNormal, row.vigilant_addSpeedHigh)
                : bySpeed(player, row.addSpeed, row.addSpeedNormal, row.addSpeedHigh)) *
           byLegs(player.motionEntity.moveState, row.s_adspeed, row.b_adspeed, row.xf_adspeed, row.xb_adspeed);
}

// Braking has no case for getting going, but the sprint ratio scales it too, so a higher ratio
// also means harder braking.
XNumber GetSlowSpeedByProperty(const FreeMovesDataConfigItem& row, const Player& player) {
    return (IsUrgency(row, player)
                ? bySpeed(player, row.vigilant_slowSpeed, row.vigilant_slowSpeedNromal, row.vigilant_slowSpeedHigh)
                : bySpeed(player, row.slowSpeed, row.slowSpeedNromal, row.slowSpeedHigh)) *
           byLegs(player.motionEntity.moveState, row.s_minusspeed, row.b_minusspeed, row.xf_minusspeed, row.xb_minusspeed);
}

int GetMoveStateHash(const FreeMovesDataConfigItem& row, const Player& player, MoveState state) {
    switch (state) {
        case Idle: return row.anim_stands.empty() ? 0 : row.anim_stands[0];
        case ForwardMove: return GetForwardAnim(row, player);
        case LeftHoverMove: return row.anim_hovermoveLeft;
        case RightHoverMove: return row.anim_hovermoveRight;
        case BackMove: return row.anim_backmove;
        case CrossLeft: return row.anim_crossLeft;
        case CrossRight: return row.anim_crossRight;
        case CrossBackLeft: return row.anim_crossBackLeft;
        case CrossBackRight: return row.anim_crossBackRight;
        default: return 0;
    }
}

/// Each man has his style of running, from 1 on. Where the table has fewer, he runs like the last.
static int ofHisStyle(const IntList& animations, const Player& player) {
    // Must come before the clamp, whose upper bound would otherwise be 0, below its lower one.
    if (animations.empty()) return 0;
    const int style = player.propertyA ? player.propertyA->runActionType : 1;
    // With three animations, style 5 is clamped to 3 and takes index 2; a style below 1 takes the
    // first.
    return animations[size_t(std::clamp(style, 1, int(animations.size())) - 1)];
}

int GetForwardAnim(const FreeMovesDataConfigItem& row, const Player& player) {
    const auto& small = FreeMoveConfig::Singleton().smallStepAfterBall;
    const XNumber target = player.pTargetMoveSpeed();
    // Small steps need the right goal, a low present speed and a target speed within the limits. A
    // row without such animations falls back to the usual ones rather than to 0.
    const bool isSmall = std::ranges::count(small.smallStepGoals, player.Goal()) && player.SpeedValue <= small.speedLimit &&
                         small.speedTargetMin <= target && target <= small.speedTargetLimit && !row.anims_forward_small.empty();
    return ofHisStyle(isSmall ? row.anims_forward_small : row.anims_forward, player);
}

// ---- his feet ----

FeetPhase GetFootRelative(XVector3 last_LeftPos, XVector3 last_RightPos, XVector3 now_LeftPos, XVector3 now_RightPos) {
    const XNumber distance = XVector2::Distance(now_LeftPos.xz(), now_RightPos.xz());
    const bool crossed = (last_LeftPos.z > last_RightPos.z && now_LeftPos.z < now_RightPos.z) ||
                         (last_LeftPos.z < last_RightPos.z && now_LeftPos.z > now_RightPos.z);
    // The distance alone misleads once the feet have passed each other. If they were 0.3 apart and
    // are now 0.1 apart with the other foot in front, the distance shrank, yet they are opening
    // again.
    const bool shrinking = XVector2::Distance(last_LeftPos.xz(), last_RightPos.xz()) > distance;
    return {shrinking != crossed, now_RightPos.z >= now_LeftPos.z, distance};
}

XNumber GetAnimNormalizedTime(MoveState moveState, XNumber speed, const FeetPhase& feet) {
    const auto* const row = TransMoveActionData2Module::Instance().GetLoopCutinPointConfig(moveState);
    if (!row || row->config_speed.empty()) return 0;

    // The length of his steps at this speed.
    const auto& steps = row->config_speed;
    // Starts at 1 so that `next - 1` is a valid entry; the search relies on speeds in ascending
    // order. Above the last speed the last entry holds unchanged.
    size_t next = 1;
    while (next < steps.size() && speed >= steps[next].speed) ++next;
    XNumber longest = steps[next - 1].stepLength, shortest = steps[next - 1].stepLengthDown;
    if (next < steps.size()) {
        // Between entries of 2 and 4 m/s with steps of 0.6 and 1.0, a speed of 3 gives a share of
        // 0.5 and a step of 0.8.
        const XNumber share = (speed - steps[next - 1].speed) / (steps[next].speed - steps[next - 1].speed);
        longest += (steps[next].stepLength - longest) * share;
        shortest += (steps[next].stepLengthDown - shortest) * share;
    }

    // The cap keeps the share at 1 or below, so that the result doesn't run past `to`.
    const XNumber apart = std::min(feet.dis_Foot, longest);
    const bool isSideways = moveState == LeftHoverMove || moveState == RightHoverMove;
    // Sideways there are two ranges, by whether the feet are closing; otherwise four, since the
    // foot in front matters too. Closing with the right foot in front is entry 3.
    const size_t entry = isSideways ? feet.isInClose : feet.isInClose + 2 * feet.isRightFootInForward;
    if (entry >= row->config_range.size()) return 0;
    const auto [from, to] = row->config_range[entry];
    // With a range from 0.2 to 0.4, feet 0.4 apart and a step of 0.8, he begins at 0.3. Sideways
    // the distance counts as at least `shortest`.
    return isSideways ? from + (to - from) * std::max(shortest, apart) / longest : from + (to - from) * (apart / longest);
}
