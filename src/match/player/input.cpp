#include "match/game_match.h"
#include "match/input/input_commands.h"
#include "match/player/player.h"
#include "match/team/match_team.h"

/// His user has asked for another man, and pointed at him while the button was down.
static bool asksForMan(const InputCmdPool& commands) {
    return commands.hashCommand(CmdType::Defend_Switch) || commands.hashCommand(CmdType::Free_Defend_Switch);
}

void PlayerInput::setInputWorldDirection(XVector3 direction) {
    inputWord = direction;
    if (pInputCommandPool && asksForMan(*pInputCommandPool)) return;
    // A kick whose button is up has its aim, and the stick says where to run next. Who presses again aims anew.
    const bool isAimed = hasAskedForKick() && chargingInputWorld != XVector3::zero;
    if (direction != XVector3::zero && !isAimed) aimKick();
}

/// The game has given him this man just as he asked for another one: until he can have seen that, his thumb points from the man before.
static bool pointsFromBefore(const Player& player) {
    const InputCmd* const other = player.pInputInfo.command(CmdType::Defend_Switch);
    if (!other || !player.team) return false;
    const XNumber held = other->pDurationDown, steered = player.match->realTimePassed - player.team->switchCoolTimer;
    return other->isPressing() && held > SyncSetting::interval && held <= blink && steered < held;
}

void PlayerInput::aimKick() {
    if (inputWord != XVector3::zero && chargingInputWorld != XVector3::zero && pointsFromBefore(*own)) return;
    chargingInputWorld = inputWord;
    if (pInputCommandPool) pInputCommandPool->aimedFrom = own->position2D();
}

void PlayerInput::setEnergy(XNumber energy) {
    if (energy == curEnergy) return;
    curEnergy = energy;
    EventOnCharge(isCharging, energy);
}

void PlayerInput::setIsCharging(bool charging) {
    if (charging == isCharging) return;
    isCharging = charging;
    if (charging || (lastIsCharging && curEnergy == 0)) EventOnCharge(isCharging, curEnergy);
    lastIsCharging = isCharging;
    const bool isForMan = own->team && own->team->isNeedManualSwitch;      // the same aim says whom he wants instead
    if (!isCharging && !hasAskedForKick() && !isForMan) chargingInputWorld = XVector3::zero;
}

const InputCmd* PlayerInput::command(CmdType type) const {
    return pInputCommandPool ? &pInputCommandPool->getCommand(type) : nullptr;
}

bool PlayerInput::isPressing(CmdType type) const {
    const InputCmd* const one = command(type);
    return one && one->isPressing();
}
bool PlayerInput::isPressing() const { return pCurentCommand && pCurentCommand->isPressing(); }
bool PlayerInput::isEnergyCmd() const { return pCurentCommand && pCurentCommand->pType == InputType::Energy; }
bool PlayerInput::hasAskedForKick() const { return pInputCommandPool && pInputCommandPool->waitingKick(); }
bool PlayerInput::hasCommond() const { return pInputCommandPool && pInputCommandPool->hashCommand(); }

XNumber PlayerInput::chargeFinishPassingTime() const {
    return isEnergyCmd() && pCurentCommand->pStatus == InputStatus::Wait2Do ? pCurentCommand->pDurationWait2Do : 0;
}

void PlayerInput::startExcutedCmd(XNumber durTime, InputStatus status) {
    if (pInputCommandPool && pCurentCommand) pInputCommandPool->startCommand(*pCurentCommand, durTime, status);
}

void PlayerInput::Reset() {
    inputWord = {};
    curEnergy = 0;
    setIsCharging(false);
    lastIsCharging = pSpeedUp = pDefendDown = false;
    kickCountTwoTeaseOne = 0;
    if (pInputCommandPool) pInputCommandPool->clearAll();
    EventOnCharge(isCharging, curEnergy);
}

void PlayerInput::clearAll() {
    if (pInputCommandPool) pInputCommandPool->clearAll();
    lastInputWorld = inputWord = {};
    setEnergy(0);
    setIsCharging(false);
    pSpeedUp = pDefendDown = gestureHold = gestureHoldAttack = false;
    own->executionCom.energyChargingType = EnergyChargingType::None;
    code_gesture = 0;
    EventOnCharge(isCharging, curEnergy);
    pCurentCommand = nullptr;
}
