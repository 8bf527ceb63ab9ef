#pragma once
// Tells the makers how smoothly the game runs on this device: every few minutes while somebody is logged in, and when a
// match begins. Scripts may add facts of their own.
#include <cstdint>
#include <string>

struct Json;

struct Lumeno {
    /// Where the reports go. Without an address nothing is sent.
    static void setUrl(const std::string& url);
    /// An empty id ends the reports.
    static void setUserInfo(const std::string& id, const std::string& name);
    static void setSceneAndStageId(int scene, int stage);      ///< of the match; 0 without one
    static void Update();                              ///< each picture
    static void Prepare();
    static void UploadInfo();                          ///< what `Prepare` has put together
    /// The first value of a key stays for all later reports; another one goes into this report only.
    static void AddInfo(const std::string& key, const std::string& value);

    enum class Place { login, lobby, battle, elsewhere };
    static inline Place (*where)() = [] { return Place::elsewhere; };          ///< where the player is; the game knows
    static const Json& report();
};
