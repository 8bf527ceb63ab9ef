#include "match/decisions/shots.h"

#include <algorithm>

#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"

XVector2 CheckBallPos(const Player& player, XVector2 ballPos) {
    const XNumber line = player.match->groundData->width / 2;
    if (ballPos.x > line) ballPos.x = line - (ballPos.x - line);
    else if (ballPos.x < -line) ballPos.x = -line + (-line - ballPos.x);
    return ballPos;
}

XNumber GetMinEnergy(const Player& player, XVector2 ballPos) {
    const XNumber distance = XVector2::Distance(ballPos, player.oppTeam->OwnDoor->getCenter());
    return XIntMath::Clamp(1.25_x * distance - XNumber::create_row(12293), 0, 25);
}
XNumber GetCorrectEnergy(const Player& player, XVector2 ballPos, XNumber inputEnergy) {
    return std::max(GetMinEnergy(player, ballPos), inputEnergy * 100);
}

XVector2 GetAutoShootDir(const Player& player, XVector2 ballPos, XVector2 inputDir) {
    const GoalDoor& goal = *player.oppTeam->OwnDoor;
    const XNumber halfWidth = XVector2::Distance(goal.upPosition(), goal.downPosition()) / 2 - XNumber::half;
    const XVector2 corner = goal.getCenter() + XVector2(0, XIntMath::Clamp(inputDir.y * 5, -halfWidth, halfWidth));
    return (corner - ballPos).normalized();
}

XVector3 GetKickVelocity(XVector2 kickDir, XNumber kickEnergy) {
    return kickDir.x0z() * (16 + kickEnergy / 10) + XVector3(0, kickEnergy / 20, 0);
}

KickResult GetShootResult(const Player& player, XVector2 inputDir, XNumber kickEnergy) {
    const XVector2 from = CheckBallPos(player, player.ball->position2D());
    KickResult result;
    result.v =
        GetKickVelocity(GetAutoShootDir(player, from, inputDir), std::max(GetMinEnergy(player, from), kickEnergy));
    return result;
}
