#pragma once
// What switches, buttons and choice boxes change beside themselves: what is seen, its colour, its place. Templates link
// these components to each other; code only sets their public values, which they follow in the same frame.
#include "engine/ui_controls.h"

/// Keeps what it last showed, to act only on a change.
template <class T> class Followed {
  public:
    bool changesTo(const T& now) { return std::exchange(last, now) != now; }
  private:
    std::optional<T> last;
};

/// Beside a switch: objects that are seen while it is on, or while it is off.
struct ToggleShowGameObject : engine::Component {
    struct Unit {
        engine::Handle<engine::Node> target;
        bool activeToggleValue = true;
        FIELDS(Unit, target, activeToggleValue)
    };
    std::vector<Unit> units;
    void switchedOn() override;
    void switchedOff() override { listening = {}; }
    void onToggleValueChanged(bool isOn) const;
    FIELDS(ToggleShowGameObject, units)

  private:
    Connection listening;
};

/// A mark that glides to the switch that is on.
struct MovePosWithToggle : engine::Component {
    std::vector<engine::Handle<engine::Switch>> objs;
    float speed = 0.4f;                                ///< the share of the way that it makes in a frame
    void started() override;
    void everyFrame() override;
    FIELDS(MovePosWithToggle, objs, speed)

  private:
    std::vector<Connection> listening;
    std::optional<float> x_target;                     // while it moves
};

/// Pictures by name, of which some are shown in colours of their own.
struct UIChildrenToggle : engine::Component {
    struct UMChild {
        std::string name;
        engine::Handle<engine::SpritePicture> img;
        FIELDS(UMChild, name, img)
    };
    std::vector<UMChild> children;
    void setToggle(const std::vector<std::string>& names, const std::vector<colour>& colours);
    void autoSet();                                    ///< all that stand below it
    FIELDS(UIChildrenToggle, children)
};

/// Beside a button: every press shows the next of some objects.
struct UIMultiToggle : engine::Component {
    int state = 0;
    std::vector<engine::Handle<engine::Node>> states;
    Event<int> OnStateChanged;
    void switchedOn() override;
    void switchedOff() override { listening = {}; }
    void onClick();
    FIELDS(UIMultiToggle, state, states)

  private:
    Connection listening;
};

/// Shows the child that has the number `CurrentState`, from 1 on; with 0 there is none.
struct UIMutexGroup : engine::Component {
    int CurrentState = 0;
    std::vector<engine::Handle<engine::Node>> Childs;
    void lateFrame() override;
    FIELDS(UIMutexGroup, CurrentState, Childs)

  private:
    Followed<int> shown;
};

/// Is seen in some states of its `UIMutexParent`.
struct UIMutexChild : engine::Component {
    std::vector<int> ActiveStates;                     ///< none: it stays as it is
    void display(int state) const;
    FIELDS(UIMutexChild, ActiveStates)
};
struct UIMutexParent : engine::Component {
    int CurrentState = 0;
    std::vector<engine::Handle<UIMutexChild>> Childs;
    void lateFrame() override;
    FIELDS(UIMutexParent, CurrentState, Childs)

  private:
    Followed<int> shown;
};

/// Changes between two looks, once for a press even if that also selects it.
struct DropdownLook : engine::Component {
    void switchedOn() override { show(isFirst = true); }
    void pointerDown(engine::Touch&) override { toggle(); }
    void pointerSelect(engine::Touch&) override { toggle(); }
    void lateFrame() override { isToggledThisFrame = false; }

  protected:
    virtual void show(bool first) = 0;

  private:
    void toggle() { if (!std::exchange(isToggledThisFrame, true)) show(isFirst = !isFirst); }
    bool isFirst = true, isToggledThisFrame = false;
};
struct DropdownExtern_ToggleColor final : DropdownLook {
    engine::Handle<engine::Graphic> graphic;
    Colour startColor = Colour::white(), toggleColor = Colour::white();
    FIELDS(DropdownExtern_ToggleColor, graphic, startColor, toggleColor)
  protected:
    void show(bool first) override { if (graphic) graphic->colour = first ? startColor : toggleColor; }
};
struct DropdownExtern_ToggleGameObject final : DropdownLook {
    engine::Handle<engine::Node> startShowGameObject, clickShowGameObject;
    bool startShowValue = true;                        ///< begins with the first one
    FIELDS(DropdownExtern_ToggleGameObject, startShowGameObject, clickShowGameObject, startShowValue)
  protected:
    void show(bool first) override;
};

/// On the switch that stands for an option of a choice box.
struct DropdownItemExtern_ToggleColor : engine::Component {
    engine::Handle<engine::Graphic> graphic;
    Colour toggleOffColor = Colour::white(), toggleOnColor = Colour::white();
    void switchedOn() override;
    void onToggleValueChanged(bool isOn) const { if (graphic) graphic->colour = isOn ? toggleOnColor : toggleOffColor; }
    FIELDS(DropdownItemExtern_ToggleColor, graphic, toggleOffColor, toggleOnColor)
};

/// One value for many controls: whether they can be used.
struct UISelectable : engine::Component {
    std::vector<engine::Handle<engine::Control>> objects;
    bool value = false;
    void lateFrame() override;
    FIELDS(UISelectable, objects, value)

  private:
    Followed<bool> shown;
};
/// Objects that are seen while the `UISelectable` beside it says yes.
struct UISelectableVisible : engine::Component {
    std::vector<engine::Handle<engine::Node>> objects;
    void lateFrame() override;
    FIELDS(UISelectableVisible, objects)

  private:
    Followed<bool> shown;
};

struct UIListContainer;
/// Shows how much of a list there is, and where in it one is. Pulled over its end, the list makes it shrink.
struct UIScrollBar : engine::Component {
    engine::Handle<UIListContainer> handleScrollRect;
    engine::Handle<engine::Box> scrollBar;             ///< the handle
    void started() override;
    void lateFrame() override;                         ///< the list may have other cells without having moved
    void updateScrollBarState(vec2 position) const;
    FIELDS(UIScrollBar, handleScrollRect, scrollBar)

  private:
    float maxHeight = 0;
};

void registerToggles();
