#include "match/player/users_man.h"

#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/game_match.h"
#include "match/input/input_commands.h"
#include "match/team/match_team.h"
#include "modules/goal_tables.h"

// ---- what his user asks of him ----

bool isAskedByUser(const Player& player) {
    return player.IsManualControll() && (player.HasInputDirection() || player.pInputInfo.hasCommond());
}

bool isAskedInPlay(const Player& player) { return isAskedByUser(player) && isUsersInPlay(*player.team); }

bool runsWhereAsked(const Player& player) { return isAskedInPlay(player) && player.Goal() != XGoalHeadTypeEnum::Top_GetBall; }

/// Lessons rely on the usual touches.
static bool isOpenPlay(const GameMatch& match) {
    return match.GameStateType() == MatchStateEnum::eRunning && !match.IsMatchNewbie();
}

bool isSteeredInPlay(const Player& player) { return player.IsManualControll() && isOpenPlay(*player.match); }

bool kicksAtOnce(const Player& player) {
    if (isHurriedByUser(player))
        return isPrompt(player) && InCollection(player.executionCom.inputGoalType, HeadGoalType::AllPass) &&
               !player.ball->IsHighBallNow && isOpenPlay(*player.match);
    return isSteeredInPlay(player) && player.pInputInfo.isEnergyCmd();
}

bool isToRun(const Player& player) { return isSteeredInPlay(player) && player.HasInputDirection() && !kicksAtOnce(player); }

bool tacklesAtOnce(const Player& player) {
    const InputCmd* const tackle = player.pInputInfo.command(CmdType::Defend_Tackle);
    return tackle && tackle->need2do() && player.IsManualControll();
}

// ---- a user's pass ----

bool isUsersInPlay(const MatchTeam& team) {
    return team.controllerType == ControllerType::Manual && team.match->GameStateType() == MatchStateEnum::eRunning;
}

bool isOwnPass(const MatchTeam& team) {
    const Player* const kicker = team.match->ball->pLastKickPlayer();
    return kicker && kicker->team == &team && (team.match->ball->lastKickIsPass() || team.match->lastPassPlayer == kicker);
}

bool getsUsersPass(const Player& player) {
    if (!player.team) return false;                    // a referee
    const MatchTeam& team = *player.team;
    return isUsersInPlay(team) && &player == team.readyController() && &player != team.controllPlayer && isOwnPass(team) &&
           player.ID == team.match->ball->lastKickParam.receiverID;    // and is no defender who would come next
}

bool runsForUser(const Player& player) { return player.IsManualControll() || getsUsersPass(player); }

/// He will not have run past the place by the time the ball has rolled there.
static bool isOnHisRun(const Player& player) {
    constexpr int spare = 1;                           // metres
    Football& ball = *player.ball;
    if (isOverHeads(ball)) return true;
    const XVector2 run = player.motionEntity.recordVelocity, place = ball.lastKickParam.targetPoint2D();
    const XNumber time = ball.GetBallRunTimeByDistance(XVector2::Distance(ball.position2D(), place));
    return run.magnitude() * time < XVector2::Dot(place - player.position2D(), run.normalized()) + spare;
}

bool awaitsUser(const Player& player) {
    return getsUsersPass(player) && XVector2::Dot(player.motionEntity.recordVelocity, player.team->GetForwardDir()) > 2 &&
           player.team->controllPlayer == player.ball->pLastKickPlayer() && isOnHisRun(player);
}

// ---- computers' men against a user ----

static bool isAgainstUser(const MatchTeam& side) {
    using enum ControllerType;
    return side.controllerType == AI && side.oppTeam && side.oppTeam->controllerType == Manual;
}

bool isHurriedByUser(const Player& man) { return man.team && isAgainstUser(*man.team); }

/// 0 up to a level, 1 at 15.
static XNumber skillAbove(const MatchTeam& side, int beginner) {
    return isAgainstUser(side) ? XIntMath::Clamp01(XNumber(side.autoDiff().dynamicAtt - beginner) / (15 - beginner)) : 0;
}

XNumber skillAgainstUser(const MatchTeam& side) { return skillAbove(side, 4); }
XNumber guardAgainstUser(const MatchTeam& side) { return skillAbove(side, 2); }

bool runsAtUser(const Player& man) {
    return man.team && man.team->GetControllPlayer() == &man && skillAgainstUser(*man.team) > 0;
}

// ---- prompt ----

bool isPrompt(const Player& man, Rivals rivals) {
    if (runsForUser(man)) return true;
    if (rivals != Rivals::ByRank) return rivals == Rivals::All ? isHurriedByUser(man) : runsAtUser(man);
    if (!isHurriedByUser(man) || man.team->GetControllPlayer() != &man) return false;
    const int men = 3 * (man.team->autoDiff().dynamicAtt - 1);              // beginners have none
    return int(man.formationCurrent.formationPoint) > 10 - men;
}
