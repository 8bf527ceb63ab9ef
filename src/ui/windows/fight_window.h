#pragma once
// What lies over the pitch during a match: the score and the clock above, the thumbs' controls below, and a banner for
// what has happened. It only reads the match; what the user wants goes through his input and through commands.
#include "presentation/input_manager.h"
#include "ui/framework/view.h"
#include "ui/widgets/stick.h"
#include "ui/widgets/zone_button.h"
#include "ui/windows/control_layout.h"
#include "ui/windows/event_banner.h"
#include "ui/windows/special_moves.h"

class BattleRules;
struct GameMatch;
struct RecordInfo;
struct SubsUpDownList;

/// Buttons of one look. Control modes change all the time: what one has no use for is hidden and waits for the next.
class SkillBtnPool {
  public:
    void use(engine::Handle<engine::Node> pattern) { mTemplate = pattern, mPool = {pattern}; }     ///< which is the first of them
    engine::Handle<engine::Node> pop();                ///< hidden
    void push();                                       ///< takes all back, with a finger still on them or not

  private:
    engine::Handle<engine::Node> mTemplate;
    std::vector<engine::Handle<engine::Node>> mPool, mPoped;
};

/// What the window is opened with.
struct FightControls {
    const GameMatch* match = nullptr;
    InputManager* input = nullptr;
    XProperty<bool>*pause = nullptr, *isFastForwarding = nullptr;
    bool isPlayBack = false;                           ///< a recorded match: nobody plays
    std::function<void()> leave, nextCamera, giveUp;
    std::function<int()> camera;                       ///< the view of play, from 1
    const BattleRules* rules = nullptr;                ///< what its kind of game allows
    SubsUpDownList* change = nullptr;                  ///< the substitution that is announced
    std::function<void()> nextChange;                  ///< it has been read: the next one may be announced
    // Of a recorded one:
    const RecordInfo* record = nullptr;
    std::function<void(float)> setSpeed;
    std::function<void()> restart;
};

struct FightWindow final : UIWindow {
    static constexpr const char* path = "UI/Fight/FightWindow";
    static constexpr const char* chatView = "Fight/chantview";     ///< beside it: a script's window with a few words to send
    /// What the template has, by its places.
    enum Part {
        menuButton, stick, nameA, nameB, countdown, countdownText, controls, clock, top, bottom, colourA, colourB,
        cameraButton, scoreA, scoreB, addedTime, fastForward, benefit, benefitYellow, passive, menu, resume, quit,
        banner, buttonPattern, subsButton, autoSubs, autoMark, subsState, subsStateText, subsInfo, subsUp, subsDown,
        penaltyAttack, penaltyDefence, replay, giveUp, giveUpText, restart, gesture, gestureIcon, autoControl, joystickMode,
        power, moveWheel, moveWheelArea, stickPattern, chat, stunk, signal, menuMark, wordsPattern, defenceNotice, pauseButton,
        restSign, closeMenu, settings, cameraText, hideButtons, shield
    };

    void setParam(const std::any& param) override {
        if (auto* given = std::any_cast<FightControls>(&param)) game = *given;
    }
    void showOrHideTop(bool show);                     ///< the score; the tutorial has none
    void showOrHideBottom(bool show);                  ///< the controls; who only watches has none
    /// While a scene is only looked at, what is left fades and perhaps hears no touches. No clip: all is as before.
    void fade(std::string_view clip, bool refusesTouches);
    void showBattleInfo(const BattleInfo& info) { if (battleInfo) battleInfo->show(info); }
    void hideBattleInfo(float seconds) { if (battleInfo) battleInfo->hideIn(seconds); }
    void warn(const std::string& text, float seconds);
    void useLayout(MatchUILayout other);               ///< until the window closes
    void useJoystickMode(bool enable);                 ///< without buttons on the screen

    static std::string clockText(XNumber matchTime);   ///< "07:30", at most "99:59"

  private:
    void onAddListeners() override;
    void onOpened() override;
    void onLateUpdate() override;
    void onClose() override;
    void showTeams();
    void showSubstitutions();
    void announceChange();
    void showCountdowns();
    void displayButtons(ControllMode mode);
    void placeStick();
    void showAutoControl();
    void releaseAutoControl();                         ///< the user plays again
    void onGesture(const std::string& code);
    void useGestureLogicCode(int code);
    void displayPenalty(ControllMode mode);
    void fitGoals();
    void showStick() { node(stick)->setActive(!isUseJoystickMode && !isHidingVirtualJoystick); }
    void addButton(const LuaLayout&);
    void wireButton(engine::Handle<engine::Node> button, const LuaLayout&);
    void wireStickButton(engine::Handle<engine::Node> button, const LuaLayout&);
    void hideLayout();
    void openMenu(bool open);
    bool mayRest() const;                              ///< the other player's match goes on
    void rest(bool isWanted);
    void showMenuButtons();
    void showCamera();
    void showMenuToChat();                             ///< whose list opens in its place
    void showGiveUpCountdown();
    void ask(const std::string& text, std::function<void()> action);
    template <class T> void set(Part part, const T& text) { component<engine::Label>(part)->text = toText(text); }

    FightControls game;
    MatchUILayout layout;
    const LuaCmdTables* shownState = nullptr;
    SkillBtnPool buttons, stickButtons, words;
    float goalScale = 1;                               ///< of the pictures that one aims at
    uint32_t switchStickCode = 0;                      ///< of the stick button on the screen
    bool isUseJoystickMode = false;
    bool isHidingVirtualJoystick = false;              ///< his man stands in the goal, or has nothing to do
    bool isMenuOpen = false, chatKnowsMenu = false;
    bool isPausedByHand = false;                       ///< windows and questions also let play rest
    int giveUpTime = 0;                                ///< match time, in seconds
    bool isAsking = false;                             ///< whether he wants to leave or to give up
    bool isOver = false;                               ///< the match, when it was last seen
    FightWindow_battle_info* battleInfo = nullptr;
    StunkIconOrder* stunkOrder = nullptr;
    int lastSpecialMove = 0;                                   // of the man whom the user steers
    float passiveLeft = 0, changeLeft = 0;     // seconds
    float gestureLeft = 0;                                     // for which the user still asks for his trick
};
