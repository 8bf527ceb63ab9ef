#pragma once
// What the user's or the tree's input asks of a footballer now.
#include "core/event.h"
#include "football/controls.h"
#include "match/fields.h"

struct InputCmd;
struct InputCmdPool;

/// Written by manual control and by tree actions; read by goals, motion states and the search for touches.
struct PlayerInput {
    Player* const own;
    explicit PlayerInput(Player* own) : own(own) {}

    XVector3 inputWord;                                ///< the direction on the pitch; zero for none
    XVector3 lastInputWorld;                           ///< a frame ago
    XVector3 chargingInputWorld;                       ///< where a kick is aimed until it is played: the last that was not zero before its button was up
    XNumber curEnergy;                                 ///< the charge, 0 to 1
    bool isCharging = false, lastIsCharging = false;   ///< `lastIsCharging`: before the last change
    bool pSpeedUp = false, pDefendDown = false;        ///< buttons that are held
    int code_gesture = 0;                              ///< a trick; 0 for none
    bool gestureHold = false, gestureHoldAttack = false;
    int kickCountTwoTeaseOne = 0;                      ///< the ball's touches when a give-and-go was asked for
    InputCmdPool* pInputCommandPool = nullptr;         ///< the user's commands, while he steers this footballer
    InputCmd* pCurentCommand = nullptr;
    Event<bool, XNumber> EventOnCharge;                ///< charging or not, and the charge: for the bar over his head
    FIELDS(PlayerInput,
        inputWord, lastInputWorld, chargingInputWorld, curEnergy, isCharging, lastIsCharging, pSpeedUp, pDefendDown,
        code_gesture, gestureHold, gestureHoldAttack, kickCountTwoTeaseOne)

    XVector3 pInputWorldDirection() const { return inputWord; }
    void setInputWorldDirection(XVector3 direction);
    void aimKick();                                    ///< where the stick points, from where he stands
    XNumber pEnergy() const { return curEnergy; }
    void setEnergy(XNumber energy);
    bool pIsCharging() const { return isCharging; }
    void setIsCharging(bool charging);

    const InputCmd* command(CmdType type) const;       ///< of the user who steers him; null without one
    bool isPressing(CmdType type) const;               ///< its button is held
    bool isPressing() const;                           ///< the present command's button is held
    bool isEnergyCmd() const;
    /// Seconds for which a finished charge has waited to be played.
    XNumber chargeFinishPassingTime() const;
    bool hasCommond() const;
    /// With a button that is up again. The kick waits for the ball, even while an opponent pokes at it.
    bool hasAskedForKick() const;
    void startExcutedCmd(XNumber durTime, InputStatus status);
    void Reset();
    /// The input is dropped: another footballer is steered, play has stopped, or a charge took too long.
    void clearAll();
};
