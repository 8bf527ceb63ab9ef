#pragma once
// What the users' thumbs mean. Once a frame each side's input becomes a wish of the footballer whom the user steers: a
// head goal, and whom, where and how hard. His goals make of it what they can.
//
// There is one function for each control mode, in manual_attack.cpp, manual_defence.cpp and manual_set_pieces.cpp.
#include "match/input/input_commands.h"
#include "match/player/player.h"
#include "match/team/records.h"

/// A side's user, beside what his man shall do. Whether he is still there only the frames of a match against another person tell.
struct UserPresence {
    uint32_t lastWord = 0;                             ///< of his input
    int quietFrames = 0;                               ///< since he did something
    bool mayBeReplaced = false;                        ///< the other device was told that he has lost the match
    bool isReplaced = false;                           ///< the computer plays for him,
    AutoDifficultData ownLevel;                        ///< and not as well as when he asks it to
    bool holdsKick = false, wantsOn = false;           ///< his thumb is on a kick; he has seen enough of the cheers
};

struct MatchManualComponent {
    explicit MatchManualComponent(GameMatch& match);

    void parsePlayerInput(InputWord input, Player& player, XNumber deltaTime);
    InputCmdPool& poolOf(TeamCamp camp) { return pools[camp == TeamCamp::B]; }
    UserPresence& userOf(TeamCamp camp) { return users[camp == TeamCamp::B]; }

    GameMatch& match;
    std::array<InputCmdPool, 2> pools;                 ///< the buttons of both sides
    std::array<UserPresence, 2> users;
};

/// A step of the logic frame, for the footballers whom both sides steer. A user decides in every frame, the computer every
/// few frames, and at once when something has changed.
void updateSteered(GameMatch& match);

/// Where a direction of the stick leads him. It snaps to the ball when it almost points there.
XVector3 GetInputDir(XVector3 stick, const Player& player);
/// Steps in, steals or holds his line, by how he stands to the attacker on whom the defence gathers.
void SetDefenceGoal(Player& player);

/// One frame of one user's input, as the functions of the control modes see it.
struct Thumbs {
    Player& player;
    InputCmdPool& pool;
    InputWord word;
    XNumber deltaTime;

    MatchTeam& team = *player.team;
    GameMatch& match = *player.match;
    Football& ball = *player.ball;
    PlayerInput& input = player.pInputInfo;
    Execution& execution = player.executionCom;

    InputCmd& command(CmdType type) const { return pool.getCommand(type); }
    bool isDue(CmdType type) const { return pool.hashCommand(type); }
    XNumber energy(const InputCmd& command) const;     ///< 0 to 1. SELECTS the kind of charge
    /// Its button was let go, or the charge is full.
    bool isReady(const InputCmd& command) const { return energy(command) >= 1 || !command.isPressing(); }
    XVector2 stick() const { return input.pInputWorldDirection().xz(); }
    void request(XGoalHeadTypeEnum goal) const { execution.inputGoalType = goal; }
    void freeMove() const;

    // ---- kicks: they write what the goals will need ----

    /// DRAWS nothing, but WRITES the receiver, and the direction of the arrow. False: it has become a through ball, or is
    /// being played already.
    bool AutoPass(const InputCmd& command) const;
    void AutoPass(XNumber charge, bool isCharging) const;
    bool AutoPassThrough(const InputCmd& command) const;       ///< false: it is a plain pass
    void AutoPassThroughHigh(const InputCmd& command) const;
    void AutoPassHigh(const InputCmd& command, bool useBiography) const;   ///< DRAWS. Or a cross, where there can be one
    void AutoShoot(const InputCmd& command, XVector2 direction) const;
    bool shouldDoClearance() const;                    ///< far from the other goal a shot only has to get the ball away
};

/// Nobody has it, and it lies at his feet or comes his way.
bool wantsLooseBall(const Thumbs& now);
/// A high ball comes down near him, who is the first of his side there: he goes under it.
bool waitsUnderBall(const Thumbs& now);

// Each gives the command that it acts on, whose charge is shown; null for none.
InputCmd* doCommonad_Attack(const Thumbs& now);
InputCmd* doCommonad_Defend(const Thumbs& now);
InputCmd* doCommonad_Free_Defend(const Thumbs& now);
InputCmd* doCommonad_GK(const Thumbs& now);
InputCmd* doCommonad_ThrowIn(const Thumbs& now);
InputCmd* doCommonad_GoalKick(const Thumbs& now);
InputCmd* doCommonad_CornerKick(const Thumbs& now);
InputCmd* doCommonad_Kickoff(const Thumbs& now);
InputCmd* doCommonad_FreeKick_InDirect(const Thumbs& now);
InputCmd* doCommonad_FreeKick_Direct(const Thumbs& now);
InputCmd* doCommonad_FreeKick_Quick(const Thumbs& now);
InputCmd* doCommonad_PenaltyKick(const Thumbs& now);
InputCmd* doCommonad_PenaltyDefend(const Thumbs& now);
InputCmd* doCommonad_NewPlayer(const Thumbs& now);     ///< a lesson of the tutorial: one button, or none
