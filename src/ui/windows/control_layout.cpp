#include "ui/windows/control_layout.h"

#include "core/log.h"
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

/// Kinds of buttons, by their numbers in files: how many commands they have, and whether they are held.
static constexpr struct { const char* name; int commands; bool isHeld; } kinds[] = {
    {"Press", 1, false}, {"Hold", 1, true}, {"BigHold", 1, true}, {"DragUp", 2, false}, {"Empty", 0, false}, {"DragUpDown", 3, false},
    {"HoldUp", 2, true}, {"DragDown", 2, false}};

static LuaLayout readButton(Reader& in) {
    LuaLayout button;
    if (in.flag()) return button;
    button.position = toFloat(read<XVector2>(in));
    button.scale = float(read<XNumber>(in));
    button.alpha = 1;
    const uint32_t kind = in.number<uint32_t>();
    if (kind >= std::size(kinds)) return in.fail("there is no such button"), button;
    button.layout = kinds[kind].name;
    for (int i = 0; i < kinds[kind].commands; ++i) button.values.push_back(read<std::optional<CmdValue>>(in).value_or(CmdValue()));
    if (kinds[kind].isHeld) button.delayFrameCount = in.number<int32_t>();
    if (kinds[kind].commands == 0) in.skipText(), in.skipText();       // words without a command
    return button;
}

std::optional<MatchUILayout> MatchUILayout::fromBytes(std::span<const uint8_t> bytes) {
    Reader in(bytes);
    MatchUILayout layout;
    if (in.flag() || in.flag()) return {};
    in.skipText();                                     // its name
    for (size_t pairs = in.count(8); pairs > 0; --pairs) in.number<uint64_t>();            // buttons that share their charge: the match knows them
    layout.states.resize(in.count(9));
    for (LuaCmdTables& state : layout.states) {
        if (in.flag()) continue;
        state.controllMode = in.number<int32_t>();
        state.cmds.resize(in.count(1));
        for (LuaLayout& button : state.cmds) button = readButton(in);
    }
    if (in.ok()) return layout;
    XLogger::LogErrorFormat("no layout of buttons: {0}", in.error());
    return {};
}
