// The tutorial as its user plays it.
#include <gtest/gtest.h>

#include "app/battle_state.h"
#include "app/game_manager.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "match/checks/difference.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "modules/module.h"
#include "presentation/register.h"
#include "serialization/data_files.h"

using engine::InputEvent;
using SubState = TutorialStepKept::SubState;

struct Tutorial : testing::Test {
    std::unique_ptr<engine::Engine> game;
    GameBattleState* state = nullptr;

    Tutorial() {
        DataFiles::init(false, testing::TempDir(), "");
        engine::setAssetSource(DataFiles::loadRawBytes);
        game = std::make_unique<engine::Engine>(engine::Options{.mode = engine::Mode::offscreen, .step = 1.0 / 60});
        registerPresentationTypes();
        GameManager& root = newGameManager();
        root.pBootState = GameStateEnum::Battle;
        root.pMatchType = MatchTypeEnum::Practice_Newbie;
        root.NewbieStageId = 1;
        for (int frame = 0; frame < 1000 && (!state || state->InitProgress() < 1); ++frame) {
            game->frame();
            state = dynamic_cast<GameBattleState*>(root.stateMachine().current());
        }
    }
    ~Tutorial() override {
        game = nullptr;
        ModuleManager::reset();
    }

    const MatchPractice_Newbie& match() const { return static_cast<const MatchPractice_Newbie&>(*state->playedMatch()); }
    template <class Test> bool until(Test test, int frames = 1500) {
        while (!test() && frames-- > 0) game->frame();
        return test();
    }
    bool plays() { return until([this] { return match().curSubState == SubState::Continue; }); }
    static void press(const char* key, bool down) { engine::input::inject({.kind = down ? InputEvent::keyDown : InputEvent::keyUp, .text = key}); }
};

TEST_F(Tutorial, IsPlayedAndGoesTheSameWayFromItsRecord) {
    ASSERT_TRUE(state && state->playedMatch()->IsMatchNewbie());
    ASSERT_TRUE(plays()) << "no script has anything to read";
    press("d", true);
    ASSERT_TRUE(until([&] { return match().checkCurrentStoryId(2); }));
    press("d", false);
    ASSERT_TRUE(plays());

    MatchInfo setUp = state->recorded().matchInfo;
    MatchPractice_Newbie again;
    again.Create(setUp);
    again.Back2Init();
    for (const FrameInfo& frame : state->recorded().frameList) again.FixedUpdate(frame);
    EXPECT_EQ(firstDifference(match(), again), "");
}

TEST_F(Tutorial, WhoIsStoppedToLearnMayAskForTheGuide) {
    ASSERT_TRUE(plays());
    press("d", true);
    const auto rests = [&] { return match().playMode == PlayMode::Pause; };
    ASSERT_TRUE(until(rests));
    press("d", false);
    until([] { return false; }, 60);
    ASSERT_TRUE(rests()) << "it waits for his stick";
    auto wish = std::make_shared<CmdNewbieUIEventData>();
    wish->type = LessonPage::Answer::GuideAgain;
    match().room->sendCommand(std::move(wish));
    EXPECT_TRUE(until([&] { return !rests(); }, 60));
}
