#pragma once
// Buttons, switches, sliders and the other things in windows that react to fingers.
//
// A new value raises `changed`, also when code sets it; `setQuietly` does not.
#include "engine/ui_pointer.h"
#include "engine/ui_text.h"

namespace engine {

/// What a control looks like in a state: the colour that its graphic is multiplied with.
struct StateColours {
    Colour normal{1, 1, 1, 1}, highlighted{0.96f, 0.96f, 0.96f, 1}, pressed{0.78f, 0.78f, 0.78f, 1}, disabled{0.78f, 0.78f, 0.78f, 0.5f};
    float seconds = 0.1f;
    bool operator==(const StateColours&) const = default;
    FIELDS(StateColours, normal, highlighted, pressed, disabled, seconds)
};
/// Sprites for the states; where there is none, the picture keeps its own.
struct StateSprites {
    Asset<Sprite> highlighted, pressed, disabled;
    FIELDS(StateSprites, highlighted, pressed, disabled)
};

struct Control : Component {
    Watched<bool> usable{this, true};
    Handle<Graphic> target;                                      ///< shows the state; none: the graphic beside the control
    Watched<StateColours> colours{this};
    StateSprites sprites;
    bool navigable = true;                                       ///< keys and gamepads reach it

    enum class State { normal, highlighted, pressed, disabled };
    State state() const;
    bool isUsable() const { return usable && active(); }

    void pointerEnter(Touch&) override { isInside = true, showState(); }
    void pointerExit(Touch&) override { isInside = false, showState(); }
    void pointerDown(Touch&) override;
    void pointerUp(Touch&) override { isDown = false, showState(); }
    void pointerSelect(Touch&) override { isSelected = true, showState(); }
    void pointerDeselect(Touch&) override { isSelected = false, showState(); }
    void pointerMove(Touch&) override;                           ///< selects the next control in that direction
    void fieldsSet() override { showState(); }
    void switchedOn() override;
    void switchedOff() override;
    FIELDS(Control, usable, target, colours, sprites, navigable)

  protected:
    virtual void showState(bool atOnce = false);
    bool isInside = false, isDown = false, isSelected = false;

  private:
    Asset<Sprite> usualSprite;
    bool isSpriteChanged = false;
};

struct PushButton : Control {
    Event<> clicked;
    void press() { if (isUsable()) clicked(); }                  ///< a click from code
    void pointerClick(Touch&) override { press(); }
    void pointerSubmit(Touch&) override { press(); }
};

struct SwitchGroup;

struct Switch : Control {
    Handle<Graphic> mark;                                        ///< seen while it is on
    Handle<SwitchGroup> group;                                   ///< of which only one is on
    Event<bool> changed;
    bool isOn() const { return value; }
    void set(bool on) { change(on, true); }
    void setQuietly(bool on) { change(on, false); }
    void pointerClick(Touch&) override { if (isUsable()) set(!value); }
    void pointerSubmit(Touch&) override { if (isUsable()) set(!value); }
    void created() override { showMark(); }
    void fieldsSet() override { Control::fieldsSet(), showMark(); }
    void switchedOn() override;
    void switchedOff() override;
    FIELDS_WITH_BASE(Switch, Control, mark, group, value)

  private:
    friend struct SwitchGroup;
    void change(bool on, bool tells);
    void showMark();
    bool value = false;
};
struct SwitchGroup : Component {
    bool mayBeOff = false;                                       ///< all of them
    std::vector<Handle<Switch>> members;                         ///< those that are switched on as components
    Handle<Switch> chosen() const;
    FIELDS(SwitchGroup, mayBeOff)
};

ENUM(Direction, right, left, up, down)                           // in which a value grows

struct Slider : Control {
    Watched<float> low{this}, high{this, 1};
    Watched<bool> whole{this};                                   ///< whole numbers only
    Watched<Direction> direction{this};
    Handle<Box> bar, handle;                                     ///< reaches up to the value; stands at it
    Event<float> changed;
    float get() const { return value; }
    float share() const { return high == low ? 0 : (value - low) / (high - low); }
    void set(float to) { change(to, true); }
    void setQuietly(float to) { change(to, false); }
    void pointerDown(Touch&) override;
    void pointerDrag(Touch&) override;
    void pointerDragReady(Touch&) override {}
    void pointerMove(Touch&) override;
    void created() override { showValue(); }
    void fieldsSet() override { Control::fieldsSet(), change(value, false); }
    FIELDS_WITH_BASE(Slider, Control, low, high, whole, direction, bar, handle, value)

  private:
    void change(float to, bool tells);
    void showValue();
    void follow(const Touch&);
    float value = 0;
    vec2 grip;                                                   // where the finger holds the handle
};

struct ScrollBar : Control {
    Watched<Direction> direction{this};
    Watched<float> size{this, 0.2f};                             ///< of the handle, as a share of the bar
    Watched<int> steps{this};                                    ///< 0: any place
    Handle<Box> handle;
    Event<float> changed;
    float get() const { return value; }
    void set(float to) { change(to, true); }
    void setQuietly(float to) { change(to, false); }
    void pointerDown(Touch&) override;
    void pointerDrag(Touch&) override;
    void pointerDragReady(Touch&) override {}
    void created() override { showValue(); }
    void fieldsSet() override { Control::fieldsSet(), change(value, false); }
    FIELDS_WITH_BASE(ScrollBar, Control, direction, size, steps, handle, value)

  private:
    void change(float to, bool tells);
    void showValue();
    void follow(const Touch&);
    float value = 0;
    vec2 grip;
};

struct ChoiceOption {
    std::string text;
    Asset<Sprite> picture;
    bool operator==(const ChoiceOption&) const = default;
    FIELDS(ChoiceOption, text, picture)
};

/// Shows one option; a press opens the list of all. The list is a copy of `list`, with a copy of the switch `item` for
/// each option.
struct ChoiceBox : Control {
    Watched<std::vector<ChoiceOption>> options{this};
    Handle<Label> caption;
    Handle<SpritePicture> captionPicture;
    Handle<Box> list;                                            ///< hidden; has the item somewhere inside
    Handle<Label> itemText;
    Handle<SpritePicture> itemPicture;
    Event<int> changed;
    int chosen() const { return value; }
    void choose(int option) { change(option, true); }
    void setQuietly(int option) { change(option, false); }
    void open();
    void close();
    bool isOpen() const { return bool(shown); }
    void pointerClick(Touch&) override { if (isUsable()) open(); }
    void pointerSubmit(Touch&) override { if (isUsable()) open(); }
    void pointerCancel(Touch&) override { close(); }
    void created() override;
    void switchedOff() override { close(), Control::switchedOff(); }
    void fieldsSet() override { Control::fieldsSet(), change(value, false); }
    FIELDS_WITH_BASE(ChoiceBox, Control, options, caption, captionPicture, list, itemText, itemPicture, value)

  private:
    void change(int option, bool tells);
    int value = 0;
    Handle<Node> shown, blocker;                                 // while it is open
    std::vector<Connection> listening;
};

ENUM(TextKind, any, whole, number, name, password)

struct TextField : Control {
    Handle<Label> label, placeholder;                            ///< shows the text; seen while there is none
    TextKind kind = TextKind::any;
    int maxLength = 0;                                           ///< letters; 0: as many as one likes
    bool multiline = false, readOnly = false;
    Event<const std::string&> changed, ended;                    ///< at every edit; when editing ends
    Event<bool> focused;
    /// Asked for each new letter, with the text and the place in it; gives the letter to take, 0 for none.
    std::function<char32_t(const std::string& text, int at, char32_t letter)> check;

    const std::string& get() const { return value; }
    void set(const std::string& text) { change(text, true); }
    void setQuietly(const std::string& text) { change(text, false); }
    bool isFocused() const { return isEditing; }
    void focus(bool on = true);

    void pointerClick(Touch&) override;
    void pointerDrag(Touch&) override {}
    void pointerSelect(Touch&) override;
    void pointerDeselect(Touch&) override;
    void pointerWhileSelected(Touch&) override;
    void pointerSubmit(Touch&) override { focus(); }
    void pointerMove(Touch&) override {}
    void created() override { showValue(); }
    void switchedOff() override { focus(false), Control::switchedOff(); }
    FIELDS_WITH_BASE(TextField, Control, label, placeholder, kind, maxLength, multiline, readOnly, value)

  private:
    void change(const std::string& text, bool tells);
    void insert(const std::string& letters);
    void showValue();
    std::string value;
    size_t caret = 0;                                            // bytes before it
    bool isEditing = false;
    Handle<SpritePicture> caretMark;
};

}  // namespace engine
