#pragma once
// The camera of a coach match. It looks at the board, and films the recorded clips that take its place. The match says
// which, by `CoachAudience::changeCoachCamera`, and tells it each logic frame.
#include "core/state_machine.h"
#include "engine/shown.h"
#include "football/coach.h"
#include "math/vectors.h"

struct BattleCameraConfigConfigItem;
struct CGameMatch;
struct CoachRecorderCameraConfigItem;
class CGameCamera;

/// Clips may be played the other way round, towards the other goal or across the pitch.
coach::HDMirrorType mirrorOfClip(const CGameMatch& match);
/// Then left and right have changed places, hands too.
bool isReflected(const CGameMatch& match);

struct CCameraBaseState : XStateAction<CGameCamera> {
    virtual void onRenderUpdate(float /*lerp*/, float /*deltaTime*/) {}
    virtual void onLogicUpdate(XNumber /*deltaTime*/) {}

  protected:
    const CGameMatch& match() const;
    engine::Lens& lens() const;
    engine::Handle<engine::Node> seat() const;         ///< where it stands, and looks from
    /// The place from which the user likes to see the ball, within the limits of his view.
    vec3 behindBall() const;
    /// A part of the way from `from`: the longer it is, the more. The height stays.
    static vec3 glide(vec3 from, vec3 to, float part);
    void lookAsInPlay() const;
};

/// The board from high above. Nothing else is seen.
class CCameraState_Normal final : public CCameraBaseState {
    void onEnter() override;
    void onLeave() override;
    engine::Lens before;
};

/// A clip, shot by shot, each from a place that belongs to the ball or to a footballer. After the last one, or where
/// one does not fit the clip, it follows the ball.
class CCameraState_HD final : public CCameraBaseState {
    void onEnter() override;
    void onLeave() override;
    void onRenderUpdate(float lerp, float deltaTime) override;
    void onLogicUpdate(XNumber deltaTime) override;

    bool needUseNormalCamera(const CoachRecorderCameraConfigItem& shot) const;
    void use(size_t shot);
    void begin(float lerp);
    void film(float lerp, float deltaTime);
    void follow(float lerp);
    vec3 ballPosition(float lerp) const;
    vec3 reference(float lerp) const;                  ///< what the shot's places are measured from
    vec3 mirrored(XVector3 place) const;               ///< as the clip itself is

    const CoachRecorderCameraConfigItem* curRecorderCameraConfig = nullptr;    // null: it follows the ball
    size_t order = 0;                                  // of the shot among those of the clip
    bool isNew = false;                                // it stands nowhere yet: what it films moves first
    vec3 relativeCoordinates, curPos, lastPos;
    XNumber costTime;                                  // since the shot began
    float defaultFieldOfView = 0, rotateAngle = 0;
};

/// A kick-off. It draws near while it follows the ball.
class CCameraState_Entry final : public CCameraBaseState {
    void onEnter() override;
    void onLeave() override;
    void onRenderUpdate(float lerp, float deltaTime) override;
    void onLogicUpdate(XNumber deltaTime) override;

    vec3 curPos, lastPos;
    float lastTime = 0, curTime = 0, srcFieldOfView = 0;
};

struct CCameraStateMachine : XStateMachine<CGameCamera, CCameraBaseState, CCameraStateMachine> {
    void onAddStates() override;
};

/// Without a camera in the scene it does nothing.
class CGameCamera {
  public:
    /// Takes the camera of the scene, "cameraset/camera", and shows the board.
    explicit CGameCamera(CGameMatch& match);
    ~CGameCamera();

    void changeState(coach::CameraStateEnum state) { if (camera) states->changeState(int(state)); }
    void onRenderUpdate(float lerp, float deltaTime) {
        if (camera) states->currentState->onRenderUpdate(lerp, deltaTime);
    }
    void onLogicUpdate(XNumber deltaTime) { if (camera) states->currentState->onLogicUpdate(deltaTime); }

    CGameMatch& match;                                 ///< of which it changes nothing but its speed, for slow motion
    const BattleCameraConfigConfigItem& view;          ///< how the user likes to see play
    const engine::Handle<engine::Camera> camera;

  private:
    std::unique_ptr<CCameraStateMachine> states;
};
