#include "ui/widgets/text_checks.h"

#include "config/settings/constants.h"
#include "config/settings/switches.h"
#include "core/utf8.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "serialization/json.h"

void InputFieldVerify::created() {
    if (noSpecialSymbol) specialSymbolArray = ConstConfig::Singleton().specialSymbol;
    if (!noPatternCheck && LuaHelper::loaded) runGuarded("rules for texts", [this] { readRules(); });
}

void InputFieldVerify::readRules() {
    const std::string json = callService<std::string>("GamePlayerService", "CSGetInputValidConfigData").value_or("");
    if (json.empty()) return;
    const Json rules = parseJson(json, "rules for texts");
    std::vector<PatternData> read;
    for (size_t i = 0; i < rules.size(); ++i) read.push_back({rules[i]["use"].asBool(), Regex(rules[i]["rule"].asText())});
    if (!read.empty()) patternDatas = std::move(read);
}

/// Asian keyboards put several letters together and take them back: there the text is checked when it is finished.
void InputFieldVerify::started() {
    const engine::Handle<engine::TextField> input = node->get<engine::TextField>();
    if (FuncSwitchConfig::Singleton().inputVerifyUseiOSRule) {
        listening = input->ended.add([this, input](const std::string& text) {
            if (const std::string allowed = cleaned(text); allowed != text) input->set(allowed);
        });
        return;
    }
    input->check = [self = engine::Handle<InputFieldVerify>(this), before = input->check](const std::string& text, int at, char32_t letter) {
        if (before) letter = before(text, at, letter);
        return letter && self ? self->onValidateInput(letter) : letter;
    };
}

std::string InputFieldVerify::cleaned(const std::string& text) const {
    std::string allowed;
    for (size_t at = 0; at < text.size();)
        if (const char32_t letter = onValidateInput(nextCharacter(text, at))) appendCharacter(allowed, letter);
    return allowed;
}

char32_t InputFieldVerify::onValidateInput(char32_t letter) const {
    const bool isPicture = letter > 0xFFFF || (letter >= 0x2702 && letter <= 0x27B0);      // fonts and servers lack them
    if (isPicture || (ignoreSpaceChar && letter == U' ')) return 0;
    std::string text;
    appendCharacter(text, letter);
    if (specialSymbolArray.find(text) != text.npos) return 0;
    if (!patternDatas) return letter;
    for (const PatternData& rule : *patternDatas) {
        Regex::Match match;
        if (rule.pattern.find(text, match)) return rule.use ? letter : 0;
    }
    return 0;
}

void InputFieldExtend::started() {
    listening = node->get<engine::TextField>()->focused.add([this](bool isWriting) { foucesChanged(isWriting); });
}

void registerTextChecks() {
    engine::registerType<InputFieldVerify>("InputFieldVerify");
    engine::registerType<InputFieldExtend>("InputFieldExtend");
}
