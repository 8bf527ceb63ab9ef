#pragma once
// Before the first kick-off both sides' emblems lie on the pitch, on the halves that they defend, and fade away again.
#include "engine/shown.h"

struct TeamInfo;

struct Fight_emblem : engine::Component {
    static constexpr float TIME_N1 = 0.333f, TIME_N2 = 1.5f, TIME_N3 = 0.333f;   ///< seconds: they come, stay and go
    static void show(const TeamInfo& a, const TeamInfo& b);
    void everyFrame() override;

  private:
    float time = 0;
    std::array<engine::Asset<engine::Material>, 2> looks;
};
