#include "ui/effects/groups.h"

#include "core/clock.h"
#include "resources/manager.h"
#include "ui/effects/masks.h"

using engine::Asset;
using engine::Graphic;
using engine::Handle;
using engine::Inactive;
using engine::Material;
using engine::Node;

// ---- opacity ----

Handle<UIAlpha> UIAlpha::getUIAlphaInParent(const Node& node) { return groupAbove<UIAlpha>(node); }

void UIAlpha::restore() {
    for (const AlphaData& data : std::exchange(dataList, {}))
        if (data.mGraphic && data.mGraphic->drawAlpha() == data.mShownValue) data.mGraphic->setDrawAlpha(data.mOldValue);
}

void UIAlpha::getGraphics() {
    restore();
    if (!alphaParent) alphaParent = getUIAlphaInParent(*node);
    if (!disable) eachOwnGraphic<UIAlpha>(*node, [this](Node& each) { collect(each); });
    needCheckAlphaParent = !alphaParent;
    isFresh = true;
}
void UIAlpha::collect(Node& each) {
    for (const auto& part : each.components())
        if (auto* const graphic = dynamic_cast<Graphic*>(part.get()))
            dataList.push_back({graphic, graphic->drawAlpha(), graphic->drawAlpha()});
}

void UIAlpha::switchedOn() { realValue = 10; }         // no group has it, so the next frame applies its own

/// Of a group that has faded away. Not 0 itself: that is a mark which was switched off meanwhile, and stays so.
static constexpr float unseen = -1e-6f;

void UIAlpha::lateFrame() {
    if (disable) return;
    if (needCheckAlphaParent && !alphaParent && node->parent()) {
        alphaParent = getUIAlphaInParent(*node);
        needCheckAlphaParent = false;
    }
    const float value = Value * (alphaParent ? alphaParent->excutedValue() : 1);
    if (value == realValue && !isFresh) return;
    getGraphics();
    isFresh = false;
    realValue = value;
    for (AlphaData& data : dataList) {
        data.mShownValue = mode == Mode::Equal ? value : value * data.mOldValue;
        if (value == 0 && data.mOldValue > 0) data.mShownValue = unseen;
        data.mGraphic->setDrawAlpha(data.mShownValue);
    }
}

void UIFlicker::everyFrame() {
    if (!loop) return;
    deltaTime += frameClock.delta;
    if (deltaTime > 1) deltaTime = 0;
    if (uialpha) uialpha->Value = curve.at(deltaTime / curveTime);
}

// ---- who gets the graphic ----

UICustomMaterial& UICustomMaterial::of(Graphic& graphic) {
    const Handle<UICustomMaterial> own = graphic.node->get<UICustomMaterial>();
    return own ? *own : *graphic.node->add<UICustomMaterial>();
}

/// These show what no other material can, so they stay.
static bool isKept(const Material& material) {
    constexpr std::string_view ignoreShaderNames[] = {"Wizard/VlDegreeShader", "UI/Default_Add", "UI/Dissolve", "letters"};
    return std::ranges::any_of(ignoreShaderNames, [&](std::string_view name) {
        return engine::Shader::exists(name) && engine::Shader::find(name) == material.shader();
    });
}

void UICustomMaterial::updateMaterial() {
    if (!graphic) {
        graphic = node->get<Graphic>();
        if (!graphic) return;
        oldMaterial = graphic->material;               // before anybody's takes its place
    }
    Asset<Material> usedMaterial = oldMaterial;
    for (const Asset<Material>* wanted : {&fadeMaskMaterial, &animojiMaterial, &uicolorMaterial, &grayMaterial}) if (*wanted) usedMaterial = *wanted;
    if (graphic->material == usedMaterial || (graphic->material && isKept(*graphic->material))) return;
    graphic->material = usedMaterial;
    onMaterialChanged(graphic);
}

void UICustomMaterial::switchedOff() { if (graphic) graphic->material = oldMaterial; }

// ---- tints ----

static constexpr const char *useColorAdd = "USE_COLOR_ADD_ON", *addColor = "_AddColor", *multiColor = "_MulColor";

Handle<UIColor> UIColor::GetUIColorInParent(const Node& node) { return groupAbove<UIColor>(node); }

void UIColor::created() {
    const Asset<engine::Shader> shader = ResManger::FindShader("Custom/UI");
    if (!shader) {
        XLogger::LogError("cannot find shader: Custom/UI");
        return setOn(false);
    }
    material = ResManger::newMaterial(shader);
    material->keyword(useColorAdd, true);
    material->name = "UIColor.54";
    if (!colorParnet) colorParnet = GetUIColorInParent(*node);
    toGetGraphAgain();
}

std::vector<Handle<Graphic>> UIColor::graphics() const {
    std::vector<Handle<Graphic>> found;
    eachOwnGraphic<UIColor>(*node, [&](Node& each) {
        if (const Handle<Graphic> graphic = each.get<Graphic>(); graphic && !each.get<UIParticleSystem>()) found.push_back(graphic);
    });
    return found;
}

void UIColor::toGetGraphAgain() {
    if (!material) return;
    for (const Handle<Graphic>& graphic : graphics()) {
        UICustomMaterial::of(*graphic).setUIColorMaterial(material);
        if (!graphic->material || graphic->material == material) continue;
        graphic->material->keyword(useColorAdd, true); // it has kept one of its own, which can be tinted too
        for (const char* const property : {addColor, multiColor})
            if (graphic->material->has(property)) graphic->material->set(property, material->get<vec4>(property));
    }
}

void UIColor::withdraw() {
    for (const Handle<Graphic>& graphic : graphics()) {
        if (const Handle<UICustomMaterial> own = graphic->node->get<UICustomMaterial>()) own->setUIColorMaterial(nullptr);
        if (graphic->material) graphic->material->keyword(useColorAdd, false);
    }
}

colour UIColor::wanted() const { return colorParnet ? color * colorParnet->realColor : color; }
void UIColor::RefreshColor() { realColor = colour::white() + wanted() * -1; }

void UIColor::everyFrame() {
    if (!material) return setOn(false);
    const colour now = wanted();
    if (now == realColor && !forceUpdate) return;
    realColor = now;
    material->set(multiColor, colorMode == Mode::Multi ? now : colour::white());
    material->set(addColor, colorMode == Mode::Multi ? colour::clear().withAlpha(now.a) : now);
    toGetGraphAgain();
}

void UIColor::ending() {
    if (material) ResManger::unloadMaterial(material);
    material = nullptr;
}

// ---- darkness ----

void UIDark::restore() {
    for (const DarkData& data : std::exchange(mDatas, {})) if (data.graphic) data.graphic->colour = data.oldValue;
}

void UIDark::started() {
    restore();
    for (const Handle<Graphic>& graphic : node->all<Graphic>(Inactive::see)) mDatas.push_back({graphic, graphic->colour});
}

void UIDark::lateFrame() {
    if (value == excutedValue) return;
    excutedValue = value;
    const float light = 1 - (1 - rgb) * value;
    for (const DarkData& data : mDatas)
        if (data.graphic) data.graphic->colour = data.oldValue * colour{light, light, light, 1 - value * (1 - a)};
}

// ---- grey ----

void UIGray::setGray(Handle<Node> object, bool gray) {
    Handle<UIGray> own = object->get<UIGray>();
    if (!own && gray) own = object->add<UIGray>();
    if (own) own->setOn(gray);
}

void UIGray::created() {
    mat = ResManger::loadMaterial("material/uigray");
    children = node->all<Graphic>(Inactive::see);
}
void UIGray::switchedOn() { for (const Handle<Graphic>& graphic : children) if (graphic) UICustomMaterial::of(*graphic).setGrayMaterial(mat); }
void UIGray::switchedOff() { for (const Handle<Graphic>& graphic : children) if (graphic) UICustomMaterial::of(*graphic).setGrayMaterial(nullptr); }
