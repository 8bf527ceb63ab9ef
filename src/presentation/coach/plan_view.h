#pragma once
// For developers: how a coach match stands, and at the right edge of the picture the entry of the script that it plays
// now. The switch `Coach_Display_EventCurrent` shows both. A test run has no other picture, and always tells how it stands.
#include <functional>

#include "engine/node.h"

struct CGameMatch;

struct CoachPlanView : engine::Component {
    const CGameMatch* match = nullptr;
    std::function<std::vector<std::string>()> more;    ///< lines that stand below how the match does
    void debugGui() override;

  private:
    void showMatch() const;
};
