#include "tools/motions/motions.h"

namespace {

constexpr float turn = 6.2831853f;                     // a whole one

float smooth(float t) { return t * t * (3 - 2 * t); }
/// Rises from `from` at 0 to 1 at `top`, and sinks to `to` at 1.
float hill(float t, float from, float top, float to) {
    return t < top ? from + (1 - from) * smooth(t / top) : to + (1 - to) * (1 - smooth((t - top) / (1 - top)));
}

}  // namespace

Posture Gait::at(float cycle) const {
    const float seconds = float(frames) / 30, stride = speed * seconds, onGround = stride * ground;
    const float toeOff = std::min(kick, 45.0f);
    Posture now;
    now.hips = {0, hips - bob * std::cos(2 * turn * (cycle - ground / 2)), stride * cycle};

    const auto foot = [&](float phase, float side) {   // phase: since it came down, in cycles
        phase -= std::floor(phase);
        Posture::Foot foot{.at = {side * width, 0, 0}, .turn = side * 6};
        if (phase < ground) {                          // it stands, and he passes over it
            const float share = phase / ground;
            foot.at.z = now.hips.z + onGround * ahead - stride * phase;
            foot.heel = share < 0.2f ? land * (1 - share / 0.2f) : toeOff * smooth(std::clamp((share - 0.5f) / 0.5f, 0.0f, 1.0f));
            return foot;
        }
        // It swings from behind to ahead of him, and at both ends moves with the ground.
        const float t = (phase - ground) / (1 - ground), slope = -stride * (1 - ground);
        const float behind = onGround * (ahead - 1), before = onGround * ahead;
        const float t2 = t * t, t3 = t2 * t;
        foot.at.z = now.hips.z + behind * (2 * t3 - 3 * t2 + 1) + slope * (t3 - 2 * t2 + t) + before * (3 * t2 - 2 * t3) + slope * (t3 - t2);
        foot.at.y = lift * hill(t, 0, 0.4f, 0);
        foot.heel = t < 0.3f ? toeOff + (kick - toeOff) * smooth(t / 0.3f) : kick + (land - kick) * smooth((t - 0.3f) / 0.7f);
        return foot;
    };
    now.leftFoot = foot(cycle, -1);
    now.rightFoot = foot(cycle + 0.5f, 1);

    const float sway = std::cos(turn * cycle);         // 1 when the left foot comes down, ahead of him
    now.pelvis = {lean, 0, twist * sway};
    now.chest = {lean * 0.4f, 0, -2 * twist * sway};
    now.head = {-lean * 1.2f, 0, twist * sway};        // he looks ahead
    const float mean = arms * 0.1f;
    now.leftArm = {mean - arms * sway, 10, elbow * (1 - 0.2f * sway)};
    now.rightArm = {mean + arms * sway, 10, elbow * (1 + 0.2f * sway)};
    return now;
}

MotionClip Gait::clip() const {
    MotionClip clip{name, {}};
    for (int i = 0; i <= frames; ++i) clip.frames.push_back(frameOf(at(float(i) / float(frames))));
    return clip;
}
