/*
 * Moves the points that formations take for the ball. A new match state sets them afresh and ends
 * that frame's work; otherwise they chase their targets under the limits of `FootballConfig`. The
 * two defence points aim at what `heldOnLine` makes of the ball, the other four at the ball
 * itself.
 */
#include "match/ball/afterimage.h"

#include "config/settings/ball.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/rules/lagging_ball.h"
#include "match/team/match_team.h"

// A missing team counts as left, because the midfield and attack points are moved without asking
// whether their team exists.
static bool isLeft(const MatchTeam* team) { return !team || team->isLeft(); }

void FootBallAfterimg::reset(const GameMatch& match, XVector2 ball) {
    positionAttackA = positionAttackB = positionDefenceAMB = positionDefenceBMB = ball;
    positionDefenceA = heldOnLine(match.TeamA.get(), ball);
    positionDefenceB = heldOnLine(match.TeamB.get(), ball);
}

void FootBallAfterimg::onLogicUpdate(const GameMatch& match, XVector2 ball) {
    if (lastState != match.GameStateType()) {
        lastState = match.GameStateType();
        // The man whom a user gets with his corner is still on his old way, perhaps to the other end: it says nothing of the ball yet.
        const bool isUsers = match.GetAttackTeam()->controllerType == ControllerType::Manual;
        return reset(match, isUsers ? match.ball->GetBasePositionPre() : ball);
    }
    const FootballConfig& settings = FootballConfig::Singleton();
    const auto chase = [&](XVector2& point, XVector2 target, const BallAftering& limits, bool fromLeft) {
        const XNumber goalLine = match.groundData->width / 2;
        // The pitch's middle is 0, so a width of 105 puts the goal lines at -52.5 and 52.5.
        // `fromLeft` picks the negative one.
        point = chaseBall(point, target, limits, fromLeft ? -goalLine : goalLine);
    };
    const MatchTeam *a = match.TeamA.get(), *b = match.TeamB.get();
    // Without a team there is no line to hold, and its defence point rests.
    if (a) chase(positionDefenceA, heldOnLine(a, ball), settings.ballAfteringDefence, true);
    if (b) chase(positionDefenceB, heldOnLine(b, ball), settings.ballAfteringDefence, true);
    chase(positionDefenceAMB, ball, settings.ballAfteringDefenceMB, isLeft(a));
    chase(positionDefenceBMB, ball, settings.ballAfteringDefenceMB, isLeft(b));
    // Attackers are measured from the other end: for a left team the goal line passed on is the
    // positive one, opposite to that of its defence.
    chase(positionAttackA, ball, settings.ballAfteringAttack, !isLeft(a));
    chase(positionAttackB, ball, settings.ballAfteringAttack, !isLeft(b));
}
