#pragma once
// The small services of a phone around the game: where players came from, reminders, the review of names and chat, crash
// reports. On a device without them, nothing is sent and nobody is told that it was.
#include <cstdint>
#include <string>

#include "football/game_type.h"

/// Tells the advertising service which of its players stay. Abroad only.
struct AppsFlyer {
    static inline bool enable = false;
    static void init();
    /// `jsonParam`: more about the event, or nothing.
    static void trackEvent(const std::string& eventName, const std::string& jsonParam = {});
    static void trackMatchEvent(GameType gameType);    ///< the first match of some kinds counts
};

/// Reminders that the phone shows even while the game is closed. Each start of the game clears them.
struct PushManager {
    static void InitSDK() { ClearAllPush(); }
    static void PushMessage(int id, const std::string& title, const std::string& msg, int delaySecond);
    /// At an hour of the day; the phone knows what the week's mode means.
    static void PushMessageRepeat(int id, const std::string& title, const std::string& msg, int hour, int weekMode);
    static void ClearAllPush();
    static std::string GetDeviceId();
};

/// Reviews names and chat. `BadWordsModule` asks it, and decides by its own list when the answer is empty.
struct EnvManager {
    static bool IsInitialized() { return started; }
    /// Tried again by the next call when it fails. The key is a secret.
    static void initSDK(const std::string& gameId, const std::string& secretKey, const std::string& host);
    static void enableLog(bool enable);
    static std::string reviewNickname(const std::string& nickname);
    static std::string reviewWords(const std::string& level, const std::string& channel, const std::string& content);

  private:
    static inline bool started = false;
};

/// The service that catches crashes and sends them to the makers.
struct FaultTrap {
    static void setProjectInfo(const std::string& projectId, const std::string& appKey);
    static void setVersion(const std::string& engineVersion, const std::string& resVersion);
    static void setUrl(const std::string& url);
    static void startFaultTrap4CS();
    static void setUserInfo(const std::string& serverName, const std::string& uid, const std::string& userName);
    static std::string postScriptDump(const std::string& identify, const std::string& content);
    static std::string postMessage(const std::string& title, const std::string& msg);
    static std::string postUserInfo(const std::string& uid, const std::string& userName, const std::string& serverName);
    static std::string postUserInfo(const std::string& urs, const std::string& uid, const std::string& userName, const std::string& serverName);
};
