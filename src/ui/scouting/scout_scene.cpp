#include "ui/scouting/scout_scene.h"

#include <random>

#include "config/settings/constants.h"
#include "core/clock.h"
#include "core/tasks.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/extensions.h"
#include "engine/sound.h"
#include "presentation/audio.h"
#include "resources/settings.h"
#include "scripting/script_class.h"
#include "ui/effects/fades.h"
#include "ui/effects/films.h"
#include "ui/framework/windows.h"

using engine::Handle;
using Node = Handle<engine::Node>;

static constexpr const char* figureShader = "marlune/crystal_man";
static constexpr const char* skipWindow = "UI/Scout/ScoutAnimeSkip";

// ---- the stage ----

bool ScoutOpenController::needResLow() {
    const int64_t onCard = engine::device::graphicsMemory();
    return !ResManger::memoryEnough() || (onCard >= 0 && onCard >> 20 < ConstConfig::Singleton().scoutGPUMemory);
}
Node ScoutOpenController::loadGameObject(const std::string& resPath, bool autoLow) {
    return ResManger::loadGameObject(autoLow && needResLow() ? resPath + "_low" : resPath);
}
void ScoutOpenController::open(const std::string& path, bool autoLow) { loadGameObject(path, autoLow); }
void ScoutOpenController::setLOD(int lod) { ResManger::FindShader(figureShader)->maxDetail = lod; }

void ScoutOpenController::created() {
    if (instance && instance != Handle<ScoutOpenController>(this)) return engine::destroyNow(this);
    instance = this;
    if (!playerPositions) {
        playerPositions.emplace();
        for (int i = 0; i < playerPositionsCount; ++i) playerPositions->push_back({3 * float(i), 0, 0});
    }
    for (const vec3& slot : *playerPositions) {
        const float far = slot.z - offsetFromPlayer.y;
        maxCameraPositionZ = &slot == playerPositions->data() ? far : std::min(maxCameraPositionZ, far);
        cameraDragRangeX = {std::min(cameraDragRangeX.x, slot.x), std::max(cameraDragRangeX.y, slot.x)};
    }
    SetActivePath(0);
    cameraOriginParent = node->child("cameraView");
    cameraAnimParent = node->child("cameraAnim/cameraAnim");
}

void ScoutOpenController::started() {
    curFocusIndex = defaultFocusIndex;
    if (scoutCamera) {
        scoutCamera->lens.samples = 1;
        cameraCullingMask = scoutCamera->lens.sees;
        engine::Node& eye = *scoutCamera->node;
        videoPlayer = eye.get<engine::VideoPlayer>();
        if (!videoPlayer) {
            videoPlayer = eye.add<engine::VideoPlayer>();
            videoPlayer->startsAtOnce = videoPlayer->loop = false;
            videoPlayer->place = engine::VideoPlace::behindCamera;
            videoPlayer->camera = scoutCamera;
        }
        if (engine::everywhere<engine::SoundListener>(engine::Inactive::skip).empty()) eye.add<engine::SoundListener>();
        if (GameSettingModule::Instance().usePostprocessingInHall() && ResManger::memoryEnough())
            bloomScript = eye.add<Bloom>();
    }
    EnableCamera(false);
}

void ScoutOpenController::EnableCamera(bool enable) {
    if (scoutCamera) scoutCamera->setOn(enable);
    if (bloomScript) bloomScript->setOn(enable);
    if (const Node scene = node->child("scene")) scene->setActive(enable);
}

void ScoutOpenController::everyFrame() {
    updateDragCamera();
    updateCameraPosition();
    updatePlayerInstanceAlpha();
}

/// Routines that stop here can't tidy up any more: a film has taken the camera's layers, and both have opened a window.
void ScoutOpenController::Hide() {
    EnableCamera(false);
    stopRoutines();
    if (scoutCamera && cameraCullingMask) scoutCamera->lens.sees = cameraCullingMask;
    StopVideo();
    Release();
    UIManager::Singleton().close(skipWindow);
}

void ScoutOpenController::Release() {
    jumpAction = onCameraFocusComplete = pathStopCallback = nullptr;
    isDragingCamera = canDragCamera = false;
    cameraMoveState = Move::none;
    for (std::vector<Node>* const made : {&playerInstances, &particleInstances}) {
        for (const Node& one : *made)
            if (one) ResManger::Destroy(one);
        made->clear();
    }
    playerGameObjectsInited = false;
    if (playerMaterial) ResManger::unloadMaterial(std::exchange(playerMaterial, nullptr));
    for (const Handle<CameraPath>& path : pathComponents)
        if (path) path->onStop = nullptr;
    for (const ResManger::Prefab& prefab : preLoadGameObjectList) ResManger::unloadPrefab(prefab);
    preLoadGameObjectList.clear();
}

void ScoutOpenController::ending() {
    if (instance == Handle<ScoutOpenController>(this)) instance = {};
    Release();
    lastVideoClip = nullptr;
    lastVideoPath.clear();
}

void ScoutOpenController::Prepare(const std::string& videoResPath, bool /*autoUseLow*/) {
    initPlayerGameObjects();
    if (videoResPath != lastVideoPath) {
        lastVideoPath = videoResPath;
        lastVideoClip = videoResPath.empty() ? nullptr : engine::load<engine::VideoClip>("video/" + videoResPath);
    }
    StopVideo();
    if (!videoPlayer) return;
    videoPlayer->clip = lastVideoClip;
    if (lastVideoClip)
        videoPlayer->prepare();
    else if (!videoResPath.empty())
        XLogger::LogErrorFormat("{0} 's clip res is null.", videoResPath);
}

void ScoutOpenController::StopVideo() {
    if (videoPlayer && videoPlayer->playing()) videoPlayer->stop();
}
void ScoutOpenController::PlayBGM(int soundId) {
    if (GameSettingModule::Instance().enableBattleSound()) AudioModule::Instance().playBGM(soundId, true);
}
void ScoutOpenController::StopBGM() { AudioModule::Instance().setBGMEnable(false, 0); }

void ScoutOpenController::HideSceneObjs(bool hide) {
    if (const Node things = node->child("scene/sceneObj")) things->setActive(!hide);
}
void ScoutOpenController::SetSceneObjsRotation(vec3 degrees) {
    if (const Node things = node->child("scene/sceneObj")) things->setLocalEuler(degrees);
}
void ScoutOpenController::SetSceneObjsPosition(vec3 place) {
    if (const Node things = node->child("scene/sceneObj")) things->setLocalPosition(place);
}
void ScoutOpenController::SetLightRotation(vec3 degrees) {
    if (lightTrans) lightTrans->setLocalEuler(degrees);
}

vec3 ScoutOpenController::GetPlayerPositionByIndex(int index) const {
    return playerPositions && size_t(index) < playerPositions->size() ? (*playerPositions)[size_t(index)] : vec3{};
}

// ---- the figures ----

static Handle<engine::ShownMesh> meshOf(const Node& figure) {
    return figure ? figure->get<engine::ShownMesh>() : Handle<engine::ShownMesh>();
}

/// Around a mesh where it stands, in the world.
static engine::Bounds worldBounds(const engine::ShownMesh& shown) {
    const engine::Bounds own = shown.mesh ? shown.mesh->bounds() : engine::Bounds();
    std::array<vec3, 8> corners;
    for (int i = 0; i < 8; ++i)
        corners[size_t(i)] = shown.node->toWorld(
            own.centre + own.extents * vec3{i & 1 ? 1.f : -1.f, i & 2 ? 1.f : -1.f, i & 4 ? 1.f : -1.f});
    return engine::Bounds::of(corners);
}

void ScoutOpenController::initPlayerGameObjects() {
    if (playerGameObjectsInited || !playerPositions || playerPositions->empty()) return;
    playerGameObjectsInited = true;
    playerMaterial = ResManger::loadMaterial("material/scout_crystal_man");
    std::vector<std::string> paths = playerPrefabResPaths;
    static std::minstd_rand chance{std::random_device()()};  // no match depends on it
    paths.resize(size_t(std::max(playerPositionsCount, 0)));
    std::ranges::shuffle(paths, chance);
    for (size_t i = 0; i < paths.size(); ++i) {
        const Node figure = paths[i].empty() ? Node() : loadGameObject(paths[i], false);
        playerInstances.push_back(figure);
        if (!figure) continue;
        figure->name = std::to_string(i);
        const vec3 slot = GetPlayerPositionByIndex(int(i));
        figure->setPosition(slot);
        figure->setParent(node, engine::Keep::world);
        const Handle<engine::ShownMesh> shown = meshOf(figure);
        if (!shown) continue;
        engine::MaterialExtension::setSharedMaterial(*shown, playerMaterial);
        const engine::Bounds around = worldBounds(*shown);  // he stands on the ground, in the middle of his slot
        figure->setPosition({2 * slot.x - around.centre.x, -around.low().y, 2 * slot.z - around.low().z});
    }
    targetOtherModelAlpha = curOtherModelAlpha = 1;
}

/// All but the one before whom the camera stands, or from whom it comes.
void ScoutOpenController::updatePlayerInstanceAlpha() {
    if (targetOtherModelAlpha == curOtherModelAlpha) return;
    const float step = frameClock.delta;
    curOtherModelAlpha += std::clamp(targetOtherModelAlpha - curOtherModelAlpha, -step, step);
    const int highlighted = cameraMoveState == Move::pullBack ? movingStartIndex : curFocusIndex;
    for (size_t i = 0; i < playerInstances.size(); ++i) {
        const Handle<engine::ShownMesh> shown = meshOf(playerInstances[i]);
        if (!shown || !playerMaterial) continue;
        vec4 colour = playerMaterial->get<vec4>("_Color");
        if (int(i) != highlighted) colour.w = curOtherModelAlpha;
        shown->overrides.set("_Color", colour);
    }
}

// ---- the camera's way ----

vec3 ScoutOpenController::nearPoint(int index) const {
    const vec3 slot = GetPlayerPositionByIndex(index);
    return {slot.x, 0, slot.z - offsetFromPlayer.x};
}
vec3 ScoutOpenController::farPoint(int index) const {
    return {GetPlayerPositionByIndex(index).x, 0, maxCameraPositionZ};
}

void ScoutOpenController::begin(Move move, vec3 target) {
    cameraMoveState = move;
    targetPosition = target;
    realMovingSpeed = move == Move::slide ? movingSpeed : 2 * movingSpeed;
    targetOtherModelAlpha = move == Move::pushIn ? darkModelAlpha : 1;
    calcCameraMoveCurveParams();
}

void ScoutOpenController::calcCameraMoveCurveParams() {
    if (dragCameraCurve.keys.empty()) return;
    cameraMoveStartPosition = scoutCamera->node->position();
    const float time = distance(cameraMoveStartPosition, targetPosition) / std::max(1.f, realMovingSpeed);
    totalCameraMoveCostTime = time > 0 ? time : 1;
    curCameraMoveCostTime = 0;
}

/// Goes on for a frame, at the camera's own height. True at the end of a leg.
bool ScoutOpenController::stepCamera() {
    engine::Node& eye = *scoutCamera->node;
    if (!dragCameraCurve.keys.empty() && cameraMoveState != Move::slide && totalCameraMoveCostTime > 0) {
        curCameraMoveCostTime += frameClock.delta;
        const float t = curCameraMoveCostTime / totalCameraMoveCostTime, way = clamp01(dragCameraCurve.at(t));
        const vec3 from = cameraMoveStartPosition, to{targetPosition.x, from.y, targetPosition.z};
        eye.setPosition(lerp(from, to, way));
        if (cameraSECure) {
            const float far = farPoint(curFocusIndex).z, near = nearPoint(curFocusIndex).z;
            eye.setLocalEuler(
                cameraSECure->Evaluate(near == far ? 0 : clamp01((eye.position().z - far) / (near - far))));
        }
        return t >= 1;
    }
    vec3 way = targetPosition - eye.position();
    way.y = 0;
    const float left = length(way), step = std::min(left, realMovingSpeed * frameClock.delta);
    if (left > 0) eye.setPosition(eye.position() + way * (step / left));
    return step == left;
}

void ScoutOpenController::CameraFocusOn(int playerIndex, float moveSpeed, const Action& onFocusComplete, bool onlySlide,
                                        bool immediately) {
    const int index = std::max(playerIndex, 0);
    if (!playerPositions || size_t(index) >= playerPositions->size() || !scoutCamera || !active()) {
        onCameraFocusComplete = nullptr;
        onlyCameraMoveState_2 = false;
        if (onFocusComplete) onFocusComplete();
        return;
    }
    if (cameraMoveState == Move::none || cameraMoveState == Move::pushIn) {
        cameraMoveState = Move::none;
        movingStartIndex = curFocusIndex;
    }
    onlyCameraMoveState_2 = onlySlide;
    if (onlySlide) cameraMoveState = Move::slide, realMovingSpeed = movingSpeed;
    needMoveCamera = true;
    curFocusIndex = index;
    onCameraFocusComplete = onFocusComplete;
    movingSpeed = std::abs(moveSpeed);
    if (cameraMoveState == Move::slide) targetPosition = farPoint(index);
    if (immediately)
        scoutCamera->node->setPosition({targetPosition.x, scoutCamera->node->position().y, targetPosition.z});
}

void ScoutOpenController::updateCameraPosition() {
    if (!scoutCamera || !needMoveCamera || (canDragCamera && isDragingCamera)) return;
    if (cameraMoveState == Move::none) {
        if (movingStartIndex == curFocusIndex)
            begin(Move::pushIn, nearPoint(curFocusIndex));
        else
            begin(Move::pullBack, farPoint(movingStartIndex));
    }
    if (!stepCamera()) return;
    switch (cameraMoveState) {
        case Move::pullBack:
            begin(Move::slide, farPoint(curFocusIndex));
            break;
        case Move::slide:
            if (!onlyCameraMoveState_2) begin(Move::pushIn, nearPoint(curFocusIndex));
            break;
        case Move::pushIn:
        case Move::none: {
            const vec3 place = nearPoint(curFocusIndex);
            scoutCamera->node->setPosition({place.x, scoutCamera->node->position().y, place.z});
            cameraMoveState = Move::none;
            needMoveCamera = false;
            if (const Action tell = std::exchange(onCameraFocusComplete, nullptr)) tell();
        }
    }
}

// ---- the finger leads the camera ----

void ScoutOpenController::SetDragingPointDownState(bool isDown) {
    isDragingCamera = isDown;
    dragingOffset = {};
    if (scoutCamera)
        dragingStartCameraPosition = scoutCamera->node->position();  // on the far line it goes on from here
}

void ScoutOpenController::updateDragCamera() {
    if (!canDragCamera || !isDragingCamera || !scoutCamera) return;
    const vec3 place = scoutCamera->node->position();
    if (cameraMoveState == Move::slide)
        targetPosition = {
            std::clamp(dragingStartCameraPosition.x - dragingOffset.x, cameraDragRangeX.x, cameraDragRangeX.y), place.y,
            place.z};
    if (cameraMoveState == Move::none) {
        movingStartIndex = curFocusIndex;
        begin(Move::pullBack, farPoint(curFocusIndex));
    }
    if (!stepCamera() || cameraMoveState != Move::pullBack) return;
    begin(Move::slide, farPoint(curFocusIndex));
    dragingStartCameraPosition = scoutCamera->node->position();
}

// ---- flights ----

/// A flight begins: the camera's way along the row, if it was on one, is over.
void ScoutOpenController::SetScoutCameraParent(Node parent, vec3 rotation) {
    cameraMoveState = Move::none;
    needMoveCamera = false;
    if (!scoutCamera) return;
    engine::Node& eye = *scoutCamera->node;
    eye.setParent(parent, engine::Keep::local);
    eye.setLocalEuler(rotation);
    eye.setLocalPosition({});
    eye.setLocalScale(vecOne);
}
void ScoutOpenController::SetScoutCameraLocalPosition(vec3 place) {
    if (scoutCamera) scoutCamera->node->setLocalPosition({place.x, 0, 0});
}

float ScoutOpenController::PlayCameraAnim(const std::string& animName) {
    stopActivePath();
    SetScoutCameraParent(cameraAnimParent, {0, 180, 0});
    const Handle<engine::ClipPlayer> player =
        cameraAnimParent ? cameraAnimParent->get<engine::ClipPlayer>() : Handle<engine::ClipPlayer>();
    return player && player->play(animName) ? player->length() : 0;
}

void ScoutOpenController::stopActivePath() {
    if (!activePath) return;
    Action callback = std::exchange(activePath->onStop, nullptr);
    activePath->stop();
    activePath->onStop = std::move(callback);
}
void ScoutOpenController::SetActivePath(int index) {
    stopActivePath();
    activePath = size_t(index) < pathComponents.size() ? pathComponents[size_t(index)] : Handle<CameraPath>();
}
void ScoutOpenController::PlayPathMove(float time, float delay) {
    if (activePath)
        activePath->play(time, delay);
    else if (const Action tell = std::exchange(pathStopCallback, nullptr))
        tell();
}
void ScoutOpenController::SetPathMoveStopCallback(const Action& callback) {
    (activePath ? activePath->onStop : pathStopCallback) = callback;
}

// ---- figures that are chosen ----

void ScoutOpenController::preload(const std::string& path) {
    if (const ResManger::Prefab prefab = ResManger::loadPrefab(needResLow() ? path + "_low" : path, true))
        preLoadGameObjectList.push_back(prefab);
}
void ScoutOpenController::PrepareEffectRes(int type) {
    if (type == 1 || type == 3) preload(chooseParticleResPath);
    if (type == 2 || type == 3) preload(chooseParticleBlackResPath);
}

/// The effect takes the figure's shape and place.
Node ScoutOpenController::placeEffect(int playerIndex, const std::string& effectPath) {
    const Node figure = size_t(playerIndex) < playerInstances.size() ? playerInstances[size_t(playerIndex)] : Node();
    const Node effect = figure ? loadGameObject(effectPath, true) : Node();
    if (!effect) return {};
    particleInstances.push_back(effect);
    if (const Handle<engine::ClipPlayer> player = effect->get<engine::ClipPlayer>()) player->play();
    effect->setParent(figure->parent(), engine::Keep::world);
    effect->setPosition(figure->position());
    effect->setRotation(figure->rotation());
    if (const auto shape = meshOf(effect), model = meshOf(figure); shape && model) shape->mesh = model->mesh;
    figure->setActive(false);
    return effect;
}

Routine ScoutOpenController::choose(int playerIndex, float delay, std::string effectPath, Action callback) {
    if (size_t(playerIndex) < playerInstances.size()) {
        for (size_t i = 0; i < playerInstances.size(); ++i)
            if (playerInstances[i] && int(i) != playerIndex) playerInstances[i]->setActive(false);
        placeEffect(playerIndex, effectPath);
        co_await seconds(delay);
    } else {
        XLogger::LogErrorFormat("__playChooseEffectAt {0} is invalid while total players's count is {1}", playerIndex,
                                playerInstances.size());
    }
    if (callback) callback();
}

void ScoutOpenController::PlayChooseEffectAtAll(float firstDelay, float /*cameraMoveSpeed*/, float interval,
                                                float delay, int normalEffectNum, float pathMoveTime,
                                                const Action& callback) {
    start(sweep({firstDelay, interval > 0 ? interval : 0.1f, delay, normalEffectNum}, callback));
    SetActivePath(3);
    PlayPathMove(pathMoveTime, 0);
}

Routine ScoutOpenController::sweep(Sweep plan, Action callback) {
    const int count = int(playerInstances.size());
    SetScoutCameraParent(cameraOriginParent, {});
    jumpAction = [this, count, callback] {
        stopRoutines();
        AudioModule::Instance().stopAllSound2D();
        for (int i = 0; i < std::min(count, int(playerInstances.size())); ++i)
            if (const Node figure = playerInstances[size_t(i)]) figure->setActive(false);
        for (const Node& effect : particleInstances)
            if (effect) effect->setActive(false);
        finishActivePath();
        UIManager::Singleton().close(skipWindow);
        if (callback) callback();
    };
    if (plan.firstDelay > 0) co_await seconds(plan.firstDelay);
    float passed = 0;
    for (int next = 0; next < count;) {
        passed += frameClock.delta;
        const int reached = std::min(int(passed / plan.interval), count - 1);
        for (; next <= reached; ++next) {
            const Node effect =
                placeEffect(next, plan.normalEffectNum-- < 1 ? chooseParticleBlackResPath : chooseParticleResPath);
            const Handle<AutoDel> end = effect ? effect->get<AutoDel>() : Handle<AutoDel>();
            if (end && next >= 3 && next <= 6) end->m_fDelDelay = 2;  // the camera turns back to those in the middle
        }
        if (next < count) co_await nextFrame();
    }
    co_await seconds(plan.delay);
    finishActivePath();
    UIManager::Singleton().close(skipWindow);
    if (callback) callback();
}

void ScoutOpenController::ManualSkip() {
    if (!jumpAction) return;
    XCoroutineManager::Singleton().begin(
        [self = Handle<ScoutOpenController>(this), act = std::exchange(jumpAction, nullptr)] {
            if (self) act();
        });
}

// ---- the film before it all ----

void ScoutOpenController::PlayVideo(float fadeBeginTime, float fadeDuration, float pathMoveTime,
                                    float pathMoveDelayTime, bool onlyPathMove) {
    if (!active()) return;
    if (cameraOriginParent) {
        vec3 place = cameraOriginParent->position();
        place.x = 0;
        cameraOriginParent->setPosition(place);
    }
    HideSceneObjs(false);
    SetSceneObjsRotation({});
    SetSceneObjsPosition({});
    SetLightRotation({});
    SetScoutCameraParent(cameraOriginParent, {});
    if (onlyPathMove || !videoPlayer || !videoPlayer->clip) return PlayPathMove(pathMoveTime, pathMoveDelayTime);
    stopRoutines();
    start(playFilm({fadeBeginTime, fadeDuration, pathMoveTime, pathMoveDelayTime}));
}

void ScoutOpenController::showSceneAgain(bool withBloom) {
    UIManager::Singleton().close(skipWindow);
    scoutCamera->lens.sees = cameraCullingMask;
    if (bloomScript) bloomScript->setOn(withBloom);
}

Routine ScoutOpenController::playFilm(Film film) {
    StopVideo();
    const bool withBloom = bloomScript && bloomScript->on();
    if (bloomScript) bloomScript->setOn(false);
    scoutCamera->lens.sees = 0;
    videoPlayer->place = engine::VideoPlace::behindCamera;
    videoPlayer->alpha = 1;
    videoPlayer->silent =
        engine::app().mode == engine::Mode::headless || !GameSettingModule::Instance().enableBattleSound();
    videoPlayer->volume = GameSettingModule::Instance().battleSoundVolume();
    videoPlayer->play();
    videoPlayer->fit = UICameraVideo::getClipAspectRatio(videoPlayer->clip.get());
    const auto end = [this] {
        videoPlayer->alpha = 0;
        StopVideo();
    };
    jumpAction = [this, film, withBloom, end] {
        stopRoutines();
        AudioModule::Instance().stopAllSound2D();
        showSceneAgain(withBloom);
        PlayPathMove(film.pathMoveTime, film.pathMoveDelayTime);
        end();
    };
    // A film that is shorter must not keep the scene dark for ever.
    while (videoPlayer->playing() && videoPlayer->time() < film.fadeBeginTime) co_await endOfFrame();
    jumpAction = nullptr;
    showSceneAgain(withBloom);
    videoPlayer->place = engine::VideoPlace::beforeCamera;
    PlayPathMove(film.pathMoveTime, film.pathMoveDelayTime);
    for (float left = film.fadeDuration; left > 0;) {
        left -= frameClock.delta;
        videoPlayer->alpha = std::max(left, 0.f) / film.fadeDuration;
        co_await endOfFrame();
    }
    end();
}

Node ScoutOpenController::playUI3DEffectAt(const std::string& resPath, vec3 uiPos) {
    const auto* const windows = dynamic_cast<const Windows*>(&UIManager::Singleton());
    const Node effect = scoutCamera && windows ? loadGameObject(resPath, false) : Node();
    if (!effect) return {};
    effect->setParent(scoutCamera->node, engine::Keep::world);
    effect->setLocalRotation({});
    effect->setPosition(scoutCamera->toWorld(windows->UIToScreenPoint(uiPos).xy(), uiPos.z));
    return effect;
}

// ---- scripts ----

void registerScouting() {
    engine::registerType<CameraPath>("CameraPath");
    engine::registerType<ScoutOpenController>("ScoutOpenController");
}

void offerScoutingToScripts() {
    using Scout = ScoutOpenController;
    offerFunctions("ScoutOpenController", {method<&Scout::open>("open"), method<&Scout::setLOD>("setLOD")},
                   {classField<&Scout::instance>("instance")});
#define OFFER(_, name) method<&Scout::name>(#name),
    offerComponent<Scout>(
        {EACH(OFFER, , Prepare, StopVideo, PlayBGM, StopBGM, Hide, EnableCamera, HideSceneObjs, SetSceneObjsRotation,
              SetSceneObjsPosition, SetLightRotation, GetPlayerCount, GetPlayerPositionByIndex, GetDefaultFocusIndex,
              ResetFocusIndex, CameraFocusOn, EnableDragCamera, SetDragingPointDownState, SetDragingCamera,
              SetDragOffset, SetScoutCameraLocalPosition, PlayCameraAnim, SetActivePath, PlayPathMove,
              SetPathMoveStopCallback, PrepareEffectRes, PlayChooseEffectAt, PlayChooseEffectBlackAt,
              PlayChooseEffectAtAll, ManualSkip, PlayVideo, playUI3DEffectAt)});
#undef OFFER
}
