#pragma once
// Windows of the tutorial: the title of a step, what to do, how far he is, and the end. Talks, help pages and guides
// are scripts: "Guide/Guide_opentalk", "Setting/Practice_info" and "GuidanceService".
#include "match/kinds/tutorial/lesson_page.h"
#include "ui/windows/banners.h"

struct BattleRoom;
struct MatchScreen;

/// Lies over blurred play, which goes on, until a moment has passed.
struct LessonCurtain : UIWindow {
    struct Param {
        float delay = 0;                               ///< seconds
        std::function<void()> callback;
        std::string title;
    };
    void setParam(const std::any& given) override { if (auto* all = std::any_cast<Param>(&given)) mParam = *all; }
    void onClose() override;

  protected:
    void begin(int blur, std::function<void()> then);
    Param mParam;

  private:
    uint64_t timer = 0;
};

/// Closes by itself, and then its callback is due, whoever closed it.
struct Fight_Newbie_Title final : LessonCurtain {
    static constexpr const char* path = "UI/NewPlayer/NewPlayer_Title";
    void onOpened() override;
    void onClose() override;
};

/// The closing page. It stays until its callback ends the scene.
struct Fight_Newbie_End final : LessonCurtain {
    static constexpr const char* path = "UI/NewPlayer/NewPlayer_End";
    void onOpened() override;
};

/// A tip somewhere on the screen. Its button works once the user has had time to read.
struct Fight_Newbie_tip final : UIWindow {
    static constexpr const char* path = "UI/NewPlayer/NewPlayer_tips";
    /// `content`: the text and its place from the middle, "Push the stick,-200,80". `callback`: when he has pressed.
    static void open(const std::string& content, float delay, std::function<void()> callback);

  private:
    enum Part { button, text, panel };
    struct Param { double time = 0; std::string content; std::function<void()> callback; };
    void setParam(const std::any& given) override { if (auto* all = std::any_cast<Param>(&given)) mParam = *all; }
    void onAddListeners() override { onClick(button, [this] { onClickBtn(); }); }
    void onOpened() override;
    void onClose() override { mParam.callback = nullptr; }
    void onClickBtn();
    Param mParam;
};

/// Over the match for all its length: what to do, how often he has done it, and a button that shows it again.
struct LessonPanel final : MatchWindow {
    static constexpr const char* path = "UI/Fight/LessonPanel";
    void onOpened() override;
    void showProgress(const LessonProgress&);
    void offerGuide(bool offered) { node(guide)->setActive(offered); }

  private:
    enum Part { title, info, triesGroup, tries, guide };
};

/// Shows the tutorial's pages, and sends the user's answers.
class LessonScreen final : public LessonAudience {
  public:
    LessonScreen(MatchScreen& screen, BattleRoom& room);
    ~LessonScreen() override;

    void openPage(const LessonPage&) override;
    void closePage(LessonPage::Answer) override;
    void showProgress(const LessonProgress&) override;
    void showGuide(int animation) override;
    void offerGuide(bool offered) override;
    void finishGuide() override;
    void allowTouches(bool allowed) override;
    void chooseView(int row) override;
    void followInPlay(const Player*) override;
    void reportLesson(int step, const std::string& name, const std::string& result) override;

  private:
    std::function<void()> answering(LessonPage::Answer);
    LessonPanel* panel() const;

    MatchScreen& screen;
    BattleRoom& room;
    std::shared_ptr<bool> isThere = std::make_shared<bool>(true);      // windows may close after it has gone
    LessonProgress progress;                           // until the panel opens,
    bool isGuideOffered = false;                       // which asks for both
};

void registerLessonWindows();
