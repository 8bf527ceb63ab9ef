#include "presentation/coach/camera.h"

#include "coach/clips.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "engine/engine.h"
#include "presentation/match_camera.h"
#include "resources/settings.h"

using namespace engine;

static constexpr int boardView = 4;

/// The user's choice, else the first one. Full matches share the setting, and have a view of play with the board's number.
static const BattleCameraConfigConfigItem& viewOfPlay() {
    static const BattleCameraConfigConfigItem none{};
    const CoachModule& tables = CoachModule::Instance();
    const int mode = GameSettingModule::Instance().cameraMode();
    const auto* const chosen = mode == boardView ? nullptr : tables.GetCameraCfg(mode);
    const auto* const first = tables.GetCameraCfg(1);
    return chosen ? *chosen : first ? *first : none;
}

CGameCamera::CGameCamera(CGameMatch& match)
    : match(match), view(viewOfPlay()), camera(cameraOfScene()), states(CCameraStateMachine::create(this)) {
    changeState(coach::CameraStateEnum::Normal);
}
CGameCamera::~CGameCamera() = default;

void CCameraStateMachine::onAddStates() {
    using enum coach::CameraStateEnum;
    addState<CCameraState_Normal>(int(Normal));
    addState<CCameraState_HD>(int(HD));
    addState<CCameraState_Entry>(int(Entry));
}

// ---- what they share ----

coach::HDMirrorType mirrorOfClip(const CGameMatch& match) {
    return match.HDConf ? coach::HDMirrorType(match.HDConf->mirror_type) : coach::HDMirrorType::None;
}
bool isReflected(const CGameMatch& match) {
    const coach::HDMirrorType mirror = mirrorOfClip(match);
    return mirror == coach::HDMirrorType::UpDown || mirror == coach::HDMirrorType::LeftRight;
}

const CGameMatch& CCameraBaseState::match() const { return mOwner->match; }
Lens& CCameraBaseState::lens() const { return mOwner->camera->lens; }
Handle<Node> CCameraBaseState::seat() const { return mOwner->camera->node; }

vec3 CCameraBaseState::behindBall() const {
    return inBand(mOwner->view, toFloat(match().ball->position + mOwner->view.offset));
}
void CCameraBaseState::lookAsInPlay() const { seat()->setEuler(toFloat(mOwner->view.rotation)); }

vec3 CCameraBaseState::glide(vec3 from, vec3 to, float part) {
    const auto along = [part](float way) { return std::clamp(way * way * way * part, -std::abs(way), std::abs(way)); };
    return from + vec3{along(to.x - from.x), 0, along(to.z - from.z)};
}

// ---- the board ----

/// The whole pitch fits into the picture, whatever its shape, with a little grass around it.
void CCameraState_Normal::onEnter() {
    constexpr float boardFov = 32;
    before = lens();
    mOwner->camera->setOn(true);
    lens().clear = Clear::colour;
    lens().sees = sightOf("coach") | sightOf("player");
    lens().fov = boardFov;
    const BattleCameraConfigConfigItem* const view = CoachModule::Instance().GetCameraCfg(boardView);
    if (!view) return;
    const CCommonConfig& config = CCommonConfig::Singleton();
    const XNumber shape = XNumber(int(screen().width)) / int(screen().height);
    const XNumber height = config.cameraY.GetInterpolation(shape), away = config.cameraZ.GetInterpolation(shape);
    seat()->setLocalPosition({float(view->offset.x), float(height), float(away)});
    seat()->setLocalEuler(toFloat(view->rotation));
}

void CCameraState_Normal::onLeave() {
    lens().sees = before.sees;
    lens().fov = before.fov;
    lens().clear = Clear::sky;
}

// ---- a kick-off ----

void CCameraState_Entry::onEnter() {
    const vec3 offset = toFloat(mOwner->view.offset);
    lastPos = toFloat(match().ball->lastPosition) + offset;
    curPos = toFloat(match().ball->position) + offset;
    lookAsInPlay();
    lastTime = curTime = 0;
    srcFieldOfView = std::exchange(lens().fov, 40);
    lens().sees &= ~hiddenInPlay();
}

void CCameraState_Entry::onLeave() {
    lens().fov = srcFieldOfView;
    lens().sees |= hiddenInPlay();
}

void CCameraState_Entry::onLogicUpdate(XNumber deltaTime) {
    lastPos = std::exchange(curPos, glide(curPos, behindBall(), float(deltaTime) * 0.15f));
    lastTime = std::exchange(curTime, curTime + float(deltaTime));
}

void CCameraState_Entry::onRenderUpdate(float t, float) {
    constexpr float nearer = 2;                        // seconds
    seat()->setPosition(lerp(lastPos, curPos, t));
    lens().fov = std::lerp(40.f, 30.f, clamp01(std::lerp(lastTime, curTime, t) / nearer));
}

// ---- clips ----

namespace {

constexpr int ballCode = 1, refereeCode = -2;

/// Which of the clip's key players a shot belongs to. Each kind of clip has codes of its own for them; -1: none of these.
int keyPlayerOf(int clipType, int code) {
    constexpr struct { int from, to, first, count; } codes[] = {
        {1, 2, 2, 3}, {3, 4, 5, 2}, {5, 5, 7, 1}, {6, 6, 8, 1}, {7, 18, 10, 2}, {19, 19, 11, 2}, {20, 20, 12, 1},
        {21, 21, 10, 2}, {22, 22, 9, 1}, {23, 23, 10, 2}};
    if (clipType > 23) return code == clipType - 19 ? 0 : -1;
    for (const auto& row : codes) {
        const int player = code - row.first;
        if (clipType >= row.from && clipType <= row.to) return player >= 0 && player < row.count ? player : -1;
    }
    return -1;
}

/// Others have shots of the ball, or of anybody: then the code is his place in the match's list.
bool hasKeyPlayers(int clipType) {
    const bool isCelebration = clipType == int(CoachRecorderType::Celebrate);
    return (clipType >= 1 && clipType <= 23) || (clipType >= 32 && clipType <= 40) || isCelebration;
}

vec3 between(XVector3 last, XVector3 now, float t) { return lerp(toFloat(last), toFloat(now), t); }

}  // namespace

void CCameraState_HD::onEnter() {
    defaultFieldOfView = lens().fov;
    costTime = 0;
    use(0);
}

void CCameraState_HD::onLeave() {
    lens().fov = defaultFieldOfView;
    lens().sees |= hiddenInPlay();
    mOwner->match.SetTimeScale();                      // no more slow motion
}

void CCameraState_HD::use(size_t shot) {
    const auto* const shots = match().recordCameraConfigs;
    const bool fits = shots && shot < shots->size() && !needUseNormalCamera((*shots)[shot]);
    curRecorderCameraConfig = fits ? &(*shots)[shot] : nullptr;
    order = shot;
    isNew = true;
}

void CCameraState_HD::onLogicUpdate(XNumber deltaTime) {
    if (curRecorderCameraConfig) costTime += deltaTime;
}

void CCameraState_HD::onRenderUpdate(float t, float deltaTime) {
    if (curRecorderCameraConfig && curRecorderCameraConfig->cameraTime <= costTime) {
        costTime -= curRecorderCameraConfig->cameraTime;
        use(order + 1);
    }
    if (std::exchange(isNew, false)) begin(t);
    if (curRecorderCameraConfig) film(t, deltaTime);
    else follow(t);
}

void CCameraState_HD::begin(float t) {
    rotateAngle = 0;
    if (!curRecorderCameraConfig) {
        lens().fov = defaultFieldOfView;
        lens().sees &= ~hiddenInPlay();
        lookAsInPlay();
        lastPos = curPos = toFloat(match().ball->position + mOwner->view.offset);
        return;
    }
    const CoachRecorderCameraConfigItem& shot = *curRecorderCameraConfig;
    lens().sees |= hiddenInPlay();
    const vec3 from = reference(t);
    const bool hasPlace = shot.startCoordinates != XVector3::zero;       // on the pitch, not from what it belongs to
    relativeCoordinates = hasPlace ? mirrored(shot.startCoordinates) - from : mirrored(shot.relativeCoordinates);
    curPos = from + relativeCoordinates;
    if (shot.replySpeed > 0) mOwner->match.runningTimeScale = float(shot.replySpeed);
}

void CCameraState_HD::film(float t, float deltaTime) {
    const CoachRecorderCameraConfigItem& shot = *curRecorderCameraConfig;
    const vec3 from = reference(t);
    const bool follows = shot.followReference && costTime <= shot.cameraStopTime;
    if (follows) curPos = from + relativeCoordinates;
    if (shot.aroundReference) {
        const float step = deltaTime * float(shot.angularVelocity);
        rotateAngle = follows ? rotateAngle + step : step;     // from where it stands, or only the next bit
        const bool isClockwise = shot.clockwiseRotation != isReflected(match());
        const float angle = (isClockwise ? -rotateAngle : rotateAngle) * radians;
        const float x = curPos.x - from.x, z = curPos.z - from.z, cosine = std::cos(angle), sine = std::sin(angle);
        curPos = {from.x + x * cosine - z * sine, curPos.y, from.z + x * sine + z * cosine};
    }
    vec3 aim = shot.lockReference ? from : ballPosition(t);
    const float height = float(shot.lookHeight);
    if (shot.lockReference ? shot.startReference != ballCode : height > 0) aim.y = std::max(height, 0.f);
    seat()->setPosition(curPos);
    seat()->lookAt(aim);
    const float share = shot.cameraTime > 0 ? std::min(1.f, float(costTime / shot.cameraTime)) : 1;
    lens().fov = std::lerp(float(shot.fieldOfView.x), float(shot.fieldOfView.y), share);
}

void CCameraState_HD::follow(float t) {
    lastPos = std::exchange(curPos, glide(curPos, behindBall(), t * 0.15f));
    seat()->setPosition(lerp(lastPos, curPos, t));
}

vec3 CCameraState_HD::mirrored(XVector3 place) const {
    using enum coach::HDMirrorType;
    const coach::HDMirrorType mirror = mirrorOfClip(match());
    const bool alongPitch = mirror == LeftRight || mirror == Symmetry, across = mirror == UpDown || mirror == Symmetry;
    return toFloat(place) * vec3{alongPitch ? -1.f : 1.f, 1, across ? -1.f : 1.f};
}

bool CCameraState_HD::needUseNormalCamera(const CoachRecorderCameraConfigItem& shot) const {
    const int type = match().HDConf ? match().HDConf->type : 0, code = shot.startReference;
    return shot.useNormalCamera || (code != ballCode && hasKeyPlayers(type) && keyPlayerOf(type, code) < 0);
}

vec3 CCameraState_HD::ballPosition(float t) const {
    return between(match().ball->lastPosition, match().ball->position, t);
}

vec3 CCameraState_HD::reference(float t) const {
    const CoachRecorderConfigItem* const clip = match().HDConf;
    const int code = curRecorderCameraConfig->startReference;
    if (!clip || code == ballCode) return ballPosition(t);
    const auto at = [t](const CPlayer& man) { return between(man.LastHDData.Position3D, man.CurHDData.Position3D, t); };
    const bool isEntry = clip->type == int(CoachRecorderType::Entry);
    if (!isEntry && (!hasKeyPlayers(clip->type) || keyPlayerOf(clip->type, code) < 0)) return ballPosition(t);
    const int keyPlayers[] = {clip->key0_id, clip->key1_id, clip->key2_id};
    const int man = isEntry ? code : keyPlayers[keyPlayerOf(clip->type, code)];
    if (man == refereeCode) return at(*match().refereeMan);
    const std::vector<CPlayer*>& men = match().playerList;
    return size_t(man) < men.size() ? at(*men[size_t(man)]) * vec3{1, 0, 1} : ballPosition(t);
}
