#pragma once
// Notices that want an answer, and tips that pass by.
//
//     UIManager::Singleton().open(Notice::two, NoticeParam{.content = GetLocalizedText("FIGHT_GIVE_UP"), .confirm = [] { ... }});
//
// A notice that is open keeps its text and its buttons: another one for the same template is refused.
#include "core/format.h"
#include "modules/module.h"
#include "ui/framework/view.h"

/// Templates of notices. They differ in their looks, and in what stands where.
namespace Notice {
inline constexpr const char *one = "UI/Notice/NoticeWindow_one", *two = "UI/Notice/NoticeWindow_two",
    *stageFail = "UI/Notice/NoticeWindow_stage_fail", *stageFailGuide = "UI/Notice/NoticeWindow_stage_fail_guide",
    *guideFailed = "UI/Guide/Guide_failednotice", *advanceWin = "UI/NoticeNew/NoticeWindow_advance_win";
}

/// The newest at the bottom; each stays for a while.
struct FloatTipsWindow : UIWindow {
    static constexpr const char* path = "UI/Tips/FloatTips";

  private:
    void onCacheComponents() override;
    void onOpened() override;
    void add(const std::string& text);
    engine::Handle<engine::Node> pattern;
    std::vector<engine::Handle<engine::Node>> rows;
};

struct BattleRewardData4Lua;

/// Tells the user something, whatever he is doing. The lobby's scripts know the words for the servers' errors.
struct NoticeModule : ModuleSingleton<NoticeModule> {
    static constexpr float showTimeDefault = 2;        ///< seconds
    XProperty<std::string> floatTipsContent;           ///< the newest tip
    float showTime = showTimeDefault;                  ///< of the next one
    bool isExitViewVisible = false;

    void OnGameStart() override;

    void ShowFloatTips(const std::string& tips, float time = showTimeDefault);
    template <class... Values> void ShowLocalizedFloatTips(const std::string& key, const Values&... values) {
        if (const std::string text = formatText(GetLocalizedText(key), values...); !text.empty()) ShowFloatTips(text);
    }
    void ShowErrorCode(int id);
    /// Does he really want to go? Not while a match runs.
    void ShowExitView();

    // False when there is nobody to show them.
    bool ShowNoticeWindow();                           ///< the news, once, when the lobby's first window is at the front
    bool ShowBattleRewards(const BattleRewardData4Lua& rewards);
    bool ShowPassiveNotice(const std::string& tips);
};

void registerNotices();
