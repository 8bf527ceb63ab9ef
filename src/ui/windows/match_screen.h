#pragma once
// The match as it is seen and handled: its cameras and cuts, and the windows over it.
#include "presentation/match_on_screen.h"
#include "presentation/match_render.h"
#include "ui/windows/banners.h"
#include "ui/windows/fight_window.h"
#include "ui/windows/shoot_out.h"

struct MatchScreen : MatchOnScreen {
    void openWindow(std::string_view name) override;
    void closeWindow(std::string_view name) override;
    void showWindow(std::string_view name, bool isShown) override;
    void coverPicture(bool black) override;
    void showTopBar(bool shown) override { if (FightWindow* const open = window()) open->showOrHideTop(shown && !penaltyBar()); }
    void UICrossFade01(bool enter) override;
    void UICrossFade02(bool enter) override;
    void showBattleInfo(const BattleInfo& info) override { if (FightWindow* const open = window()) open->showBattleInfo(info); }
    void hideBattleInfo(XNumber seconds) override { if (FightWindow* const open = window()) open->hideBattleInfo(float(seconds)); }
    void warnOfPassivePlay(const std::string& text, const MatchTeam&, XNumber seconds) override;
    void showPenaltyKick(TeamCamp camp, int number) override;
    void showSuddenDeath() override { if (PenaltyBar* const bar = penaltyBar()) bar->HidePenaltyGoal1(); }
    void showTip(std::string_view key) override;
    void openChat(bool open) override;                 ///< who only watches has nobody to talk to
    void showMinimap(bool isShown) override;
    void showMinimapBackground(bool shown) override { if (Minimap* const map = render ? render->minimap() : nullptr) map->setBackActive(shown); }

    void closeWindows();                               ///< all that belong to a match
    const MatchRender* render = nullptr;               ///< while there is one
    MatchShown shown;                                  ///< what its windows are told

  private:
    void allowTouches(bool allowed) override;
    static FightWindow* window();
    static PenaltyBar* penaltyBar();                   ///< during a shoot-out
    void showMapAndNames(bool shown);
    bool isFaded = false;                              // a scene is only looked at: a replay's end brings no names back
};
void registerMatchWindows();
