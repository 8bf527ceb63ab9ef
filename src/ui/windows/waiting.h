#pragma once
// Windows for the moments in which nobody can play: the first picture, the update, and whatever loads.
#include "ui/framework/view.h"

/// The game's sign, for three seconds. Its parameter is what follows: a std::function<void()>.
struct SplashWindow : UIWindow {
    static constexpr const char *path = "UI/Update/SplashWindow", *ofPartner = "UI/Update/SplashWindow_Kestrum";
    /// One of the shops shows its own sign first.
    static void show(std::function<void()> goOn);
    void setParam(const std::any& param) override;

  private:
    void onOpened() override;
    void onLateUpdate() override;
    std::function<void()> callback;
    engine::Handle<engine::Graphic> logo;
    float mTimeCounter = 0;
};

/// Covers the change of a game state until that has loaded and says that it may be seen.
struct LoadingWindow : UIWindow {
    static constexpr const char* path = "UI/Loading/LoadingWindow";
    struct Param {
        std::function<float()> progress;               ///< 0 to 1
        std::function<bool()> mayClose;                ///< asked once it has loaded
        std::string localizedKey;
        std::function<void()> closed{};                ///< what loaded can be seen now
    };
    void setParam(const std::any& param) override { if (auto* given = std::any_cast<Param>(&param)) mParam = *given; }

  private:
    void onOpened() override;
    void onLateUpdate() override;
    Param mParam;
};

/// How far the update is. It only shows what the update says.
struct UpdateWindow : UIWindow {
    static constexpr const char* path = "UI/Update/UpdateWindow";
    struct Param {
        XProperty<std::string>*content = nullptr, *txtProgress = nullptr;
        XProperty<float>* progress = nullptr;
        std::string zozizo;                            ///< a line that stays
        XProperty<bool>* visible = nullptr;
    };
    void setParam(const std::any& param) override { if (auto* given = std::any_cast<Param>(&param)) mParam = *given; }

  private:
    void onOpened() override;
    Param mParam;
};

void registerWaitingWindows();
