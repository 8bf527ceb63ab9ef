#pragma once
// What fades, hides or ends by itself; backgrounds that fit every screen; hints that the scripts decide on.
#include "engine/ui_text.h"
#include "ui/effects/groups.h"

/// Fades the text beside it.
struct FadeOut : engine::Component {
    ENUM_INSIDE(FadeType, Stay, In, WaitOut, Out)
    float fadeIn = 0.5f, fadeOut = 0.5f;               ///< seconds
    void FadeBegin(bool in);
    FadeType state() const { return ft; }
    void created() override;
    void everyFrame() override;
    FIELDS(FadeOut, fadeIn, fadeOut)

  private:
    engine::Handle<engine::Label> text;
    colour col, startCol, endCol;
    double startTime = 0;
    float processTime = 0;
    FadeType ft = FadeType::Stay;
};

/// Fades everything below a node, by the group `UIAlpha` there. Both are added where they are missing.
struct UIFadeOut : engine::Component {
    static void fadeIn(engine::Handle<engine::Node> target, float duration) { of(target).fadeIn(duration); }
    static void fadeOut(engine::Handle<engine::Node> target, float duration) { of(target).fadeOut(duration); }
    static void fadeAuto(engine::Handle<engine::Node> target, float duration);     ///< out if it was to be seen, and else in
    static void quickFadeIn(engine::Handle<engine::Node> target) { of(target).quickValue(1); }
    static void quickFadeOut(engine::Handle<engine::Node> target) { of(target).quickValue(0); }

    void fadeIn(float duration) { fade(1, duration); }
    void fadeOut(float duration) { fade(0, duration); }
    void quickValue(float value);
    void created() override;
    void everyFrame() override;

  private:
    static UIFadeOut& of(engine::Handle<engine::Node>);
    void fade(float to, float duration);
    engine::Handle<UIAlpha> alpha;
    float targetValue = 1, speed = 0;                  // a second
};

/// Goes when a key or finger is pressed, but for a finger inside the given box.
struct UIAutoHide : engine::Component {
    bool hideWhileGetInput = true;
    engine::Handle<engine::Box> notCheckInputMask;
    void Enable() { if (!hideWhileGetInput) setOn(false); }
    void everyFrame() override;
    FIELDS(UIAutoHide, hideWhileGetInput, notCheckInputMask)
};

/// Ends its node after some seconds.
struct AutoDel : engine::Component {
    float m_fDelDelay = 1;
    void everyFrame() override;
    FIELDS(AutoDel, m_fDelDelay)
};
/// Hides its node after some seconds, each time that it is shown.
struct AutoHide : engine::Component {
    float delay = 1;
    void takeAnimClipTime();                           ///< as long as the clip beside it
    void switchedOn() override { left = delay; }
    void everyFrame() override;
    FIELDS(AutoHide, delay)

  private:
    float left = 0;
};

/// The picture covers the screen, whatever its shape.
struct UIAspectRatio : engine::Component {
    int imgWidth = 1334, imgHeight = 750;
    void started() override;
    FIELDS(UIAspectRatio, imgWidth, imgHeight)

  private:
    void fit();
    Connection listening;
};

/// The scripts may explain a function of the game when its button is pressed or its switch turned on.
struct FunctionTips2 : engine::Component {
    int functionID = 0;
    void started() override;
    FIELDS(FunctionTips2, functionID)

  protected:
    virtual void tell() const;

  private:
    Connection pressed, switched;
};
/// The same, and a guide when its window opens for the first time.
struct FunctionTips : FunctionTips2 {
    float delay = 0.5f;
    void started() override;
    FIELDS_WITH_BASE(FunctionTips, FunctionTips2, delay)

  protected:
    void tell() const override;
};

/// Shows a marker while a guide waits. The scripts are asked every two seconds.
struct CheckNewGuide : engine::Component {
    int newGuideID = 0;
    engine::Handle<engine::Node> obj;
    void everyFrame() override;
    FIELDS(CheckNewGuide, newGuideID, obj)

  private:
    double lastTime = -2;
};

/// Tells others of a node's life.
struct BehaviourEvent : engine::Component {
    using Callbacks = std::vector<std::function<void()>>;
    Callbacks onAwake, onStart, onEnable, onDisable, onDestroy;
    void created() override { run(onAwake); }
    void started() override { run(onStart); }
    void switchedOn() override { run(onEnable); }
    void switchedOff() override { run(onDisable); }
    void ending() override { run(onDestroy); }

  private:
    static void run(const Callbacks& callbacks) { for (const auto& callback : Callbacks(callbacks)) callback(); }
};

struct GameObjectExtension {
    template <class T> static engine::Handle<T> getOrAddComponent(engine::Handle<engine::Node> object) {
        const engine::Handle<T> own = object->get<T>();
        return own ? own : object->add<T>();
    }
    static void addEvent_OnDestroy(engine::Handle<engine::Node> object, std::function<void()> callback) {
        getOrAddComponent<BehaviourEvent>(object)->onDestroy.push_back(std::move(callback));
    }
    /// For nodes that are still switched off: others are awake already.
    static void addEvent_OnAwake(engine::Handle<engine::Node> object, std::function<void()> callback) {
        getOrAddComponent<BehaviourEvent>(object)->onAwake.push_back(std::move(callback));
    }
};
