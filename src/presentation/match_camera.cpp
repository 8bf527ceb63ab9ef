/*
 * Takes the scene's camera and lets a state machine move it. GameCamera is built on the camera and
 * the view the user has chosen, and enters play at once if there is a camera. The states reach
 * camera, lens and match through their owner, and their helpers use the camera unchecked, so a
 * state may run just where GameCamera has found one.
 */
#include "presentation/match_camera.h"

#include "config/tables/camera.h"
#include "engine/engine.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "presentation/camera_states.h"

using namespace engine;

Handle<Camera> cameraOfScene() {
    const Handle<Node> set = findNode("cameraset");
    const Handle<Node> node = set ? set->child("camera") : set;
    return node ? node->get<Camera>() : Handle<Camera>();
}

uint32_t hiddenInPlay() { return sightOf("Default_RunningCull"); }

// Height passes unchanged. With ground_x 30, an x of 42 becomes 30 and -42 becomes -30, while z
// has two limits of its own. width_min must not exceed width_max.
vec3 inBand(const BattleCameraConfigConfigItem& view, vec3 at) {
    const float halfLength = float(view.ground_x), near = float(view.width_min), far = float(view.width_max);
    return {std::clamp(at.x, -halfLength, halfLength), at.y, std::clamp(at.z, near, far)};
}

// A headless run keeps the camera null but still makes the states, since changeState_NotEqual asks
// them for their id before it looks at the camera.
GameCamera::GameCamera(const GameMatch& match, const BattleCameraConfigConfigItem& view)
    : match(match), view(&view), camera(app().mode == Mode::headless ? Handle<Camera>() : cameraOfScene()),
      states(CameraStateMachine::create(this)) {
    if (camera) states->changeState(int(CameraStateEnum::Normal));
}

GameCamera::~GameCamera() = default;

// Draws the scene once more, so a 1920 by 1080 screen gives 960 by 540. `process` takes the
// picture over, and what it returns is read.
Asset<Texture> GameCamera::TakeScreenShot(const Process& process) const {
    Painter* const painter = Engine::current()->painter();
    if (!camera || !painter) return {};
    Asset<Target> picture = takeTarget(screen().width / 2, screen().height / 2);
    camera->renderNow(picture);
    if (process) picture = process(std::move(picture));
    return makeAsset<Texture>(painter->read(picture.get()), false);
}

Handle<Camera> CameraBaseState::getCamera() const { return mOwner->camera; }
const GameMatch& CameraBaseState::match() const { return mOwner->match; }
Lens& CameraBaseState::lens() const { return mOwner->camera->lens; }
vec3 CameraBaseState::ballPosition() const { return toFloat(match().ball->position); }
void CameraBaseState::place(vec3 position, vec3 euler) const {
    mOwner->camera->node->setPosition(position);
    mOwner->camera->node->setEuler(euler);
}
vec3 CameraBaseState::inBand(vec3 at) const { return ::inBand(*mOwner->view, at); }
// The height of `at` is dropped for `height`, which no band limits.
void CameraBaseState::placeInBand(vec3 at, float height) const {
    const vec3 seat = inBand(at);
    place({seat.x, height, seat.z}, toFloat(mOwner->view->rotation));
}

// The ids must be the same casts that GameCamera::changeState uses.
void CameraStateMachine::onAddStates() {
    using enum CameraStateEnum;
    addState<CameraState_Start>(int(Start));
    addState<CameraState_Normal>(int(Normal));
    addState<CameraState_Replay_Goal>(int(Replay_Goal));
    addState<CameraState_Replay_OffSide>(int(Replay_OffSide));
    addState<CameraState_Penalty>(int(Penalty));
    addState<CameraState_FreeKick>(int(FreeKick));
    addState<CameraState_CornerKick>(int(CornerKick));
    addState<CameraState_FollowPlayer>(int(FollowPlayer));
    addState<CameraState_GoalKick>(int(GoalKick));
    addState<CameraState_FollowPlayerPlus>(int(FollowPlayerPlus));
    addState<CameraState_ReplayGoalAB>(int(Replay_GoalAB));
    addState<CameraState_FightSettlement>(int(FightSettlement));
    addState<CameraState_ReplayFree>(int(ReplayFree));
    addState<CameraState_SnapVideo>(int(SnapVideo));
    addState<CameraState_Feature>(int(Feature));
}
