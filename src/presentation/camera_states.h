#pragma once
// How the camera shows play and set pieces. Only the camera itself includes this.
#include "presentation/match_camera.h"

// ---- play_cameras.cpp ----

/// The whole pitch. Nothing enters it by itself.
struct CameraState_Start final : CameraBaseState { void onEnter() override; };

/// Play, from the stand. The camera glides after the ball, and looks a little ahead of the side that attacks.
class CameraState_Normal final : public CameraBaseState {
  public:
    void onEnter() override;
    void onLeave() override;
    void onReset() override;
    void onLogicUpdate(XNumber deltaTime) override;
    void onUpdate(float sinceLogicFrame) override;

  private:
    /// From one logic frame to the next, along one axis of the ground.
    struct Glide {
        float start = 0, end = 0, speed = 0;
        void aim(float from, float to);
        float after(float seconds) const;
    };

    XVector3 GetFollowPos() const;
    XVector3 getOffset();
    void SetParam();

    Glide x, z;
    XNumber attackOffset;                              // how far it looks ahead now, along the pitch
    XVector3 offsetNew;
};

/// Chases a man along the pitch.
class CameraState_FollowPlayer final : public CameraBaseState, public ISetParam<const Player*> {
  public:
    void setParam(const Player* player) override { target = player; }
    void onEnter() override;
    void onUpdate(float) override;

  private:
    const Player* target = nullptr;
    double startTime = 0;
    quat startRotation;
};

/// A camera of the scene chases a man.
class CameraState_FollowPlayerPlus final : public CameraBaseState, public ISetParam<Chase> {
  public:
    void setParam(Chase param) override { chase = param; }
    void onUpdate(float) override;

  private:
    Chase chase;
};

/// A man from near, while a goal is celebrated or a foul explained.
class CameraState_Feature final : public CameraBaseState, public ISetParam<CloseUp> {
  public:
    void setParam(CloseUp param) override { shot = param; }
    void onEnter() override;
    void onLeave() override;
    void onUpdate(float sinceLogicFrame) override;

  private:
    CloseUp shot;
    vec3 fromHim;
    float shownFor = 0, fovBefore = 0;
    bool follows = true;
};

/// The camera of the closing scene takes over.
class CameraState_FightSettlement final : public CameraBaseState, public ISetParam<engine::Handle<engine::Camera>> {
  public:
    void setParam(engine::Handle<engine::Camera> param) override { other = param; }
    void onLeave() override { other = {}; }
    engine::Handle<engine::Camera> getCamera() const override { return other; }

  private:
    engine::Handle<engine::Camera> other;
};

// ---- set_piece_cameras.cpp ----

/// Behind the arrow with which the user aims. It turns with the arrow.
class AimCamera : public CameraBaseState {
  public:
    void onEnter() override;
    void onLeave() override;
    void onReset() override;
    void onUpdate(float) override;

  protected:
    struct Seat {
        float behind = 0, height = 0, pitch = 0;       ///< metres from the arrow, and degrees
        bool fromBase = false;                         ///< from the arrow's base
        bool atOnce = false;                           ///< it turns as the arrow does, not slowly after it
        float near = 0.3f;                             ///< nothing nearer is seen
    };
    explicit AimCamera(const Seat& seat) : seat(seat) {}

  private:
    void apply();
    float aimed() const;                               // degrees
    const Seat seat;
    engine::Lens before;
    quat rotationBefore;
    float angle = 0;                                   // degrees
};
struct CameraState_CornerKick final : AimCamera { CameraState_CornerKick(); };
struct CameraState_GoalKick final : AimCamera { CameraState_GoalKick(); };
struct CameraState_FreeKick final : AimCamera { CameraState_FreeKick(); };

/// Along the pitch towards the goal.
class CameraState_Penalty final : public CameraBaseState {
  public:
    void onEnter() override;
    void onLeave() override;
    void onReset() override;

  private:
    float fovBefore = 0;
};

// ---- replay_cameras.cpp ----

/// A shot of the settings: it may chase the ball, turn after it and draw it near.
class CameraState_ReplayGoalAB final : public CameraBaseState, public ISetParam<const CameraReplay*> {
  public:
    void setParam(const CameraReplay* param) override { shot = param; }
    void onEnter() override;
    void onLeave() override;
    void onReset() override;
    void onUpdate(float sinceLogicFrame) override;

  private:
    struct Sway {
        vec3 low, middle, high;
        bool rises = true;
        vec3 next(vec3 at);
    };
    void updateFocus(float away);
    void show() const;

    const CameraReplay* shot = nullptr;
    Sway sway;
    vec3 fromBall, position, aim;
    quat rotation;
    float fov = 0, fovAim = 0, nearBefore = 0;
};

/// Who was offside, from the stand.
class CameraState_Replay_OffSide final : public CameraBaseState, public ISetParam<const Player*> {
  public:
    void setParam(const Player* player) override { target = player; }
    void onReset() override;
    void onUpdate(float) override;

  private:
    const Player* target = nullptr;
};

/// A goal, from the stand. Nothing enters it.
class CameraState_Replay_Goal final : public CameraBaseState {
  public:
    void onReset() override;
    void onUpdate(float sinceLogicFrame) override;

  private:
    struct Side;
    Side side() const;
};

/// A recorded match, as its viewer wishes.
class CameraState_ReplayFree final : public CameraBaseState, public ISetParam<std::shared_ptr<const FreeFlight>> {
  public:
    void setParam(std::shared_ptr<const FreeFlight> param) override { flight = std::move(param); }
    void onEnter() override;
    void onUpdate(float sinceLogicFrame) override;

  private:
    std::shared_ptr<const FreeFlight> flight;
};

/// A filmed lesson.
class CameraState_SnapVideo final : public CameraBaseState {
  public:
    void onEnter() override;
    void onLeave() override;
    void onReset() override;
    void onUpdate(float) override;

  private:
    XVector3 getOffset();
    XNumber attackOffset;
};
