#include <bit>
#include <cmath>
#include <limits>

#include "serialization/json.h"
#include "tools/motions/motions.h"

namespace {

/// A posture as the list of its numbers.
using Numbers = std::array<float, sizeof(Posture) / sizeof(float)>;

/// One number's way through time. It never swings beyond its moments, so what stands still does.
class Curve {
  public:
    void add(float time, float value) { points.push_back({time, value, 0}); }
    bool empty() const { return points.empty(); }
    void finish() {
        const auto slope = [&](size_t i) {
            return (points[i + 1].value - points[i].value) / (points[i + 1].time - points[i].time);
        };
        for (size_t i = 0; i < points.size() && points.size() > 1; ++i) {
            if (i == 0) points[i].slope = slope(0);
            else if (i + 1 == points.size()) points[i].slope = slope(i - 1);
            else if (slope(i - 1) * slope(i) > 0) points[i].slope = 2 / (1 / slope(i - 1) + 1 / slope(i));
        }
    }
    float at(float time) const {
        size_t i = 0;
        while (i + 1 < points.size() && time > points[i + 1].time) ++i;
        if (i + 1 == points.size() || time <= points[i].time) return points[i].value;
        const Point &a = points[i], &b = points[i + 1];
        const float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
        return a.value * (2 * t3 - 3 * t2 + 1) + a.slope * length * (t3 - 2 * t2 + t) + b.value * (3 * t2 - 2 * t3) +
               b.slope * length * (t3 - t2);
    }

  private:
    struct Point { float time, value, slope; };
    std::vector<Point> points;
};

}  // namespace

MotionClip clipOfMoments(const std::string& name, const Json& moments) {
    std::array<Curve, std::tuple_size_v<Numbers>> curves;
    float length = 0;
    for (size_t i = 0; i < moments.size(); ++i) {
        const Json& moment = moments[i];
        const float time = float(moment["at"].asReal());
        if (i > 0 && time <= length) throw std::runtime_error(name + ": the moments are not in order");
        length = time;
        Numbers named;                                 // those that are not keep a value that is none
        named.fill(std::numeric_limits<float>::quiet_NaN());
        Posture posture = std::bit_cast<Posture>(named);
        std::vector<std::string> unknown;
        mergeJson(moment, typeOf<Posture>, &posture, name, &unknown);
        for (const std::string& key : unknown) if (!key.ends_with("at")) throw std::runtime_error(name + ": there is no " + key);
        named = std::bit_cast<Numbers>(posture);
        for (size_t n = 0; n < named.size(); ++n) if (!std::isnan(named[n])) curves[n].add(time, named[n]);
    }
    for (Curve& curve : curves) curve.finish();

    MotionClip clip{name, {}};
    for (int i = 0; i <= std::lround(length * 30); ++i) {
        Numbers now = std::bit_cast<Numbers>(Posture());
        for (size_t n = 0; n < now.size(); ++n) if (!curves[n].empty()) now[n] = curves[n].at(float(i) / 30);
        clip.frames.push_back(frameOf(std::bit_cast<Posture>(now)));
    }
    return clip;
}
