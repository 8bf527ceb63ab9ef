#include "match/ball/ball_on_path.h"

#include "football/sync_setting.h"
#include "math/near.h"

XVector3 BallOnPath::GetPredictVelocity(XNumber time) const {
    const XNumber at = elapsed + time;
    return path.GetPredictVelocity(at < 0 ? SyncSetting::interval : at);
}

XVector3 BallOnPath::GetBallVelocity(XNumber time) const {
    return (GetPredictPos(time + SyncSetting::interval) - GetPredictPos(time)) / SyncSetting::interval;
}

const PredictEquation* BallOnPath::GetPredictEquation(XNumber time) const {
    const XNumber at = elapsed + time;
    return path.GetEquation(time >= 0 && at < 0 ? time : at);
}

XNumber BallOnPath::GetBallRunTimeByDistance(XNumber distance) const {
    const XNumber rest = restOfPath();
    if (distance <= 0 || rest <= 0) return 0;
    return path.runTime(elapsed, position.xz(), distance, [&] {
        int passed = 0;                                // the last segment in which it is still too near
        return halve(rest, 10, [&](XNumber time) {
            int slot = passed;
            const XVector2 way = path.GetPredictPos2D(elapsed + time, slot) - position.xz();
            const int side = compareRoot(XVector2::exactDot(way, way), distance);
            if (side < 0) passed = slot;
            return side;
        }).next;
    });
}

XVector3 BallOnPath::GetBallPositionBySpeed(XNumber speed, XNumber& time) const {
    const XNumber rest = restOfPath();
    time = rest <= 0 ? XNumber() : halve(rest, 10, [&](XNumber at) {
        return sideOf(speed, GetPredictVelocity(at).xz().magnitude());
    }).probe;
    return GetPredictPos(time);
}

XVector2 BallOnPath::GetBouncePointByIndex(int index, XNumber& time_left) const {
    const XNumber from = XIntMath::Max(elapsed + SyncSetting::interval, SyncSetting::interval);
    const PredictEquation* const segment = path.GetEquation(from, index);
    time_left = segment ? segment->duration - (from - segment->startTime) : XNumber();
    return segment ? GetPredictPos(time_left).xz() : position.xz();
}

XVector2 BallOnPath::GetSpeedPoint(XNumber speed, XVector2 place, XNumber rest) const {
    speed = XIntMath::Max(speed, 0);
    const XVector2 ball = position.xz();
    for (XNumber time = SyncSetting::interval; time < rest; time += SyncSetting::interval) {
        const XNumber reach = speed * time + 5 * time * time;                  // he accelerates by 10 m/s each second
        const XVector2 there = GetPredictPos(time).xz();
        if (reach + XVector2::Distance(there, ball) > XVector2::Distance(there, place)) return there;
    }
    return ball;
}

XNumber turnOfBall(const PredictEquation* segment, BallKickType kick, XNumber way, XNumber radius, XNumber deltaTime) {
    using enum PredictEquation::Type;
    const bool isPass = kick == BallKickType::PassThrough || kick == BallKickType::Pass;
    if (!segment || !(segment->type == ThroughHigh || segment->type == AirDrag || (segment->type == Air && isPass)))
        return way / (radius * 2);
    const XNumber turn = segment->w * deltaTime;
    return turn == 0 ? XNumber::create_row(-66) : turn;
}
