#pragma once
// What the user does with his thumbs, as the word of input that a logic frame carries. The buttons on the screen tell
// it of presses; keys and gamepads are read here. Main thread only.
#include <functional>
#include <optional>

#include "football/frame.h"
#include "football/input_word.h"
#include "presentation/gamepad.h"

/// A button of the game that keys or a gamepad press.
struct HandButton {
    struct Condition {
        bool falseValue = false;                       ///< it must be up
        engine::Key key = engine::Key::None;
        InputButton button = InputButton::None;
        bool holds() const;
    };
    struct Command { ControllMode mode{}; uint32_t code = 0; bool needRepress = false; };

    std::vector<std::vector<Condition>> logics;        ///< all of a group must hold, and one group is enough
    std::vector<Command> commands;                     ///< what it means in a control mode
    std::optional<ControllMode> pressedIn;             ///< while it is down
    bool disable = false;                              ///< until it has been let go

    bool isPressed() const;
    uint32_t codeIn(ControllMode mode) const;          ///< 0 when it means nothing there
    /// Held since then it still means the same: who presses an opponent does so until he lets go, and not just until the ball is won.
    bool goesOnFrom(ControllMode mode) const;
};

class InputManager {
  public:
    /// The tutorial has control modes of its own.
    explicit InputManager(bool isTutorial = false);
    /// The user's own buttons, as the script "JoystickService" has kept them; else those that everybody has.
    void initCustomHandButtonLogic();
    /// Throws JsonError or std::invalid_argument for what is no such list.
    void useButtons(std::string_view json);

    // ---- from the windows ----

    vec2 mJoystickAxis;                                ///< of the stick on the screen; zero when nobody touches it
    vec2 mPenaltyInputPoint;                           ///< where a penalty is aimed, 0 to 1
    XNumber mPenaltyInputEnergy;                       ///< 0 to 1
    uint32_t mUIGesture = 0, mHandGesture = 0;         ///< 0: none

    void onBtnPress(uint32_t code, bool press);        ///< of several, the lowest code counts
    void onHoldPress(uint32_t code, bool press);       ///< one that counts again when another has been let go
    /// Letting go asks for the footballer in that direction.
    void onSwitchStickInput(uint32_t code, XVector2 direction, bool pressed);
    void SkipPress(bool skip) { mSkip = skip; }
    /// Another set of buttons is shown: all are up.
    void setControllMode(ControllMode mode);
    void clearAllVirtual(ControllMode mode);
    void endReplay();                                  ///< what was pressed meant the replay; held buttons go on

    // ---- for the match ----

    void onUpdate();                                   ///< once for each picture, before its logic frames
    /// As often as one likes. Buttons change at most once in a logic frame, the stick at once.
    uint32_t GetCurrentLocalInput(TeamCamp camp);
    uint32_t GetCurrentLocalInputOnlySkip() const { return mSkip ? InputWord::skip : 0; }
    std::function<void(std::shared_ptr<ICommand>)> addCommand = [](const std::shared_ptr<ICommand>&) {};

  private:
    void onHandPress(uint32_t code, bool press);
    void filterStick();
    uint32_t buttonsAndAim() const;
    void sendSwitch(TeamCamp camp);
    uint32_t button() const { return mUICode ? mUICode : mHandCode; }
    void keepTap(uint32_t before, uint32_t released);

    const bool isTutorial;
    ControllMode mControllMode{};
    std::vector<HandButton> buttons;
    uint32_t mUICode = 0, mHandCode = 0;               // that count now
    uint32_t tapped = 0;                               // was let go before any word had it: the next one will
    std::vector<uint32_t> mHoldCodes;                  // held down, the lowest first
    bool mSkip = false;
    XVector2 mHVDirection, joystick;                   // the stick as the match sees it; that of keys and gamepads
    bool stickIsNew = false;                           // since the last word
    double delay2zeroTime = 0;                         // until then a stick that was let go keeps its direction
    uint32_t lastInputCode = 0;
    double lastInputTime = 0;
    struct { uint32_t code = 0; XVector2 direction; bool isDue = false; } switchStick;
};
