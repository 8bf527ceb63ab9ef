// Goals and others move a footballer about, but his way changes no faster than his body can follow. He is led back to
// where the last two pictures would have him.
#include "animation/avatar.h"
#include "config/settings/switches.h"
#include "config/tables/dribble.h"
#include "config/tables/flags.h"
#include "match/game_match.h"
#include "match/kinds/benches/bench.h"
#include "match/player/collisions.h"
#include "match/player/questions.h"
#include "match/touches/area_checker.h"
#include "modules/goal_tables.h"

namespace {

/// His step in the last picture, and how the step that he wants now differs.
struct Step {
    explicit Step(const Player& player)
        : player(player), last(player.renderPosition - player.lastRenderPosition),
          wanted(player.position() - player.renderPosition), change(wanted - last) {}

    const Player& player;
    const XVector3 last, wanted, change;
};

void leadBack(Player& player, XVector3 step) {
    player.setPosition(player.renderPosition + step);
    player.motionEntity.pTimeBeBlendPosOffset = player.match->realTimePassed;
    player.motionEntity.pBePhysicShoveByWho = nullptr;
}

const XGoalTypeEnumConfigItem* rowOf(const Player& player) {
    return XGoalTypeEnumModule::Instance().getChildGoalCfg(player.executionCom.mCurrentActionGoalType);
}

/// From m/s² to the metres by which his step may change from one frame to the next.
XNumber inAFrame(XNumber acceleration) { return acceleration * SyncSetting::interval * SyncSetting::interval; }

// ---- the same in all directions ----

/// In m/s². Who has been led back once already has more room.
XNumber limitFor(const Player& player) {
    const bool again = player.motionEntity.pBeBlendPosOffsetThisTime();
    const XGoalTypeEnumConfigItem* const row = rowOf(player);
    if (!row) return again ? 48 : 40;
    if (isInKickAnimation(player))
        return again ? row->AccelerationAfterCorrectionWithBall : row->AccelerationBeforeCorrectionWithBall;
    const auto* const dribble = player.A3DChecker_Dribble ? player.A3DChecker_Dribble->LastDribbleCfg : nullptr;
    if (dribble && row->DribbleTouchBall && dribble->ActionAccLmt > 0 &&           // most touches have no limit of their own
        (dribble->FixSpeedto_low || dribble->FixSpeedto_Normal || dribble->FixSpeedto_SpdU)) return dribble->ActionAccLmt;
    return again ? row->AccelerationAfterCorrectionWithoutBall : row->AccelerationBeforeCorrectionWithoutBall;
}

void blendByOffset(Player& player) {
    const Step step(player);
    const XNumber limit = inAFrame(limitFor(player));
    if (step.change.magnitude() <= limit) return;
    XVector3 allowed = step.last + step.change.normalized() * limit;
    // Straight on he may be as fast as he wants to.
    const XNumber length = step.wanted.magnitude(), before = step.last.magnitude();
    if (XVector3::Dot(step.wanted, step.last.normalized()) >= length * 0.707_x && before - limit / 2 < length &&
        length < before + limit / 2) allowed = allowed.normalized() * length;
    leadBack(player, allowed);
}

// ---- by the feet on the ground: he can push himself off them, least when they are half a metre away ----

struct Push {
    XVector2 change;
    bool isEnough = false;                             ///< it is all that he wants
};

/// Within the circle whose diameter is the foot's push.
Push blendPosFeetAccelerate_Limit(XVector2 push, XVector2 wanted) {
    if (XVector2::Angle(push, wanted) >= 90) return {};
    const XVector2 middle = push / 2;
    if (XVector2::Distance(wanted, middle) <= push.magnitude() / 2) return {wanted, true};
    const XVector2 way = wanted.normalized();
    return {way * XVector2::Dot(middle, way) * 2};
}

Push pushOff(const Player& player, QAVBoneType foot, XVector2 wanted) {
    const XNumber most = 1.5_x * SyncSetting::interval;
    const XGoalTypeEnumConfigItem* const row = rowOf(player);
    const XNumber least = std::min(inAFrame(row ? row->AccelerationAfterCorrectionWithoutBall : 48), most);
    const XVector2 way = (player.renderPosition - player.rootAniCtrl->getNodeWorldPosLast(foot)).xz();
    const XNumber apart = way.magnitude();
    const XNumber force = apart < XNumber::half ? XIntMath::Interpolation(apart, 0, XNumber::half, most, least)
                                                : XIntMath::Interpolation(apart, XNumber::half, 1.2_x, least, most);
    return blendPosFeetAccelerate_Limit(way.normalized() * force, wanted);
}

void blendPosFeetAccelerate(Player& player) {
    const Step step(player);
    const XVector2 wanted = step.change.xz();
    const FeetStatus feet = player.motionEntity.feetStatus;
    XVector2 best;
    for (const auto& [foot, status] : {std::pair{QAVBoneType::LeftFoot, FeetStatus::Left},
                                       std::pair{QAVBoneType::RightFoot, FeetStatus::Right}}) {
        const bool isDown = feet == status || feet == FeetStatus::Both;
        const Push push = isDown ? pushOff(player, foot, wanted) : blendPosFeetAccelerate_Limit({}, wanted);
        if (push.isEnough) return;
        if (status == FeetStatus::Left || push.change.magnitude() >= best.magnitude()) best = push.change;
    }
    leadBack(player, step.last + best.x0z());
}

}  // namespace

void blendPosOffset(GameMatch& match) {
    using enum XGoalTypeEnum;
    static constexpr XGoalTypeEnum free[] = {StepBlock1, StepBlock2, StopBlockInDribble, Collision, Idle, DribbleTrain};
    const int method = match.stateConfig ? match.stateConfig->blendOffset : 0;
    if (!FuncSwitchConfig::Singleton().Toggle_BlendPosOffset || dynamic_cast<const BenchMatch*>(&match) || method < 1 || method > 2) return;
    for (Player* player : match.playerList) {
        const XGoalTypeEnum goal = player->executionCom.mCurrentActionGoalType;
        if (method == 2 && goal != Collision) blendPosFeetAccelerate(*player);
        if (method == 1 && !std::ranges::count(free, goal) && !player->IsGk()) blendByOffset(*player);
    }
}
