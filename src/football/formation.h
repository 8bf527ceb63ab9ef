#pragma once
// A formation has eleven points. Each lies on a line, from the goalkeeper to the front, and on a side of the pitch.
#include "serialization/fields.h"

ENUM(FormationPoint, Zero, One, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, None = 26)

/// `AllLine` matches every line.
ENUM(FormationLine, GKLine, BackLine, BackMiddleLine, MiddleLine, FrontMiddleLine, FrontLine, AllLine)

/// `AllPosition` matches every side.
ENUM(FormationSide, RightPosition, RightMiddlePosition, MiddlePosition, LeftMiddlePositon, LeftPosition, AllPosition)

/// A footballer's three slots: where he plays now, where the line-up put him, and where role swaps put him.
ENUM(FormationState, FormationCurrent, FormationOrigion, FormationOrigionRuning)

/// The places of point, line and side in the tables' rank lists.
ENUM(FormationType, Index, Line, Side)

/// The position that a footballer learnt, as his card names it.
ENUM(FormationPosition, LW, CF, RW, RS, ST, LS, CDM, LM, CM, RM, CAM, LB, CB, RB, LWB, RWB, GK, Max, None)

ENUM(PlayerFormationPositionSimple, None, GK, BackCourt, Midfield, FrontCourt)

constexpr PlayerFormationPositionSimple GetPlayerFormationPositionSimple(FormationPosition position) {
    using enum FormationPosition;
    if (position >= LW && position <= LS) return PlayerFormationPositionSimple::FrontCourt;
    if (position >= CDM && position <= CAM) return PlayerFormationPositionSimple::Midfield;
    if (position >= LB && position <= RWB) return PlayerFormationPositionSimple::BackCourt;
    return position == GK ? PlayerFormationPositionSimple::GK : PlayerFormationPositionSimple::None;
}

/// A footballer's slot.
struct Formation {
    FormationPoint formationPoint = FormationPoint::Zero;
    FormationLine formationLine = FormationLine::GKLine;
    FormationSide formationSide = FormationSide::RightPosition;
    FIELDS(Formation, formationPoint, formationLine, formationSide)
};

/// Asks whether one of a footballer's slots lies on a line and side.
struct FormationConfig {
    FormationState state = FormationState::FormationCurrent;
    FormationLine line = FormationLine::GKLine;
    FormationSide side = FormationSide::RightPosition;
    FIELDS(FormationConfig, state, line, side)
};

/// The same question, asked only in some formations.
struct FormationConfigSuit {
    FormationConfig configs;
    std::vector<int> formations;
    FIELDS(FormationConfigSuit, configs, formations)
};
