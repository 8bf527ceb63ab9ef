#include "match/decisions/run_to_ball.h"

#include "match/player/player.h"

XVector2 CommonRunToPoint::TargetForDefence(XVector2 targetPoint, XVector2 ballTarget, const Player& attacker) {
    const XNumber near = XIntMath::InverseLerp(10, 2, XVector2::Distance(attacker.position2D(), targetPoint));
    return XVector2::Lerp(ballTarget, targetPoint, near);
}
