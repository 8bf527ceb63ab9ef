#pragma once
#include "engine/animation.h"
#include "serialization/action.h"

/// Flies an object along a curve through some points, and tells when it has stopped.
struct CameraPath : engine::Component {
    struct Point {
        vec3 position, rotation;
        FIELDS(Point, position, rotation)
    };
    std::vector<Point> points;                         ///< in the path's own space; at least two
    engine::Handle<engine::Node> target;
    Action onStop;                                     ///< called once, and then forgotten

    void play(float seconds, float delay);
    void stop();    ///< where it is
    void finish();                                     ///< at its end. Nothing while it doesn't fly
    void everyFrame() override;
    FIELDS(CameraPath, points, target)

  private:
    void show(float share);
    std::array<engine::Curve, 6> curves;               // of the place, then of the turn
    float duration = 0, passed = 0;       // the delay is time below 0
    bool isFlying = false;
};
