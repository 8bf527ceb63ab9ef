#include "config/settings/passing.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/supporters.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/running/free_move.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"
#include "math/rotations.h"
#include "math/zones.h"

static XNumber away(const Player& player, XVector2 place) { return XVector2::Distance(player.position2D(), place); }

XVector2 PlayerReciveBallPosition(const Player& player, const Player& passer) {
    const XVector2 place = player.position2D(), velocity = player.motionEntity.playerRealVelocity.xz();
    if (away(passer, place) <= 2) return place;
    const XVector2 ahead = velocity == XVector2() ? player.Forward2D : velocity.normalized();
    XVector2 meets = place + ahead * 0.7_x;
    if (FreeMoveTypeMoudle::Instance().IsMoveStateByHash(player.animation.hash, MoveState::ForwardMove)) {
        const XNumber time = GetPredictTimeByDistance(XVector2::Distance(player.ball->position2D(), place));
        meets += player.Forward2D *
                 (player.motionEntity.lastAveSpeed * time * PassBallConfig::Singleton().passPointCorrectParam);
    }
    return player.match->groundData->LimitInside(meets, XNumber::half);
}

PassBallConfig::KickBallSpeedCalculateParams::Result throwInTo(const Player& thrower, XVector2 place) {
    const auto& lobs = PassBallConfig::Singleton().kickBallSpeedCalculateParams;
    return lobs.calculate(away(thrower, place), thrower.ball->position.y, lobs.throwInParam);
}

// ---- is nobody in the way? ----

bool IsBallPathSafe(const MatchTeam& team, XVector2 from, XVector2 to, XNumber speed, XNumber time, XNumber toUp23,
                    XNumber toDown23) {
    const XNumber reach = speed * time, way = XVector2::Distance(from, to);
    const bool isHigh = toUp23 > 0;                    // between these two points it flies over heads
    const IceCream first =
        isHigh ? IceCream(from, from + (to - from).normalized() * toUp23, reach * (toUp23 / way))
               : IceCream(from, to, reach);
    const Math2DStruct::Lampshade second = isHigh ? Math2DStruct::Lampshade(from, first.r, to, reach * (toDown23 / way))
                                                  : Math2DStruct::Lampshade();
    return std::ranges::none_of(team.playerList, [&](const Player* opponent) {
        const XVector2 his = opponent->positionAfter200ms.xz();
        return first.CheckIn(his) || (isHigh && second.CheckIn(his));
    });
}

XVector3 GetPassHighVelocity(const Player& target, const Player& passer) {
    const XVector2 way = PlayerReciveBallPosition(target, passer) - target.ball->positionAfter200ms.xz();
    const int metres = std::min(40, XIntMath::RoundToInt(way.magnitude()));
    const XNumber strength = XIntMath::Sqrt(PassHighActionDataModule::Distance2InputEnergy(metres));
    const XVector3 ahead = way.normalized().x0z(), side = XVector3::Cross(ahead, XVector3::up);
    return (XQuaternion::AngleAxis(25 + strength, side) * ahead).normalized() * (8 + 1.2_x * strength);
}

