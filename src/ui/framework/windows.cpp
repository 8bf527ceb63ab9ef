#include "ui/framework/windows.h"

#include <algorithm>

#include "config/settings/constants.h"
#include "config/settings/switches.h"
#include "core/timers.h"
#include "core/utf8.h"
#include "engine/animation.h"
#include "engine/device.h"
#include "engine/ui_pointer.h"
#include "modules/module.h"
#include "resources/manager.h"
#include "scripting/lua_helper.h"
#include "scripting/lua_watcher.h"
#include "scripting/script.h"
#include "ui/framework/covered.h"
#include "ui/framework/script_windows.h"

using engine::Handle;
using engine::Inactive;
using engine::Node;

static std::map<std::string, WindowMaker, std::less<>>& windowKinds() {
    static std::map<std::string, WindowMaker, std::less<>> kinds;
    return kinds;
}
void registerWindow(const std::string& path, WindowMaker make) { windowKinds()[path] = std::move(make); }
std::vector<std::string> registeredWindows() {
    std::vector<std::string> paths;
    for (const auto& [path, make] : windowKinds()) paths.push_back(path);
    return paths;
}

// ---- the sheets ----

Windows::Windows() {
    root = ResManger::newGameObject("[UIRoot]", "windows");
    engine::keepOverScenes(root);
    mCamera = engine::newNode("[UICamera]", root)->add<engine::Camera>();
    engine::Lens& lens = mCamera->lens;
    lens.clear = engine::Clear::colour, lens.colour = {0, 0, 0, 1};
    lens.fov = cameraFieldOfView, lens.order = 5;
    lens.near = PlaneDistance - PlaneOffsetDistance;
    lens.far = PlaneDistance + PlaneOffsetDistance * PlaneMaxCount * (PlaneMaxCount - 1) * 0.5f;
    lens.sees = 1u << std::max(0, engine::layerNamed("UI"));
    mCamera->setOn(false);
    mPostNode = engine::newNode("[Canvas-1]", root);
    for (int i = 0; i < PlaneMaxCount; ++i) {
        const Handle<Node> sheet = engine::newNode("[Canvas_" + std::to_string(i) + "]", root);
        sheet->setLayer("UI", engine::Reach::node);
        sheet->add<engine::Box>();
        mCanvas[size_t(i)] = sheet->add<engine::Sheet>();
        mCanvas[size_t(i)]->order = i;
        mCanvas[size_t(i)]->camera = mCamera;
        mCanvas[size_t(i)]->reference = vec2{UIResolutionWidth, UIResolutionHeight};
    }
    models.build(root);
    autoAspect();
}

Windows::~Windows() {
    if (mAutoEnable) XTimeManager::Singleton().cancelCall(mAutoEnable);
    for (const auto& window : leaving)                 // they lie outside the root, and their way out calls them at its end
        if (window->mTransform) engine::destroyNow(window->mTransform);
    mOpendWindows.clear();
    leaving.clear();
    if (root) ResManger::Destroy(root);
}

/// Wide screens keep the height of a window, others its width.
void Windows::autoAspect() {
    const vec2 size{float(engine::screen().width), float(engine::screen().height)};
    if (size == mOldScreen || size.y == 0) return;
    mOldScreen = size;
    const bool isWide = size.x / size.y > float(UIResolutionWidth) / UIResolutionHeight;
    mAspectFactor = isWide ? UIResolutionHeight / size.y : UIResolutionWidth / size.x;
    for (const Handle<engine::Sheet>& sheet : mCanvas) sheet->match = isWide ? 1.f : 0.f;
    models.fit(size.x / size.y);
    onScreenResolutionChanged();
}

/// A script may have destroyed the root of its window. Such a window is passed over until somebody closes it.
template <class T> static Handle<T> partOf(const UIWindow& window) {
    return window.mTransform ? window.mTransform->get<T>() : Handle<T>();
}

void Windows::sortLayer() {
    for (size_t i = 0; i < mOpendWindows.size(); ++i)
        if (const Handle<Node> root = mOpendWindows[i]->mTransform) {
            root->setParent(mCanvas[i]->node, engine::Keep::local);
            root->setIndex(0);                         // what still leaves lies before it
        }
}

int Windows::sheetOf(const UIWindow& window) const {
    const Handle<Node> parent = window.mTransform ? window.mTransform->parent() : Handle<Node>();
    const auto found = std::ranges::find(mCanvas, parent, [](const Handle<engine::Sheet>& sheet) { return sheet->node; });
    return static_cast<int>(found - mCanvas.begin());
}

/// Scripts call "UI/Main/MainWindow" "Main/MainWindow".
static bool isNamed(std::string_view window, std::string_view path) {
    constexpr std::string_view folder = "UI/";
    return window == path || (window.starts_with(folder) && window.substr(folder.size()) == path);
}

// ---- opening ----

/// The season's decoration: effects among the window's figures, and what the script itself puts into the window.
static void decorate(UIWindow& window, const ModelStage& stage) {
    if (!LuaHelper::loaded || !window.mTransform) return;
    runGuarded("decoration", [&] {
        const std::string name = window.WinName.substr(window.WinName.starts_with("UI/") ? 3 : 0);
        const std::string effects = callService<std::string>("EventService", "CSGetEventEffect3D", name).value_or("");
        for (size_t start = 0, end; start < effects.size(); start = end + 1) {
            end = std::min(effects.find(',', start), effects.size());
            if (end > start) window.addViewObjects(stage.AddModelParticles(effects.substr(start, end - start)));
        }
        callService("EventService", "CSGetEventEffect2D", name, window.mTransform);
    });
}
void Windows::onEventEffectDataChanged() {
    for (size_t i = 0; i < mOpendWindows.size(); ++i) decorate(*mOpendWindows[i], models);
}

UIManager::Opened Windows::open(std::string_view path, std::any param) {
    if (getOpendWindow(path)) return Opened::already;
    const auto kind = windowKinds().find(path);
    std::unique_ptr<UIWindow> made = kind == windowKinds().end() ? CSWindow::make(std::string(path)) : kind->second();
    if (!made) {
        XLogger::LogWarningFormat("nobody knows the window {0}", path);
        return Opened::no;
    }
    if (getOpenedWindowCount() >= PlaneMaxCount) {
        XLogger::LogErrorFormat("打开的窗口数量超过支持的最多层数 当前窗口名: {0}", path);
        return Opened::no;
    }
    const std::string name(path);
    const Handle<Node> instance = ResManger::loadViewObj(name);
    if (!instance) return Opened::no;
    dealWithMultiLanguageText(instance);
    if (!instance->get<UILayer>()) {
        XLogger::LogError(name + "窗口的层级未设置");
        instance->add<UILayer>();
    }

    UIWindow& window = *made;
    const ELayer layer = instance->get<UILayer>()->pLayer;
    const auto place = std::ranges::find_if(mOpendWindows, [&](const auto& other) { return other->pLayer > layer; });
    window.WinName = name;
    window.pLayer = layer;
    window.mTransform = instance;
    mOpendWindows.insert(place, std::move(made));
    sortLayer();                                       // its hooks already see it in its place
    window.setParam(param);
    window.onCreated(name, instance);
    if (window.closed) return Opened::now;             // one of its hooks has closed it
    if (const Handle<UIGroup> group = instance->get<UIGroup>()) {
        std::vector<std::string> others;
        for (const auto& other : mOpendWindows) {
            const Handle<UIGroup> its = partOf<UIGroup>(*other);
            if (other->isInGroup && its && std::ranges::count(group->pMutexGroups, its->pGroup)) others.push_back(other->WinName);
        }
        for (const std::string& other : others) close(other);
        if (window.closed) return Opened::now;
        window.isInGroup = true;
    }

    autoAspect();
    sortLayer();
    setOverlay();
    hideCanvas();
    decorate(window, models);
    if (window.closed) return Opened::now;             // the season's script has
    lockWhileOpening(window);
    excuteWindowVisibleTasks();
    return Opened::now;
}

/// While a window comes in, fingers would press what is not there yet.
void Windows::lockWhileOpening(const UIWindow& window) {
    constexpr double shortest = 0.25;
    if (window.mTransform->get<UIIgnoreEventDelayCall>()) return;
    if (LuaHelper::loaded && callService<bool>("GuidanceService", "CheckHallGuideStatus").value_or(false)) return;
    double seconds = 0;
    if (const Handle<engine::ClipPlayer> player = window.mTransform->get<engine::ClipPlayer>())
        for (const std::string& name : player->clips())
            if (lowerCase(name).find("enter") != name.npos) {
                seconds = player->clip(name)->length;
                break;
            }
    enableInput(false, true);
    XTimeManager::Singleton().delayCallUnscale(std::max(seconds, shortest), [] { UIManager::Singleton().enableInput(true, true); });
}

void Windows::enableInput(bool enable, bool stack) {
    constexpr double longest = 5;                      // somebody has forgotten to give it back
    if (!stack) enableCount = 0;
    else if (!enable) enableCount = std::max(enableCount, 0) + 1;
    else if (--enableCount > 0) return;
    if (engine::ui::enabled == enable) return;
    engine::ui::enabled = enable;
    root->send(enable ? "OnEnableInput" : "OnDisableInput", {}, engine::Reach::tree);
    if (mAutoEnable) XTimeManager::Singleton().cancelCall(std::exchange(mAutoEnable, 0));
    if (!enable) mAutoEnable = XTimeManager::Singleton().delayCallUnscale(longest, [this] {
        mAutoEnable = 0;
        engine::ui::enabled = true;
    });
}

// ---- closing ----

void Windows::close(std::string_view path) {
    const auto found = std::ranges::find_if(mOpendWindows, [&](const auto& window) { return isNamed(window->WinName, path); });
    if (found == mOpendWindows.end() || (*found)->closed) return;
    UIWindow& window = **found;
    window.closed = true;
    if (const Handle<UIGroup> group = partOf<UIGroup>(window)) closeRelated(group->pDependGroups);
    // Closing others may have moved it.
    const auto place = std::ranges::find(mOpendWindows, &window, &std::unique_ptr<UIWindow>::get);
    leaving.push_back(std::move(*place));
    mOpendWindows.erase(place);
    window.setAllViewModelVisible(false);
    window.onRecycle();
    setOverlay();
    hideCanvas();
    excuteWindowVisibleTasks();
}

void Windows::closeRelated(const std::vector<int>& groups) {
    for (const int id : groups) {
        std::vector<std::string> members;
        for (const auto& other : mOpendWindows)
            if (const Handle<UIGroup> its = partOf<UIGroup>(*other); other->isInGroup && its && its->pGroup == id) members.push_back(other->WinName);
        for (const std::string& member : members) close(member);
    }
}

/// The front ones first.
void Windows::closeAllBut(const std::function<bool(UIWindow&)>& stays, bool holdsTasks, Handle<Node> exit) {
    std::vector<std::string> names;
    for (const auto& window : mOpendWindows)
        if (!stays(*window)) names.push_back(window->WinName);
    dontExcuteWindowVisibleTask = holdsTasks;
    try {
        for (size_t i = names.size(); i-- > 0;) {
            UIWindow* const window = exit ? getOpendWindow(names[i]) : nullptr;
            if (window && window->mTransform) window->mTransform->setParent(exit, engine::Keep::local);
            close(names[i]);
        }
    } catch (const std::exception& failure) {
        XLogger::LogErrorFormat("close all : {0}", failure.what());
    }
    dontExcuteWindowVisibleTask = false;
}

static bool isOneOf(const UIWindow& window, std::initializer_list<std::string_view> names) {
    return std::ranges::find(names, window.WinName) != names.end();
}

void Windows::CloseAll() {
    closeAllBut([](UIWindow& window) {
        return isOneOf(window, {"UI/GM/WindowGM", "UI/Notice/NoticeWindow_waiting_delay_empty", "UI/PropertyTest/RecordPlayer"});
    }, true);
}
void Windows::CloseAllButMain() {
    closeAllBut([](UIWindow& window) { return isOneOf(window, {"UI/GM/WindowGM", "UI/PropertyTest/RecordPlayer", "UI/Main/MainWindow"}); }, false);
}
void Windows::CloseAllButBattleBG() {
    closeAllBut([this](UIWindow& window) {
        if (isOneOf(window, {"UI/GM/WindowGM", "UI/Loading/LoadingWindow", "UI/PropertyTest/RecordPlayer"}) || window.checkLoadingAction()) return true;
        if (!window.mTransform || !window.mTransform->get("UIBattleBG")) return false;
        onBattleEnter();
        return true;
    }, true, mPostNode);
    models.setCamera(false);
    if (const Handle<engine::ShownSprite> behind = models.background()) behind->sprite = engine::Asset<engine::Sprite>();
}

/// Whether nothing would be seen meanwhile. Tips pass, though their window stays.
bool Windows::NeedLoading() const {
    for (const auto& window : mOpendWindows)
        if (!isOneOf(*window, {"UI/GM/WindowGM", "UI/Loading/LoadingWindow", "UI/PropertyTest/RecordPlayer", "UI/Tips/FloatTips"}) &&
            !window->checkLoadingAction())
            return false;
    return true;
}

// ---- what is seen ----

/// Popups behind the last window that fills the screen are moved out of sight.
void Windows::setOverlay() {
    size_t lastFull = 0;
    bool isAnyFull = false;
    for (size_t i = 0; i < mOpendWindows.size(); ++i)
        if (const Handle<UIWidth> width = partOf<UIWidth>(*mOpendWindows[i]); width && width->width >= 1) isAnyFull = true, lastFull = i;
    for (size_t i = 0; i < mOpendWindows.size(); ++i)
        if (mOpendWindows[i]->pLayer >= ELayer::Popup && mOpendWindows[i]->context()) mOpendWindows[i]->showOrHide(!isAnyFull || i >= lastFull);
    models.setCamera(isAnyFull);
}

bool Windows::isHideBack(Handle<Node> below) const {
    const auto marks = below->all<UIHideBackWindow>(Inactive::see);
    if (marks.empty()) return false;
    const Handle<UILayer> window = marks.front()->node->nearest<UILayer>();
    if (!window) XLogger::LogError("hide behind window got hideback but got none uilayer");
    return window && !window->node->get<UIWindowIsClosed>();
}

void Windows::setCameraEnable(bool enable) { if (mCamera->on() != enable) mCamera->setOn(enable); }

void Windows::hideCanvas() {
    if (!FuncSwitchConfig::Singleton().HideInvisibleUI) return;
    bool isHidden = false, needsCamera = false, hasModels = false, seesStage = false;
    std::array<bool, PlaneMaxCount> wasOn{};
    for (size_t i = PlaneMaxCount; i-- > 0;) {
        const Handle<Node> sheet = mCanvas[i]->node;
        wasOn[i] = mCanvas[i]->on();
        const bool isSeen = sheet->childCount() > 0 && !isHidden;
        if (isSeen) {
            isHidden = isHideBack(sheet);
            if (isHidden) for (const Handle<engine::Box>& part : sheet->all<engine::Box>(Inactive::see)) hasModels |= bool(part->node->get("UIModelBG"));
            const auto cameras = sheet->all<UINeedCamera>(Inactive::see);
            needsCamera |= !cameras.empty();
            seesStage |= !cameras.empty() && cameras.front()->useDepthCamera;
            mCanvas[i]->mode = needsCamera ? engine::SheetMode::camera : engine::SheetMode::overlay;
        }
        mCanvas[i]->setOn(isSeen);                     // the window itself hears nothing of it, and goes on
    }
    mCamera->lens.clear = hasModels || seesStage ? engine::Clear::depth : engine::Clear::colour;
    models.setCamera(hasModels);
    setCameraEnable(needsCamera);
    for (const auto& window : mOpendWindows) {
        const size_t sheet = size_t(sheetOf(*window));
        if (sheet >= mCanvas.size()) continue;
        const bool isOn = mCanvas[sheet]->on();
        if (isOn || wasOn[sheet]) window->setAllViewModelVisible(isOn);
    }
}

void Windows::Enable3DModelCamera(bool enable) {
    if (!models) return;
    models.setCamera(enable);
    hideCanvas();
}

// ---- every frame ----

void Windows::lateUpdate() {
    autoAspect();
    for (size_t i = mOpendWindows.size(); i-- > 0;)
        if (i < mOpendWindows.size()) mOpendWindows[i]->LateUpdate();          // it may close itself and others
    std::erase_if(leaving, [](const auto& window) { return window->isGone(); });
    LuaWatcher::deliver();
}

// ---- who is open ----

UIWindow* Windows::getOpendWindow(std::string_view path) const {
    const auto found = std::ranges::find_if(mOpendWindows, [&](const auto& window) { return isNamed(window->WinName, path); });
    return found == mOpendWindows.end() ? nullptr : found->get();
}

UIWindow* Windows::FindWindowForGuide(const std::string& windowName) const {
    const auto found = std::ranges::find_if(mOpendWindows, [&](const auto& window) { return window->WinName.ends_with("/" + windowName); });
    return found == mOpendWindows.end() ? nullptr : found->get();
}

UIWindow* Windows::getFrontWindow() const {
    for (size_t i = mOpendWindows.size(); i-- > 0;) {
        UIWindow& window = *mOpendWindows[i];
        if (!window.mTransform || !window.mTransform->activeInTree() || isCovered(*window.mTransform)) continue;
        if (window.mTransform->get<UIHideBackWindow>() || window.WinName.find("MainWindow") != std::string::npos) return &window;
    }
    return nullptr;
}

UIWindow* Windows::windowOf(Handle<Node> root) const {
    const auto found = std::ranges::find(mOpendWindows, root, [](const auto& window) { return window->mTransform; });
    return found == mOpendWindows.end() ? nullptr : found->get();
}

bool Windows::GuideWindowIsInTheFront(const UIWindow* window) const {
    if (!window) return false;
    for (int i = sheetOf(*window) + 1; i < PlaneMaxCount; ++i)
        if (isHideBack(mCanvas[size_t(i)]->node)) return false;
    return true;
}

void Windows::showOrHideWindow(bool show, std::string_view path) {
    if (UIWindow* const window = getOpendWindow(path)) window->showOrHide(show);
}

void Windows::AddWindowVisibleTask(const std::string& windowPath, std::function<void()> callback) {
    if (callback) mWindowVisibleTasks.push_back({windowPath, std::move(callback)});
}
void Windows::RemoveWindowVisibleTask(const std::string& windowPath) {
    std::erase_if(mWindowVisibleTasks, [&](const Task& task) { return isNamed(task.windowPath, windowPath) || isNamed(windowPath, task.windowPath); });
}
void Windows::excuteWindowVisibleTasks() {
    const UIWindow* const front = dontExcuteWindowVisibleTask || mWindowVisibleTasks.empty() ? nullptr : getFrontWindow();
    if (!front) return;
    std::vector<std::function<void()>> due;
    std::erase_if(mWindowVisibleTasks, [&](Task& task) {
        const bool isDue = isNamed(front->WinName, task.windowPath);
        if (isDue) due.push_back(std::move(task.callback));
        return isDue;
    });
    for (const std::function<void()>& callback : due) callback();
}

// ---- places ----

vec3 Windows::ScreenToUIPoint(vec3 screen) const {
    return {mAspectFactor * (screen.x - mOldScreen.x / 2), mAspectFactor * (screen.y - mOldScreen.y / 2), 0};
}
vec3 Windows::UIToScreenPoint(vec3 canvas) const {
    return {canvas.x / mAspectFactor + mOldScreen.x / 2, canvas.y / mAspectFactor + mOldScreen.y / 2, 0};
}
vec3 Windows::WorldToScreenPoint(vec3 world, Handle<engine::Camera> camera) const { return (camera ? camera : mCamera)->toScreen(world); }
vec3 Windows::ScreenToWorldPoint(vec2 screen, float depth, Handle<engine::Camera> camera) const { return (camera ? camera : mCamera)->toWorld(screen, depth); }
vec3 Windows::ScreenToWorldPointBy3DCamera(vec3 screen) const { return models ? models.camera->toWorld({screen.x, screen.y}, screen.z) : screen; }

vec3 Windows::UIToCanvasPoint(const engine::Box& box) const {
    const Handle<engine::Sheet> sheet = engine::sheetOf(*box.node);
    const Handle<engine::Camera> camera = sheet->usedCamera();
    const vec3 place = box.node->position(), screen = camera ? camera->toScreen(place) : place;
    const std::optional<vec2> local = engine::toLocal(*sheet->node->get<engine::Box>(), {screen.x, screen.y}, camera.get());
    return local ? vec3{local->x, local->y, 0} : vec3{};
}

/// What the scene's own cameras see. False when it has none.
bool Windows::drawScene(const engine::Asset<engine::Target>& into) const {
    std::vector<Handle<engine::Camera>> cameras = engine::everywhere<engine::Camera>(Inactive::skip);
    std::erase_if(cameras, [&](const Handle<engine::Camera>& camera) {
        return !camera->active() || camera->lens.target || camera == mCamera || camera == models.camera;
    });
    std::ranges::stable_sort(cameras, {}, [](const Handle<engine::Camera>& camera) { return camera->lens.order; });
    for (const Handle<engine::Camera>& camera : cameras) camera->renderNow(into);
    return !cameras.empty();
}

engine::Asset<engine::Target> Windows::TakeSceneShot(int shrink) const {
    const auto target = engine::takeTarget(engine::screen().width >> shrink, engine::screen().height >> shrink);
    return drawScene(target) ? target : nullptr;
}

engine::Asset<engine::Target> Windows::TakeScreenShot(int shrink) const {
    const int samples = shrink == 0 ? ConstConfig::Singleton().shareAntiAliasing : 1;
    const auto target = engine::takeTarget(engine::screen().width >> shrink, engine::screen().height >> shrink, true, samples);
    const bool hasModels = models && models.camera->on();
    if (hasModels) models.camera->renderNow(target);
    const bool isBegun = hasModels || drawScene(target);
    std::array<engine::SheetMode, PlaneMaxCount> modes;
    for (size_t i = 0; i < modes.size(); ++i) {
        modes[i] = mCanvas[i]->mode;
        mCanvas[i]->mode = engine::SheetMode::camera;
    }
    const engine::Clear clear = std::exchange(mCamera->lens.clear, isBegun ? engine::Clear::depth : mCamera->lens.clear);
    engine::fitSheets();
    mCamera->renderNow(target);
    mCamera->lens.clear = clear;
    for (size_t i = 0; i < modes.size(); ++i) mCanvas[i]->mode = modes[i];
    engine::fitSheets();
    return target;
}
