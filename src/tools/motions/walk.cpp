/*
 * Works out how somebody walks from curves of his speed, heading and facing. The way is summed up
 * tick by tick into moments, each moment gets a step count, and from both follow the prints where
 * each foot stands. The constructor does this in a fixed order, since each stage reads what the
 * one before left in the moments. A count of 1 is a whole cycle of both feet: the left lands at
 * whole numbers, the right at halves. Afterwards a posture for a given time is mixed from the
 * moments, the prints and the gait.
 */
#include "tools/motions/walk.h"

#include <bit>

namespace {

constexpr float before = 2.5f, after = 2.5f; // seconds that are worked out beyond the ends: feet stand there, too
constexpr float tick = 1 / 240.0f;
constexpr float whole = 6.2831853f;                    // a turn

float smooth(float t) { return t = clamp01(t), t * t * (3 - 2 * t); }
/// Turns a place to the right and ahead by an angle clockwise.
vec2 turned(vec2 at, float degrees) {
    const float s = std::sin(degrees * radians), c = std::cos(degrees * radians);
    return {at.x * c + at.y * s, at.y * c - at.x * s};
}

/// Between two gaits, each number by itself.
Gait between(const Gait& a, const Gait& b, float share) {
    using Numbers = std::array<float, sizeof(Gait) / sizeof(float)>;
    // Gait may hold nothing but floats, as its bytes are read as an array of them; a float added
    // to it is mixed without a change here.
    Numbers from = std::bit_cast<Numbers>(a);
    const Numbers to = std::bit_cast<Numbers>(b);
    for (size_t i = 0; i < from.size(); ++i) from[i] = mix(from[i], to[i], share);
    return std::bit_cast<Gait>(from);
}
// Mixes the nearest slower and faster gait of exactly this heading; beyond the slowest or fastest
// that one is taken as it is. At least one gait must have the heading. Between gaits of speed 1
// and 3, a speed of 1.5 gives a share of 0.25.
Gait ofSpeed(const std::vector<Gait>& gaits, float heading, float speed) {
    const Gait *slower = nullptr, *faster = nullptr;
    for (const Gait& gait : gaits) {
        if (gait.heading != heading) continue;
        if (gait.speed <= speed && (!slower || gait.speed > slower->speed)) slower = &gait;
        if (gait.speed >= speed && (!faster || gait.speed < faster->speed)) faster = &gait;
    }
    if (!slower || !faster) return slower ? *slower : *faster;
    return between(*slower, *faster, slower == faster ? 0 : (speed - slower->speed) / (faster->speed - slower->speed));
}

}  // namespace

Walk::Walk(const std::vector<Gait>& gaits, const Curve& speed, const Curve& heading, const Curve& facing,
           std::vector<Step> steps, float length, bool loops)
    : gaits(gaits) {
    followWay(speed, heading, facing, length);
    keepTime(std::move(steps), length, loops);
    setFeet();
}

// Left and right share the same gaits, so only the size of the heading counts: -135 becomes 135
// and lies halfway between the gaits for 90 and 180. Gaits for 0, 90 and 180 are therefore needed.
Gait Walk::gaitOf(const std::vector<Gait>& gaits, float speed, float heading) {
    heading = std::abs(wrapAngle(heading));
    const float first = heading < 90 ? 0 : 90;
    return between(ofSpeed(gaits, first, speed), ofSpeed(gaits, first + 90, speed), (heading - first) / 90);
}

// Seconds for one cycle, from frames at 30 a second. At 0.6 metres a second and below it takes
// 1.41 times as long as the gait says.
float Walk::cycle(const std::vector<Gait>& gaits, float speed, float heading) {
    // Who nearly stands takes his time.
    return gaitOf(gaits, speed, heading).frames / 30 / std::sqrt(std::clamp(speed / 1.2f, 0.5f, 1.0f));
}

void Walk::followWay(const Curve& speed, const Curve& heading, const Curve& facing, float length) {
    const auto add = [&](float time) {
        Moment now{
            .facing = facing.at(time), .heading = heading.at(time), .speed = std::max(speed.at(time), 0.0f), .step = 0};
        const auto velocity = [&](float t) {
            const float way = facing.at(t) + heading.at(t);
            return turned({0, speed.at(t)}, way);
        };
        constexpr float apart = 0.07f;
        // The change of velocity over 0.14 seconds, turned into his own view: x is to his right, y
        // ahead of him.
        now.push = turned((velocity(time + apart) - velocity(time - apart)) / (2 * apart), -now.facing);
        if (!moments.empty()) {
            const Moment& last = moments.back();
            now.at = last.at + turned({0, (last.speed + now.speed) / 2},
                                      (last.facing + now.facing + last.heading + now.heading) / 2) *
                                   tick;
        }
        moments.push_back(now);
    };
    for (float time = -before; time <= length + after; time += tick) add(time);
    // The way was summed up from 2.5 seconds before the beginning; taking off the place at index
    // 600 puts time 0 at the origin.
    const vec2 start = moments[size_t(before / tick + 0.5f)].at;
    for (size_t i = 0; i < moments.size(); ++i) {
        moments[i].at -= start;
        // This comes after the way is summed up, so turning adds steps but no distance. At 180
        // degrees a second the speed is at least 0.94, so who turns on the spot does not count as
        // standing.
        const float time = float(i) * tick - before, turning = (facing.at(time + tick) - facing.at(time)) / tick;
        moments[i].speed =
            std::hypot(moments[i].speed, 0.3f * turning * radians); // turning on the spot takes steps, too
    }
}

void Walk::keepTime(std::vector<Step> steps, float length, bool loops) {
    for (size_t i = 1; i < moments.size(); ++i) {
        // Who speeds up or slows down does so with short, quick steps.
        constexpr size_t soon = size_t(0.35f / tick);
        const float others =
            std::max(moments[i - std::min(i, soon)].speed, moments[std::min(i + soon, moments.size() - 1)].speed);
        // With 5 metres a second less than 0.35 seconds away, he already steps as at 4, however
        // slow he is now.
        const float speed = std::max(moments[i].speed, 0.8f * others);
        moments[i].step =
            moments[i - 1].step + (moments[i].speed < 0.05f ? 0 : tick / cycle(gaits, speed, moments[i].heading));
    }
    // Both feet are down at both ends where he stands, and one just comes down where he moves.
    const auto natural = [&](float time) { return moment(time).step; };
    // Rounds to the next landing of either foot, or just past it where he stands: 1.2 becomes 1
    // when he moves and 1.05 when he stands.
    const auto nearest = [&](float time, float step) {
        const float late = moment(time).speed < 0.1f ? 0.05f : 0;
        return std::round((step - late) * 2) / 2 + late;
    };
    if (steps.empty()) steps.push_back({0, nearest(0, 0)});
    if (steps.front().at > 0 && moment(0).speed < 0.1f)
        steps.insert(steps.begin(), {0, nearest(0, steps.front().step - natural(steps.front().at) + natural(0))});
    // Only whole cycles are added, so a given step keeps its foot, and it never comes before the
    // previous one. If the pace leads from 0 to 2.3 and the step says 0.5, it becomes 2.5.
    for (size_t i = 1; i < steps.size(); ++i) {
        const float due = steps[i - 1].step + natural(steps[i].at) - natural(steps[i - 1].at);
        steps[i].step += std::max(std::round(due - steps[i].step), std::ceil(steps[i - 1].step - steps[i].step));
    }
    const Step last = steps.back();
    if (last.at < length) {
        const float due = last.step + natural(length) - natural(last.at);
        // A loop gets whole cycles after its last step, at least one, so that the same foot is due
        // again at the end.
        steps.push_back(
            {length, loops ? last.step + std::max(1.0f, std::round(due - last.step)) : nearest(length, due)});
    }
    // Collected apart, because natural() still reads the old counts in the moments while the new
    // ones are worked out.
    std::vector<float> times(moments.size());
    for (size_t i = 0; i < moments.size(); ++i) {
        const float time = float(i) * tick - before;
        size_t next = 1;
        while (next + 1 < steps.size() && steps[next].at < time) ++next;
        const Step &a = steps[next - 1], &b = steps[std::min(next, steps.size() - 1)];     // there may be only one
        // Stretches the pace between two given steps so that both fall on their times. Where the
        // count hardly moves there is nothing to stretch, and the rate stays 1.
        const float way = natural(b.at) - natural(a.at), rate = way > 1e-4f ? (b.step - a.step) / way : 1;
        const bool within = time >= steps.front().at && time <= steps.back().at;
        times[i] = within || loops ? a.step + (moments[i].step - natural(a.at)) * rate
                   : time < steps.front().at ? steps.front().step + moments[i].step - natural(steps.front().at)
                                             : steps.back().step + moments[i].step - natural(steps.back().at);
    }
    for (size_t i = 0; i < moments.size(); ++i) moments[i].step = times[i];
}

Walk::Moment Walk::moment(float time) const {
    const float at = std::clamp((time + before) / tick, 0.0f, float(moments.size() - 1));
    // Stops at the last but one, so that there is a moment after it to mix with; times beyond the
    // ends give the outermost moment.
    const size_t i = std::min(size_t(at), moments.size() - 2);
    const float t = at - float(i);
    const Moment &a = moments[i], &b = moments[i + 1];
    return {lerp(a.at, b.at, t), lerp(a.push, b.push, t), mix(a.facing, b.facing, t), mix(a.heading, b.heading, t),
            mix(a.speed, b.speed, t), mix(a.step, b.step, t)};
}

// The first moment that has reached the step, so the answer is exact to a tick. The search needs
// counts that never fall, which keepTime sees to.
float Walk::timeOf(float step) const {
    const auto next = std::ranges::lower_bound(moments, step, {}, &Moment::step);
    return float(next - moments.begin()) * tick - before;
}

void Walk::setFeet() {
    for (int foot = 0; foot < 2; ++foot) {
        const float late = foot == 0 ? 0 : 0.5f;
        // Starts at or before the first moment, so each foot has at least one print, as foot()
        // requires. From a count of -2.3 the right foot starts at -2.5.
        for (float step = std::floor(moments.front().step - late) + late; step <= moments.back().step; ++step)
            prints[foot].push_back(print(foot, step));
    }
}

Walk::Print Walk::print(int foot, float step) const {
    const float side = foot == 0 ? -1 : 1, down = timeOf(step);
    float up = down;
    const float end = float(moments.size() - 1) * tick - before;
    while (up < end && moment(up).step < step + gait(moment(up)).ground) up += tick;
    const Gait landing = gait(moment(down));
    float above = timeOf(step + landing.ground * landing.ahead);       // when he passes over it
    // Where he stands for a while, he does so above his feet.
    for (float away = 0; away < up - down; away += tick) {
        const auto stands = [&](float time) { return time >= down && time <= up && moment(time).speed < 0.1f; };
        if (stands(above - away) || stands(above + away)) {
            above += stands(above - away) ? -away : away;
            break;
        }
    }
    const Moment then = moment(above);
    const Gait gait = this->gait(then);
    const float feet = gait.swivel * (wrapAngle(then.heading) < 0 ? -1.0f : 1.0f);
    // He who steps aside keeps his feet apart, so that they never cross; he who leans has them away from below him.
    const float aside = std::abs(std::sin((then.heading - feet) * radians)) * then.speed * gait.frames / 30 / 4 *
                        (1 - gait.swivel / 90) * (1 - gait.swivel / 90);
    // The foot lands against the push: speeding up by 4 puts it 0.18 metres farther back.
    const vec2 leant = clampLength(then.push * -0.045f, 0.22f);
    const vec2 aimed = then.at + turned(turned({side * (gait.width + aside), 0}, feet) + leant, then.facing);
    // It comes down no farther away than a leg reaches, and leaves before that, too.
    constexpr float reach = 0.5f;
    const vec2 start = moment(down).at, at = start + clampLength(aimed - start, reach);
    // Setting `up` also ends the loop, so the foot leaves at the first moment when the body is too
    // far away.
    for (float time = above; time < up; time += tick) if (distance(moment(time).at, at) > reach + 0.06f) up = time;
    return {down, up, at, then.facing + feet + side * gait.toes};
}

// Finds the last print that has begun. Until that is left the foot stays fixed on the ground and
// only moves as seen from the body; after that it swings to the next print.
Posture::Foot Walk::foot(int which, float time, const Moment& now, const Gait& gait) const {
    const std::vector<Print>& all = prints[which];
    size_t i = 0;
    while (i + 1 < all.size() && all[i + 1].down <= time) ++i;
    const Print& last = all[i];
    const float toeOff = std::min(gait.kick, 45.0f);
    const auto seen = [&](vec2 at, float turn) {
        const vec2 place = turned(at - now.at, -now.facing);
        return Posture::Foot{.at = {place.x, 0, place.y}, .turn = turn - now.facing};
    };
    if (time < last.up || i + 1 == all.size()) {
        Posture::Foot foot = seen(last.at, last.turn);
        const float share = std::clamp((now.step - step(last.down)) / std::max(gait.ground, 0.01f), 0.0f, 1.0f);
        // The foot rolls flat in the first fifth, stays flat until half its time on the ground,
        // then the heel rises; at 0.75 it has half of toeOff.
        foot.heel = share < 0.2f ? gait.land * (1 - share / 0.2f) : toeOff * smooth((share - 0.5f) / 0.5f);
        return foot;
    }
    const Print& next = all[i + 1];
    const float t = (time - last.up) / std::max(next.down - last.up, tick);
    // It leaves and comes while the body goes on, so it is not quite still then.
    const float way = distance(last.at, next.at),
                ends = way > 0.01f
                           ? 0.45f * std::min(now.speed * (next.down - last.up) / way, 1.5f) * clamp01(now.speed / 3)
                           : 0;
    // A curve from 0 to 1 whose slope is `ends` at both ends; with 0 it is the same as smooth().
    const float t2 = t * t, t3 = t2 * t, gone = 3 * t2 - 2 * t3 + ends * (2 * t3 - 3 * t2 + t);
    Posture::Foot foot = seen(last.at + (next.at - last.at) * gone, mix(last.turn, next.turn, smooth(t)));
    // Highest at 0.4, then it drops ever faster: at 0.7 three quarters of the lift are left, at 1
    // nothing.
    foot.at.y = gait.lift * (t < 0.4f ? smooth(t / 0.4f) : 1 - (t - 0.4f) * (t - 0.4f) / 0.36f);
    // Begins with toeOff and ends with the landing angle, the values between which the heel rolls
    // on the ground, so that it does not jump.
    foot.heel =
        t < 0.3f ? mix(toeOff, gait.kick, smooth(t / 0.3f)) : mix(gait.kick, gait.land, smooth((t - 0.3f) / 0.7f));
    return foot;
}

Stand Walk::stand(float time) const {
    const Moment now = moment(time);
    return {now.at, now.facing};
}

Posture Walk::at(float time) const {
    const Moment now = moment(time);
    const Gait gait = this->gait(now);
    const float swivel = gait.swivel * (wrapAngle(now.heading) < 0 ? -1.0f : 1.0f);
    Posture posture;
    // Two waves a cycle, one for each foot, lowest in the middle of its time on the ground: with
    // `ground` at 0.6 that is at 0.3 and 0.8.
    posture.hips = gait.hips - gait.bob * std::cos(2 * whole * (now.step - gait.ground / 2));
    posture.leftFoot = foot(0, time, now, gait);
    posture.rightFoot = foot(1, time, now, gait);

    const float sway = std::cos(whole * now.step);     // 1 when the left foot comes down, ahead of him
    // 1 when he goes ahead, 0 aside, -1 backward, which turns the swing of trunk and arms round.
    const float backward = std::cos(wrapAngle(now.heading) * radians);
    const vec2 push = clampLength(now.push, 9);
    const float forward = gait.lean + push.y * 2.2f, aside = push.x * 2;
    posture.pelvis = {forward, aside, swivel + gait.twist * sway * backward};
    // Counted against the pelvis, so it takes back the swivel and twice the twist: the shoulders
    // turn as far one way as the hips turn the other.
    posture.chest = {forward * 0.4f, aside * 0.3f, -swivel - 2 * gait.twist * sway * backward};
    posture.head = {2, aside * 0.3f, 0};
    const float mean = gait.arms * 0.1f, swing = gait.arms * sway * backward;
    // Each arm swings against the leg of its side: with `arms` at 30 and the left foot landing
    // ahead, the left arm is at -27 and the right at 33.
    posture.leftArm = {
        .forward = mean - swing, .outward = gait.apart, .elbow = gait.elbow * (1 - 0.2f * sway * backward)};
    posture.rightArm = {
        .forward = mean + swing, .outward = gait.apart, .elbow = gait.elbow * (1 + 0.2f * sway * backward)};
    return posture;
}
