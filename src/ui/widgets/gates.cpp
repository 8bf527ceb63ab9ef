#include "ui/widgets/gates.h"

#include "engine/device.h"
#include "resources/manager.h"
#include "resources/pictures.h"
#include "scripting/script_class.h"
#include "ui/framework/windows.h"
#include "ui/widgets/movers.h"
#include "ui/windows/guidance.h"
#include "ui/windows/notices.h"

using engine::Box;
using engine::Handle;
using engine::Node;

// ---- functions to unlock ----

bool FunctionGate::update(Node& control, int functionId, const std::string& coverPath) {
    const bool isLocked = !GuidanceModule::Instance().IsFunctionOpened(functionId);
    if (!isLocked) open();
    if (!isLocked || cover) return isLocked;
    cover = ResManger::loadViewObj(coverPath);
    if (!cover) return isLocked;
    cover->setParent(&control, engine::Keep::local);
    cover->setLocalScale(vecOne);
    cover->setLocalRotation({});
    if (const Handle<Box> box = cover->get<Box>()) box->fill();
    return isLocked;
}

static bool refuse(const std::string& tip) {
    NoticeModule::Instance().ShowFloatTips(tip);
    return false;
}

bool FunctionGate::isUnlocked(int functionId) {
    const GuidanceModule& guidance = GuidanceModule::Instance();
    if (guidance.IsFunctionOpened(functionId)) return true;
    const auto row = guidance.getFunctionOpenConfig(functionId);
    return refuse(row ? row->describe : GetLocalizedText("CODETEXT_FUNCTION_NOT_OPEN"));
}

bool FunctionGate::passes(int functionId) {
    const GuidanceModule& guidance = GuidanceModule::Instance();
    return isUnlocked(functionId) &&
           (!guidance.IsFunctionBanned(functionId) || refuse(guidance.GetBannedFunctionTips(functionId)));
}

// ---- explanations ----

void InfoButton::explain() const {
    runGuarded("explanation", [this] { callService("Notice/Notice_tips", "Show", infoID); });
}

// ---- as large as its children ----

void RectTransformResizer::started() {
    if (!horizontal && !vertical) return setOn(false);
    Box& box = *node->get<Box>();
    const vec2 size = box.size();
    box.anchorLow = anchorMin;
    box.anchorHigh = anchorMax;
    box.pivot = pivot;
    box.setSize(size);
    if (const auto list = node->get("UIListContainer")) list->setOn(false);
    if (const auto view = node->get("ScrollView")) view->setOn(false);
}

void RectTransformResizer::findChildren() {
    children.clear();
    for (int i = 0; i < node->childCount(); ++i)
        if (const Handle<Box> child = node->child(i)->get<Box>(); child && std::ranges::find(ignoreChildren, child) == ignoreChildren.end()) children.push_back(child);
    if (sortChildren) std::ranges::stable_sort(children, {}, [](const Handle<Box>& child) { return child->node->name; });
}

void RectTransformResizer::everyFrame() {
    if (std::exchange(lastChildCount, node->childCount()) != node->childCount()) findChildren();
    vec2 at = startOffset, all{std::abs(startOffset.x), std::abs(startOffset.y)};
    for (const Handle<Box>& child : children) {
        if (!child || !child->node->activeInTree()) continue;
        child->pivot = pivot;
        const vec3 now = child->node->localPosition();
        child->node->setLocalPosition({horizontal ? at.x : now.x, vertical ? at.y : now.y, 0});
        const vec2 step = child->size() + space;
        if (horizontal) at.x += step.x, all.x += step.x;
        if (vertical) at.y -= step.y, all.y += step.y;
    }
    const vec2 size = node->get<Box>()->size();
    node->get<Box>()->setSize({all.x > 0 && horizontal ? all.x : size.x, all.y > 0 && vertical ? all.y : size.y});
}

// ---- a mark over a head ----

Handle<HeadBarFollower> HeadBarFollower::Attach(Handle<Node> target, Handle<Node> follower, XNumber scale) {
    Handle<HeadBarFollower> bar = follower->get<HeadBarFollower>();
    if (!bar) bar = follower->add<HeadBarFollower>();
    bar->target = target;
    bar->scale = scale;
    const Handle<UIContext> context = follower->get<UIContext>();
    constexpr int arrow = 2;
    if (context && context->pComponents.size() > arrow) bar->img = context->getGameObject(arrow);
    return bar;
}

void HeadBarFollower::lateFrame() {
    const Handle<engine::Camera> camera = engine::mainCamera();
    const auto* const windows = dynamic_cast<const Windows*>(&UIManager::Singleton());
    if (!target || !camera || !windows) return;
    const vec3 head = camera->toScreen(target->position() + vecUp * (2.2f * float(scale)));
    const auto inside = [](float at, float free, int size) { return std::max(free, std::min(at, static_cast<float>(size) - free)); };
    const vec2 seen{inside(head.x, offset.x, engine::screen().width), inside(head.y, offset.y, engine::screen().height)};
    if (img) img->setLocalEuler({0, 0, head.x > seen.x ? 90.0f : head.x < seen.x ? -90.0f : 0.0f});
    node->box()->offset = windows->ScreenToUIPoint({seen.x, seen.y, 0}).xy();
}

void registerGates() {
    engine::registerType<HeadBarFollower>("HeadBarFollower");
    engine::registerType<FunctionButton>("FunctionButton");
    engine::registerType<FunctionToggle>("FunctionToggle");
    engine::registerType<InfoButton>("InfoButton");
    engine::registerType<LocalizedText>("LocalizedText");
    engine::registerType<RectTransformResizer>("RectTransformResizer");
}
