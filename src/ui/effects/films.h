#pragma once
// Films in windows, and what a camera of its own sees.
#include "core/event.h"
#include "core/routine.h"
#include "core/timers.h"
#include "engine/ui_graphic.h"
#include "engine/video.h"

/// A delayed call that ends with its owner. Setting a new one cancels the old.
class DelayedCall {
  public:
    DelayedCall() = default;
    DelayedCall(const DelayedCall&) = delete;
    ~DelayedCall() { cancel(); }
    void set(double seconds, std::function<void()> act) {
        cancel();
        timer = XTimeManager::Singleton().delayCall(seconds, [this, act = std::move(act)] { timer = 0, act(); });
    }
    void cancel() { if (timer) XTimeManager::Singleton().cancelCall(std::exchange(timer, 0)); }
    bool waits() const { return timer != 0; }

  private:
    uint64_t timer = 0;
};

/// A film among pictures: on the texture picture beside it.
struct UIVideo : engine::Component {
    float fadeInTime = 0.5f, fadeOutTime = 0.5f;       ///< seconds
    float fadeAlpha = 0.3f;                            ///< how opaque it is while nothing plays
    bool silent = false;
    Event<> onPlayEnd;

    void Load(const std::string& name);                ///< shows the first picture
    void Play(const std::string& name);                ///< none: the one that is loaded
    void Stop();
    void started() override { Init(); }
    void ending() override;
    FIELDS(UIVideo, fadeInTime, fadeOutTime, fadeAlpha, silent)

  private:
    void Init();
    void LoadVideo(const std::string& name);
    void StopVideo();
    engine::Handle<engine::TexturePicture> rawImage;
    engine::Handle<engine::VideoPlayer> video;
    engine::Asset<engine::Target> renderTexture;
    std::string loadName;
    Connection prepared;
    DelayedCall starting, stopping, end;
};

/// A film from an address. It begins while the rest is still on its way.
struct UIVideoUrl : engine::Component {
    engine::Handle<engine::TexturePicture> target;     ///< none: the one beside it
    bool isLooping = false, silent = false;
    void Play(const std::string& videoUrl);
    void switchedOn() override;
    void switchedOff() override { ending(); }
    void ending() override;
    FIELDS(UIVideoUrl, target, isLooping, silent)

  private:
    Routine load(std::string address);
    engine::Handle<engine::VideoPlayer> video;
    RoutineId loading;
};

/// A film that fills the screen, before or behind all windows.
struct UICameraVideo : engine::Component {
    ENUM_INSIDE(RenderMode, CameraFarPlane, CameraNearPlane)
    RenderMode mode = RenderMode::CameraNearPlane;
    float fadeInTime = 0.5f, fadeOutTime = 0.5f, fadeAlpha = 0.3f;
    bool AspectFullScreen = true, silent = false;
    Event<> onPlayEnd;

    bool Play(const std::string& name);                ///< false: there is no such film, and nobody will hear of its end
    void Stop();
    static engine::VideoFit getClipAspectRatio(const engine::VideoClip*);
    void created() override;
    void everyFrame() override;
    void ending() override;
    FIELDS(UICameraVideo, mode, fadeInTime, fadeOutTime, fadeAlpha, AspectFullScreen, silent)

  private:
    void LoadVideo(const std::string& name);
    void fade(float to, float seconds);
    engine::Handle<engine::VideoPlayer> video;
    std::string loadName;
    DelayedCall stopping, end;
    float fadeFrom = 0, fadeTo = 0, fadeTime = 0, fadeLeft = -1;       // below 0: it doesn't fade
};

/// Shows what a camera sees that draws for nobody else: a figure that stands apart from the scene.
struct UIAutoRenderTexture : engine::Component {
    engine::Handle<engine::Camera> camera;
    engine::Handle<engine::Node> light;                ///< shines only while the camera draws
    vec3 pos;                                          ///< where the camera stands
    float intensity = 1;                               ///< for scripts
    bool needUpdate = true;                            ///< in every frame
    bool allowAutoScale = false;                       ///< finer on larger screens
    vec2 scale{1, 1};                                  ///< pixels for each unit

    void Render();
    void RenderOneFrame() { needUpdate = false, Render(); }
    void started() override;
    void everyFrame() override { if (const auto sheet = engine::sheetOf(*node); needUpdate && (!sheet || sheet->on())) Render(); }
    FIELDS(UIAutoRenderTexture, camera, light, pos, intensity, needUpdate, allowAutoScale, scale)

  private:
    engine::Asset<engine::Target> renderTexture;
};
