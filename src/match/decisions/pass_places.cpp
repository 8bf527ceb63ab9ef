#include "config/settings/passing.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/supporters.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"
#include "math/zones.h"
#include "modules/free_move.h"

static XNumber away(const Player& player, XVector2 place) { return XVector2::Distance(player.position2D(), place); }

XVector2 PlayerReciveBallPosition(const Player& player, const Player& passer) {
    const XVector2 place = player.position2D(), velocity = player.motionEntity.playerRealVelocity.xz();
    if (away(passer, place) <= 2) return place;
    const XVector2 ahead = velocity == XVector2() ? player.Forward2D : velocity.normalized();
    XVector2 meets = place + ahead * 0.7_x;
    if (FreeMoveTypeMoudle::Instance().IsMoveStateByHash(player.animation.hash, MoveState::ForwardMove)) {
        const XNumber distance = XVector2::Distance(player.ball->position2D(), place);
        const XNumber time = XIntMath::Min(SyncSetting::ms666, distance * SyncSetting::ms100 + SyncSetting::ms166);
        meets += player.Forward2D *
                 (player.motionEntity.lastAveSpeed * time * PassBallConfig::Singleton().passPointCorrectParam);
    }
    return player.match->groundData->LimitInside(meets, XNumber::half);
}

// ---- is nobody in the way? ----

bool IsBallPathSafe(const MatchTeam& team, XVector2 from, XVector2 to, XNumber speed, XNumber time, XNumber toUp23,
                    XNumber toDown23) {
    const XNumber reach = speed * time, way = XVector2::Distance(from, to);
    const bool isHigh = toUp23 > 0;                    // between these two points it flies over heads
    const IceCream first =
        isHigh ? IceCream(from, from + (to - from).normalized() * toUp23, reach * toUp23 / way)
               : IceCream(from, to, reach);
    const Math2DStruct::Lampshade second = isHigh ? Math2DStruct::Lampshade(from, first.r, to, reach * toDown23 / way)
                                                  : Math2DStruct::Lampshade();
    return std::ranges::none_of(team.playerList, [&](const Player* opponent) {
        const XVector2 his = opponent->positionAfter200ms.xz();
        return first.CheckIn(his) || (isHigh && second.CheckIn(his));
    });
}

XNumber GetPassTime(XNumber distance) { return distance / 12; }

// ---- through balls ----

XVector2 GetThroughDirection(const Player& receiver) {
    const XVector2 place = receiver.positionAfter200ms.xz(), goal = receiver.oppTeam->OwnDoor->getCenter();
    const XNumber straight =
        PassBallConfig::Singleton().passThroughPointCalculateParams.GetWeight(XIntMath::Abs(place.x - goal.x));
    const XVector2 ahead = goal.x < 0 ? XVector2::left : XVector2::right;
    const XVector2 wanted = XVector2::Lerp(ahead, (goal - place).normalized(), straight).normalized();
    const XVector2 velocity = receiver.motionEntity.playerRealVelocity.xz();
    const XVector2 runs = velocity == XVector2() ? receiver.Forward2D : velocity;
    return XVector2::Angle(runs, wanted) <= 20 ? runs.normalized() : wanted;
}

ThroughBall GetThroughBallTo(const Player& kicker, const Player& receiver) {
    const XVector2 ball = kicker.ball->positionAfter200ms.xz(), his = receiver.positionAfter200ms.xz();
    const XNumber ahead = XIntMath::Clamp(XVector2::Distance(ball, his) / 2, 4, 12);
    const XVector2 place = kicker.match->groundData->LimitInside(his + GetThroughDirection(receiver) * ahead, 2);
    const XNumber way = XVector2::Distance(his, place);
    const bool isFirst = std::ranges::none_of(kicker.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(opponent->positionAfter200ms.xz(), place) <= way;
    });
    return {place, PassBallConfig::Singleton().passThroughDecisionParams.v_ball_comfort, isFirst};
}
