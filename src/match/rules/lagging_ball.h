#pragma once
// Formations must not jump with every touch of the ball, so they follow points that chase it. Both match modes let them
// chase by this rule.
#include "match/pitch/goal_door.h"
#include "match/pitch/grounds.h"

struct BallAftering;

/// Where such a point is a frame later. How fast it may go along the pitch depends on how far the ball is from
/// `goalLineX`. Near the ball it goes straight at it, farther away as fast along both axes as it may.
XVector2 chaseBall(XVector2 point, XVector2 ball, const BallAftering& limits, XNumber goalLineX);

/// Where a defence believes the ball to be: no nearer to its goal than the place to which its back line belongs. A side
/// that nobody steers yet sees the ball itself.
template <class Team> XVector2 heldOnLine(const Team* team, XVector2 ball) {
    if (!team) return {};
    if (!team->controllPlayer || !team->controllPlayer->oppTeam) return ball;
    const bool isRight = team->OwnDoor->getCenter().x > 0;
    const XNumber line = team->GetDefenseNeedGoBackLine();
    using Line = GroundDataModule::LineType;
    auto [x, useLimit] = GroundDataModule::Instance().getFootballPosXByLine(
        false, isRight ? -line : line, Line::Back, team->formationID);
    if (useLimit) x = XIntMath::Max(x, XIntMath::Abs(ball.x));
    return {isRight ? -x : x, ball.y};
}
