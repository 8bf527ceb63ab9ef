// Footballers who run into each other, with the real data.
#include <map>

#include "config/settings/switches.h"
#include "match/ball/football.h"
#include "match/kinds/set_up.h"
#include "match/pitch/goal_door.h"
#include "match/player/collisions.h"
#include "match/player/property.h"
#include "match/real_match.h"
#include "match/shove.h"
#include "match/small_match.h"
#include "match/team/match_team.h"
#include "match/touches/contacts.h"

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

/// What the body makes of it: `force` for a man with these hips and feet.
TEST_F(Collisions, ADuckingManHardlyFeelsIt) {
    const struct { const char* who; XNumber hips, apart; ForceSize force, felt; } cases[] = {
        {"a runner", 0.85_x, 0.4_x, ForceSize::Mid, ForceSize::Mid},
        {"upright, feet together", 0.95_x, 0.02_x, ForceSize::Mid, ForceSize::Big},
        {"no harder than that", 0.95_x, 0.02_x, ForceSize::Big, ForceSize::Big},
        {"ducking", 0.5_x, 0.4_x, ForceSize::Big, ForceSize::Small},
        {"ducking, hit lightly", 0.5_x, 0.4_x, ForceSize::Mid, ForceSize::None}};
    for (const auto& [who, hips, apart, force, felt] : cases) {
        struck.pose.hip.y = hips;
        struck.pose.foot_left = {-apart, 0.1_x, 0};
        struck.pose.foot_right = {apart, 0.1_x, 0};
        CollisionInfo contact;
        contact.forceSize = force;
        EXPECT_EQ(fixCollisionSize(struck, contact), felt) << who;
    }
}

/// A slide into the legs of the man with the ball.
struct Fouls : Collisions {
    std::vector<std::string> told;
    MatchDiary diary{match, [this](const std::string& news) { told.push_back(news); }};

    Fouls() {
        struck.TransportTo({0, 0});
        other.TransportTo({0.5_x, 0});
        match.ball->resetPos({-0.4_x, 0, 0});
        match.authorityController = match.lastAuthorty = &struck;
        other.executionCom.currentGoalType = XGoalHeadTypeEnum::Top_SlideTackle;
    }
    CollisionInfo contact(ForceSize force) {
        CollisionInfo made;
        made.AvailableTimeTo = match.realTimePassed + 1;
        made.bodyRegion = BodyRegion::LowBody;
        made.forceSize = force;
        made.forceFrom = ForceFrom::Right;
        made.player = &other;
        made.needJudege = true;
        return made;
    }
};

TEST_F(Fouls, WhatIsOne) {
    const RunningMatch running(match);
    EXPECT_TRUE(judgeFoulSliding(struck, contact(ForceSize::Mid)));
    EXPECT_FALSE(judgeFoulSliding(struck, contact(ForceSize::Small))) << "a touch";
    CollisionInfo among = contact(ForceSize::Big);
    among.player = match.GetPlayer(1004);
    EXPECT_FALSE(judgeFoulSliding(struck, among)) << "his own team-mate";
    match.authorityController = match.lastAuthorty = &other;
    EXPECT_FALSE(judgeFoulSliding(struck, contact(ForceSize::Mid))) << "he has the ball himself";
}

TEST_F(Fouls, TheManFallsAndPlayGoesOnWithAFreeKick) {
    const Restored noAdvantage(FuncSwitchConfig::Singleton().Toggle_CloseAttackBeneficial);
    FuncSwitchConfig::Singleton().Toggle_CloseAttackBeneficial = true;
    struck.motionEntity.collisionInfo = contact(ForceSize::Big);
    for (int frame = 0; frame < 900; ++frame) {
        played->step();
        diary.afterFrame();
    }
    auto then = [at = told.begin(), this](const std::string& news) mutable {
        at = std::find_if(at, told.end(), [&](const std::string& one) { return one.starts_with(news); });
        return at != told.end();
    };
    EXPECT_TRUE(then("FoulSliding") && then("Collision " + std::to_string(struck.ID)) && then("FreeKick_") && then("eRunning"))
        << testing::PrintToString(told);
}

/// The struck one runs at their goal. `mates` of the fouler stand between him and their goalkeeper.
TEST_F(Fouls, ASlideFromBehindIsARedCardOnlyForTheLastMan) {
    using enum ReferManCard;
    const RunningMatch running(match);
    other.property->manager_spmove.own({});            // some talk the referee out of it
    struck.setYaw(90);
    const struct { const char* what; XNumber from, goal; int mates; ReferManCard card; } cases[] = {
        {"he would have been alone", -1, 22, 0, RedCard}, {"in the penalty area, where it is a penalty", -1, 10, 0, YellowCard},
        {"far from the goal", -1, 50, 0, YellowCard}, {"somebody else was there", -1, 22, 1, YellowCard},
        {"from ahead, with many behind him", 1, 22, 4, None}};
    for (const auto& [what, from, goal, mates, card] : cases) {
        const XNumber line = match.TeamB->OwnDoor->getCenter().x;
        for (Player* player : match.TeamB->playerList)
            player->TransportTo({player->IsGk() || player->ID % 1000 > 10 - mates ? line - 2 : -20, 10});
        struck.TransportTo({line - goal, 0});
        other.TransportTo({line - goal + from, 0});
        struck.motionEntity.collisionInfo = contact(ForceSize::Big);
        struck.animation.hash = CollisionDataModule::Instance().getAnimationHash(struck);
        const FoulSliding foul{.pPosition = struck.position(), .player_foul = &other, .player_beFoul = &struck};
        EXPECT_EQ(match.GetFoulCard(foul).card, card) << what;
    }
}

/// Two who run side by side for the ball.
struct Shoves : Collisions {
    /// How far the one with the ball has been pushed aside in a second.
    XNumber shove(int pusher, int blocker) {
        const RunningMatch running(match);
        struck.property->SetPropertyValue(PropertyType::strong, pusher);
        other.property->SetPropertyValue(PropertyType::strong, blocker);
        other.TransportTo({0, 0});
        other.setYaw(90);
        struck.TransportTo({0, 0.62_x});
        struck.setYaw(120);                            // he leans into him
        match.ball->resetPos({0.6_x, 0, 0});
        match.authorityController = &other;
        match.comShove->onEnterMatchState();
        match.comShove->onLogicUpdate();
        EXPECT_EQ(match.comShove->getEventOpp(&other), &struck);
        for (int frame = 0; frame < 20; ++frame) {
            match.realTimePassed += SyncSetting::interval;
            struck.motionEntity.isPhysicShoveStrong = pusher > blocker;            // as it is drawn in most strides
            updatePhysicShove(match);
        }
        return XIntMath::Abs(other.position().z);
    }
};

TEST_F(Shoves, TheStrongerShoulderWins) {
    EXPECT_GT(shove(250, 150), 0.05_x);
    EXPECT_EQ(shove(150, 250), 0);
}

TEST_F(Shoves, TwoWhoStandInOneAnotherPart) {
    const RunningMatch running(match);
    for (const XNumber apart : {0.3_x, 0_x}) {         // even from one spot
        struck.TransportTo({0, 0});
        other.TransportTo({apart, 0});
        for (int frame = 0; frame < 60; ++frame) {
            match.realTimePassed += SyncSetting::interval;
            updatePhysicShove(match);
        }
        EXPECT_GT(XVector2::Distance(struck.position2D(), other.position2D()), 0.5_x);
    }
}

TEST_F(Shoves, WhoHasLostTheBallToAUsersManDoesNotPushHimAlong) {
    const RunningMatch running(match);
    for (const auto& [user, loser] : {std::pair(&struck, &other), std::pair(&other, &struck)}) {
        user->team->controllerType = ControllerType::Manual;
        user->team->SetControllPlayer(user);
        user->TransportTo({0, 0});
        loser->TransportTo({0.3_x, 0});
        for (Player* man : {user, loser}) man->executionCom.currentGoalType = XGoalHeadTypeEnum::Top_GetBall;
        match.ball->resetPos({1, 0, 0});
        match.ball->Kick(user, {1, 0, 0});
        match.authorityController = loser;             // until it is settled that he is beaten
        updatePhysicShove(match);
        EXPECT_EQ(user->position2D(), XVector2()) << user->ID;
        EXPECT_NE(loser->position2D(), XVector2(0.3_x, 0)) << user->ID;
    }
}

/// Half a minute of the derby: nobody walks through anybody.
TEST_F(Collisions, NobodyStandsInSomebodyForLong) {
    played = std::make_unique<PlayedMatch>(readSetUp("derby"));
    const GameMatch& derby = played->match;
    std::map<std::pair<int, int>, int> deep;           // frames that two have been so near
    int longest = 0;
    for (int frame = 0; frame < 2500; ++frame) {
        played->step();
        for (const Player* a : derby.playerList)
            for (const Player* b : derby.playerList) {
                if (a->ID >= b->ID) continue;
                const bool isDeep = derby.GameStateType() == MatchStateEnum::eRunning &&
                                    XVector2::Distance(a->position2D(), b->position2D()) < 0.35_x;
                int& frames = deep[{a->ID, b->ID}];
                frames = isDeep ? frames + 1 : 0;
                longest = std::max(longest, frames);
            }
    }
    EXPECT_LE(longest, 10) << "half a second";
}

}  // namespace
