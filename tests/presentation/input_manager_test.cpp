// From thumbs, keys and gamepads to the word of input that a frame carries.
#include <gtest/gtest.h>

#include "core/clock.h"
#include "football/commands.h"
#include "football/sync_setting.h"
#include "presentation/input_manager.h"

using engine::InputEvent;

struct Input : testing::Test {
    InputManager manager;
    Input() { engine::input::reset(); }
    ~Input() override { engine::input::reset(); }

    void event(const InputEvent& one) {
        engine::input::inject(one);
        engine::input::beginFrame();
        manager.onUpdate();
    }
    void key(const char* name, bool isDown) {
        event({.kind = isDown ? InputEvent::keyDown : InputEvent::keyUp, .text = name});
    }
    /// A logic interval later, when buttons may have changed.
    InputWord word() {
        frameClock.advance(SyncSetting::intervalFloat() + 0.001);
        return {manager.GetCurrentLocalInput(TeamCamp::A)};
    }
};

TEST_F(Input, TheLowestButtonCountsAndHeldOnesComeBack) {
    manager.onBtnPress(3, true);
    manager.onHoldPress(4, true);
    manager.onBtnPress(1, true);
    EXPECT_TRUE(word().getCodeState(1));
    manager.onBtnPress(1, false);
    EXPECT_TRUE(word().getCodeState(4));
    manager.clearAllVirtual(ControllMode::Defend);
    EXPECT_TRUE(word().getCodeState(0));
}

TEST_F(Input, OfTheButtonsThatAreDownInAReplayOnlyPressAndItsLikeGoOn) {
    constexpr uint32_t press = 62, kick = 4;
    for (const uint32_t code : {press, kick}) {
        manager.onHoldPress(code, true);
        manager.endReplay();
        EXPECT_EQ(word().button(), code == press ? press : 0);
        manager.onHoldPress(code, false);
        EXPECT_EQ(word().button(), 0u);
    }
}

TEST_F(Input, ButtonsWaitForTheNextFrameAndTheStickDoesNot) {
    manager.onBtnPress(2, true);
    EXPECT_TRUE(word().getCodeState(2));
    manager.onBtnPress(2, false);
    manager.mJoystickAxis = {1, 0};
    manager.onUpdate();
    const InputWord next{manager.GetCurrentLocalInput(TeamCamp::A)};
    EXPECT_TRUE(next.getCodeState(2));
    EXPECT_EQ(next.getHVDirection(), XVector2::right);
    EXPECT_TRUE(word().getCodeState(0));

    const auto wordAt = [&](float degrees) {
        manager.mJoystickAxis = {std::cos(degrees * radians), std::sin(degrees * radians)};
        manager.onUpdate();
        return word().word;
    };
    const uint32_t still = wordAt(15);
    EXPECT_EQ(wordAt(17.5f), still) << "a thumb trembles";
    EXPECT_NE(wordAt(19), still);
    manager.mJoystickAxis = {0, 0.2f};
    manager.onUpdate();
    EXPECT_EQ((word(), manager.onUpdate(), word().getHVDirection()), XVector2::zero);
}

TEST_F(Input, KeysAndGamepadsPressTheSameButtons) {
    key("k", true);
    EXPECT_TRUE(word().getCodeState(2));
    key("k", false);
    event({.kind = InputEvent::padDown, .id = 1});     // B, and then L1: together they are another button
    EXPECT_TRUE(word().getCodeState(2));
    event({.kind = InputEvent::padDown, .id = 4});
    EXPECT_TRUE(word().getCodeState(6));
    key("w", true);
    EXPECT_EQ(word().getHVDirection(), XVector2::up);
}

TEST_F(Input, NoTapIsTooShort) {
    word();
    for (const char* name : {"j", "j", "k"})           // all before the next picture
        for (const auto kind : {InputEvent::keyDown, InputEvent::keyUp})
            engine::input::inject({.kind = kind, .text = name});
    std::string codes;
    for (int picture = 0; picture < 6; ++picture) {
        engine::input::beginFrame();
        manager.onUpdate();
        codes += std::to_string(word().word >> 8 & 63);
    }
    EXPECT_EQ(codes, "101000");
    for (const bool isDown : {true, false}) key("k", isDown);      // two pictures, but no logic frame between them
    EXPECT_TRUE(word().getCodeState(2));
    EXPECT_TRUE(word().getCodeState(0));
    manager.onHoldPress(5, true);                      // a sprint
    word();
    for (const bool isDown : {true, false}) manager.onBtnPress(1, isDown);
    EXPECT_TRUE(word().getCodeState(1));
    EXPECT_TRUE(word().getCodeState(5));
}

TEST_F(Input, AnAimTakesThePlaceOfTheButtonUntilItsPenaltyIsOver) {
    manager.setControllMode(ControllMode::PenaltyKick);
    manager.onBtnPress(2, true);
    EXPECT_TRUE(word().getCodeState(2));
    manager.mPenaltyInputPoint = {0, 0};               // past the lower left corner
    manager.mPenaltyInputEnergy = 1;
    const InputWord swiped = word();
    EXPECT_EQ(swiped.getPenaltyInputEnergy(), 1);
    EXPECT_EQ(swiped.getPenaltyInputPoint().x, 0);
    EXPECT_NE(swiped.getPenaltyInputPoint(), XVector2::zero) << "that would be no aim";
    manager.setControllMode(ControllMode::Defend);
    manager.setControllMode(ControllMode::PenaltyKick);
    EXPECT_EQ(word().getPenaltyInputEnergy(), 0) << "the next one waits for the next swipe";
}

TEST_F(Input, AUsersOwnButtonsMeanWhatHeChoseInEachMode) {
    manager.useButtons(
        R"([{"commands": [{"cm": 1, "cv": "5,1"}, {"cm": 2, "cv": "7,1"}], "keycode": ["Q&!E"], "joycode": []}])");
    EXPECT_ANY_THROW(manager.useButtons(R"([{"commands": [], "keycode": ["nothing like a key"]}])"));
    manager.setControllMode(ControllMode::Attack);
    key("q", true);
    EXPECT_TRUE(word().getCodeState(5));
    manager.setControllMode(ControllMode::Defend);     // there it must be pressed anew
    manager.onUpdate();
    EXPECT_TRUE(word().getCodeState(0));
    manager.setControllMode(ControllMode::Attack);     // but not when it only was another mode for a moment
    manager.onUpdate();
    EXPECT_TRUE(word().getCodeState(5));
    manager.setControllMode(ControllMode::Defend);
    key("q", false);
    key("q", true);
    EXPECT_TRUE(word().getCodeState(7));
    key("e", true);
    EXPECT_TRUE(word().getCodeState(0));
}

/// Whoever presses an opponent goes on when the ball is won, and does not shoot.
TEST_F(Input, AHeldButtonKeepsItsMeaningWhenTheBallChangesSides) {
    manager.useButtons(R"([{"commands": [{"cm": 1, "cv": "2,1"}, {"cm": 2, "cv": "62"}], "keycode": ["Q"], "joycode": []}])");
    manager.setControllMode(ControllMode::Defend);
    key("q", true);
    manager.setControllMode(ControllMode::Attack);
    manager.onUpdate();
    EXPECT_TRUE(word().getCodeState(62));
    key("q", false);
    EXPECT_TRUE(word().getCodeState(0)) << "or no sprint would be heard any more";
    key("q", true);
    EXPECT_TRUE(word().getCodeState(2));
}

TEST_F(Input, AskingForAFootballerIsACommand) {
    std::shared_ptr<ICommand> sent;
    manager.addCommand = [&](std::shared_ptr<ICommand> command) { sent = std::move(command); };
    manager.onSwitchStickInput(6, {0.2_x, 0.2_x}, false);
    word();
    EXPECT_FALSE(sent) << "a thumb that trembles points nowhere";
    for (const XVector2 direction : {XVector2(1, 0.5_x), XVector2(1, 0), XVector2(0, -1)}) {
        sent = nullptr;
        manager.onSwitchStickInput(6, direction, false);
        word();
        ASSERT_TRUE(sent);
        const auto& command = dynamic_cast<CmdSwitchStickInput&>(*sent);
        EXPECT_EQ(command.data, 60 + int(TeamCamp::A));
        EXPECT_EQ(command.direction, direction);
    }
}
