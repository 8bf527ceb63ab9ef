#include "ui/scouting/camera_path.h"

#include "core/clock.h"

void CameraPath::play(float seconds, float delay) {
    if (points.size() < 2 || !target) return;
    for (int part = 0; part < 6; ++part) {
        engine::Curve& curve = curves[size_t(part)];
        curve.keys.clear();
        for (size_t i = 0; i < points.size(); ++i) {
            const vec3& value = part < 3 ? points[i].position : points[i].rotation;
            curve.keys.push_back({float(i) / float(points.size() - 1), (&value.x)[part % 3], 0, 0});
        }
        curve.smooth();
    }
    duration = std::max(seconds, 0.001f);
    passed = -std::max(delay, 0.f);
    isFlying = true;
}

void CameraPath::show(float share) {
    if (!target) return;
    const auto at = [&](int part) { return curves[size_t(part)].at(share); };
    target->setPosition(node->toWorld({at(0), at(1), at(2)}));
    target->setRotation(node->rotation() * quat::euler({at(3), at(4), at(5)}));
}

void CameraPath::stop() {
    if (!std::exchange(isFlying, false)) return;
    if (const Action tell = std::exchange(onStop, nullptr)) tell();
}
void CameraPath::finish() {
    if (!isFlying) return;
    show(1);
    stop();
}

void CameraPath::everyFrame() {
    if (!isFlying) return;
    passed += frameClock.delta;
    if (passed >= duration) return finish();
    const float share = clamp01(passed / duration);
    if (passed >= 0) show(share * share * (3 - 2 * share));
}
