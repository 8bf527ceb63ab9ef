#include "ui/lists/cell.h"

#include "engine/tween.h"
#include "ui/widgets/toggles.h"

using engine::Area;
using engine::Box;
using engine::Component;
using engine::Handle;

// ---- sliding in and out ----

/// The cell may be moved meanwhile, so only what has changed is added.
void UIListCellAnim::shift(vec2 offset) {
    const Handle<Box> box = node->get<Box>();
    box->offset = box->offset() + offset - now;
    now = offset;
}

void UIListCellAnim::Play(bool inverse) {
    const auto make = [this](float vec2::*axis, float way) {
        return engine::tween::value(0, way, duration + animDelay, [this, axis](float at) {
            vec2 offset = now;
            offset.*axis = at;
            shift(offset);
        }, node).snap().paused().keep();
    };
    if (xOffset != 0 && !along[0]) along[0] = make(&vec2::x, xOffset);
    if (yOffset != 0 && !along[1]) along[1] = make(&vec2::y, yOffset);
    for (const auto& tween : along) if (tween) inverse ? engine::tween::playBack(*tween) : engine::tween::play(*tween);
}

void UIListCellAnim::ending() { for (const auto& tween : along) if (tween) engine::tween::kill(*tween); }

// ---- cells ----

/// Effects are known by their names alone: a list works without them.
static Component* effectOf(const engine::Node& node, std::string_view name) {
    const auto found = std::ranges::find(node.components(), name, [](const auto& part) -> const std::string& { return part->type().name; });
    return found == node.components().end() ? nullptr : found->get();
}
static Component* grayOf(engine::Node& node) {
    static const engine::ComponentType* const type = engine::findType("UIGray");
    Component* const own = effectOf(node, "UIGray");
    return own || !type ? own : node.add(*type).get();
}

vec2 UIListCell::getSize() const {
    if (mSize) return *mSize;
    const vec3 scale = mObjPrefab->localScale();
    return mObjPrefab->box()->size() * vec2{scale.x, scale.y};
}

void UIListCell::setRect(vec2 point) {
    const vec2 size = getSize();
    mRect = {point.x, point.y, size.x, size.y};
}

void UIListCell::setAnchor(vec2 anchorMin, vec2 anchorMax, vec2 pivot) const {
    Box& box = *mObjPrefab->box();
    const vec2 size = box.size();
    box.anchorLow = anchorMin;
    box.anchorHigh = anchorMax;
    box.pivot = pivot;
    box.extra = size;
}

void UIListCell::display(const Area& maskRect, Handle<Box> parent, bool disableFade) {
    const bool isSeen = mRect.x < maskRect.x + maskRect.width && maskRect.x < mRect.x + mRect.width &&
                        mRect.y < maskRect.y + maskRect.height && maskRect.y < mRect.y + mRect.height;
    if (!isSeen && !disableFade) {
        if (!mObjInstance) return;
        giveBack();
        return onHide();
    }
    const bool isNew = !mObjInstance;
    if (isNew) takeNode(parent);
    place(maskRect);
    showLook();
    if (!isNew) return;
    const Handle<UIContext> context = mObjInstance->get<UIContext>();
    onDisplay(context ? context : mObjInstance->add<UIContext>());
}

void UIListCell::takeNode(Handle<Box> parent) {
    mObjInstance = mPool->pop(mObjPrefab.id(), mObjPrefab);
    mAnimCom = mObjInstance->get<UIListCellAnim>();
    mObjInstance->setParent(parent->node, engine::Keep::local);
    if (mSize) mObjInstance->box()->extra = *mSize;
    mObjInstance->setActive(true);
}

void UIListCell::giveBack() {
    if (mObjInstance) mPool->push(mObjPrefab.id(), mObjInstance);
    mObjInstance = {};
    mAnimCom = {};
}

/// What is smaller keeps the edge that looks to the middle of the list.
void UIListCell::place(const Area& maskRect) const {
    const bool isAbove = mRect.y + mRect.height / 2 < maskRect.y + maskRect.height / 2;
    const float lowered = isAbove ? mRect.height * (1 - mScale) : 0;
    const vec2 slide = mAnimCom ? mAnimCom->positionOffset() : vec2();
    mObjInstance->box()->offset = vec2{mRect.x + offsetPos.x, -mRect.y - lowered - offsetPos.y} + slide;
    if (mObjInstance->localScale() != vecOne * mScale) mObjInstance->setLocalScale(vecOne * mScale);
}

void UIListCell::showLook() const {
    if (mSiblingIndex != Order::leave) mObjInstance->setIndex(mSiblingIndex == Order::above ? -1 : 0);
    if (mSelectable) if (const Handle<UISelectable> look = mObjInstance->get<UISelectable>()) look->value = *mSelectable;
    if (mNeedGray) if (Component* const gray = grayOf(*mObjInstance); gray && gray->on() != *mNeedGray) gray->setOn(*mNeedGray);
    if (Component* const dark = effectOf(*mObjInstance, "UIDark"))
        if (const Field* const value = findField(*dark->type().record, "value")) *static_cast<float*>(value->of(dark)) = mDark;
}

void UIListCell::clear() {
    onClear();
    giveBack();
    mSize.reset();
    mObjPrefab = {};
}
