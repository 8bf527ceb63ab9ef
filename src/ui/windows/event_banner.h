#pragma once
// What has just happened, for a few seconds: a line for a corner, a foul or an offside, and more for a goal.
#include "ui/framework/view.h"

struct BattleInfo;

struct FightWindow_battle_info final : UIView {
    void show(const BattleInfo&);
    void hideIn(float seconds) { seconds > 0 && left > 0 ? void(left = seconds) : hide(); }

  private:
    enum Part {
        line, lineTitle, lineText, card, lineBadge, goal, goalTitle, goalKind, goalName, goalPlace, goalScore,
        goalTime, goalTeam, goalBadge, goalStars, goalEffect
    };
    void onOpened() override { hide(); }
    void onLateUpdate() override;
    void hide();
    void showLine(const BattleInfo&);
    void showGoal(const BattleInfo&);
    void write(Part part, const std::string& text) { component<engine::Label>(part)->text = text; }
    float left = 0;                                    ///< seconds
    std::optional<vec3> home;                          ///< where the goal's panel comes to rest
};
