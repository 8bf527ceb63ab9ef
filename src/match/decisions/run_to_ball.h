#pragma once
// Where a footballer meets the ball.
#include "football/kicks.h"
#include "match/fields.h"

struct Football;
struct GameMatch;

/// The point to which he runs for a touch of one kind. It starts from where he can meet the ball at all, and reacts to
/// opponents, to the stick and to the lines.
struct CommonRunToPoint {
    CommonRunToPoint(Player& player, Football& ball, RunToPointType type) : player(player), ball(ball), type(type) {}

    Player& player;
    Football& ball;
    const RunToPointType type;
    XVector2 dir_ball;                                 ///< the ball's way, of length 1
    std::optional<XVector3> targetPoint;               ///< of the last computation
    FIELDS(CommonRunToPoint, dir_ball, targetPoint)

    void Reset() {
        dir_ball = {};
        targetPoint.reset();
    }

    /// Where a defender expects an attacker to meet a pass: the nearer he is to that point, the less he looks at where
    /// it was meant to go.
    static XVector2 TargetForDefence(XVector2 targetPoint, XVector2 ballTarget, const Player& attacker);

    /// Once a frame. WRITES his target, and the flags of his motion by which the next frame goes on.
    void ComputePoint();

    static bool IsHightBall(const Football& ball);
    static bool IsPassThroughBall(const Player& player);           ///< from a man of his own team

    // ---- where he can meet it at all. These WRITE as his judgement of rolling balls does ----

    static XVector3 GetBasicPoint(Player& player, RunToPointType type, bool isBackMove, bool halfAir);
    /// The same, or nothing if he comes too late. `isBackMove`: a little before the ball gets there.
    static std::optional<XVector3> GetBasicPointCalc(Player& player, RunToPointType type, bool isBackMove, bool halfAir);
    /// The same, on the pitch.
    static XVector2 GetCommonRunToPointBasicPoint(Player& player, RunToPointType type, bool isBackMove);
    /// As others expect it of him.
    static XVector2 GetVagueStopBallPoint(Player& player, XVector2 passTarget, bool isPre, bool isPassThrough,
                                          bool isAttack);
    static XVector3 AvoidTargetPointOutRange(const GameMatch& match, XVector3 targetPoint);

    // ---- who is at a point first? `fastTime` seconds are added to his time ----

    static XNumber fastReachPointTime(const Player& player, XVector2 end, XNumber fastTime, bool isUseTable);
    static bool isFasterThanBall(const Player& player, XVector2 reachPoint, XNumber fastTime, bool isUseTable);
    /// The same for a ball that goes another way. WRITES how far it is from the point when he gets there.
    static bool isFasterThanBall2(const Player& player, XVector2 reachPoint, XVector2 ballDir, XNumber& dis,
                                  XNumber fastTime);
    static bool isFasterThanBallAndReceiver(const Player& player, const Player* receiver, XVector2 reachPoint,
                                            XVector3 ballVelocity);
    // The same at a steady speed. He is slower if the ball is past a place `dis2cross` metres behind the point.
    static bool isFasterThanBall(const Player& player, XVector2 reachPoint, XNumber speed, XNumber extraTime);
    static bool isSlowerThanBall(const Player& player, XVector2 reachPoint, XNumber speed, XNumber dis2cross,
                                 XNumber extraTime);
    static bool IsRollNoUrgency(const Player& player);             ///< he may take his time with a rolling ball

    // ---- where he is before a rolling ball, or may stop a little short of its way ----

    /// `A` if he is there in time, else the first such place on the ball's way from there to `B`.
    static std::optional<XVector3> RollBallHalfLogic(const Player& player, XVector2 A, XVector2 B, XVector2 dir_ball);
    /// The first such place between two times of the ball, found by halves. Nothing if he comes too late.
    static std::optional<XVector3> HalfLogicTime(const Player& player, XNumber timeA, XNumber timeB, XVector2 dir_ball);

    // ---- a point that is known, corrected ----

    /// The last point of the ball's way up to its target at which he is before the ball.
    static XVector2 GetSpeedPoint(const Player& player, XVector2 ballTarget);
    /// The first one around the target of a through ball.
    static XVector2 GetPassThorughPoint(const Player& player, XVector2 ballTarget);
    /// A step back, so that he gets the ball already turned to where the stick points. `crossPoint` is the nearest point of
    /// its way. WRITES whether it did.
    static XVector3 AdjustStopPoint(Player& player, XVector3 targetPoint, XVector2 crossPoint, bool halfAir);
};

/// Whether he should turn on the spot before the ball arrives, and by how much.
struct CommonAdjustAngle {
    /// Where he wants to look when he gets it, as far as he can turn from the ball's way.
    static XVector2 GetExpectDir(const Player& owner);
    /// WRITES `adjustData` of his motion. `verticalPos` is the point of the ball's way that is nearest to him.
    static void GetAdjustData(Player& owner, XVector2 verticalPos);
};

/// Where a goalkeeper goes to meet a ball that comes into his half, and how long he takes to react to a kick. Worked
/// out once a frame, for the first who asks.
struct JudgeGKCatchingBallMovePoint {
    XVector2 movePoint;                                ///< the answer
    XVector2 startPoint, endPoint;                     ///< the part of the ball's way that he can reach
    XNumber leftReactionTime, leftCatchingBallReactionTime;   ///< seconds until he moves, until he dives; -1: he may
    XNumber reactionCountEndTime, CatchingBallreactionCountEndTime;   ///< the match times of that
    int ballKickedCount = 0;                           ///< the ball's touches for which this holds
    std::optional<XVector2> point2JudgeCancatch;       ///< where he would catch it
    XNumber lastTime;                                  ///< match time of the last judgement; 0 forgets it
    FIELDS(JudgeGKCatchingBallMovePoint,
        movePoint, startPoint, endPoint, leftReactionTime, leftCatchingBallReactionTime, reactionCountEndTime,
        CatchingBallreactionCountEndTime, ballKickedCount, point2JudgeCancatch, lastTime)

    bool IsInReactionTime() const { return leftReactionTime >= 0; }
    bool IsInCatchingBallReactionTime() const { return leftCatchingBallReactionTime >= 0; }

    void Judge(Player& player);                                    ///< DRAWS, for his special moves
    static XNumber getGKTouchBallHeight(const Player& player);     ///< metres that he can reach
    bool isExpendgoalOn(const Player& player) const;               ///< the ball goes for his goal
    // He plays balls that come into an area before his goal, the larger the better he stands.
    bool isGKActiveAreaOn(const Player& player) const;
    bool CheckPointIsInGKActiveArea(const Player& player) const;   ///< he would catch it there
    bool CheckGK2PointTime(const Player& player, XVector2 point) const;        ///< he is there before the ball. DRAWS

  private:
    void followKick(Player& player);
    bool endReaction(const Player& player);
    void choosePoint(Player& player, XVector2 way);
    bool isReachable(const Player& player, XVector2 place) const;
    XNumber getTimeFromPoint2Point(const Player& player, XVector2 to) const;
};
/// Judged for this frame.
JudgeGKCatchingBallMovePoint& getJudgeGKCatchingBallMovePoint(Player& player);
