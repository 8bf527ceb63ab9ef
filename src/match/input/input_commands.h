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
    bool isHeld = false;                               ///< its button is down in this frame
    XNumber pDurationDown, pDurationWait2Do;           ///< seconds held, seconds due
    FIELDS(InputCmd, pStatus, inherited, isHeld, pDurationDown, pDurationWait2Do)

    void onLogicUpdate(uint32_t code, ControllMode mode, XNumber deltaTime, const ChargeTable& charges);

    bool need2do() const;                              ///< its action is due
    bool charging() const { return pType == InputType::Energy && pStatus == InputStatus::Down; }
    bool isPressing() const { return pStatus == InputStatus::Down; }
    bool isDoing() const { return pStatus == InputStatus::Doing || pStatus == InputStatus::DoingEneygy; }
    bool isKick() const { return pType == InputType::Energy && mControllMode == ControllMode::Attack; }
    bool needShowEnergyBar() const { return pType == InputType::Energy && need2do(); }
    XNumber age() const { return pDurationDown + pDurationWait2Do; }  ///< seconds since its button went down
    XNumber getEnergy(ChargeTable& charges) const;     ///< 0 to 1. SELECTS: see `ChargeTable::energyAfter`
    void clear();                                      ///< done: it waits until the button is up
    void waitForPress() { pStatus = InputStatus::Up; }
    void doing(InputStatus status) { pStatus = status; }
    /// For a moment after another one only such count.
    bool countsInPause() const { return pType == InputType::Hold || pStatus == InputStatus::DoingEneygy; }
    /// Takes over the charge of its partner, whose button was let go as this one was pressed.
    void inherit(InputCmd& from, XNumber deltaTime, const ChargeTable& charges);

    void becomeDue();

  private:
    void waitOn(XNumber deltaTime);
    void charge(bool pressed, XNumber deltaTime, const ChargeTable& charges);
};

/// One side's commands. They belong to whoever is steered.
struct InputCmdPool {
    explicit InputCmdPool(ChargeTable& charges);

    bool mHashOperation = false;                       ///< a button is pressed in this frame
    XNumber mNoInputTime;                              ///< seconds for which only held buttons count
    uint32_t pressed = 0;                              ///< the code of the button that is down, whatever it means; 0 for none
    XNumber sinceDefended = 1;                         ///< seconds since his buttons were those of defence
    XVector2 aimedFrom;                                ///< where his man stood when he last aimed a kick
    std::array<InputCmd, int(CmdType::Attack_PassFast) + 1> mCommands;
    FIELDS(InputCmdPool, mHashOperation, mNoInputTime, pressed, sinceDefended, aimedFrom, mCommands)

    void onLogicUpdate(InputWord word, bool isTutorial, XNumber deltaTime);
    InputCmd& getCommand(CmdType type) { return mCommands[int(type)]; }
    const InputCmd& getCommand(CmdType type) const { return mCommands[int(type)]; }
    bool hashCommand(CmdType type) const { return getCommand(type).need2do(); }
    bool hashCommand() const { return mHashOperation; }
    InputCmd* waitingKick(bool orHeld = false);        ///< its button is up, unless `orHeld`, and it waits for the ball; nullptr for none
    void clearAll();
    void passOn(bool mayShoot);                        ///< another man is steered: he gets the kick that was asked for just now
    void activeAll();                                  ///< as if no button had ever been pressed
    /// A footballer carries one out: the others are dropped, and for a while no new one counts.
    void startCommand(InputCmd& command, XNumber durTime, InputStatus status);

  private:
    ChargeTable& charges;
};
