/*
 * Brings the match's buttons into one form, a LuaCmdTables for each control mode, from two
 * sources: the key settings through load(), or stored bytes through fromBytes(). In the bytes each
 * button is one of several kinds, told apart by a number that is its index in `kinds`. Reading and
 * writing go through the field lists of these kinds, and shown() then flattens a button into a
 * LuaLayout.
 */
#include "ui/windows/control_layout.h"

#include "core/log.h"
#include "resources/settings.h"
#include "serialization/registry.h"

MatchUILayout MatchUILayout::load(bool forTutorial) {
    // Held by value, so moving the list out below does not empty the settings.
    key_function keys = GameSettingModule::Instance().getKeySettingConfig(forTutorial);
    MatchUILayout layout;
    // In "120,-45" the first strtof stops at the comma and the second starts behind it. Text
    // without a comma leaves the default position.
    const size_t comma = keys.stick_pos.find(',');
    if (comma != std::string::npos)
        layout.stickPos = {strtof(keys.stick_pos.c_str(), nullptr), strtof(keys.stick_pos.c_str() + comma + 1, nullptr)};
    layout.stickScale = keys.stick_scale, layout.stickAlpha = keys.stick_alpha;
    layout.useFixedStick = keys.use_fixed_stick;
    layout.guesture = keys.guesture;
    layout.states = std::move(keys.list);
    return layout;
}

// The pointer leads into `states`, so it is good only while this layout lives and its list does
// not change. A mode without buttons of its own gives null.
const LuaCmdTables* MatchUILayout::getState(ControllMode mode) const {
    const auto found = std::ranges::find(states, int(mode), &LuaCmdTables::controllMode);
    return found == states.end() ? nullptr : &*found;
}

// ---- as designers store it ----

namespace controls {

/// Two buttons that share their charge: the match knows them.
struct Inherit {
    int cmd01 = 0, cmd02 = 0;
    static constexpr bool storedAsValue = true;
    FIELDS(Inherit, cmd01, cmd02)
};

struct ILayout {
    XVector2 position;
    XNumber scale = 1;
    virtual ~ILayout() = default;
    using Family = ILayout;
    static void writeMember(Writer& out, const ILayout* button);
    static std::unique_ptr<ILayout> readMember(Reader& in);
    FIELDS(ILayout, position, scale)
};
struct Press : ILayout { CmdValue value; FIELDS_WITH_BASE(Press, ILayout, value) };
struct Hold : ILayout { CmdValue value; int delayFrameCount = 0; FIELDS_WITH_BASE(Hold, ILayout, value, delayFrameCount) };
struct BigHold : ILayout { CmdValue value; int delayFrameCount = 0; FIELDS_WITH_BASE(BigHold, ILayout, value, delayFrameCount) };
struct DragUp : ILayout { CmdValue value_center, value_up; FIELDS_WITH_BASE(DragUp, ILayout, value_center, value_up) };
struct DragDown : ILayout { CmdValue value_center, value_down; FIELDS_WITH_BASE(DragDown, ILayout, value_center, value_down) };
struct DragUpDown : ILayout {
    CmdValue value_center, value_up, value_down;
    FIELDS_WITH_BASE(DragUpDown, ILayout, value_center, value_up, value_down)
};
struct HoldUp : ILayout {
    CmdValue value_center, value_up;
    int delayFrameCount = 0;
    FIELDS_WITH_BASE(HoldUp, ILayout, value_center, value_up, delayFrameCount)
};
/// Words without a command.
struct Empty : ILayout { std::string bigName, smallName; FIELDS_WITH_BASE(Empty, ILayout, bigName, smallName) };

struct State {
    int controllMode = 0;
    std::vector<std::unique_ptr<ILayout>> layouts;
    FIELDS(State, controllMode, layouts)
};
struct Mode {
    std::string name;
    std::vector<Inherit> inherits;
    std::vector<State> states;
    FIELDS(Mode, name, inherits, states)
};
struct Layout { std::optional<Mode> mode; FIELDS(Layout, mode) };

/// By their numbers in files.
struct Kind { const Record& (*record)(); std::unique_ptr<ILayout> (*make)(); };
template <class T> constexpr Kind kind{&T::template fieldList<T>, []() -> std::unique_ptr<ILayout> { return std::make_unique<T>(); }};
// The index is what files store: 0 is Press, 4 is Empty, 7 is DragDown. New kinds belong at the
// end, since another order would turn stored buttons into different ones.
constexpr Kind kinds[] = {kind<Press>, kind<Hold>, kind<BigHold>, kind<DragUp>, kind<Empty>, kind<DragUpDown>, kind<HoldUp>, kind<DragDown>};

size_t numberOf(const ILayout& button) {
    // Compares the button's dynamic type. Callers use the result as an index without a check, so
    // each kind that can be stored must be in the list.
    return size_t(std::ranges::find_if(kinds, [&](const Kind& one) { return *one.record().cls == typeid(button); }) - kinds);
}

void ILayout::writeMember(Writer& out, const ILayout* button) {
    // A missing button is the single byte 1. Any other starts with 0, then position, scale, number
    // and the fields of its kind; readMember must follow the same order.
    write(out, uint8_t(!button));
    if (!button) return;
    const size_t number = numberOf(*button);
    write(out, button->position), write(out, button->scale), write(out, int(number));
    for (const Field& field : kinds[number].record().fields) write(out, *field.type, field.of(button));
}

std::unique_ptr<ILayout> ILayout::readMember(Reader& in) {
    if (in.flag()) return {};
    const XVector2 position = read<XVector2>(in);
    const XNumber scale = read<XNumber>(in);
    const uint32_t number = in.number<uint32_t>();
    // Checked before the number is used as an index. The failure stays with the reader, where
    // fromBytes finds it through ok().
    if (number >= std::size(kinds)) return in.fail("there is no such button"), nullptr;
    std::unique_ptr<ILayout> button = kinds[number].make();
    button->position = position, button->scale = scale;
    for (const Field& field : kinds[number].record().fields) read(in, *field.type, field.of(button.get()));
    return button;
}

static LuaLayout shown(const ILayout& button) {
    const Record& kind = kinds[numberOf(button)].record();
    // The kind's record name tells the receiver which button this is. Stored buttons have no alpha
    // of their own, so it is full.
    LuaLayout made{.layout = kind.name, .scale = float(button.scale), .position = toFloat(button.position), .alpha = 1};
    // Empty has no CmdValue, so its two words become its single value.
    if (const auto* const text = dynamic_cast<const Empty*>(&button)) made.values.push_back({text->bigName, text->smallName});
    for (const Field& field : kind.fields) {
        // Values follow the order of the fields: DragUpDown gives centre, up, down.
        if (field.type == &typeOf<CmdValue>) made.values.push_back(*static_cast<const CmdValue*>(field.of(&button)));
        // Relies on delayFrameCount being the only int in any kind; a second one would overwrite
        // it.
        if (field.type == &typeOf<int>) made.delayFrameCount = *static_cast<const int*>(field.of(&button));
    }
    return made;
}

}  // namespace controls

void registerControlLayouts() {
    using namespace controls;
    registerRecords<Mode, State, Press, Hold, HoldUp, BigHold, DragUp, DragDown, DragUpDown, Empty, ILayout, Inherit>();
    registerAs<Layout>("MatchUILayout");
}

std::optional<MatchUILayout> MatchUILayout::fromBytes(std::span<const uint8_t> bytes) {
    Reader in(bytes);
    const auto stored = read<std::optional<controls::Layout>>(in);
    if (!in.ok()) XLogger::LogErrorFormat("no layout of buttons: {0}", in.error());
    // Unreadable bytes, an absent layout and one without a mode all give nothing, but only the
    // first is logged.
    if (!in.ok() || !stored || !stored->mode) return {};
    // The stored form says nothing of the stick, so its members keep their defaults.
    MatchUILayout layout;
    for (const controls::State& state : stored->mode->states) {
        LuaCmdTables& shown = layout.states.emplace_back();
        shown.controllMode = state.controllMode;
        // A missing button becomes an empty LuaLayout rather than being dropped, so those after it
        // keep their index.
        for (const auto& button : state.layouts) shown.cmds.push_back(button ? controls::shown(*button) : LuaLayout());
    }
    return layout;
}
