#pragma once
// The path of a ball is a chain of segments: a flight, a bounce, some metres of rolling, the rest. In each the ball's
// place is known at any time, as a few parabolas for each axis, so nobody ever steps a ball to learn where it will be.
//
// Positions are metres on the pitch, y up; times are seconds since the segment's start.
#include <array>

#include "match/ball/kick_result.h"
#include "math/geometry2d.h"
#include "serialization/exact_values.h"

/// Ball and world, as the settings describe them when a match is created. They stay the same until its end.
struct BallPhysics {
    XNumber r, g;                                      ///< the ball's radius; gravity, below zero
    static BallPhysics ofSettings();
};

/// How one coordinate moves: a·t² + b·t + c.
struct FlightAxis {
    XNumber a, b, c;
    constexpr XNumber speed(XNumber t) const { return 2 * a * t + b; }
};

/// A piece of a segment. All pieces of a segment share its time, and each counts in its own window.
struct ShootSolution {
    XNumber duration, tFrom, tTo;
    FlightAxis fX, fY, fZ;

    XVector3 GetPosition(XNumber t) const;
    XVector2 GetPosition2D(XNumber t) const;
    XVector3 GetSpeed(XNumber t) const { return {fX.speed(t), fY.speed(t), fZ.speed(t)}; }
    void copyFrom(const ShootSolution& other) { *this = other; }
};

struct PredictEquation {
    ENUM_INSIDE(Type,
        Air,                                           // under gravity alone
        Roll,                                          // on the grass, slowing down evenly
        Cheat,                                         // a low hop, slowing down evenly
        Stop,                                          // at rest
        Banana,                                        // a curling shot
        ThroughHigh,                                   // a high through ball
        AirDrag,                                       // through the air's resistance, with spin
        Holding)                                       // carried in a straight line
    static constexpr int maxCurves = 12;

    explicit PredictEquation(BallPhysics physics = BallPhysics::ofSettings()) : physics(physics) {}

    BallPhysics physics;
    XNumber startTime;                                 ///< since the start of the whole path
    XNumber duration;
    bool isHigh = false;                               ///< it rises to 1.6 m or more
    XNumber w;                                         ///< spin
    XNumber tHighest;                                  ///< of the flights with several pieces
    int curveCount = 0;
    XVector3 startPos, endPos;
    std::array<ShootSolution, maxCurves> curves;
    Type type = Type::Air;
    FIELDS(PredictEquation, type, startTime, duration, isHigh, w, tHighest, startPos, endPos)   // `curves` follow

    // ---- Solvers. Each makes the segment anew. Roll, Cheat and Holding take the duration that was set before. ----

    void calculate_air(XVector3 vecInitPos, XVector3 vecInitVel);
    /// `damp` is the deceleration along each axis, below zero against the motion.
    void calculate_roll(XVector3 vecInitPos, XVector3 vecInitVel, XNumber dampX, XNumber dampZ, XNumber scale);
    void calculate_cheat(XVector3 vecInitPos, XVector3 vecInitVel, XNumber dampX, XNumber dampZ);
    void calculate_Holding(XVector3 from, XVector3 to);
    void calculate_stop(XVector3 vecInitPos);          ///< on the ground
    void calculate_stopReset(XVector3 vecInitPos);     ///< at its own height
    void calculate_banana(XVector3 vecInitPos, const KickResult& ret);
    void calculate_through(XVector3 kickPos, const KickResult& ret);
    void calculate_airDrag(XVector3 vecInitPos, XVector3 kickVel, const AirDragCurveData& config);

    // ---- Where and how fast ----

    Type getType() const { return type; }
    bool IsArcBall() const { return type == Type::Banana || type == Type::ThroughHigh || type == Type::AirDrag; }
    bool roll() const { return type == Type::Roll || type == Type::Stop; }

    /// The piece that covers a time; beyond the end the last one. A flight that never left the ground has no pieces:
    /// then this one answers with its start and the kick's speed.
    const ShootSolution& GetCurve(XNumber t) const;
    const std::array<ShootSolution, maxCurves>& GetCurves() const { return curves; }
    XVector3 GetPosition(XNumber t) const;
    XVector2 GetPosition2D(XNumber t) const;
    XVector3 GetSpeed(XNumber t) const { return GetCurve(t).GetSpeed(t); }
    XNumber GetHighestTime() const;
    XVector3 GetHighestPosition() const;

    // ---- Searches. They read the segment alone. ----

    /// Where it is as high as h, rising or falling (`isAfterPoint`). Above its top the answer is the top, at height h.
    XVector3 GetPositionByHeight(XNumber h, XNumber& time, bool isAfterPoint) const;
    /// Where a curved flight crosses an x; the time is -1 where it does not. A straight one (`Air`) gives no answer.
    XVector3 GetPositionByX(XNumber x, XNumber& time) const;
    /// The foot of the perpendicular from a point to the track on the ground, else the track's end.
    XVector2 GetVerticalPos(XVector2 Pos_Buff) const;
    /// Whether the foot of the perpendicular from a point lies between A and B.
    static bool IsExistVertical(XVector2 pointA, XVector2 pointB, XVector2 point);
    /// Whether start and end lie on different sides of a line.
    bool IsCrossEquation(XVector2 point, XVector2 dir) const;
    /// When a coordinate (1 is x, 2 is y, any other z) reaches a value, to within 0.1; else the segment's end.
    XNumber GetAxisTime(int axis, XNumber p) const;
    /// Whether it rises before it falls.
    bool IsExistBeforeEquation() const { return GetHighestTime() != 0; }

    // ---- Corrections of a path that is known already ----

    void cheatAngle(XNumber angle, XVector2 pos0);     ///< turns the track about a point
    void calCheatForward(XVector3 cheatForward);       ///< moves it
    void calCheatForward(XVector3 begin, XVector3 end);///< moves its start by `begin`, its end by `end`
    void calOffset(XNumber deltaTime);                 ///< lets it start later, where it was at that time
    /// Whoever changes the duration or a piece calls this last.
    void RefreshPortPos();
    void copyFrom(const PredictEquation& other);

    /// For developer tools: calls `line(from, to)` for each step of the track.
    template <class Line> void Draw(XNumber interval, Line&& line) const {
        XVector3 last = GetPosition(0);
        for (XNumber t = interval; t < duration; t += interval) line(last, GetPosition(t)), last = GetPosition(t);
    }

  private:
    void setOnly(Type kind, FlightAxis x, FlightAxis y, FlightAxis z);
    void finishArc(Type kind, int pieces);
    const ShootSolution* pieceAtHeight(XNumber h, bool isAfterPoint) const;
};
