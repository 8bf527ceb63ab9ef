#pragma once
// On a button or a window: tells the game server that it was opened or pressed, or that the user went away before.
#include "engine/node.h"
#include "serialization/fields.h"

ENUM(ClickLogType, Cancel, Click, OpenWindow)

struct ClientLoggerComponent : engine::Component {
    ClickLogType logType = ClickLogType::Cancel;
    std::string functionStr;                           ///< the feature to which it belongs
    std::string extraInfo;                             ///< more about it, from a script
    std::string clickContent;                          ///< what a press means; nothing is told without it
    std::string appPauseContent = "游戏切换到后台", netErrorContent = "网络连接问题";

    void created() override;
    void pointerClick(engine::Touch&) override;
    void paused(bool isPaused) override;
    void ending() override { extraInfo.clear(); }
    void sendMsg(bool isClick, bool isPaused, bool isNetError);
    FIELDS(ClientLoggerComponent, logType, functionStr, extraInfo, clickContent, appPauseContent, netErrorContent)

  private:
    bool contentSended = false;
};
