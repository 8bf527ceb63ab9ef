// What the match's own objects know without any rules.
#include <gtest/gtest.h>

#include "game/match/difference.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/team/match_team.h"

namespace {

struct SmallMatch : GameMatch {
    SmallMatch() {
        ball = makeOwned<Football>();
        ball->match = this;
        TeamA = makeOwned<MatchTeam>();
        TeamB = makeOwned<MatchTeam>();
        for (const TeamCamp camp : {TeamCamp::A, TeamCamp::B}) {
            MatchTeam& team = *GetTeam(camp);
            team.match = this;
            team.camp = camp;
            for (int place = 0; place < 2; ++place) {
                Player& player = *everybody.emplace_back(makeOwned<Player>());
                player.ID = int(camp) * 1000 + place;
                player.team = &team;
                player.match = this;
                player.camp = camp;
                team.playerList.push_back(&player);
                playerList.push_back(&player);
            }
        }
    }
};

TEST(MatchTypes, ADifferenceNamesTheObjectAndTheField) {
    SmallMatch a, b;
    EXPECT_EQ(firstDifference(a, b), "");
    b.playerList[3]->motionEntity.lastAveSpeed = 0.5_x;
    EXPECT_EQ(firstDifference(a, b), R"(player 2001 MotionSpeed.lastAveSpeed: {"raw":0}, {"raw":512})");
    b.TeamA->futureController = b.playerList[1];       // pointers are compared by whom they mean
    EXPECT_EQ(firstDifference(a, b), "team A TeamControl.futureController: 0, 1001");
    a.TeamA->futureController = a.playerList[1];
    b.TeamB->pControllMode.setProperty(ControllMode::Defend);
    EXPECT_EQ(firstDifference(a, b), "team B TeamControlKept.pControllMode: 1, 2");
    b.random.Next(1);
    EXPECT_EQ(firstDifference(a, b), "random draws");
}

}  // namespace
