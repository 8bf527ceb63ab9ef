#pragma once
// How closely a defender marks his man. Both match modes decide it by the man's place.
#include "config/settings/team_ai.h"
#include "math/vectors.h"

/// Near the line at which he would be offside; in the closed-up formation; elsewhere.
ENUM(Closeness, Close, Contract, Normal)

/// For a man at `x`, while the ball threatens the goal at `goalX`.
template <class Team> Closeness closenessTo(Team& defenders, XNumber x, XNumber ballX, XNumber goalX) {
    const DefenceDeploy& deploy = AIParameterConfig::Singleton().defenceDep;
    const auto isAround = [&](XNumber line, XNumber towardsOwnGoal, XNumber away) {
        const XNumber up = defenders.isLeft() ? x - line : line - x;
        return -towardsOwnGoal <= up && up <= away;
    };
    if (isAround(defenders.GetOffsideCursor(), deploy.closeFront, deploy.closeBack)) return Closeness::Close;
    const XNumber back = deploy.contractBack(ballX, goalX);
    return isAround(defenders.oppTeam->GetOffsideCursor(), deploy.contractFront, back) ? Closeness::Contract
                                                                                       : Closeness::Normal;
}
