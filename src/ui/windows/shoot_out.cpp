#include "ui/windows/shoot_out.h"

#include "football/match_info.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "modules/lobby/line_up.h"
#include "ui/effects/rich_text.h"
#include "ui/framework/windows.h"
#include "ui/windows/fight_window.h"
#include "ui/windows/rows.h"

using engine::Handle;
using engine::Label;

static constexpr TeamCamp sides[] = {TeamCamp::A, TeamCamp::B};
static constexpr Colour open{0.35f, 0.42f, 0.5f, 1}, goal{0.25f, 0.85f, 0.35f, 1}, miss{0.9f, 0.2f, 0.18f, 1};

// ---- the order ----

namespace {

struct FightPenaltyKickListWindow : MatchWindow {
    void onOpened() override {
        if (auto* const usual = dynamic_cast<FightWindow*>(UIManager::Singleton().getOpendWindow(FightWindow::path)))
            usual->showOrHideTop(false), usual->showOrHideBottom(false);
        if (shown.match) showClubs(), shown.match->audience->showMinimap(false);
        for (int side = 0; side < 2; ++side) {
            Rows rows(node(2 + side));
            write(4 + side, "");
            if (!shown.match) continue;
            const MatchTeam& own = team(sides[side]);
            write(side, own.name);
            const Player* keeper = nullptr;
            int number = 0;
            for (const Player* taker : own.penaltyList) {
                const PlayerPropertyConfigData& card = taker->info->config;
                ++number;
                const Handle<UIContext> row =
                    rows.add({std::to_string(number), taker->name, std::to_string(card.penalty), std::to_string(card.score)});
                constexpr int sureToKick = 5, highlight = 4;
                row->getGameObject(highlight)->setActive(number <= sureToKick);
                if (!keeper && taker->IsGk()) keeper = taker;
            }
            if (keeper) show(*keeper, own.formationID, 4 + side);
        }
    }

  private:
    void show(const Player& keeper, int formation, int place) {
        const PlayerPropertyConfigData& card = keeper.info->config;
        if (ShowSmallCardView(component<UIPrefab>(place), card, -1, -1, false)) return;
        write(place, GetLocalizedText("CODETEXT_PLAYER_FORMATION_GK") + ": " + keeper.name + "  " +
                         coloured(std::to_string(GetPlayerScoreInLineup(card, formation, -1)), GetScoreColor(card.ID)));
    }
};

}  // namespace

// ---- the bar ----

void PenaltyBar::mark(int part, bool isGoal) { component<engine::SpritePicture>(part)->colour = isGoal ? goal : miss; }

void PenaltyBar::onOpened() {
    node(suddenGroup)->setActive(false);
    if (!shown.match) return;
    showClubs();
    for (int side = 0; side < 2; ++side) {
        MatchTeam& own = *shown.match->GetTeam(sides[side]);
        write(nameA + side, own.name);
        bindProperty(own.penaltyBattleScoreProperty, [this, side](int goals) { write(scoreA + side, std::to_string(goals)); });
        // Every kick tells it, also a miss, which leaves the digits as they are.
        bindProperty(own.penaltyGoal1, [this, side, &own](int digits) {
            int place = 10000;
            for (int kick = 0; kick < std::min(own.penaltyBattleCount, 5); ++kick, place /= 10)
                mark((side ? firstKicksB : firstKicksA) + kick, digits / place % 10 == 1);
        }, false);
        bindProperty(own.penaltyGoal2, [this, side](bool isGoal) { mark(lastKickA + side, isGoal); }, false);
    }
}

/// The windows after the match show the result themselves.
void PenaltyBar::onLateUpdate() {
    const UIManager& windows = UIManager::Singleton();
    if (windows.isOpen("UI/Fight/Fight_ending") || windows.isOpen("UI/Fight/FightSettlement")) closeSelf();
}

void PenaltyBar::PenaltyPlayerChange(int number) {
    for (int side = 0; side < 2; ++side) {
        const std::vector<Player*>& takers = team(sides[side]).penaltyList;
        component<engine::SpritePicture>(lastKickA + side)->colour = open;
        if (takers.empty()) continue;
        const Player& taker = *takers[size_t(std::max(0, number % int(takers.size()) - 1))];
        write(takerA + side, taker.name + "  " + taker.info->config.good_at);
    }
}

void PenaltyBar::HidePenaltyGoal1() {
    node(firstGroup)->setActive(false);
    node(suddenGroup)->setActive(true);
}

void registerShootOutWindows() {
    registerWindow<FightPenaltyKickListWindow>("UI/Fight/Penaltykicklist");
    registerWindow<PenaltyBar>(PenaltyBar::path);
}
