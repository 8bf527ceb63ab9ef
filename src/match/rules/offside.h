#pragma once
// Who stands offside when a ball is played. Everything goes by distances from a goal line, along the pitch.
#include "config/settings/set_pieces.h"
#include "match/pitch/goal_door.h"

/// Calls `note` for each team-mate of the kicker who does.
template <class Player, class Note>
void eachOffside(const Player& kicker, XVector3 ball, XNumber pitchLength, Note note) {
    const XNumber goalLine = kicker.oppTeam->OwnDoor->getCenter().x, half = pitchLength / 2;
    const auto distance = [&](XNumber x) { return XIntMath::Abs(x - goalLine); };
    XNumber last = half, secondLast = half;
    for (const Player* defender : kicker.oppTeam->playerList) {
        const XNumber his = distance(defender->position2D().x);
        if (his < last) {
            secondLast = last;
            last = his;
        } else if (his < secondLast) {
            secondLast = his;
        }
    }
    const XNumber line = std::min(secondLast, distance(ball.x)) - FreeKickConfig::Singleton().disToleranceOffside;
    for (Player* mate : kicker.team->playerList)
        if (mate != &kicker && distance(mate->position2D().x) < std::min(half, line)) note(*mate);
}
