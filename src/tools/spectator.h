#pragma once
// Lets somebody look around in a scene: arrow keys or W, A, S, D walk, Q and E sink and rise, a drag turns, the wheel
// goes nearer, Escape ends the program. F1 tells how fast pictures come, and what they cost.
#include "engine/node.h"

/// On a camera's node.
struct Spectator : engine::Component {
    float speed = 12;                                    // metres a second
    void everyFrame() override;
    void debugGui() override;

  private:
    vec2 last;                                           // where the finger was
    bool showsCosts = false;
    float pace = 0;                                      // seconds a frame, smoothed
};
