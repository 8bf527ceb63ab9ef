#pragma once
// Passes what a coach match wants shown and heard on to those who do it. Until they are there, nothing is.
#include "coach/match/audience.h"
#include "presentation/coach/camera.h"
#include "presentation/grass_detail.h"
#include "presentation/scene_on_screen.h"

struct CoachOnScreen : SceneOnScreen<CoachAudience> {
    void begin(CGameMatch& match);
    void end();
    void onRenderUpdate(float lerp, float deltaTime);  ///< after all that is seen has moved

    bool showsClips() const override { return true; }
    bool skipsEntry() override { return std::exchange(hasPressed, false); }      ///< with any key, finger or button
    void changeCoachCamera(coach::CameraStateEnum state) override { if (camera) camera->changeState(state); }
    void updateCoachCamera(XNumber deltaTime) override { if (camera) camera->onLogicUpdate(deltaTime); }
    void photographPicture() override;
    void showTeamEmblems() override;

    std::unique_ptr<CGameCamera> camera;

  private:
    bool hasPressed = false;                           // since the last logic frame of the entry
    engine::Handle<GrassSimulator> grass;              // null where the user wants none
    engine::Handle<engine::Camera> flying;             // of the scene, which may take over; null without one
    engine::Handle<engine::Camera> seenBy() const override;
};
