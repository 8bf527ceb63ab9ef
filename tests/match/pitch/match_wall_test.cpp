// Boards and nets hold back the ball and footballers, on the sample pitch.
#include <gtest/gtest.h>

#include "match/pitch/grounds.h"
#include "match/pitch/match_wall.h"
#include "match/small_match.h"

namespace {

struct Walls : testing::Test {
    GroundDataModule module;
    SmallMatch match{2};

    Walls() {
        module.OnGameStart();
        match.groundData = &module.groundData;
        match.groundConfigData = makeOwned<PlaygroundConfigData>(PlaygroundConfigData{.res = "Pitch"});
    }
    /// Where he is who has just run from one place to the other.
    XVector2 runs(XVector2 from, XVector2 to) {
        Player& man = match.man(2001);
        man.setPosition(to.x0z());
        man.motionEntity.playerLastPosition = from.x0z();
        MatchWall(match).onLogicUpdate();
        return man.position2D();
    }
};

}  // namespace

TEST_F(Walls, ABallComesBackFromTheBoardsAtHalfItsSpeed) {
    match.ball->resetPos({0, 0.5_x, 36});
    match.ball->lastPosition = {0, 0.5_x, 35};
    match.ball->curVelocity = {4, 2, 10};
    MatchWall(match).onLogicUpdate();
    EXPECT_EQ(match.ball->position, XVector3(0, 0.5_x, 35));
    EXPECT_NEAR(match.ball->curVelocity.x.raw, 2 * 1024, 40);
    EXPECT_NEAR(match.ball->curVelocity.z.raw, -5 * 1024, 60);
}

TEST_F(Walls, AFootballerSlidesAlongWhatHeRunsInto) {
    EXPECT_NEAR(float(runs({0, 35}, {1, 36}).y), 35, 0.01f) << "the boards";
    EXPECT_NEAR(float(runs({0, 35}, {1, 36}).x), 1, 0.01f);
    EXPECT_EQ(runs({0, 36}, {1, 35}), XVector2(1, 35)) << "he may come out from behind them";
    const XNumber line = match.comGround->rightDoor.getCenter().x;
    EXPECT_NEAR(float(runs({line + 1, 3}, {line + 1, 4}).y), 3, 0.05f) << "the side net, from inside";
}

TEST_F(Walls, ANameThatLeadsElsewhereFindsNoBoards) {
    match.groundConfigData->res = "../matchwalls/pitch";
    EXPECT_EQ(runs({0, 35}, {1, 36}), XVector2(1, 36));
}
