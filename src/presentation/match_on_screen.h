#pragma once
// Passes what the match wants shown on to those who show it.
#include "match/audience.h"
#include "presentation/match_camera.h"

struct MatchOnScreen final : MatchAudience {
    std::unique_ptr<GameCamera> camera;                ///< once the match stands; until then nothing is shown

    void changeCamera(const CameraShot& shot) override;
    void resetCamera() override { if (camera) camera->reset(); }
};
