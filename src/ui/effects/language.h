#pragma once
// What depends on the player's language, edition and region. The scripts know the language: the module "MultiLanguage".
#include "engine/ui_text.h"

/// Beside a label: its text is a key, which is translated when it comes to life.
struct MultiLanguageTextHelper : engine::Component {
    // Without scripts texts stay as they are.
    static std::string translate(const std::string& content);
    static std::string translateServerCfg(const std::string& content);             ///< of what the servers send
    /// None: labels keep their own.
    static engine::Asset<engine::Font> getUsedLanguageFont();
    static void vlSetSdkLanguage();
    static bool isZHCN();
    void created() override;
};

/// Shows each object to those who read simplified Chinese, or to all others.
struct ZhcnVisible : engine::Component {
    struct VisibleData {
        bool needZhcn = false;
        engine::Handle<engine::Node> target;
        FIELDS(VisibleData, needZhcn, target)
    };
    std::vector<VisibleData> datas;
    void started() override;
    FIELDS(ZhcnVisible, datas)
};

ENUM(GameID, Any, Kp27, Kp27xe)                        // editions
ENUM(Plantform, Any, iOS, Android)

/// Where the game came from.
struct AppChannel {
    bool visible = true;                               ///< seen by those from these shops, or by all others
    std::vector<std::string> appChannels;
    FIELDS(AppChannel, visible, appChannels)
};

/// Shows objects only in some editions, on some platforms, in some regions or where the game came from some shops.
struct UIVisible : engine::Component {
    struct VisibleData {
        GameID visibileType = GameID::Any;
        Plantform visiblePlantform = Plantform::Any;
        std::string region;                            ///< codes with commas between them; empty: everywhere
        bool regionMatchPass = true;                   ///< only there, or everywhere else
        std::optional<AppChannel> appChannelData;
        std::vector<engine::Handle<engine::Node>> gameobjects;
        FIELDS(VisibleData, visibileType, visiblePlantform, region, regionMatchPass, appChannelData, gameobjects)
    };
    std::vector<VisibleData> datas;
    void created() override;
    static bool isSeen(const VisibleData&);
    FIELDS(UIVisible, datas)

    static const std::string& getRegion() { return currentRegion; }
    static void setRegion(const std::string& value) { currentRegion = value; }

  private:
    static inline std::string currentRegion;
};

/// Texts and fonts of a new template, in the player's language.
void localizeTemplate(engine::Handle<engine::Node>);
