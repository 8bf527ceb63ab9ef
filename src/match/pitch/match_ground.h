#pragma once
// The pitch of a running match: its lines, both goals with their posts, and what happens to a ball there. It asks for
// points and speeds alone, so both modes play on it.
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "math/capsule.h"
#include "math/zones.h"

struct MatchGroundBase {
    explicit MatchGroundBase(const GroundData& groundData);
    virtual ~MatchGroundBase() = default;
    virtual void onMsgDeploy();                        ///< the ball is placed anew

    GoalDoor leftDoor, rightDoor;
    XVector2 goalKickBallPosition, cornerKickBallPosition;
    XNumber upLeftX, upLeftZ, downRightX, downRightZ;
    RectangleSimple rect;
    XVector2 leftPoint, leftDir, rightPoint, rightDir; ///< the goal lines
    XVector2 topPoint, topDir, bottomPoint, bottomDir; ///< the touch lines
    /// Post, bar and post of the left goal, then of the right one.
    std::array<XCapsule3D, 6> goalPosts;

    GoalDoor& getDoor(TeamPosition tp) { return tp == TeamPosition::Right ? rightDoor : leftDoor; }
    XNumber getTeamBottomXPosition(TeamPosition tp) const {
        return tp == TeamPosition::Right ? rightPoint.x : leftPoint.x;
    }
    XNumber getUpLeftX() const { return upLeftX; }
    XNumber getDownRightX() const { return downRightX; }
    XNumber getUpLeftZ() const { return upLeftZ; }
    XNumber getDownRightZ() const { return downRightZ; }

    /// A point on a line counts as out here, at a corner over the goal line.
    MatchGroundPositionEnum getMatchGroundPosition(XVector3 point) const;
    bool CheckIn(XVector2 point) const { return rect.CheckIn(point); }     ///< lines belong to the pitch
    bool CheckIn(XVector3 point) const { return CheckIn(point.xz()); }
    /// Also how far it is to the nearest line, 0 for a point outside.
    bool CheckInDistance(XVector2 point, XNumber& distance) const;
    XVector2 getClampPoint(XVector2 point) const;
    /// Where a ray from within leaves the pitch over the goal line ahead; where it starts, if it leaves elsewhere.
    XVector2 getOutPoint(XVector2 start, XVector2 dir, XNumber offset = 0) const;
};

// ---- What the frame, the net and the lines do to a ball. The caller kicks it anew with what it gets. ----

struct PostContact {
    XVector3 at, normal;
    XNumber share;                                     ///< of the step, until then
    bool isBar;
};
/// The first post or bar in the way of the ball's step.
std::optional<PostContact> findPost(const MatchGroundBase& ground, XVector3 last, XVector3 cur);
/// How the ball comes back from there. DRAWS when it would come straight down.
XVector3 bounceOffPost(XVector3 velocity, const PostContact& contact);

struct NetContact {
    XVector3 velocity;                                 ///< with which the ball goes on
    XVector3 from;
    XNumber time;                                      ///< from where, and when within the step
};
/// Asks the net once for each step; see GoalDoor.getAcceleartion.
std::optional<NetContact> touchNet(GoalDoor& door, bool hasGoal, const BallStep& step);

/// Tells once that the ball is out, and again only after it has come back.
struct OutOfPlay {
    bool hasOut = false;
    FIELDS(OutOfPlay, hasOut)

    /// `isThrownIn`: the ball comes from outside, since it is being thrown in.
    bool isNews(bool isOut, bool isThrownIn) {
        if (isOut && (hasOut || isThrownIn)) return false;
        return hasOut = isOut;
    }
};
