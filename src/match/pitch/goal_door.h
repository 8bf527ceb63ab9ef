#pragma once
// A goal: a box of five planes, of which four are net. It knows no match: any ball can fly into it.
#include <optional>

#include "football/sides.h"
#include "serialization/exact_values.h"

struct GoalDoorConfig;

/// A rectangle of the goal, with its corners in order.
struct DoorPlane {
    ENUM_INSIDE(Type, Forward, Top, Left, Right, Back)    // Forward is the mouth, through which a ball comes in

    Type pType = Type::Forward;
    XVector3 pos01, pos02, pos03, pos04;
    bool pIsColliding = false;                         ///< the ball touches the net here
    FIELDS(DoorPlane, pIsColliding)                    // the rest never changes

    XNumber getDistance(XVector3 position) const;
    /// To where the net is tied to posts, bar and ground, one ball radius less, and squared.
    XNumber getMinFixdDistance(XVector3 position, XNumber radius) const;
    XNumber getFixdDistance(XVector3 position) const;  ///< the same distance, plain
    XVector3 getNormal() const;
};

/// A step of the ball on its path.
struct BallStep {
    XVector3 curPos, nextPos, velocity;
    XNumber radius;
    XNumber fDeltaTime;                                ///< how long it takes
};

class GoalDoor {
  public:
    /// The mouth's corners from the foot of one post over the bar to the foot of the other, then those of the back.
    GoalDoor(DoorType type, XVector3 pos01, XVector3 pos02, XVector3 pos03, XVector3 pos04, XVector3 pos11,
             XVector3 pos12, XVector3 pos13, XVector3 pos14);
    /// The goal of a side, from the settings, which describe the right one.
    GoalDoor(DoorType type, const GoalDoorConfig& corners);

    DoorType pDoorType;
    DoorPlane mForwardPlane, mBackPlane, mRightPlane, mLeftPlane, mTopPlane;
    XVector3 mCenterPos;                               ///< of the whole box
    bool pIsBallInside = false;
    std::optional<XVector3> ShootTargetOffsetPos;      ///< where tools send every shot, as seen from the goal line
    FIELDS(GoalDoor, mForwardPlane, mBackPlane, mRightPlane, mLeftPlane, mTopPlane, pIsBallInside, ShootTargetOffsetPos)

    void reset();                                      ///< the ball is elsewhere

    // ---- Its shape ----

    const DoorPlane& GetForwardPlane() const { return mForwardPlane; }
    XVector3 getLineCenterPosition() const { return (mForwardPlane.pos01 + mForwardPlane.pos04) / 2; }
    XVector2 getCenter() const { return getLineCenterPosition().xz(); }
    XNumber getDistance(XVector3 point) const { return XVector3::Distance(point, getLineCenterPosition()); }
    XNumber HalfWidth() const { return XIntMath::Abs(mForwardPlane.pos01.z); }
    XNumber Width() const { return 2 * HalfWidth(); }
    XNumber Height() const { return mForwardPlane.pos02.y; }
    /// The post towards -z, and the other.
    XVector2 downPosition() const { return (isRight() ? mForwardPlane.pos01 : mForwardPlane.pos04).xz(); }
    XVector2 upPosition() const { return (isRight() ? mForwardPlane.pos04 : mForwardPlane.pos01).xz(); }
    /// How wide the mouth looks from a point, in degrees.
    XNumber getShootAngle(XVector3 point) const {
        return XVector3::Angle(mForwardPlane.pos01 - point, mForwardPlane.pos04 - point);
    }
    /// Between a direction and that from the middle of the pitch to this goal.
    XNumber getRoaAngle(XVector3 forward) const { return XVector3::Angle(forward, getLineCenterPosition()); }

    // ---- Goals ----

    /// Whether the ball has gone into the goal with this step. WRITES down that it is inside: ask once for each step.
    bool updateBall(XVector3 curPos, XVector3 nextPos, XVector3 curVel);
    /// Whether the step leads through the mouth, in or out. The whole ball must be over the line.
    bool crossDoor(XVector3 curPos, XVector3 nextPos) const;

    // ---- Shots ----

    /// DRAWS a point for a shot: in the mouth, or beside or above it. `radius` keeps it away from the frame.
    XVector3 getShootTargetPos(bool isHit, XNumber radius, XVector3 ballPos) const;

    struct ShootRange { XVector3 door_down_minZ, door_down_maxZ, door_up_minZ, door_up_maxZ; };
    /// What a shot by the side on `teamPosition` must meet: the mouth between the frame, or the frame too.
    ShootRange GetShootSuccessRange(TeamPosition teamPosition, bool isShootTrueRange) const;
    /// The mouth's corners, moved in by the posts' radius.
    ShootRange GetShootSuccessRange1(TeamPosition teamPosition) const;
    struct ShootDirections { XVector2 v2_true_left, v2_true_right; };
    /// From a point to both ends of that range, as the shooter sees them.
    ShootDirections GetShootSuccessDirection(TeamPosition teamPosition, XVector3 oPos, bool isShootTrueRange) const;
    /// How strong a shot must be to come at this height: 0 along the ground, 1 under the bar or 2 m above it.
    XNumber getEnergyByPosition(XVector3 position) const;

    // ---- The net ----

    struct NetResponse {
        XVector3 velocity;                             ///< what the net adds to the ball's; zero: no contact
        XVector3 kickPos;                              ///< from where the ball goes on
        XNumber kickDeltaTime;                         ///< and when, within the step
    };
    /// What the net does to the ball. WRITES which planes the ball touches. `hasGoal`: the play is over.
    NetResponse getAcceleartion(bool hasGoal, const BallStep& step);
    static XNumber getElasticFactor(bool toPlane);

  private:
    bool isRight() const { return pDoorType == DoorType::RightDoor; }
    ShootRange mouthSeenBy(TeamPosition teamPosition) const;
    NetResponse touch(DoorPlane& plane, const BallStep& step, bool hasGoal) const;
    NetResponse press(const DoorPlane& plane, const BallStep& step, XVector3 normal, bool toPlane, bool hasGoal) const;
};
