#pragma once
// Parts of windows that know the game: buttons for functions that a player has yet to unlock, explanations, texts by their
// keys, and a mark that stays with a figure.
#include "engine/ui_controls.h"
#include "math/number.h"
#include "ui/framework/markers.h"

/// What a player has to unlock. `control` shows a cover until then; a tap on it says how to.
struct FunctionGate {
    /// Puts the cover on or takes it away. Whether the function is locked.
    bool update(engine::Node& control, int functionId, const std::string& coverPath);
    void open() { if (cover) destroy(std::exchange(cover, {})); }
    /// False, and a tip says why, when the control must not act.
    static bool passes(int functionId);
    static bool isUnlocked(int functionId);            ///< likewise, whether or not it is forbidden for now
    engine::Handle<engine::Node> cover;
};

template <class Control> struct GatedControl : Control {
    int functionId = 0;
    std::string viewObjectPath;                        ///< the cover's template; none: a locked control looks as usual

    void setFunctionId(int id) {
        functionId = id;
        if (this->active()) update();
    }
    void pointerClick(engine::Touch& touch) override { if (passes()) Control::pointerClick(touch); }
    void pointerSubmit(engine::Touch& touch) override { if (passes()) Control::pointerSubmit(touch); }
    void switchedOn() override { Control::switchedOn(), update(); }
    void switchedOff() override { gate.open(), Control::switchedOff(); }
    void everyFrame() override { if (gate.cover) update(); }
    FIELDS_WITH_BASE(GatedControl, Control, functionId, viewObjectPath)

  protected:
    virtual void showLocked(bool /*isLocked*/) {}

  private:
    void update() {
        if (viewObjectPath.empty()) return;
        const bool isLocked = gate.update(*this->node, functionId, viewObjectPath);
        if (std::exchange(wasLocked, isLocked) != isLocked) showLocked(isLocked);
    }
    bool passes() {
        update();
        return FunctionGate::passes(functionId);
    }
    FunctionGate gate;
    bool wasLocked = false;
};

struct FunctionButton final : GatedControl<engine::PushButton> {
    struct Data {
        engine::Handle<engine::Node> pComponent;
        std::string pDescription = "子节点功能描述";
        FIELDS(Data, pComponent, pDescription)
    };
    std::vector<Data> isActiveObject;                  ///< hidden while the function is locked
    FIELDS_WITH_BASE(FunctionButton, GatedControl, isActiveObject)

  protected:
    void showLocked(bool isLocked) override { for (const Data& each : isActiveObject) if (each.pComponent) each.pComponent->setActive(!isLocked); }
};
struct FunctionToggle final : GatedControl<engine::Switch> {};

/// Also shows an explanation, which the scripts have.
struct InfoButton : engine::PushButton {
    int infoID = 0;
    void pointerClick(engine::Touch& touch) override { PushButton::pointerClick(touch), explain(); }
    void pointerSubmit(engine::Touch& touch) override { PushButton::pointerSubmit(touch), explain(); }
    FIELDS_WITH_BASE(InfoButton, PushButton, infoID)

  private:
    void explain() const;
};

/// Beside a label.
struct LocalizedText : engine::Component {
    std::string key, description;
    template <class... Values> void setTextValue(const Values&... values) { show(formatText(GetLocalizedText(key), values...)); }
    void setTexts(const std::string& first, const std::string& second, const std::string& third) { setTextValue(first, second, third); }
    void created() override { setTextValue(); }
    FIELDS(LocalizedText, key, description)

  private:
    void show(const std::string& text) const { if (const auto label = node->get<engine::Label>()) label->text = text; }
};

/// As large as its children, which stand in a row or below each other. They may come, go and change at any time.
struct RectTransformResizer : engine::Component {
    bool sortChildren = false;                         ///< by their names
    bool horizontal = false, vertical = false;
    vec2 pivot{0.5f, 0.5f}, anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
    vec2 space{0, 10}, startOffset;
    std::vector<engine::Handle<engine::Box>> ignoreChildren;
    void started() override;
    void everyFrame() override;
    FIELDS(RectTransformResizer, sortChildren, horizontal, vertical, pivot, anchorMin, anchorMax, space, startOffset, ignoreChildren)

  private:
    void findChildren();
    std::vector<engine::Handle<engine::Box>> children;
    int lastChildCount = -1;
};

/// Keeps an element of a window over the head of a figure. At the picture's edge its arrow points to where that is.
struct HeadBarFollower : engine::Component {
    engine::Handle<engine::Node> target;
    XNumber scale = 1;                                 ///< of the figure
    vec2 offset{0, 18};                                ///< pixels that stay free at the edges
    static engine::Handle<HeadBarFollower> Attach(engine::Handle<engine::Node> target, engine::Handle<engine::Node> follower, XNumber scale);
    void switchedOn() override { lateFrame(); }
    void lateFrame() override;

  private:
    engine::Handle<engine::Node> img;                  // the arrow
};

void registerGates();
