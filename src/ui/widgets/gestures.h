#pragma once
// Shapes that are drawn to ask for a trick: with a finger on a part of the screen, or with the right stick of a gamepad.
// A shape is told as the directions in which it runs, one digit each: 0 is up, 2 right, 4 down, 6 left. Which trick that
// is says `GestureDataModule`.
//
// All count from where the user's side attacks: `offset` is how many eighths of a turn that is from up.
#include "engine/animation.h"
#include "engine/ui_graphic.h"
#include "engine/ui_pointer.h"
#include "engine/ui_text.h"

using GesturePath = std::vector<vec2>;

/// The part of the screen. A finger that rests on it is a button that is held.
struct XGesture final : engine::Component {
    Event<const GesturePath&> Handler_Path, Handler_PathEnd;
    Event<const std::string&> Handler_Code;
    Event<bool, int> Handler_Hold;                     ///< with the code of the button
    int HoldCode = 11;                                 ///< below 1: resting means nothing
    int offset = 0;
    float deltaTime_min = 0.1f, deltaTime_max = 1.5f;  ///< seconds that a shape takes
    float min_s = 5;                                   ///< pixels that count as a movement
    float N = 0.1f;                                    ///< seconds of rest that end one
    FIELDS(XGesture, HoldCode, offset, deltaTime_min, deltaTime_max, min_s, N)

    static std::string calculate(const GesturePath& points, int offset);

    void pointerDown(engine::Touch&) override;
    void pointerDrag(engine::Touch&) override;
    void pointerUp(engine::Touch&) override;
    void pointerDragReady(engine::Touch&) override {}
    void everyFrame() override;
    void switchedOff() override { setHolding(HoldState::Up); }

  private:
    enum class DragState { Down, Draging, Up } state = DragState::Up;
    enum class HoldState { Down, Hold, Up } hold = HoldState::Up;
    void dragOver();
    void setHolding(HoldState);

    GesturePath mDatas;
    double firstSTime = 0, greaterSTime = 0;           // when it began, and when the finger last moved
    int pointerId = -1;
};

struct XGesture_Joystick final : engine::Component {
    Event<const GesturePath&> Handler_Path, Handler_PathEnd;
    Event<const std::string&> Handler_Code;
    int offset = 0;
    int max_frame = 30, max_N = 3;                     ///< fixed steps: of a shape, and of rest that end one
    float sensitivity = 0.5f;
    FIELDS(XGesture_Joystick, offset, max_frame, max_N, sensitivity)

    std::string calculate(const GesturePath& samples) const;
    void fixedStep() override;

  private:
    enum class DragState { None, Draging, Over } state = DragState::None;
    void dragOver();
    void follow(vec2 sample);

    GesturePath mDatas;
    int durFrame = 0, minAngleFrame = 0, noInputFrame = 0;
};

/// Shows for a moment which trick it was.
struct XGestureIcon final : engine::Component {
    engine::Handle<engine::SpritePicture> icon;
    engine::Handle<engine::ClipPlayer> animator;
    int offset = 0;
    float duration = 0.25f;                            ///< seconds
    FIELDS(XGestureIcon, icon, animator, offset, duration)

    /// Refuses while it shows another one. `isCard`: it is a trick that he can do.
    bool setIcon(const engine::Asset<engine::Sprite>& sprite, bool isCard);
    void created() override { icon->node->setActive(false); }
    void lateFrame() override;

  private:
    float left = 0;
};

// ---- for developers ----

/// Draws what the finger or the stick draws.
struct XGesturePathWatcher final : engine::Graphic {
    engine::Handle<XGesture> gesture;
    engine::Handle<XGesture_Joystick> gestureJoystick;
    FIELDS_WITH_BASE(XGesturePathWatcher, engine::Graphic, gesture, gestureJoystick)

    void created() override;
    void everyFrame() override;
    void fill(engine::FlatMesh&) override;

  private:
    void show(GesturePath points);
    GesturePath mDatas;
    double lastTime = 0;
    std::vector<Connection> hears;
};

/// Tells the directions of each shape, and how much it is like a template.
struct XGestureCodeWatcher final : engine::Component {
    engine::Handle<XGesture> gesture;
    engine::Handle<XGesture_Joystick> gestureJoystick;
    std::string pattern;                               ///< the template
    bool loopAble = false;
    engine::Handle<engine::Label> mText;
    FIELDS(XGestureCodeWatcher, gesture, gestureJoystick, pattern, loopAble, mText)
    void created() override;

  private:
    std::vector<Connection> hears;
};

void registerGestures();
