#pragma once
// What the user has set, and the game's texts.
#include "core/event.h"
#include "football/lobby_looks.h"
#include "football/substitution.h"
#include "modules/module.h"
#include "scripting/script.h"

/// The lobby's scripts keep what the user has set. They are asked each time, so a change holds from the next question on.
/// Without them every setting is as it usually is.
struct GameSettingModule : ModuleSingleton<GameSettingModule> {
    void OnGameStart() override;

    // What the program says of itself, before the modules start.
    static inline bool supportsVibration = false;      ///< the device can shake
    static inline Event<> changed;                     ///< whoever has asked for a setting and kept it asks anew
    static inline bool onlineBoot = false;             ///< it began with a login: else there may be no lobby to ask

    /// Of the pictures and texts in use: "en".
    static std::string getCurrentLanguageKey();

    // ---- how one plays ----
    int GetActiveControlId() const { return ask("getControlId", 1); }
    /// The buttons on the screen, as the user has laid them out, or as everybody has them at first.
    key_function getKeySettingConfig(bool defaultSetting) const;
    int cameraMode() const { return ask("GetCameraMode", 0); }
    void SetCameraMode(int mode) const { tell("SetCameraMode", mode); }
    int EnableManualSwitch() const { return ask("switchManauaSwitch", 0); }
    int EnableManualCallDefendHelp() const { return ask("enableManaualDefendHelpMode", 0); }
    int DefenceMode() const { return ask("defenceMode", 0); }
    bool DefenceFutureController() const { return ask("DefenceFutureController", false); }     ///< marks who is next
    bool AutoPassToPassThrough() const { return ask("AutoPassToPassThrough", true); }
    SubsAutoMode subsAutoMode() const { return SubsAutoMode(ask("SubsAutoMode", int(SubsAutoMode::None))); }
    bool needAutoSkip() const { return ask("needAutoSkip", false); }
    bool HalfStateReqSwitch() const { return ask("HalfStateReqSwitch", false); }
    bool isMatchChatEnabled() const { return ask("isMatchChatEnabled", true); }
    void setMatchChatState(int value) const { tell("setMatchChatEnableState", value); }
    int GetCountNewPlayerStrong() const { return ask("getCountNewPlayerStrong", 0); }
    void SetCountNewPlayerStrong() const { tell("setCountNewPlayerStrong"); }

    // ---- what one hears: loudness from 0 to 1 ----
    bool enableBGM() const { return ask("enableBGM", true); }
    float BGMVolume() const { return ask("GetBGMVolume", 100.f) / 100; }
    bool enableBattleSound() const { return ask("enableBattleSound", true); }
    float battleSoundVolume() const { return ask("GetBattleSoundVolume", 100.f) / 100; }
    bool IsEnableNarrtor() const { return ask("IsEnableNarrtor", true); }
    std::string GetNarratorWho() const { return ask("GetNarratorWho", std::string()); }        ///< his folder
    float narratorVolume() const { return ask("GetNarratorVolume", 100.f) / 100; }
    bool isGoalVibrateEnabled() const { return supportsVibration && ask("isGoalVibrateEnabled", true); }

    // ---- what one sees ----
    int fps() const { return ask("GetFps", 1); }
    bool IsEnablePowerSavingMode() const { return ask("IsEnablePowerSavingMode", false); }
    int advertising() const { return ask("GetAdvertising", 1); }
    bool enablePassArrow() const;
    bool alwaysShowHeadName() const { return ask("playerHeadName", 0) == 1; }
    bool highEffectInBattle() const { return ask("EnableHighEffectInBattle", true); }
    int nbrBaseMaxLOD() const;                         ///< how finely surfaces are drawn
    bool useHighLightmapResolution() const { return ask("useHighLightmapResolution", true); }
    int ShadowSetting() const { return ask("GetShadowSetting", 1); }       ///< 1 a spot under each man, 2 real shapes
    bool useRealShadowInMatch() const { return ask("useRealShadowInMatch", !onlineBoot); }
    bool useHeadHighModelInMatch() const { return ask("useHeadHighModelInMatch", false); }
    bool usePostprocessingInHall() const { return ask("usePostprocessingInHall", true); }
    bool usePostprocessingInBattle() const { return ask("usePostprocessingInBattle", true); }
    bool ShowOwnFootball() const { return ask("ShowOwnFootball", false); }
    bool renderGrass() const { return ask("enableGrassSimulator", true); }
    int getRenderGrassCameraHight(bool isNewbie) const { return ask("grassSimulatorCameraHight", -1, isNewbie); }
    int renderGrassRadius() const { return ask("grassSimulatorRadius", -1); }
    int MotionAccuracy() const;                        ///< 0 to 2: steps of bodies between two frames of the match

  private:
    template <class T, class... Arguments>
    static T ask(std::string_view function, T usual, const Arguments&... arguments) {
        return callService<T>("SettingService", function, arguments...).value_or(usual);
    }
    template <class... Arguments> static void tell(std::string_view function, const Arguments&... arguments) {
        callService("SettingService", function, arguments...);
    }
};

struct LocalizationDataModule : ModuleSingleton<LocalizationDataModule> {
    void OnGameStart() override;
    /// The key itself where no script knows it.
    std::string GetLocalizedText(const std::string& key) const;
};
