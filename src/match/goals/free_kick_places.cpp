// Free kicks: the wall, those who mark and those who look for room, and the one who takes it quickly.
#include "config/settings/set_pieces.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/motion_records.h"
#include "match/player/questions.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "math/random.h"

using enum XGoalStatusEnum;
using A = AnimationHashs;

namespace {

/// DRAWS.
XVector2 anyDirection() { return XVector2::right.rotate(XRandom::Range(0, 360)); }

// ---- defenders ----

bool isFreeKick(MatchStateEnum state) {
    using enum MatchStateEnum;
    return state == FreeKick_Direct || state == FreeKick_InDirect || state == FreeKick_Quick;
}

/// Nobody is his: he gets into the line from the ball to whoever is dangerous near him.
std::optional<XVector2> intoLine(const Player& host, XVector2 kick) {
    const XVector2 here = host.position2D(), goal = host.team->OwnDoor->getCenter();
    const XNumber own = XVector2::Distance(here, goal);
    std::optional<XVector2> best;
    XNumber least = XNumber::MaxValue;
    for (const Player* man : host.oppTeam->playerList) {
        const XVector2 his = man->position2D();
        if (XVector2::Distance(here, his) >= 10 || XVector2::Distance(his, goal) >= own) continue;
        const XVector2 foot = Math2D::PointToLineVertical(here, his, (his - kick).normalized());
        const XNumber aside = XVector2::Distance(here, foot);
        if (aside >= least) continue;
        least = aside;
        best = foot;
    }
    return best;
}

std::optional<XVector2> defendFreeKick(Player& host) {
    const GameMatch& match = *host.match;
    if (!isFreeKick(match.GameStateType())) return {};
    const XVector2 here = host.position2D(), kick = match.getAssignedKickPoint().xz();
    if (host.team->GetControllPlayer() == &host) {     // he moves about
        if (XVector2::Distance(here, host.motionEntity.pMoveTargetPoint.xz()) > 0.4_x) return {};
        const XVector2 way = XVector2::up.rotate(XRandom::Range(0, 360));
        return here + way * XRandom::Range(1, 2);
    }
    const RuntimeDefenceFreeKickData& marking = *host.team->defenceFreeKickData;
    const Player* const man = marking.GetMatchPlayerAttack(&host);
    if (!man) return marking.isLineDefencer(&host) ? here : intoLine(host, kick).value_or(here);
    const XVector2 his = man->position2D(), ahead = GetAttackDir(*man), goal = host.team->OwnDoor->getCenter();
    if (marking.isSpecialDefencer(&host)) return his + ahead;
    if (marking.isLineDefencer(&host)) return his + ahead * ((man->team->GetOffsideCursor() - his.x) / ahead.x);
    const bool isBehind = XVector2::Distance(here, goal) > XVector2::Distance(his, goal);
    return his + (isBehind ? (kick - his).normalized() : ahead * 2);
}

// ---- the wall ----

struct XGoal_DefenceWallIdle final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override { return eUnaccomplished; }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        mOwner->stateMachine->enterState(
            PlayerStateEnum::SimpleAnimation,
            SimpleAnimationParam{mOwner->usedFoot == FeetStatus::Left ? A::Wall_stand : A::Wall_stand1});
    }
};

/// Up, or away from it, just before the ball is there.
struct XGoal_DefenceWallJump final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override { return eUnaccomplished; }
    void onExcute() override {
        constexpr int jumps[] = {A::Wall_elude_left,  A::Wall_elude_right,  A::Wall_Jump_left1, A::Wall_Jump_right1,
                                 A::Wall_Jump_left2, A::Wall_Jump_right2, A::Wall_Jump_left3, A::Wall_Jump_right3};
        const XNumber flight =
            ball->GetBallRunTimeByDistance(XVector2::Distance(mOwner->position2D(), ball->position2D()));
        const int jump = jumps[XRandom::Range(0, int(std::size(jumps)))];
        mOwner->stateMachine->enterState(
            PlayerStateEnum::DelayAnimation,
            DelayAnimationParam{mOwner->match->realTimePassed + flight - SyncSetting::ms166, jump});
    }
};

// ---- attackers ----

/// Looks for room near the place that he was given.
struct XGoal_FreeKick_AttackNoController final : PositionGoal {
    ENUM_INSIDE(FreeKick_MoveType,
        Type0,                                         // back to his place
        Type1,                                         // towards the offside line
        Type2,                                         // across
        Type3,                                         // up and down the wing
        Type4, Type5)                                  // a little around his place before the goal, less in a crowd
    XVector2 position_reference, kickPos;              ///< his place and the ball's when he came
    FreeKick_MoveType move_type = FreeKick_MoveType::Type0;
    bool isInAttack = false;                           ///< from there a shot or a cross may follow
    FIELDS(XGoal_FreeKick_AttackNoController, position_reference, kickPos, move_type, isInAttack)

    void onEnter() override;
    std::optional<XVector2> target(Player& host) override;

  private:
    XVector2 goal() const { return mOwner->oppTeam->OwnDoor->getCenter(); }
    FreeKick_MoveType chooseType() const;
    XVector2 nextPlace(Player& host, int side) const;
};

void XGoal_FreeKick_AttackNoController::onEnter() {
    position_reference = mOwner->position2D();
    kickPos = ball->position2D();
    isInAttack = XVector2::Distance(kickPos, goal()) < FreeKickConfig::Singleton().distance_no_kick;
    move_type = chooseType();
}

XGoal_FreeKick_AttackNoController::FreeKick_MoveType XGoal_FreeKick_AttackNoController::chooseType() const {
    const Player& host = *mOwner;
    const auto toGoal = [&](const Player& player) { return XVector2::Distance(player.position2D(), goal()); };
    const Player* const kicker = host.match->getAssignedKickPlayer();
    if (kicker && isInAttack && toGoal(host) < toGoal(*kicker)) {
        const Player* const mate = host.team->GetNearest(position_reference.x0z(), &host);
        const bool isCrowded = mate && XVector2::Distance(mate->position2D(), position_reference) < 5;
        return isCrowded ? FreeKick_MoveType::Type5 : FreeKick_MoveType::Type4;
    }
    const XNumber away = XVector2::Distance(kickPos, goal());
    if (50 < away && away < 70 && kickPos.magnitude() > 10 && position_reference.magnitude() < 20 &&
        XVector2::Angle(kickPos, position_reference) < 15) return FreeKick_MoveType::Type1;
    const bool isForemost = std::ranges::none_of(host.team->playerList, [&](const Player* mate) {
        return mate != &host && toGoal(*mate) < toGoal(host);
    });
    if (isForemost) return FreeKick_MoveType::Type2;
    const XVector2 here = host.position2D();
    const bool isAtLine = XIntMath::Abs(here.x - host.team->GetOffsideCursor()) < 15;
    const bool isWide = host.match->groundData->height / 2 - XIntMath::Abs(here.y) < 15;
    return isAtLine && isWide ? FreeKick_MoveType::Type3 : FreeKick_MoveType::Type0;
}

std::optional<XVector2> XGoal_FreeKick_AttackNoController::target(Player& host) {
    const XVector2 here = host.position2D();
    if (XVector2::Distance(here, host.motionEntity.pMoveTargetPoint.xz()) > 0.4_x) return {};
    const bool isMarked = std::ranges::any_of(host.oppTeam->playerList, [&](const Player* man) {
        return XVector2::Distance(GetBasePosition(*man), here) < 6;
    });
    if (!isInAttack && !isMarked) return {};
    const int side = XRandom::Success(50) ? 1 : -1;
    if (move_type == FreeKick_MoveType::Type1 &&
        XIntMath::Abs(host.positionAfter200ms.x - host.team->GetOffsideCursor()) < 2)
        move_type = FreeKick_MoveType::Type2;
    return nextPlace(host, side);
}

XVector2 XGoal_FreeKick_AttackNoController::nextPlace(Player& host, int side) const {
    const XVector2 ahead = (goal() - position_reference).normalized();
    switch (move_type) {
        using enum FreeKick_MoveType;
        case Type1: {
            const XNumber toLine = XIntMath::Abs(host.positionAfter200ms.x - host.team->GetOffsideCursor());
            return host.position2D() + GetAttackDir(host) * (XRandom::Range(0_x, 1_x) * toLine);
        }
        case Type2: return position_reference + ahead.rotate(side * 90) * XRandom::Range(2, 10);
        case Type3: return position_reference + GetAttackDir(host) * side * XRandom::Range(2, 10);
        case Type4: {
            const XVector2 way = anyDirection();
            return position_reference + way * XRandom::Range(2, 4);
        }
        case Type5: {
            const XVector2 way = anyDirection();
            return position_reference + way * XRandom::Range(1, 3);
        }
        default: return position_reference;
    }
}

// ---- taking one quickly ----

struct QuickKickGoal : XBaseActionGoal {
  protected:
    XVector3 kickPoint() const { return mOwner->match->getAssignedKickPoint(); }
    XVector3 toGoal() const {
        return (mOwner->oppTeam->OwnDoor->getLineCenterPosition() - kickPoint()).normalized();
    }
    XVector3 behindBall() const { return kickPoint() - toGoal() * 0.4_x; }
    void play(int animation) {
        mOwner->MotionRevise_NoPatchTime();
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{animation});
    }
};

struct XGoal_Run2FreeQuicklyKick final : QuickKickGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        mOwner->motionEntity.moveType = MoveType::SpeedUpTrans;
        mOwner->motionEntity.pMoveTargetPoint = behindBall();
        return eAccomplished;
    }
};

/// Puts the ball right, and turns to the goal.
struct XGoal_Squat2FreeQuicklyKick final : QuickKickGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const bool isReady = XVector3::DistanceXZ(ball->position, kickPoint()) <= 1 &&
                             XVector3::DistanceXZ(mOwner->position(), behindBall()) <= 0.3_x;
        return isReady ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        mOwner->stateMachine->enterState(PlayerStateEnum::ForwardAndNeverInterupt,
                                         AdjustForwardParam{A::Placekick_Setout, toGoal()});
    }
};

struct XGoal_Idle2FreeQuicklyKick final : QuickKickGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const bool isThere = mOwner->isInActionGoal(pType) || mOwner->isInActionGoal(XGoalTypeEnum::Squat2FreeQuicklyKick);
        return isThere ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override { play(A::Placekick_Loop); }
};

struct XGoal_WaitFreeKick final : QuickKickGoal {
    XGoalStatusEnum onCheckGoalStatus() override { return eUnaccomplished; }
    void onExcute() override { play(A::Placekick_SideStand_Loop); }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::FreeKickDefence, defendFreeKick},
    {XGoalTypeEnum::FreeKick_AttackNoController, goalClass<XGoal_FreeKick_AttackNoController>},
    {XGoalTypeEnum::DefenceWallIdle, goalClass<XGoal_DefenceWallIdle>},
    {XGoalTypeEnum::DefenceWallJump, goalClass<XGoal_DefenceWallJump>},
    {XGoalTypeEnum::Run2FreeQuicklyKick, goalClass<XGoal_Run2FreeQuicklyKick>},
    {XGoalTypeEnum::Squat2FreeQuicklyKick, goalClass<XGoal_Squat2FreeQuicklyKick>},
    {XGoalTypeEnum::Idle2FreeQuicklyKick, goalClass<XGoal_Idle2FreeQuicklyKick>},
    {XGoalTypeEnum::WaitFreeKick, goalClass<XGoal_WaitFreeKick>},
};

}  // namespace

extern const std::span<const GoalKind> freeKickPlaceGoals = kinds;
