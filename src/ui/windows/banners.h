#pragma once
// Windows that tell something about the match and take no part in it: who plays, the score at kick-off and at the end,
// the figures of the first half; and the button that cuts such moments short.
#include "core/property.h"
#include "football/sides.h"
#include "ui/framework/view.h"

class GameCamera;
class InputManager;
class MatchRender;
class PictureCover;
struct CGameMatch;
struct GameMatch;
struct MatchStatiticsData;
struct MatchTeam;
struct TeamInfo;

/// Every window of a match is opened with this.
struct MatchShown {
    GameMatch* match = nullptr;                        ///< to listen to and to read: only commands change it
    InputManager* input = nullptr;
    bool isPlayBack = false;
    const MatchRender* render = nullptr;
    const GameCamera* camera = nullptr;
    XProperty<bool>* pause = nullptr;                  ///< while it is set, nothing goes on
    const PictureCover* cover = nullptr;               ///< what hides a cut between two scenes. Windows lie over it
    const CGameMatch* coachMatch = nullptr;            ///< in place of all this. It opens only windows that know it
    std::function<void()> leaveCoachMatch = {};
};

/// What windows tell about a side, of either kind of match.
struct ShownSide {
    const std::string& name;
    const TeamInfo& info;
    const MatchStatiticsData& statistics;
    int score;                                         ///< goals, and those of a shoot-out
};

struct MatchWindow : UIWindow {
    void setParam(const std::any& param) override {
        if (auto* given = std::any_cast<MatchShown>(&param)) shown = *given;
    }

  protected:
    void write(int place, const std::string& text) { component<engine::Label>(place)->text = text; }
    const MatchTeam& team(TeamCamp camp) const;
    bool showsMatch() const { return shown.match || shown.coachMatch; }
    ShownSide side(TeamCamp camp) const;
    void showClubs() const;                            ///< see "ui/windows/badge.h"
    MatchShown shown;
};
/// A page over the match, for whoever has something to say that ends it.
struct FightOverWindow final : MatchWindow {
    static constexpr const char* path = "UI/Fight/FightOverWindow";
    struct Argment { MatchShown shown; std::string content; };
    void setParam(const std::any& given) override {
        if (auto* all = std::any_cast<Argment>(&given)) mModel = *all, shown = all->shown;
    }
    void onOpened() override;

  private:
    Argment mModel;
};

/// What a stadium adds around the picture of play. The stadium names its template: see `PlaygroundEffectConfigData`.
struct FightExtraWindow final : MatchWindow {
    void onLateUpdate() override;
};

void registerBanners();
