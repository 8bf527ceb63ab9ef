#include "ui/windows/control_layout.h"

#include "modules/settings.h"

MatchUILayout MatchUILayout::load(bool forTutorial) {
    key_function keys = GameSettingModule::Instance().getKeySettingConfig(forTutorial);
    MatchUILayout layout;
    const size_t comma = keys.stick_pos.find(',');
    if (comma != std::string::npos)
        layout.stickPos = {strtof(keys.stick_pos.c_str(), nullptr), strtof(keys.stick_pos.c_str() + comma + 1, nullptr)};
    layout.stickScale = keys.stick_scale, layout.stickAlpha = keys.stick_alpha;
    layout.useFixedStick = keys.use_fixed_stick;
    layout.guesture = keys.guesture;
    layout.states = std::move(keys.list);
    return layout;
}

const LuaCmdTables* MatchUILayout::getState(ControllMode mode) const {
    const auto found = std::ranges::find(states, int(mode), &LuaCmdTables::controllMode);
    return found == states.end() ? nullptr : &*found;
}
