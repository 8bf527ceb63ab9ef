/*
 * Describes one stretch of the ball's path by formulas: for each axis a * t * t + b * t + c, with
 * t counted from the start of the segment even in later pieces. A solver fills the pieces and
 * type, then setOnly or finishArc has RefreshPortPos store both end points. Queries at either end
 * read those stored points and other times go through GetCurve to a piece, so a change to a piece
 * or to duration has to end with RefreshPortPos. The searches solve the same formulas backwards
 * for a time.
 */
#include "match/ball/flight_segment.h"

#include "config/settings/constants.h"

BallPhysics BallPhysics::ofSettings() {
    const ConstConfig& settings = ConstConfig::Singleton();
    return {settings.BallRadius, settings.GravityValue};
}

// ---- One piece ----

/// The square of a time. It has few bits left after the point, so up to 10 s it is carried in thousandths.
struct SquareOfTime {
    // For 0.05 s this holds 2.5 where the plain square would be 0.0025. At 10 s it holds 100000,
    // and longer times take the plain square so that it does not grow on from there.
    explicit SquareOfTime(XNumber t) : t(t), isShort(t <= 10), square(isShort ? 1000 * t * t : t * t) {}
    XNumber operator()(const FlightAxis& motion) const {
        const XNumber bent = motion.a * square;
        return (isShort ? bent / XNumber::thousand : bent) + motion.b * t + motion.c;
    }

  private:
    XNumber t;
    bool isShort;
    // Computed from isShort, so isShort has to stay declared before it.
    XNumber square;
};

XVector3 ShootSolution::GetPosition(XNumber t) const {
    if (t == 0) return {fX.c, fY.c, fZ.c};             // exactly what the formulas give: every segment asks for its start
    const SquareOfTime at(t);
    return {at(fX), at(fY), at(fZ)};
}

XVector2 ShootSolution::GetPosition2D(XNumber t) const {
    const SquareOfTime at(t);
    return {at(fX), at(fZ)};
}

// ---- Where and how fast ----

const ShootSolution& PredictEquation::GetCurve(XNumber t) const {
    // A time right on a seam belongs to the earlier piece, and one past the end to the last piece.
    int piece = 0;
    while (piece < curveCount - 1 && t > curves[piece].tTo) ++piece;
    return curves[piece];
}

XVector3 PredictEquation::GetPosition(XNumber t) const {
    if (t == 0 || type == Type::Stop || curveCount == 0) return startPos;
    return t == duration ? endPos : GetCurve(t).GetPosition(t);
}

XVector2 PredictEquation::GetPosition2D(XNumber t) const {
    if (t == 0 || type == Type::Stop || curveCount == 0) return startPos.xz();
    return t == duration ? endPos.xz() : GetCurve(t).GetPosition2D(t);
}

XNumber PredictEquation::GetHighestTime() const {
    if (type == Type::AirDrag) return tHighest;
    const FlightAxis& y = curves[0].fY;
    // Half of -b / a, which with b = 10 and a = -5 gives 1 s. The first piece has to bend in
    // height, since its a is the divisor.
    return -1000 * y.b / y.a / 2 / 1000;               // the factor keeps three more decimals
}

XVector3 PredictEquation::GetHighestPosition() const {
    const XNumber time = GetHighestTime();
    return GetCurve(time).GetPosition(time);
}

void PredictEquation::RefreshPortPos() {
    startPos = GetCurve(0).GetPosition(0);
    endPos = type == Type::Stop ? startPos : GetCurve(duration).GetPosition(duration);
}

// ---- Solvers ----

void PredictEquation::setOnly(Type kind, FlightAxis x, FlightAxis y, FlightAxis z) {
    // duration has to be set before, by the solver or its caller: calculate_roll, calculate_cheat
    // and calculate_Holding do not work it out.
    curves[0] = {duration, 0, duration, x, y, z};
    curveCount = 1;
    type = kind;
    isHigh = false;
    RefreshPortPos();
}

void PredictEquation::calculate_air(XVector3 p, XVector3 v) {
    const XNumber tUp = v.y / -physics.g;
    // Height of the highest point above a ball lying on the ground. With g = -10 and a start from
    // there at 5 m/s upwards: 0.5 s up, 1.25 m high, the root of 1.25 * 2000 is 50, so 0.5 s down
    // and a duration of 1 s.
    const XNumber top = -physics.g * tUp * tUp / 2 + (p.y - physics.r);
    // The square root moves in steps of 1/32: the factors keep four more decimals below it.
    duration = tUp + XIntMath::Sqrt(top * (20000 / -physics.g)) / 100;
    setOnly(Type::Air, {0, v.x, p.x}, {physics.g / 2, v.y, p.y}, {0, v.z, p.z});
    isHigh = GetHighestPosition().y >= 1.6_x;
}

void PredictEquation::calculate_roll(XVector3 p, XVector3 v, XNumber dampX, XNumber dampZ, XNumber scale) {
    // The damping is a signed acceleration and must oppose the speed to slow the ball: 6 m/s with
    // -2 and a scale of 1 comes to rest after 3 s and 9 m. The height of p is ignored.
    setOnly(Type::Roll, {dampX / 2 * scale, v.x, p.x}, {0, 0, physics.r}, {dampZ / 2 * scale, v.z, p.z});
}

void PredictEquation::calculate_cheat(XVector3 p, XVector3 v, XNumber dampX, XNumber dampZ) {
    setOnly(Type::Cheat, {dampX / 2, v.x, p.x}, {physics.g / 2, v.y, p.y}, {dampZ / 2, v.z, p.z});
}

void PredictEquation::calculate_Holding(XVector3 from, XVector3 to) {
    const auto even = [&](XNumber start, XNumber end) { return FlightAxis{0, (end - start) / duration, start}; };
    setOnly(Type::Holding, even(from.x, to.x), even(from.y, to.y), even(from.z, to.z));
}

void PredictEquation::calculate_stop(XVector3 p) { calculate_stopReset({p.x, physics.r, p.z}); }

void PredictEquation::calculate_stopReset(XVector3 p) { setOnly(Type::Stop, {0, 0, p.x}, {0, 0, p.y}, {0, 0, p.z}); }

void PredictEquation::finishArc(Type kind, int pieces) {
    // Count and type come first, because GetHighestPosition looks up its time by type and its
    // piece by count.
    curveCount = pieces;
    type = kind;
    isHigh = GetHighestPosition().y >= 1.6_x;
    RefreshPortPos();
}

void PredictEquation::calculate_banana(XVector3 p, const KickResult& ret) {
    const XVector3 a = ret.a, v = ret.v;
    const XNumber t0 = ret.t0, t2 = ret.t2, lift = a.y * ret.y_q + physics.g;
    // After t2 the curl is weaker, after the highest point the lift.
    const auto weakCurl = [&](XNumber a, XNumber v, XNumber p) {
        // Place and speed join without a jump at t2. With a = 4, z_q = 0.5, t2 = 1 and both v and
        // p at 0, the new motion is t * t + 2 * t - 1: at 1 s it gives 2 m and 4 m/s, as the old
        // one does.
        return FlightAxis{a * ret.z_q / 2, v + a * t2 * (1 - ret.z_q), p + a * (ret.z_q - 1) * t2 * t2 / 2};
    };
    const FlightAxis x{a.x / 2, v.x, p.x}, y{(a.y + physics.g) / 2, v.y, p.y}, z{a.z / 2, v.z, p.z};
    const FlightAxis weakX = weakCurl(a.x, v.x, p.x), weakZ = weakCurl(a.z, v.z, p.z);
    const FlightAxis weakY{lift / 2, -lift * t0, v.y * t0 / 2 + p.y + lift * t0 * t0 / 2};

    // The two changes come in either order, so the middle piece has just the earlier one. If both
    // fall together it has no length.
    const bool liftFirst = t0 <= t2;
    const XNumber first = liftFirst ? t0 : t2, second = liftFirst ? t2 : t0;
    duration = ret.t1;
    tHighest = t0;
    curves[0] = {first, 0, first, x, y, z};
    curves[1] = liftFirst ? ShootSolution{second - first, first, second, x, weakY, z}
                          : ShootSolution{second - first, first, second, weakX, y, weakZ};
    curves[2] = {duration - second, second, duration, weakX, weakY, weakZ};
    finishArc(Type::Banana, 3);
}

void PredictEquation::calculate_through(XVector3 p, const KickResult& ret) {
    const XVector3 a = ret.a, v = ret.v;
    const XNumber t0 = ret.t0, t1 = ret.t1;
    const XNumber slowing = XNumber::half * a.xz().magnitude() * t1;
    const XNumber meanSpeed = v.xz().magnitude() - slowing;
    const XNumber distance = v.xz().magnitude() * t1 - slowing * t1;
    // The spin bows the path to the side and brings it back to the straight line at the end.
    const XNumber k = 0.65_x / 430, s = XIntMath::Sin(ret.beta), c = XIntMath::Cos(ret.beta);
    // As distance is meanSpeed * t1, both terms of the spin cancel at t1. With 10 m/s and 2 s the
    // bow follows -10 * t * t + 20 * t: 0 at the start, largest at 1 s, 0 at the end.
    const FlightAxis x{XNumber::half * a.x + -k * ret.w * meanSpeed * s, v.x + k * ret.w * distance * s, p.x};
    const FlightAxis z{XNumber::half * a.z + -k * ret.w * meanSpeed * c, v.z + k * ret.w * distance * c, p.z};
    const XNumber rise = XIntMath::Abs(v.y), top = p.y + rise / 2 * t0;

    w = ret.w;
    duration = t1;
    tHighest = t0;
    curves[0] = {t0, 0, t0, x, {-a.y / 2, rise, p.y}, z};
    // The height is top - ay2 / 2 * (t - t0) squared, multiplied out, so the fall starts from the
    // top without a jump and with no upward speed.
    curves[1] = {t1 - t0, t0, t1, x,
                 {-XNumber::half * ret.ay2, ret.ay2 * t0, top - XNumber::half * t0 * t0 * ret.ay2}, z};
    finishArc(Type::ThroughHigh, 2);
}

// ---- Corrections ----

void PredictEquation::cheatAngle(XNumber angle, XVector2 pos0) {
    const XNumber c = XIntMath::Cos(-angle), s = XIntMath::Sin(-angle);
    const auto turn = [&](XNumber& x, XNumber& z) {
        const XNumber oldX = x;
        x = x * c - z * s;
        z = z * c + oldX * s;
    };
    for (int i = 0; i < curveCount; ++i) {
        FlightAxis &x = curves[i].fX, &z = curves[i].fZ;
        // Only c is a place and has to be taken relative to the centre; a and b are directions and
        // just turn.
        x.c -= pos0.x, z.c -= pos0.y;
        turn(x.a, z.a), turn(x.b, z.b), turn(x.c, z.c);
        x.c += pos0.x, z.c += pos0.y;
    }
    RefreshPortPos();
}

void PredictEquation::calCheatForward(XVector3 by) {
    curves[0].fX.c += by.x, curves[0].fY.c += by.y, curves[0].fZ.c += by.z;
    RefreshPortPos();
}

void PredictEquation::calCheatForward(XVector3 begin, XVector3 end) {
    const auto shift = [&](FlightAxis& motion, XNumber from, XNumber to) {
        // The shift grows evenly: from 0.2 to 1 m over 2 s adds 0.2 to c and 0.4 to b, which makes
        // 1 m at the end. duration must not be 0.
        motion.b += (to - from) / duration;
        motion.c += from;
    };
    shift(curves[0].fX, begin.x, end.x), shift(curves[0].fY, begin.y, end.y), shift(curves[0].fZ, begin.z, end.z);
    curves[0].duration = duration;
    RefreshPortPos();
}

void PredictEquation::calOffset(XNumber dt) {
    startTime += dt;
    duration -= dt;
    for (FlightAxis* motion : {&curves[0].fX, &curves[0].fY, &curves[0].fZ}) {
        // The same path, with time counted from dt on. c has to come first, since it needs the old
        // b. With a = -1, b = 6, c = 0 and dt = 1, c becomes 5 and b 4: after 2 s that is 9, as
        // before after 3 s.
        motion->c += motion->a * dt * dt + motion->b * dt;
        motion->b += 2 * motion->a * dt;
    }
    curves[0].duration = duration;
    RefreshPortPos();
}

void PredictEquation::copyFrom(const PredictEquation& other) {
    type = other.type;
    curveCount = other.curveCount;
    startTime = other.startTime;
    duration = other.duration;
    startPos = other.startPos;
    endPos = other.endPos;
    w = other.w;
    isHigh = other.isHigh;
    tHighest = other.tHighest;
    // Pieces beyond those copied keep what this segment held before. At least one is copied, even
    // from a segment that counts none, and physics is not copied at all.
    std::copy_n(other.curves.begin(), std::max(curveCount, 1), curves.begin());
}

// ---- Searches ----

const ShootSolution* PredictEquation::pieceAtHeight(XNumber h, bool isAfterPoint) const {
    if (curveCount == 1) return &curves[0];
    for (int i = 0; i < curveCount; ++i) {
        const XNumber start = curves[i].GetPosition(curves[i].tFrom).y, end = curves[i].GetPosition(curves[i].tTo).y;
        if (isAfterPoint ? end <= h && h <= start : start <= h && h <= end) return &curves[i];
    }
    return nullptr;
}

XVector3 PredictEquation::GetPositionByHeight(XNumber h, XNumber& time, bool isAfterPoint) const {
    const XNumber highest = GetHighestTime();
    time = isAfterPoint ? duration : 0;
    if (h >= GetPosition(highest).y) {
        time = highest;
    } else if (h > physics.r) {
        if (const ShootSolution* piece = pieceAtHeight(h, isAfterPoint)) {
            const FlightAxis& y = piece->fY;
            const XNumber root = XIntMath::Sqrt(XIntMath::Max(y.b * y.b - 4 * y.a * (y.c - h), 0));
            // a is negative in flight, so subtracting the root gives the later time. With a = -5,
            // b = 10, c = 0 and h = 3.75 the root is 5: 0.5 s on the way up, 1.5 s on the way
            // down.
            time = (isAfterPoint ? -y.b - root : -y.b + root) / (2 * y.a);
        }
    }
    time = XIntMath::Clamp(time, 0, duration);
    const XVector3 there = GetPosition(time);
    return {there.x, h, there.z};
}

XVector3 PredictEquation::GetPositionByX(XNumber x, XNumber& time) const {
    // -1 together with a zero vector means not found, so a caller has to look at time.
    time = -1;
    for (int i = 0; i < curveCount; ++i) {
        const ShootSolution& piece = curves[i];
        const XNumber from = piece.GetPosition(piece.tFrom).x, to = piece.GetPosition(piece.tTo).x;
        if (x < XIntMath::Min(from, to) || x > XIntMath::Max(from, to)) continue;

        const FlightAxis& motion = piece.fX;
        const XNumber below = motion.b * motion.b - 4 * motion.a * (motion.c - x);
        if (motion.a == 0 || below < 0) return {};
        const XNumber root = XIntMath::Sqrt(below);
        for (const XNumber found : {(root - motion.b) / (2 * motion.a), (-motion.b - root) / (2 * motion.a)}) {
            if (found < piece.tFrom || found > piece.tTo) continue;
            time = found;
            return piece.GetPosition(found);
        }
        return {};
    }
    return {};
}

bool PredictEquation::IsExistVertical(XVector2 pointA, XVector2 pointB, XVector2 point) {
    const XVector2 along = pointB - pointA;
    // True if the foot of the perpendicular from point lies between A and B, ends included: the
    // two products then differ in sign or one is 0.
    return XVector2::Dot(along, pointA - point) * XVector2::Dot(along, pointB - point) <= 0;
}

XVector2 PredictEquation::GetVerticalPos(XVector2 point) const {
    XVector2 end;
    for (int i = 0; i < curveCount; ++i) {
        XVector2 a = curves[i].GetPosition2D(curves[i].tFrom);
        XVector2 b = end = curves[i].GetPosition2D(curves[i].tTo);
        if (!IsExistVertical(a, b, point)) continue;
        // On the straight line between the piece's ends, not on its curve.
        XVector2 middle = (a + b) / 2;
        // Six halvings leave 1/64 of the line, so the middle is at most 1/128 off: 0.1 m on a
        // piece of 12.8 m.
        for (int halving = 0; halving < 6; ++halving) {
            if (IsExistVertical(a, middle, point)) b = middle;
            else if (IsExistVertical(middle, b, point)) a = middle;
            middle = (a + b) / 2;
        }
        return middle;
    }
    return end;
}

bool PredictEquation::IsCrossEquation(XVector2 point, XVector2 dir) const {
    // The signs differ if start and end lie on opposite sides of the line through point. The curve
    // between is not looked at, and an end right on the line gives 0, which is no crossing.
    const XNumber start = Math2D::Angle_Dir2Dir(dir, point - GetPosition2D(0));
    const XNumber end = Math2D::Angle_Dir2Dir(dir, point - GetPosition2D(duration));
    return start * end < 0;
}

XNumber PredictEquation::GetAxisTime(int axis, XNumber p) const {
    const XNumber still = 0.1_x, none = -1;            // slower changes than this do not count
    XNumber start = 0;
    for (int i = 0; i < curveCount; ++i) {
        const ShootSolution& piece = curves[i];
        const auto& [a, b, c] = axis == 1 ? piece.fX : axis == 2 ? piece.fY : piece.fZ;
        const XNumber end = start + piece.duration, bend = XIntMath::Abs(a), slope = XIntMath::Abs(b);
        const auto inside = [&](XNumber t) { return start <= t && t <= end; };

        XNumber found = none;
        if (bend <= still && slope <= still) {
            if (XIntMath::Abs(p - c) <= still) found = start;
        } else if (bend < still && slope > still) {
            const XNumber t = (p - c) / b;
            if (inside(t)) found = t;
        } else if (bend > still && slope > still) {
            const XNumber below = b * b - 4 * a * (c - p);
            if (below >= 0) {
                const XNumber root = XIntMath::Sqrt(below), t1 = (-b + root) / (2 * a), t2 = (-b - root) / (2 * a);
                if (inside(t1) && inside(t2)) found = XIntMath::Min(t1, t2);
                else if (inside(t1)) found = t1;
                else if (inside(t2)) found = t2;
            }
        }
        if (found != none) return found;
        start = end;
    }
    // Not found: this is the summed duration of the pieces, which looks the same as a hit at the
    // very end.
    return start;
}
