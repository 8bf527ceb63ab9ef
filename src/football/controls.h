#pragma once
// What a player's thumbs can ask for.
#include "serialization/fields.h"

/// Which set of buttons a side has. Those from 32 on belong to the tutorial.
ENUM(ControllMode,
    Attack = 1, Defend = 2, GoalKeeper = 3, ThrowIn = 4, DoorKick = 5, CornerKick = 6, Kickoff = 7,
    FreeKick_InDirect = 8, FreeKick_Direct = 9, FreeKick_Quick = 10, PenaltyKick = 11, PenaltyDefend = 12,
    FreeKick_Defend = 13, Defend_NoSwitch = 14, NewPlayer_Dribble = 32, NewPlayer_Pass = 33, NewPlayer_PassThrough = 34,
    NewPlayer_Shoot = 35, NewPlayer_Defend = 36, NewPlayer_Tackle = 37, NewPlayer_PassHigh = 38,
    NewPlayer_PassThroughHigh = 39, NewPlayer_ShootFlip = 40, NewPlayer_ShootLow = 41, NewPlayer_CornerKick = 42,
    NewPlayer_Tactical_CornerKick = 43, PenaltyDefend_HideUI = 44, NewPlayer_Shoot_Fantacy = 45,
    NewPlayer_Defend_Notice = 46, NewPlayer_SideDefend = 47, NewPlayer_OnlyMove = 48, NewPlayer_HideUI = 49)

/// The buttons of all modes.
ENUM(CmdType,
    Attack_SpeedUp, Attack_Pass, Attack_PassHigh, Attack_PassThrough, Attack_PassThroughHigh, Attack_Shoot,
    Attack_ShootFlip, Attack_ShootLow, Defend_SpeedUp, Defend_Switch, Defend_Defend, Defend_DefendHelp, Defend_DefendGo,
    Defend_Tackle, Goalkeeper_PutDown, GoalKeeper_Throw, GoalKeeper_BigFoot, Door_Pass, Door_PassHigh, Corner_Pass,
    Corner_PassHigh, Corner_KickSupplyNear, Penalty_Shoot, Free_Pass_InDirect, Free_PassHigh_InDirect, Free_Pass_Direct,
    Free_PassHigh_Direct, Free_Shoot_Direct, Free_Pass_Quick, Free_Defend_SpeedUp, Free_Defend_Switch, Throwin_Throw,
    KickOff, NewPlayer_Dribble, NewPlayer_Pass, NewPlayer_PassThrough, NewPlayer_Shoot, NewPlayer_Defend,
    NewPlayer_Tackle, NewPlayer_Tackle_SpeedUp, NewPlayer_PassHigh, NewPlayer_PassThroughHigh, NewPlayer_ShootFlip,
    NewPlayer_ShootLow, NewPlayer_Corner_Pass, NewPlayer_Corner_PassHigh, NewPlayer_Corner_Pass_Tactical,
    NewPlayer_Corner_Supply, NewPlayer_Shoot_Fantacy, NewPlayer_Defend_Notice, NewPlayer_SideDefend, Attack_Hold,
    Defend_Move, Attack_PassFast)

/// How a button acts.
ENUM(InputType, Hold, Press_Up, Press_Down, Energy)

ENUM(EnergyType, Normal = 0, Shoot = 3, HighPass = 4)

ENUM(InputStatus, Down, Up, Wait2Do, Doing, DoingEneygy, Done)

/// What a control on the screen asks for, and how it is labelled.
struct CmdValue {
    std::string bigName, smallName;
    int cmdCode = 0;
    FIELDS(CmdValue, bigName, smallName, cmdCode)
};
