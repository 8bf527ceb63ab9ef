#include <gtest/gtest.h>

#include "config/settings/match.h"
#include "config/tables/energy.h"
#include "football/sync_setting.h"
#include "match/input/input_commands.h"

namespace {

struct Side {
    ChargeTable charges{{{.id = 0, .timeNum = XNumber(13) / 30, .energy = {10, 30, 40}}}};
    InputCmdPool pool{charges};

    void frame(ControllMode mode, uint32_t button) {
        InputWord word;
        word.addControllMode(mode, false);
        word.addButton(button);
        pool.onLogicUpdate(word, false, SyncSetting::interval);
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

TEST(InputCommands, OnlyTheLastKickThatWasAskedForWaitsForTheBall) {
    Side side;
    const auto tap = [&](CmdType type) {
        side.frame(ControllMode::Attack, side.pool.getCommand(type).mCodeVlue);
        side.frame(ControllMode::Attack, 0);
    };
    tap(CmdType::Attack_Shoot);
    EXPECT_TRUE(side.pool.hashCommand(CmdType::Attack_Shoot)) << "nothing else was asked for";
    tap(CmdType::Attack_PassThrough);
    EXPECT_FALSE(side.pool.hashCommand(CmdType::Attack_Shoot));
    EXPECT_TRUE(side.pool.hashCommand(CmdType::Attack_PassThrough));
}

/// The high pass and the tackle have one code.
TEST(InputCommands, AButtonMeansWhatLiesThereInTheModeThatIsShown) {
    using enum CmdType;
    for (const auto& [mode, meant, other] : {std::tuple{ControllMode::Attack, Attack_PassHigh, Defend_Tackle}, {ControllMode::Defend, Defend_Tackle, Attack_PassHigh}}) {
        Side side;
        side.frame(mode, side.pool.getCommand(meant).mCodeVlue);
        EXPECT_TRUE(side.pool.hashCommand(meant)) << nameOf(meant);
        EXPECT_FALSE(side.pool.hashCommand(other)) << nameOf(other);
    }
}

TEST(InputCommands, WhileHeKicksOnlyHeldButtonsCount) {
    using enum CmdType;
    Side side;
    InputCmd &pass = side.pool.getCommand(Attack_Pass), &shot = side.pool.getCommand(Attack_Shoot), &sprint = side.pool.getCommand(Attack_SpeedUp);
    const auto tap = [&](const InputCmd& command) {
        side.frame(ControllMode::Attack, command.mCodeVlue);
        const bool counts = command.need2do();
        side.frame(ControllMode::Attack, 0);
        return counts;
    };
    tap(pass);
    side.pool.startCommand(pass, SyncSetting::ms333, InputStatus::Doing);
    EXPECT_FALSE(tap(shot));
    EXPECT_TRUE(tap(sprint));
    for (int i = 0; i < 5; ++i) side.frame(ControllMode::Attack, 0);
    EXPECT_TRUE(tap(shot)) << "the pause is over";
}

TEST(InputCommands, AChargeFollowsItsTable) {
    Side side;
    EXPECT_EQ(side.charges.energyAfter(0, EnergyType::Normal), 0.1_x);
    EXPECT_EQ(side.charges.energyAfter(XNumber(1) / 60, EnergyType::Normal), XNumber(1) / 5);
    EXPECT_EQ(side.charges.energyAfter(0.7_x, EnergyType::Normal), 1);
}

}  // namespace
