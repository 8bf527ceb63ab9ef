#include "resources/settings.h"

#include "config/settings/constants.h"
#include "config/settings/switches.h"
#include "core/log.h"
#include "platform/sdk.h"
#include "serialization/json.h"

static void expect(std::string_view service, bool answers) {
    if (!answers) XLogger::LogError("=====> " + std::string(service) + " is null");
}

// ---- what the user has set ----

void GameSettingModule::OnGameStart() { expect("SettingService", callService<int>("SettingService", "GetFps").has_value()); }

std::string GameSettingModule::getCurrentLanguageKey() {
    const std::string used = callService<std::string>("MultiLanguage", "CSGetUsedLanguageKey").value_or("");
    if (!used.empty()) return used;
    return SdkManager::AppIsInland() ? ConstConfig::defaultLanguageKeyCN : ConstConfig::defaultLanguageKey;
}

key_function GameSettingModule::getKeySettingConfig(bool defaultSetting) const {
    constexpr const char* what = "the buttons on the screen";
    key_function keys;
    const std::string json = ask("CSGetKeySetting", std::string(), defaultSetting);
    if (!json.empty()) runGuarded(what, [&] { keys = XJsonUtility::FromJson<key_function>(json, what); });
    return keys;
}

bool GameSettingModule::enablePassArrow() const {
    return ask("passArrow", int(!onlineBoot && FuncSwitchConfig::Singleton().usePassArrow)) == 1;
}

int GameSettingModule::nbrBaseMaxLOD() const {
    const ConstConfig& constants = ConstConfig::Singleton();
    return highEffectInBattle() ? constants.nbrBaseHighLOD : constants.nbrBaseLowLOD;
}

int GameSettingModule::MotionAccuracy() const {
    if (!FuncSwitchConfig::Singleton().UseHighFreqMotion) return 0;
    return onlineBoot ? ask("MotionAccuracy", 0) : 2;
}

// ---- texts ----

static std::optional<std::string> lookUp(const std::string& key) {
    return callService<std::string>("LocalizationDataService", "GetLocalizedText", key);
}
void LocalizationDataModule::OnGameStart() { expect("LocalizationDataService", lookUp("").has_value()); }
std::string LocalizationDataModule::GetLocalizedText(const std::string& key) const { return lookUp(key).value_or(key); }
