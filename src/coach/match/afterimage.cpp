#include "coach/match/afterimage.h"

#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "match/rules/lagging_ball.h"

void CFootBallAfterimg::reset(const CGameMatch& match, XVector2 ball) {
    positionAttack = positionDefenceAMB = positionDefenceBMB = ball;
    positionDefenceA = heldOnLine(match.TeamA.get(), ball);
    positionDefenceB = heldOnLine(match.TeamB.get(), ball);
}

void CFootBallAfterimg::onLogicUpdate(const CGameMatch& match, XVector2 ball) {
    if (lastState != match.GameStateType()) {
        lastState = match.GameStateType();
        return reset(match, ball);
    }
    const CCommonConfig& settings = CCommonConfig::Singleton();
    const auto chase = [&](XVector2& point, XVector2 target, const BallAftering& limits, bool fromLeft) {
        const XNumber goalLine = match.groundData->width / 2;
        point = chaseBall(point, target, limits, fromLeft ? -goalLine : goalLine);
    };
    chase(positionAttack, ball, settings.ballAfteringAttack, true);
    chase(positionDefenceA, heldOnLine(match.TeamA.get(), ball), settings.ballAfteringDefence, true);
    chase(positionDefenceB, heldOnLine(match.TeamB.get(), ball), settings.ballAfteringDefence, true);
    chase(positionDefenceAMB, ball, settings.ballAfteringDefenceMB, match.TeamA->isLeft());
    chase(positionDefenceBMB, ball, settings.ballAfteringDefenceMB, match.TeamB->isLeft());
}
