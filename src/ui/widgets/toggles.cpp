#include "ui/widgets/toggles.h"

#include "ui/lists/container.h"

using engine::Handle;
using engine::Node;
using engine::Switch;

static void show(const Handle<Node>& node, bool isSeen) { if (node) node->setActive(isSeen); }

// ---- beside switches and buttons ----

void ToggleShowGameObject::switchedOn() {
    const Handle<Switch> own = node->get<Switch>();
    listening = own->changed.add([this](bool isOn) { onToggleValueChanged(isOn); });
    onToggleValueChanged(own->isOn());
}
void ToggleShowGameObject::onToggleValueChanged(bool isOn) const {
    for (const Unit& unit : units) show(unit.target, isOn == unit.activeToggleValue);
}

static void setX(Node& node, float x) {
    const vec3 at = node.localPosition();
    node.setLocalPosition({x, at.y, at.z});
}

void MovePosWithToggle::started() {
    for (const Handle<Switch>& each : objs) {
        if (each->isOn()) setX(*node, each->node->localPosition().x);
        listening.push_back(each->changed.add([this, each](bool isOn) { if (isOn) x_target = each->node->localPosition().x; }));
    }
}
void MovePosWithToggle::everyFrame() {
    constexpr float there = 0.01f;
    if (!x_target) return;
    const float from = node->localPosition().x, x = from + (*x_target - from) * speed;
    const bool isThere = std::abs(x - *x_target) < there;
    setX(*node, isThere ? *x_target : x);
    if (isThere) x_target.reset();
}

void UIChildrenToggle::setToggle(const std::vector<std::string>& names, const std::vector<colour>& colours) {
    for (const UMChild& child : children) {
        if (!child.img) continue;
        const auto name = std::ranges::find(names, child.name);
        child.img->setOn(name != names.end());
        const size_t place = static_cast<size_t>(name - names.begin());
        if (place < std::min(names.size(), colours.size())) child.img->colour = colours[place];
    }
}
void UIChildrenToggle::autoSet() {
    children.clear();
    for (const Handle<engine::SpritePicture>& img : node->all<engine::SpritePicture>(engine::Inactive::see))
        if (img->node != node) children.push_back({img->node->name, img});
}

void UIMultiToggle::switchedOn() { listening = node->get<engine::PushButton>()->clicked.add([this] { onClick(); }); }
void UIMultiToggle::onClick() {
    if (states.empty()) return;
    state = (state + 1) % static_cast<int>(states.size());
    for (size_t i = 0; i < states.size(); ++i) show(states[i], static_cast<int>(i) == state);
    OnStateChanged(state);
}

// ---- one of several ----

void UIMutexGroup::lateFrame() {
    if (!shown.changesTo(CurrentState)) return;
    for (size_t i = 0; i < Childs.size(); ++i) show(Childs[i], static_cast<int>(i) + 1 == CurrentState);
}
void UIMutexChild::display(int state) const {
    if (!ActiveStates.empty()) node->setActive(std::ranges::count(ActiveStates, state) > 0);
}
void UIMutexParent::lateFrame() {
    if (!shown.changesTo(CurrentState)) return;
    for (const Handle<UIMutexChild>& each : Childs) if (each) each->display(CurrentState);
}

// ---- choice boxes ----

void DropdownExtern_ToggleGameObject::show(bool first) {
    ::show(startShowGameObject, first == startShowValue);
    ::show(clickShowGameObject, first != startShowValue);
}
void DropdownItemExtern_ToggleColor::switchedOn() {
    const Handle<Switch> own = node->get<Switch>();
    own->changed.set([self = Handle<DropdownItemExtern_ToggleColor>(this)](bool isOn) { if (self) self->onToggleValueChanged(isOn); });
}

// ---- whether something can be used ----

void UISelectable::lateFrame() {
    if (!shown.changesTo(value)) return;
    for (const Handle<engine::Control>& each : objects) if (each) each->usable = value;
}
void UISelectableVisible::lateFrame() {
    const Handle<UISelectable> target = node->get<UISelectable>();
    if (!target || !shown.changesTo(target->value)) return;
    for (const Handle<Node>& each : objects) show(each, target->value);
}

// ---- the bar of a list ----

void UIScrollBar::started() {
    maxHeight = node->box()->size().y;
    if (scrollBar) {
        const vec2 size = scrollBar->size();
        scrollBar->anchorLow = scrollBar->anchorHigh = vec2{0.5f, 0.5f};
        scrollBar->extra = size;
    }
}
void UIScrollBar::lateFrame() { if (handleScrollRect) updateScrollBarState(handleScrollRect->node->get<engine::ScrollView>()->at()); }

void UIScrollBar::updateScrollBarState(vec2 position) const {
    if (!scrollBar || !handleScrollRect) return;
    constexpr float softness = 10;
    const Handle<engine::ScrollView> view = handleScrollRect->node->get<engine::ScrollView>();
    const float window = (view->window ? view->window : view->node->get<engine::Box>())->size().y, content = view->content ? view->content->size().y : 0;
    const float beyond = std::abs(position.y - clamp01(position.y));
    const float share = content > 0 ? std::min(window / (beyond * softness * window + content), 1.0f) : 1;
    scrollBar->extra = {scrollBar->size().x, share * maxHeight};
    scrollBar->offset = {0, (clamp01(position.y) - 0.5f) * (1 - share) * maxHeight};
    scrollBar->node->setActive(window < content);
    if (const auto image = node->get<engine::SpritePicture>()) image->setOn(window < content);
}

void registerToggles() {
    engine::registerType<ToggleShowGameObject>("ToggleShowGameObject");
    engine::registerType<MovePosWithToggle>("MovePosWithToggle");
    engine::registerType<UIChildrenToggle>("UIChildrenToggle");
    engine::registerType<UIMultiToggle>("UIMultiToggle");
    engine::registerType<UIMutexGroup>("UIMutexGroup");
    engine::registerType<UIMutexChild>("UIMutexChild");
    engine::registerType<UIMutexParent>("UIMutexParent");
    engine::registerType<DropdownExtern_ToggleColor>("DropdownExtern_ToggleColor");
    engine::registerType<DropdownExtern_ToggleGameObject>("DropdownExtern_ToggleGameObject");
    engine::registerType<DropdownItemExtern_ToggleColor>("DropdownItemExtern_ToggleColor");
    engine::registerType<UISelectable>("UISelectable");
    engine::registerType<UISelectableVisible>("UISelectableVisible");
    engine::registerType<UIScrollBar>("UIScrollBar");
}
