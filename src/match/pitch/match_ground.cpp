#include "match/pitch/match_ground.h"

#include "config/settings/constants.h"
#include "config/settings/match.h"
#include "football/sync_setting.h"
#include "math/random.h"
#include "math/rotations.h"

static std::array<XCapsule3D, 3> frameOf(const GoalDoor& door) {
    const DoorPlane& mouth = door.mForwardPlane;
    const XNumber radius = ConstConfig::Singleton().goalr;
    return {{{mouth.pos01, mouth.pos02, radius},
             {mouth.pos02, mouth.pos03, radius},
             {mouth.pos04, mouth.pos03, radius}}};
}

MatchGroundBase::MatchGroundBase(const GroundData& ground)
    : leftDoor(DoorType::LeftDoor, MatchCommonConfig::Singleton().goalDoorConfig),
      rightDoor(DoorType::RightDoor, MatchCommonConfig::Singleton().goalDoorConfig),
      goalKickBallPosition(ground.goalKickBallPosition), cornerKickBallPosition(ground.cornerKickBallPosition),
      upLeftX(-ground.width / 2), upLeftZ(ground.height / 2), downRightX(ground.width / 2),
      downRightZ(-ground.height / 2), rect(upLeftX, downRightX, downRightZ, upLeftZ), leftPoint(upLeftX, 0),
      leftDir(0, 1), rightPoint(downRightX, 0), rightDir(0, 1), topPoint(0, upLeftZ), topDir(-1, 0),
      bottomPoint(0, downRightZ), bottomDir(-1, 0) {
    std::ranges::copy(frameOf(leftDoor), goalPosts.begin());
    std::ranges::copy(frameOf(rightDoor), goalPosts.begin() + 3);
}

void MatchGroundBase::onMsgDeploy() {
    leftDoor.reset();
    rightDoor.reset();
}

MatchGroundPositionEnum MatchGroundBase::getMatchGroundPosition(XVector3 point) const {
    using enum MatchGroundPositionEnum;
    if (point.x <= upLeftX) return OutOfLeft;
    if (point.x >= downRightX) return OutOfRight;
    if (point.z <= downRightZ) return OutOfBottom;
    return point.z >= upLeftZ ? OutOfTop : Inner;
}

bool MatchGroundBase::CheckInDistance(XVector2 point, XNumber& distance) const {
    distance = 0;
    if (!CheckIn(point)) return false;
    distance = XIntMath::Min(point.x - upLeftX, downRightX - point.x, upLeftZ - point.y, point.y - downRightZ);
    return true;
}

XVector2 MatchGroundBase::getClampPoint(XVector2 point) const {
    return {XIntMath::Clamp(point.x, upLeftX, downRightX), XIntMath::Clamp(point.y, downRightZ, upLeftZ)};
}

XVector2 MatchGroundBase::getOutPoint(XVector2 start, XVector2 dir, XNumber offset) const {
    const XVector2 n = dir.normalized();
    if (n == XVector2::zero || !CheckIn(start)) return start;
    if (n.x != 0) {
        const XNumber line = n.x > 0 ? downRightX : upLeftX, z = start.y + (line - start.x) / n.x * n.y;
        return downRightZ + offset <= z && z <= upLeftZ - offset ? XVector2(line, z) : start;
    }
    const XNumber line = n.y > 0 ? upLeftZ : downRightZ;
    return upLeftX + offset <= start.x && start.x <= downRightX - offset ? XVector2(start.x, line) : start;
}

// ---- Posts and bar ----

std::optional<PostContact> findPost(const MatchGroundBase& ground, XVector3 last, XVector3 cur) {
    const XNumber reach = 0.4_x - ConstConfig::Singleton().BallRadius;
    if (XIntMath::Abs(cur.x) <= ground.downRightX - reach || XIntMath::Abs(cur.z) > 5) return {};
    // A ball that moves along the pitch hits the frame only on its way to the goal line.
    const XNumber way = cur.x - last.x;
    if (XIntMath::Abs(way) > SyncSetting::interval * 0.3_x && (last.x > 0) != (way > 0)) return {};

    for (const XCapsule3D& post : ground.goalPosts) {
        XCapsule3D::CrossData data;
        if (!post.cross(last, cur, data)) continue;
        const bool isBar = XIntMath::Abs(post.Point01.y - post.Point02.y) <= XNumber::half;
        return PostContact{data.CrossPos, data.CrossNormal, data.CrossLerp, isBar};
    }
    return {};
}

XVector3 bounceOffPost(XVector3 velocity, const PostContact& contact) {
    const XVector3 back = -velocity;
    const XNumber angle = XIntMath::Min(XVector3::Angle(back, contact.normal), 90);
    XVector3 rebound = XQuaternion::AngleAxis(angle, XVector3::Cross(back, contact.normal)) * back * 0.45_x;
    if (rebound.xz().magnitude() == 0) {
        const int yaw = XRandom::Range(0, 360);
        rebound += XVector3::forward.rotate(yaw).normalized() * 0.2_x;
    }
    return rebound;
}

// ---- The net ----

std::optional<NetContact> touchNet(GoalDoor& door, bool hasGoal, const BallStep& step) {
    const GoalDoor::NetResponse net = door.getAcceleartion(hasGoal, step);
    if (net.velocity == XVector3::zero) return {};

    XVector3 added = net.velocity, ball = step.velocity;
    added.z = XIntMath::Clamp(added.z, -6, 6);
    if (!hasGoal) {
        added.y = XIntMath::Min(added.y, 2);
        if (step.curPos.y > 2) ball.y = XIntMath::Min(ball.y, 2);
    }
    ball.z = XIntMath::Clamp(ball.z, -3, 3);

    // Whatever the net does, the ball drops out of it towards the pitch, and never fast.
    const bool isRight = step.nextPos.x > 0;
    XVector3 speed = ball + added;
    if (XIntMath::Abs(speed.x) < 0.8_x && XIntMath::Abs(ball.x) < 2) speed.x = isRight ? -1.5_x : 1.5_x;
    speed.x = isRight ? XIntMath::Max(speed.x, -3) : XIntMath::Min(speed.x, 3);
    return NetContact{speed, net.kickPos, net.kickDeltaTime};
}
