#include "ui/windows/lesson.h"

#include "core/clock.h"
#include "core/timers.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "modules/cameras.h"
#include "platform/services/client_logger.h"
#include "scripting/script.h"
#include "serialization/action.h"
#include "ui/effects/blur.h"
#include "ui/framework/windows.h"
#include "ui/windows/guidance.h"
#include "ui/windows/match_screen.h"
#include "ui/windows/notices.h"

static constexpr const char *talkWindow = "Guide/Guide_opentalk", *helpWindow = "Setting/Practice_info";

// ---- title and end ----

static void call(std::function<void()>& callback) {
    if (const auto once = std::exchange(callback, {})) once();
}

void LessonCurtain::begin(int blur, std::function<void()> then) {
    if (const auto image = node(blur)->get<BlurImage>()) image->needUpdate = true;
    timer = XTimeManager::Singleton().delayCallUnscale(mParam.delay, [this, then = std::move(then)] {
        timer = 0;
        then();
    });
}
void LessonCurtain::onClose() { XTimeManager::Singleton().cancelCall(std::exchange(timer, 0)); }

void Fight_Newbie_Title::onOpened() {
    component<engine::Label>(0)->text = mParam.title;
    begin(1, [this] { closeSelf(); });
}
void Fight_Newbie_Title::onClose() {
    LessonCurtain::onClose();
    call(mParam.callback);
}

void Fight_Newbie_End::onOpened() { begin(0, [this] { call(mParam.callback); }); }

void Fight_Newbie_tip::open(const std::string& content, float delay, std::function<void()> callback) {
    UIManager::Singleton().open(path, Param{Clock::real() + delay, content, std::move(callback)});
}

/// The text may have commas of its own: the last two parts are the place.
void Fight_Newbie_tip::onOpened() {
    const size_t y = mParam.content.rfind(','),
                 x = y == 0 || y == std::string::npos ? std::string::npos : mParam.content.rfind(',', y - 1);
    component<engine::Label>(text)->text = mParam.content.substr(0, x);
    if (x == std::string::npos) return;
    const auto number = [this](size_t from) { return std::strtof(mParam.content.c_str() + from + 1, nullptr); };
    component<engine::Box>(panel)->offset = vec2{number(x), number(y)};
}

void Fight_Newbie_tip::onClickBtn() {
    if (Clock::real() < mParam.time) return;
    std::function<void()> callback = std::exchange(mParam.callback, nullptr);
    closeSelf();
    call(callback);
}

// ---- the panel ----

void LessonPanel::onOpened() {
    showProgress({});
    offerGuide(false);
    onClick(guide, [this] {
        auto command = std::make_shared<CmdNewbieUIEventData>();
        command->type = LessonPage::Answer::GuideAgain;
        shown.match->room->sendCommand(std::move(command));
    });
}

void LessonPanel::showProgress(const LessonProgress& progress) {
    write(title, progress.title);
    write(info, progress.info);
    node(triesGroup)->setActive(progress.mostTries > 0);
    write(tries, formatText("{0} / {1}", progress.tries, progress.mostTries));
}

// ---- pages and answers ----

LessonScreen::LessonScreen(MatchScreen& screen, BattleRoom& room) : screen(screen), room(room) {
    AudioModule::Instance().setEnableCheckNewbie(true);
}
LessonScreen::~LessonScreen() {
    *isThere = false;
    AudioModule::Instance().setEnableCheckNewbie(false);
    for (const char* path : {Fight_Newbie_Title::path, Fight_Newbie_End::path}) UIManager::Singleton().close(path);
    GuidanceModule::Instance().CloseBattleGuide();
    allowTouches(true);
}

std::function<void()> LessonScreen::answering(LessonPage::Answer answer) {
    return [this, alive = isThere, answer] {
        if (!*alive) return;
        auto command = std::make_shared<CmdNewbieUIEventData>();
        command->type = answer;
        room.sendCommand(std::move(command));
    };
}

void LessonScreen::openPage(const LessonPage& page) {
    constexpr float titleTime = 2;
    const std::function<void()> answer = answering(page.answer);
    UIManager& windows = UIManager::Singleton();
    if (page.answer != LessonPage::Answer::NeedShowTips) allowTouches(true);
    switch (page.answer) {
        using enum LessonPage::Answer;
        case NeedShowTips:
            if (!windows.isOpen(Fight_Newbie_Title::path))
                windows.open(Fight_Newbie_Title::path, LessonCurtain::Param{titleTime, answer, page.text});
            return;
        case PracticeInfoCallback: case OpenTalkCallback: {
            const bool isTalk = page.window == talkWindow;
            const bool isShown = isTalk ? callService(page.window, "open", page.text, Action(answer))
                                        : callService(helpWindow, "Show", page.window, false, Action(answer));
            if (!isShown) answer();                    // no script: he has nothing to read
            return;
        }
        case GuideFailedNoticeCallback:
            windows.open(Notice::guideFailed, NoticeParam{.content = page.text, .confirm = answer});
            return;
        case SummaryCallback: GuidanceModule::Instance().ShowSummarize(page.summary, answer); return;
        case Restart:
            windows.open(Notice::stageFail, NoticeParam{.confirm = answer, .cancel = [this, alive = isThere] { if (*alive) room.leaveBattle(); }});
            return;
        case GuideAgain: case None: return;
    }
}

void LessonScreen::closePage(LessonPage::Answer answer) {
    using enum LessonPage::Answer;
    static constexpr struct { LessonPage::Answer answer; const char* window; } pages[] = {
        {NeedShowTips, Fight_Newbie_Title::path}, {PracticeInfoCallback, "UI/Guide/Guide_opentalk"},
        {PracticeInfoCallback, "UI/Setting/Practice_info"}, {OpenTalkCallback, "UI/Guide/Guide_opentalk"},
        {GuideFailedNoticeCallback, Notice::guideFailed}, {SummaryCallback, "UI/Guide/Summarize"},
        {Restart, Notice::stageFail}};
    for (const auto& page : pages) if (page.answer == answer) UIManager::Singleton().close(page.window);
}

// ---- what lies over the match ----

LessonPanel* LessonScreen::panel() const {
    return dynamic_cast<LessonPanel*>(UIManager::Singleton().getOpendWindow(LessonPanel::path));
}

void LessonScreen::showProgress(const LessonProgress& now) {
    progress = now;
    if (!panel()) UIManager::Singleton().open(LessonPanel::path, screen.shown);
    if (LessonPanel* const open = panel()) open->showProgress(progress), open->offerGuide(isGuideOffered);
}
void LessonScreen::offerGuide(bool offered) {
    isGuideOffered = offered;
    if (LessonPanel* const open = panel()) open->offerGuide(offered);
}

void LessonScreen::showGuide(int animation) {
    GuidanceModule::Instance().CloseBattleGuide();
    if (animation > 0) GuidanceModule::Instance().ShowBattleGuide(animation);
}
void LessonScreen::finishGuide() { GuidanceModule::Instance().FinishGuideMatchStep(true); }
void LessonScreen::allowTouches(bool allowed) { UIManager::Singleton().enableInput(allowed, false); }

void LessonScreen::chooseView(int row) {
    const auto* const view = BattleCameraConfigModule::Instance().GetConfigById(row);
    if (!view || !screen.camera || screen.camera->view == view) return;
    screen.camera->view = view;
    screen.resetCamera();
}
void LessonScreen::followInPlay(const Player* player) { if (screen.camera) screen.camera->followed = player; }

/// The makers hear where newcomers give up, and the lobby what its user has learned.
void LessonScreen::reportLesson(int step, const std::string& name, const std::string& result) {
    ClientLogger::Singleton().sendMatchNewbieLog(step, name, result);
    callService("StageService", "ReportLesson", step, result);
}

void registerLessonWindows() {
    registerWindow<Fight_Newbie_Title>(Fight_Newbie_Title::path);
    registerWindow<Fight_Newbie_End>(Fight_Newbie_End::path);
    registerWindow<Fight_Newbie_tip>(Fight_Newbie_tip::path);
    registerWindow<LessonPanel>(LessonPanel::path);
}
