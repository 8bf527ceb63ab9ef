/*
 * Pairs defenders with attackers when the other team has a corner, and tells whether such a ball
 * is still awaited. In each frame of the corner the free defenders are gathered, the attackers are
 * listed from the goal outwards, and each in turn takes the best man left. The pairs of the frame
 * before are kept aside, so that a marker changes only for a clear gain. While the ball is awaited
 * the pairs stay frozen.
 */
#include "match/team/marking.h"

#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/player.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

namespace {

/// At a corner kick: how far a defender is from standing well, in metres and something. Goal-side is best.
XNumber missing(const Player& defender, const Player& attacker) {
    const XVector2 toHim = defender.position2D() - attacker.position2D();
    // The angle is 0 when the defender stands exactly goal-side and 180 when he is right behind.
    // Two metres away he scores 3 in the first case and 3.54 in the second.
    const XNumber angle = Math2D::Angle_Dir2Dir360(toHim, attacker.team->GetAttackDir(attacker.position2D()));
    return toHim.magnitude() + (angle < 180 ? XIntMath::Interpolation(angle, 0, 180, 1, 1.54_x)
                                            : XIntMath::Interpolation(angle, 180, 360, 1.54_x, 1));
}

bool marksAtCorners(const Player& player) {
    using enum FormationPoint;
    const FormationPoint point = player.formationCurrent.formationPoint;
    return point == Two || point == Three || point == Four || point == Six || point == Seven || point == Ten;
}

}  // namespace

bool awaitsCorner(const MatchTeam& team) {
    const GameMatch& match = *team.match;
    return guardAgainstUser(team) > 0 && match.GameStateType() == MatchStateEnum::eRunning &&
           match.ball->CheckKickType(BallKickType::CornerKick) && match.ball->pLastKickPlayer()->team != &team;
}

RuntimeNoControllerMatch::RuntimeNoControllerMatch(const MatchTeam& team) {
    // Each opponent has his pair from the start, still without a defender, so the other team's
    // list must be filled before this runs.
    for (Player* player : team.oppTeam->playerList) pairs.push_back({player});
    keepRoom(pairs.size(), rated);
}

void RuntimeDefenceCornerKickData::LogicUpdate() {
    // This must come first: the match is already running again by then, and the next line would
    // clear the pairs.
    if (awaitsCorner(mTeam)) return;
    if (mTeam.match->GameStateType() != MatchStateEnum::eCornerKick) return Reset();
    if (mTeam.isAttacking) return;
    free.clear();
    for (Player* player : mTeam.playerList)
        if (!player->IsManualControll() && marksAtCorners(*player)) free.push_back(player);
    // Who was marked a frame ago is read from the pairs, so this must run before they are swapped
    // and cleared.
    findAttackersInBox();
    std::swap(pairs, before.pairs);
    pairs.clear();
    for (Player* attacker : attackers) {
        Player* const marker = bestMarker(*attacker, before.defencerOf(attacker));
        pairs.push_back({attacker, marker});
        // A defender takes one attacker at most. When nobody is left, the remaining attackers are
        // listed with a null marker.
        std::erase(free, marker);
    }
}

/// The nearest to the goal first. Who was marked stays in while he is near the penalty area.
void RuntimeDefenceCornerKickData::findAttackersInBox() {
    using Region = GroundDataConfig::RegionData;
    const Region *box = mTeam.GetRegion(Region::PenaltyArea), *around = mTeam.GetRegion(Region::PenaltyAreaBig);
    const auto distance = [goal = mTeam.OwnDoor->getCenter()](const Player* player) {
        return XVector2::Distance(player->position2D(), goal);
    };
    attackers.clear();
    for (Player* player : mTeam.oppTeam->playerList) {
        const XVector2 soon = player->positionAfter200ms.xz();
        if (box->CheckIn(soon) || (defencerOf(player) && around->CheckIn(soon)))
            attackers.insert(std::ranges::lower_bound(attackers, distance(player), {}, distance), player);
    }
}

Player* RuntimeDefenceCornerKickData::bestMarker(const Player& attacker, Player* marker) const {
    const auto measure = [&](const Player* defender) { return missing(*defender, attacker); };
    const auto best = std::ranges::min_element(free, {}, measure);
    if (best == free.end()) return nullptr;
    // The old marker may be null, taken by an attacker nearer to the goal, or steered by a user
    // now.
    if (std::ranges::count(free, marker) == 0) return *best;
    const XNumber old = measure(marker);
    // A change must save at least 60 percent: from 5, a man at 2 takes over, but one at 2.5 does
    // not.
    return old - measure(*best) >= 0.6_x * old ? *best : marker;
}
