#pragma once
// What a camera is, and the way from the world to its picture and back.
#include "engine/texture.h"
#include "math/floats.h"

namespace engine {

ENUM(Clear, sky, colour, depth, nothing)                         // what stands in the picture before drawing starts

/// A camera without its place. The component `Camera` adds the node that carries it.
struct Lens {
    float fov = 60;                                              ///< vertical, in degrees
    float near = 0.3f, far = 1000;
    bool ortho = false;
    float halfHeight = 5;                                        ///< of what an ortho camera sees, in metres
    uint32_t sees = 0xffffffff;                                  ///< a bit for each layer
    Clear clear = Clear::sky;
    Colour colour{0.19f, 0.3f, 0.47f, 1};
    int order = 0;                                               ///< the lowest draws first
    Area area;                                                   ///< of the picture, in shares
    Asset<Target> target;                                        ///< none: the screen
    int samples = 1;                                             ///< for smooth edges
    FIELDS(Lens, fov, near, far, ortho, halfHeight, sees, clear, colour, order, area, samples)
};

struct Ray {
    vec3 start, direction;
    vec3 at(float distance) const { return start + direction * distance; }
};
/// Where it meets the ground; its start when it never does.
vec3 groundPoint(const Ray&, float height = 0);

/// A camera in its place, looking at a picture of a certain size. No result is ever NaN: a point in the camera's own
/// plane, which is nowhere in the picture, gives its centre.
struct View : Lens {
    vec3 position;
    quat rotation;
    vec2 size{1334, 750};                                        ///< of the whole picture, in pixels
    int camera = 0;                                              ///< the component's id: some things show to one camera only

    mat4 matrix() const;                                         ///< from the world to clip coordinates
    float aspect() const;
    vec3 toScreen(vec3 point) const;                             ///< pixels from the lower left; z: metres in front
    vec3 toView(vec3 point) const;                               ///< the same in shares of the camera's area
    vec3 toWorld(vec2 screen, float distance) const;
    Ray ray(vec2 view) const;                                    ///< through a point in shares of the camera's area
};

}  // namespace engine
