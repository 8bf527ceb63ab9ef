#include "match/input/button_mode.h"

#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/ball_line.h"
#include "match/game_match.h"
#include "match/team/match_team.h"

namespace {

/// His user steers him in play.
bool isInPlay(const Player* steered) {
    return steered && steered->IsManualControll() && steered->match->GameStateType() == MatchStateEnum::eRunning;
}

/// And the ball is within his reach.
bool isAtBall(const Player* steered, XNumber reach = 1.5_x) {
    return isInPlay(steered) && XVector2::Distance(steered->position2D(), steered->ball->position2D()) < reach;
}

/// He has played it last, and nobody has it, though an opponent may be quicker at it: his user has seen him win it, and wants to
/// play on.
bool hasWonIt(const MatchTeam& team) {
    const Player* const steered = team.GetControllPlayer();
    return isAtBall(steered) && steered->ball->pLastKickPlayer() == steered && !steered->ball->controlledPlayer() &&
           !steered->ball->CheckKickType(BallKickType::Capsule);
}

/// His side has shot, or goalkeeper or woodwork has kept it out, and nobody has the ball yet: who presses the button of the shot
/// wants it in the net.
bool isRebound(const MatchTeam& team) {
    constexpr XNumber near = 16, far = 35;             // metres
    const Player* const steered = team.GetControllPlayer();
    if (!isAtBall(steered, far) || steered->ball->controlledPlayer()) return false;
    const Football& ball = *steered->ball;
    const Player* const kicker = ball.pLastKickPlayer();
    const bool isOffPost = ball.CheckKickType(BallKickType::PostBounceKick);
    if (kicker && kicker->team == &team) return isOffPost || ball.CheckKickType(BallKickType::Shoot);
    return (isOffPost || ball.LastKickType() == BallKickType::CatchingBallKeepOff) && isAtBall(steered, near) &&
           kicker == team.oppTeam->GetPlayer(FormationPoint::Zero);
}

/// Nobody has it, and an opponent's foot was not at it last.
bool isNobodys(const Football& ball, const MatchTeam& team) {
    const Player* const kicker = ball.pLastKickPlayer();
    return !ball.controlledPlayer() && kicker && (kicker->team == &team || ball.CheckKickType(BallKickType::Capsule));
}

/// In a duel the ball is theirs and his in turn, several times a second, and who gets one that nobody has changes with each of
/// its bounces. No thumb could follow: a user keeps the buttons of attack until it has been lost for a moment, or an opponent is
/// off with it. So he does while his man's foot is on its way to win it back, and while it drops beside him and nobody has it
/// yet.
bool isStillFoughtFor(const MatchTeam& team) {
    const Player* const steered = team.GetControllPlayer();
    const Football& ball = *team.match->ball;
    const bool isLoose = ball.pLastKickPlayer() && !ball.controlledPlayer(), isThere = isAtBall(steered);
    const XNumber patience = isNobodys(ball, team) ? 0.6_x : 0.3_x;            // seconds
    return team.pControllMode.getProperty() == ControllMode::Attack && (isLoose ? isInPlay(steered) : isThere) &&
           (team.match->realTimePassed - team.time_attackMode < patience || isReachingForBall(*steered) || (isLoose && isThere));
}

/// One of his side may get a ball that it has not played yet, but an opponent has it, or may get it, too, or it is a long one,
/// and the steered man is not about to get it: until that is settled his user still defends. What their goalkeeper has kept out
/// is anybody's.
bool isStillTheirs(const MatchTeam& team) {
    constexpr int soon = 1;                            // seconds
    Player* const steered = team.GetControllPlayer();
    if (team.pControllMode.getProperty() == ControllMode::Attack || !isInPlay(steered)) return false;
    const Football& ball = *steered->ball;
    const Player *const kicker = ball.pLastKickPlayer(), *const holder = ball.controlledPlayer();
    if (!kicker || (kicker->team == &team && !ball.CheckKickType(BallKickType::Capsule)) || isRebound(team)) return false;
    if (holder) return holder->team != &team;
    const bool isOver = isOverHeads(ball),
               isLong = isOver || ball.CheckKickType(BallKickType::HandThrow) || ball.CheckKickType(BallKickType::BigFoot);
    return (isLong && timeToBall(*steered) > soon) || (!isOver && team.oppTeam->haveGetBallPlayer);
}

}  // namespace

void setButtonMode(MatchTeam& team, ControllMode chosen) {
    const bool playsOn = chosen == ControllMode::Defend && (hasWonIt(team) || isRebound(team));
    const bool waits = chosen == ControllMode::Attack && isStillTheirs(team);
    const ControllMode mode = playsOn ? ControllMode::Attack : waits ? ControllMode::Defend : chosen;
    const bool defends = mode == ControllMode::Defend;
    const XNumber now = team.match->realTimePassed;
    if (mode == ControllMode::Attack) team.time_attackMode = now;
    if (team.pControllMode.getProperty() == mode || (defends && isStillFoughtFor(team))) return;
    team.pControllMode.setProperty(mode);
    if (defends) team.time_defenceChange = now;
}
