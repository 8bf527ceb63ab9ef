#pragma once
// The windows on the screen.
//
// Twenty sheets lie one above the other, and each open window has one for itself: those of lower layers behind, and in a
// layer the earlier ones. After each opening and closing, what lies behind a window that hides it is switched off.
//
// Window classes are known by the paths of their templates:
//
//     registerWindow<MyWindow>("UI/Fight/MyWindow");
//     UIManager::Singleton().open("UI/Fight/MyWindow", MyWindow::Param{...});
#include <deque>
#include <map>

#include "ui/framework/model_stage.h"
#include "ui/framework/ui_manager.h"
#include "ui/framework/view.h"

using WindowMaker = std::function<std::unique_ptr<UIWindow>()>;
void registerWindow(const std::string& path, WindowMaker make);
std::vector<std::string> registeredWindows();
template <class T> void registerWindow(const std::string& path) { registerWindow(path, [] { return std::make_unique<T>(); }); }

class Windows final : public UIManager {
  public:
    static constexpr int UIResolutionWidth = 1334, UIResolutionHeight = 750, PlaneMaxCount = 20;
    static constexpr float PlaneDistance = 60, PlaneOffsetDistance = 10, cameraFieldOfView = 15;

    Windows();
    ~Windows() override;

    Opened open(std::string_view path, std::any param = {}) override;
    void close(std::string_view path) override;
    UIWindow* getOpendWindow(std::string_view path) const override;
    int getOpenedWindowCount() const { return static_cast<int>(mOpendWindows.size()); }
    void CloseAll() override;
    void CloseAllButMain() override;
    void CloseAllButBattleBG() override;
    bool NeedLoading() const override;
    void enableInput(bool enable, bool stack) override;
    void lateUpdate() override;

    /// The foremost window that hides what is behind it, or the lobby's first.
    UIWindow* getFrontWindow() const;
    /// By the last part of its path.
    UIWindow* FindWindowForGuide(const std::string& windowName) const;
    bool GuideWindowIsInTheFront(const UIWindow* window) const;
    UIWindow* windowOf(engine::Handle<engine::Node> root) const;           ///< null for the root of none
    void showOrHideWindow(bool show, std::string_view path);
    void setAllEnable(bool enable) override { root->setActive(enable); }

    /// Called once, when that window is at the front.
    void AddWindowVisibleTask(const std::string& windowPath, std::function<void()> callback);
    void RemoveWindowVisibleTask(const std::string& windowPath);
    void ClearWindowVisibleTask() { mWindowVisibleTasks.clear(); }

    void hideCanvas() override;
    void Enable3DModelCamera(bool enable);
    void onEventEffectDataChanged();                           ///< the season's decoration, for all that are open
    Event<> onScreenResolutionChanged, onBattleEnter;

    // ---- places: screen points are pixels from the lower left; canvas points are units of 1334 x 750 from the centre ----

    vec3 ScreenToUIPoint(vec3 screen) const;
    vec3 UIToScreenPoint(vec3 canvas) const;
    vec3 WorldToUIPointByCamera(vec3 world) const { return ScreenToUIPoint(WorldToScreenPoint(world)); }
    vec3 WorldToScreenPoint(vec3 world, engine::Handle<engine::Camera> camera = {}) const;
    vec3 ScreenToWorldPoint(vec2 screen, float depth, engine::Handle<engine::Camera> camera = {}) const;
    vec3 ScreenToWorldPointBy3DCamera(vec3 screen) const;      ///< unchanged without a model stage
    vec3 ScreenToViewportPoint(vec3 screen) const { return {screen.x / mOldScreen.x, screen.y / mOldScreen.y, screen.z}; }
    vec3 UIToCanvasPoint(const engine::Box& box) const;        ///< where it lies on its sheet
    /// The whole picture, models and windows, at 1/2^shrink of its size.
    engine::Asset<engine::Target> TakeScreenShot(int shrink) const;
    /// The same without windows: the match, or the hall behind the lobby.
    engine::Asset<engine::Target> TakeSceneShot(int shrink) const;

    engine::Handle<engine::Camera> getUICamera() const { return mCamera; }
    const ModelStage& stage() const { return models; }
    ModelStage& stage() { return models; }
    void sortLayer();                                          ///< each window onto a sheet of its own

  private:
    struct Task { std::string windowPath; std::function<void()> callback; };

    void autoAspect();
    void setOverlay();
    void closeRelated(const std::vector<int>& groups);
    void lockWhileOpening(const UIWindow&);
    void excuteWindowVisibleTasks();
    void closeAllBut(const std::function<bool(UIWindow&)>& stays, bool holdsTasks, engine::Handle<engine::Node> exit = {});
    bool isHideBack(engine::Handle<engine::Node> sheet) const;
    void setCameraEnable(bool enable);
    bool drawScene(const engine::Asset<engine::Target>& into) const;
    int sheetOf(const UIWindow&) const;

    engine::Handle<engine::Node> root;
    engine::Handle<engine::Node> mPostNode;                    // on no sheet: windows end here unseen when a match begins
    engine::Handle<engine::Camera> mCamera;
    std::array<engine::Handle<engine::Sheet>, PlaneMaxCount> mCanvas;
    ModelStage models;
    std::vector<std::unique_ptr<UIWindow>> mOpendWindows;      // by layer, then in the order of their opening
    std::vector<std::unique_ptr<UIWindow>> leaving;            // closed, and still on their way out
    std::deque<Task> mWindowVisibleTasks;
    bool dontExcuteWindowVisibleTask = false;
    vec2 mOldScreen;
    float mAspectFactor = 1;
    int enableCount = 0;
    uint64_t mAutoEnable = 0;                                  // gives input back if nobody does
};
