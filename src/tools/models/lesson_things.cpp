// What lessons put on the pitch.
#include "tools/models/models.h"
#include "tools/models/shaper.h"

using namespace engine;

// Each function fills a Shaper of its own and returns what done() gives, so none needs another to
// have run first.
Asset<Mesh> makeBox() {
    Shaper shaper("box");
    shaper.box({-0.5f, -0.5f, -0.5f}, {0.5f, 0.5f, 0.5f});
    return shaper.done();
}

Asset<Mesh> makeCone() {
    Shaper shaper("cone");
    const auto ring = [](float height, float radius) { return Ring{{0, height, 0}, {radius, 0, 0}, {0, 0, -radius}}; };
    // Two rings at one height make a flat step: at 0.03 the foot narrows from 0.2 to 0.13, and at
    // 0.4 the radius drops to 0 to close the top.
    const Ring rings[] = {ring(0, 0.2f), ring(0.03f, 0.2f), ring(0.03f, 0.13f), ring(0.4f, 0.03f), ring(0.4f, 0)};
    shaper.tube(rings, 16);
    return shaper.done();
}

/// Four metres along x, flat on the ground.
Asset<Mesh> makeArrow() {
    Shaper shaper("arrow");
    shaper.quad({vec3{-2, 0, -0.18f}, {-2, 0, 0.18f}, {1.1f, 0, 0.18f}, {1.1f, 0, -0.18f}}, {0.1f, 0.5f, 0, 0});
    shaper.quad({vec3{1.1f, 0, -0.55f}, {1.1f, 0, 0.55f}, {2, 0, 0.001f}, {2, 0, -0.001f}}, {0.1f, 0.5f, 0, 0});
    return shaper.done();
}
