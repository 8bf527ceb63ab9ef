#include "config/settings/passing.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/pass_position.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"
#include "modules/free_move.h"

XVector2 GetPositionToPassTo(const Player& /*kicker*/, const Player& receiver) {
    return receiver.match->groundData->LimitInside(receiver.positionAfter400ms.xz(), XNumber::half);
}

static XNumber away(const Player& player, XVector2 place) { return XVector2::Distance(player.position2D(), place); }

XVector2 GetPassHighPositionTo(const Player& receiver) {
    const auto onPitch = [&](XVector2 place) {
        return receiver.match->groundData->CheckIn(place) ? place : receiver.positionAfter200ms.xz();
    };
    const XVector2 from = receiver.position2D(), ahead = from + receiver.team->GetForwardDir() * XRandom::Range(2, 4);
    const Player* const rival = receiver.oppTeam->GetNearest(ahead.x0z());
    if (!rival || away(*rival, ahead) - away(receiver, ahead) >= 2) return onPitch(ahead);

    const Player* const nearest = receiver.oppTeam->GetNearest(from.x0z());
    const XVector2 toHim = (nearest->position2D() - from).normalized();
    const int first = XRandom::Range(2, 4), second = XRandom::Range(2, 4);
    const XVector2 right = from + toHim.rotate(90) * first, left = from + toHim.rotate(-90) * second;
    return onPitch(XIntMath::Abs(right.y) <= XIntMath::Abs(left.y) ? right : left);            // towards the middle
}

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
