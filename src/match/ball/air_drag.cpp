// A flight through the air's resistance. The speeds are divided into bands, from the fastest to the slowest, and in
// each band the air slows the ball evenly. Spin turns a part of that into a push to the side. So the ball's rise and
// fall is one chain of parabolas, its way over the ground another, and both together are the segment's pieces.
#include "config/tables/shot.h"
#include "core/log.h"
#include "match/ball/flight_segment.h"
#include "match/ball/spin.h"

namespace {

/// A motion under an even acceleration.
struct Driven {
    XNumber acc;
    FlightAxis at;

    /// Goes on from `last`, which ends at the time `from`.
    static Driven after(const Driven& last, XNumber acc, XNumber from) {
        const XNumber speed = last.at.b + last.acc * from;
        const XNumber place = last.at.a * from * from + last.at.b * from + last.at.c;
        return {acc, {acc / 2, speed - acc * from, place + acc * from * from / 2 - from * speed}};
    }
};
FlightAxis operator+(FlightAxis a, FlightAxis b) { return {a.a + b.a, a.b + b.b, a.c + b.c}; }
FlightAxis operator*(FlightAxis a, XNumber k) { return {a.a * k, a.b * k, a.c * k}; }

/// Motions that follow each other, each in two directions at once.
class Chain {
  public:
    struct Link { XNumber tTo; Driven ahead, aside; XNumber curl; };

    explicit Chain(XNumber speed) : speed(speed) {}
    void add(XNumber ahead, XNumber aside, XNumber time, XNumber curl = 0) {
        if (count == PredictEquation::maxCurves) {
            isTooLong = true;
        } else if (count == 0) {
            links[count++] = {time, {ahead, {ahead / 2, speed, 0}}, {aside, {aside / 2, 0, 0}}, curl};
        } else {
            const Link& last = links[count - 1];
            links[count++] = {last.tTo + time, Driven::after(last.ahead, ahead, last.tTo),
                              Driven::after(last.aside, aside, last.tTo), curl};
        }
    }
    const Link& operator[](int index) const { return links[index]; }
    int size() const { return count; }
    bool tooLong() const { return isTooLong; }

  private:
    XNumber speed;
    int count = 0;
    bool isTooLong = false;
    std::array<Link, PredictEquation::maxCurves> links;
};

XNumber share(XNumber curl) { return XIntMath::Max(XIntMath::Min(curl, 1), -1); }
/// What the other direction keeps.
XNumber rest(XNumber share) { return XIntMath::Sqrt(1 - share * share); }

class AirDrag {
  public:
    AirDrag(const AirDragCurveData& data, BallPhysics physics)
        : data(data), row(*data.config), physics(physics), slowest(static_cast<int>(row.vRefList.size())),
          kVer(GetkVer(data.isFirstEquation, data.data_freeKick)),
          kHor(GetkHor(data.isFirstEquation, data.rotateType, data.data_freeKick)) {}

    XNumber duration, tHighest;

    /// Fills the pieces and gives their number; nothing when there is no room for them.
    std::optional<int> fly(XVector3 p, XVector3 v, std::array<ShootSolution, PredictEquation::maxCurves>& curves) {
        const XNumber speed = v.xz().magnitude();
        Chain height(v.y), ground(speed);
        duration = climbAndFall(height, p.y, v.y);
        travel(ground, speed, duration);
        if (height.tooLong() || ground.tooLong()) return {};
        if (duration == 0) return 0;

        const XNumber ahead = Math2D::Angle_Dir2Dir(v.xz(), {1, 0});
        const bool isCurled = data.isFirstEquation && data.rotateType != 0;
        const XNumber aside = !isCurled ? ahead : data.rotateType == 1 ? ahead - 90 : ahead + 90;
        const XNumber cosAhead = XIntMath::Cos(ahead), sinAhead = XIntMath::Sin(ahead);
        const XNumber cosAside = XIntMath::Cos(aside), sinAside = XIntMath::Sin(aside);

        // Wherever one of the chains goes over to its next link, a piece ends.
        int pieces = 0;
        XNumber from = 0;
        for (int up = 0, over = 0; up < height.size() && over < ground.size(); ++pieces) {
            if (pieces == PredictEquation::maxCurves) return {};
            const Chain::Link &vertical = height[up], &level = ground[over];
            const FlightAxis alongKick = level.ahead.at + vertical.aside.at * rest(level.curl);
            const FlightAxis sideways = level.aside.at + vertical.aside.at * level.curl;
            const XNumber to = XIntMath::Min(vertical.tTo, level.tTo);
            ShootSolution& piece = curves[pieces];
            piece = {to - from, from, to, alongKick * cosAhead + sideways * cosAside, vertical.ahead.at,
                     alongKick * sinAhead + sideways * sinAside};
            piece.fX.c += p.x, piece.fY.c += p.y, piece.fZ.c += p.z;
            from = to;
            up += vertical.tTo == to;
            over += level.tTo == to;
        }
        return pieces;
    }

  private:
    /// Up and down again; `aside` is the push ahead that the vertical spin gives. Returns the time of the landing.
    XNumber climbAndFall(Chain& chain, XNumber height, XNumber speed) {
        if (speed > 0) {
            const int first = bandOf(speed);
            for (int band = first; band <= slowest; ++band) {
                const XNumber upper = band == first ? speed : row.vRefList[band - 1];
                const XNumber lower = band == slowest ? 0 : row.vRefList[band];
                const auto [drag, push] = vertical(band);
                const XNumber time = XIntMath::Abs((upper - lower) / (physics.g - drag));
                chain.add(physics.g - drag, push, time);
                tHighest += time;
                height += slowest == 0 ? speed * time / 2 : (upper + lower) / 2 * time;
            }
        }
        XNumber end = tHighest, left = XIntMath::Max(height - physics.r, 0);
        const XNumber downwards = speed < 0 ? -speed : 0;
        for (int band = speed > 0 ? slowest : bandOf(downwards); band >= 0 && left > 0; --band) {
            const auto [drag, push] = vertical(band);
            const XNumber fall = gravityOfFall() + drag;
            const XNumber entry = band == slowest ? downwards : row.vRefList[band];
            if (band > 0) {
                const XNumber time = XIntMath::Abs((row.vRefList[band - 1] - entry) / fall);
                const XNumber height = (row.vRefList[band - 1] + entry) * time / 2;
                if (height < left) {
                    if (time != 0) chain.add(fall, push, time);
                    end += time;
                    left -= height;
                    continue;
                }
            }
            const XNumber time = band == slowest ? XIntMath::Sqrt(XIntMath::Abs(2 * left / fall))
                                                 : (entry - XIntMath::Sqrt(entry * entry - 2 * fall * left)) / fall;
            if (time != 0) chain.add(fall, push, time);
            end += time;
            break;
        }
        return end;
    }

    /// Over the ground until the landing; `aside` is the curl.
    void travel(Chain& chain, XNumber speed, XNumber left) const {
        const int first = bandOf(speed);
        for (int band = first; left > 0; ++band) {
            const XNumber curl = share(GetCurlListHor(row, band, data.radian) * kHor);
            const XNumber ahead = -row.aAirList[band] * rest(curl);
            XNumber time = left;
            if (band != slowest) {
                const XNumber upper = band == first ? speed : row.vRefList[band - 1];
                const XNumber inBand = XIntMath::Abs((upper - row.vRefList[band]) / ahead);
                if (inBand < left && (band == first || inBand != 0)) time = inBand;
            }
            chain.add(ahead, row.aAirList[band] * curl, time, curl);
            left -= time;
        }
    }

    const AirDragCurveData& data;
    const ShootSpeedConfigItem& row;
    const BallPhysics physics;
    const int slowest;                                 // the last band
    const XNumber kVer, kHor;

    int bandOf(XNumber speed) const {
        int band = 0;
        while (band < slowest && speed <= row.vRefList[band]) ++band;
        return band;
    }
    struct Resistance { XNumber drag, push; };
    Resistance vertical(int band) const {
        const XNumber curl = share(row.curlList_ver[band] * kVer);
        return {row.aAirList[band] * rest(curl), row.aAirList[band] * curl};
    }
    /// A plain shot hangs in the air: it falls more slowly than it would.
    XNumber gravityOfFall() const {
        using enum XGoalTypeEnum;
        for (const XGoalTypeEnum goal : {ShootHead, ShootHighKick, ShootHighHead, ShootFreeKick, ShootPush,
                                         ShootLowKick, PlaceHighKick})
            if (data.goal == goal) return physics.g;
        return -5;
    }
};

bool isSound(const ShootSpeedConfigItem& row) {
    const size_t bands = row.vRefList.size() + 1;
    return row.aAirList.size() >= bands && row.curlList_hor.size() >= bands && row.curlList_ver.size() >= bands;
}

}  // namespace

void PredictEquation::calculate_airDrag(XVector3 p, XVector3 v, const AirDragCurveData& data) {
    w = data.w;
    std::optional<int> pieces;
    if (data.config && isSound(*data.config)) {
        AirDrag air(data, physics);
        pieces = air.fly(p, v, curves);
        duration = air.duration;
        tHighest = air.tHighest;
    }
    if (!pieces) {
        static bool isTold = false;
        if (!std::exchange(isTold, true))
            XLogger::LogErrorFormat("shoot speed row {0}: a flight that does not fit into {1} pieces flies freely",
                                    data.config ? data.config->id : 0, maxCurves);
        return calculate_air(p, v);
    }
    if (data.isFirstEquation) {
        // The spin bows the path to the side and brings it back at the flight's distance.
        const XNumber k = 0.65_x / 430_x, s = XIntMath::Sin(data.beta), c = XIntMath::Cos(data.beta);
        const XNumber out = -k * w * data.vx_average, back = k * w * data.realDistance;
        for (int i = 0; i < *pieces; ++i) {
            curves[i].fX.a += out * s, curves[i].fX.b += back * s;
            curves[i].fZ.a += out * c, curves[i].fZ.b += back * c;
        }
    }
    if (*pieces == 0) curves[0] = {0, 0, 0, {0, v.x, p.x}, {0, v.y, p.y}, {0, v.z, p.z}};
    finishArc(Type::AirDrag, *pieces);
}
