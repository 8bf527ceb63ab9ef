#include "ui/framework/script_manager.h"

#include "core/timers.h"
#include "engine/device.h"
#include "engine/input.h"
#include "scripting/lua_watcher.h"
#include "scripting/script_callbacks.h"
#include "serialization/action.h"
#include "ui/effects/language.h"
#include "ui/framework/windows.h"
#include "ui/widgets/gates.h"

using engine::Component;
using engine::Handle;
using Node = Handle<engine::Node>;
using std::string;

// ---- windows ----

static UIManager& manager() { return UIManager::Singleton(); }
/// Servers and tests have none: what a script then asks for is an error, which names the function.
static Windows& windows() {
    if (auto* const shown = dynamic_cast<Windows*>(&manager())) return *shown;
    throw std::runtime_error("there are no windows here");
}
template <auto function>
static void tell() {
    (manager().*function)();
}

static void openLuaWindow(const string& path) { manager().openLuaWindow(path); }
static void closeWindow(const string& path) { manager().close(path); }
static bool isOpen(const string& path) { return manager().isOpen(path); }
static bool NeedLoading() { return manager().NeedLoading(); }
static void enableInput(bool enable, bool stack) { manager().enableInput(enable, stack); }
static void sortLayer() { windows().sortLayer(); }
static void onEventEffectDataChanged() { windows().onEventEffectDataChanged(); }
static int getOpenedWindowCount() { return windows().getOpenedWindowCount(); }
static void showOrHideWindow(bool show, const string& path) { windows().showOrHideWindow(show, path); }
static void setAllEnable(bool enable) { windows().setAllEnable(enable); }
static Handle<UIContext> contextOf(const UIWindow* window) { return window ? window->context() : Handle<UIContext>(); }
static Handle<UIContext> getFrontWindow() { return contextOf(windows().getFrontWindow()); }
static Handle<UIContext> getOpendWindow(const string& path) { return contextOf(manager().getOpendWindow(path)); }
static Handle<UIContext> FindWindowForGuide(const string& name) {
    return contextOf(windows().FindWindowForGuide(name));
}
/// The window that `FindWindowForGuide` has given, or its name.
static void GuideWindowIsInTheFront(ScriptCall& call) {
    if (!call.nextIsSceneObject()) {
        const auto name = call.take<std::optional<string>>();
        return call.give(name && windows().GuideWindowIsInTheFront(windows().FindWindowForGuide(*name)));
    }
    const auto root = call.take<Node>();
    call.give(windows().GuideWindowIsInTheFront(windows().windowOf(root)));
}
static void AddWindowVisibleTask(const string& path, const Action& task) { windows().AddWindowVisibleTask(path, task); }
static void RemoveWindowVisibleTask(const string& path) { windows().RemoveWindowVisibleTask(path); }
static void ClearWindowVisibleTask() { windows().ClearWindowVisibleTask(); }
static void localize(Node window) {
    if (window) dealWithMultiLanguageText(window);
}

// ---- places and the lobby's stage ----

static vec3 ScreenToUIPoint(vec3 screen) { return windows().ScreenToUIPoint(screen); }
static vec3 UIToScreenPoint(vec3 canvas) { return windows().UIToScreenPoint(canvas); }
static vec3 WorldToUIPointByCamera(vec3 world) { return windows().WorldToUIPointByCamera(world); }
static vec3 WorldToScreenPoint(vec3 world, Handle<engine::Camera> by) {
    return windows().WorldToScreenPoint(world, by);
}
static vec3 ScreenToWorldPoint(vec2 screen, float depth, Handle<engine::Camera> by) {
    return windows().ScreenToWorldPoint(screen, depth, by);
}
/// None while windows are drawn straight onto the screen.
static const engine::Camera* cameraOfWindows() {
    const Handle<engine::Camera> camera = windows().getUICamera();
    return camera && camera->active() ? camera.get() : nullptr;
}
static vec3 ScreenPointToLocalPointInRectangle(vec2 screen, Handle<engine::Box> box) {
    const std::optional<vec2> place = box ? engine::toLocal(*box, screen, cameraOfWindows()) : std::nullopt;
    return place ? vec3{place->x, place->y, 0} : vec3();
}
static vec3 ScreenToWorldPointByCamera(vec2 screen, Handle<engine::Box> box) {
    return box ? engine::toWorld(*box, screen, cameraOfWindows()).value_or(vec3()) : vec3();
}
static vec3 ScreenToWorldPointBy3DCamera(vec3 screen) { return windows().ScreenToWorldPointBy3DCamera(screen); }
static vec3 ScreenToViewportPoint(vec3 screen) { return windows().ScreenToViewportPoint(screen); }
static vec3 UIToCanvasPoint(Handle<engine::Box> box) { return box ? windows().UIToCanvasPoint(*box) : vec3(); }
static Handle<engine::Camera> getUICamera() { return windows().getUICamera(); }
static Handle<engine::Camera> get3DCamera() { return windows().stage().camera; }
static void Enable3DModelCamera(bool enable) { windows().Enable3DModelCamera(enable); }
static void setModelObjRootVisible(bool visible) { windows().stage().setModelObjRootVisible(visible); }
static Node AddModelParticles(const string& effect) { return windows().stage().AddModelParticles(effect); }
static void SetObjLayerUI(Node node) {
    if (node) node->setLayer("UI", engine::Reach::tree);
}
static void SetObjLayerDefault(Node node) {
    if (node) node->setLayer("Default", engine::Reach::tree);
}

// ---- values ----

static int QmotorUILayer() { return engine::layerNamed("UI"); }
static int QmotorUIPlayerLayer() { return engine::layerNamed("UIPlayer"); }
static int64_t QmotorUIMask() { return engine::sightOf("UI"); }
template <auto constant>
static auto valueOf() {
    return *constant;
}

template <int engine::Screen::*side>
static int originScreen() {
    return engine::screen().*side;
}
/// The program itself asks the screen.
static void keepScreen(int) {}

static ScriptListener<> screenListener;
static ScriptFunction getScreenListener() { return screenListener.function; }
static void setScreenListener(const ScriptFunction& function) {
    screenListener.listen(windows().onScreenResolutionChanged, function);
}

/// A script that is to be read anew: its path, module and folder. It is handed over in this frame.
static std::array<string, 3> getWatcher() { return {}; }
static void setWatcher(const std::array<string, 3>& change) {
    if (std::ranges::none_of(change, &string::empty)) LuaWatcher::put({change[0], change[1], change[2]});
}

template <auto part>
static Node ofStage() {
    return windows().stage().*part;
}
template <auto part>
static void setOfStage(Node node) {
    windows().stage().*part = node;
}
/// Scripts change the picture of the background, not its place.
static Handle<engine::ShownSprite> modelBG() { return windows().stage().background(); }
static void setModelBG(Handle<engine::ShownSprite> picture) {
    windows().stage().modelBG = picture ? picture->node : Node();
}

// ---- what a template names ----

static Handle<Component> getComponent(Handle<UIContext> context, const string& type, int index) {
    const Node node = context->getGameObject(index);
    return node ? node->get(type) : Handle<Component>();
}
static Handle<Component> getComponent2(Handle<UIContext> context, const string& type, const string& key) {
    const Node node = context->getGameObject2(key);
    return node ? node->get(type) : Handle<Component>();
}
static Node getGameObject(Handle<UIContext> context, int index) { return context->getGameObject(index); }
static Node getGameObject2(Handle<UIContext> context, const string& key) { return context->getGameObject2(key); }
template <class T>
static Handle<T> part(Handle<UIContext> context, int index) {
    return context->getComponent<T>(index);
}

// ---- timers ----

static XTimeManager& times() { return XTimeManager::Singleton(); }
static uint64_t delayCall(double seconds, const Action& act) { return times().delayCall(seconds, act); }
static uint64_t delayCallUnscale(double seconds, const Action& act) { return times().delayCallUnscale(seconds, act); }
static uint64_t intervalCall(double seconds, const Action& act) { return times().intervalCall(seconds, act); }
static uint64_t intervalCallUnscale(double seconds, const Action& act) {
    return times().intervalCallUnscale(seconds, act);
}
static uint64_t tickUpdate(const Action& act) { return times().tickUpdate(act); }
static void cancelCall(uint64_t timer) { times().cancelCall(timer); }
template <auto member>
static auto ofTimes() {
    return (times().*member)();
}
template <auto member, class Value>
static void setOfTimes(Value value) {
    (times().*member)(value);
}
static uint64_t getNewUid(uint32_t kind) { return times().getNewUid(kind); }
static void setServerOffsetTime(int64_t seconds, int zone) { times().setServerOffsetTime(seconds, zone); }

void offerManagerToScripts() {
#define OFFER(_, name) method<&name>(#name),
#define VALUE(_, name) property<&name>(#name),
#define CONSTANT(_, name) property<&valueOf<&Windows::name>>(#name),
#define OF_STAGE(_, name) property<&ofStage<&ModelStage::name>, &setOfStage<&ModelStage::name>>(#name),
    offerFunctions(
        "UIManager",
        {EACH(OFFER, , openLuaWindow, isOpen, NeedLoading, enableInput, getOpenedWindowCount, showOrHideWindow,
              setAllEnable, getFrontWindow, getOpendWindow, FindWindowForGuide, AddWindowVisibleTask,
              RemoveWindowVisibleTask, ClearWindowVisibleTask, ScreenToUIPoint, UIToScreenPoint, WorldToUIPointByCamera,
              WorldToScreenPoint, ScreenToWorldPoint, ScreenPointToLocalPointInRectangle, ScreenToWorldPointByCamera,
              ScreenToWorldPointBy3DCamera, ScreenToViewportPoint, UIToCanvasPoint, getUICamera, get3DCamera,
              Enable3DModelCamera, setModelObjRootVisible, AddModelParticles, SetObjLayerUI, SetObjLayerDefault)
             method<&closeWindow>("close"),
         method<&localize>("dealWithMultiLanguageText"), method<&tell<&UIManager::CloseAll>>("CloseAll"),
         method<&tell<&UIManager::CloseAllButMain>>("CloseAllButMain"),
         method<&tell<&UIManager::CloseAllButBattleBG>>("CloseAllButBattleBG"),
         method<&tell<&UIManager::hideCanvas>>("hideCanvas"), method<&tell<&UIManager::lateUpdate>>("lateUpdate"),
         method<&sortLayer>("sortLayer"), method<&engine::input::multiTouch>("enableMultiTouch"),
         ScriptMethod{"GuideWindowIsInTheFront", GuideWindowIsInTheFront}, withoutEffect("autoGC"),
         withoutEffect("preload"), withoutEffect("AttackUIClickSound"), method<&onEventEffectDataChanged>("onEventEffectDataChanged"),
         withoutEffect("Enable3DModelCameraBloomEffect")},
        {EACH(VALUE, , QmotorUILayer, QmotorUIPlayerLayer, QmotorUIMask)
             EACH(CONSTANT, , UIResolutionWidth, UIResolutionHeight, PlaneDistance, PlaneOffsetDistance, PlaneMaxCount,
                  cameraFieldOfView) property<&originScreen<&engine::Screen::width>, &keepScreen>("originScreenWidth"),
         property<&originScreen<&engine::Screen::height>, &keepScreen>("originScreenHeight"),
         property<&getScreenListener, &setScreenListener>("onScreenResolutionChanged"),
         property<&getWatcher, &setWatcher>("watcher"), EACH(OF_STAGE, , modelLightRoot, modelObjRoot)
             property<&modelBG, &setModelBG>("modelBG")});
    using Times = XTimeManager;
    offerFunctions(
        "XTimeManager",
        {EACH(OFFER, , delayCall, delayCallUnscale, intervalCall, intervalCallUnscale, tickUpdate, cancelCall,
              getNewUid, setServerOffsetTime) method<&Times::getUidType>("getUidType"),
         method<&ofTimes<&Times::getServerTime>>("getServerTime"),
         method<&setOfTimes<&Times::setServerTime, int64_t>>("setServerTime"),
         method<&ofTimes<&Times::getServerOffsetTime>>("getServerOffsetTime")},
        {property<&ofTimes<&Times::WorldTimeScale>, &setOfTimes<&Times::setWorldTimeScale, double>>("WorldTimeScale"),
         property<&ofTimes<&Times::Pause>, &setOfTimes<&Times::setPause, bool>>("Pause")});
    offerComponent<UIContext>(
        {EACH(OFFER, , getComponent, getComponent2, getGameObject, getGameObject2)
             method<&UIContext::getUIPrefab>("getUIPrefab"),
         method<&UIContext::showByScale>("showByScale"), method<&UIContext::hideByScale>("hideByScale"),
         method<&part<engine::Label>>("getText"), method<&part<engine::SpritePicture>>("getImage"),
         method<&part<engine::PushButton>>("getButton"), method<&part<UIContext>>("getUIContext"),
         method<&part<engine::Switch>>("getToggle"), method<&part<engine::TexturePicture>>("getRawImage"),
         method<&part<LocalizedText>>("getUILocalizedText")});
    offerComponent<UIParam>({method<&UIParam::GetContent>("GetContent")});
    offerRecord<UIParam::Data>({}, "UIParam.Data");
    offerComponent<UILoadingAction>({}, {callback<&UILoadingAction::HookProgress>("HookProgress")});
#undef OF_STAGE
#undef CONSTANT
#undef VALUE
#undef OFFER
}
