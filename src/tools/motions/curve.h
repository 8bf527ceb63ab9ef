/*
 * Keeps moments sorted by time and draws a smooth cubic through them. Moments go in with add,
 * finish then works out their slopes, and at reads a value between or beyond them. A moment put in
 * later has slope 0 until finish runs again. start, end and at need at least one moment.
 */
#pragma once
#include <algorithm>
#include <vector>

/// One number's way through time. It never swings beyond its moments, so what stands still does.
class Curve {
  public:
    Curve() = default;
    /// Goes on for ever as it comes.
    static Curve line(float value, float slope = 0) {
        Curve curve;
        curve.points.push_back({0, value, slope});
        return curve;
    }

    void add(float time, float value) {
        // Times stay sorted and distinct, so no stretch between two moments has length 0, by which
        // finish and at would divide.
        const auto next = std::ranges::lower_bound(points, time, {}, &Point::time);
        if (next != points.end() && next->time == time) next->value = value;
        else points.insert(next, {time, value, 0});
    }
    bool empty() const { return points.empty(); }
    float start() const { return points.front().time; }
    float end() const { return points.back().time; }

    /// Call it after the last moment. At both ends it stands still.
    void finish() {
        const auto slope = [&](size_t i) {
            return (points[i + 1].value - points[i].value) / (points[i + 1].time - points[i].time);
        };
        for (size_t i = 0; i < points.size(); ++i) {
            const bool turns = i == 0 || i + 1 == points.size() || slope(i - 1) * slope(i) <= 0;
            // The harmonic mean leans to the flatter side: slopes 1 and 3 give 1.5, not 2. A slope
            // of 0 counts as a turn, so it is not divided by here.
            points[i].slope = turns ? 0 : 2 / (1 / slope(i - 1) + 1 / slope(i));
        }
    }
    float at(float time) const {
        if (time <= start()) return points.front().value + points.front().slope * (time - start());
        if (time >= end()) return points.back().value + points.back().slope * (time - end());
        size_t i = 0;
        while (time > points[i + 1].time) ++i;
        const Point &a = points[i], &b = points[i + 1];
        const float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
        return a.value * (2 * t3 - 3 * t2 + 1) + a.slope * length * (t3 - 2 * t2 + t) + b.value * (3 * t2 - 2 * t3) +
               b.slope * length * (t3 - t2);
    }

  private:
    struct Point { float time, value, slope; };
    std::vector<Point> points;
};
