#pragma once
// Who gets the ball of those who ask for it in the same frame.
#include "config/settings/receiving.h"

/// Of two at the ball: who is clearly nearer, or nearer on the same side of it. One who has not asked (the second, unless
/// `playerBRequest`) can only be in the way. Null: neither.
template <class Player> Player* CompeteAuthority(XVector2 ball, Player* playerA, Player* playerB, bool playerBRequest) {
    const auto& settings = GetBallConfig::Singleton().requestAuthority;
    const XVector2 toA = playerA->position2D() - ball, toB = playerB->position2D() - ball;
    const XNumber a = XVector2::Distance(playerA->position2D(), ball), b = XVector2::Distance(playerB->position2D(), ball);
    const bool sameSide = XVector2::Angle(toA, toB) <= settings.angleBlock;
    if (b - a >= settings.disDiffBlock || (sameSide && a < b)) return playerA;
    return playerBRequest && (a - b >= settings.disDiffBlock || (sameSide && b < a)) ? playerB : nullptr;
}

/// Who has just played it is not robbed by his own men.
template <class Player> void dropTeamMates(std::vector<Player*>& asking, const Player& kicker) {
    std::erase_if(asking, [&](const Player* player) { return player != &kicker && player->camp == kicker.camp; });
}
