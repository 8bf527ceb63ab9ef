#pragma once
// Beside a text field: which letters a player may write, such as in the name of his team.
#include "core/regex.h"
#include "engine/ui_controls.h"
#include "scripting/script_callbacks.h"

struct InputFieldVerify : engine::Component {
    bool ignoreSpaceChar = false;                      ///< no blanks
    bool noSpecialSymbol = false;                      ///< none of `ConstConfig::specialSymbol`, which separate values elsewhere
    bool noPatternCheck = false;                       ///< without the rules of the scripts

    /// The letter, or 0 if it is refused.
    char32_t onValidateInput(char32_t letter) const;
    /// The text without refused letters.
    std::string cleaned(const std::string& text) const;
    void created() override;
    void started() override;
    FIELDS(InputFieldVerify, ignoreSpaceChar, noSpecialSymbol, noPatternCheck)

  private:
    struct PatternData { bool use; Regex pattern; };   // the first that a letter fits decides; one that fits none is refused
    void readRules();
    std::string specialSymbolArray;
    std::optional<std::vector<PatternData>> patternDatas;
    Connection listening;
};

/// Tells when the player begins to write, and when he ends.
struct InputFieldExtend : engine::Component {
    ScriptEvent<bool> foucesChanged;
    void AddListener(std::function<void(bool)> callback) { foucesChanged.set(std::move(callback)); }
    void RemoveAllListeners() { foucesChanged.clear(); }
    void started() override;
    FIELDS(InputFieldExtend)

  private:
    Connection listening;
};

void registerTextChecks();
