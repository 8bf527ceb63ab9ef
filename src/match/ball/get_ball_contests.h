#pragma once
// Footballers against each other and against the ball: may he go for it, and how keenly? The possession arbiter asks these
// questions, see possession.h. "A" is always the side that is judged, "B" the other one.
#include "config/settings/receiving.h"
#include "football/player_state.h"
#include "match/ball/possession.h"

struct Football;

class GetBallContests {
  public:
    explicit GetBallContests(const GodGetBall& god);

    /// Whether the attackers' man goes on, instead of leaving the ball to the defence.
    bool JudgeGetBallAtt(MatchTeam& teamA, XVector2 pointA, MatchTeam& teamB, XVector2 pointB, bool smoothness) const;
    /// The same for a defender; `pointA` is his own get-ball point.
    bool JudgeGetBallDef(Player* player, MatchTeam& teamA, XVector2 pointA, MatchTeam& teamB, XVector2 pointB,
                         bool smoothness) const;
    /// One of the two foremost men of the other side stands in his way to a point.
    bool BeParriedToGiveUp(Player* player, const MatchTeam& team, XVector2 point) const;
    /// He goes for it with all that he has; else he waits where it comes.
    bool CheckPlayerPositive(MatchTeam& team, Player& player, bool shouldPositive) const;
    /// Somebody of the team, or of the other one, has just played it, and the defence has not taken it in yet.
    bool KickTimeNotLong(const MatchTeam& team, bool isKickTeam) const;

    /// The one at which the ball gets first.
    XVector2 first(XVector2 pointA, XVector2 pointB) const;

  private:
    const GodGetBall& god;
    GameMatch& match;
    Football& ball;
    const GetBallConfig& cfg;

    XNumber atLevel(const GetBallConfig::GetValueByAILevel& value, const MatchTeam& team) const;
    XNumber runTime(XVector2 place) const;
    const GetBallConfig::GetBallLimit& GetPlayerGetBallLimit(Player& player) const;
    XNumber GetBallAngle(const Player& player, XVector2 getBallPoint) const;
    bool TargetCannotResponse(XVector2 target, const Player& player) const;
    bool PlayerIsSuit(MatchTeam& team, Player& player, Player* playerOpp1, Player* playerOpp2) const;
    bool ParryBetweenPlayers(Player* playerA, Player* playerB, XVector2 point) const;
    bool ParryToGiveUp(Player* player, const MatchTeam& team, XVector2 point) const;
    bool canDribbleOn(const Player& player) const;
    bool leavesItToKeeper(const Player& player, XVector2 point, XNumber time) const;
    bool goesOut(const MatchTeam& team, XNumber time) const;
};
