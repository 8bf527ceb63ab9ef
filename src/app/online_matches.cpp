#include "app/online_matches.h"

#include "app/battle_state.h"
#include "app/game_manager.h"
#include "app/update_state.h"
#include "config/preferences.h"
#include "core/safe_join.h"
#include "football/commands.h"
#include "football/quick_battle.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "net/protocol/result_messages.h"
#include "net/services/battle_entry.h"
#include "net/services/battle_room.h"
#include "net/services/game_server.h"
#include "net/services/matchmaking.h"
#include "resources/settings.h"
#include "scripting/script_class.h"
#include "serialization/data_files.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/matching.h"
#include "ui/windows/notices.h"

static constexpr const char *waitingRoom = "UI/Fight/Fight_waiting_uiup",
                            *searching = "UI/OnlineMatching/OnlineMatchingWaiting";

static BattleService& service() { return BattleService::Singleton(); }
static GameManager& root() { return GameManager::Singleton(); }
static const GameMatch* match() {
    return GameBattleState::Instance ? GameBattleState::Instance->playedMatch() : nullptr;
}

// ---- what the rooms want ----

/// A match that ends at once needs none.
static bool openWaitingRoom() {
    UIManager& windows = UIManager::Singleton();
    return !fastEndBattle && (windows.isOpen(waitingRoom) || windows.open(waitingRoom) != UIManager::Opened::no);
}

/// Without that window nobody chooses a kit, and the player is ready at once.
static void meet() { if (!openWaitingRoom()) service().C2RsReadyToLoad(); }

static void load() {
    if (root().CheckCurrentGameState(GameStateEnum::Battle)) return;   // it has only lost its line for a while
    service().room->chooseKits();
    const MatchInfo match = service().room->info;
    if (UIManager::Singleton().isOpen(waitingRoom)) root().changeStateNoCloseUI(GameStateEnum::Battle, match);
    else root().changeState(GameStateEnum::Battle, "UI_LOADING_WINDOW_REENTERROOM", match);
}

static void refused(int code) {
    if (!gameServer::showErrorCode(code)) NoticeModule::Instance().ShowLocalizedFloatTips("PVP_OPPONENT_LEAVE_ROOM");
    service().release();
    UIManager::Singleton().close(waitingRoom);
    if (!root().CheckCurrentGameState(GameStateEnum::Main)) root().changeStateNoLoading(GameStateEnum::Main);
}

static void toLogin() { root().changeStateNoLoading(GameStateEnum::Login); }
static void tryAgain() { if (service().room) service().reconnectBattle(); }
static void lost() {
    const NoticeParam question{.content = GetLocalizedText("CONNECT_MATCHSERVER_FAILED"),
                               .confirmText = GetLocalizedText("CODETEXT_RECONECT_RETRY"),
                               .cancelText = GetLocalizedText("CODETEXT_RECONECT_BACKTOLOGIN"),
                               .confirm = tryAgain,
                               .cancel = toLogin};
    UIManager::Singleton().close(Notice::two);         // whatever it asks, it can't be carried out now
    if (UIManager::Singleton().open(Notice::two, question) == UIManager::Opened::no) toLogin();
}

static void chat(const msg_struct::Rs2CNotice_Chat& words) {
    const bool isSelf = words.playerID == service().room->ownTeam.playerId;
    if (!match() || (!isSelf && !GameSettingModule::Instance().isMatchChatEnabled())) return;
    callService("ChatService", "showMatchChantInfo", MatchChatMsg{words.chatId, words.playerID, isSelf},
                int(match()->GameStateType()), formatText("{0}:{1}", match()->TeamA->score, match()->TeamB->score));
}

static void leaveToComputer() {
    if (!match()) return;
    match()->room->sendCommand(std::make_shared<CmdChangeAILevel>());
    auto control = std::make_shared<CmdAutoControl>();
    control->isOn = true;
    match()->room->sendCommand(std::move(control));
}

static void searchIsAnswered(bool searches) {
    if (!searches) GameUpdateState::checkPatch(true);  // perhaps this game is too old
    UIManager::Singleton().close(searching);
}

void leadRoomsIntoMatches() {
    MatchService::listen(searchIsAnswered);
    BattleService::Game& game = service().game;
    game.loaded = [] { return root().GetCurrentGameStateLoadingProgress(GameStateEnum::Battle); };
    game.meet = meet, game.load = load, game.refused = refused, game.lost = lost, game.chat = chat,
    game.leaveToComputer = leaveToComputer;
}

// ---- after a login ----

static void toLobby() { root().changeStateNoLoading(GameStateEnum::Main); }
static void playOn() {
    root().changeState(GameStateEnum::Battle, "UI_LOADING_WINDOW_REENTERROOM", service().room->info);
}

static void askWhetherToPlayOn() {
    const auto no = [] {
        service().C2SCancelReBattle();
        service().release();
        toLobby();
    };
    const NoticeParam question{
        .content = GetLocalizedText("CODETEXT_PVE_RECONECTCONFIRM"), .confirm = playOn, .cancel = no};
    if (UIManager::Singleton().open(Notice::two, question) == UIManager::Opened::no) no();
}

static ReEntered reEnter(const std::string& leftMatch) {
    ReEntered next = ReEntered::no;
    runGuarded("a match that was interrupted", [&] {
        next = reEnterBattle(
            decode<msg_struct::ReBattleData>({reinterpret_cast<const uint8_t*>(leftMatch.data()), leftMatch.size()}));
    });
    return next;
}

void goOnAfterLogin(int64_t roomId, const std::string& leftMatch, bool needChangeState) {
    if (service().onMainTcpReconnect()) return;        // he still looks at the end of his match
    const bool watches = match() && match()->room->isPlayBack();
    if (!needChangeState) return roomId < 1 && !watches ? toLobby() : void();
    if (roomId < 1 || service().isFinished(roomId)) return toLobby();
    if (const auto& left = XPlayerPrefs::Singleton().exitBattleData; left && left->roomId == roomId) {
        gameServer::say(msg_struct::C2SAdvanceEndPVEGame{.gameType = left->gameType});
        return toLobby();
    }
    switch (reEnter(leftMatch)) {
        case ReEntered::room: return;
        case ReEntered::match: return playOn();
        case ReEntered::ask: return askWhetherToPlayOn();
        default: return toLobby();
    }
}

// ---- what the scripts ask for ----

static void ReqStartMatch() {
    UIManager::Singleton().open(searching);
    if (!MatchService::reqStartMatch(GameType::Match)) searchIsAnswered(false);
}

static bool CheckCanMatchOnline() {
    const int seconds = MatchService::getShowMatchingWaitTimeoutViewLeftTime();
    if (seconds < 1) return true;
    constexpr int ofMatches = 2;
    UIManager::Singleton().close(searching);
    if (!callService("OnlineMatching/OnlineMatchingWaiting_Timeout_Ban", "openByContent", seconds, ofMatches))
        UIManager::Singleton().open(OnlineMatchingWaiting_Timeout::path, OnlineMatchingWaiting_Timeout::Param{.countdown = seconds});
    return false;
}

/// While a match against the computer is prepared, there is time to look for a newer game. The way into a room may be slow.
static void Fight() {
    if (!enterBattle_online() || !service().room) return;
    if (service().room->isPve()) GameUpdateState::checkPatch(true);
    else openWaitingRoom();
}

static void EnterRecordBattle(const std::string& recordName) {
    if (!safeJoin(ResPath::Records, recordName))
        return XLogger::LogErrorFormat("no record has this name: {0}", recordName);
    root().recordName = recordName;
    root().watchRecord();
}

void offerOnlineMatchesToScripts() {
    offerFunctions("LuaObsoleteHelper",
                   {method<&ReqStartMatch>("ReqStartMatch"), method<&CheckCanMatchOnline>("CheckCanMatchOnline"),
                    method<&Fight>("Fight"), method<&EnterRecordBattle>("EnterRecordBattle")});
}
