#pragma once
// The game's windows, as the game states and the start ask for them. There are none yet: every window stays closed.
#include <any>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// What a notice says, and what its buttons do. Without a text a button has its usual one.
struct NoticeParam {
    std::string content, confirmText, cancelText;
    std::function<void()> confirm, cancel;
};

struct UIManager {
    enum class Opened { no, now, already };

    static UIManager& Singleton() { return *singleton; }
    /// The one that shows windows, once there is one.
    static void set(std::unique_ptr<UIManager> manager) { singleton = std::move(manager); }

    virtual ~UIManager() = default;
    virtual Opened open(std::string_view /*path*/, std::any /*param*/ = {}) { return Opened::no; }
    virtual void close(std::string_view /*path*/) {}
    virtual bool isOpen(std::string_view /*path*/) const { return false; }
    virtual void CloseAll() {}
    /// Stacked calls count: input comes back with the last of them.
    virtual void enableInput(bool /*enable*/, bool /*stack*/) {}
    virtual bool NeedLoading() const { return false; } ///< a change of the game state shows the loading window
    virtual void lateUpdate() {}

    Opened openLuaWindow(std::string_view path) { return open("UI/" + std::string(path)); }
    /// For windows that only lie on the way, such as the opening video: `goOn` runs when the window ends, or at once
    /// when it could not open. Answers to questions never run by themselves.
    void openOnTheWay(std::string_view path, std::function<void()> goOn) {
        if (open(path, goOn) == Opened::no) goOn();
    }

  private:
    static inline std::unique_ptr<UIManager> singleton = std::make_unique<UIManager>();
};

struct UILoadingAction {
    /// Set while a window shows how far the next state is, from 0 to 1.
    static inline std::function<void(float progress)> LoadingAction;
};
