#include "ui/windows/match_screen.h"

#include "match/game_match.h"
#include "match/team/match_team.h"
#include "net/services/battle_room.h"
#include "ui/framework/windows.h"
#include "ui/windows/badge.h"
#include "ui/windows/head_bars.h"
#include "ui/windows/highlights.h"
#include "ui/windows/kicker.h"
#include "ui/windows/lesson.h"
#include "ui/windows/notices.h"
#include "ui/windows/practice.h"
#include "ui/windows/property_benches.h"
#include "ui/windows/settlement.h"
#include "ui/windows/substitution_board.h"
#include "ui/windows/toggle_menu.h"
#include "ui/windows/waiting_room.h"

/// Most lie in one folder.
static std::string pathOf(std::string_view name) { return (name.find('/') == name.npos ? "UI/Fight/" : "UI/") + std::string(name); }

FightWindow* MatchScreen::window() { return dynamic_cast<FightWindow*>(UIManager::Singleton().getOpendWindow(FightWindow::path)); }

PenaltyBar* MatchScreen::penaltyBar() { return dynamic_cast<PenaltyBar*>(UIManager::Singleton().getOpendWindow(PenaltyBar::path)); }

void MatchScreen::showPenaltyKick(TeamCamp camp, int number) {
    if (!penaltyBar()) {
        UIManager::Singleton().open(PenaltyBar::path, shown);
        showTopBar(false);
    }
    if (PenaltyBar* const bar = penaltyBar(); bar && camp == TeamCamp::A) bar->PenaltyPlayerChange(number);
}

void MatchScreen::openWindow(std::string_view name) { UIManager::Singleton().open(pathOf(name), shown); }
void MatchScreen::closeWindow(std::string_view name) { UIManager::Singleton().close(pathOf(name)); }
void MatchScreen::closeWindows() {
    isFaded = false;
    constexpr std::string_view recordPlayer = "UI/PropertyTest/RecordPlayer";          // goes from one to the next
    for (const std::string& path : registeredWindows())
        if (path.starts_with(pathOf("")) || (path.starts_with("UI/PropertyTest/") && path != recordPlayer))
            UIManager::Singleton().close(path);
    closeWindow(FightWindow::chatView);                // last: the substitution board opens it again
}
void MatchScreen::showWindow(std::string_view name, bool isShown) {
    if (isFaded && name == "FightHeadBarWindow") isShown = false;
    if (UIWindow* const open = UIManager::Singleton().getOpendWindow(pathOf(name))) open->showOrHide(isShown);
}

/// In a shoot-out all but two only stand about.
void MatchScreen::showMinimap(bool isShown) {
    const bool isShootOut = shown.match && shown.match->halfState == HalfType::PenaltyGoalBattle;
    if (Minimap* const map = render ? render->minimap() : nullptr) map->SetActive(isShown && !isShootOut);
}

// ---- scenes that are only looked at ----

void MatchScreen::showMapAndNames(bool isShown) {
    isFaded = !isShown;
    showMinimap(isShown && shown.match && shown.match->GetMapActiveState());
    showWindow("FightHeadBarWindow", isShown);
}
void MatchScreen::UICrossFade01(bool enter) {
    showMapAndNames(!enter);
    FightWindow* const open = window();
    if (!open) return;
    open->showOrHideBottom(!enter);
    open->fade(enter ? "MatchFade01" : "", enter && !shown.isPlayBack);
}
/// The curtain hangs behind the windows: what tells about the old scene goes when it comes.
void MatchScreen::coverPicture(bool black) {
    MatchOnScreen::coverPicture(black);
    closeWindow("FightHalfInfoWindow");
}
/// Who watches a recorded match keeps his buttons until its end.
void MatchScreen::UICrossFade02(bool enter) {
    FightWindow* const open = window();
    if (!open) return;
    const bool isWatched = shown.isPlayBack && shown.match->GameStateType() != MatchStateEnum::Leave;
    showMapAndNames(!enter);
    open->showOrHideBottom(!enter);
    open->showOrHideTop(!enter);
    open->fade(!enter ? "" : isWatched ? "MatchFade01" : "MatchFade02", enter && !isWatched);
}
void MatchScreen::allowTouches(bool allowed) { UIManager::Singleton().enableInput(allowed, false); }

void MatchScreen::warnOfPassivePlay(const std::string& text, const MatchTeam& team, XNumber seconds) {
    if (FightWindow* const open = window()) open->warn(formatText(GetLocalizedText(text), team.name), float(seconds));
}
void MatchScreen::openChat(bool open) {
    if (const auto& room = BattleService::Singleton().room) open ? room->openChatView() : room->closeChatView();
}
void MatchScreen::showTip(std::string_view key) { NoticeModule::Instance().ShowLocalizedFloatTips(std::string(key)); }

void registerMatchWindows() {
    BattleRules::showChat = [](bool open) {
        const std::string path = pathOf(FightWindow::chatView);
        if (open) UIManager::Singleton().open(path);
        else UIManager::Singleton().close(path);
    };
    registerWidgets();
    registerToggleMenu();
    registerBadges();
    registerWaitingRoom();
    registerBanners();
    registerShootOutWindows();
    registerKickerWindows();
    registerLessonWindows();
    registerPracticeWindows();
    registerHighlights();
    registerSettlement();
    registerBenches();
    registerWindow<FightWindow>(FightWindow::path);
    registerWindow<Fight_substitution_main>(Fight_substitution_main::path);
    registerWindow<MeshFightHeadBarWindow>(MeshFightHeadBarWindow::path);
}
