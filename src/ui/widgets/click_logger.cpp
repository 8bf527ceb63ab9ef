/*
 * Turns a window's opening, a press or a pause into a log entry for the game server. The engine
 * callbacks report what happened; sendMsg decides by logType whether it counts and how it is
 * worded.
 */
#include "ui/widgets/click_logger.h"

#include "core/date_text.h"
#include "core/log.h"
#include "platform/services/client_logger.h"

void ClientLoggerComponent::created() {
    if (logType != ClickLogType::OpenWindow) return;
    sendMsg(false, false, false);
    engine::destroy(engine::Handle<engine::Component>(this));      // it has nothing more to tell
}

void ClientLoggerComponent::pointerClick(engine::Touch&) {
    // The flag must be set after this call, since sendMsg drops a Cancel report once contentSended
    // is true.
    if (!contentSended) sendMsg(true, false, false);
    contentSended = true;
}

// Leaves contentSended alone, so under Cancel each pause before the first press is reported.
void ClientLoggerComponent::paused(bool isPaused) { if (isPaused) sendMsg(false, true, false); }

void ClientLoggerComponent::sendMsg(bool isClick, bool isPaused, bool isNetError) {
    if (clickContent.empty()) return XLogger::LogError(node->path() + " has no clickContent to tell");
    const char* name = "OpenWindow";
    std::string content = clickContent;
    switch (logType) {
        case ClickLogType::OpenWindow:
            if (std::exchange(contentSended, true)) return;
            break;
        case ClickLogType::Click:
            if (!isClick) return;
            name = "Click";
            break;
        case ClickLogType::Cancel:
            if (contentSended || !(isClick || isPaused || isNetError)) return;
            name = "Cancel";
            // A pause outranks a press, which keeps clickContent; a network error comes last.
            if (isPaused) content = appPauseContent;
            else if (!isClick) content = netErrorContent;
    }
    const std::string detail = extraInfo.empty() ? "" : "(" + extraInfo + ")";
    const ClientLogger& logger = ClientLogger::Singleton();
    ClientLogger::Log event = logger.getCommonMsg_2();
    event.name = name;
    // For example, "shop", "3" and "buy" give "[shop(3)]buy", or "[shop]buy" when extraInfo is
    // empty.
    ClientLogger::AddC2SClientLogUnit(event, "reason", formatText("[{0}{1}]{2}", functionStr, detail, content));
    ClientLogger::AddC2SClientLogUnit(event, "time", dateText("yyyy-MM-dd HH:mm:ss"));
    logger.sendMsg(event);
}
