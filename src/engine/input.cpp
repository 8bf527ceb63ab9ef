/*
 * Collects device events and makes them count once a frame. `inject` only queues; `beginFrame`
 * clears what holds for a single frame, then hands each waiting event to `apply` or keeps it for
 * the next frame. The query functions read the one shared State, so between two calls of
 * `beginFrame` they give the same answers unless `reset` is called. Nothing here locks, so
 * injecting and reading must not overlap on different threads.
 */
#include "engine/input.h"

#include <bitset>
#include <sstream>
#include <utility>

#include "engine/pad_names.h"

namespace engine::input {
namespace {

// The position in this list is the axis number that a padAxis event carries: id 1 is "Vertical".
constexpr std::array<std::string_view, 5> axisNames{"Horizontal", "Vertical", "3rd_axis", "4th_axis", "5th_axis"};

struct State {
    std::vector<InputEvent> waiting;
    // `held` lasts from press to release, `down` only for the frame of the press. Both are indexed
    // by the key's number, so `Key::count` itself is out of range.
    std::bitset<static_cast<size_t>(Key::count)> held, down;
    std::bitset<12> pad;
    std::vector<Finger> fingers;
    std::array<float, axisNames.size()> axes{};
    std::string typed;
    vec2 mouse;
    vec3 tilt{0, -1, 0};
    float wheel = 0;
    int pads = 0;
    std::vector<std::string> padNames;
    bool anyDown = false, multiTouch = true;
};
State& state() { static State only; return only; }

/// Lower case, without blanks.
std::string simple(std::string_view text) {
    // Only ASCII letters change: 'A' is 65 and becomes 97, 'a'. Other bytes are kept as they are.
    std::string lower;
    for (char c : text) if (c != ' ') lower += c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
    return lower;
}

void apply(State& now, const InputEvent& event) {
    // A negative id turns into a huge number here, so the single test against the size below
    // refuses it too.
    const auto number = static_cast<size_t>(event.id);
    const auto finger = std::ranges::find(now.fingers, event.id, &Finger::id);
    // Relies on keyDown and keyUp being the first two kinds. For other events the text is not a
    // key's name and is not looked up.
    const auto key = event.kind <= InputEvent::keyUp ? keyNamed(event.text) : std::nullopt;
    switch (event.kind) {
        case InputEvent::keyDown: {
            if (!key) break;
            const auto bit = static_cast<size_t>(*key);
            if (!now.held[bit]) now.down[bit] = now.anyDown = true;            // a held key repeats; that is no new press
            now.held[bit] = true;
            break;
        }
        case InputEvent::keyUp: if (key) now.held[static_cast<size_t>(*key)] = false; break;
        case InputEvent::typed: now.typed += event.text; break;
        case InputEvent::fingerDown:
            // A finger that is already listed is not added twice. With multi-touch off, a second
            // finger is ignored for as long as another one is in the list.
            if (finger != now.fingers.end() || (!now.multiTouch && !now.fingers.empty())) break;
            now.fingers.push_back({event.id, event.at, event.at, FingerPhase::began});
            now.anyDown = true;
            break;
        case InputEvent::fingerMove:
            if (finger == now.fingers.end() || finger->phase == FingerPhase::ended) break;
            finger->at = event.at;
            // A finger that began in this frame stays `began` even if it moves, or readers would
            // miss the touch.
            if (finger->phase == FingerPhase::still) finger->phase = FingerPhase::moved;
            break;
        case InputEvent::fingerUp:
            if (finger == now.fingers.end()) break;
            finger->at = event.at;
            // The finger stays in the list, so that readers can see the lift; the next
            // `beginFrame` removes it.
            finger->phase = FingerPhase::ended;
            break;
        case InputEvent::wheel: now.wheel += event.at.x; break;
        case InputEvent::padDown: if (number < now.pad.size()) now.pad[number] = now.anyDown = true; break;
        case InputEvent::padUp: if (number < now.pad.size()) now.pad[number] = false; break;
        case InputEvent::padAxis: if (number < now.axes.size()) now.axes[number] = std::clamp(event.at.x, -1.0f, 1.0f); break;
        case InputEvent::padCount: {
            now.pads = event.id;
            now.padNames.clear();
            // The text holds one gamepad name a line.
            std::istringstream lines(event.text);
            for (std::string name; std::getline(lines, name);) now.padNames.push_back(name);
            if (!now.pads) now.pad.reset(), now.axes.fill(0);       // nobody will lift what was held
            break;
        }
        case InputEvent::tilted: now.tilt = {event.at.x, event.at.y, event.z}; break;
        default: break;
    }
    // Finger 0 is the mouse or the first touch. Its place is kept after the lift, since `mouse`
    // tells where it last was.
    if (event.id == 0 && event.kind >= InputEvent::fingerDown && event.kind <= InputEvent::fingerUp) now.mouse = event.at;
}

/// Which key, finger or button of a gamepad it is about: its device and its number there. {0, 0}: none.
std::pair<int, int> controlOf(const InputEvent& event) {
    switch (event.kind) {
        case InputEvent::keyDown: case InputEvent::keyUp:
            return {1, static_cast<int>(keyNamed(event.text).value_or(Key::None))};
        case InputEvent::fingerDown: case InputEvent::fingerMove: case InputEvent::fingerUp: return {2, event.id};
        case InputEvent::padDown: case InputEvent::padUp: return {3, event.id};
        default: return {};
    }
}

}  // namespace

void inject(const InputEvent& event) { state().waiting.push_back(event); }
// Also drops the events still waiting, and allows multi-touch again.
void reset() { state() = {}; }

void beginFrame() {
    State& now = state();
    now.down.reset();
    now.anyDown = false;
    now.wheel = 0;
    now.typed.clear();
    // Lifted fingers must go before new events are applied: a finger with the same id that touches
    // again would otherwise be taken for one already there.
    std::erase_if(now.fingers, [](const Finger& one) { return one.phase == FingerPhase::ended; });
    for (Finger& one : now.fingers) one.phase = FingerPhase::still;
    // Each key, finger and button changes at most once a frame: what went down and up between two frames is seen down
    // first, and lifted in the next one. So no tap is too short.
    std::vector<InputEvent> later;
    // The controls that have had their change in this frame. Events without a control, such as
    // typed text or the wheel, never wait.
    std::vector<std::pair<int, int>> changed;
    for (const InputEvent& event : std::exchange(now.waiting, {})) {
        const auto control = controlOf(event);
        // A repeated keyDown of a held key is no change, so a keyUp after it still counts in this
        // frame.
        const bool isMove = event.kind == InputEvent::fingerMove,
                   repeats = event.kind == InputEvent::keyDown && now.held[static_cast<size_t>(control.second)];
        // A move waits only behind an earlier event of its own finger that waits already, so that
        // it cannot overtake it. Take down, up, down, move of one finger in one go: the first
        // frame applies the down, the second the up, the third the second down together with the
        // move.
        const bool waits = isMove ? std::ranges::find(later, control, controlOf) != later.end()
                                  : control.first && std::ranges::find(changed, control) != changed.end();
        if (waits) {
            later.push_back(event);
            continue;
        }
        if (!isMove && !repeats) changed.push_back(control);
        apply(now, event);
    }
    // In front of whatever is queued by then, so that the events of each control keep their order.
    now.waiting.insert(now.waiting.begin(), later.begin(), later.end());
}

bool held(Key key) { return state().held[static_cast<size_t>(key)]; }
bool wentDown(Key key) { return state().down[static_cast<size_t>(key)]; }
// The table is built at the first call and maps simplified names to keys. "Alpha7" is entered as
// "alpha7" and "7", "UpArrow" as "uparrow" and "up". The name asked for is simplified in the same
// way, so "Left Shift" finds "leftshift". An unknown or empty name gives nullopt.
std::optional<Key> keyNamed(std::string_view name) {
    static const std::map<std::string, Key> keys = [] {
        std::map<std::string, Key> made;
        for (const auto& [text, value] : enumNames(Key::None).all()) {
            const Key key = static_cast<Key>(value);
            made[simple(text)] = key;
            if (text.starts_with("Alpha")) made[text.substr(5)] = key;
            if (text.ends_with("Arrow")) made[simple(text.substr(0, text.size() - 5))] = key;
        }
        for (const auto& [text, key] : std::initializer_list<std::pair<const char*, Key>>{
                 {"-", Key::Minus}, {"=", Key::Equals}, {",", Key::Comma}, {".", Key::Period}, {"/", Key::Slash},
                 {"\\", Key::Backslash}, {";", Key::Semicolon}, {"'", Key::Quote}, {"[", Key::LeftBracket},
                 {"]", Key::RightBracket}, {"`", Key::BackQuote}, {"esc", Key::Escape}, {"enter", Key::Return},
                 {"leftctrl", Key::LeftControl}, {"rightctrl", Key::RightControl}})
            made[text] = key;
        // These two are in the enum but are no keys. `count` would also index past the end of the
        // bitsets.
        made.erase("count");
        made.erase("none");
        return made;
    }();
    const auto found = keys.find(simple(name));
    return found == keys.end() ? std::nullopt : std::optional(found->second);
}
bool anyDown() { return state().anyDown; }
const std::string& typed() { return state().typed; }
const std::vector<Finger>& fingers() { return state().fingers; }
void multiTouch(bool allowed) { state().multiTouch = allowed; }
vec2 mouse() { return state().mouse; }
float wheel() { return state().wheel; }
// The name must match exactly, letter case included; an unknown one reads as 0, like an axis at
// rest.
float axis(std::string_view name) {
    const auto found = std::ranges::find(axisNames, name);
    return found == axisNames.end() ? 0 : state().axes[static_cast<size_t>(found - axisNames.begin())];
}
bool padHeld(int button) { return button >= 0 && button < 12 && state().pad[static_cast<size_t>(button)]; }
int pads() { return state().pads; }
const std::vector<std::string>& padNames() { return state().padNames; }
vec3 tilt() { return state().tilt; }

}  // namespace engine::input
