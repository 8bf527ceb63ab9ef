// What footballers and their trees ask the match about the set piece that is on.
#include "core/lists.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/states/match_state.h"
#include "match/team/match_team.h"

Player* GameMatch::getAssignedKickPlayer() const { return CurrentState() ? CurrentState()->getKickPlayer() : nullptr; }
Player* GameMatch::getAssignedPassPlayer() const { return CurrentState() ? CurrentState()->getPassPlayer() : nullptr; }
XVector3 GameMatch::getAssignedKickPoint() const {
    return CurrentState() ? CurrentState()->getKickPoint() : XVector3();
}
bool GameMatch::couldPass2position(XVector3 position) const {
    return !CurrentState() || CurrentState()->checkPosInRightArea_pass(position);
}
bool GameMatch::couldPassHigh2position(XVector3 position) const {
    return !CurrentState() || CurrentState()->checkPosInRightArea_passHigh(position);
}
bool GameMatch::amIAssignedWallPlayer(const Player& player) const {
    return CurrentState() && contains(CurrentState()->getWallPlayers(), &player);
}
bool GameMatch::hadWallPlayer() const { return CurrentState() && !CurrentState()->getWallPlayers().empty(); }

/// Far from the goal somebody comes for a short pass: the nearest of those who stand towards it. Nobody does when a
/// team-mate waits right before the ball.
bool GameMatch::amIAssignedFreeKickSupplyPlayer(const Player& player) const {
    const MatchStateEnum state = GameStateType();
    if (state != MatchStateEnum::FreeKick_InDirect && state != MatchStateEnum::FreeKick_Direct) return false;
    const Player* const taker = getAssignedKickPlayer();
    if (!taker) return false;
    const XVector2 kick = getAssignedKickPoint().xz(), toGoal = taker->oppTeam->OwnDoor->getCenter() - kick;
    if (XIntMath::Abs(toGoal.x) <= 35) return false;

    const Player* nearest = nullptr;
    XNumber least = XNumber::MaxValue;
    for (const Player* mate : taker->team->playerList) {
        if (mate == taker) continue;
        const XVector2 base = taker->team->GetBasePosition(*mate) - kick;
        const XNumber angle = XVector2::Angle(base, toGoal);
        if (angle <= 15 && base.sqrMagnitude() < 144) return false;
        const XNumber distance = XVector2::DistanceSquare(mate->position2D(), kick);
        const bool isKeeper = mate->formationOrigionRuning.formationPoint == FormationPoint::Zero;
        if (isKeeper || angle > 60 || distance >= least) continue;
        least = distance;
        nearest = mate;
    }
    return nearest == &player;
}
