#pragma once
// A footballer's attributes, the named buffs that change them for a while, and the situations in which special moves
// help him.
#include "serialization/fields.h"

/// Also the order of the attributes in a footballer's card. "porgress" is a key of stored data.
ENUM(PropertyType,
    strong, sp, accelerate, speed, jump, flexible, balance, tackling, dribble, controlball, mark, steals, passcross,
    passshort, passlong, shoot, shootlong, shoothigh, shootstrong, radian, head, freekick, penalty, tactical, station,
    view, reaction, porgress, gk_bigfoot, gk_saveball, gk_controlball, gk_station, gk_reaction, max)

ENUM(BuffId,
    None = 0, ShoveEventSpeed = 1006, Activity_FarShoot_GK = 1009, Activity_FarShoot_Shoot = 1010,
    ClearanceAcrobatics = 1020, StopBallBreakSpeed = 1016, shoveEventPasscross = 1018, ShootFirst = 1026,
    NoSuitFoot = 1020, KickFirst = 1025, AutoDifficulty = 5005)

ENUM(SpmoveLogicId,
    FancySpmove = 999, ShootDown = 1009, ShootFish = 1010, BackPass = 1011, PassCrossAccurate = 1013,
    PassOneKick = 1014, PassStrong = 1015, PassLowEquation = 1016, Head = 1019, ShootLongKick = 1020, ShootFirst = 1022,
    ShootAcrobatics = 1023, ClearanceAcrobatics = 1027, BattleSpirit = 1029, ThrowBallLong = 1031,
    ShootLowEquation = 1032, SuperCandidate = 1030, SwantonBomb = 1035, PenltyCatchSuper = 1036, PenltyKickSuper = 1037,
    ScalpelSpeed = 1038, GoldDefense = 1039, YesMan = 1040, SlideTackleSuper = 1041, PettyAction = 1042, AttGK = 1043,
    DefGK = 1044, EyeFastChips = 1045)
