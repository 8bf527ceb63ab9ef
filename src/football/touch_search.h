#pragma once
// A touch of the ball is an animation whose foot, head or hand meets the ball. What the searches for one that fits are
// asked for.
#include "serialization/fields.h"

/// Which path of the ball counts.
ENUM(BallPathType, Normal, Old, Fake)

ENUM(Area3dFitSpeedType, FitNone, FitFirst, FitSecond)

/// The tables of dribbling touches.
ENUM(DribbleCfgType,
    Normal, Protect, Stop, CloseDefencer, CloseLine, Gesture, NoCtrl, Shove, Train, CtrlSpeed, AttackStop,
    DribbleContinue, Spike, SpikeNoCtrl, LowFreq, AfterFake)

ENUM(DribbleFootType, UseFootOnly, UseFootPrefer, LeftPrefer, RrightPrefer, LeftOnly, RightOnly)

ENUM(DribblePlanType, Normal, LowFreq, AfterFake)

/// To which side a touch may be bent.
ENUM(CheatAccess, All, LeftOnly, RightOnly, ZeroOnly)

/// How the touches that the last stop of the ball suggests count.
ENUM(StopAfterType, Normal, Only, Prefer)

/// The tables of steals.
ENUM(StealMode, Auto = 1, Manual, Dribble, Empty, Pass)

/// Whether the ball's owner is blocked.
ENUM(StealBlock, Unblock = 1, Block)

/// The direction in which the ball moves, in classes of 22.5 degrees.
ENUM(StealAngle,
    Angle_0_45_half = 1, Angle_0_45, Angle_45_90_half, Angle_45_90, Angle_90_135_half, Angle_90_135, Angle_135_180_half,
    Angle_135_180, Angle_m180_m135_half, Angle_m180_m135, Angle_m135_m90_half, Angle_m135_m90, Angle_m90_m45_half,
    Angle_m90_m45, Angle_m45_0_half, Angle_m45_0)
