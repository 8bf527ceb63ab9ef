#include "ui/windows/settlement.h"

#include <numeric>

#include "core/timers.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "net/services/battle_room.h"
#include "resources/settings.h"
#include "ui/framework/windows.h"
#include "ui/windows/notices.h"
#include "ui/windows/rows.h"

std::vector<MatchFigure> settlementFigures(const MatchStatiticsData& home, const MatchStatiticsData& guest) {
    using Data = MatchStatiticsData;
    const auto line = [&](const char* name, auto&& value) { return MatchFigure{name, value(home), value(guest)}; };
    const auto count = [](int Data::*member) { return [=](const Data& team) { return std::to_string(team.*member); }; };
    const auto share = [](int part, int all) { return std::to_string(all ? part * 100 / all : 0) + "%"; };
    // A deflected shot may have scored without counting as a hit.
    const auto onTarget = [](const Data& team) { return std::min(team.shootKickCount, std::max(team.shootHitCount, team.goalCount)); };
    const auto cards = [](const std::vector<GoalPlayerIdAndCount>& list) {
        return std::to_string(std::accumulate(list.begin(), list.end(), 0, [](int sum, const auto& man) { return sum + man.goalCount; }));
    };
    const int possession = ((100 * home.controllBallTime / (home.controllBallTime + guest.controllBallTime)).raw + 512) >> 10;
    return {line("射门次数", count(&Data::shootKickCount)),
            line("射中目标", [&](const Data& team) { return std::to_string(onTarget(team)); }),
            {"控球率", std::to_string(possession) + "%", std::to_string(100 - possession) + "%"},
            line("犯规数", count(&Data::foulCount)),
            line("角球", count(&Data::cornerKickCount)),
            line("射门准确率", [&](const Data& team) { return share(onTarget(team), team.shootKickCount); }),
            line("传球准确率", [&](const Data& team) { return share(team.passRecvCount, team.passCount); }),
            line("黄牌/红牌", [&](const Data& team) { return cards(team.yellowCardList) + "/" + cards(team.redCardList); })};
}

void FightSettlementWindow::onAddListeners() {
    onClick(proceed, [this] { onClickBtn(); });
    onClick(addFriend, [this] { callService("FriendService", "ReqAddFriend", shown.match->GetOpponentTeam()->info->accountID); });
    onClick(report, [this] {
        const MatchTeam& opponent = *shown.match->GetOpponentTeam();
        const auto& room = BattleService::Singleton().room;
        callService("ReportService", "OnClickGameEndReportBtn", opponent.info->accountID, opponent.name, room ? room->roomId : int64_t(0));
    });
}

void FightSettlementWindow::onOpened() {
    if (shown.coachMatch) step = StepEnum::Exit;       // it has nothing to give
    else waitForReader();
    Rows rows(node(row));
    showOpponentButtons();
    if (!showsMatch()) return;
    showTeams();
    for (const MatchFigure& figure : settlementFigures(side(TeamCamp::A).statistics, side(TeamCamp::B).statistics))
        rows.add({figure.home, GetLocalizedText(figure.name), figure.guest});
}

/// Nobody shall tap the result away with his last tackle.
void FightSettlementWindow::waitForReader() {
    constexpr double readingTime = 2;
    node(proceed)->setActive(false);
    appears = XTimeManager::Singleton().delayCallUnscale(readingTime, [this] { node(proceed)->setActive(true); });
    time = frameClock.unscaledNow;
}

void FightSettlementWindow::onClose() { XTimeManager::Singleton().cancelCall(appears); }

void FightSettlementWindow::showTeams() {
    struct { TeamCamp camp; Part name, score; } const places[] = {{TeamCamp::A, nameA, scoreA}, {TeamCamp::B, nameB, scoreB}};
    for (const auto& place : places) {
        const ShownSide team = side(place.camp);
        write(place.name, team.name);
        write(place.score, std::to_string(team.score));
    }
    showClubs();
}

/// Only somebody who plays over the net can be befriended or reported.
void FightSettlementWindow::showOpponentButtons() {
    const auto& room = BattleService::Singleton().room;
    const bool isSomebody = shown.match && room && !room->isPurePve();
    node(report)->setActive(isSomebody);
    node(addFriend)->setActive(isSomebody && !callService<bool>("FriendService", "IsFriend", shown.match->GetOpponentTeam()->info->accountID).value_or(false));
}

void FightSettlementWindow::onClickBtn() {
    constexpr double doubleTap = 0.5;
    if (frameClock.unscaledNow - time < doubleTap) return;
    time = frameClock.unscaledNow;
    if (step != StepEnum::Back2Hall) step = StepEnum(int(step) + 1);
    const bool isNothingLeft = step == StepEnum::Reward && !showReward();
    if (isNothingLeft || step == StepEnum::Back2Hall) back2Hall();
}

bool FightSettlementWindow::showReward() {
    const auto& room = BattleService::Singleton().room;
    if (!GameSettingModule::onlineBoot || !room || !room->rewards.HasRewards()) return false;
    room->rewards.callback = [] {                      // the user may have left by then
        if (auto* const open = dynamic_cast<FightSettlementWindow*>(UIManager::Singleton().getOpendWindow(path))) open->back2Hall();
    };
    return NoticeModule::Instance().ShowBattleRewards(room->rewards);
}

void FightSettlementWindow::back2Hall() {
    if (std::exchange(back2HallExcuted, true)) return;
    if (shown.match) shown.match->room->leaveBattle();
    else if (shown.leaveCoachMatch) shown.leaveCoachMatch();
}

void registerSettlement() { registerWindow<FightSettlementWindow>(FightSettlementWindow::path); }
