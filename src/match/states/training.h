#pragma once
// States of practices. In the tutorial the match itself says what happens.
#include "football/goal_types.h"
#include "match/states/match_state.h"

struct MatchState_Newbie final : MatchBaseState {
    void OnEnter() override;
};

/// One against one: an attacker, a goalkeeper and perhaps a defender. All others wait far outside.
struct MatchState_SigleTrainning final : MatchBaseState {
    ENUM_INSIDE(SubState, waitDeploy, deployed, done)
    SubState state = SubState::waitDeploy;
    FIELDS_WITH_BASE(MatchState_SigleTrainning, MatchBaseState, state)

    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;

  private:
    void placeUsersSide(MatchTeam& team);
    void placeOthers(MatchTeam& team);
    void takePart(Player& player, XVector2 where, int logic, XGoalHeadTypeEnum goal);
    void rest(Player& player, XVector2 where);
    void giveBall(Player& player, XGoalHeadTypeEnum goal, int logic);
};
