#include "ui/framework/view.h"

#include "core/tasks.h"
#include "resources/manager.h"
#include "ui/effects/groups.h"
#include "ui/framework/ui_manager.h"

using engine::Handle;
using engine::Inactive;
using engine::Node;

std::function<void(Handle<Node>)> dealWithMultiLanguageText = [](Handle<Node>) {};

// ---- the template's side ----

Handle<Node> UIContext::getGameObject(int id) const {
    if (id < 0) return node;
    return size_t(id) < pComponents.size() ? pComponents[size_t(id)].pComponent : Handle<Node>();
}
Handle<Node> UIContext::getGameObject2(std::string_view key) const {
    if (key.empty()) return node;
    for (const Data& each : pComponents)
        if (each.pDescription == key && each.pComponent) return each.pComponent;
    return {};
}

Handle<UIContext> UIContext::getUIPrefab(int index) const { return partOf<UIContext>(getComponent<UIPrefab>(index)->checkChild()); }

void UIContext::moveTo(float z) {
    const vec3 place = node->localPosition();
    node->setLocalPosition({place.x, place.y, z});
}

Handle<Node> UIPrefab::checkChild() {
    if (child || prefabPath.empty()) return child;
    child = node->child(std::string_view(prefabPath).substr(prefabPath.rfind('/') + 1));
    if (child) return child;
    child = ResManger::loadViewObj(prefabPath);
    if (!child) return {};
    dealWithMultiLanguageText(child);
    child->setParent(node, engine::Keep::local);
    if (const Handle<engine::Box> box = child->get<engine::Box>()) box->fill();
    if (!child->get<UIAlpha>()) child->add<UIAlpha>();             // so that it can fade as a whole
    return child;
}

// ---- views ----

UIView::~UIView() { if (onStartRoutine) XCoroutineManager::Singleton().stopCoroutine(onStartRoutine); }

void UIView::onCreated(Handle<UIContext> context, UIWindow* owner) {
    closed = false;
    mContext = context;
    mOwner = owner;
    _mBehaviours = context->node->all<UIViewBehaviour>(Inactive::see);
    for (const Handle<UIViewBehaviour>& each : _mBehaviours) each->viewBegins();
    onCacheComponents();
    onAddListeners();
    onOpened();
    if (!mContext) return;                             // it has ended itself already
    onStartRoutine = XCoroutineManager::Singleton().begin([this] {
        onStartRoutine = {};
        onStart();
    });
}

void UIView::LateUpdate() {
    mEnded.clear();
    onLateUpdate();
    for (size_t i = 0; i < mChilds.size(); ++i) mChilds[i]->LateUpdate();      // they may open others
}

void UIView::onRecycle() {
    closed = true;
    if (onStartRoutine) XCoroutineManager::Singleton().stopCoroutine(std::exchange(onStartRoutine, {}));
    onClose();
    onRemoveListeners();
    listening.clear();
    onClearComponents();
    unbindProperties();
    for (const Handle<UIViewBehaviour>& each : std::exchange(_mBehaviours, {})) if (each) each->viewEnds();
    if (mOwner == this && mContext) ResManger::Destroy(mContext->node);        // at the frame's end: children still see it
    mOwner = nullptr;
    mContext = {};
    hideAllView();
    for (const Handle<Node>& object : std::exchange(viewObjects, {})) ResManger::Destroy(object);
    modelObjects.clear();
}

void UIView::hideView(UIView& child) {
    const auto found = std::ranges::find(mChilds, &child, &std::unique_ptr<UIView>::get);
    if (found == mChilds.end()) return;
    mEnded.push_back(std::move(*found));
    mChilds.erase(found);
    child.onRecycle();
}
void UIView::hideAllView() {
    for (std::unique_ptr<UIView>& child : std::exchange(mChilds, {})) {
        UIView& gone = *child;
        mEnded.push_back(std::move(child));
        gone.onRecycle();
    }
}

std::string UIView::getLanguage(int id) const { return mOwner ? mOwner->getLanguage(id) : ""; }
std::string UIView::getParam(int id) const { return mOwner ? mOwner->getParam(id) : ""; }
void UIView::closeSelf() { if (mOwner) mOwner->closeSelf(); }

void UIView::addViewObjects(Handle<Node> object) {
    if (!object || std::ranges::find(viewObjects, object) != viewObjects.end()) return;
    object->setActive(viewObjects.empty() || !viewObjects.front() || viewObjects.front()->active());
    viewObjects.push_back(object);
}

void UIView::setModelVisible(bool visible) {
    if (!mContext || mContext->node->get<UIViewNotHideModel>()) return;
    for (const auto* const objects : {&viewObjects, &modelObjects})
        for (const Handle<Node>& object : *objects) if (object) object->setActive(visible);
}
void UIView::setAllViewModelVisible(bool visible) {
    setModelVisible(visible);
    for (const std::unique_ptr<UIView>& child : mChilds) child->setAllViewModelVisible(visible);
}

// ---- windows ----

void UIWindow::onCreated(const std::string& winName, Handle<Node> instance) {
    WinName = winName;
    mTransform = instance;
    pLayer = instance->get<UILayer>()->pLayer;
    Handle<UIContext> own = instance->get<UIContext>();
    UIView::onCreated(own ? own : instance->add<UIContext>(), this);
}

void UIWindow::onRecycle() {
    closed = true;
    if (!mTransform) return onResRecycle();            // a script has destroyed it
    // While it is switched off its way out would never end.
    if (!mTransform->get<UICloseNotHide>() || !mTransform->activeInTree()) mTransform->setParent({}, engine::Keep::local);
    const Handle<UIAnimator> animator = mTransform->get<UIAnimator>();
    if (!animator) return onResRecycle();
    mTransform->add<UIWindowIsClosed>();
    if (!mTransform->parent()) engine::keepOverScenes(mTransform);     // or a new scene would end it on its way out
    animator->onClose([this] { onResRecycle(); });
}

void UIWindow::onResRecycle() {
    if (mTransform) mTransform->setActive(false);      // a thumb on a button lets go while the window still hears it
    UIView::onRecycle();
    mTransform = {};
}

bool UIWindow::checkLoadingAction() const {
    const auto action = mTransform ? mTransform->get<UILoadingAction>() : Handle<UILoadingAction>();
    if (action) action->Listen(WinName);
    return bool(action);
}

std::string UIWindow::getLanguage(int id) const {
    const auto table = mTransform ? mTransform->get<UILanguage>() : Handle<UILanguage>();
    return table && size_t(id) < table->pLanguages.size() ? table->pLanguages[size_t(id)].pDescription : "";
}
std::string UIWindow::getParam(int id) const {
    const auto table = mTransform ? mTransform->get<UIParam>() : Handle<UIParam>();
    return table ? table->GetContent(id) : "";
}
void UIWindow::closeSelf() { UIManager::Singleton().close(std::string(WinName)); }

void registerUIViews() {
    registerUIMarkers();
    engine::registerType<UIContext>("UIContext");
    engine::registerType<UIPrefab>("UIPrefab");
}
