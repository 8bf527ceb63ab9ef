#include "tools/spectator.h"

#include "core/clock.h"
#include "engine/debug_gui.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/input.h"

using namespace engine;

void Spectator::everyFrame() {
    using input::held;
    if (input::wentDown(Key::Escape)) app().quit();
    if (input::wentDown(Key::F1)) showsCosts = !showsCosts;
    const auto axis = [](bool more, bool less) { return static_cast<float>(more) - static_cast<float>(less); };
    const vec3 ahead = normalized(node->forward().flat()), right = node->right();
    const vec3 way = right * axis(held(Key::D) || held(Key::RightArrow), held(Key::A) || held(Key::LeftArrow)) +
                     ahead * axis(held(Key::W) || held(Key::UpArrow), held(Key::S) || held(Key::DownArrow)) +
                     vecUp * axis(held(Key::E), held(Key::Q));
    vec3 place = node->position() + way * (speed * frameClock.unscaledDelta) + node->forward() * input::wheel();
    place.y = std::max(place.y, 0.3f);
    node->setPosition(place);

    for (const Finger& finger : input::fingers()) {
        if (finger.phase == FingerPhase::began) last = finger.at;
        const vec2 moved = finger.at - std::exchange(last, finger.at);
        const vec3 turned = node->euler();
        const float pitch = std::clamp(wrapAngle(turned.x) + moved.y * 0.15f, -85.0f, 85.0f);
        node->setEuler({pitch, turned.y - moved.x * 0.15f, 0});
        break;
    }
}

void Spectator::debugGui() {
    pace += (frameClock.unscaledDelta - pace) * 0.1f;
    if (!showsCosts || pace <= 0) return;
    const DrawCounts counts = Engine::current()->counts();
    gui::label(formatText("{0} pictures a second, {1} draw calls, {2} triangles", toInt(1 / pace), counts.calls,
                          counts.triangles), {.size = 18});
}
