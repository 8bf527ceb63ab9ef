// Set pieces of coach matches: where everybody stands, and that play goes on.
#include "coach/match/football.h"
#include "coach/player/player.h"
#include "coach/set_up.h"
#include "coach/states/set_pieces.h"
#include "coach/team/match_team.h"
#include "match/kinds/set_up.h"
#include "match/pitch/ground_data.h"
#include "match/real_match.h"
#include "match/rules/wall.h"

namespace {

struct CoachRestarts : RealMatches {
    CoachRestarts() { startCoachModules(); }
};

struct Restart {
    MatchStateEnum state;
    XVector2 place;                                    ///< of the foul, or where the ball went out
    XNumber opponents;                                 ///< how far they are from the ball at least
};

/// Each by both sides, in both halves of the pitch and on both sides of it.
TEST_F(CoachRestarts, PlaceEverybodyAndGoOn) {
    using enum MatchStateEnum;
    constexpr Restart restarts[] = {
        {eThrowIning, {20, 32}, 1}, {eGoalKick, {49, 10}, 8}, {eCornerKick, {49, 10}, 4},
        {FreeKick_Direct, {25, 12}, 9}, {FreeKick_Direct, {36, 2}, 7}, {FreeKick_InDirect, {5, 30}, 9},
        {PenaltyKick, {38, 0}, 8}};
    for (const Restart& restart : restarts)
        for (const TeamCamp camp : {TeamCamp::A, TeamCamp::B})
            for (const XVector2 half : {XVector2(1, 1), XVector2(-1, 1), XVector2(1, -1)}) {
                const XVector2 place(restart.place.x * half.x, restart.place.y * half.y);
                SCOPED_TRACE(testing::Message() << nameOf(restart.state) << " of " << nameOf(camp) << " at "
                                                << place.ToString());
                PlayedCoachMatch played(coachSetUp(readSetUp("derby")));
                CGameMatch& match = played.match;
                for (int frame = 0; frame < 200; ++frame) played.step();
                match.ball->LastOutPosition = place.x0z();
                match.changeState({restart.state, camp, {.place = place.x0z()}});
                for (int frame = 0; frame < 100 && match.GameStateType() != restart.state; ++frame) played.step();
                ASSERT_EQ(match.GameStateType(), restart.state);

                const CPlayer* const taker = match.authorityController;
                const XVector2 ball = match.ball->position2D();
                ASSERT_TRUE(taker);
                EXPECT_EQ(taker->camp, camp);
                EXPECT_LE(XVector2::Distance(taker->position2D(), ball), 6_x);
                for (const CPlayer* player : match.playerList) {
                    SCOPED_TRACE(player->ToString());
                    const XVector2 at = player->position2D();
                    EXPECT_TRUE(player == taker || match.groundData->CheckIn(at)) << at.ToString();
                    const bool mayBeNear = player->camp == camp || player->IsGk();
                    EXPECT_TRUE(mayBeNear || XVector2::Distance(at, ball) >= restart.opponents) << at.ToString();
                    for (const CPlayer* other : player->team->playerList)
                        EXPECT_TRUE(other == player || other->position2D() != at) << at.ToString();
                }
                // The taker leaves the ball to others, unless it comes back to him.
                bool playsTwice = false;
                const auto hear = [&](CoachActionEventType event, const CPlayer* player) {
                    playsTwice = playsTwice || (event == CoachActionEventType::StopBall && player == taker);
                };
                const Connection heard = match.onCoachActionEvent.add(hear);
                for (int frame = 0; frame < 400 && match.GameStateType() == restart.state; ++frame) played.step();
                EXPECT_NE(match.GameStateType(), restart.state) << "nobody takes it";
                for (int frame = 0; frame < 4; ++frame) played.step();
                EXPECT_FALSE(playsTwice) << taker->ToString();
            }
}

TEST_F(CoachRestarts, AreTakenBySomebodyEvenIfNobodyCan) {
    CMatchInfo setUp = coachSetUp(readSetUp("derby"));
    for (auto& man : setUp.teamA->playerList) man->config.freekick = 0;
    const PlayedCoachMatch played(std::move(setUp));
    const CPlayer* const taker = bestAt(*played.match.TeamA, PropertyType::freekick, false);
    EXPECT_TRUE(taker && !taker->IsGk());
}

TEST_F(CoachRestarts, LetTheUserLeaveAtHalfTime) {
    PlayedCoachMatch played(coachSetUp(readSetUp("derby")));
    CGameMatch& match = played.match;
    match.changeStateNow({MatchStateEnum::eHalfTimeBreak});
    match.TerminateAndLeave();
    for (int frame = 0; frame < 40 && !match.over; ++frame) played.step();
    EXPECT_TRUE(match.over);
}

TEST_F(CoachRestarts, SeeEverybodyWalkOffAtHalfTime) {
    PlayedCoachMatch played(coachSetUp(readSetUp("derby")));
    CGameMatch& match = played.match;
    for (int frame = 0; frame < 200; ++frame) played.step();
    match.changeStateNow({MatchStateEnum::eHalfTimeBreak});
    const auto way = [](const CPlayer& player) { return XVector2::Distance(player.position2D(), {0, -40}); };
    std::vector<XNumber> before;
    for (const CPlayer* player : match.playerList) before.push_back(way(*player));
    for (int frame = 0; frame < 70; ++frame) played.step();
    ASSERT_EQ(match.GameStateType(), MatchStateEnum::eHalfTimeBreak);
    for (size_t i = 0; i < before.size(); ++i)
        EXPECT_LT(way(*match.playerList[i]), before[i] - 3) << match.playerList[i]->ToString();
}

/// Who stands too near to the ball goes straight away from it, but not off the pitch.
TEST(Walls, KeepTheirDistance) {
    GroundData pitch;
    pitch.width = 100;
    pitch.height = 60;
    EXPECT_LT(XVector2::Distance(fixPosition({0, 0}, {3, 4}, 10, pitch), {6, 8}), 0.01_x);
    EXPECT_EQ(fixPosition({0, 0}, {12, 0}, 10, pitch), XVector2(12, 0));
    EXPECT_LT(XVector2::Distance(fixPosition({44, 0}, {47, 1}, 10, pitch), {50, 8}), 0.1_x);
    EXPECT_LT(XVector2::Distance(fixPosition({0, -24}, {-1, -28}, 10, pitch), {-8, -30}), 0.1_x);
    EXPECT_EQ(getWallOffset(4, 1), -0.75_x);
    EXPECT_EQ(getWallOffset(3, 2), 0.5_x);
}

}  // namespace
