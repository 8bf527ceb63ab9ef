// What others ask of the ball's path.
#include "config/settings/constants.h"
#include "match/ball/ball_on_path.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/rules/shots.h"

/// The ball as it is now.
static BallOnPath onPath(const Football& ball) {
    return {*ball.mBallPredictor, ball.getEquationTime(0), ball.position};
}

XNumber Football::now() const { return match->realTimePassed; }
XNumber Football::getEquationTime(XNumber time) const { return now() - predictStartTime + time; }
XNumber Football::restOfPath() const { return mBallPredictor->GetDuration() - (now() - predictStartTime); }

XVector3 Football::GetPredictPos(XNumber time) const { return mBallPredictor->GetPredictPos(getEquationTime(time)); }
XVector3 Football::GetPredictPos_last(XNumber time) const {
    return mBallPredictor_last->GetPredictPos(now() + time - predictStartTime_last);
}

XVector3 Football::GetPredictPos_fake(XNumber time) const {
    const bool believed = predictStartTime_fake > predictStartTime && now() + time > predictStartTime_fake;
    return believed ? mBallPredictor_fake->GetPredictPos(now() + time - predictStartTime_fake) : GetPredictPos(time);
}

XVector3 Football::GetVelocityFakeNor() const {
    if (predictStartTime_fake <= predictStartTime || now() > predictStartTime_fake) return curVelocity.normalized();
    const BallPredictor& fake = *mBallPredictor_fake;
    return (fake.GetPredictPos(SyncSetting::interval) - fake.GetPredictPos(0)).normalized();
}

XVector3 Football::GetPredictVelocity(XNumber time) const { return onPath(*this).GetPredictVelocity(time); }
XVector3 Football::GetBallVelocity(XNumber time) const { return onPath(*this).GetBallVelocity(time); }
const PredictEquation* Football::GetPredictEquation(XNumber time) const { return onPath(*this).GetPredictEquation(time); }

const PredictEquation* Football::getEquation(XNumber time, int index) const {
    if (now() < predictStartTime) time += predictStartTime - now();
    return mBallPredictor->GetEquation(getEquationTime(time), index);
}

bool Football::IsHighBall(const PredictEquation* segment) const {
    return mLastKickType == BallKickType::PassHigh || mLastKickType == BallKickType::PassThroughHigh ||
           (segment && segment->isHigh);
}

bool Football::IsArcBall() const {
    const PredictEquation* const segment = GetPredictEquation(0);
    return segment && segment->IsArcBall();
}

XNumber Football::GetCurrentKickMaxY() const {
    const PredictEquation* const segment = GetPredictEquation(0);
    return segment ? segment->GetHighestPosition().y : position.y;
}

XVector3 Football::getPredictEndPos() const { return mBallPredictor->getEndPos(); }
XVector3 Football::getPredictPosByX(XNumber x) const { return mBallPredictor->getPosByX(x); }
int Football::GetAirCount(XNumber time) const { return mBallPredictor->getAirCount(getEquationTime(time)); }

XVector2 Football::GetVerticalPos(XVector2 pos, bool ignorePrevious) {
    const XVector2 nearest = mBallPredictor->GetVerticalPos(pos);
    if (!ignorePrevious) return nearest;
    const XVector2 end = getPredictEndPos().xz(), ball = position2D();
    if (XVector2::Dot(ball - nearest, end - nearest) < 0) return nearest;      // it lies ahead
    return XVector2::Dot(end - ball, nearest - ball) < 0 ? ball : end;
}

// ---- searches ----

XNumber Football::GetBallRunTimeByDistance(XNumber distance) const {
    return onPath(*this).GetBallRunTimeByDistance(distance);
}

XVector3 Football::GetBallPredictPosByDistance(XNumber distance, XNumber& time) const {
    const XNumber rest = restOfPath();
    time = 0;
    if (distance <= 0 || rest <= 0) return position;
    time = halve(rest, 10, [&](XNumber at) {
        return sideOf(XVector3::DistanceXZ(GetPredictPos(at), position), distance);
    }).probe;
    return GetPredictPos(time);
}

XVector3 Football::GetBallPredictPosByBottomLine(XNumber bottomLine, XNumber& time) const {
    const XNumber rest = restOfPath(), line = XIntMath::Abs(bottomLine);
    time = 0;
    if (rest <= 0) return position;
    time = halve(rest, 10, [&](XNumber at) { return sideOf(XIntMath::Abs(GetPredictPos(at).x), line); }).probe;
    return GetPredictPos(time);
}

XVector3 Football::GetBallPositionBySpeed(XNumber speed, XNumber& time) const {
    return onPath(*this).GetBallPositionBySpeed(speed, time);
}

/// Coarser than the others, and the speed counts in space.
XNumber Football::GetBallRunTimeBySpeed(XNumber speed) const {
    return halve(restOfPath(), 6, [&](XNumber at) { return sideOf(speed, GetPredictVelocity(at).magnitude()); }).next;
}

BallSpeedPositionData Football::GetBallSpeedPositionDataBySpeed(XNumber speed, bool isUseCacheValue) {
    auto& known = cachedBallPositionsBySpeed;
    if (isUseCacheValue) {
        std::erase_if(known, [&](const BallSpeedPositionData& data) { return data.GetLiftTime(now()) < 0; });
        for (const BallSpeedPositionData& data : known) if (data.speed == speed) return data;
    }
    XNumber time;
    const XVector3 place = GetBallPositionBySpeed(speed, time);
    return known.emplace_back(BallSpeedPositionData{speed, place, time, now()});
}

XVector3 Football::GetBallPositionAndTimeBySpeed(XNumber speed, XNumber& time) {
    const BallSpeedPositionData data = GetBallSpeedPositionDataBySpeed(speed, true);
    time = data.GetLiftTime(now());
    return data.position;
}

XVector2 Football::GetSpeedPoint(XNumber v0, XVector2 playerPos) {
    return onPath(*this).GetSpeedPoint(v0, playerPos, GetBallSpeedPositionDataBySpeed(0, true).GetLiftTime(now()));
}

XVector2 Football::GetBouncePointByIndex(int index, XNumber& time_left) const {
    return onPath(*this).GetBouncePointByIndex(index, time_left);
}

std::optional<XVector2> Football::GetRayLineCrossPoint(XVector2 point, XVector2 dir) const {
    if (dir == XVector2::zero) return {};
    const XVector2 far = point + dir * 100;
    if (!IsArcBall()) return Math2D::Point_Cross_SegmentAndSegment(point, far, position2D(), getPredictEndPos().xz());

    const BallPredictor& path = *mBallPredictor;
    const PredictEquation* const current = GetPredictEquation(0);
    int slot = 0;
    while (slot < path.count && &path.equations[slot] != current) ++slot;
    for (slot = slot == path.count ? 0 : slot; slot < path.count; ++slot) {
        const PredictEquation& segment = path.equations[slot];
        if (segment.getType() == PredictEquation::Type::Stop) break;
        if (segment.IsCrossEquation(point, dir))
            return Math2D::Point_Cross_SegmentAndSegment(point, far, segment.GetPosition2D(0),
                                                         segment.GetPosition2D(segment.duration));
    }
    return {};
}

std::optional<XVector2> Football::GetLineSegmentCrossPoint(XVector2 startPoint, XVector2 endPoint) const {
    const auto cross = GetRayLineCrossPoint(startPoint, (endPoint - startPoint).normalized());
    return cross && XVector2::Dot(*cross - startPoint, *cross - endPoint) <= 0 ? cross : std::nullopt;
}

bool Football::willIntoDoor(const GoalDoor& door, XNumber expandDis) const {
    const XNumber wider = expandDis + ConstConfig::Singleton().goalr;
    const XVector2 beside(0, wider);
    const Math2DStruct::LineSegment mouth{door.upPosition() + beside, door.downPosition() - beside};
    const XVector2 behind = position2D() - door.getCenter().normalized() * 2 * radius;
    const auto cross = mouth.IntersectionPoint(Math2DStruct::LineSegment{getPredictEndPos().xz(), behind});
    if (!cross) return false;
    const PredictEquation* const segment = GetPredictEquation(0);
    if (!segment || segment->roll()) return true;
    const XNumber time = GetBallRunTimeByDistance(XVector2::Distance(behind, *cross));
    return GetPredictPos(time).y <= door.Height() - wider;
}

bool Football::IsShootInDoor(const GoalDoor& door) const { return goesIntoGoal(*this, door, now() - lastBeKickedTime); }

XNumber Football::timeTo(XVector2 place) const {
    return GetBallRunTimeByDistance(XVector2::Distance(place, position2D()));
}
