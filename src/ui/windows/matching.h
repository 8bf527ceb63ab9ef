#pragma once
#include "football/game_type.h"
#include "ui/framework/view.h"

/// While the server looks for an opponent. The window closes once it has heard that the user has had enough.
struct OnlineMatchingWaiting : UIWindow {
    static constexpr const char* path = "UI/OnlineMatching/OnlineMatchingWaiting";

  private:
    void onAddListeners() override;
};

/// Who has left others alone has to wait: the seconds until he may search again.
struct OnlineMatchingWaiting_Timeout : UIWindow {
    static constexpr const char* path = "UI/OnlineMatching/OnlineMatchingWaiting_Timeout";
    struct Param {
        int countdown = 0;
        GameType gameType = GameType::Match;
    };
    void setParam(const std::any& given) override {
        if (const auto* seconds = std::any_cast<Param>(&given)) param = *seconds;
    }

  private:
    void onAddListeners() override;
    void onOpened() override;
    void onClose() override;
    void showTime();
    Param param;
    uint64_t timerId = 0;
};

void registerMatchingWindows();
