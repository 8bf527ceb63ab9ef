#pragma once
// How footballers of the match run without the ball, for rules that it shares with the coach mode.
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/player/questions.h"
#include "match/rules/support_points.h"
#include "match/team/full_mode.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "modules/goal_tables.h"

struct SupportRuns : FullMode {
    // ---- footballers ----

    static XVector2 target(const Player& player) { return player.motionEntity.pMoveTargetPoint.xz(); }
    static XVector2 wayPoint(const Player& player) { return player.motionEntity.pFreeMoveTempPoint.xz(); }
    static XVector2 headsFor(const Player& player) { return ::headsFor(player); }
    static XVector2 basePosition(const Player& player) { return GetBasePosition(player); }
    static XVector2 formationPlace(const Player& player) { return player.team->GetNoDelayedBasePosition(player); }
    static bool isAtBall(const Player& player) {
        const XGoalTypeEnum action = player.executionCom.mCurrentActionGoalType;
        return InCollection(action, ChildGoalType::IsTouchBall) ||
               InCollection(action, ChildGoalType::CannotControlBall);
    }
    static bool presses(const Player& player) {
        using enum XGoalHeadTypeEnum;
        constexpr XGoalHeadTypeEnum pressing[] = {Top_DefenceControllerComeUp, Top_DefenceControllerBlock,
                                                  Top_DefenceControllerKeepClose, Top_DefenceControllerBlockInBase,
                                                  Top_SideDefence};
        return contains(pressing, player.Goal());
    }

    // ---- the ball, and who has it ----

    static const Player* carrier(const Team& team) {
        return team.readyController() ? team.readyController() : team.GetControllPlayer();
    }
    static bool hasBall(const Team& team) {
        return team.match->authorityController && team.match->authorityController->team == &team;
    }
    static bool isBallRolling(const Team& team) {
        return team.match->ball->isStable() && team.match->authorityController;
    }
    static XVector2 ballPlace(const Team& team) { return team.match->ball->position2D(); }
    static XVector2 ballDirection(const Team& team) { return team.match->ball->curVelDirectionH; }
    static XVector2 ballVelocity(const Team& team) { return team.match->ball->GetAverageVector2(); }
};
