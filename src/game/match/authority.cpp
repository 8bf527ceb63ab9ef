// Who has the ball. Goals ask for it and give it up while they run; once a frame the match decides.
#include "config/settings/receiving.h"
#include "core/lists.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/narrator.h"
#include "match/team/match_team.h"

namespace {

/// Of two at the ball: who is clearly nearer, or nearer on the same side of it. One who has not asked (the second, unless
/// `playerBRequest`) can only be in the way. Null: neither.
Player* CompeteAuthority(const GameMatch& match, Player* playerA, Player* playerB, bool playerBRequest) {
    const auto& settings = GetBallConfig::Singleton().requestAuthority;
    const XVector2 ball = match.ball->position2D();
    const XVector2 toA = playerA->position2D() - ball, toB = playerB->position2D() - ball;
    const XNumber a = XVector2::Distance(playerA->position2D(), ball), b = XVector2::Distance(playerB->position2D(), ball);
    const bool sameSide = XVector2::Angle(toA, toB) <= settings.angleBlock;
    if (b - a >= settings.disDiffBlock || (sameSide && a < b)) return playerA;
    return playerBRequest && (a - b >= settings.disDiffBlock || (sameSide && b < a)) ? playerB : nullptr;
}

/// Who gets it of those who ask; of each side the last one counts.
void RequestAuthorityMultiPlayer(GameMatch& match, const std::vector<Player*>& requestList) {
    Player *a = nullptr, *b = nullptr;
    for (Player* player : requestList) (player->camp == TeamCamp::A ? a : b) = player;
    Player*& holder = match.authorityController;
    if (a && b) holder = CompeteAuthority(match, a, b, true);
    if ((a && b) || holder) return;
    holder = a ? a : b;
    // Whoever of the other side is better placed may stand in his way, and so may their goalkeeper.
    Player* const other = holder->oppTeam->betterSuitGetBallPlayer;
    if (!other) return;
    Player* const asking = holder;
    holder = CompeteAuthority(match, asking, other, false);
    Player* const keeper = asking->oppTeam->GetFormationPlayerCurrent(FormationPoint::Zero);
    if (holder && keeper && XVector2::Distance(keeper->position2D(), match.ball->position2D()) <=
                                GetBallConfig::Singleton().requestAuthority.disGK)
        holder = CompeteAuthority(match, asking, keeper, false);
}

void UpdateGetBallAuthority(GameMatch& match) {
    std::vector<Player*>&atOnce = match.requestGetAuthorityImmediatelyList, &normal = match.requestAuthorityControllList;
    // Who has just played it is not robbed by his own men.
    if (const Player* const kicker = match.ball->pLastKickPlayer(); kicker && match.ball->isKickedThisTime()) {
        const auto isTeamMate = [&](const Player* player) { return player != kicker && player->camp == kicker->camp; };
        std::erase_if(atOnce, isTeamMate);
        std::erase_if(normal, isTeamMate);
    }
    if (atOnce.empty() && (match.authorityController || normal.empty())) return;
    RequestAuthorityMultiPlayer(match, atOnce.empty() ? normal : atOnce);
    match.narrator->Focus(NarratorEvent::AuthorityGot, match.authorityController);
}

}  // namespace

void GameMatch::UpdateBallControllAuthority() {
    UpdateGetBallAuthority(*this);
    if (contains(requestGetAuthorityImmediatelyList, ball->mLastKickPlayer)) return;
    if (requestDropAuthorityControll) authorityController = nullptr;
}

void GameMatch::updateAuthority() {
    lastAuthorty = authorityController;
    // A side that has just won the ball keeps that in mind until somebody plays it.
    if (authorityController || ball->isKickedThisTime() || ball->isKickedLastTime())
        TeamA->superGetBall = TeamB->superGetBall = false;
    if (CheckUpdateFlag(UpdateFlag::Authority)) {
        UpdateBallControllAuthority();
        if (authorityController != lastAuthorty) {
            ball->timeInNoDefenceArea = 0;
            if (lastAuthorty) authortyControllerPreviousNotNull = lastAuthorty;
        }
    }
    requestAuthorityControllList.clear();
    requestGetAuthorityImmediatelyList.clear();
    requestDropAuthorityControll = false;
}

void GameMatch::ForceDefenceManualSwitch() {
    MatchTeam& defenders = *GetDefenceTeam();
    defenders.isNeedManualSwitch = true;
    defenders.switchCoolTimer = -SyncSetting::ms3333;
}
