// What the game server hears of windows and buttons.
#include <gtest/gtest.h>

#include "config/settings/switches.h"
#include "core/patience.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "engine/engine.h"
#include "engine/ui_pointer.h"
#include "net/services/online.h"
#include "net/transport/talk.h"
#include "transport/local_port.h"
#include "ui/widgets/click_logger.h"

TEST(ClickLogger, TellsOfAPressOnceAndOfEachPauseBeforeIt) {
    Socket listening{socket(AF_INET, SOCK_STREAM, 0)};
    const int port = listenHere(listening);
    GameOnlineManager::MainConnection = std::make_unique<TcpConnection>();
    GameOnlineManager::MainConnection->connect("localhost", port, [](bool) {});
    ASSERT_TRUE(happens([] { return GameOnlineManager::MainConnection->Connected(); },
                        [] { XTimeManager::Singleton().onUpdate(), ThreadHelper::onUpdate(); }));
    FuncSwitchConfig::Singleton().enableClientLog = true;
    std::vector<std::string> told;
    talk::remember = [&](std::string_view, const std::function<std::string()>& text) {
        const Json event = parseJson(text());
        told.push_back(event["name"].asText() + event["units"][1]["value"].asText());
    };

    engine::Engine engine{{.step = 0.02}};
    engine::Touch finger;
    const auto button = [&](ClickLogType type, const char* content) {
        const auto made = engine::newNode("button")->add<ClientLoggerComponent>();
        made->logType = type;
        made->functionStr = "Shop";
        made->clickContent = content;
        return made;
    };
    const auto buy = button(ClickLogType::Click, "Buy"), leave = button(ClickLogType::Cancel, "Leave");
    buy->extraInfo = "12";
    buy->paused(true);
    for (int i = 0; i < 2; ++i) buy->pointerClick(finger), leave->paused(true);
    leave->pointerClick(finger);
    leave->paused(true);
    button(ClickLogType::Click, "")->pointerClick(finger);
    EXPECT_EQ(told, (std::vector<std::string>{"Click[Shop(12)]Buy", "Cancel[Shop]游戏切换到后台", "Cancel[Shop]游戏切换到后台", "Cancel[Shop]Leave"}));

    talk::remember = nullptr;
    FuncSwitchConfig::Singleton().enableClientLog = false;
    GameOnlineManager::Dispose();
}
