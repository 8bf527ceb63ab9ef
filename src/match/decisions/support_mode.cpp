#include "match/decisions/support_mode.h"

#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/game_match.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "modules/goal_tables.h"

XVector2 SupportRuns::target(const Player& player) { return player.motionEntity.pMoveTargetPoint.xz(); }
XVector2 SupportRuns::wayPoint(const Player& player) { return player.motionEntity.pFreeMoveTempPoint.xz(); }
XVector2 SupportRuns::headsFor(const Player& player) { return ::headsFor(player); }
XVector2 SupportRuns::basePosition(const Player& player) { return GetBasePosition(player); }
XVector2 SupportRuns::formationPlace(const Player& player) { return player.team->GetNoDelayedBasePosition(player); }

bool SupportRuns::isAtBall(const Player& player) {
    const XGoalTypeEnum action = player.executionCom.mCurrentActionGoalType;
    return InCollection(action, ChildGoalType::IsTouchBall) || InCollection(action, ChildGoalType::CannotControlBall);
}

bool SupportRuns::presses(const Player& player) {
    using enum XGoalHeadTypeEnum;
    constexpr XGoalHeadTypeEnum pressing[] = {Top_DefenceControllerComeUp, Top_DefenceControllerBlock, Top_DefenceControllerKeepClose,
                                              Top_DefenceControllerBlockInBase, Top_SideDefence};
    return contains(pressing, player.Goal());
}

const Player* SupportRuns::carrier(const Team& team) { return team.readyController() ? team.readyController() : team.GetControllPlayer(); }
bool SupportRuns::hasBall(const Team& team) {
    return team.match->authorityController && team.match->authorityController->team == &team;
}
bool SupportRuns::isBallRolling(const Team& team) { return team.match->ball->isStable() && team.match->authorityController; }
XVector2 SupportRuns::ballPlace(const Team& team) { return team.match->ball->position2D(); }
XVector2 SupportRuns::ballDirection(const Team& team) { return team.match->ball->curVelDirectionH; }
XVector2 SupportRuns::ballVelocity(const Team& team) { return team.match->ball->GetAverageVector2(); }
