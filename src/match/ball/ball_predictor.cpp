#include "match/ball/ball_predictor.h"

#include "config/settings/ball.h"

using Type = PredictEquation::Type;

BallPredictor::BallPredictor()
    : equations(BallPhysics::ofSettings()), settings(ConstConfig::share()), r(settings->BallRadius),
      g(settings->GravityValue) {
    verticalPositions.reserve(8192);                   // a resting ball gathers thousands
}

// ---- Making a path ----

void BallPredictor::Reset(XVector3 startPos) {
    predictStartPos = startPos;
    count = 0;
    forgetAnswers();
}

void BallPredictor::ResetPosition(XVector3 startPos) {
    Reset(startPos);
    GetNewEquation()->calculate_stopReset(startPos);
}

PredictEquation* BallPredictor::GetNewEquation() {
    if (count == maxPredictNum) return nullptr;
    PredictEquation& added = equations[count];
    added.startTime = count == 0 ? 0 : equations[count - 1].startTime + equations[count - 1].duration;
    added.duration = 0;
    ++count;
    ++version;
    return &added;
}

void BallPredictor::stop(XVector3 at) {
    if (PredictEquation* rest = GetNewEquation()) rest->calculate_stop(at);
}

/// The last slot is kept for the rest in which every flight ends. When only that is left, the ball rests where it is.
PredictEquation* BallPredictor::newFlight(XVector3 from) {
    if (count < maxPredictNum - 1) return GetNewEquation();
    stop(from);
    return nullptr;
}

void BallPredictor::kick(XVector3 kickVel, XNumber scale, Result* result, const BallRollConfig* cfg) {
    forgetAnswers();
    calculate(predictStartPos, kickVel, result, scale, cfg, settings->GROUNDPOSY, settings->MinBounceVerticalSpeed,
              BounceSlowDown::none, true);
}

void BallPredictor::calculate(XVector3 kickPos, XVector3 kickVel, Result* result, XNumber scale,
                              const BallRollConfig* cfg, XNumber GROUNDPOSY, XNumber MinBounceVerticalSpeed,
                              BounceSlowDown slowDown, bool isFirstCurve) {
    const BallRollConfig& rolling = cfg ? *cfg : settings->rollConfig;
    std::optional<Ball> ball = Ball{kickPos, kickVel};
    for (bool isFirst = isFirstCurve; ball; isFirst = false) {
        // The rotation tells at the first bounce alone.
        if (rolling.needAddRotation) slowDown = BounceSlowDown::aggravatedRotation;
        if (slowDown == BounceSlowDown::aggravatedRotation && !isFirst) slowDown = BounceSlowDown::none;

        const auto [pos, vel] = *ball;
        const bool lies = pos.y <= r && vel.y == 0;    // it cannot bounce, whatever the settings are
        if (lies || isRollNext(pos, vel.y, isFirst, GROUNDPOSY, MinBounceVerticalSpeed)) return rollOut(*ball, scale, rolling);
        const bool isLow = pos.y <= GROUNDPOSY && XIntMath::Abs(vel.y) < CHEATVELY && vel.xz().sqrMagnitude() < 36;
        if (rolling.needCheatJump || isLow) {
            ball = hop(*ball, rolling);
            result = nullptr;
        } else {
            ball = fly(*ball, result, slowDown);
        }
    }
}

/// A flight to the ground and the bounce there. `result` becomes null once it has nothing more to say.
std::optional<BallPredictor::Ball> BallPredictor::fly(Ball ball, Result*& result, BounceSlowDown mode) {
    ball.pos.y = XIntMath::Max(ball.pos.y, r);
    PredictEquation* const segment = newFlight(ball.pos);
    if (!segment) return {};

    Ball landing;
    if (!result || result->type == CurveType::None) {
        result = nullptr;
        segment->calculate_air(ball.pos, ball.vel);
        const XNumber time = segment->duration;
        landing = {ball.pos + ball.vel * time, {ball.vel.x, ball.vel.y - -g * time, ball.vel.z}};
        landing.pos.y = r;
    } else if (result->type == CurveType::AirDrag) {
        if (!result->data_airDrag) result->data_airDrag.emplace();
        segment->calculate_airDrag(ball.pos, ball.vel, *result->data_airDrag);
        landing = {segment->GetPosition(segment->duration), segment->GetSpeed(segment->duration)};
        result->data_airDrag->isFirstEquation = false;
    } else {
        if (result->type == CurveType::Banana) segment->calculate_banana(ball.pos, *result);
        else segment->calculate_through(ball.pos, *result);
        landing = {segment->GetPosition(result->t1), segment->GetSpeed(result->t1)};
        result->type = CurveType::None;
    }
    const XNumber up = -getBounceDampVertical(landing.vel, mode), on = getBounceDampHorizontal(landing.vel, mode);
    landing.vel = {landing.vel.x * on, landing.vel.y * up, landing.vel.z * on};
    return landing;
}

/// Low hops: a parabola on which the ball also slows down as if it rolled, then a bounce with half its vertical speed.
std::optional<BallPredictor::Ball> BallPredictor::hop(Ball ball, const BallRollConfig& cfg) {
    ball.pos.y = XIntMath::Max(ball.pos.y, r);
    const XNumber tUp = ball.vel.y / -g, rise = -g * tUp * tUp / 2;
    const XNumber end = XIntMath::Max(tUp + XIntMath::Sqrt((rise + (ball.pos.y - r)) * 2 / -g), 0);
    XNumber elapsed = 0, speed = ball.vel.xz().magnitude();

    const auto piece = [&](XNumber time, XNumber acceleration) {
        PredictEquation* const segment = newFlight(ball.pos);
        if (!segment) return false;
        const XVector3 damp = ball.vel.ignoreY().normalized() * acceleration;
        segment->duration = time;
        segment->calculate_cheat(ball.pos, ball.vel, damp.x, damp.z);
        ball = {segment->endPos, segment->GetSpeed(time)};
        speed = ball.vel.xz().magnitude();
        return true;
    };
    const auto slowDownTo = [&](XNumber threshold, XNumber acceleration) {
        XNumber time = (threshold - speed) / acceleration;
        if (elapsed + time > end) time = end - elapsed;
        elapsed += time;
        return piece(time, acceleration);
    };
    const XNumber first = cfg.BallRollAccelerationThreshold1, second = cfg.BallRollAccelerationThreshold2,
                  third = cfg.BallRollAccelerationThreshold3;
    if (speed > first && !slowDownTo(first, cfg.BallRollAcceleration0)) return {};
    if (speed > second && !slowDownTo(second, cfg.BallRollAcceleration1)) return {};
    if (elapsed < end && speed > third && !slowDownTo(third, cfg.BallRollAcceleration2)) return {};
    if (elapsed < end && speed > 0 && !slowDownTo(0, cfg.BallRollAcceleration3)) return {};
    if (elapsed < end && !piece(end - elapsed, 0)) return {};
    return Ball{{ball.pos.x, r, ball.pos.z}, {ball.vel.x, -XNumber::half * ball.vel.y, ball.vel.z}};
}

void BallPredictor::rollOut(Ball ball, XNumber scale, const BallRollConfig& cfg) {
    ball = {{ball.pos.x, r, ball.pos.z}, ball.vel.ignoreY()};
    XNumber speed = ball.vel.xz().magnitude();
    const auto slowDownTo = [&](XNumber threshold, XNumber acceleration) {
        const XNumber time = (threshold - speed) / acceleration;
        if (time == 0 && threshold != 0) return true;
        PredictEquation* const segment = newFlight(ball.pos);
        if (!segment) return false;
        const XVector3 damp = ball.vel.normalized() * acceleration;
        segment->duration = time;
        segment->calculate_roll(ball.pos, ball.vel, damp.x, damp.z, scale);
        ball = {segment->endPos, segment->GetSpeed(time)};
        speed = ball.vel.xz().magnitude();
        return true;
    };
    const XNumber first = cfg.BallRollAccelerationThreshold1, second = cfg.BallRollAccelerationThreshold2,
                  third = cfg.BallRollAccelerationThreshold3;
    if (speed > first && !slowDownTo(first, cfg.BallRollAcceleration0)) return;
    if (speed > second && !slowDownTo(second, cfg.BallRollAcceleration1)) return;
    if (speed > third && !slowDownTo(third, cfg.BallRollAcceleration2)) return;
    if (slowDownTo(0, cfg.BallRollAcceleration3)) stop(ball.pos);
}

void BallPredictor::calculate_holding(XVector3 toPos, XNumber deltaTime) {
    PredictEquation* const segment = GetNewEquation();
    if (!segment) return;
    segment->duration = deltaTime;
    segment->calculate_Holding(predictStartPos, toPos);
}

void BallPredictor::reset_delta(XVector3 startPos, XNumber deltaTime) {
    constexpr int remembered = 10;
    forgetAnswers();
    for (int slot = 0; slot < count; ++slot) {
        PredictEquation& segment = equations[slot];
        const bool isAtRest = segment.type == Type::Stop && segment.duration == 0;
        if (!isAtRest && segment.startTime + segment.duration <= deltaTime) continue;
        segment.duration = deltaTime - segment.startTime;
        segment.RefreshPortPos();
        count = slot + 1;
        break;
    }
    if (count > remembered) {
        for (int slot = 0; slot < remembered; ++slot) equations.swap(slot, count - remembered + slot);
        count = remembered;
    }
    for (int slot = 0; slot < count; ++slot) equations[slot].startTime -= deltaTime;
    predictStartPos = startPos;
}

void BallPredictor::copyFrom(const BallPredictor& other) {
    Reset(other.predictStartPos);
    count = other.count;
    for (int slot = 0; slot < count; ++slot) equations[slot].copyFrom(other.equations[slot]);
}

// ---- Asking it ----

const PredictEquation* BallPredictor::GetEquation(XNumber t) const {
    for (int slot = 0; slot < count; ++slot) {
        const PredictEquation& segment = equations[slot];
        if (slot == count - 1 || t < segment.startTime || t < segment.startTime + segment.duration) return &segment;
    }
    return nullptr;
}

const PredictEquation* BallPredictor::GetEquation(XNumber t, int index) const {
    for (int slot = 0; slot < count; ++slot) {
        const PredictEquation& segment = equations[slot];
        if (slot == count - 1) return &segment;
        if (t < segment.startTime) return nullptr;
        if (t < segment.startTime + segment.duration)
            return slot + index >= 0 && slot + index < count ? &equations[slot + index] : nullptr;
    }
    return nullptr;
}

XVector3 BallPredictor::GetPredictPos(XNumber t) const {
    const PredictEquation* const segment = GetEquation(t);
    return segment ? segment->GetPosition(t - segment->startTime) : predictStartPos;
}

XVector2 BallPredictor::GetPredictPos2D(XNumber t, int& slot) const {
    if (count == 0) return predictStartPos.xz();
    for (; slot < count - 1; ++slot)
        if (t < equations[slot].startTime || t < equations[slot].startTime + equations[slot].duration) break;
    return equations[slot].GetPosition2D(t - equations[slot].startTime);
}

XVector3 BallPredictor::GetPredictVelocity(XNumber t) const {
    const PredictEquation* const segment = GetEquation(t);
    return segment ? segment->GetSpeed(t - segment->startTime) : XVector3();
}

XNumber BallPredictor::GetDuration() const {
    return count == 0 ? 0 : equations[count - 1].startTime + equations[count - 1].duration;
}

XVector3 BallPredictor::getEndPos() const { return count == 0 ? predictStartPos : equations[count - 1].GetPosition(0); }

int BallPredictor::getAirCount(XNumber t) const {
    int flights = 0;
    for (int slot = 0; slot < count; ++slot) {
        const PredictEquation& segment = equations[slot];
        flights += segment.isHigh && segment.startTime >= 0 && segment.startTime <= t;
    }
    return flights;
}

bool BallPredictor::isRollBall(int index) const {
    return index >= 0 && index < maxPredictNum && equations[index].roll();
}

XVector3 BallPredictor::getPosByX(XNumber x) const {
    const XNumber start = predictStartPos.x;
    if (count == 0 || x == start) return predictStartPos;
    const XVector3 end = getEndPos();
    if (x == end.x) return end;
    if (x < end.x && x < start) return end.x < start ? end : predictStartPos;
    if (x > end.x && x > start) return end.x > start ? end : predictStartPos;

    XNumber low = 0, high = GetDuration(), middle = high / 2;
    XVector3 found;
    for (int probe = 0; probe < 10; ++probe) {
        found = GetPredictPos(middle);
        if (found.x == x) return found;
        const bool isPassed = (start < x && x < found.x) || (found.x < x && x < start);
        (isPassed ? high : low) = middle;
        middle = (low + high) / 2;
    }
    return {x, found.y, found.z};
}

XNumber BallPredictor::GetPredictTimeByDistance(XNumber distance) const {
    XNumber low = 0, high = GetDuration(), middle = 0;
    if (distance <= 0 || high <= 0) return 0;
    for (int probe = 0; probe < 10; ++probe) {
        middle = (low + high) / 2;
        const XNumber covered = (GetPredictPos(middle) - predictStartPos).xz().magnitude();
        if (covered == distance) break;
        (covered > distance ? high : low) = middle;
    }
    return middle;
}

XVector2 BallPredictor::GetVerticalPos(XVector2 pos) {
    const int key = (pos.y.raw >> 5) * 30000 + (pos.x.raw >> 5);
    if (const XVector2* known = verticalPositions.find(key)) return *known;
    const std::optional<XVector2> found = lookForVertical(pos);
    return found ? *verticalPositions.insert(key, *found).first : pos;
}

/// Nothing when the path has no part to come.
std::optional<XVector2> BallPredictor::lookForVertical(XVector2 pos) const {
    const auto footBeyond = [&](XVector2 end, XVector2 direction) -> std::optional<XVector2> {
        if (direction == XVector2::zero) return {};
        return Math2D::PointToLineSegmentVertical(pos, {end, end + direction * 100});
    };
    const PredictEquation *first = nullptr, *lastRoll = nullptr;
    for (int slot = 0; slot < count; ++slot) {
        const PredictEquation& segment = equations[slot];
        if (segment.type == Type::Roll) lastRoll = &segment;
        if (segment.duration <= 0 || segment.startTime + segment.duration <= 0) continue;
        const XVector2 from = segment.GetPosition2D(0), to = segment.GetPosition2D(segment.duration);
        if (const auto foot = Math2D::PointToLineSegmentVertical(pos, {from, to}))
            return segment.IsArcBall() ? segment.GetVerticalPos(pos) : *foot;
        if (!first) first = &segment;
    }
    if (!first) return {};
    if (const auto foot = footBeyond(first->GetPosition2D(0), -first->GetSpeed(0).xz().normalized())) return foot;
    if (lastRoll)
        if (const auto foot = footBeyond(getEndPos().xz(), lastRoll->GetSpeed(0).xz().normalized())) return foot;
    return pos;
}

// ---- Rules of the ground ----

bool BallPredictor::isRollNext(XVector3 kickPos, XNumber vy, bool isFirstCurve, XNumber GROUNDPOSY,
                               XNumber MinBounceVerticalSpeed) {
    if (isFirstCurve && vy != 0) return false;
    return kickPos.y <= GROUNDPOSY && XIntMath::Abs(vy) < MinBounceVerticalSpeed;
}

/// What certain passes lose beyond the usual, from a speed over the ground on.
static XNumber extraLoss(XVector3 vt, BounceSlowDown mode) {
    const ConstConfig& passes = ConstConfig::Singleton();
    const FootballConfig& ball = FootballConfig::Singleton();
    const auto from = [&](XNumber limit, XNumber loss) { return vt.xz().magnitude() >= limit ? loss : 0; };
    switch (mode) {
        case BounceSlowDown::none: break;
        case BounceSlowDown::pass: return from(passes.pass_bound_power_slowdownLimit, passes.pass_bound_power_slowdown);
        case BounceSlowDown::passThrough:
            return from(passes.passthrough_bound_power_slowdownLimit, passes.passthrough_bound_power_slowdown);
        case BounceSlowDown::aggravatedRotation:
            return from(ball.aggravateRotateBoundPowerSlowdownLimit, ball.aggravateRotateBoundPowerSlowdown);
    }
    return 0;
}

XNumber BallPredictor::getBounceDampVertical(XVector3 vt, BounceSlowDown mode) {
    const XNumber kept = XIntMath::Max(0.58_x, 0.86_x - 0.6_x * ((-vt.y - 0.9_x) / (-vt.y + 6)));
    return mode == BounceSlowDown::none ? kept : XIntMath::Clamp(kept - extraLoss(vt, mode), 0.28_x, 0.56_x);
}

XNumber BallPredictor::getBounceDampHorizontal(XVector3 vt, BounceSlowDown mode) {
    const XNumber impact = XIntMath::Abs(vt.y);
    XNumber kept = 0.95_x;
    if (impact > 1.1_x) {
        const XNumber force = impact * vt.xz().magnitude();
        kept = XIntMath::Max(0.6_x, 1 - 0.95_x * (force + 25) / (force + 250));
    }
    return mode == BounceSlowDown::none ? kept : XIntMath::Clamp(kept - extraLoss(vt, mode), 0.3_x, 0.65_x);
}
