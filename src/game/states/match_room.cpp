#include "game/states/match_room.h"

#include "game/states/battle_state.h"
#include "match/team/match_team.h"
#include "modules/module.h"
#include "net/services/battle_room.h"
#include "scripting/script.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/notices.h"

bool MatchRoom::isPlayBack() { return state.isPlayBack; }
void MatchRoom::sendCommand(std::shared_ptr<ICommand> command) { state.commands.push_back(std::move(command)); }
void MatchRoom::saveRebattle(const RebattleInfo& point) { BattleService::Singleton().C2SPVEBattleSnap(point); }
void MatchRoom::reportScore(int frame, int scoreA, int scoreB) {
    BattleService::Singleton().C2RsTemporaryBattle(frame, scoreA, scoreB);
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

void MatchRoom::endBattle() {
    state.frameSync->endRecord();
    BattleService::Singleton().C2RsEndBattle();
    constexpr float shown = 1.5f;
    const auto leave = [this] {                        // with what the stage has brought
        const auto& online = BattleService::Singleton().room;
        if (online && online->rewards.HasRewards()) {
            online->rewards.callback = [this] { leaveBattle(); };
            if (NoticeModule::Instance().ShowBattleRewards(online->rewards)) return;
        }
        leaveBattle();
    };
    if (state.mMatch->IsMatchNewbie())
        UIManager::Singleton().open(Fight_Newbie_End::path, Fight_Newbie_End::Param{shown, leave});
}
void MatchRoom::leaveBattle() { state.leaveBattle(); }
