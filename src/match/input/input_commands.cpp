#include "match/input/input_commands.h"

#include "config/settings/match.h"
#include "config/tables/energy.h"

// ---- charging ----

namespace {

const XNumber usualFullTime = XNumber(13) / 30;
constexpr int practiceSlow = 1, practiceFast = 2;      // rows that the practice of charging sets

}  // namespace

ChargeTable::ChargeTable(std::vector<EnergyTypeConfigItem> given) : rows(std::move(given)) { setEnergyId(0); }
ChargeTable::~ChargeTable() = default;

void ChargeTable::setEnergyId(int id) {
    energyId = id;
    row = nullptr;
    energy_time_count = usualFullTime;
    for (const EnergyTypeConfigItem& candidate : rows) {
        if (candidate.id != id) continue;
        row = &candidate;
        energy_time_count = candidate.timeNum;
        return;
    }
}

void ChargeTable::PracticeEnegy(int count, int id) {
    setEnergyId(id);
    energy_time_count = XNumber(count) / 30;
}

void ChargeTable::PracticeEnegy(int count, const EnergyTypeConfigItem& curve) {
    practised = std::make_unique<EnergyTypeConfigItem>(curve);
    row = practised.get();
    energyId = curve.id;
    energy_time_count = XNumber(count) / 30;
}

XNumber ChargeTable::energyAfter(XNumber heldTime, EnergyType kick) {
    if (energyId != practiceSlow && energyId != practiceFast && energyId != int(kick)) setEnergyId(int(kick));
    constexpr int steps = 20;                          // of a thirtieth of a second
    if (heldTime > XNumber(steps) / 30) return 1;
    if (!row) return 0;
    if (heldTime <= 0) return row->energy[0] / 100;
    int step = 0;
    while (heldTime > XNumber(step + 1) / 30) ++step;
    const XNumber share = XIntMath::InverseLerp(XNumber(step) / 30, XNumber(step + 1) / 30, heldTime);
    return XIntMath::Lerp(row->energy[step], row->energy[step + 1], share) / 100;
}

// ---- one command ----

void InputCmd::clear() {
    pStatus = InputStatus::Done;
    pDurationDown = 0;
    inherited = false;
}

void InputCmd::becomeDue() {
    pStatus = InputStatus::Wait2Do;
    pDurationWait2Do = 0;
}

void InputCmd::waitOn(XNumber deltaTime) {
    if (pStatus != InputStatus::Wait2Do) return;
    pDurationWait2Do += deltaTime;
    if (pDurationWait2Do >= mCancelTime) pStatus = InputStatus::Done;
}

static constexpr uint32_t sprint = 63;                 ///< the button, in every mode that has one

void InputCmd::onLogicUpdate(uint32_t code, ControllMode mode, XNumber deltaTime, const ChargeTable& charges) {
    using enum InputStatus;
    if (mode != mControllMode) pStatus = Up;
    const bool pressed = mode == mControllMode && code == mCodeVlue;
    switch (pType) {
        case InputType::Hold:
            pStatus = pressed ? Down : Up;
            return;
        case InputType::Energy: return charge(pressed, deltaTime, charges);
        case InputType::Press_Up:
            if (pressed) {
                pDurationDown = pStatus == Down ? pDurationDown + deltaTime : deltaTime;
                pStatus = Down;
            } else if (pStatus == Down) becomeDue();
            else if (pStatus == Done) pStatus = Up;
            else waitOn(deltaTime);
            return;
        case InputType::Press_Down:
            if (pressed && pStatus == Up) {
                becomeDue();
                pDurationDown = 0;
            } else if (pressed) pDurationDown += deltaTime;
            else if (pStatus == Done) pStatus = Up;
            else waitOn(deltaTime);
            return;
    }
}

/// A full charge is played though the button is still held.
void InputCmd::charge(bool pressed, XNumber deltaTime, const ChargeTable& charges) {
    using enum InputStatus;
    waitOn(deltaTime);
    if (!pressed) {
        if (pStatus == Done) pStatus = Up;
        if (pStatus != Down) return;
        if (!inherited) pDurationDown += deltaTime;
        return becomeDue();
    }
    if (pStatus == Up) {
        pStatus = Down;
        pDurationDown = deltaTime;
        pDurationWait2Do = 0;
        inherited = false;
    } else if (pStatus == Down) {
        if (!inherited) pDurationDown += deltaTime;
        if (inherited || pDurationDown >= charges.fullTime()) becomeDue();
    } else if (pStatus == DoingEneygy) {
        pDurationDown += deltaTime;
    }
}

bool InputCmd::need2do() const {
    using enum InputStatus;
    if (pType == InputType::Hold) return pStatus == Down;
    if (pType == InputType::Energy) return pStatus == Down || pStatus == Wait2Do || isDoing();
    return pStatus == Wait2Do;
}

XNumber InputCmd::getEnergy(ChargeTable& charges) const {
    return pType == InputType::Energy ? charges.energyAfter(pDurationDown, pEnergyType) : XNumber();
}

void InputCmd::inherit(InputCmd& from, XNumber deltaTime, const ChargeTable& charges) {
    if (pStatus != InputStatus::Down || from.pStatus != InputStatus::Wait2Do || from.pDurationWait2Do > SyncSetting::ms100) return;
    from.pStatus = InputStatus::Up;
    if (pType != InputType::Energy) return;
    from.inherited = false;
    inherited = true;
    pDurationDown = XIntMath::Min(from.pDurationDown + deltaTime, charges.fullTime());
}

// ---- all commands of a side ----

namespace {

enum class Kind { Hold, Press, LongPress, PressDown, Charge, ChargeHighPass, ChargeShot };

struct Button { CmdType command; ControllMode mode; uint32_t code; Kind kind; };

using enum CmdType;
using Mode = ControllMode;
constexpr Button buttons[] = {
    {Attack_SpeedUp, Mode::Attack, sprint, Kind::Hold},
    {Attack_Pass, Mode::Attack, 1, Kind::Charge},
    {Attack_PassHigh, Mode::Attack, 3, Kind::ChargeHighPass},
    {Attack_PassThrough, Mode::Attack, 4, Kind::Charge},
    {Attack_PassThroughHigh, Mode::Attack, 7, Kind::ChargeHighPass},
    {Attack_Shoot, Mode::Attack, 2, Kind::ChargeShot},
    {Attack_ShootFlip, Mode::Attack, 8, Kind::ChargeShot},
    {Attack_ShootLow, Mode::Attack, 9, Kind::ChargeShot},
    {Defend_SpeedUp, Mode::Defend, sprint, Kind::Hold},
    {Defend_Switch, Mode::Defend, 6, Kind::Press},
    {Defend_Defend, Mode::Defend, 62, Kind::Hold},
    {Defend_DefendHelp, Mode::Defend, 61, Kind::Hold},
    {Defend_DefendGo, Mode::Defend, 60, Kind::Hold},
    {Defend_Tackle, Mode::Defend, 3, Kind::PressDown},
    {Goalkeeper_PutDown, Mode::GoalKeeper, 4, Kind::LongPress},
    {GoalKeeper_Throw, Mode::GoalKeeper, 1, Kind::Charge},
    {GoalKeeper_BigFoot, Mode::GoalKeeper, 3, Kind::ChargeHighPass},
    {Door_Pass, Mode::DoorKick, 1, Kind::Charge},
    {Door_PassHigh, Mode::DoorKick, 3, Kind::ChargeHighPass},
    {Corner_Pass, Mode::CornerKick, 1, Kind::Charge},
    {Corner_PassHigh, Mode::CornerKick, 3, Kind::ChargeHighPass},
    {Corner_KickSupplyNear, Mode::CornerKick, 4, Kind::Charge},
    {Penalty_Shoot, Mode::PenaltyKick, 2, Kind::ChargeShot},
    {Free_Pass_InDirect, Mode::FreeKick_InDirect, 1, Kind::Charge},
    {Free_PassHigh_InDirect, Mode::FreeKick_InDirect, 3, Kind::ChargeHighPass},
    {Free_Pass_Direct, Mode::FreeKick_Direct, 1, Kind::Charge},
    {Free_PassHigh_Direct, Mode::FreeKick_Direct, 3, Kind::ChargeHighPass},
    {Free_Shoot_Direct, Mode::FreeKick_Direct, 2, Kind::ChargeShot},
    {Free_Pass_Quick, Mode::FreeKick_Quick, 1, Kind::Charge},
    {Free_Defend_SpeedUp, Mode::FreeKick_Defend, sprint, Kind::Hold},
    {Free_Defend_Switch, Mode::FreeKick_Defend, 2, Kind::Press},
    {Throwin_Throw, Mode::ThrowIn, 1, Kind::Charge},
    {KickOff, Mode::Kickoff, 1, Kind::LongPress},
    {NewPlayer_Dribble, Mode::NewPlayer_Dribble, sprint, Kind::Hold},
    {NewPlayer_Pass, Mode::NewPlayer_Pass, 1, Kind::Charge},
    {NewPlayer_PassThrough, Mode::NewPlayer_PassThrough, 4, Kind::Charge},
    {NewPlayer_Shoot, Mode::NewPlayer_Shoot, 2, Kind::Charge},
    {NewPlayer_Defend, Mode::NewPlayer_Defend, 62, Kind::Hold},
    {NewPlayer_Tackle, Mode::NewPlayer_Tackle, 3, Kind::PressDown},
    {NewPlayer_Tackle_SpeedUp, Mode::NewPlayer_Tackle, sprint, Kind::Hold},
    {NewPlayer_PassHigh, Mode::NewPlayer_PassHigh, 3, Kind::Charge},
    {NewPlayer_PassThroughHigh, Mode::NewPlayer_PassThroughHigh, 7, Kind::Charge},
    {NewPlayer_ShootFlip, Mode::NewPlayer_ShootFlip, 8, Kind::Charge},
    {NewPlayer_ShootLow, Mode::NewPlayer_ShootLow, 9, Kind::Charge},
    {NewPlayer_Corner_Pass, Mode::NewPlayer_CornerKick, 1, Kind::Charge},
    {NewPlayer_Corner_PassHigh, Mode::NewPlayer_CornerKick, 3, Kind::Charge},
    {NewPlayer_Corner_Pass_Tactical, Mode::NewPlayer_Tactical_CornerKick, 1, Kind::Charge},
    {NewPlayer_Corner_Supply, Mode::NewPlayer_Tactical_CornerKick, 4, Kind::Charge},
    {NewPlayer_Shoot_Fantacy, Mode::NewPlayer_Shoot_Fantacy, 2, Kind::Charge},
    {NewPlayer_Defend_Notice, Mode::NewPlayer_Defend_Notice, 62, Kind::Hold},
    {NewPlayer_SideDefend, Mode::NewPlayer_SideDefend, 61, Kind::Hold},
    {Attack_Hold, Mode::Attack, 11, Kind::Hold},
    {Defend_Move, Mode::Defend, 11, Kind::Hold},
    {Attack_PassFast, Mode::Attack, 12, Kind::Charge},
};
static_assert(std::size(buttons) == std::tuple_size_v<decltype(InputCmdPool::mCommands)>);

/// A thumb slides from one kick to the other and takes the charge with it. Whatever buttons a user has on his screen: the
/// match is the same on every device.
constexpr struct { CmdType first, second; } partners[] = {
    {Attack_Pass, Attack_PassHigh}, {Attack_PassThrough, Attack_PassThroughHigh}, {Attack_Shoot, Attack_ShootFlip},
    {Attack_Shoot, Attack_ShootLow}, {Attack_ShootFlip, Attack_ShootLow}, {Attack_Pass, Attack_PassFast}};

InputCmd commandOf(const Button& button) {
    const InputCmdConfig& times = MatchCommonConfig::Singleton().inputCmdConfig;
    InputCmd made{.mControllMode = button.mode, .mCodeVlue = button.code};
    const auto be = [&](InputType type, XNumber cancelTime, EnergyType kick = EnergyType::Normal) {
        made.pType = type;
        made.pEnergyType = kick;
        made.mCancelTime = cancelTime;
        return made;
    };
    switch (button.kind) {
        case Kind::Hold: return be(InputType::Hold, times.holdCancelTime);
        case Kind::Press: return be(InputType::Press_Up, times.pressUpCancelTime);
        case Kind::LongPress: return be(InputType::Press_Up, times.pressUp2CancelTime);
        case Kind::PressDown: return be(InputType::Press_Down, times.pressDownCancelTime);
        case Kind::Charge: return be(InputType::Energy, times.energyNormalCancelTime);
        case Kind::ChargeShot: return be(InputType::Energy, times.energyShootCancelTime, EnergyType::Shoot);
        case Kind::ChargeHighPass: return be(InputType::Energy, times.energyHighPassCancelTime, EnergyType::HighPass);
    }
    return made;
}

}  // namespace

InputCmdPool::InputCmdPool(ChargeTable& charges) : charges(charges) {
    for (const Button& button : buttons) mCommands[int(button.command)] = commandOf(button);
}

void InputCmdPool::onLogicUpdate(InputWord word, bool isTutorial, XNumber deltaTime) {
    const uint32_t code = word.button();
    const ControllMode mode = word.getControllMode(isTutorial);
    mHashOperation = code != 0;
    const bool isPress = std::exchange(pressed, code) != code, isPaused = mNoInputTime > 0;
    if (isPaused && (mNoInputTime -= deltaTime) <= 0) clearAll();
    sinceDefended = mode == Mode::Defend ? 0 : sinceDefended + deltaTime;
    bool isNewKick = false;
    for (InputCmd& command : mCommands) {
        command.isHeld = mode == command.mControllMode && code == command.mCodeVlue;
        if (isPaused && !command.countsInPause()) {
            // A kick that is pressed now may be the next man's: see `passOn`.
            if (command.isKick() && command.isHeld && command.pStatus == InputStatus::Done) command.pDurationDown += deltaTime;
            continue;
        }
        if (isPress && command.isHeld) {
            command.waitForPress();                    // whatever has become of the last one
            isNewKick |= command.isKick();
        }
        command.onLogicUpdate(code, mode, deltaTime, charges);
    }
    for (const auto& [first, second] : partners) {
        getCommand(second).inherit(getCommand(first), deltaTime, charges);
        getCommand(first).inherit(getCommand(second), deltaTime, charges);
    }
    // A kick that is pressed now takes the place of any that still waits for the ball.
    for (InputCmd& command : mCommands)
        if (isNewKick && command.isKick() && !command.isHeld && command.pStatus == InputStatus::Wait2Do) command.waitForPress();
}

InputCmd* InputCmdPool::waitingKick(bool orHeld) {
    const auto found = std::ranges::find_if(mCommands, [orHeld](const InputCmd& command) {
        const bool isUp = (orHeld || !command.isHeld) && (command.pStatus == InputStatus::Wait2Do || command.pStatus == InputStatus::Down);
        return command.pType == InputType::Energy && isUp;
    });
    return found == mCommands.end() ? nullptr : &*found;
}

void InputCmdPool::clearAll() {
    for (InputCmd& command : mCommands) command.clear();
    mNoInputTime = 0;
}

/// A kick that is charged or waits is his now, but far from the goal the button of the shot was a press for the ball. A tackle that
/// is held he goes on with.
void InputCmdPool::passOn(bool mayShoot) {
    for (InputCmd& command : mCommands) {
        const bool isAsked = command.isKick() && (command.isPressing() || command.pStatus == InputStatus::Wait2Do);
        const bool isShot = command.isKick() && command.pEnergyType == EnergyType::Shoot;
        // Pressed since the pass has left: it is the receiver who is to shoot.
        if (mNoInputTime > 0 && mayShoot && isShot && command.pStatus == InputStatus::Done && command.pDurationDown > 0) {
            command.becomeDue();
            if (command.isHeld) command.doing(InputStatus::Down);
        } else if (command.pType == InputType::Press_Down && command.isHeld) command.waitForPress();
        else if (!isAsked || (isShot && !mayShoot)) command.clear();
    }
    mNoInputTime = 0;
}

void InputCmdPool::activeAll() {
    for (InputCmd& command : mCommands) command.waitForPress();
}

void InputCmdPool::startCommand(InputCmd& started, XNumber durTime, InputStatus status) {
    for (InputCmd& command : mCommands) if (&command != &started) command.clear();
    started.pStatus = status;
    mNoInputTime = durTime;
}
