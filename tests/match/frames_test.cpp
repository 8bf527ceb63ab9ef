// What frames bring to a match: the users' commands, and the play modes that they set or meet.
#include "football/commands.h"
#include "game/match/set_up.h"
#include "match/real_match.h"
#include "match/team/match_team.h"

namespace {

struct Frames : RealMatches {
    PlayedMatch played{readSetUp("derby")};
    GameMatch& match = played.match;

    Frames() { played.openPlay(); }
    /// One frame with a command of that side.
    template <class Command> void send(TeamCamp side, Command command) {
        auto& input = side == TeamCamp::A ? played.frame.TeamAInputs : played.frame.TeamBInputs;
        input = FrameInput{.Command = std::make_shared<Command>(std::move(command))};
        played.step();
        input.reset();
    }
};

TEST_F(Frames, CommandsCountForTheSideThatSentThemWhateverTheMatchIsDoing) {
    match.playMode = PlayMode::Pause;
    const int frameBefore = match.FrameIndex;
    CmdAutoControl byHand;
    byHand.isOwnerTeam = true;
    send(TeamCamp::B, byHand);
    EXPECT_EQ(match.TeamB->controllerType, ControllerType::Manual);
    EXPECT_EQ(match.TeamA->controllerType, ControllerType::AI) << "though this device is side A's";
    EXPECT_EQ(match.FrameIndex, frameBefore);

    match.playMode = PlayMode::Normal;
    CmdSwitchStickInput point;
    point.data = 62;                                   // the stick of side B
    point.direction = {0, 1};
    const Connection seen = match.LogicHook.add([&](int) {
        EXPECT_EQ(match.TeamB->switchStickInputDirection, XVector2(0, 1)) << "before anything else in the frame";
    });
    send(TeamCamp::A, point);
    EXPECT_EQ(match.FrameIndex, frameBefore + 1);
}

}  // namespace
