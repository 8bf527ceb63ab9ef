#pragma once
// Small movements that templates attach to their nodes, and a place for what is hidden.
#include <map>

#include "engine/animation.h"
#include "engine/shown.h"
#include "scripting/script.h"

/// Several objects wait, move on and change their order in turn, like the cards of a carousel.
struct RotateAnimation : engine::Component {
    struct Data {
        engine::Asset<engine::Clip> stayClip, moveClip;
        float stayTime = 0;                            ///< seconds
        int changeFrames = 0;                          ///< of the move, at 30 a second, after which the order changes
        int changeLayer = 0;                           ///< the new place among its brothers
        engine::Handle<engine::ClipPlayer> initTraget; ///< who begins here
        FIELDS(Data, stayClip, moveClip, stayTime, changeFrames, changeLayer, initTraget)
    };
    std::vector<Data> stateList;
    void Play();
    static void ChangeLayer(const engine::Handle<engine::ClipPlayer>& animation, int layer);
    void switchedOn() override { Play(); }
    void everyFrame() override;
    void switchedOff() override { actions.clear(); }
    FIELDS(RotateAnimation, stateList)

  private:
    struct Due { double time; std::function<void()> act; };
    std::vector<Due> actions;
};

/// Comes in with one clip, and is gone after the other.
struct UIPlayAnimation : engine::Component {
    std::string enterName, exitName;
    void enter();
    void exit();
    void show(bool isShown) { isShown ? enter() : exit(); }
    void created() override;
    void everyFrame() override;
    FIELDS(UIPlayAnimation, enterName, exitName)

  private:
    void wake();
    float timeCounter = 0;
    bool isReady = false;
};

/// Clips call these; scripts hear of it.
struct UIAnimationEvent : engine::Component {
    ScriptFunction beginCallback, endCallback;
    void SetBeginCallback(const ScriptFunction& function) { beginCallback = function; }
    void SetEndCallback(const ScriptFunction& function) { endCallback = function; }
    void SetFrameCallback(const ScriptFunction& function, int frame) { dictionary[frame] = function; }
    void onBegin() { beginCallback(); }
    void onEnd() { endCallback(); }
    void onFrame(int frame) { if (const auto found = dictionary.find(frame); found != dictionary.end()) found->second(); }
    FIELDS(UIAnimationEvent, beginCallback, endCallback)

  private:
    std::map<int, ScriptFunction> dictionary;
};

/// Turns by so many degrees at each interval, whatever the game's clock does.
struct UIRotate : engine::Component {
    vec3 rotateAngle;
    float rotateInterval = 0;                          ///< seconds; 0: a thirtieth
    void created() override;
    void everyFrame() override;
    FIELDS(UIRotate, rotateAngle, rotateInterval)

  private:
    double lastRotateTime = 0;
};
/// Turns by so many degrees in every frame, about its own axes.
struct UIAutoRotation : engine::Component {
    vec3 OffsetRotationPerFrame;
    void everyFrame() override;
    FIELDS(UIAutoRotation, OffsetRotationPerFrame)
};

/// Shakes the windows and the lobby's stage for half a second.
struct ShakeCamera : engine::Component {
    float shakeLevel = 3, setShakeTime = 0.5f, shakeFps = 45;
    void switchedOn() override;
    void everyFrame() override;
    void switchedOff() override;
    FIELDS(ShakeCamera, shakeLevel, setShakeTime, shakeFps)

  private:
    std::vector<engine::Handle<engine::Camera>> cameras;
    float shakeTime = 0, frameTime = 0;
};

/// Flies along a curve that begins and ends at two points and leans towards a third.
struct SimpleDoPath : engine::Component {
    std::array<vec3, 3> path;                          ///< start, centre, end
    float duration = 2;
    void Play() { curTime = 0; }
    void SetPosition(vec3 start, vec3 center, vec3 stop, float seconds) { path = {start, center, stop}, duration = seconds; }
    void everyFrame() override;
    FIELDS(SimpleDoPath, path, duration)

  private:
    float curTime = -1;                                // below 0: it rests
};

/// Hides objects by moving them under a node that is switched off.
struct UIHide {
    static void hide(engine::Handle<engine::Node>);
    static void show(engine::Handle<engine::Node>);
    static bool isHided(engine::Handle<engine::Node>);
    static void setRoot(engine::Handle<engine::Node> parking) { root = parking; }

  private:
    static inline std::map<engine::AnyHandle, engine::Handle<engine::Node>> map;       ///< who hung where
    static inline engine::Handle<engine::Node> root;
};

/// Switches a component on again if nobody else has done so in time.
struct UIAutoEnable : engine::Component {
    engine::Handle<engine::Component> target;
    float duration = 5;                                ///< seconds, however long the game pauses
    void startTimer() { passedTime = 0, setOn(true); }
    void stopTimer() { passedTime = 0, setOn(false); }
    void lateFrame() override;
    FIELDS(UIAutoEnable, duration)

  private:
    float passedTime = 0;
};
