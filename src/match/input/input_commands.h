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
    void comeDue(XNumber held);                        ///< asked for by another button, which was held so long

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
    /// Seconds since his side won the ball, since a tackle was the last thing that he asked for, and since his buttons were those of defence.
    XNumber sinceWon = 1, sinceTackle = 1, sinceDefended = 1;
    uint32_t alreadyAttacks = 0;                       ///< a button of defence that he means as in attack: while it is held, or its kick waits
    uint32_t stillDefends = 0;                         ///< a button of attack that he means as in defence: while it is held, or they have the ball
    bool holdsPass = false;                            ///< the button is down that passes and asks for another man
    uint32_t passMeans = 0;                            ///< which of the two since he pressed it; 0: he has got another man by now
    XVector2 aimedFrom;                                ///< where his man stood when he last aimed a kick
    std::array<InputCmd, int(CmdType::Attack_PassFast) + 1> mCommands;
    FIELDS(InputCmdPool, mHashOperation, mNoInputTime, sinceWon, sinceTackle, sinceDefended, alreadyAttacks, stillDefends, holdsPass, passMeans, aimedFrom, mCommands)

    /// Where the ball is when a button is pressed.
    struct Ball {
        bool isWon, isNearGoal, isLoose = false;       ///< his side has touched it last; a shot can go in; nobody has it
        bool isTheirs = false, isGone = false;         ///< an opponent has it, and has played it; it is out of his reach
        bool isFought = false;                         ///< an opponent's foot was at it last, and it does not come to him
        XNumber steered = 10;                          ///< seconds since the user was given his present man; 0 while that one lies after a tackle
        bool isAimed = true, isChased = false;         ///< the stick says where a kick is to go; it points to the ball, and not at a goal close by
        /// A press means what its button does for the other side: "pass" another man, "another man" a pass, and "help me" a through ball. Or it is a
        /// kick that is asked for early.
        bool isOther = false;
    };
    /// The button that passes and asks for another man goes down in this frame, or he defends and has held it for longer than anybody needs for that.
    bool beginsPass(uint32_t code, ControllMode shown) const;
    /// This button goes down in this frame.
    bool begins(CmdType type, uint32_t code) const { return code == getCommand(type).mCodeVlue && !getCommand(type).isHeld; }
    /// While he defends, a button for a ball that is all but his: a kick that is nothing else then, or "help me", if he points at somebody.
    bool asksForKick(uint32_t code, ControllMode shown, bool aims) const;
    /// Gives the mode as which he means his buttons: they change a moment after the ball.
    ControllMode onLogicUpdate(InputWord word, bool isTutorial, XNumber deltaTime, Ball ball);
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

  private:
    bool isPassOrMan(uint32_t code, ControllMode shown) const;
    bool isOnlyKick(uint32_t code) const;
    bool defendsAlready(uint32_t& code, Ball ball);
    bool attacksAlready(uint32_t& code, ControllMode shown, Ball ball);
    bool wantsBall(uint32_t code, Ball ball) const;
    void dropPasses();
    bool wantsShotByNow(uint32_t code, Ball ball, XNumber deltaTime) const;

    ChargeTable& charges;
};
