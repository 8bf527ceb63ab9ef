// Footballers who run into each other, with the real data.
#include "game/match/set_up.h"
#include "match/player/collisions.h"
#include "match/player/property.h"
#include "match/real_match.h"
#include "match/team/match_team.h"

namespace {

struct Collisions : RealMatches {
    std::unique_ptr<PlayedMatch> played = std::make_unique<PlayedMatch>(readSetUp("derby"));
    GameMatch& match = played->match;
    Player &struck = *match.GetPlayer(1002), &other = *match.GetPlayer(2002);

    Collisions() {
        played->openPlay();
        for (Player* player : match.playerList)
            player->TransportTo({player->team->isLeft() ? -60 : 60, 2 * (player->ID % 1000)});
        played->step();
    }
    /// The other one comes at `speed` from +x.
    ForceSize meet(XNumber apart, XNumber speed, XNumber yaw = 90) {
        const RunningMatch running(match);
        struck.TransportTo({0, 0});
        struck.setYaw(yaw);
        other.TransportTo({apart, 0});
        for (Player* player : {&struck, &other}) player->rootAniCtrl->UpdatePosition();
        other.motionEntity.playerRealVelocity = {-speed, 0, 0};
        other.executionCom.mCurrentActionGoalType = XGoalTypeEnum{};
        other.executionCom.mCurrentActionGoal = nullptr;
        struck.motionEntity.collisionInfo = {};
        match.realTimePassed += 1;
        updateCapsuleCollision(match);
        const CollisionInfo& contact = struck.motionEntity.collisionInfo;
        return contact.AvailableTimeTo == match.realTimePassed ? contact.forceSize : ForceSize::None;
    }
};

TEST_F(Collisions, WhoIsRunIntoKnowsHowHardAndFromWhere) {
    EXPECT_EQ(meet(3, 7), ForceSize::None);
    EXPECT_EQ(meet(0.25_x, 0), ForceSize::None) << "they only stand close";
    EXPECT_NE(meet(0.15_x, 7), ForceSize::None);
    EXPECT_EQ(struck.motionEntity.collisionInfo.player, &other);
    EXPECT_EQ(struck.motionEntity.collisionInfo.forceFrom, ForceFrom::Front);
    meet(0.15_x, 7, 270);
    EXPECT_EQ(struck.motionEntity.collisionInfo.forceFrom, ForceFrom::Back);
}

/// Only who is clearly weaker can lose it.
TEST_F(Collisions, TheWeakerOneLosesTheFirstContact) {
    match.TeamA->SetControllPlayer(1002);
    match.TeamB->SetControllPlayer(2002);
    meet(0.2_x, 0);
    const RunningMatch running(match);
    const FirstContact meeting(match);
    EXPECT_TRUE(meeting.isOn());
    struck.property->SetPropertyValue(PropertyType::strong, 100);
    other.property->SetPropertyValue(PropertyType::strong, 101);
    for (int i = 0; i < 50; ++i) EXPECT_EQ(meeting.findLoser(), nullptr);
    other.property->SetPropertyValue(PropertyType::strong, 250);
    int lost = 0;
    for (int i = 0; i < 50; ++i) {
        const Player* const loser = meeting.findLoser();
        EXPECT_NE(loser, &other);
        lost += loser == &struck;
    }
    EXPECT_GT(lost, 0);
    EXPECT_LT(lost, 50);
}

}  // namespace
