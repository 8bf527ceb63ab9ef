#pragma once
// What has just happened, for a few seconds: a line for a corner, a foul or an offside, and more for a goal.
#include "scripting/table.h"
#include "ui/framework/view.h"

struct BattleInfo;
struct PlayerPropertyConfigData;

struct FightWindow_battle_info final : UIView {
    void show(const BattleInfo&);
    void hideIn(float seconds) { seconds > 0 && left > 0 ? void(left = seconds) : hide(); }

  private:
    enum Part {
        line, lineTitle, lineText, card, lineBadge, lineSides, linePosition, goal, goalTitle, goalKind, goalName, goalPlace,
        goalTime, goalTeam, goalBadge, goalSides, goalPosition, goalCard, goalEffect
    };
    void onOpened() override { hide(); }
    void onLateUpdate() override;
    void hide();
    void showLine(const BattleInfo&);
    void showGoal(const BattleInfo&);
    void showSide(Part sides, Part position, const BattleInfo&);
    void displayFootballer(const PlayerPropertyConfigData& scorer);
    void write(Part part, const std::string& text) { component<engine::Label>(part)->text = text; }
    float left = 0;                                    ///< seconds
    ScriptTable cardTable;                             ///< draws the scorer's card, one for all goals
    bool hasCard = false;
    std::optional<vec3> home;                          ///< where the goal's panel comes to rest
};
