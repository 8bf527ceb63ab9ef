#include "match/input/input_commands.h"

#include <optional>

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
    pDurationWait2Do = waited = 0;
}

void InputCmd::becomeDueFor(XNumber time) {
    becomeDue();
    pDurationWait2Do = mCancelTime - time;
}

void InputCmd::comeDue(XNumber held, XNumber since) {
    becomeDue();
    pDurationDown = held;
    waited = since;
    awayTime = 0;
    letGo = false;
}

void InputCmd::waitOn(XNumber deltaTime) {
    if (pStatus != InputStatus::Wait2Do) return;
    pDurationWait2Do += deltaTime;
    waited += deltaTime;
    if (pDurationWait2Do >= mCancelTime && !isHeld) pStatus = InputStatus::Done;
}

/// The button of the sprint, in every mode that has one.
static constexpr uint32_t sprint = 63;

/// In a duel the ball changes sides for a blink, and nobody sees that. A kick that was asked for is still wanted when it is his
/// again, unless his user has pressed something else meanwhile.
bool InputCmd::outlasts(uint32_t code, ControllMode mode, XNumber deltaTime) {
    constexpr XNumber duel = 0.4_x;                    // seconds
    const bool defends = mode == ControllMode::Defend || mode == ControllMode::Defend_NoSwitch;
    if (!isKick() || !defends || (code && code != sprint)) return false;
    if (pStatus == InputStatus::Down) becomeDue();
    awayTime += deltaTime;
    return pStatus == InputStatus::Wait2Do && awayTime < duel;
}

void InputCmd::onLogicUpdate(uint32_t code, ControllMode mode, XNumber deltaTime, const ChargeTable& charges) {
    using enum InputStatus;
    // Who takes a throw-in or a corner may hold the button on: he asks for nothing of the man who gets the ball.
    if (isKick() && pStatus == Done && !letGo && code == mCodeVlue) return;
    if (mode != mControllMode && pType != InputType::Hold && !outlasts(code, mode, deltaTime)) pStatus = Up;
    if (mode == mControllMode) awayTime = 0;
    const bool pressed = mode == mControllMode && code == mCodeVlue;
    switch (pType) {
        case InputType::Hold:
            if (pressed) pStatus = Down;
            else if (code || mode == mControllMode) pStatus = Up;
            else if (pStatus == Down) becomeDue();     // its mode has ended, and he had not let it go
            else waitOn(deltaTime);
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
            if (pressed && pStatus == Up) becomeDue();
            else if (pressed) waited += deltaTime;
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
        letGo = true;
        if (pStatus == Done) pStatus = Up;
        if (pStatus != Down) return;
        if (!inherited) pDurationDown += deltaTime;
        return becomeDue();
    }
    // The kick still waits for the ball, or was given up just now, and he asks for it once more: that is a new wish.
    const bool isAgain = std::exchange(letGo, false);
    if (pStatus == Up || ((pStatus == Wait2Do || pStatus == Done) && isAgain)) {
        pStatus = Down;
        pDurationDown = deltaTime;
        waited = 0;
        inherited = false;
    } else if (pStatus == Down) {
        if (!inherited) pDurationDown += deltaTime;
        if (inherited || pDurationDown >= charges.fullTime()) becomeDue();
    } else if (pStatus == DoingEneygy) {
        pDurationDown += deltaTime;
    }
}

/// A command is being carried out, and others wait until it is over. One counts at once if its button was up since. A kick is for the next man
/// then, and a tackle that has not won the ball is tried again.
bool InputCmd::countsInPause(uint32_t code, bool isOver) {
    letGo |= code != mCodeVlue;
    if (letGo && isHeld) {
        waitForPress();
        letGo = false;
        return true;
    }
    const bool isTackle = pType == InputType::Press_Down && isPressing();
    const bool isAsked = !isTackle && (isPressing() || pStatus == InputStatus::Wait2Do);
    if (isOver && !(isAsked && (isHeld || !isKick()))) letGo || isAsked || isTackle ? waitForPress() : clear();
    return isAsked || pType == InputType::Hold || pStatus == InputStatus::DoingEneygy;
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
    if (pStatus != InputStatus::Down || from.pStatus != InputStatus::Wait2Do || from.waited > SyncSetting::ms100) return;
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

/// With the ball a button is one of these kicks, and without it something else, or nothing.
struct InputCmdPool::Place { CmdType kick; std::optional<CmdType> other; };
static constexpr InputCmdPool::Place places[] = {
    {Attack_Pass, Defend_Switch}, {Attack_Shoot, Defend_Defend}, {Attack_PassHigh, Defend_Tackle}, {Attack_PassThrough, Defend_DefendHelp},
    {Attack_PassThroughHigh, {}}, {Attack_ShootFlip, {}}, {Attack_ShootLow, {}}, {Attack_PassFast, {}}};

static constexpr ControllMode asShown{};               ///< he means his buttons as they are

static bool isInPlay(ControllMode mode) { return mode == Mode::Attack || mode == Mode::Defend; }

const InputCmdPool::Place* InputCmdPool::placeOf(uint32_t code, ControllMode shown) const {
    const auto found = std::ranges::find_if(places, [&](const Place& place) {
        return code == getCommand(place.kick).mCodeVlue || (place.other && code == getCommand(*place.other).mCodeVlue);
    });
    return isInPlay(shown) && found != std::end(places) ? found : nullptr;
}

/// Who goes on holding the button of another man, or one that is nothing without the ball, means a ball for which he has to wait, too.
XNumber InputCmdPool::meansBallWithin(InputWord word, bool isTutorial) const {
    constexpr int atOnce = 1, soon = 2;                // seconds
    const ControllMode shown = word.getControllMode(isTutorial);
    const Place* const place = placeOf(word.button(), shown);
    if (!place) return 0;
    const InputCmd& other = getCommand(Defend_Switch);
    const bool defends = shown == Mode::Defend, isHeld = getCommand(place->kick).mCodeVlue == pressed,
               holdsOn = place->kick == Attack_Pass ? isHeld && other.isPressing() && other.pDurationDown > blink : !place->other;
    if (isHeld && !(defends && holdsOn && meant != Mode::Attack)) return 0;
    return defends && !holdsOn ? atOnce : soon;
}

/// The ball changes sides faster than buttons and thumbs do. Who points elsewhere wants to play it there. Who points at the ball, or nowhere, wants
/// the ball: while it is lost, and until he can have seen that his buttons are those of attack.
bool InputCmdPool::wantsKick(CmdType kick, bool attacks, const Ball& ball) const {
    constexpr XNumber settles = 0.5_x;                 // seconds
    const bool aims = ball.isAimed && !ball.isChased, isLost = ball.isTheirs || ball.isFought;
    const XNumber shown = sinceDefended + SyncSetting::interval, unsure = aims ? 0 : ball.isAimed ? blink : settles;
    switch (kick) {
        case Attack_Pass: return !ball.lies && (ball.isHis || attacks);
        case Attack_PassThrough: return attacks ? !ball.isGone || ((aims || !isLost) && shown >= unsure) : ball.isHis && ball.isAimed;
        case Attack_PassHigh: return attacks && (aims || !isLost) && shown >= std::max(blink, unsure);
        case Attack_Shoot:                             // from afar only a ball that he has won
            if (!attacks) return ball.isNearGoal && aims && !ball.isTheirs && (ball.isForGoal || (ball.isWon && !ball.isGone));
            return !ball.isTheirs && (ball.isNearGoal ? shown >= unsure : ball.isWon && !ball.isLoose && shown >= settles);
        default: return attacks || ball.isHis;
    }
}

/// What a press means is settled as the button goes down, and stays so while he holds it. A kick that he has asked for waits until an opponent
/// has the ball, and what he does to win it back goes on as long as that one has it, whatever his buttons have become.
ControllMode InputCmdPool::modeMeant(uint32_t& code, bool isPress, ControllMode shown, const Ball& ball) {
    const Place* const place = placeOf(code, shown);
    const bool attacks = shown == Mode::Attack, isPass = place && place->kick == Attack_Pass;
    pressed = place ? getCommand(place->kick).mCodeVlue : 0;
    if (isPress) {
        const bool isHeldOn = attacks && code != pressed;                  // since he defended
        const bool isKick = !isHeldOn && wantsKick(place->kick, attacks, ball);
        hasAskedForMan = isPass && !isKick;
        passesIfHeld = isPass && isKick && !ball.isHis && ball.isGone && (ball.isTheirs || ball.isFought);
        if (isKick) meant = attacks ? asShown : Mode::Attack;
        else meant = !place->other || (isPass && attacks) ? asShown : Mode::Defend;
        if (isPass && isKick) getCommand(Defend_Switch).clear();
        else if (!isKick && place->other && (isPass || ball.isTheirs)) dropKicksAfter(0);      // he wants something else now
    }
    if (isPass && !hasAskedForMan && !attacks) meant = Mode::Attack;       // though the button has become that of another man
    const bool waits = !place && !ball.isTheirs && std::ranges::any_of(mCommands, &InputCmd::isForNextMan);
    const bool isOver = meant == Mode::Attack ? (place ? ball.isTheirs && !isPass : attacks || !waits) : !place && !ball.isTheirs;
    if (isOver || !isInPlay(shown)) meant = asShown;
    const bool playsOn = waits && isInPlay(shown) && !ball.isGone;         // it is still at his feet
    const ControllMode mode = meant != asShown ? meant : playsOn ? Mode::Attack : shown;
    if (isPass && hasAskedForMan && meant == asShown) code = 0;            // he has got him
    else if (place) code = mode == Mode::Attack ? pressed : place->other ? getCommand(*place->other).mCodeVlue : 0;
    return mode;
}

/// Before the goal nobody still presses for a ball that his man has had for so long: the button that he holds lies on that of the shot. Who points at
/// the goal means that as soon as he can have seen whose ball it is.
bool InputCmdPool::wantsShotByNow(const Ball& ball) const {
    constexpr XNumber seen = 0.35_x, patience = 0.8_x;                     // seconds
    return sinceWon >= (ball.isForGoal ? seen : patience) && pressed == getCommand(Attack_Shoot).mCodeVlue && !ball.isGone;
}

ControllMode InputCmdPool::onLogicUpdate(InputWord word, bool isTutorial, XNumber deltaTime, const Ball& ball) {
    const ControllMode shown = word.getControllMode(isTutorial);
    const bool isAttack = shown == Mode::Attack, isPress = meansBallWithin(word, isTutorial) > 0;
    uint32_t code = word.button();
    mHashOperation = code != 0;
    ControllMode mode = modeMeant(code, isPress, shown, ball);
    const bool tackles = ball.isFought && code == getCommand(Defend_Tackle).mCodeVlue,
               wantsBall = isAttack && mode == Mode::Defend && !ball.isTheirs && !tackles;
    if (wantsBall) mode = shown, code = 0;
    const bool defends = mode == Mode::Defend || mode == Mode::Defend_NoSwitch;
    sinceWon = ball.isBeforeGoal ? sinceWon + deltaTime : 0;               // he has seen the touch, whenever his buttons follow
    const bool isTackle = code == getCommand(Defend_Tackle).mCodeVlue, isElse = code && code != sprint && !isTackle;
    sinceTackle = defends && isTackle ? 0 : isElse ? 1 : sinceTackle + deltaTime;
    sinceDefended = defends ? 0 : sinceDefended + deltaTime;
    if (wantsBall && !hasAskedForMan) {
        getCommand(Defend_Defend).becomeDue();
        if (ball.isGone) dropPasses();
        if (wantsShotByNow(ball)) getCommand(Attack_Shoot).comeDue(sinceWon), meant = asShown;
    }
    // Who calls a team-mate to the ball goes on steering his own man. While that thumb rests he presses, too.
    InputCmd& press = getCommand(Defend_Defend);
    const bool pressesToo = mode == Mode::Defend && code == getCommand(Defend_DefendHelp).mCodeVlue && !ball.isAimed;
    for (InputCmd& command : mCommands) {
        const bool isDown = mode == command.mControllMode && code == command.mCodeVlue, isAnew = isDown && !command.isHeld;
        if (isAnew && command.pType == InputType::Press_Down && command.pStatus != InputStatus::Up) command.becomeDue();
        command.isHeld = isDown;
    }
    press.isHeld |= pressesToo;
    // He has asked for another man just before the ball became his, and has not got him yet: he meant the pass, if he had this man.
    const InputCmd& other = getCommand(Defend_Switch);
    const XNumber asked = other.pDurationDown;
    const bool isOpen = other.isPressing() || (other.need2do() && other.waited == 0),
               meansPass = mode == Mode::Attack && isOpen && !ball.lies && asked <= blink && ball.steered > asked + blink;

    // An opponent has been in the way of the last kick, or he has just tackled: what his user presses now is meant for this ball.
    const bool isPaused = mNoInputTime > 0;
    if (isPaused) mNoInputTime = mode == Mode::Attack && (!ball.isWon || shown == Mode::Defend) ? 0 : XIntMath::Max(0, mNoInputTime - deltaTime);
    for (InputCmd& command : mCommands) {
        if (ball.isWon) command.awayTime = 0;          // the others may only have been about to get it
        if (!isPaused || command.countsInPause(code, mNoInputTime == 0)) command.onLogicUpdate(code, mode, deltaTime, charges);
    }
    for (const auto& [first, second] : partners) {
        getCommand(second).inherit(getCommand(first), deltaTime, charges);
        getCommand(first).inherit(getCommand(second), deltaTime, charges);
    }
    if (pressesToo) press.pStatus = InputStatus::Down;
    if (meansPass) getCommand(Attack_Pass).comeDue(asked);     // no pause after an earlier kick drops it
    return isTapForMan(ball.isGone) ? Mode::Defend : mode;
}

/// The ball has gone off from his man to them, and his buttons are still those of attack. Who wants the pass that stands there holds it, to
/// charge it. Who wants another man taps, as he does in defence.
bool InputCmdPool::isTapForMan(bool isGone) {
    InputCmd& pass = getCommand(Attack_Pass);
    if (!passesIfHeld || pass.isPressing()) return false;
    passesIfHeld = false;
    hasAskedForMan = isGone && pass.pStatus == InputStatus::Wait2Do && pass.pDurationDown <= blink;
    if (!hasAskedForMan) return false;
    getCommand(Defend_Switch).comeDue(pass.pDurationDown);
    pass.clear();
    return true;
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

/// Who has just passed cannot kick again: it is the receiver's first touch that his user asks for. Far from the goal the button of the shot
/// was a press for the ball. A tackle that is held his new man goes on with. Whoever had asked for another man has got him, and no pass as well.
void InputCmdPool::passOn(bool mayShoot) {
    if (hasAskedForMan) getCommand(Attack_Pass).clear();
    passesIfHeld = false;
    for (InputCmd& command : mCommands) {
        if (command.pType == InputType::Press_Down && command.isHeld) command.becomeDue();
        else if (!command.isForNextMan() || (command.pEnergyType == EnergyType::Shoot && !mayShoot)) command.clear();
    }
    mNoInputTime = 0;
}

void InputCmdPool::activeAll() {
    for (InputCmd& command : mCommands) command.waitForPress();
}

bool InputCmdPool::dropOlderKicks() {
    return std::ranges::any_of(mCommands, &InputCmd::charging) && dropKicksAfter(0);
}

bool InputCmdPool::dropKicksAfter(XNumber waited, bool onlyShots) {
    bool dropped = false;
    for (InputCmd& command : mCommands) {
        if (command.pType != InputType::Energy || command.pStatus != InputStatus::Wait2Do || command.waited < waited) continue;
        if (onlyShots && command.pEnergyType != EnergyType::Shoot) continue;
        command.clear();
        dropped = true;
    }
    return dropped;
}

void InputCmdPool::dropKicksFrom(XNumber ago, bool shotsToo) {
    for (InputCmd& command : mCommands)
        if (command.isKick() && command.pStatus == InputStatus::Wait2Do && command.age() > ago &&
            (shotsToo || command.pEnergyType != EnergyType::Shoot)) command.clear();
}

/// Who now wants the ball has thought better of passing it on.
void InputCmdPool::dropPasses() {
    for (InputCmd& command : mCommands) {
        const bool isPass = command.pType == InputType::Energy && command.pEnergyType != EnergyType::Shoot;
        if (isPass && command.pStatus == InputStatus::Wait2Do) command.clear();
    }
}

void InputCmdPool::startCommand(InputCmd& started, XNumber durTime, InputStatus status) {
    for (InputCmd& command : mCommands) {
        if (&command != &started) command.clear();
        command.letGo = !started.isHeld || command.mCodeVlue != started.mCodeVlue;
    }
    started.pStatus = status;
    mNoInputTime = durTime;
}
