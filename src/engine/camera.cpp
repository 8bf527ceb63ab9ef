/*
 * Leads from the world to a camera's picture and back. `aspect` serves `matrix`, `toView` and
 * `ray` alike, so they agree on the picture's shape; `toScreen` builds on `toView`, and `toWorld`
 * on `ray`.
 */
#include "engine/camera.h"

namespace engine {

vec3 groundPoint(const Ray& ray, float height) {
    const float away = height - ray.start.y;
    // Both signs must agree: from 10 up with a slope of -0.5, the ground is 20 along the ray. A
    // level ray gives 0 and never divides.
    return away * ray.direction.y > 0 ? ray.at(away / ray.direction.y) : ray.start;
}

float View::aspect() const {
    const float high = size.y * area.height;
    return high > 0 && size.x * area.width > 0 ? size.x * area.width / high : 1;
}

mat4 View::matrix() const {
    const mat4 lens = ortho ? mat4::ortho(halfHeight * aspect(), halfHeight, near, far)
                            : mat4::perspective(fov, aspect(), near, far);
    return lens * mat4::place(position, rotation).inverse();
}

vec3 View::toView(vec3 point) const {
    const vec3 seen = rotation.inverse() * (point - position);
    // Half the height seen at the point's depth: with 90 degrees and z = 10 it is 10, so a point 5
    // up lands at 0.75.
    const float half = ortho ? halfHeight : seen.z * std::tan(fov * radians / 2);
    if (half == 0) return {0.5f, 0.5f, seen.z};
    return {0.5f + seen.x / (half * aspect()) / 2, 0.5f + seen.y / half / 2, seen.z};
}

vec3 View::toScreen(vec3 point) const {
    const vec3 view = toView(point);
    return {(area.x + view.x * area.width) * size.x, (area.y + view.y * area.height) * size.y, view.z};
}

Ray View::ray(vec2 view) const {
    const float half = ortho ? halfHeight : std::tan(fov * radians / 2);
    const vec3 across{(view.x * 2 - 1) * half * aspect(), (view.y * 2 - 1) * half, 0};
    if (ortho) return {position + rotation * across, rotation.forward()};
    return {position, normalized(rotation * (across + vecForward))};
}

vec3 View::toWorld(vec2 screen, float distance) const {
    const vec2 share{screen.x / std::max(size.x, 1.0f), screen.y / std::max(size.y, 1.0f)};
    const Ray through = ray({(share.x - area.x) / std::max(area.width, 1e-6f),
                             (share.y - area.y) / std::max(area.height, 1e-6f)});
    const float slant = dot(through.direction, rotation.forward());          // the distance counts straight ahead
    // At a slant of 0.5, 10 metres ahead take 20 along the ray.
    return through.at(ortho || slant <= 0 ? distance : distance / slant);
}

}  // namespace engine
