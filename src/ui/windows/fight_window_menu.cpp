// The menu of a match: pause, camera, giving up and leaving.
#include "config/settings/constants.h"
#include "match/game_match.h"
#include "net/services/battle_room.h"
#include "resources/settings.h"
#include "ui/effects/language.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/fight_window.h"
#include "ui/windows/guidance.h"
#include "ui/windows/notices.h"

/// On the training ground the menu offers what can be trained.
void FightWindow::openMenu(bool open) {
    if (open && game.match->IsMatchPractice11v11() && !game.isPlayBack)
        return void(UIManager::Singleton().openLuaWindow("Fight/Fight_practice_pause"));
    isMenuOpen = open;
    for (const Part part : {menu, menuMark, closeMenu}) node(part)->setActive(open);
    const auto& room = BattleService::Singleton().room;
    if (!room || !room->couldShowEmoji()) return;
    if (UIManager::Singleton().isOpen(formatText("UI/{0}", chatView))) callService(chatView, "hideEmojiList");
    if (!std::exchange(chatKnowsMenu, true)) showMenuToChat();
}

/// Scripts know three nodes, though any touch beside the menu closes it.
void FightWindow::showMenuToChat() { callService(chatView, "setMatchPauseMenuObject", node(menu), node(closeMenu), node(menuMark)); }

bool FightWindow::mayRest() const {
    const auto& room = BattleService::Singleton().room;
    return game.isPlayBack || !room || room->couldPause();
}

void FightWindow::rest(bool isWanted) {
    if (!mayRest()) return;
    isPausedByHand = isWanted;
    game.pause->setProperty(isWanted);
}

void FightWindow::showCamera() { set(cameraText, formatText(GetLocalizedText("CODETEXT_CAMERA_VIEW"), game.camera())); }

void FightWindow::showMenuButtons() {
    MatchPropertyConfig rules = game.rules->config().value_or(MatchPropertyConfig());
    if (rules.matchtime == 0) {                                        // no script knows any
        const bool isOnline = game.match->matchInfo->pSyncType != FrameSyncType::PVE;
        rules.distantview = 1, rules.quit = !isOnline;
        rules.giveup = isOnline ? 60 * int(ConstConfig::Singleton().GiveUpBtnShowTime) : 0;
    }
    if (!BattleService::Singleton().room) rules.quit = 1, rules.giveup = 0;    // nobody else would miss him
    // Who plays a person cannot just leave: he gives up.
    const bool isAgainstPerson = game.match->matchInfo->pSyncType == FrameSyncType::PVP;
    if (isAgainstPerson && std::exchange(rules.quit, 0) == 1) rules.giveup = std::max(rules.giveup, 1);
    const bool isGuided = GuidanceModule::Instance().IsGuidingMatchStep();
    node(cameraButton)->setActive((game.isPlayBack || rules.distantview == 1) && !game.match->IsMatchNewbie());
    node(quit)->setActive(game.isPlayBack || (rules.quit == 1 && !isGuided));
    node(giveUp)->setActive(!game.isPlayBack && rules.giveup > 0 && !isGuided);
    node(restart)->setActive(game.isPlayBack);
    component<engine::PushButton>(giveUp)->usable = false;
    giveUpTime = rules.giveup;
    node(hideButtons)->setActive(!game.isPlayBack && rules.hide_btn == 1);
    node(pauseButton)->setActive(mayRest() && (game.isPlayBack || !game.match->IsMatchPractice11v11()));
    showCamera();

    const auto& room = BattleService::Singleton().room;
    node(chat)->setActive(!game.isPlayBack && room && !room->isPurePve() && room->couldShowEmoji());
    component<engine::Switch>(chat)->setQuietly(GameSettingModule::Instance().isMatchChatEnabled());
    listen(component<engine::Switch>(chat)->changed,
        [](bool isOn) { GameSettingModule::Instance().setMatchChatState(isOn); });
}

/// Nobody may give up in the first moments of a match.
void FightWindow::showGiveUpCountdown() {
    const engine::Handle<engine::PushButton> button = component<engine::PushButton>(giveUp);
    if (button->usable || !node(giveUp)->active()) return;
    const XNumber left = giveUpTime - game.match->matchTimePassed;
    button->usable = left <= 0;
    const std::string text = GetLocalizedText("CODETEXT_FIGHT_GIVE_UP");
    set(giveUpText, left > 0 ? text + "\n" + std::to_string(left.ceiling()) + "s" : text);
}

void FightWindow::ask(const std::string& text, std::function<void()> action) {
    if (isAsking && UIManager::Singleton().isOpen(Notice::two)) return;
    openMenu(false);
    isAsking = true;
    const bool hasRested = game.pause->getProperty();
    if (mayRest()) game.pause->setProperty(true);
    const auto answered = [this](bool restsOn) {
        isAsking = false;
        game.pause->setProperty(restsOn);
    };
    const NoticeParam question{.content = text, .confirm = [=, action = std::move(action)] { answered(false), action(); },
                               .cancel = [=] { answered(hasRested); }};
    if (UIManager::Singleton().open(Notice::two, question) != UIManager::Opened::now) answered(hasRested);
}
