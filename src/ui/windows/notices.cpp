#include "ui/windows/notices.h"

#include "core/log.h"
#include "core/timers.h"
#include "engine/device.h"
#include "football/lobby_news.h"
#include "net/services/game_server.h"
#include "resources/manager.h"
#include "scripting/script.h"
#include "ui/effects/blur.h"
#include "ui/framework/windows.h"
#include "ui/windows/early_win.h"

using engine::Handle;
using engine::Label;
using engine::Node;
using engine::PushButton;

namespace {

/// Places in the template; -1: it has none.
struct NoticeKind {
    const char* path;
    int confirm, cancel, confirmCaption, cancelCaption, message, blur;
    bool closesFirst;                                  // so that the answer may open the same notice again
};
constexpr NoticeKind kinds[] = {
    {Notice::one,            0, -1,  1, -1, 2, 3, false},
    {Notice::two,            1,  0,  3,  2, 4, 5, true},
    {Notice::stageFail,      1,  0, -1, -1, -1, 5, true},
    {Notice::stageFailGuide, 1, -1, -1, -1, 4, 5, true},
    {Notice::guideFailed,    0, -1, -1, -1, 1, 2, true},
    {Notice::advanceWin,     1,  0, -1, -1, 2, 3, false},
};

struct NoticeWindow : UIWindow {
    const NoticeKind& kind;
    NoticeParam param;
    uint64_t timerId = 0;

    explicit NoticeWindow(const NoticeKind& kind) : kind(kind) {}
    ~NoticeWindow() override { XTimeManager::Singleton().cancelCall(timerId); }      // the game may end before it is closed
    void setParam(const std::any& given) override {
        if (const auto* notice = std::any_cast<NoticeParam>(&given)) param = *notice;
        const auto* const offer = std::any_cast<EarlyWinNotice>(&given);
        if (!offer) return;
        constexpr int neverAgain = 4;
        const auto answers = [this, answer = offer->answer](bool accepts) {
            return [=, this] { answer(accepts, component<engine::Switch>(neverAgain)->isOn()); };
        };
        param = {.content = offer->content, .confirm = answers(true), .cancel = answers(false)};
    }

    void write(int place, const std::string& text) {
        if (text.empty() || place < 0) return;
        if (const Handle<Label> label = component<Label>(place)) label->text = text;
    }
    /// During a match, that alone: no buttons that one cannot press now.
    void showBehind(Handle<Node> blur) const {
        if (!blur) return;
        blur->setActive(!param.noBlur);
        const Handle<BlurImage> picture = blur->get<BlurImage>();
        if (param.noBlur || !picture || !UIManager::Singleton().isOpen("UI/Fight/FightWindow")) return;
        picture->useMatchSceneCamera = true;
        picture->photographAnew();
    }
    void answer(std::function<void()>& callback, bool stays, bool closesFirst) {
        const auto chosen = stays ? callback : std::exchange(callback, {});
        if (closesFirst) closeSelf();
        if (chosen) chosen();
        if (!closesFirst && !stays) closeSelf();
    }

    void onOpened() override {
        write(kind.message, param.content);
        write(kind.confirmCaption, param.confirmText);
        write(kind.cancelCaption, param.cancelText);
        onClick(kind.confirm, [this] { answer(param.confirm, param.staysOpen, kind.closesFirst && !param.staysOpen); });
        if (kind.cancel >= 0) onClick(kind.cancel, [this] { answer(param.cancel, false, false); });
        showBehind(node(kind.blur));
        if (param.time2AutoClose >= 1) timerId = XTimeManager::Singleton().delayCallUnscale(param.time2AutoClose, [this] {
            timerId = 0;
            closeSelf();
        });
    }
    void onClose() override {
        if (timerId) XTimeManager::Singleton().cancelCall(timerId);
        param = {};
    }
};

}  // namespace

void FloatTipsWindow::onCacheComponents() {
    pattern = node(0);
    pattern->setActive(false);
}
void FloatTipsWindow::onOpened() {
    bindProperty(NoticeModule::Instance().floatTipsContent, [this](const std::string& text) { add(text); });
}

void FloatTipsWindow::add(const std::string& text) {
    const Handle<Node> row = ResManger::instantiate(pattern, "FloatTips", pattern->parent());
    row->get<UIContext>()->getComponent<Label>(0)->text = text;
    row->setActive(true);
    engine::destroy(row, NoticeModule::Instance().showTime);
    std::erase_if(rows, [](const Handle<Node>& old) { return !old; });
    rows.push_back(row);
    const float height = pattern->get<engine::Box>()->size().y;
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->get<engine::Box>()->offset = vec2{0, height * float(rows.size() - 1 - i)};
}

// ---- what others ask for ----

static constexpr const char* service = "NoticeService";

void NoticeModule::OnGameStart() {
    gameServer::tellError = [](int code) { Instance().ShowErrorCode(code); };
    if (!callService<bool>(service, "IsAlreadyShow")) XLogger::LogError("=====> NoticeService is null");
}

void NoticeModule::ShowFloatTips(const std::string& tips, float time) {
    showTime = time;
    floatTipsContent.setProperty(tips);
    UIManager::Singleton().open(FloatTipsWindow::path);
}

void NoticeModule::ShowErrorCode(int id) {
    if (callService(service, "ShowErrorCode", id)) return;
    XLogger::LogError("=====> NoticeService is null");
    ShowFloatTips(formatText("_NOT_FOUND_ERROR_CODE_({0})", id));
}

void NoticeModule::ShowExitView() {
    if (std::exchange(isExitViewVisible, true) && UIManager::Singleton().isOpen(Notice::two)) return;
    const UIManager::Opened opened = UIManager::Singleton().open(
        Notice::two, NoticeParam{.content = GetLocalizedText("COMMON_EXIT_GAME"),
                                 .confirm = [this] { isExitViewVisible = false, engine::app().quit(); },
                                 .cancel = [this] { isExitViewVisible = false; }});
    if (opened != UIManager::Opened::now) isExitViewVisible = false;       // or nobody could ever ask again
}

bool NoticeModule::ShowNoticeWindow() {
    if (callService<bool>(service, "IsAlreadyShow").value_or(true)) return false;
    const auto* const windows = dynamic_cast<const Windows*>(&UIManager::Singleton());
    const UIWindow* const front = windows ? windows->getFrontWindow() : nullptr;
    return front && front == windows->getOpendWindow("UI/Main/MainWindow") && callService(service, "ReqNotice");
}
bool NoticeModule::ShowBattleRewards(const BattleRewardData4Lua& rewards) { return callService(service, "showBattleRewards", rewards); }
bool NoticeModule::ShowPassiveNotice(const std::string& tips) { return callService(service, "showPassiveNotice", tips); }

void registerNotices() {
    for (const NoticeKind& kind : kinds) registerWindow(kind.path, [&kind] { return std::make_unique<NoticeWindow>(kind); });
    registerWindow<FloatTipsWindow>(FloatTipsWindow::path);
}
