#pragma once
// One setting for everything below a node: how opaque it is, its tint, darkness, grey. Groups lie inside each other, and
// a graphic belongs to the nearest one above it.
#include "core/event.h"
#include "engine/animation.h"
#include "engine/ui_graphic.h"

/// How opaque a part of a window is.
struct UIAlpha : engine::Component {
    ENUM_INSIDE(Mode, Equal, Multi)                    // the same for all, or a factor on what each has by itself
    float Value = 1;
    Mode mode = Mode::Multi;
    bool disable = false;                              ///< it does nothing, and counts as 1 for the groups inside it

    /// After graphics have come or gone. Otherwise the next change of the value finds them.
    void getGraphics();
    float excutedValue() const { return disable ? 1 : realValue; }
    static engine::Handle<UIAlpha> getUIAlphaInParent(const engine::Node&);

    void created() override { getGraphics(); }
    void switchedOn() override;
    void lateFrame() override;
    void ending() override { restore(); }
    FIELDS(UIAlpha, Value, mode, disable)

  private:
    struct AlphaData {
        engine::Handle<engine::Graphic> mGraphic;
        float mOldValue, mShownValue;                  ///< its own, and what this group made of it
    };
    void collect(engine::Node&);
    void restore();
    engine::Handle<UIAlpha> alphaParent;
    float realValue = 1;
    std::vector<AlphaData> dataList;
    bool needCheckAlphaParent = false, isFresh = false;
};

/// Lets the group beside it follow a curve, a round each second.
struct UIFlicker : engine::Component {
    engine::Curve curve;
    bool loop = false;
    float curveTime = 1;                               ///< the curve's end comes after so many seconds
    void test() { uialpha = node->get<UIAlpha>(); }
    void started() override { test(); }
    void everyFrame() override;
    FIELDS(UIFlicker, curve, loop, curveTime)

  private:
    engine::Handle<UIAlpha> uialpha;
    float deltaTime = 0;
};

/// Several may want a graphic in a material of theirs. The first of them gets it: grey, the tint, then a moving emoji, then a
/// soft mask; without any the graphic has its own again.
struct UICustomMaterial : engine::Component {
    Event<engine::Handle<engine::Graphic>> onMaterialChanged;
    void setUIColorMaterial(const engine::Asset<engine::Material>& m) { uicolorMaterial = m, updateMaterial(); }
    void setFadeMaskMaterial(const engine::Asset<engine::Material>& m) { fadeMaskMaterial = m, updateMaterial(); }
    void setAnimojiMaterial(const engine::Asset<engine::Material>& m) { animojiMaterial = m, updateMaterial(); }
    void setGrayMaterial(const engine::Asset<engine::Material>& m) { grayMaterial = m, updateMaterial(); }
    void updateMaterial();
    /// That of a graphic, added where there is none.
    static UICustomMaterial& of(engine::Graphic&);

    void created() override { updateMaterial(); }
    void switchedOn() override { updateMaterial(); }
    void switchedOff() override;

  private:
    engine::Asset<engine::Material> fadeMaskMaterial, uicolorMaterial, animojiMaterial, grayMaterial, oldMaterial;
    engine::Handle<engine::Graphic> graphic;
};

/// Tints a part of a window: by a factor, or by adding a colour.
struct UIColor : engine::Component {
    ENUM_INSIDE(Mode, Multi = 2, Add)
    Mode colorMode = Mode::Add;
    colour color = colour::white();
    bool forceUpdate = false;                          ///< every frame, for parts whose graphics come and go

    void toGetGraphAgain();                            ///< after graphics have come
    void RefreshColor();                               ///< the next frame applies it again
    static engine::Handle<UIColor> GetUIColorInParent(const engine::Node&);
    colour excuteValue() const { return realColor; }

    void created() override;
    void switchedOn() override { RefreshColor(), toGetGraphAgain(); }
    void switchedOff() override { withdraw(); }
    void everyFrame() override;
    void ending() override;
    FIELDS(UIColor, colorMode, color, forceUpdate)

  private:
    std::vector<engine::Handle<engine::Graphic>> graphics() const;
    void withdraw();
    colour wanted() const;
    engine::Asset<engine::Material> material;
    engine::Handle<UIColor> colorParnet;
    colour realColor = colour::white();
};

/// Darkens a part of a window, such as a row that cannot be chosen.
struct UIDark : engine::Component {
    float value = 0;                                   ///< 0: as it is, 1: as dark as `rgb` and `a` say
    float rgb = 0.6f, a = 0.1f;
    void started() override;
    void lateFrame() override;
    void ending() override { restore(); }
    FIELDS(UIDark, value, rgb, a)

  private:
    struct DarkData { engine::Handle<engine::Graphic> graphic; colour oldValue; };
    void restore();
    float excutedValue = -1;                           // what was applied last: nothing yet
    std::vector<DarkData> mDatas;
};

/// Shows a part of a window without colours while it is switched on.
struct UIGray : engine::Component {
    static void setGray(engine::Handle<engine::Node>, bool gray);
    void created() override;
    void switchedOn() override;
    void switchedOff() override;

  private:
    engine::Asset<engine::Material> mat;
    std::vector<engine::Handle<engine::Graphic>> children;
};

/// All graphics of a subtree, but for those under a deeper component of the same kind, which sees to its own.
template <class Group, class Visit> void eachOwnGraphic(engine::Node& top, Visit&& visit) {
    const auto walk = [&](auto& self, engine::Node& node) -> void {
        if (&node != &top && node.get<Group>()) return;
        visit(node);
        for (int i = 0; i < node.childCount(); ++i) self(self, *node.child(i));
    };
    walk(walk, top);
}
/// The first of its kind above a node.
template <class Group> engine::Handle<Group> groupAbove(const engine::Node& node) {
    return node.parent() ? node.parent()->nearest<Group>() : engine::Handle<Group>();
}
