#include "presentation/gamepad.h"

#include "core/log.h"
#include "platform/phone.h"
#include "scripting/script.h"
#include "serialization/json.h"

using engine::Key;
namespace input = engine::input;

// ---- the maker's service ----

namespace {

const std::string statusManager = "com.xj.gamesir.sdk.InputStatusManager",
                  bluetooth = "com.xj.gamesir.sdk.bluetooth.BluetoothInstance.getInstance()",
                  interceptor = statusManager + ".CreateInputInterceptor()";
bool isStarted = false;
int64_t mode = 2;                                      // which of its services the phone has

int64_t state() { return isStarted ? phone::ask<int64_t>(statusManager, "GameSirConnected", {}) : 0; }
void tell(const char* method) { if (isStarted) phone::call(bluetooth, method, {phone::Activity()}); }

struct Numbers { int engine, mask; };                  ///< of a button: in the engine, and for the service
constexpr Numbers numbersOf[] = {{-1, 0}, {0, 0x40}, {1, 0x80}, {2, 0x100}, {3, 0x200}, {4, 0x400}, {6, 0x1000}, {5, 0x800},
                                 {7, 0x2000}, {8, 0x4000}, {9, 0x8000}, {11, 0x10}, {10, 0x20}, {-1, 0}};

bool makersButton(InputButton button) {
    const Numbers numbers = numbersOf[size_t(button)];
    if (numbers.mask == 0) return false;
    return (input::pads() && input::padHeld(numbers.engine)) ||
           phone::ask<bool>(statusManager, "GetButton", {int64_t{numbers.mask}, int64_t{1}});
}

float makersAxis(InputAxis axis) {
    static constexpr struct { const char *engine, *service; double sign; } names[] = {
        {"Horizontal", "L3D_X", 1}, {"Vertical", "L3D_Y", -1}, {"3rd_axis", "R3D_Z", 1}, {"4th_axis", "R3D_RZ", 1}};
    const size_t place = size_t(axis) - 1;
    if (place >= std::size(names)) return 0;
    const float pushed = input::pads() ? input::axis(names[place].engine) : 0;
    if (pushed != 0) return pushed;
    return float(names[place].sign * phone::ask<double>(statusManager, "GetAxis", {std::string(names[place].service), int64_t{1}}));
}

}  // namespace

void GameSir::Init() {
    if (isStarted || !phone::isThere()) return;
    mode = phone::ask<int64_t>(statusManager, "getPackageNameSupportMode", {}, 2);
    phone::call(statusManager, "OnStart");
    isStarted = true;
}
bool GameSir::IsConnected() {
    const int64_t now = state();
    return (mode == 0 || mode == 2) && (now == 1 || now == 2 || now == 4);
}
bool GameSir::IsHIDConnected() { return state() & 1; }
bool GameSir::IsSPPConnected() { return state() & 2; }
bool GameSir::IsGCMConnected() { return state() & 4; }
void GameSir::ScanAndConnectGamePad() { tell("autoConnectToBLE"); }
void GameSir::DisconnectGamePad() { tell("disConnectBLE"); }
void GameSir::AutoConnectToSPP() { tell("autoConnectToSPP"); }
void GameSir::DisConnectSpp() { tell("disConnectSPP"); }
void GameSir::AutoConnectToHID() { tell("autoConnectToHID"); }
void GameSir::DisConnectHID() { tell("disConnectHID"); }
void GameSir::SetScanTime(float seconds) { if (isStarted) phone::call(interceptor, "SetScanTime", {double{seconds}}); }
void GameSir::Vibrate(int left, int right, int time) {
    if (IsGCMConnected()) phone::call(interceptor, "Vibrate", {int64_t{left}, int64_t{right}, int64_t{time}});
}

// ---- all others ----

namespace {

/// What stands for a button: a key, or a button by the engine's number.
struct Source {
    Key key = Key::None;
    int number = -1;
    bool isHeld() const { return key != Key::None ? input::held(key) : input::padHeld(number); }
};
struct KeyMap {
    std::array<std::string, 4> axes{"Horizontal", "Vertical", "4th_axis", "5th_axis"};
    /// By `InputButton`. Most gamepads number them so; the lower triggers are axes there.
    std::array<Source, 14> buttons{{{}, {.number = 0}, {.number = 1}, {.number = 2}, {.number = 3}, {.number = 4}, {}, {.number = 5}, {},
                                    {.number = 8}, {.number = 9}, {.number = 6}, {.number = 7}, {}}};
};
KeyMap& used() { static KeyMap map; return map; }

Source sourceNamed(const std::string& name) {
    constexpr std::string_view pad = "JoystickButton";
    if (name.empty()) return {};
    if (name.starts_with(pad) && name.size() > pad.size() && std::ranges::all_of(name.substr(pad.size()), [](char c) { return c >= '0' && c <= '9'; }))
        return {.number = std::atoi(name.c_str() + pad.size())};
    if (const auto key = input::keyNamed(name)) return {.key = *key};
    XLogger::LogErrorFormat("there is no key \"{0}\"", name);
    return {};
}

}  // namespace

void JoystickManager::useKeyMap(std::string_view json) {
    const Json names = parseJson(json, "the gamepad's keys");
    const auto textOf = [&](std::string_view name) { return names[name].isText() ? names[name].asText() : std::string(); };
    KeyMap map;
    for (size_t i = 0; i < map.axes.size(); ++i) map.axes[i] = textOf(nameOf(InputAxis(i + 1)));
    for (size_t i = 1; i < map.buttons.size(); ++i) map.buttons[i] = sourceNamed(textOf(nameOf(InputButton(i))));
    used() = std::move(map);
}

void JoystickManager::InitKeyMap() {
    const std::string json = callService<std::string>("JoystickService", "CSGetUsedJoystickKeyMap").value_or("");
    used() = {};
    if (!json.empty()) runGuarded("the gamepad's keys", [&] { useKeyMap(json); });
}

float JoystickManager::GetAxis(InputAxis axis) {
    if (GameSir::IsConnected()) return makersAxis(axis);
    const size_t place = size_t(axis) - 1;
    return place < used().axes.size() ? input::axis(used().axes[place]) : 0;
}
bool JoystickManager::GetButton(InputButton button) {
    if (size_t(button) >= used().buttons.size()) return false;         // scripts may ask for any number
    return GameSir::IsConnected() ? makersButton(button) : used().buttons[size_t(button)].isHeld();
}
bool JoystickManager::HasJoystick() { return GameSir::IsConnected() || input::pads() > 0; }
void JoystickManager::Vibrate() {
    GameSir::Vibrate(255, 255, 1);
    if (input::pads()) input::rumble(1, 1);
}
void JoystickManager::OnDetory() { if (isStarted) phone::call(statusManager, "OnDestory"); }
void JoystickManager::OnQuit() {
    if (!isStarted) return;
    phone::call(interceptor, "stopFolatWindow", {phone::Activity()});
    tell("disConnectSPP");
}
