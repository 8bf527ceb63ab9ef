#pragma once
// The game's windows, as everybody asks for them. This class has none: servers and tests do without, and whoever opens a
// window there hears that it did not open. The game with a screen sets the one in "ui/framework/windows.h".
#include <any>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// What a notice says, and what its buttons do. Without a text a button has its usual one.
struct NoticeParam {
    std::string content, confirmText, cancelText;
    std::function<void()> confirm, cancel;             ///< the notice closes after either
    bool staysOpen = false;                            ///< not after `confirm`, which may then be pressed again
    int time2AutoClose = 0;                            ///< seconds, however long a pause lasts; 0: it waits for an answer
    bool noBlur = false;                               ///< what lies behind stays clear
};

class UIWindow;

struct UIManager {
    enum class Opened { no, now, already };

    static UIManager& Singleton() { return *singleton; }
    /// The one that shows windows, once there is one.
    static void set(std::unique_ptr<UIManager> manager) { singleton = std::move(manager); }

    virtual ~UIManager() = default;
    /// `path` names the template and the window. What `param` is, the window says.
    virtual Opened open(std::string_view /*path*/, std::any /*param*/ = {}) { return Opened::no; }
    virtual void close(std::string_view /*path*/) {}
    virtual bool isOpen(std::string_view path) const { return getOpendWindow(path) != nullptr; }
    virtual UIWindow* getOpendWindow(std::string_view /*path*/) const { return nullptr; }
    virtual void CloseAll() {}                         ///< but for developers' windows and the notice that one waits
    virtual void CloseAllButMain() {}                  ///< the lobby's first window stays too
    virtual void CloseAllButBattleBG() {}              ///< what leads over into a match stays
    /// Locks and unlocks fingers. Stacked calls count: input comes back with the last of them; others force it.
    virtual void enableInput(bool /*enable*/, bool /*stack*/) {}
    virtual void setAllEnable(bool) {}                 ///< false: no window is seen, whatever opens
    virtual bool NeedLoading() const { return false; } ///< a change of the game state shows the loading window
    virtual void lateUpdate() {}                       ///< once a frame
    virtual void hideCanvas() {}                       ///< what lies behind a window that hides it is not drawn

    Opened openLuaWindow(std::string_view path) { return open("UI/" + std::string(path)); }
    /// For windows that only lie on the way, such as the opening video: `goOn` runs when the window ends, or at once
    /// when it could not open. Answers to questions never run by themselves.
    void openOnTheWay(std::string_view path, std::function<void()> goOn) {
        if (open(path, goOn) == Opened::no) goOn();
    }

  private:
    static inline std::unique_ptr<UIManager> singleton = std::make_unique<UIManager>();
};
