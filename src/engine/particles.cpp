/*
 * Simulates clouds of particles and draws them as squares. A cloud enters a shared list while it
 * is switched on, and `advanceAll` steps the listed ones that nobody advances by hand. A step
 * first moves, ages and removes the living, then turns the elapsed time into births through
 * `emit`. `show` rebuilds one mesh from whatever lives at that moment.
 */
#include "engine/particles.h"

#include "core/clock.h"

namespace engine {
namespace {

std::vector<Handle<Particles>>& clouds() { static std::vector<Handle<Particles>> all; return all; }

constexpr float earth = 9.81f;                         // m/s²

float factor(const Curve& curve, float at) { return curve.keys.empty() ? 1 : curve.at(at); }

}  // namespace

// While emission still runs this only lifts a pause; clock and debt stay. Otherwise the clock
// starts at `-delay`, so that 0 is the moment of the first births.
void Particles::play() {
    isPaused = false;
    if (isEmitting) return;
    isEmitting = true;
    time = -delay;
    owed = 0;
}
void Particles::stop(bool clear) {
    isEmitting = false;
    if (clear) particles.clear();
}

vec3 Particles::randomDirection() {
    // An even height `z` with an even turn spreads directions evenly over the sphere; two even
    // angles would crowd the poles.
    const float z = random(-1, 1), turn = random(0, 360) * radians, flat = std::sqrt(1 - z * z);
    return {flat * std::cos(turn), flat * std::sin(turn), z};
}

void Particles::emit(int count) {
    // Births beyond `maxCount` are dropped, not postponed: `advance` has already taken them off
    // the debt.
    for (int i = 0; i < count && static_cast<int>(particles.size()) < maxCount; ++i) {
        Particle one;
        one.seed = static_cast<uint32_t>(chance());
        vec3 way = vecForward;
        // The root spreads points evenly over the disc, whose area grows with the square of the
        // radius; the sphere needs the cube root for the same reason.
        const float turn = random(0, 360) * radians, out = std::sqrt(random(0, 1));
        const vec3 around{std::cos(turn), std::sin(turn), 0};
        switch (from) {
            case EmitFrom::point: way = randomDirection(); break;
            case EmitFrom::sphere: way = randomDirection(), one.position = way * (radius * std::cbrt(random(0, 1))); break;
            case EmitFrom::circle: way = around, one.position = around * (radius * out); break;
            case EmitFrom::cone: {                               // further out they lean further
                one.position = around * (radius * out);
                // With `angle` 25, a particle halfway out leans 12.5 degrees, one at the rim 25.
                const float lean = angle * out * radians;
                way = around * std::sin(lean) + vecForward * std::cos(lean);
                break;
            }
            case EmitFrom::box:
                one.position = vec3{random(-0.5f, 0.5f), random(-0.5f, 0.5f), random(-0.5f, 0.5f)} * extent;
                break;
        }
        one.velocity = way * random(speed);
        // Converted once, at birth, so a node that moves on leaves these particles behind.
        if (inWorld) one.position = node->toWorld(one.position), one.velocity = node->directionToWorld(one.velocity);
        // The floor keeps the divisions by `life` in `advance` and `frameOf` away from zero.
        one.lifeLeft = one.life = std::max(random(life), 1e-3f);
        one.size = one.firstSize = random(size);
        one.rotation = random(rotation);
        if (tilt != Range{}) one.tilt = {random(tilt), random(tilt)};
        one.spin = random(spin);
        one.colour = one.firstColour = lerp(colour, otherColour, random(0, 1));
        particles.push_back(one);
    }
}

void Particles::advance(float seconds) {
    if (isPaused || seconds <= 0) return;
    // Gravity pulls down in the world, so particles kept in the node's space need it turned into
    // that space.
    const vec3 down = vec3{0, -earth * gravity, 0}, fall = inWorld ? down : node->directionToLocal(down);
    for (Particle& one : particles) {
        one.lifeLeft -= seconds;
        const float age = clamp01(1 - one.lifeLeft / one.life);
        // The floor at 0 keeps a long step from reversing the flight: drag 3 over 0.5 s would give
        // -0.5.
        one.velocity = (one.velocity + fall * seconds) * std::max(1 - drag * seconds, 0.0f);
        one.position += one.velocity * seconds;
        one.rotation += one.spin * seconds;
        // Starts from the first size each time, so the curve's factors don't multiply up from step
        // to step.
        one.size = one.firstSize * factor(sizeOverLife, age);
        one.colour.a = one.firstColour.a * factor(alphaOverLife, age);
    }
    // Before the births, so that the dead free their places under `maxCount`.
    std::erase_if(particles, [](const Particle& one) { return one.lifeLeft <= 0; });
    if (!isEmitting) return;

    const float before = std::exchange(time, time + seconds);
    if (time <= 0) return;
    // Only time after the delay counts. The fraction is carried over: at rate 10 a step of 0.016 s
    // owes 0.16 of a particle.
    owed += rate * (time - std::max(before, 0.0f));
    const int born = toInt(owed);
    owed -= static_cast<float>(born);
    emit(born);
    // A burst fires in the step that passes its time. The second case catches bursts at 0 when
    // `before` is exactly 0, as after a loop.
    for (const Burst& burst : bursts)
        if ((burst.time > before || (before <= 0 && burst.time <= 0)) && burst.time <= time) emit(burst.count);
    if (time < length) return;
    // Back to 0 and not to `-delay`: the delay is waited for once per `play`.
    if (loops) time = 0;
    else isEmitting = false;
}

Area Particles::frameOf(const Particle& one) const {
    if (sheet == PictureSheet::off || across < 1 || down < 1) return {};
    const int frames = across * down;
    float at = std::fmod((1 - one.lifeLeft / one.life) * cycles, 1.0f);
    // One of 16 even places from low to high, which the seed fixes for the whole life.
    if (frame) at = mix(frame->low, frame->high, static_cast<float>(one.seed % 16) / 15);
    // On a whole sheet of 4 by 2, `at` 0.625 gives frame 5: column 1, row 1, so the area starts at
    // 0.25, 0.5.
    const int number = sheet == PictureSheet::row ? toInt(at * static_cast<float>(across)) + row * across : toInt(at * static_cast<float>(frames));
    const float wide = 1 / static_cast<float>(across), high = 1 / static_cast<float>(down);
    return {static_cast<float>(number % frames % across) * wide, static_cast<float>(number % frames / across) * high, wide, high};
}

/// Squares that face the main camera; others see them a little askew.
void Particles::show(Stage& stage) {
    if (particles.empty() || byHand) return;
    const Handle<Camera> camera = mainCamera();
    const quat turn = camera ? camera->node->rotation() : quat{};
    if (!mesh) mesh = makeAsset<Mesh>();
    *mesh = Mesh();
    for (const Particle& one : particles) {
        const vec3 middle = inWorld ? one.position : node->toWorld(one.position);
        const float half = one.size / 2, cosine = std::cos(one.rotation * radians) * half, sine = std::sin(one.rotation * radians) * half;
        // Both are half a side long, and the corners below run from -1 to 1 along them. The node's
        // scale doesn't enter the size.
        const vec3 right = turn * vec3{cosine, -sine, 0}, up = turn * vec3{sine, cosine, 0};
        const Area part = frameOf(one);
        const auto first = static_cast<uint32_t>(mesh->vertices.size());
        for (const vec2 corner : {vec2{0, 0}, vec2{0, 1}, vec2{1, 1}, vec2{1, 0}}) {
            mesh->vertices.push_back(middle + right * (corner.x * 2 - 1) + up * (corner.y * 2 - 1));
            mesh->uv[0].push_back({part.x + part.width * corner.x, part.y + part.height * corner.y});
            mesh->colours.push_back(one.colour);
        }
        // Two triangles that share the corners `first` and `first + 2`.
        mesh->sections[0].insert(mesh->sections[0].end(), {first, first + 1, first + 2, first + 2, first + 3, first});
    }
    // Must follow the filling: the painter's copy is renewed only when the data is marked as
    // changed.
    mesh->changed();
    put(stage, mesh, {});
}

void Particles::switchedOn() {
    clouds().push_back(this);
    if (startsAtOnce) play();
}
void Particles::switchedOff() {
    std::erase(clouds(), Handle<Particles>(this));
    stop(true);
}

void Particles::advanceAll() {
    // Walks a copy, so the list itself may change during the pass.
    for (const Handle<Particles>& cloud : std::vector(clouds()))
        if (cloud && cloud->active() && !cloud->byHand) cloud->advance(cloud->unscaled ? frameClock.unscaledDelta : frameClock.delta);
}

}  // namespace engine
