#pragma once
// Notices that want an answer, and tips that pass by.
//
//     UIManager::Singleton().open(Notice::two, NoticeParam{.content = GetLocalizedText("FIGHT_GIVE_UP"), .confirm = [] { ... }});
//
// A notice that is open keeps its text and its buttons: another one for the same template is refused.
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
    static constexpr float showTime = 2;               ///< seconds
    /// Opens the window if need be.
    static void show(const std::string& text);

  private:
    void onCacheComponents() override;
    void onOpened() override;
    void add(const std::string& text);
    static inline XProperty<std::string> next;
    engine::Handle<engine::Node> pattern;
    std::vector<engine::Handle<engine::Node>> rows;
};

void registerNotices();
