// Passes through the air have the spin that the foot gives them. One that was meant to roll leaves the ground in another
// direction than that of its target, and runs on to it after its flight.
#include "config/settings/constants.h"
#include "config/settings/receiving.h"
#include "config/tables/contact.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/shots.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/player/property.h"
#include "math/geometry2d.h"

KickResult GetPassThroughHighResult(const Player& player, XVector3 velocity, XNumber y0,
                                    const FootballConfig::PassThroughHighAccelerate& c, XNumber axParam) {
    KickResult result = GetPassThroughHighResult(velocity, y0, c, axParam);
    const Area3DDataConfigItem* const touch = player.getCurA3dCfg();
    const XNumber skill = PropertyPercentagePass::calValue(player.property->GetPropertyValue(PropertyType::radian), 1);
    result.w = velocity.magnitude() / (2 * player.ball->radius) * skill;
    result.beta = GetBeta(velocity, touch ? touch->radian_type : 0, result.w);
    return result;
}

namespace {

struct CurledPass {
    const Player& player;
    XVector3 from;                                     ///< where the foot meets the ball
    XVector2 target, landing;                          ///< without spin it comes down at `landing`

    KickResult flight(XVector3 velocity) const {
        const FootballConfig& config = FootballConfig::Singleton();
        return GetPassThroughHighResult(player, velocity, from.y, config.passThroughRollAccelerate,
                                        config.passThroughHigh.ax_roll);
    }
    /// By how much the ball would have to turn at the end of such a flight to run to the target.
    XNumber missesBy(XVector3 velocity) const {
        PredictEquation equation;
        equation.calculate_through(from, flight(velocity));
        const XNumber end = equation.duration;
        return Math2D::Angle_Dir2Dir(equation.GetSpeed(end).xz(), target - equation.GetPosition2D(end));
    }
    /// Whether a plain kick comes down before the target, and fast enough to run on.
    bool goesOn(XVector3 velocity) {
        PredictEquation equation;
        equation.calculate_air(from, velocity);
        landing = equation.GetPosition2D(equation.duration);
        const XNumber way = XVector2::Distance(from.xz(), landing);
        return way >= XNumber::half && XVector2::Distance(from.xz(), target) > way &&
               equation.GetSpeed(equation.duration).magnitude() >=
                   GetBallConfig::Singleton().commonGetBallLimit.vMax.valueHighLevel;
    }
};

const BallRollConfig& rollOf(const Player& player, bool aggravateRotate) {
    const ConstConfig& config = ConstConfig::Singleton();
    if (player.isInActionGoal(XGoalTypeEnum::PassFast)) return config.rollConfigPassFast;
    return aggravateRotate ? FootballConfig::Singleton().aggravateRotateRollConfig : config.rollConfig;
}

}  // namespace

void KickBall_Rool(Player& player, XNumber deltaTime, XVector3 kickVelocity, XVector2 target, bool aggravateRotate) {
    const ConstConfig& config = ConstConfig::Singleton();
    Football& ball = *player.ball;
    const BallRollConfig& roll = rollOf(player, aggravateRotate);
    CurledPass pass{player, ball.GetPredictPos(deltaTime), target, {}};
    if (BallPredictor::isRollNext(pass.from, kickVelocity.y, true, config.GROUNDPOSY, config.MinBounceVerticalSpeed) ||
        pass.from.y > config.BallRadius ||
        !PropertyPercentage2::calValue(player.property->GetPropertyValue(PropertyType::view), 1))
        return ball.Kick(&player, pass.from, kickVelocity, deltaTime, {.roll = &roll});
    const auto kickPlain = [&](const BallRollConfig* how) {
        ball.Kick(&player, pass.from, kickVelocity, SyncSetting::interval, {.roll = how});
    };
    if (!pass.goesOn(kickVelocity)) return kickPlain(&roll);

    XNumber least = -90, most = 90, turn, best = XNumber::MaxValue;
    XVector3 chosen;
    for (int step = 0; step < 10; ++step) {
        turn = (least + most) / 2;
        const XVector3 velocity = kickVelocity.rotate(turn);
        const XNumber off = pass.missesBy(velocity);
        if (step == 0 && XIntMath::Abs(off) > 90) return kickPlain(nullptr);
        (off > 0 ? least : most) = turn;
        if (XIntMath::Abs(off) >= best) continue;
        best = XIntMath::Abs(off);
        chosen = velocity;
    }
    const XVector2 beyond = pass.landing + (pass.landing - pass.from.xz()).rotate(turn);
    if (!player.match->comGround->CheckIn(beyond)) return kickPlain(&roll);
    KickResult result = pass.flight(chosen);
    ball.Kick(&player, pass.from, chosen, SyncSetting::interval, {.result = &result, .roll = &roll});
}
