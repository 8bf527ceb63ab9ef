#pragma once
#include "ui/effects/films.h"
#include "ui/framework/view.h"

/// The film before the game. Its parameter is what follows: a std::function<void()>.
struct Openning_Video : UIWindow {
    static constexpr const char* path = "UI/Login/Openning_Video";
    void setParam(const std::any& param) override {
        if (const auto* given = std::any_cast<std::function<void()>>(&param)) callback = *given;
    }

  private:
    enum Part { film, skip, background };
    void onCacheComponents() override;
    void onOpened() override;
    void onClose() override;
    void paintBackground(colour);
    void end();
    std::function<void()> callback;
    colour bgColor = colour::white();
    DelayedCall closing;
};
