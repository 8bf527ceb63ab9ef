// Where a footballer can meet a moving ball at all: the beginning of every run to it.
#include "config/settings/running.h"
#include "config/tables/free_move.h"
#include "football/footballer_card.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/running/arrival.h"
#include "match/running/arrival_times.h"
#include "match/running/free_move.h"
#include "match/team/match_team.h"

using Run = CommonRunToPoint;

bool Run::IsHightBall(const Football& ball) {
    const PredictEquation* const segment = ball.GetPredictEquation(0);
    return segment && segment->isHigh;
}

bool Run::IsPassThroughBall(const Player& player) {
    const Player* const kicker = player.ball->pLastKickPlayer();
    return player.ball->isPassThroughKickBall() && kicker && kicker->team == player.team;
}

// ---- who is there first ----

XNumber Run::fastReachPointTime(const Player& player, XVector2 end, XNumber fastTime, bool isUseTable) {
    return getFreemoveArriveTimeTableAndSpeed(player, end, isUseTable) + fastTime;
}

/// How far the point still lies ahead of the ball at a time.
static XNumber ahead(const Football& ball, XVector2 point, XNumber time, XVector2 way) {
    return XVector2::Dot(point - ball.GetPredictPos(time).xz(), way);
}

bool Run::isFasterThanBall(const Player& player, XVector2 reachPoint, XNumber fastTime, bool isUseTable) {
    const Football& ball = *player.ball;
    XNumber time = fastReachPointTime(player, reachPoint, fastTime, isUseTable);
    if (ball.lastKickParam.biographyPointType != BiographyPointType::None)
        time += RunToPointConfig::Singleton().passCenterTimeUnhurried;
    return ahead(ball, reachPoint, time, ball.curVelDirectionH) >= 0;
}

bool Run::isFasterThanBall2(const Player& player, XVector2 reachPoint, XVector2 ballDir, XNumber& dis,
                            XNumber fastTime) {
    const XNumber time = fastReachPointTime(player, reachPoint, fastTime, true);
    dis = XVector2::Distance(reachPoint, player.ball->GetPredictPos(time).xz());
    return ahead(*player.ball, reachPoint, time, ballDir) >= 0;
}

bool Run::isFasterThanBallAndReceiver(const Player& player, const Player* receiver, XVector2 reachPoint,
                                      XVector3 ballVelocity) {
    const XNumber time = getFreemoveArriveTimeTableAndSpeed(player, reachPoint, true);
    return ahead(*player.ball, reachPoint, time, ballVelocity.xz()) >= 0 &&
           (!receiver || time <= getFreemoveArriveTimeTableAndSpeed(*receiver, reachPoint, true));
}

static XNumber steadily(const Player& player, XVector2 point, XNumber speed, XNumber extraTime) {
    return XVector2::Distance(player.position2D(), point) / speed + extraTime;
}
bool Run::isFasterThanBall(const Player& player, XVector2 reachPoint, XNumber speed, XNumber extraTime) {
    const Football& ball = *player.ball;
    return ahead(ball, reachPoint, steadily(player, reachPoint, speed, extraTime), ball.curVelDirectionH) > 0;
}
bool Run::isSlowerThanBall(const Player& player, XVector2 reachPoint, XNumber speed, XNumber dis2cross, XNumber extraTime) {
    const Football& ball = *player.ball;
    const XVector2 way = ball.curVelDirectionH;
    return ahead(ball, reachPoint + way * dis2cross, steadily(player, reachPoint, speed, extraTime), way) < 0;
}

bool Run::IsRollNoUrgency(const Player& player) {
    const Player* const opponent = player.oppTeam->GetNearest(player.position());
    if (!opponent || XVector2::Distance(opponent->position2D(), player.position2D()) < 2) return false;
    if (player.WhetherGetBall == WhetherGetBall::NotGetBall) return true;
    const XVector2 way = player.ball->curVelDirectionH;
    const XVector2 before = player.ball->GetBasePositionPre() - way * 0.2_x;
    return XVector2::Dot(player.motionEntity.pMoveTargetPoint.xz() - before, way) > 0;
}

// ---- a ball in the air ----

namespace {

XNumber jump(const Player& player) { return player.property->GetPropertyValue(PropertyType::jump); }

/// An opponent will be where it comes down.
bool isUrgency(const Player& player) {
    const XVector2 place = player.ball->GetBasePositionPre();
    return std::ranges::any_of(player.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(opponent->positionAfter200ms.xz(), place) < 6;
    });
}

/// Looks through the heights at which he can play it, as it rises and falls, for the first place that he reaches in time.
class InTheAir {
  public:
    InTheAir(const Player& player, RunToPointType type, bool isComfortable, bool halfAir)
        : player(player), type(type), isComfortable(isComfortable), halfAir(halfAir),
          lower(RunToPointModule::lowerBy(jump(player))) {}

    std::optional<XVector3> judgeCurve(const PredictEquation& flight) {
        const auto& bands = RunToPointModule::Instance();
        const int count = bands.GetOrderCount();
        const XVector3 top = flight.GetHighestPosition();
        found.reset();
        const auto at = [&](XNumber height, bool isFalling) {
            XNumber time;
            return flight.GetPositionByHeight(height, time, isFalling);
        };
        const auto look = [&](XNumber low, XNumber high, bool isFalling, bool fromAbove) {
            if (top.y < low) return false;
            const XVector3 bottom = at(low, isFalling), upper = top.y >= high ? at(high, isFalling) : top;
            // Who is comfortable takes the ball at the lower end; a ball that does not get so high is met at its top.
            const bool highFirst = isFalling && (fromAbove || top.y < high);
            return highFirst ? between(upper, bottom) : between(bottom, upper);
        };
        for (int order = 1; order <= count; ++order)
            if (const auto* const band = bands.GetDataByTypeAndOrder(type, order))
                if (look(band->heightmin - lower, band->heightmax - lower, false, false)) return found;
        for (int step = 1; step <= count; ++step) {
            const auto* const band = bands.GetDataByTypeAndOrder(type, isComfortable ? step : count + 1 - step);
            if (!band) continue;
            XNumber low = band->heightmin - lower, high = band->heightmax - lower;
            if (!isComfortable) {                      // he stretches as far as he can
                const XNumber tall = player.propertyA ? XNumber(player.propertyA->height) / 175 : XNumber::one;
                low *= tall;
                high = halfAir ? 1.2_x : high * tall;
            }
            if (look(low, high, true, !isComfortable)) return found;
        }
        return {};
    }

  private:
    const Player& player;
    const RunToPointType type;
    const bool isComfortable, halfAir;
    const XNumber lower;
    std::optional<XVector3> found;

    bool isInTime(XVector3 place) const {
        return Run::isFasterThanBall(player, place.xz(), RunToPointConfig::Singleton().passHighFastThanBall, false);
    }
    /// The first end, or the first place in between from which on he is in time.
    bool between(XVector3 first, XVector3 second) {
        if (isInTime(first)) {
            found = first;
            return true;
        }
        if (!isInTime(second)) return false;
        for (int halving = 0; halving < 6; ++halving) {
            found = (first + second) / 2;
            (isInTime(*found) ? second : first) = *found;
        }
        return true;
    }
};

int slotOf(const BallPredictor& path, const PredictEquation* segment) {
    for (int slot = 0; slot < path.count; ++slot) if (&path.equations[slot] == segment) return slot;
    return 0;
}

std::optional<XVector3> judgeRun2Point_AirBall_OneStep(const Player& player, RunToPointType type, bool isComfortable,
                                                       bool halfAir) {
    const BallPredictor& path = *player.ball->mBallPredictor;
    const PredictEquation* const now = player.ball->GetPredictEquation(0);
    if (!now) return {};
    InTheAir judge(player, type, isComfortable, halfAir);
    std::optional<XVector3> place = judge.judgeCurve(*now);
    for (int slot = slotOf(path, now) + 1; !place && slot < path.count && !path.equations[slot].roll(); ++slot)
        place = judge.judgeCurve(path.equations[slot]);
    return place;
}

/// How far before him a touch at this height lies.
XNumber GetDisCorrect(const Player& player, const RuntoPointDataConfigItem& band) {
    const bool runs = player.motionEntity.moveState == MoveState::ForwardMove && player.SpeedValue > 4;
    return !runs ? band.z_stand : player.SpeedValue > 7 ? band.z_highspeed : band.z_run;
}

}  // namespace

// ---- any ball ----

std::optional<XVector3> Run::GetBasicPointCalc(Player& player, RunToPointType type, bool isBackMove, bool halfAir) {
    const Football& ball = *player.ball;
    if (ball.curVelocity.magnitude() < 0.1_x) return ball.GetBasePositionPre().x0z();
    if (!IsHightBall(ball)) {
        auto place = judgeRun2Point_RollBall(player);
        if (!isBackMove || !place || !FreeMoveTypeMoudle::Instance().IsMoveStateByHash(player.animation.hash, MoveState::ForwardMove))
            return place;
        const XVector3 way = player.position() - *place;
        if (XVector2::Angle(player.Forward2D, -way.xz()) >= 30) return place;
        const XNumber fast = player.SpeedValue / FreeMoveConfig::Singleton().FreeMoveSpeedUpSpeed;
        return *place + way.normalized() * XIntMath::Min(0.6_x, 0.3_x + 0.3_x * fast);
    }
    const bool isComfortable = !isUrgency(player) && !halfAir;
    const auto place = judgeRun2Point_AirBall_OneStep(player, type, isComfortable, halfAir);
    if (!place) return judgeRun2Point_RollBall(player);
    if (!isBackMove) return place;
    const auto& bands = RunToPointModule::Instance();
    const XNumber lower = RunToPointModule::lowerBy(jump(player));
    for (int order = 1; order <= bands.GetOrderCount(); ++order) {
        const auto* const band = bands.GetDataByTypeAndOrder(type, order);
        if (band && band->heightmin - lower <= place->y && place->y <= band->heightmax - lower)
            return *place + ball.curVelocity.ignoreY().normalized() * GetDisCorrect(player, *band);
    }
    return place;
}

XVector3 Run::GetBasicPoint(Player& player, RunToPointType type, bool isBackMove, bool halfAir) {
    Football& ball = *player.ball;
    if (ball.resetThisTime()) return ball.position;
    std::optional<XVector3> place = GetBasicPointCalc(player, type, isBackMove, halfAir);
    if (!place) {
        const PredictEquation* const now = ball.GetPredictEquation(0);
        if (!ball.IsHighBall(now)) {
            place = ball.GetVerticalPos(player.position2D(), true).x0z();
        } else {                                       // where it begins to roll out
            const BallPredictor& path = *ball.mBallPredictor;
            for (int slot = slotOf(path, now); slot < path.count; ++slot)
                if (!ball.IsHighBall(&path.equations[slot])) place = path.equations[slot].GetPosition(0).ignoreY();
        }
    }
    return beforeItBounces(player, GetWishMinSpeedPoint(ball, place).xz()).x0z();
}

XVector2 Run::GetCommonRunToPointBasicPoint(Player& player, RunToPointType type, bool isBackMove) {
    return AvoidTargetPointOutRange(*player.match, GetBasicPoint(player, type, isBackMove, false)).xz();
}

XVector2 Run::GetVagueStopBallPoint(Player& player, XVector2 passTarget, bool isPre, bool isPassThrough, bool isAttack) {
    if (isAttack && !isPassThrough) return judgeRun2Point_RollBallCalcAttack(player, passTarget).xz();
    const auto place = judgeRun2Point_RollBallCalcDefence(player, isPre);
    return place ? place->xz() : player.ball->getPredictEndPos().xz();
}

XVector3 Run::AvoidTargetPointOutRange(const GameMatch& match, XVector3 targetPoint) {
    const GroundData& pitch = *match.groundData;
    if (pitch.CheckIn(targetPoint.xz())) return targetPoint;
    return GroundDataConfig::RectData{pitch.pLeftUp(), pitch.pRightDown()}.VerticalPoint(targetPoint.xz()).x0z();
}

// ---- corrections ----

namespace {

/// Of twenty points of the ball's way between two distances, the best at which he is before the ball.
template <class Better>
XVector2 sample(const Player& player, XVector2 otherwise, XNumber from, XNumber to, XNumber best, Better isBetter) {
    const Football& ball = *player.ball;
    const XNumber begin = ball.GetBallRunTimeByDistance(from), span = ball.GetBallRunTimeByDistance(to) - begin;
    if (span <= 0) return otherwise;
    for (int i = 0; i < 20; ++i) {
        const XNumber time = begin + span * (XNumber(i) / 20);
        const XVector2 place = ball.GetPredictPos(time).xz();
        const XNumber his = getFreeMoveArriveTimePassThrough(player, place, true, false);
        if (his >= time || !isBetter(his, best)) continue;
        best = his;
        otherwise = place;
    }
    return otherwise;
}

}  // namespace

XVector2 Run::GetSpeedPoint(const Player& player, XVector2 ballTarget) {
    const Football& ball = *player.ball;
    const XVector2 way = ball.curVelDirectionH, toTarget = ballTarget - ball.position2D();
    const XNumber distance = toTarget.magnitude();
    if (XVector2::Dot(way, ballTarget + way * distance - ball.position2D()) <= 0) return ball.position2D();
    const XNumber to = XVector2::Dot(way, toTarget) > 0 ? distance : XNumber();
    return sample(player, ballTarget, 0, to, 0, std::greater<XNumber>());
}

/// The more his run crosses the pass, the wider he looks.
XVector2 Run::GetPassThorughPoint(const Player& player, XVector2 ballTarget) {
    const Football& ball = *player.ball;
    const XVector2 way = ball.curVelDirectionH, toTarget = ballTarget - ball.position2D();
    const XNumber distance = toTarget.magnitude();
    const XNumber angle = XVector2::Angle(ballTarget - ball.lastKickData.lastKickPos.xz(), ballTarget - player.position2D());
    const XNumber range = 2 - 2 * XIntMath::Abs(90 - angle) / 90;
    if (XVector2::Dot(way, ballTarget + way * range - ball.position2D()) <= 0) return ball.position2D();
    XNumber from = distance - range, to = distance + range;
    if (from <= 0) {
        to = XVector2::Dot(way, toTarget) > 0 ? to : range - distance;
        from = 0;
    }
    return sample(player, ballTarget, from, to, XNumber::MaxValue, std::less<XNumber>());
}
