#include "match/dance.h"

#include "football/animation_hashes.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "modules/free_move.h"

int MatchDanceComponent::DanceInfo::getAnimationHash(const Player& player) const {
    const bool kicksOff = player.Goal() == XGoalHeadTypeEnum::Top_WaitKickOff && player.position2D().magnitude() < 1;
    if (kicksOff || dances->isNear2Player(&player)) return AnimationHashs::Stand_f_mid;
    return FreeMoveTypeMoudle::Instance().GetWarmUpHash(*player.match);
}

MatchDanceComponent::DanceInfo MatchDanceComponent::getDanceInfo() {
    if (dirty) calculate();
    dirty = false;
    return {this};
}

/// The first of two at the same distance counts as nearer.
void MatchDanceComponent::calculate() {
    pPlayerKickOff = pPlayerWaitBall = nullptr;
    XNumber nearest = XNumber::MaxValue, second = XNumber::MaxValue;
    for (Player* player : match.playerList) {
        const XNumber distance = XVector3::DistanceXZ(player->position(), match.ball->position);
        if (distance < nearest) {
            second = nearest;
            pPlayerWaitBall = pPlayerKickOff;
            nearest = distance;
            pPlayerKickOff = player;
        } else if (distance < second) {
            second = distance;
            pPlayerWaitBall = player;
        }
    }
}
