// Who has the ball. Goals ask for it and give it up while they run; once a frame the match decides.
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/player.h"
#include "core/lists.h"
#include "match/rules/possession.h"

void CGameMatch::RequestGetBallControllAuthorityImmediately(CPlayer& player) {
    if (!contains(requestGetAuthorityImmediatelyList, &player)) requestGetAuthorityImmediatelyList.push_back(&player);
}
void CGameMatch::RequestGetBallControllAuthority(CPlayer& player) {
    if (!contains(requestAuthorityControllList, &player)) requestAuthorityControllList.push_back(&player);
}

/// Who gets it of those who ask; of each side the last one counts.
static void choose(CPlayer*& holder, const std::vector<CPlayer*>& asking, XVector2 ball) {
    CPlayer *a = nullptr, *b = nullptr;
    for (CPlayer* player : asking) (player->camp == TeamCamp::A ? a : b) = player;
    if (a && b) holder = CompeteAuthority(ball, a, b, true);
    else if (!holder) holder = a ? a : b;
}

void CGameMatch::UpdateBallControllAuthority() {
    std::vector<CPlayer*>&atOnce = requestGetAuthorityImmediatelyList, &normal = requestAuthorityControllList;
    CPlayer* const kicker = ball->pLastKickPlayer();
    if (kicker && ball->isKickedLastTime()) for (auto* asking : {&atOnce, &normal}) dropTeamMates(*asking, *kicker);
    if (!atOnce.empty()) choose(authorityController, atOnce, ball->position2D());
    else if (!authorityController) choose(authorityController, normal, ball->position2D());
    if (requestDropAuthorityControll && !contains(atOnce, kicker)) authorityController = nullptr;
}
