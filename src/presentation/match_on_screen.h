#pragma once
// Passes what the match wants shown on to those who show it. Until they are there, nothing is.
#include "match/audience.h"
#include "presentation/commentary.h"
#include "presentation/grass_detail.h"
#include "presentation/ground_marks.h"
#include "presentation/match_camera.h"
#include "presentation/scene_on_screen.h"

/// On a camera of the stadium: the ways on which it flies. Rows of the table "OpeningCamera" name them.
struct CameraFlight : engine::Component {
    struct Way {
        std::string name;
        vec3 from, to, looksFrom, looksTo;             ///< where it is, and what it looks at
        float seconds = 10;
        FIELDS(Way, name, from, to, looksFrom, looksTo, seconds)
    };
    std::vector<Way> ways;
    FIELDS(CameraFlight, ways)

    void play(std::string_view way);                   ///< it stays at the end. An unknown one leaves it where it is
    void everyFrame() override;

  private:
    const Way* flown = nullptr;
    float age = 0;
};

struct MatchOnScreen : SceneOnScreen<MatchAudience> {
    std::unique_ptr<GameCamera> camera;
    std::unique_ptr<GroundMarks> marks;
    std::unique_ptr<Commentary> commentary;
    engine::Handle<GrassSimulator> grass;              ///< null where the user wants none

    void begin(GameMatch& match, const BattleCameraConfigConfigItem& view);
    void end();
    void onLogicUpdate(const GameMatch& match);        ///< after each logic frame
    void onRenderUpdate(float sinceLogicFrame);        ///< after all that is seen has moved

    void playSound3D(int sound, XVector3 at, XNumber ballSpeed) override {  // the harder it was struck, the louder
        AudioModule& audio = AudioModule::Instance();
        audio.playSound3D(sound, toFloat(at), audio.getVolumeByDeltaVel(sound, float(ballSpeed)));
    }
    void vibrate() override;                           ///< the stands are heard, too

    static constexpr int cheering = 22;                ///< in the table "SoundEffect"

    bool keepsClips() const override { return true; }
    void showTeamEmblems() override;
    void changeCamera(const CameraShot& shot) override;
    bool watchesEnd() const override { return true; }
    void resetCamera() override { if (camera) camera->reset(); }
    void useStadiumCamera(const OpeningCameraConfigItem* shot, int movement) override;
    void choosePass(bool begins) override { if (marks) marks->pass.enableInput = begins; }
    void aimPass(const Player* passer, XVector2 forward) override { if (marks) marks->pass.showArrow(passer, forward); }
    void markReceiver(const Player* receiver, TeamCamp camp) override { if (marks) marks->pass.showCicle(receiver, camp); }
    void lockPassArrow(const Player* passer, const Player* receiver) override { if (marks) marks->pass.lockArrow(passer, receiver); }
    void clearPassArrow(bool atOnce) override { if (marks) marks->pass.clear(atOnce); }
    void markFreeKickLine(XVector2 at, XVector3 direction) override { if (marks) marks->markFreeKickLine(at, direction); }
    void markFreeKickCircle(XVector2 at, XVector3 direction) override { if (marks) marks->markFreeKickCircle(at, direction); }
    void hideFreeKickMarks() override { if (marks) marks->hideFreeKickMarks(); }
    void showOffsideLine(XNumber x, XNumber from, XNumber to) override { if (marks) marks->showOffsideLine(x, from, to); }
    void hideOffsideLine() override { if (marks) marks->hideOffsideLine(); }

  private:
    engine::Handle<engine::Camera> seenBy() const override;
    engine::Handle<engine::Node> stadiumCamera;        // while one has taken over
};
