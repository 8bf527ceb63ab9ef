// Cutting out a pass on its way. The better a defender stands by nature, the more he reaches.
#include "ai/leaf_view.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/player/property.h"

namespace {

XNumber standing(const Player& player) {
    return PropertyPercentage1::calValue(player.property->GetPropertyValue(PropertyType::station), 1);
}

/// The ball has still to pass him.
struct ConditionInterceptOnLineDropPointOnBallLine {
    XNumber extraDis;                                  ///< metres by which its way counts as longer, at both ends
    FIELDS(ConditionInterceptOnLineDropPointOnBallLine, extraDis)
    bool holds(const LeafView& now) const {
        const XVector2 nearest = now.ball.GetVerticalPos(now.host.position2D(), true);
        const XVector2 longer = extraDis > 0 ? now.ball.curVelocity.xz().normalized() * extraDis : XVector2();
        const XVector2 from = now.ball.position2D() - longer;
        const XVector2 to = now.ball.GetBasePositionWithoutDelayTime() + longer;
        return XVector2::Dot(from - nearest, to - nearest) <= 0;
    }
};

struct ConditionInterceptOnLineDropPointToBallLine {
    XNumber distance, basicdis;                        ///< for the best defender more; for all
    FIELDS(ConditionInterceptOnLineDropPointToBallLine, distance, basicdis)
    bool holds(const LeafView& now) const {
        const XVector2 place = now.host.positionAfter200ms.xz();
        const XNumber reach = standing(now.host) * distance + basicdis;
        return XVector2::DistanceSquare(place, now.ball.GetVerticalPos(place, true)) < reach * reach;
    }
};

/// He has taken in the pass.
struct ConditionInterceptReactionTime {
    XNumber minValue = 0.1_x, maxValue = 0.3_x;        ///< seconds
    FIELDS(ConditionInterceptReactionTime, minValue, maxValue)
    bool holds(const LeafView& now) const {
        const bool isPass =
            now.ball.CheckKickType(BallKickType::Pass) || now.ball.CheckKickType(BallKickType::PassThrough);
        return isPass && now.match.realTimePassed - now.ball.lastBeKickedTime >
                             XIntMath::Lerp(minValue, maxValue, standing(now.host));
    }
};

}  // namespace

static constexpr Leaf leaves[] = {
    leaf<ConditionInterceptOnLineDropPointOnBallLine>, leaf<ConditionInterceptOnLineDropPointToBallLine>,
    leaf<ConditionInterceptReactionTime>,
};
extern const std::span<const Leaf> interceptionLeaves = leaves;
