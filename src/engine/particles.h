#pragma once
// Clouds of small pictures that face the camera: confetti, spray, sparks.
#include <random>

#include "engine/animation.h"
#include "engine/shown.h"

namespace engine {

/// A value from between two, anew for each particle.
struct Range {
    float low = 0, high = 0;
    bool operator==(const Range&) const = default;
    FIELDS(Range, low, high)
};

ENUM(EmitFrom, point, cone, sphere, box, circle)
ENUM(PictureSheet, off, whole, row)                               // the picture is one, a sheet of frames, or one row of a sheet

struct Particle {
    vec3 position, velocity;                                     ///< in the node's space, or the world's
    Colour colour;
    float size = 1, rotation = 0;                                ///< degrees
    vec2 tilt;                                                   ///< about x and y, for whoever draws it in space
    float lifeLeft = 0, life = 0;                                ///< seconds
    uint32_t seed = 0;                                           ///< its own chance, for whoever draws it
    float firstSize = 1, spin = 0;
    Colour firstColour;
};

struct Particles : Shown {
    float length = 5, delay = 0;                                 ///< seconds of emission
    bool loops = true, startsAtOnce = true, unscaled = false, inWorld = false;
    int maxCount = 1000;
    bool byHand = false;                                         ///< somebody else advances and draws them, as windows do

    float rate = 10;                                             ///< a second
    struct Burst { float time = 0; int count = 0; FIELDS(Burst, time, count) };
    std::vector<Burst> bursts;
    EmitFrom from = EmitFrom::cone;                              ///< they fly away from its middle, or along z
    float radius = 1, angle = 25;                                ///< of sphere, circle and cone
    vec3 extent{1, 1, 1};                                        ///< of the box

    Range life{5, 5}, speed{5, 5}, size{1, 1}, rotation, spin, tilt;
    Colour colour{1, 1, 1, 1}, otherColour{1, 1, 1, 1};          ///< anything between them
    Curve sizeOverLife, alphaOverLife;                           ///< factors over 0..1; without keys 1
    float gravity = 0;                                           ///< of that on earth
    float drag = 0;                                              ///< share of the speed lost in a second

    PictureSheet sheet = PictureSheet::off;
    int across = 1, down = 1, row = 0;                           ///< frames of the sheet
    float cycles = 1;                                            ///< through the frames in a life
    std::optional<Range> frame;                                  ///< a fixed place on the sheet, 0..1, instead
    FIELDS_WITH_BASE(Particles, Shown, length, delay, loops, startsAtOnce, unscaled, inWorld, maxCount, byHand, rate, bursts, from, radius,
                     angle, extent, life, speed, size, rotation, spin, tilt, colour, otherColour, sizeOverLife, alphaOverLife, gravity,
                     drag, sheet, across, down, row, cycles, frame)

    void play();
    void stop(bool clear = false);                               ///< no new ones; those there live on, unless cleared
    void pause() { isPaused = true; }
    bool playing() const { return !isPaused && (isEmitting || !particles.empty()); }
    bool emitting() const { return isEmitting; }
    const std::vector<Particle>& live() const { return particles; }
    /// The frame loop does so by itself.
    void advance(float seconds);
    /// The particle's part of the picture: 0..1.
    Area frameOf(const Particle&) const;

    void show(Stage&) override;
    void switchedOn() override;
    void switchedOff() override;
    static void advanceAll();

  private:
    void emit(int count);
    float random(float low, float high) { return low + (high - low) * static_cast<float>(chance()) / static_cast<float>(std::minstd_rand::max()); }
    float random(Range range) { return random(range.low, range.high); }
    vec3 randomDirection();
    std::vector<Particle> particles;
    std::minstd_rand chance{1};                                  // only for what is seen
    Asset<Mesh> mesh;
    float time = 0, owed = 0;                                    // since the start; particles not yet born
    bool isEmitting = false, isPaused = false;
};

}  // namespace engine
