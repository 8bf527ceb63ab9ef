#pragma once
// The stage behind the scouting windows: a row of crystal figures, one for each footballer whom the scouts may find. A
// camera goes from one to the other; those who are chosen burst into light. Scripts lead it:
//
//     ScoutOpenController.open("prefabs/scout/scene", true)
//     local stage = ScoutOpenController.instance
//     stage:EnableCamera(true)
//     stage:Prepare("scouts", true)
//     stage:CameraFocusOn(4, 6, function() print("there he is") end, false, false)
//
// data/prefabs/scout/scene.json is such a stage. The match knows nothing of all this.
#include "core/routine.h"
#include "engine/curve_with_ends.h"
#include "engine/video.h"
#include "presentation/bloom.h"
#include "resources/manager.h"
#include "ui/scouting/camera_path.h"

struct ScoutOpenController : engine::Component {
    using Node = engine::Handle<engine::Node>;
    static inline engine::Handle<ScoutOpenController> instance;

    std::vector<std::string> playerPrefabResPaths;     ///< of the figures, at least one for each slot
    std::string chooseParticleResPath, chooseParticleBlackResPath;     ///< what shows that one is chosen, or is an ordinary man
    std::vector<engine::Handle<CameraPath>> pathComponents;            ///< the first is flown at the start, the fourth when all are chosen
    engine::Handle<engine::Camera> scoutCamera;
    int playerPositionsCount = 10;
    std::optional<std::vector<vec3>> playerPositions;  ///< in the world; none: side by side, three metres apart
    vec2 offsetFromPlayer{5, 9};                       ///< how far the camera is from a figure, and from the foremost when it slides
    int defaultFocusIndex = 4;
    float darkModelAlpha = 0.3f;                       ///< of the others, while the camera stands at one
    Node lightTrans;
    engine::Curve dragCameraCurve;                     ///< how the camera speeds up and slows down; none: not at all
    std::optional<AnimatioinCurveWithSE> cameraSECure; ///< how it is turned, from the far line to the near point
    vec2 cameraDragRangeX;                             ///< at least as wide as the row
    FIELDS(ScoutOpenController, playerPrefabResPaths, chooseParticleResPath, chooseParticleBlackResPath, pathComponents,
           scoutCamera, playerPositionsCount, playerPositions, offsetFromPlayer, defaultFocusIndex, darkModelAlpha,
           lightTrans, dragCameraCurve, cameraSECure, cameraDragRangeX)

    // ---- the stage ----

    /// `autoLow`: a simpler one, on devices with little memory.
    static void open(const std::string& path, bool autoLow);
    static void setLOD(int lod);                       ///< of the figures' shader
    /// Makes the figures, each time in another order, and gets a film ready.
    void Prepare(const std::string& videoResPath, bool autoUseLow);
    void StopVideo();
    void PlayBGM(int soundId);
    void StopBGM();
    void Hide();                                       ///< and frees what it has made
    void EnableCamera(bool enable);
    void HideSceneObjs(bool hide);
    void SetSceneObjsRotation(vec3 degrees);
    void SetSceneObjsPosition(vec3 place);
    void SetLightRotation(vec3 degrees);
    int GetPlayerCount() const { return playerPositionsCount; }
    vec3 GetPlayerPositionByIndex(int index) const;    ///< 0 for a slot that there is not
    int GetDefaultFocusIndex() const { return defaultFocusIndex; }
    void ResetFocusIndex() { curFocusIndex = defaultFocusIndex; }

    // ---- the camera ----

    /// Back from the figure, along the row, and up to the other one. `onlySlide`: it stays on the far line.
    /// `immediately`: it begins at the end of its present way.
    void CameraFocusOn(int playerIndex, float moveSpeed, const Action& onFocusComplete, bool onlySlide,
                       bool immediately);
    void EnableDragCamera(bool enable) { canDragCamera = enable; }
    void SetDragingPointDownState(bool isDown);
    void SetDragingCamera(bool) { dragingOffset = {}; }
    void SetDragOffset(vec2 metres) { dragingOffset = metres; }
    void SetScoutCameraLocalPosition(vec3 place);       ///< only sideways
    float PlayCameraAnim(const std::string& animName);  ///< gives its length
    void SetActivePath(int index);                      ///< none for a number that no path has
    void PlayPathMove(float time, float delay);
    void SetPathMoveStopCallback(const Action& callback);

    // ---- what is shown there ----

    void PrepareEffectRes(int type);                   ///< 1: the effect for chosen ones, 2: for ordinary men, 3: both
    void PlayChooseEffectAt(int playerIndex, float delay, const Action& callback) {
        start(choose(playerIndex, delay, chooseParticleResPath, callback));
    }
    void PlayChooseEffectBlackAt(int playerIndex, float delay, const Action& callback) {
        start(choose(playerIndex, delay, chooseParticleBlackResPath, callback));
    }
    /// One after the other, while the camera flies along; the first `normalEffectNum` are the chosen ones.
    void PlayChooseEffectAtAll(float firstDelay, float cameraMoveSpeed, float interval, float delay,
                               int normalEffectNum, float pathMoveTime, const Action& callback);
    void ManualSkip();                                 ///< cuts short what runs now
    void PlayVideo(float fadeBeginTime, float fadeDuration, float pathMoveTime, float pathMoveDelayTime,
                   bool onlyPathMove);
    /// An effect at a place of the windows, so many metres before the camera. It belongs to the caller.
    Node playUI3DEffectAt(const std::string& resPath, vec3 uiPos);

    void created() override;
    void started() override;
    void everyFrame() override;
    void ending() override;

  private:
    /// The legs of the camera's way. Figures other than the one it stands at fade as it comes closer.
    enum class Move { none, pullBack, slide, pushIn };
    struct Film {
        float fadeBeginTime, fadeDuration, pathMoveTime, pathMoveDelayTime;
    };
    struct Sweep {
        float firstDelay, interval, delay;
        int normalEffectNum;
    };

    void start(Routine routine) { ::start(std::move(routine), static_cast<RoutineOwner>(id())); }
    void stopRoutines() { frameRoutines().stopOwnedBy(static_cast<RoutineOwner>(id())); }
    void Release();
    static bool needResLow();
    static Node loadGameObject(const std::string& resPath, bool autoLow);
    void initPlayerGameObjects();
    void updatePlayerInstanceAlpha();

    vec3 nearPoint(int index) const;
    vec3 farPoint(int index) const;
    void begin(Move move, vec3 target);
    void calcCameraMoveCurveParams();
    bool stepCamera();
    void updateDragCamera();
    void updateCameraPosition();
    void SetScoutCameraParent(Node parent, vec3 rotation);
    void stopActivePath();
    void finishActivePath() {
        if (activePath) activePath->finish();
    }

    void preload(const std::string& path);
    Node placeEffect(int playerIndex, const std::string& effectPath);
    Routine choose(int playerIndex, float delay, std::string effectPath, Action callback);
    Routine sweep(Sweep plan, Action callback);
    Routine playFilm(Film film);
    void showSceneAgain(bool withBloom);

    Node cameraOriginParent, cameraAnimParent;
    engine::Handle<Bloom> bloomScript;
    engine::Handle<engine::VideoPlayer> videoPlayer;
    engine::Asset<engine::VideoClip> lastVideoClip;
    std::string lastVideoPath;
    uint32_t cameraCullingMask = 0;                    // as it is while no film plays

    bool playerGameObjectsInited = false;
    std::vector<Node> playerInstances;                 // by slot; empty handles where a template is missing
    std::vector<Node> particleInstances;
    std::vector<ResManger::Prefab> preLoadGameObjectList;
    ResManger::Material playerMaterial;
    float targetOtherModelAlpha = 1, curOtherModelAlpha = 1;

    int curFocusIndex = 0, movingStartIndex = 0;
    Move cameraMoveState = Move::none;
    bool onlyCameraMoveState_2 = false, needMoveCamera = false;
    float movingSpeed = 0, realMovingSpeed = 0;        // metres a second: as asked for, and of this leg
    float maxCameraPositionZ = 0;                // of the far line
    vec3 targetPosition, cameraMoveStartPosition;
    float totalCameraMoveCostTime = 0, curCameraMoveCostTime = 0;
    Action onCameraFocusComplete;
    bool canDragCamera = false, isDragingCamera = false;
    vec3 dragingStartCameraPosition;
    vec2 dragingOffset;

    engine::Handle<CameraPath> activePath;
    Action pathStopCallback;                           // while no path is active
    Action jumpAction;
};

void registerScouting();
void offerScoutingToScripts();
