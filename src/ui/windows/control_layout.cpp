#include "ui/windows/control_layout.h"

#include "core/log.h"
#include "scripting/script.h"
#include "serialization/json.h"

MatchUILayout MatchUILayout::load(bool forTutorial) {
    MatchUILayout layout;
    const std::string json = callService<std::string>("SettingService", "CSGetKeySetting", forTutorial).value_or("");
    if (json.empty()) return layout;
    runGuarded("the buttons on the screen", [&] {
        key_function keys = XJsonUtility::FromJson<key_function>(json, "the buttons on the screen");
        const size_t comma = keys.stick_pos.find(',');
        if (comma != std::string::npos)
            layout.stickPos = {strtof(keys.stick_pos.c_str(), nullptr), strtof(keys.stick_pos.c_str() + comma + 1, nullptr)};
        layout.stickScale = keys.stick_scale, layout.stickAlpha = keys.stick_alpha;
        layout.useFixedStick = keys.use_fixed_stick;
        layout.guesture = keys.guesture;
        layout.states = std::move(keys.list);
    });
    return layout;
}

const LuaCmdTables* MatchUILayout::getState(ControllMode mode) const {
    const auto found = std::ranges::find(states, int(mode), &LuaCmdTables::controllMode);
    return found == states.end() ? nullptr : &*found;
}
