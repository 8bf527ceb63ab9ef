// What happens around play, with the real data: officials, cards, joy, and both teams on their way to the kick-off.
#include "animation/avatar.h"
#include "football/animation_hashes.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/officials.h"
#include "match/kinds/set_up.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/real_match.h"
#include "match/team/match_team.h"

namespace {

using enum MatchStateEnum;

/// Both sides have users, who do nothing but want to see everything.
struct Watched : PlayedMatch {
    explicit Watched(MatchInfo of) : PlayedMatch(std::move(of)) {}
    static Watched begin(bool showsOpening) {
        MatchInfo setUp = readSetUp("derby");
        setUp.skipOpenShow = !showsOpening;
        setUp.teamA->controllType = setUp.teamB->controllType = ControllerType::Manual;
        return Watched(std::move(setUp));
    }
    void step() {
        frame.TeamAInputs = frame.TeamBInputs = FrameInput{};
        PlayedMatch::step();
    }
};

TEST_F(RealMatches, OfficialsKeepUpWithPlay) {
    PlayedMatch played(readSetUp("derby"));
    const GameMatch& match = played.match;
    int seen = 0, refereeNear = 0, linesmenLevel = 0;
    for (int frame = 0; frame < 3000; ++frame) {
        played.step();
        if (match.GameStateType() != eRunning || match.playMode != PlayMode::Normal) continue;
        ++seen;
        refereeNear += XVector2::Distance(match.refereeMan->position2D(), match.ball->position2D()) < 35;
        for (const Player* linesman : {match.leftLinesman, match.rightLinesman}) {
            EXPECT_NEAR(float(XIntMath::Abs(linesman->position().z)), float(match.groundData->height / 2 + 1), 0.1f);
            linesmenLevel += XIntMath::Abs(linesman->position().x - GetLinesManPos(*linesman).x) < 8;
        }
    }
    ASSERT_GT(seen, 1500);
    EXPECT_GT(refereeNear, seen * 8 / 10);
    EXPECT_GT(linesmenLevel, seen * 2 * 7 / 10);
}

/// One who has been booked brings down the last man before the goal.
TEST_F(RealMatches, TheSecondYellowCardIsShownBeforeTheRedOne) {
    Watched played = Watched::begin(false);
    played.openPlay();
    GameMatch& match = played.match;
    Player &fouler = *match.GetPlayer(2005), &struck = *match.GetPlayer(1005);
    {
        const RunningMatch running(match);
        match.authorityController = nullptr;
        match.ball->resetPos({44, 0, 5});
        fouler.yellowCard = 1;
        fouler.property->manager_spmove.own({});       // some talk the referee out of it
        struck.motionEntity.collisionInfo.forceSize = ForceSize::Big;
        match.setFoulSliding({.foulPosition = {44, 0, 5}, .player = &fouler}, struck);
        match.SetUpdateFlag(GameMatch::UpdateFlag::UpdateFoulSliding, true);
    }
    std::vector<ReferManCard> shown{match.handCard_referMan};
    for (int i = 0; i < 300 && match.GameStateType() != PenaltyKick; ++i) {
        played.step();
        if (match.handCard_referMan != shown.back()) shown.push_back(match.handCard_referMan);
    }
    using enum ReferManCard;
    EXPECT_EQ(shown, (std::vector{None, YellowCard, None, RedCard, None}));
    EXPECT_EQ(match.GameStateType(), PenaltyKick);
    EXPECT_EQ(match.GetPlayer(2005), nullptr) << "he has left the pitch";
}

TEST_F(RealMatches, TheScorerCelebratesAndOthersJoinHim) {
    Watched played = Watched::begin(false);
    played.openPlay();
    GameMatch& match = played.match;
    Player& scorer = *match.GetPlayer(1009);
    scorer.TransportTo({38, 1});
    played.kick({22, 2, 0}, XVector3(40, 1, 1));
    match.ball->setLastKickPlayer(&scorer);
    match.ball->setLastKickType(BallKickType::Shoot);
    int joined = 0, mourned = 0;
    bool celebrated = false;
    for (int i = 0; i < 200 && match.GameStateType() != eMidfielderKickoff; ++i) {
        played.step();
        if (match.GameStateType() != Cheers || match.playMode != PlayMode::Normal) continue;
        celebrated |= scorer.isInActionGoal(XGoalTypeEnum::Celebrate_GetScorePlayer);
        const auto doing = [&](const MatchTeam& team, XGoalTypeEnum goal) {
            return int(std::ranges::count_if(team.playerList, [&](const Player* man) { return man->isInActionGoal(goal); }));
        };
        joined = std::max(joined, doing(*match.TeamA, XGoalTypeEnum::Celebrate_NeedTeamPlayer));
        mourned = std::max(mourned, doing(*match.TeamB, XGoalTypeEnum::Celebrate_Defence));
    }
    EXPECT_TRUE(celebrated);
    EXPECT_GE(joined, 1);
    EXPECT_GE(mourned, 5);
}

TEST_F(RealMatches, BothTeamsWalkOnLineUpAndGoToTheirPlaces) {
    Watched played = Watched::begin(true);
    const GameMatch& match = played.match;
    const auto stepTo = [&](XNumber time) { while (match.realTimePassed < time) played.step(); };
    stepTo(8);
    EXPECT_GT(match.GetPlayer(1000)->position().z, -15) << "the goalkeeper comes first";
    EXPECT_LT(match.GetPlayer(1010)->position().z, -30) << "the last one still waits in the tunnel";
    stepTo(14);
    for (const Player* player : match.playerList) EXPECT_NEAR(float(player->position().z), -12, 0.5f) << player->ID;
    stepTo(34);
    for (const Player* player : match.playerList) {
        const XVector2 circle{player->team->isLeft() ? -30 : 30, 0};
        EXPECT_NEAR(float(XVector2::Distance(player->position2D(), circle)), 10, 1.5f) << player->ID;
    }
    stepTo(52);
    EXPECT_EQ(match.GameStateType(), eMidfielderKickoff);
}

/// The stand watches until the pitch is empty.
TEST_F(RealMatches, AllWalkOffThroughTheTunnel) {
    struct Stand : MatchAudience { bool watchesEnd() const override { return true; } } stand;
    PlayedMatch played(readSetUp("derby"));
    GameMatch& match = played.match;
    match.audience = &stand;
    played.openPlay();
    {
        const RunningMatch running(match);
        match.TerminateAndLeave();
    }
    const auto areAway = [&] { return std::ranges::all_of(match.playerList, [](const Player* man) { return man->position().z <= -40; }); };
    int walking = 0, backwards = 0;
    for (int frame = 0; frame < 1500 && !areAway(); ++frame) {
        played.step();
        for (const Player* man : match.playerList) {
            const XVector3 way = man->motionEntity.playerRealVelocity;
            if (way.magnitude() < 1) continue;
            ++walking;
            backwards += XVector3::Dot(way, man->forward()) < 0;
        }
    }
    EXPECT_TRUE(areAway()) << whereabouts(match);
    EXPECT_LT(backwards, walking / 10) << "of " << walking;
}

}  // namespace
