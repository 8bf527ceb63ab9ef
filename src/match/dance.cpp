/*
 * Chooses the animation for players who wait for the kick-off. A new logic frame marks the
 * remembered two as stale, and `getDanceInfo` looks them up again on the first request after that.
 * The `DanceInfo` it returns points back to the component, whose two pointers then decide who
 * stands still.
 */
#include "match/dance.h"

#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/running/free_move.h"

NearestTwo getNearestTwo(std::span<Player* const> players, XVector3 place) {
    NearestTwo found;
    XNumber nearest = XNumber::MaxValue, second = XNumber::MaxValue;
    for (Player* player : players) {
        const XNumber distance = XVector3::DistanceXZ(player->position(), place);
        if (distance < nearest) {
            second = nearest;
            nearest = distance;
            // The former nearest moves down to second place here, and `found.nearest` is read
            // before the assignment overwrites it.
            found = {player, found.nearest};
        } else if (distance < second) {
            second = distance;
            found.second = player;
        }
    }
    return found;
}

int getWaitingAnimation(const Player& player, bool isNear2Player) {
    const bool kicksOff = player.Goal() == XGoalHeadTypeEnum::Top_WaitKickOff && player.position2D().magnitude() < 1;
    if (kicksOff || isNear2Player) return AnimationHashs::Stand_f_mid;
    return FreeMoveTypeMoudle::Instance().GetWarmUpHash(*player.match);
}

int MatchDanceComponent::DanceInfo::getAnimationHash(const Player& player) const {
    return getWaitingAnimation(player, dances->isNear2Player(&player));
}

MatchDanceComponent::DanceInfo MatchDanceComponent::getDanceInfo() {
    if (dirty) {
        const NearestTwo two = getNearestTwo(match.playerList, match.ball->position);
        pPlayerKickOff = two.nearest;
        pPlayerWaitBall = two.second;
    }
    dirty = false;
    return {this};
}
