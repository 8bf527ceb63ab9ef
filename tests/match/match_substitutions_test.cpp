// Changing footballers in a whole match: from the user's wish to the new man on the pitch.
#include "football/commands.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/states/set_pieces.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

namespace {

struct Lobby final : BattleRoom {
    std::vector<std::shared_ptr<ICommand>> commands;
    bool couldExchange() override { return true; }
    int getDefaultValueInt(int id) override { return id == SubsDefaultValue::MaxCmdCount ? 2 : 60; }
    std::string getDefaultValueStr(int) override { return "2700:40000,5400:90000"; }
    void sendCommand(std::shared_ptr<ICommand> command) override { commands.push_back(std::move(command)); }
};

struct Substitutions : RealMatches {
    Lobby lobby;
    MatchInfo setUp = readSetUp("derby");
    MatchLocal_11v11 match;
    FrameInfo frame;

    Substitutions() {
        setUp.teamA->benchPlayerList.clear();
        for (int seat = 0; seat < 3; ++seat) {         // side A has three men on the bench: 3000, 3001 and 3002
            MatchPlayerInfo man = *setUp.teamA->playerList[size_t(7 + seat)];
            man.uniqID = 3000 + seat;
            man.config.name = "Substitute " + std::to_string(seat);
            man.config.score = 50 + seat;
            setUp.teamA->benchPlayerList.push_back(man);
        }
        match.room = &lobby;
        match.Create(setUp);
        match.Back2Init();
        const RunningMatch running(match);
        match.changeRunning();
    }
    void step(std::shared_ptr<ICommand> command = nullptr) {
        ++frame.FrameNum;
        frame.TeamAInputs = FrameInput{0, std::move(command)};
        match.FixedUpdate(frame);
    }
    /// The same match on a device that takes it up again.
    void takeUp(MatchLocal_11v11& resumed) {
        RebattleTeamInfo kept;
        match.TeamA->saveRebattleData(kept);
        resumed.room = &lobby;
        resumed.Create(setUp);
        resumed.Back2Init();
        const RunningMatch running(resumed);
        resumed.TeamA->initRebattleData(kept);
    }
    static std::vector<int> men(const MatchTeam& team) {
        std::vector<int> numbers;
        for (const auto* slots : {&team.mainPlayers, &team.subPlayers})
            for (const SubstitutionPlayerInfo& slot : *slots) numbers.push_back(slot.info->uniqID);
        for (const Player* player : team.playerList) numbers.push_back(player->info->uniqID);
        return numbers;
    }
    void stopPlay() {
        const RunningMatch running(match);
        match.ball->LastOutPosition = {10, 0, 31};
        match.changeState(MatchStateEnum::eThrowIning, TeamCamp::A);
    }
    void beginBreak() {
        match.TeamA->reqEnterSubs();
        step(lobby.commands.back());
        stopPlay();
        for (int i = 0; i < 100 && match.playMode == PlayMode::Normal; ++i) step();
        ASSERT_EQ(match.playMode, PlayMode::Substitution);
    }
    template <class Command> static std::shared_ptr<Command> wish(auto... members) {
        auto command = std::make_shared<Command>();
        command->camp = TeamCamp::A;
        ((command.get()->*members.first = members.second), ...);
        return command;
    }
};

TEST_F(Substitutions, TheMatchWaitsForABreakInPlayAndThenForBothSides) {
    match.TeamA->reqEnterSubs();
    ASSERT_EQ(lobby.commands.size(), 1u);
    step(lobby.commands[0]);
    EXPECT_EQ(match.playMode, PlayMode::Normal) << "play goes on until the ball is dead";
    stopPlay();
    for (int i = 0; i < 100 && match.playMode == PlayMode::Normal; ++i) step();
    ASSERT_EQ(match.playMode, PlayMode::Substitution);
    const XNumber stopped = match.realTimePassed;

    Player& nine = *match.GetPlayer(1009);
    const std::string before = nine.info->config.name;
    using Jobs = std::vector<SubsJob>;
    step(wish<CmdSubsJobs>(std::pair(&CmdSubsJobs::jobs, Jobs{{SubsJobType::Down, 9, 1}, {SubsJobType::Up, 1, 9},
                                                             {SubsJobType::Switch, 7, 8}, {SubsJobType::Switch, 8, 7}}),
                           std::pair(&CmdSubsJobs::formationId, match.TeamA->formationID)));
    EXPECT_EQ(nine.info->config.name, "Substitute 1");
    EXPECT_EQ(match.TeamA->subPlayers[1].info->config.name, before);
    EXPECT_FALSE(match.TeamA->subPlayers[1].couldFight);
    EXPECT_EQ(match.TeamA->subsRestCount, 1);
    EXPECT_EQ(match.GetPlayer(1007)->info->uniqID, 1008) << "these two have changed places";
    step(wish<CmdSubsJobs>(std::pair(&CmdSubsJobs::jobs, Jobs{{SubsJobType::Up, 7, 9}}),
                           std::pair(&CmdSubsJobs::formationId, match.TeamA->formationID)));
    EXPECT_EQ(nine.info->config.name, "Substitute 1") << "there is no seat 7";

    step(wish<CmdReqSubstitution>(std::pair(&CmdReqSubstitution::state, SubstitutionState::SubsOver)));
    int frames = 0;
    for (; frames < 100 && match.playMode == PlayMode::Substitution; ++frames) step();
    EXPECT_EQ(frames, 60) << "three seconds to look at the new men";
    EXPECT_EQ(match.realTimePassed, stopped);
    step();
    EXPECT_EQ(match.GameStateType(), MatchStateEnum::eThrowIning);
    EXPECT_GT(match.ball->position2D().y, 31) << "what play stopped for goes on";
}

/// His phone asks at half-time by itself. To ask twice would take it back.
TEST_F(Substitutions, WhoWantsThemAtEachHalfTimeGetsThemAlsoWhenHeHasJustAsked) {
    match.TeamA->info->HalfStateReqSwitch = 1;
    match.TeamA->reqEnterSubs();
    match.matchTimePassed = 2700;
    size_t sent = 0;
    for (int i = 0; i < 400 && match.GameStateType() != MatchStateEnum::eMidfielderKickoff; ++i)
        step(sent < lobby.commands.size() ? lobby.commands[sent++] : nullptr);
    EXPECT_EQ(match.halfState, HalfType::SecondHalf);
    EXPECT_EQ(match.playMode, PlayMode::Substitution);
}

/// Nothing is placed before the men are known, and the save is not shown twice.
TEST_F(Substitutions, TheyComeBetweenTheReplayOfASaveAndItsCorner) {
    match.TeamA->reqEnterSubs();
    step(lobby.commands[0]);
    {
        const RunningMatch running(match);
        match.ball->LastOutPosition = {49, 0, 6};
        match.changeStateNoDead(MatchStateEnum::eCornerKick, TeamCamp::A,
                                CornerKickParam{.NeedReplay = true, .RealTime = match.realTimePassed});
    }
    std::vector<PlayMode> modes{match.playMode};
    for (int i = 0; i < 400 && match.TeamA->statiticsData->cornerKickCount == 0; ++i) {
        step(match.playMode == PlayMode::Substitution
                 ? wish<CmdReqSubstitution>(std::pair(&CmdReqSubstitution::state, SubstitutionState::SubsOver))
                 : nullptr);
        if (match.playMode != modes.back()) modes.push_back(match.playMode);
    }
    using enum PlayMode;
    EXPECT_EQ(modes, (std::vector{Normal, Replay, Substitution, Normal}));
    EXPECT_EQ(match.TeamA->statiticsData->cornerKickCount, 1);
    EXPECT_GT(match.ball->position2D().x, 47);
}

/// The free kick that waits for them has no taker yet.
TEST_F(Substitutions, AUserMayGiveUpWhileMenAreChanged) {
    match.TeamA->reqEnterSubs();
    step(lobby.commands[0]);
    {
        const RunningMatch running(match);
        match.changeState(MatchStateEnum::FreeKick_Direct, TeamCamp::A, XVector3(30, 0, 5));
    }
    for (int i = 0; i < 200 && match.playMode == PlayMode::Normal; ++i) step();
    ASSERT_EQ(match.playMode, PlayMode::Substitution);
    const RunningMatch running(match);
    match.TerminateAndLeave();
    EXPECT_EQ(match.GameStateType(), MatchStateEnum::Leave);
}

TEST_F(Substitutions, TheComputerChangesTiredMenAndKeepsTheGoalkeeper) {
    match.TeamA->subsAutoMode.setProperty(SubsAutoMode::Auto);
    for (const int id : {1000, 1003, 1005, 1006}) match.GetPlayer(id)->upperPhysical = 30;
    stopPlay();
    for (int i = 0; i < 100 && match.GameStateType() != MatchStateEnum::eThrowIning; ++i) step();
    const auto cameOn = [&](int id) { return match.GetPlayer(id)->info->uniqID >= 3000; };
    EXPECT_FALSE(cameOn(1000));
    EXPECT_TRUE(cameOn(1003));
    EXPECT_TRUE(cameOn(1005));
    EXPECT_FALSE(cameOn(1006)) << "only two changes are allowed";
    EXPECT_EQ(match.subsUpDownList.up.name, match.GetPlayer(1003)->info->config.name) << "the first one is announced";
}

/// Each of them plays in another man's body: a substitute, and two who have changed places.
TEST_F(Substitutions, CardsStayWithWhomTheyWereShownToWhenTheMatchIsTakenUpAgain) {
    const RunningMatch running(match);
    match.TeamA->subsPlayer({{SubsJobType::Down, 5, 0}, {SubsJobType::Up, 0, 5}, {SubsJobType::Switch, 7, 8},
                             {SubsJobType::Switch, 8, 7}}, false);
    match.SetFoulCard(match.GetPlayer(1005), ReferManCard::YellowCard, true);
    match.SetFoulCard(match.GetPlayer(1007), ReferManCard::RedCard, true);

    MatchLocal_11v11 resumed;
    takeUp(resumed);
    EXPECT_EQ(resumed.GetPlayer(1005)->yellowCard, 1);
    EXPECT_EQ(resumed.TeamA->mainPlayers[5].yellowCard, 1) << "the substitute";
    EXPECT_EQ(resumed.TeamA->subPlayers[0].yellowCard, 0) << "and not the man for whom he came on";
    EXPECT_EQ(resumed.TeamA->redCardPlayerList, std::vector{1008});
    EXPECT_FALSE(resumed.GetPlayer(1007));
    EXPECT_TRUE(resumed.GetPlayer(1008));
}

TEST_F(Substitutions, EachVisitToTheBoardStartsFromTheOneBeforeAlsoWhenTheMatchIsTakenUpAgain) {
    const RunningMatch running(match);
    match.TeamA->subsPlayer({{SubsJobType::Down, 5, 0}, {SubsJobType::Up, 0, 5}}, false);
    match.TeamA->subsPlayer({{SubsJobType::Switch, 5, 6}, {SubsJobType::Switch, 6, 5}}, false);
    MatchLocal_11v11 resumed;
    takeUp(resumed);
    EXPECT_EQ(men(*resumed.TeamA), men(*match.TeamA));
    EXPECT_EQ(resumed.GetPlayer(1006)->info->uniqID, 3000);
}

/// But a changed phone may send it.
TEST_F(Substitutions, WhatNoBoardMakesChangesNothing) {
    {
        const RunningMatch running(match);
        match.SetFoulCard(match.GetPlayer(1006), ReferManCard::RedCard, true);
        match.RedCardShutPlayer();
    }
    const MatchTeam& team = *match.TeamA;
    const std::vector<int> before = men(team);
    const int formation = team.formationID;
    using enum SubsJobType;
    const auto change = [&](const std::vector<SubsJob>& jobs, int id) {
        step(wish<CmdSubsJobs>(std::pair(&CmdSubsJobs::jobs, jobs), std::pair(&CmdSubsJobs::formationId, id)));
    };
    change({{Switch, 7, 8}, {Switch, 8, 7}}, formation);
    EXPECT_EQ(men(team), before) << "while play goes on";
    step(wish<CmdReqSubstitution>(std::pair(&CmdReqSubstitution::state, SubstitutionState::SubsOver)));
    EXPECT_EQ(team.substitutionState.getProperty(), SubstitutionState::None) << "there is no break that could be over";

    beginBreak();
    const struct { const char* what; std::vector<SubsJob> jobs; int formation; } cases[] = {
        {"an unknown formation", {{Down, 9, 1}, {Up, 1, 9}}, 7},
        {"one seat comes on in two places", {{Down, 9, 1}, {Up, 1, 9}, {Down, 8, 2}, {Up, 1, 8}}, formation},
        {"nobody goes off for him", {{Up, 1, 9}}, formation},
        {"who was sent off sits down, to come on again", {{Down, 6, 0}, {Up, 0, 6}}, formation},
        {"who was sent off is the goalkeeper", {{Switch, 6, 0}, {Switch, 0, 6}}, formation},
        {"one plays in two places", {{Switch, 8, 9}, {SubsJobType(3), 9, 8}}, formation},
        {"three changes of two", {{Down, 9, 0}, {Up, 0, 9}, {Down, 8, 1}, {Up, 1, 8}, {Down, 7, 2}, {Up, 2, 7}}, formation}};
    for (const auto& [what, jobs, id] : cases) {
        change(jobs, id);
        EXPECT_EQ(men(team), before) << what;
        EXPECT_EQ(team.formationID, formation) << what;
    }
    change({{Switch, 7, 8}, {Switch, 8, 7}}, formation);
    EXPECT_NE(men(team), before) << "that the board makes";
}

}  // namespace
