#pragma once
// Windows that tell something about the match and take no part in it: who plays, the score at kick-off and at the end, the
// figures of the first half; and the button that cuts such moments short.
#include "core/property.h"
#include "football/sides.h"
#include "ui/framework/view.h"

class GameCamera;
class InputManager;
class MatchRender;
struct GameMatch;
struct MatchTeam;

/// Every window of a match is opened with this.
struct MatchShown {
    GameMatch* match = nullptr;                        ///< to listen to and to read: only commands change it
    InputManager* input = nullptr;
    bool isPlayBack = false;
    const MatchRender* render = nullptr;
    const GameCamera* camera = nullptr;
    XProperty<bool>* pause = nullptr;                  ///< while it is set, nothing goes on
};

struct MatchWindow : UIWindow {
    void setParam(const std::any& param) override { if (auto* given = std::any_cast<MatchShown>(&param)) shown = *given; }

  protected:
    void write(int place, const std::string& text) { component<engine::Label>(place)->text = text; }
    const MatchTeam& team(TeamCamp camp) const;
    MatchShown shown;
};
void registerBanners();
