#pragma once
// Buttons as the match sees them. Every logic frame brings each side's button code and control mode; here they become
// commands with a timing: one is held, one acts when it is let go, one while it is pressed, one charges a kick.
//
// A goal asks its command whether it is due (`need2do`) and marks it when it carries it out.
#include <array>
#include <memory>
#include <vector>

#include "football/controls.h"
#include "football/input_word.h"
#include "football/sync_setting.h"
#include "match/fields.h"

struct EnergyTypeConfigItem;

/// Nobody sees sooner who has touched the ball, which man he has now, and what his buttons have become.
inline constexpr XNumber blink = 5 * SyncSetting::ms050;       // five frames, which are a little less than 0.25 s

/// How fast a held button charges. Both sides share it: it goes by the kick whose charge was read last.
class ChargeTable {
  public:
    explicit ChargeTable(std::vector<EnergyTypeConfigItem> rows);   ///< of the table "match/EnergyType"
    ~ChargeTable();

    void setEnergyId(int id);                          ///< a row; without it every charge is 0 until it is full
    /// The practice of charging sets a row and its time, in thirtieths of a second.
    void PracticeEnegy(int count, int id);
    /// Or a curve that no table has. It counts until a kick of another kind is charged.
    void PracticeEnegy(int count, const EnergyTypeConfigItem& curve);
    XNumber fullTime() const { return energy_time_count; }   ///< seconds
    /// 0 to 1. SELECTS the kind of kick, unless a practice has set the row.
    XNumber energyAfter(XNumber heldTime, EnergyType kick);
    int selected() const { return energyId; }

  private:
    std::vector<EnergyTypeConfigItem> rows;
    const EnergyTypeConfigItem* row = nullptr;
    std::unique_ptr<EnergyTypeConfigItem> practised;
    int energyId = 0;
    XNumber energy_time_count;

  public:
    FIELDS(ChargeTable, energyId, energy_time_count)
};

struct InputCmd {
    InputType pType{};
    EnergyType pEnergyType{};
    ControllMode mControllMode{};                      ///< in which it listens,
    uint32_t mCodeVlue = 0;                            ///< to this button
    XNumber mCancelTime;                               ///< seconds for which it stays due
    InputStatus pStatus = InputStatus::Up;
    bool inherited = false;                            ///< it goes on with the charge of another button
    bool letGo = false;                                ///< its button was up since the last kick: a press is a new wish
    bool isHeld = false;                               ///< its button is down in this frame
    XNumber pDurationDown, pDurationWait2Do;           ///< seconds held, seconds due
    XNumber awayTime;                                  ///< seconds for which the others have had the ball since
    XNumber waited;                                    ///< seconds since it became due, however slowly `pDurationWait2Do` counts
    FIELDS(InputCmd, pStatus, inherited, letGo, isHeld, pDurationDown, pDurationWait2Do, awayTime, waited)

    void onLogicUpdate(uint32_t code, ControllMode mode, XNumber deltaTime, const ChargeTable& charges);

    bool need2do() const;                              ///< its action is due
    bool charging() const { return pType == InputType::Energy && pStatus == InputStatus::Down; }
    bool isPressing() const { return pStatus == InputStatus::Down; }
    bool isDoing() const { return pStatus == InputStatus::Doing || pStatus == InputStatus::DoingEneygy; }
    bool isKick() const { return pType == InputType::Energy && mControllMode == ControllMode::Attack; }
    /// The ball has just left: a kick that is asked for now is for whoever gets it.
    bool isForNextMan() const { return isKick() && (pStatus == InputStatus::Down || pStatus == InputStatus::Wait2Do); }
    bool needShowEnergyBar() const { return pType == InputType::Energy && need2do(); }
    XNumber age() const { return pDurationDown + waited; }  ///< seconds since its button went down
    XNumber getEnergy(ChargeTable& charges) const;     ///< 0 to 1. SELECTS: see `ChargeTable::energyAfter`
    void clear();                                      ///< done: it waits until the button is up
    void waitForPress() { pStatus = InputStatus::Up; }
    void doing(InputStatus status) { pStatus = status; }
    bool countsInPause(uint32_t code, bool isOver);    ///< for a moment after another one
    /// Takes over the charge of its partner, whose button was let go as this one was pressed.
    void inherit(InputCmd& from, XNumber deltaTime, const ChargeTable& charges);

    void becomeDue();
    void becomeDueFor(XNumber time);                   ///< and no longer
    void comeDue(XNumber held, XNumber since = 0);     ///< asked for by another button, which was held so long, or once more

  private:
    bool outlasts(uint32_t code, ControllMode mode, XNumber deltaTime);
    void waitOn(XNumber deltaTime);
    void charge(bool pressed, XNumber deltaTime, const ChargeTable& charges);
};

/// One side's commands. They belong to whoever is steered.
struct InputCmdPool {
    explicit InputCmdPool(ChargeTable& charges);

    bool mHashOperation = false;                       ///< a button is pressed in this frame
    XNumber mNoInputTime;                              ///< seconds for which only held buttons count
    /// Seconds since his man won the ball before their goal, since a tackle was the last thing that he asked for, and since his buttons were
    /// those of defence.
    XNumber sinceWon = 1, sinceTackle = 1, sinceDefended = 1;
    uint32_t pressed = 0;                              ///< the code of the kick whose button is down, whatever it means; 0 for none
    ControllMode meant{};                              ///< in which he means his last press, whatever his buttons show
    bool hasAskedForMan = false;                       ///< and not for a pass, when he last pressed that button
    bool passesIfHeld = false;                         ///< and a tap on that button asks for another man
    XVector2 aimedFrom;                                ///< where his man stood when he last aimed a kick
    std::array<InputCmd, int(CmdType::Attack_PassFast) + 1> mCommands;
    FIELDS(InputCmdPool,
        mHashOperation, mNoInputTime, sinceWon, sinceTackle, sinceDefended, pressed, meant, hasAskedForMan, passesIfHeld, aimedFrom, mCommands)

    /// What a user sees of the ball, and where he points.
    struct Ball {
        bool isWon = false, isNearGoal = false, isLoose = false;       ///< his side has touched it last; a shot can go in; nobody has it
        bool isBeforeGoal = false, isForGoal = false;  ///< his man has touched it last, and close to their goal; the stick points at that
        bool isHis = false;                            ///< or all but his; only looked up for a press
        bool isTheirs = false, isGone = false;         ///< an opponent has it, and has played it; it is out of his reach
        bool isFought = false;                         ///< an opponent's foot was at it last, and it does not come to him
        bool lies = false;                             ///< he is on the grass, and somebody else is wanted
        XNumber steered = 10;                          ///< seconds since the user was given his present man
        bool isAimed = true, isChased = false;         ///< the stick says where a kick is to go; it points to the ball, and not at a goal close by
    };
    /// A button that is a kick with the ball goes down in this frame, and means one that is his within so many seconds. 0: none does.
    XNumber meansBallWithin(InputWord word, bool isTutorial) const;
    /// Gives the mode as which he means his buttons: they change a moment after the ball.
    ControllMode onLogicUpdate(InputWord word, bool isTutorial, XNumber deltaTime, const Ball& ball);
    InputCmd& getCommand(CmdType type) { return mCommands[int(type)]; }
    const InputCmd& getCommand(CmdType type) const { return mCommands[int(type)]; }
    bool hashCommand(CmdType type) const {
        const InputCmd& command = getCommand(type);
        return command.need2do() && !(mNoInputTime > 0 && command.isForNextMan());
    }
    bool hashCommand() const { return mHashOperation; }
    InputCmd* waitingKick(bool orHeld = false);        ///< its button is up, unless `orHeld`, and it waits for the ball; nullptr for none
    void clearAll();
    void passOn(bool mayShoot);                        ///< another man is steered: he gets the kick that was asked for just now
    void activeAll();                                  ///< as if no button had ever been pressed
    /// A kick that is pressed now takes the place of any that still waits for the ball. True: one did.
    bool dropOlderKicks();
    bool dropKicksAfter(XNumber waited, bool onlyShots = false);       ///< those that have waited for so many seconds. True: one did
    void dropKicksFrom(XNumber ago, bool shotsToo);    ///< those for which the button went down more than so many seconds ago
    /// A footballer carries one out: the others are dropped, and for a while no new one counts.
    void startCommand(InputCmd& command, XNumber durTime, InputStatus status);

    struct Place;                                      ///< of a button: what it means with the ball, and without it

  private:
    const Place* placeOf(uint32_t code, ControllMode shown) const;
    bool wantsKick(CmdType kick, bool attacks, const Ball& ball) const;
    ControllMode modeMeant(uint32_t& code, bool isPress, ControllMode shown, const Ball& ball);
    bool isTapForMan(bool isGone);
    void dropPasses();
    bool wantsShotByNow(const Ball& ball) const;

    ChargeTable& charges;
};
