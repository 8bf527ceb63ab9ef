#include "presentation/input_manager.h"

#include <utility>

#include "core/clock.h"
#include "core/format.h"
#include "core/lists.h"
#include "core/log.h"
#include "football/commands.h"
#include "football/sync_setting.h"
#include "math/geometry2d.h"
#include "scripting/script.h"
#include "serialization/json.h"

// ---- keys and gamepads ----

bool HandButton::Condition::holds() const {
    const bool isDown = key != engine::Key::None ? engine::input::held(key) : JoystickManager::GetButton(button);
    return isDown != falseValue;
}

bool HandButton::isPressed() const {
    const auto holds = [](const std::vector<Condition>& all) {
        return !all.empty() && std::ranges::all_of(all, &Condition::holds);
    };
    return std::ranges::any_of(logics, holds);
}

uint32_t HandButton::codeIn(ControllMode mode) const {
    const auto suits = [&](const Command& one) { return one.mode == mode || one.mode == ControllMode{}; };
    const auto found = std::ranges::find_if(commands, suits);
    return found == commands.end() ? 0 : found->code;
}

bool HandButton::goesOnFrom(ControllMode mode) const {
    const auto isIt = [&](const Command& one) { return one.mode == mode; };
    const auto found = std::ranges::find_if(commands, isIt);
    return found != commands.end() && !found->needRepress;
}

/// "A&!R1": A is down and R1 is up.
static std::vector<HandButton::Condition> parseGroup(std::string_view text, bool isKey) {
    std::vector<HandButton::Condition> group;
    while (!text.empty()) {
        const size_t end = std::min(text.find('&'), text.size());
        std::string_view name = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        HandButton::Condition condition{.falseValue = name.starts_with('!')};
        if (condition.falseValue) name.remove_prefix(1);
        const auto key = isKey ? engine::input::keyNamed(name) : std::nullopt;
        const auto button = isKey ? std::nullopt : valueOf<InputButton>(name);
        if (!key && !button) throw std::invalid_argument(formatText("there is no button \"{0}\"", name));
        condition.key = key.value_or(engine::Key::None);
        condition.button = button.value_or(InputButton::None);
        group.push_back(condition);
    }
    return group;
}

/// What everybody has, by code from 1 on. In any control mode.
static std::vector<HandButton> usualButtons() {
    static constexpr struct { const char *key, *pad; } usual[] = {
        {"J", "A&!R1"}, {"K", "B&!L1&!ThumbL"}, {"L", "X"}, {"U", "Y&!L1"}, {"Space", "R1&!A"}, {"H", "L1"},
        {"Y", "Y&L1"}, {"I", "B&L1"}, {"O", "B&ThumbL"}, {"P", "L2"}, {"Z", "R2"}, {"X", "A&R1"}};
    std::vector<HandButton> buttons;
    for (const auto& [key, pad] : usual)
        buttons.push_back({.logics = {parseGroup(key, true), parseGroup(pad, false)},
                           .commands = {{.code = uint32_t(buttons.size() + 1)}}});
    return buttons;
}

InputManager::InputManager(bool isTutorial) : isTutorial(isTutorial), buttons(usualButtons()) {}

void InputManager::useButtons(std::string_view json) {
    std::vector<HandButton> own;
    const Json list = parseJson(json, "the user's buttons");
    for (const Json& one : list.items()) {
        HandButton& button = own.emplace_back();
        for (const Json& command : one["commands"].items()) {
            const std::string value = command["cv"].asText();      // "3", or "3,1" for one that must be pressed anew
            size_t end = 0;
            const int code = std::stoi(value, &end);
            button.commands.push_back({ControllMode(command["cm"].asInt()), uint32_t(code), value.substr(end) == ",1"});
        }
        for (const Json& group : one["keycode"].items()) button.logics.push_back(parseGroup(group.asText(), true));
        for (const Json& group : one["joycode"].items()) button.logics.push_back(parseGroup(group.asText(), false));
    }
    buttons = std::move(own);
}

void InputManager::initCustomHandButtonLogic() {
    const std::string json = callService<std::string>("JoystickService", "CSGetUsedCustomHandButtons").value_or("");
    if (!json.empty()) runGuarded("the user's buttons", [&] { useButtons(json); });
}

// ---- buttons ----

/// Of all that are down, the lowest counts.
static void press(uint32_t& active, uint32_t code, bool isDown) {
    if (isDown && code != 0 && (active == 0 || code < active)) active = code;
    if (!isDown && active == code) active = 0;
}

/// Pictures may come faster than logic frames, and a quick thumb is faster still. Another button may be held meanwhile.
void InputManager::keepTap(uint32_t before, uint32_t released) {
    if (before == released && button() != released && !InputWord{lastInputCode}.getCodeState(released)) tapped = released;
}

void InputManager::onBtnPress(uint32_t code, bool isDown) {
    const uint32_t before = button();
    press(mUICode, code, isDown);
    if (mUICode == 0 && !mHoldCodes.empty()) mUICode = mHoldCodes.front();
    if (!isDown) keepTap(before, code);
}

void InputManager::onHoldPress(uint32_t code, bool isDown) {
    const auto place = std::ranges::lower_bound(mHoldCodes, code);
    const bool isThere = place != mHoldCodes.end() && *place == code;
    if (isDown && !isThere) mHoldCodes.insert(place, code);
    if (!isDown && isThere) mHoldCodes.erase(place);
    onBtnPress(code, isDown);
}

void InputManager::onSwitchStickInput(uint32_t code, XVector2 direction, bool pressed) {
    switchStick = {code, direction, !pressed};
    onBtnPress(code, pressed);
}

void InputManager::onHandPress(uint32_t code, bool isDown) {
    const uint32_t before = button();
    press(mHandCode, code, isDown);
    if (!isDown) keepTap(before, code);
}

void InputManager::setControllMode(ControllMode mode) {
    if (mode == mControllMode) return;
    clearAllVirtual(mode);
    mControllMode = mode;
}

void InputManager::clearAllVirtual(ControllMode mode) {
    mUICode = mHandCode = tapped = mUIGesture = mHandGesture = 0;
    mPenaltyInputPoint = {};
    mPenaltyInputEnergy = 0;
    mSkip = false;
    mHoldCodes.clear();
    const auto waits = [&](const HandButton::Command& one) { return one.mode == mode && one.needRepress; };
    // An opponent at the ball for a moment costs nobody the pass that he is charging.
    for (HandButton& button : buttons)
        button.disable = button.pressedIn && button.pressedIn != mode && std::ranges::any_of(button.commands, waits);
}

void InputManager::endReplay() {
    const std::vector<uint32_t> held = std::move(mHoldCodes);
    clearAllVirtual(ControllMode::Attack);
    for (const uint32_t code : held) if (code >= InputWord::firstHeldButton) onHoldPress(code, true);
}

// ---- a picture ----

void InputManager::onUpdate() {
    using engine::Key;
    using engine::input::held;
    const auto keys = [](Key more, Key alsoMore, Key less, Key alsoLess) {
        return float(held(more) || held(alsoMore)) - float(held(less) || held(alsoLess));
    };
    const vec2 pad{JoystickManager::GetAxis(InputAxis::Horizontal), JoystickManager::GetAxis(InputAxis::Vertical)};
    joystick = toFixed(pad + vec2{keys(Key::D, Key::RightArrow, Key::A, Key::LeftArrow),
                                  keys(Key::W, Key::UpArrow, Key::S, Key::DownArrow)});
    stickIsNew = true;

    // Several buttons may stand for one code: it is down while one of them is.
    std::vector<std::pair<uint32_t, bool>> codes;
    for (HandButton& button : buttons) {
        const bool isDown = button.isPressed();
        button.disable &= isDown;
        if (!isDown) button.pressedIn.reset();
        else if (!button.pressedIn) button.pressedIn = mControllMode;
        const bool goesOn = button.disable && button.goesOnFrom(*button.pressedIn);
        const uint32_t code = button.codeIn(goesOn ? *button.pressedIn : mControllMode);
        auto known = std::ranges::find(codes, code, &std::pair<uint32_t, bool>::first);
        if (known == codes.end()) known = codes.insert(known, {code, false});
        known->second |= isDown && (!button.disable || goesOn);
    }
    // Who pressed an opponent until the ball was won lets go of that, though the button has become another one since.
    if (mHandCode && !contains(codes, std::pair(mHandCode, true))) onHandPress(mHandCode, false);
    for (const auto& [code, isDown] : codes) onHandPress(code, isDown);
}

// ---- the word ----

/// A thumb trembles and slips: small turns are none, and a stick that is let go keeps its direction for a moment.
void InputManager::filterStick() {
    constexpr XNumber deadZone{0, 300}, smallestTurn = 3;  // degrees
    constexpr double holdTime = 0.066;
    const XVector2 stick = length(mJoystickAxis) > 0 ? toFixed(mJoystickAxis) : joystick;
    const double now = frameClock.unscaledNow;
    if (stick.magnitude() < deadZone) {
        if (delay2zeroTime < now) mHVDirection = {};
    } else if (mHVDirection == XVector2::zero ||
               XIntMath::Abs(Math2D::Angle_Dir2Dir(stick, mHVDirection)) > smallestTurn) {
        delay2zeroTime = now + holdTime;
        mHVDirection = stick;
    }
}

uint32_t InputManager::buttonsAndAim() const {
    InputWord input;
    // The aim lies on the bits of the button.
    if (length(mPenaltyInputPoint) > 0 || mPenaltyInputEnergy > 0) input.addPenaltyAim(toFixed(mPenaltyInputPoint));
    else input.addButton(tapped ? tapped : button());
    input.addPenaltyEnergy(mPenaltyInputEnergy);
    input.addControllMode(mControllMode, isTutorial);
    input.addGesture(mUIGesture ? mUIGesture : mHandGesture);
    return input.word | GetCurrentLocalInputOnlySkip();
}

void InputManager::sendSwitch(TeamCamp camp) {
    constexpr XNumber shortest{0, 90};                 // squared
    const XVector2 direction = switchStick.direction;
    if (!switchStick.isDue || direction.sqrMagnitude() <= shortest) return;
    switchStick.isDue = false;
    auto command = std::make_shared<CmdSwitchStickInput>();
    command->data = int(camp) + 10 * int(switchStick.code);
    command->direction = direction;
    addCommand(std::move(command));
}

uint32_t InputManager::GetCurrentLocalInput(TeamCamp camp) {
    if (std::exchange(stickIsNew, false)) filterStick();
    sendSwitch(camp);
    const double now = frameClock.unscaledNow;
    const uint32_t word = buttonsAndAim();
    if (word != lastInputCode && now - lastInputTime >= SyncSetting::intervalFloat()) {
        lastInputCode = word;
        lastInputTime = now;
    }
    if (word == lastInputCode) tapped = 0;
    InputWord input{lastInputCode};
    input.addStick(mHVDirection);
    return input.word;
}
