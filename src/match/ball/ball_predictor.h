#pragma once
// The whole path of the ball from its last kick to its rest: flights, bounces, low hops, rolling. It is worked out
// once, when the ball is kicked, and can then be asked for any time.
//
//     BallPredictor path;
//     path.Reset(spot);
//     path.kick(velocity);
//     const XVector3 inASecond = path.GetPredictPos(1);
//
// Times are seconds since the kick, or since the moment that `reset_delta` was given; what is remembered lies before.
#include "config/settings/constants.h"
#include "core/ordered_map.h"
#include "match/ball/flight_segment.h"

/// Segments in slots, which can change places without being copied.
class FlightSegments {
  public:
    static constexpr int size = 50;

    explicit FlightSegments(BallPhysics physics) : segments(size, PredictEquation(physics)) {
        for (int slot = 0; slot < size; ++slot) order[slot] = static_cast<uint8_t>(slot);
    }
    PredictEquation& operator[](int slot) { return segments[order[slot]]; }
    const PredictEquation& operator[](int slot) const { return segments[order[slot]]; }
    void swap(int a, int b) { std::swap(order[a], order[b]); }
    /// Takes a segment out and puts it in at an earlier slot.
    void moveForward(int from, int to) { std::rotate(&order[to], &order[from], &order[from] + 1); }

  private:
    std::vector<PredictEquation> segments;
    std::array<uint8_t, size> order;
};

/// What a bounce takes from the ball. Passes can lose more than other balls.
ENUM(BounceSlowDown, none, pass, passThrough, aggravatedRotation)

class BallPredictor {
  public:
    using Result = KickResult;
    using CurveType = KickResult::CurveType;
    static constexpr int maxPredictNum = FlightSegments::size;
    static constexpr XNumber CHEATVELY = 2.4_x;        ///< a ball that goes up faster does not hop, but flies

    BallPredictor();

    int count = 0;                                     ///< segments in use
    XVector3 predictStartPos;
    FlightSegments equations;                          ///< in the order of time
    FIELDS(BallPredictor, count, predictStartPos)      // who compares paths goes through their segments

    // ---- Making a path ----

    void Reset(XVector3 startPos);                     ///< an empty one
    void ResetPosition(XVector3 startPos);             ///< a ball at rest
    /// Appends the flight from `predictStartPos`. `result` shapes the first curve and is WRITTEN to: see KickResult.
    void kick(XVector3 kickVel, XNumber scale = 1, Result* result = nullptr, const BallRollConfig* cfg = nullptr);
    /// Appends the curve from `kickPos` and all that follows it.
    void calculate(XVector3 kickPos, XVector3 kickVel, Result* result, XNumber scale, const BallRollConfig* cfg,
                   XNumber GROUNDPOSY, XNumber MinBounceVerticalSpeed, BounceSlowDown isExtraSlowDown,
                   bool isFirstCurve);
    /// Appends a straight line to a point, for a ball that is carried.
    void calculate_holding(XVector3 toPos, XNumber deltaTime);
    /// Makes `deltaTime` the time 0: what comes later is forgotten, the last ten segments before it are kept.
    void reset_delta(XVector3 startPos, XNumber deltaTime);
    void copyFrom(const BallPredictor& other);
    /// The next free segment, which starts where the path ends; null when all are in use.
    PredictEquation* GetNewEquation();

    // ---- Asking it ----

    /// The segment at a time; null for an empty path.
    const PredictEquation* GetEquation(XNumber deltaTime) const;
    /// The one `index` places later, or null.
    const PredictEquation* GetEquation(XNumber deltaTime, int index) const;
    XVector3 GetPredictPos(XNumber deltaTime) const;
    /// Over the ground alone. `slot`: of a segment at an earlier time or 0, and then of this one.
    XVector2 GetPredictPos2D(XNumber deltaTime, int& slot) const;
    XVector3 GetPredictVelocity(XNumber deltaTime) const;
    XNumber GetDuration() const;                       ///< when the ball comes to rest
    XVector3 getEndPos() const;                        ///< where
    int getAirCount(XNumber deltaTime) const;          ///< how many high flights began until then
    bool isRollBall(int index) const;
    XVector3 getPosByX(XNumber x) const;               ///< where the path crosses an x, else its nearer end
    XNumber GetPredictTimeByDistance(XNumber distance) const;
    /// The point of the path on the ground that is nearest to `pos`. Lengthened by 100 m at both ends; else `pos`.
    /// REMEMBERS its answers for squares of 1/32 m, so the first who asks decides for all. It belongs to the match's
    /// own frame: no picture, window or tool may ever call it.
    XVector2 GetVerticalPos(XVector2 pos);
    /// A search's result for a ball at `from`, which has been on its way for `elapsed`. Within a frame many footballers
    /// ask for the same distance, so the last searches are kept until the path changes.
    template <class Search> XNumber runTime(XNumber elapsed, XVector2 from, XNumber distance, Search search) const {
        RunTime& known = runTimes[size_t(distance.raw) % runTimes.size()];
        if (known.version != version || known.distance != distance || known.elapsed != elapsed || known.from != from)
            known = {version, distance, elapsed, from, search()};
        return known.time;
    }

    // ---- Bending it, so that the ball meets a touch exactly ----

    /// Moves the path by a growing part of `cheatForward` between the two times, and by all of it afterwards.
    void cheatKick(XVector3 cheatForward, XNumber startTime, XNumber endTime);
    /// Turns a segment and what follows it about the segment's start.
    void cheatAngle(XNumber angle, const PredictEquation* curEquation);
    /// Adds the speed `offset` / `time_dur` for a while. `ballPos` is the ball at `time_from`.
    void cheatOffset(XVector3 ballPos, XVector3 offset, XNumber time_from, XNumber time_dur);

    // ---- Rules of the ground, also for those who aim ----

    /// Whether a ball that starts here rolls. A kick rolls at once only if it has no vertical speed at all.
    static bool isRollNext(XVector3 kickPos, XNumber vy, bool isFirstCurve, XNumber GROUNDPOSY,
                           XNumber MinBounceVerticalSpeed);
    /// What a bounce leaves of the speed.
    static XNumber getBounceDampVertical(XVector3 vt, BounceSlowDown mode);
    static XNumber getBounceDampHorizontal(XVector3 vt, BounceSlowDown mode);
    /// The way on which an even acceleration brings a speed to another, and the speed after a way.
    static XNumber getDistance(XNumber v0, XNumber vt, XNumber a) { return (v0 + vt) / 2 * ((vt - v0) / a); }
    static XNumber getSpeed(XNumber v0, XNumber a, XNumber s) {
        return v0 + a * ((-v0 + XIntMath::Sqrt(v0 * v0 + 2 * a * s)) / a);
    }

  private:
    struct Ball { XVector3 pos, vel; };

    std::shared_ptr<const ConstConfig> settings;       // whose rollConfig counts where a kick brings none
    XNumber r, g;
    OrderedMap<int, XVector2> verticalPositions;
    struct RunTime { int version = 0; XNumber distance, elapsed; XVector2 from; XNumber time; };
    mutable std::array<RunTime, 64> runTimes;
    int version = 1;                                   ///< of the path

    void forgetAnswers() {
        verticalPositions.clear();
        ++version;
    }

    PredictEquation* newFlight(XVector3 from);
    void stop(XVector3 at);
    std::optional<Ball> fly(Ball ball, Result*& result, BounceSlowDown mode);
    std::optional<Ball> hop(Ball ball, const BallRollConfig& cfg);
    void rollOut(Ball ball, XNumber scale, const BallRollConfig& cfg);
    std::optional<XVector2> lookForVertical(XVector2 pos) const;
    PredictEquation* insertCopy(int slot);
    PredictEquation* split(int slot, XNumber time);
    bool canOffset(XNumber from, XNumber to) const;
};
