/*
 * Makes the effects that a ground's configuration lists and destroys them with this object. Those
 * of effect_show stand from the start, while those of effect_goal are placed, hidden and left for
 * showGoal() to switch. A name without a template is passed over.
 */
#include "presentation/pitch_effects.h"

#include "config/cells.h"
#include "core/format.h"
#include "engine/template.h"
#include "resources/club_grounds.h"

using namespace engine;

static Handle<Node> make(std::string_view name) {
    const auto found = load<Template>(formatText("models/effects/{0}", name));
    return found ? instantiate(found) : Handle<Node>();
}

/// Names with commas between them. Those for goals also say where: "fire|0;2;0|0;90;0|1.5".
PitchEffects::PitchEffects(const std::string& sceneName)
    : config(ClubGroundModule::Instance().GetGroundEffectConfig(sceneName)) {
    if (!config) return;
    for (const std::string_view name : splitAt(config->effect_show, ',')) add(name);
    for (const std::string_view entry : splitAt(config->effect_goal, ',')) {
        std::vector<std::string_view> parts = splitAt(entry, '|');
        // Makes parts 1 to 3 exist even in a short entry; empty ones get the defaults.
        // "fire|0;2;0" stands at 0, 2, 0, unturned and at scale one.
        parts.resize(4);
        const auto effect = make(parts[0]);
        if (!effect) continue;
        effect->setLocalPosition(parseEffectVector3(parts[1], {}));
        effect->setLocalEuler(parseEffectVector3(parts[2], {}));
        effect->setLocalScale(parseEffectVector3(parts[3], vecOne));
        effect->setActive(false);
        goalEffects.push_back(effect);
    }
}

PitchEffects::~PitchEffects() {
    for (const auto* all : {&effects, &goalEffects})
        for (const auto& one : *all) destroyNow(one);
}

Handle<Node> PitchEffects::add(std::string_view name) {
    const Handle<Node> effect = make(name);
    if (effect) effects.push_back(effect);
    return effect;
}

// The flag is kept even where there are no goal effects, so showsGoal() still answers rightly.
void PitchEffects::showGoal(bool shown) {
    showGoalEffect = shown;
    for (const auto& effect : goalEffects) if (effect) effect->setActive(shown);     // some matches leave out what waves
}

vec3 PitchEffects::parseEffectVector3(std::string_view value, vec3 defaultValue) {
    if (value.empty()) return defaultValue;
    std::vector<float> numbers;
    for (const std::string_view part : splitAt(value, ';'))
        numbers.push_back(std::strtof(std::string(part).c_str(), nullptr));
    // Fills up with the last number and cuts what follows the third: "1.5" becomes 1.5, 1.5, 1.5,
    // an even scale.
    numbers.resize(3, numbers.back());
    return {numbers[0], numbers[1], numbers[2]};
}
