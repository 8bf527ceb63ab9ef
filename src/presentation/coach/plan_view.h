#pragma once
// For developers: the entry of the script that a coach match plays now, at the right edge of the picture. The switch
// `Coach_Display_EventCurrent` shows it.
#include "engine/node.h"

struct CGameMatch;

struct CoachPlanView : engine::Component {
    const CGameMatch* match = nullptr;
    void debugGui() override;
};
