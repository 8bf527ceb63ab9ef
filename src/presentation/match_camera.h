#pragma once
// The camera of the match. It belongs to the scene, and one of its states decides where it stands and where it looks:
// open play, a corner, a close-up. The match asks for states through its `MatchAudience`; the camera only reads it.
//
// On a change the old state gets `onLeave`, the new one its parameter, `onEnter` and `onReset`. Then `onLogicUpdate`
// comes with each logic frame of play and `onUpdate` with each picture.
#include "core/state_machine.h"
#include "engine/shown.h"
#include "football/camera_state.h"
#include "math/vectors.h"

struct BattleCameraConfigConfigItem;
struct CameraReplay;
struct GameMatch;
struct LockCameraDataConfigItem;
struct Player;
class GameCamera;

/// The scene's own, "cameraset/camera"; null without one.
engine::Handle<engine::Camera> cameraOfScene();
/// The layers that stand between the pitch and the cameras of play.
uint32_t hiddenInPlay();
/// A view of play follows things only so far along the pitch and across it.
vec3 inBand(const BattleCameraConfigConfigItem& view, vec3 at);

class CameraBaseState : public XStateAction<GameCamera> {
  public:
    void onEnter() override {}
    void onLeave() override {}
    virtual void onReset() {}                          ///< finds its place anew, without a journey
    virtual void onLogicUpdate(XNumber /*deltaTime*/) {}
    virtual void onUpdate(float /*sinceLogicFrame*/) {}
    virtual engine::Handle<engine::Camera> getCamera() const;    ///< that shows the match in this state

  protected:
    const GameMatch& match() const;
    engine::Lens& lens() const;
    vec3 ballPosition() const;
    void place(vec3 position, vec3 euler) const;
    vec3 inBand(vec3 at) const;                        ///< of the view that the user has chosen
    void placeInBand(vec3 at, float height) const;     ///< and looks as that view does
};

struct CameraStateMachine : XStateMachine<GameCamera, CameraBaseState, CameraStateMachine> {
    void onAddStates() override;
};

/// Without a camera in the scene it does nothing.
class GameCamera {
  public:
    /// Takes the camera of the scene, "cameraset/camera", and shows play.
    GameCamera(const GameMatch& match, const BattleCameraConfigConfigItem& view);
    ~GameCamera();

    void changeState(CameraStateEnum state) { if (camera) states->changeState(int(state)), reset(); }
    void changeState_NotEqual(CameraStateEnum state) {
        if (states->getCurrentStateId() != int(state)) changeState(state);
    }
    template <class T> void changeState(CameraStateEnum state, T param) {
        if (camera) states->changeState(int(state), std::move(param)), reset();
    }
    void reset() { if (camera) states->currentState->onReset(); }
    void onLogicUpdate(XNumber deltaTime) { if (camera) states->currentState->onLogicUpdate(deltaTime); }
    void onLateUpdate(float sinceLogicFrame) { if (camera) states->currentState->onUpdate(sinceLogicFrame); }

    bool IsCameraStateNormal() const { return camera && states->getCurrentStateId() == int(CameraStateEnum::Normal); }
    /// The one that shows the match now: some states hand over to another one.
    engine::Handle<engine::Camera> GetCamera() const { return camera ? states->currentState->getCamera() : camera; }

    /// The picture of now in half its size, for windows that lie over it. `process` may change it, or give another one.
    /// Null without a screen.
    using Process = std::function<engine::Asset<engine::Target>(engine::Asset<engine::Target>)>;
    engine::Asset<engine::Texture> TakeScreenShot(const Process& process) const;

    const GameMatch& match;
    const BattleCameraConfigConfigItem* view;          ///< how the user likes to see play; never null
    const Player* followed = nullptr;                  ///< in practices: whom it follows in place of the ball
    const engine::Handle<engine::Camera> camera;

  private:
    std::unique_ptr<CameraStateMachine> states;
};

/// A man from near: how a row of the table "LockCameraData" says.
struct CloseUp { const Player* player = nullptr; const LockCameraDataConfigItem* config = nullptr; };

/// On a camera of the scene that may chase a man: where it stands and what it looks at, from him.
struct CameFollowParam : engine::Component {
    vec3 targetOffset, rootOffset;
    FIELDS(CameFollowParam, targetOffset, rootOffset)
};
struct Chase { const Player* target = nullptr; engine::Handle<engine::Node> cam; };

/// Through a recorded match, from one moment and place to another. The viewer's window changes it while it is flown.
struct FreeFlight {
    enum Type { Man, Ball, World, Middle };            ///< round what it flies; `World`: from place to place
    struct Point {
        XNumber time;                                  ///< match time
        vec3 offset{0, 20, -30};                       ///< from what it flies round,
        vec3 rotation;                                 ///< and how it looks aside: yaw, roll and pitch
        vec3 worldPos{0, 20, -30};
        quat worldRoa{0.272f, 0, 0, 0.962f};
        float field = 30;
    };
    Type type = Man;
    int playerIdx = 0;                                 ///< in the match's list
    Point pointA, pointB;
    bool pause = false;
};
