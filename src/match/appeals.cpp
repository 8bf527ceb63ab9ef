/*
 * Makes footballers near the place raise an arm, beginning with the side that did not kick last.
 * Without a last kicker nobody claims.
 */
#include "match/appeals.h"

#include "animation/avatar.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/team/match_team.h"

void claimBall(GameMatch& match, XVector2 outPoint, XNumber opponentsWithin) {
    const Player* const kicker = match.ball->pLastKickPlayer();
    if (!kicker) return;
    const auto claim = [&](const MatchTeam& team, XNumber within) {
        bool isClaimed = false;
        for (Player* player : team.playerList) {
            if (player->IsGk() || XVector2::Distance(player->position2D(), outPoint) > within) continue;
            // He counts as claiming even without an animation controller, so the result depends on
            // positions alone.
            isClaimed = true;
            if (player->rootAniCtrl) player->rootAniCtrl->PlayBody(AnimationHashs::Offside_Up);
        }
        return isClaimed;
    };
    // The kicker's side joins in only if at least one opponent claimed, and within a fixed
    // distance of 4.
    if (claim(*kicker->oppTeam, opponentsWithin)) claim(*kicker->team, 4);
}
