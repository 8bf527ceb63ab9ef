#include <gtest/gtest.h>

#include <map>

#include "config/settings/match.h"
#include "config/tables/energy.h"
#include "football/sync_setting.h"
#include "match/input/input_commands.h"

namespace {

struct Side {
    ChargeTable charges{{{.id = 0, .timeNum = XNumber(13) / 30, .energy = {10, 30, 40}}}};
    InputCmdPool pool{charges};

    void frame(ControllMode mode, uint32_t button, const InputCmdPool::Ball& ball = {.isWon = true}) {
        InputWord word;
        word.addControllMode(mode, false);
        word.addButton(button);
        pool.onLogicUpdate(word, false, SyncSetting::interval, ball);
    }
};

/// A letter for each frame: the button is pressed (#) or not; the command is up, down, waits or is done.
TEST(InputCommands, EachKindOfButtonHasItsTiming) {
    struct Case { CmdType command; ControllMode mode; std::string pressed, status; };
    for (const Case& c : std::vector<Case>{
             {CmdType::Defend_Switch, ControllMode::Defend, "###.....", "dddwwxuu"},
             {CmdType::Defend_Tackle, ControllMode::Defend, "###............", "wwwwwwwwwwwwwxu"},
             {CmdType::Defend_Tackle, ControllMode::Defend, "#...........#", "wwwwwwwwwwwxw"},
             {CmdType::Defend_Defend, ControllMode::Defend, "###.....", "ddduuuuu"},
             {CmdType::Attack_Shoot, ControllMode::Attack, "#.", "dw"},
             {CmdType::Attack_Shoot, ControllMode::Attack, "##########", "ddddddddww"}}) {
        Side side;
        const InputCmd& command = side.pool.getCommand(c.command);
        std::string status;
        for (const char pressed : c.pressed) {
            side.frame(c.mode, pressed == '#' ? command.mCodeVlue : 0);
            status += "duw..x"[int(command.pStatus)];
        }
        EXPECT_EQ(status, c.status) << nameOf(c.command);
    }
}

TEST(InputCommands, AnotherButtonFinishesACharge) {
    Side side;
    const InputCmd &shot = side.pool.getCommand(CmdType::Attack_Shoot),
                   &chip = side.pool.getCommand(CmdType::Attack_ShootFlip);
    for (int i = 0; i < 3; ++i) side.frame(ControllMode::Attack, shot.mCodeVlue);
    side.frame(ControllMode::Attack, chip.mCodeVlue);
    EXPECT_EQ(shot.pStatus, InputStatus::Up);
    EXPECT_EQ(chip.pDurationDown, SyncSetting::interval * 5);
    side.frame(ControllMode::Attack, chip.mCodeVlue);
    EXPECT_TRUE(chip.need2do());
    EXPECT_EQ(chip.pStatus, InputStatus::Wait2Do) << "though it is still pressed";
    side.frame(ControllMode::GoalKeeper, 0);
    EXPECT_EQ(chip.pStatus, InputStatus::Up) << "nobody dribbles any more";
}

TEST(InputCommands, WhoAsksForAnotherKickWhileOneWaitsChargesItAnew) {
    Side side;
    const InputCmd &lofted = side.pool.getCommand(CmdType::Attack_PassHigh), &pass = side.pool.getCommand(CmdType::Attack_Pass);
    for (const bool isPressed : {true, true, true, true, false, false, false, false})
        side.frame(ControllMode::Attack, isPressed ? lofted.mCodeVlue : 0);
    side.frame(ControllMode::Attack, pass.mCodeVlue);
    EXPECT_EQ(pass.pDurationDown, SyncSetting::interval);
}

/// A letter for each frame after a tap: his side has the ball (.), the others have it (o) or are only nearer (-), and he presses for it (#).
TEST(InputCommands, AKickIsStillWantedWhenTheBallWasTheOthersForABlink) {
    for (const auto& [frames, isWanted] :
         std::map<std::string, bool>{{"ooo.", true}, {"oo.ooooooo.", true}, {"oooooooooo.", false}, {"oo#o.", false}, {"----------.", true}}) {
        Side side;
        const InputCmd& pass = side.pool.getCommand(CmdType::Attack_Pass);
        side.frame(ControllMode::Attack, pass.mCodeVlue);
        for (const char one : frames)
            side.frame(one == '.' ? ControllMode::Attack : ControllMode::Defend,
                       one == '#' ? side.pool.getCommand(CmdType::Defend_Defend).mCodeVlue : 0, {.isWon = one == '.' || one == '-', .isTheirs = one == 'o'});
        EXPECT_EQ(pass.need2do(), isWanted) << frames;
    }
}

TEST(InputCommands, WhoTapsAgainWhileAKickWaitsAsksForItAnew) {
    Side side;
    const InputCmd& pass = side.pool.getCommand(CmdType::Attack_Pass);
    const auto frames = [&](int count, uint32_t code) { for (int i = 0; i < count; ++i) side.frame(ControllMode::Attack, code); };
    for (int tap = 0; tap < 2; ++tap) {
        frames(2, pass.mCodeVlue);
        frames(20, 0);                                 // the first wish would be forgotten after 30
    }
    EXPECT_TRUE(pass.need2do());
    frames(12, 0);
    EXPECT_FALSE(pass.need2do()) << "he does not wait for ever";
}

TEST(InputCommands, APressInTheFrameAfterAKickWasGivenUpIsTheNextWish) {
    Side side;
    const InputCmd& shot = side.pool.getCommand(CmdType::Attack_Shoot);
    side.frame(ControllMode::Attack, shot.mCodeVlue);
    side.frame(ControllMode::Attack, 0);
    side.pool.dropKicksAfter(0);
    side.frame(ControllMode::Attack, shot.mCodeVlue);
    EXPECT_TRUE(shot.charging());
}

/// A letter for each frame, from the pass on.
TEST(InputCommands, APressSoonAfterAPassIsTheNextWishOnceItsButtonWasUp) {
    using enum CmdType;
    struct Case { CmdType type; std::string pressed; bool isNext; };
    for (const Case& c : std::vector<Case>{{Attack_Pass, "#########", false}, {Attack_Pass, ".....####", true}, {Attack_Pass, "##.######", true}, {Attack_Shoot, "####", true}}) {
        Side side;
        InputCmd &pass = side.pool.getCommand(Attack_Pass), &next = side.pool.getCommand(c.type);
        side.frame(ControllMode::Attack, pass.mCodeVlue);
        side.pool.startCommand(pass, SyncSetting::ms333, InputStatus::Doing);
        for (const char one : c.pressed) side.frame(ControllMode::Attack, one == '#' ? next.mCodeVlue : 0);
        EXPECT_EQ(next.charging(), c.isNext) << nameOf(c.type) << " " << c.pressed;
    }
}

TEST(InputCommands, AfterAKickThatAnOpponentBlocksTheNextTapCountsAtOnce) {
    for (const bool isBlocked : {false, true}) {
        Side side;
        InputCmd& pass = side.pool.getCommand(CmdType::Attack_Pass);
        side.frame(ControllMode::Attack, pass.mCodeVlue);
        side.pool.startCommand(pass, SyncSetting::ms333, InputStatus::Doing);
        for (const bool isPressed : {false, true, false})
            side.frame(ControllMode::Attack, isPressed ? pass.mCodeVlue : 0, {.isWon = !isBlocked, .isNearGoal = false});
        EXPECT_EQ(side.pool.hashCommand(CmdType::Attack_Pass), isBlocked);
    }
}

TEST(InputCommands, OnlyTheLastKickThatWasAskedForWaitsForTheBall) {
    Side side;
    const auto tap = [&](CmdType type) {
        side.frame(ControllMode::Attack, side.pool.getCommand(type).mCodeVlue);
        side.pool.dropOlderKicks();
        side.frame(ControllMode::Attack, 0);
        side.pool.dropOlderKicks();
    };
    tap(CmdType::Attack_Shoot);
    EXPECT_TRUE(side.pool.hashCommand(CmdType::Attack_Shoot)) << "nothing else was asked for";
    tap(CmdType::Attack_PassThrough);
    EXPECT_FALSE(side.pool.hashCommand(CmdType::Attack_Shoot));
    EXPECT_TRUE(side.pool.hashCommand(CmdType::Attack_PassThrough));
}

/// Both wishes lie on one button, and his mode may change (|) before he lets go, or he gets another man (>). A letter for each frame: it is pressed (#)
/// or not.
TEST(InputCommands, ThePassButtonMeansWhatItMeantWhenItWasPressed) {
    using enum CmdType;
    constexpr bool attacks = true, defends = false;
    struct Case { bool attacks, isOther; std::string frames; std::optional<CmdType> meant; XNumber steered = 10, pause = 0; };
    for (const Case& c : std::vector<Case>{{attacks, false, "###.", Attack_Pass}, {attacks, true, "###.", Defend_Switch}, {attacks, true, "##|#.", Defend_Switch}, {attacks, true, "######.", Attack_Pass}, {defends, false, "###.", Defend_Switch},
                                           {defends, true, "###.", Attack_Pass}, {defends, true, "##|#.", Attack_Pass}, {defends, false, "##|.", Attack_Pass},
                                           {defends, false, "##|.", {}, 0.2_x}, {defends, false, "##########|.", {}}, {defends, false, "##..|.", {}}, {defends, false, "######|##.", {}}, {defends, false, "##.|.", Attack_Pass},
                                           {defends, false, ".##|.", Attack_Pass, 10, 0.2_x}, {defends, false, "##|.>", {}}, {defends, true, "##|.>", Attack_Pass}}) {
        Side side;
        side.pool.mNoInputTime = c.pause;              // after a kick
        ControllMode mode = c.attacks ? ControllMode::Attack : ControllMode::Defend;
        const auto ballFor = [&](bool isOther) { return InputCmdPool::Ball{.isHis = isOther && !c.attacks, .isTheirs = isOther && c.attacks, .isGone = true, .steered = c.steered}; };
        for (bool isFirst = true; const char one : c.frames) {
            const uint32_t button = side.pool.getCommand(mode == ControllMode::Attack ? Attack_Pass : Defend_Switch).mCodeVlue;
            if (one == '|') mode = mode == ControllMode::Attack ? ControllMode::Defend : ControllMode::Attack;
            else if (one == '>') side.pool.passOn(true);
            else side.frame(mode, one == '#' ? button : 0, ballFor(std::exchange(isFirst, false) && c.isOther));
        }
        for (const CmdType type : {Attack_Pass, Defend_Switch})
            EXPECT_EQ(side.pool.hashCommand(type), type == c.meant) << c.attacks << c.isOther << " " << c.frames << ", " << nameOf(type);
    }
}

/// Both wishes lie on one button. A letter for each frame since the ball became his: he has touched it (o) or not yet (.).
TEST(InputCommands, WhoPressesAsTheBallBecomesHisMeansTheBallAndNoKick) {
    using enum CmdType;
    struct Case { CmdType before, kick; std::string frames; bool isNearGoal, kicks, isLoose = false, isAimed = true, isChased = false; };
    for (const Case& c : std::vector<Case>{
             {Defend_Defend, Attack_Shoot, "o", false, false}, {Defend_Defend, Attack_Shoot, "oooooooooooo", false, true},
             {Defend_Defend, Attack_Shoot, "............", false, false}, {Defend_Defend, Attack_Shoot, ".", true, true},
             {Defend_Defend, Attack_Shoot, "oooooooo", false, false, true}, {Defend_Defend, Attack_Shoot, "oooooooo", true, true, true},
             {Defend_Defend, Attack_PassHigh, "o", false, false}, {Defend_Defend, Attack_PassHigh, "......", false, true},
             {Defend_Tackle, Attack_PassHigh, "ooo", false, false}, {Defend_Tackle, Attack_PassHigh, "oooo", false, true},
             {Defend_Tackle, Attack_PassHigh, "ooooo", false, true},
             {Defend_Tackle, Attack_PassHigh, "ooooo", false, false, false, false}, {Defend_Tackle, Attack_Shoot, "ooooo", true, false, false, false},
             {Defend_Tackle, Attack_Shoot, "oo", true, false, false, true, true}, {Defend_Tackle, Attack_Shoot, "oo", true, true},
             {Defend_Tackle, Attack_Shoot, "ooooo", true, true}}) {
        Side side;
        const InputCmd& kick = side.pool.getCommand(c.kick);
        side.frame(ControllMode::Defend, side.pool.getCommand(c.before).mCodeVlue, {.isWon = false, .isNearGoal = false});
        for (const char one : c.frames) side.frame(ControllMode::Attack, 0, {.isWon = one == 'o', .isNearGoal = c.isNearGoal, .isLoose = c.isLoose});
        for (int i = 0; i < 9; ++i) side.frame(ControllMode::Attack, kick.mCodeVlue, {.isWon = c.frames.back() == 'o', .isNearGoal = c.isNearGoal, .isLoose = c.isLoose, .isAimed = c.isAimed, .isChased = c.isChased});
        EXPECT_EQ(kick.need2do(), c.kicks) << nameOf(c.kick) << " after " << c.frames;
        for (int i = 0; i < 12; ++i) side.frame(ControllMode::Attack, 0);
        side.frame(ControllMode::Attack, kick.mCodeVlue);
        EXPECT_TRUE(kick.need2do()) << "the next press is a kick";
    }
}

/// It came off his body a while ago, and his buttons follow only when his foot is at it.
TEST(InputCommands, WhoHoldsPressUntilTheBallIsHisShootsOnlyNearTheGoal) {
    for (const bool isNearGoal : {false, true}) {
        Side side;
        const InputCmd& shot = side.pool.getCommand(CmdType::Attack_Shoot);
        const InputCmdPool::Ball his{.isWon = true, .isNearGoal = isNearGoal, .isBeforeGoal = isNearGoal, .isAimed = false};
        for (int i = 0; i < 20; ++i) side.frame(ControllMode::Defend, side.pool.getCommand(CmdType::Defend_Defend).mCodeVlue, his);
        for (int i = 0; i < 9; ++i) side.frame(ControllMode::Attack, shot.mCodeVlue, his);
        EXPECT_EQ(shot.need2do(), isNearGoal);
        side.frame(ControllMode::Attack, 0, his);
        side.frame(ControllMode::Attack, shot.mCodeVlue, his);
        EXPECT_TRUE(shot.need2do()) << "the next press is a kick";
    }
}

/// An opponent was about to get a mate's pass, and his own man has put a foot in.
TEST(InputCommands, WhoStopsPressingAsSoonAsHisManHasWonTheBallDoesNotShoot) {
    for (const bool holdsOn : {false, true}) {
        Side side;
        const InputCmd& shot = side.pool.getCommand(CmdType::Attack_Shoot);
        for (int i = 0; i < 20; ++i) side.frame(ControllMode::Defend, side.pool.getCommand(CmdType::Defend_Defend).mCodeVlue, {.isWon = true, .isNearGoal = true, .isChased = true});
        for (int i = 0; i < 9; ++i)
            side.frame(ControllMode::Attack, i < 2 || holdsOn ? shot.mCodeVlue : 0, {.isWon = true, .isNearGoal = true, .isBeforeGoal = true, .isForGoal = true});
        EXPECT_EQ(shot.need2do(), holdsOn);
    }
}

/// An opponent has the ball, and the buttons are still those of attack.
TEST(InputCommands, WhoPressesAfterTheBallIsLostMeansWhatLiesThereInDefence) {
    using enum CmdType;
    struct Case { CmdType pressed, meant; bool isGone = false, isOld = false, isTheirs = true, isAimed = false; };
    for (const Case& c : std::vector<Case>{{Attack_PassHigh, Defend_Tackle}, {Attack_Shoot, Defend_Defend}, {Attack_PassThrough, Attack_PassThrough}, {Attack_PassThrough, Defend_DefendHelp, true},
                                           {Attack_PassHigh, Attack_PassHigh, true, true},
                                           {Attack_PassHigh, Defend_Tackle, true, false, false}, {Attack_PassHigh, Attack_PassHigh, true, false, false, true},
                                           {Attack_Shoot, Attack_Shoot, true, false, false, true}}) {
        Side side;
        const uint32_t button = side.pool.getCommand(c.pressed).mCodeVlue;
        side.frame(ControllMode::Attack, c.isOld ? button : 0);
        for (int i = 0; i < 3; ++i)
            side.frame(ControllMode::Attack, button, {.isWon = false, .isNearGoal = true, .isTheirs = c.isTheirs, .isGone = c.isGone, .isFought = true, .isAimed = c.isAimed});
        for (const CmdType type : {c.pressed, c.meant}) {
            const InputCmd& command = side.pool.getCommand(type);
            EXPECT_EQ(command.isPressing() || command.need2do(), type == c.meant) << nameOf(c.pressed) << ", " << nameOf(type);
        }
    }
}

/// The ball is his, or as good as his, and the buttons are still those of defence. The kick waits for it when he lets go.
TEST(InputCommands, WhoPressesBeforeHisButtonsChangeMeansWhatLiesThereInAttack) {
    using enum CmdType;
    const InputCmdPool::Ball comes{.isNearGoal = true, .isHis = true}, passes{.isNearGoal = true}, loose{.isNearGoal = true, .isForGoal = true, .isGone = true},
        his{.isWon = true, .isNearGoal = true, .isHis = true}, chased{.isWon = true, .isNearGoal = true, .isHis = true, .isChased = true}, farOff{.isWon = true, .isHis = true};
    struct Case { CmdType pressed, meant; InputCmdPool::Ball ball; };
    for (const Case& c : std::vector<Case>{{Defend_Switch, Attack_Pass, comes}, {Defend_Switch, Defend_Switch, passes}, {Defend_Defend, Attack_Shoot, his}, {Defend_Defend, Attack_Shoot, loose},
                                           {Defend_Defend, Defend_Defend, chased}, {Defend_Defend, Defend_Defend, farOff}, {Defend_Defend, Defend_Defend, passes}}) {
        Side side;
        const uint32_t button = side.pool.getCommand(c.pressed).mCodeVlue;
        const InputCmd& meant = side.pool.getCommand(c.meant);
        for (int i = 0; i < 3; ++i) side.frame(ControllMode::Defend, button, c.ball);
        EXPECT_TRUE(meant.isPressing()) << nameOf(c.pressed) << ", " << nameOf(c.meant);
        for (int i = 0; i < 20; ++i) side.frame(ControllMode::Defend, 0, c.ball);
        EXPECT_EQ(meant.need2do(), meant.isKick()) << nameOf(c.meant);
        for (int i = 0; i < 2; ++i) side.frame(ControllMode::Defend, button, {.isWon = false, .isNearGoal = true, .isTheirs = true});
        EXPECT_TRUE(side.pool.getCommand(c.pressed).isPressing()) << "the ball is lost";
    }
}

TEST(InputCommands, WhoHasShotBeforeHisButtonsChangedAndLostTheBallPressesForItAgain) {
    using enum CmdType;
    Side side;
    const uint32_t press = side.pool.getCommand(Defend_Defend).mCodeVlue, shot = side.pool.getCommand(Attack_Shoot).mCodeVlue;
    for (int i = 0; i < 3; ++i) side.frame(ControllMode::Defend, press, {.isWon = true, .isNearGoal = true});
    side.frame(ControllMode::Attack, 0, {.isWon = true, .isNearGoal = true});
    side.frame(ControllMode::Attack, shot, {.isWon = false, .isNearGoal = true, .isTheirs = true, .isGone = true});
    side.frame(ControllMode::Defend, press, {.isWon = false, .isNearGoal = true});
    EXPECT_TRUE(side.pool.getCommand(Defend_Defend).isPressing());
    EXPECT_FALSE(side.pool.getCommand(Attack_Shoot).need2do());
}

/// A letter for each frame since he has put a foot in, or slid.
TEST(InputCommands, ATackleThatHasNotWonTheBallIsTriedAgainWhileItsButtonIsHeldOrWhenItIsPressedAnew) {
    struct Case { std::string pressed; bool slides, tackles; };
    for (const Case& c : std::vector<Case>{{"########", false, true}, {"#.......", false, false}, {"#.#.", false, true}, {"########", true, false}}) {
        Side side;
        InputCmd& tackle = side.pool.getCommand(CmdType::Defend_Tackle);
        const auto frame = [&](bool isPressed) { side.frame(ControllMode::Defend, isPressed ? tackle.mCodeVlue : 0, {.isWon = false, .isNearGoal = false}); };
        frame(true);
        side.pool.startCommand(tackle, SyncSetting::ms333, c.slides ? InputStatus::Doing : InputStatus::Down);
        for (const char one : c.pressed) frame(one == '#');
        EXPECT_EQ(tackle.need2do(), c.tackles) << c.pressed << c.slides;
    }
}

TEST(InputCommands, AChargeFollowsItsTable) {
    Side side;
    EXPECT_EQ(side.charges.energyAfter(0, EnergyType::Normal), 0.1_x);
    EXPECT_EQ(side.charges.energyAfter(XNumber(1) / 60, EnergyType::Normal), XNumber(1) / 5);
    EXPECT_EQ(side.charges.energyAfter(0.7_x, EnergyType::Normal), 1);
}

}  // namespace
