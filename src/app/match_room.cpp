#include "app/match_room.h"

#include "app/battle_state.h"
#include "core/timers.h"
#include "match/team/match_team.h"
#include "modules/module.h"
#include "net/services/battle_results.h"
#include "scripting/script.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/early_win.h"
#include "ui/windows/notices.h"

bool MatchRoom::isPlayBack() { return state.isPlayBack; }
void MatchRoom::sendCommand(std::shared_ptr<ICommand> command) { state.commands.push_back(std::move(command)); }
void MatchRoom::saveRebattle(const RebattleInfo& point) { BattleService::Singleton().C2SPVEBattleSnap(point); }
void MatchRoom::reportScore(int frame, int scoreA, int scoreB) {
    BattleService::Singleton().C2RsTemporaryBattle(frame, scoreA, scoreB);
}

void MatchRoom::offerEarlyWin(int score, int others, std::function<void(bool, bool)> answer) {
    if (state.isPlayBack) return;
    state.pause.setProperty(true);
    const auto goOn = [this, answer = std::move(answer)](bool accepts, bool neverAgain) {
        state.pause.setProperty(false);
        answer(accepts, neverAgain);
    };
    const std::string question = formatText(GetLocalizedText("CODETEXT_MATCH_ADVANCE_WIN"), score, others);
    if (UIManager::Singleton().open(Notice::advanceWin, EarlyWinNotice{question, goOn}) == UIManager::Opened::no) state.pause.setProperty(false);
}

void MatchRoom::admitDefeatForFouls() {
    NoticeModule::Instance().ShowLocalizedFloatTips("CODETEXT_FAULTMAX_LOSE", 0,
                                                    std::max(3, state.mMatch->GetOpponentTeam()->score));
    state.giveUp();
}
void MatchRoom::admitDefeatForPassivePlay(const std::string& text) {
    const std::string notice = formatText(GetLocalizedText(text), state.mMatch->GetPlayTeam()->name);
    state.giveUp();
    NoticeModule::Instance().ShowPassiveNotice(notice);
}

/// Rewards may come, and scripts may show them, long after the player has left.
static std::function<void()> whileHere(std::function<void()> action) {
    return [room = std::weak_ptr(BattleService::Singleton().room), action = std::move(action)] {
        if (room.lock() == BattleService::Singleton().room) action();
    };
}

void MatchRoom::endBattle() {
    state.frameSync->endRecord();
    BattleService::Singleton().C2RsEndBattle();
    if (!state.mMatch->IsMatchNewbie()) return;
    const std::shared_ptr<BattleRoomData> online = BattleService::Singleton().room;
    const bool willBeRewarded = online && online->waitResponseReq == WaitResponseReq::VerifyFlag && isWon(state.mMatch.get());
    if (!willBeRewarded) return endLesson();
    online->answered = whileHere([this] { endLesson(); });
    constexpr double patience = 20;                    // the server hears of it all the same
    XTimeManager::Singleton().delayCall(patience, [online] { if (const auto goOn = std::exchange(online->answered, nullptr)) goOn(); });
}

void MatchRoom::endLesson() {
    const auto leave = whileHere([this] { leaveBattle(); });
    if (const auto& online = BattleService::Singleton().room; online && online->rewards.HasRewards()) {
        online->rewards.callback = leave;
        if (NoticeModule::Instance().ShowBattleRewards(online->rewards)) return;
    }
    constexpr float shown = 1.5f;
    UIManager::Singleton().open(Fight_Newbie_End::path, LessonCurtain::Param{shown, leave, ""});
}
void MatchRoom::leaveBattle() { state.leaveBattle(); }
