// Where a defence's goals send its men. Side A is on the left, and 2001 comes at its goal with the ball.
#include "config/settings/defending.h"

#include <gtest/gtest.h>

#include "match/decisions/covering.h"
#include "match/decisions/defenders.h"
#include "match/decisions/pressing_places.h"
#include "match/decisions/targets.h"
#include "match/small_match.h"
#include "modules/defending.h"

namespace {

struct Defending : testing::Test {
    SmallMatch match;
    Player &man = match.man(1001), &attacker = match.man(2001);
    std::optional<XGoalManager> goals;

    Defending() {
        match.baseMatchState = MatchStateEnum::eRunning;
        match.TeamB->isAttacking = true;
        match.TeamB->mainMarkedPlayer = match.TeamB->controllPlayer = &attacker;
        match.TeamA->defencePositionData.snapRuntime.positionList = {{-45, 0}, {-30, 5}, {-30, -5}, {-10, 0}};
        match.ball->setLastKickType(BallKickType::Dribble);
        attack({0, 0});
    }
    void attack(XVector2 from) {
        match.place(2001, from.x, from.y);
        match.ball->reset({from.x - 0.4_x, 0, from.y});
        match.ball->setLastKickType(BallKickType::Dribble);
        match.realTimePassed += SyncSetting::interval;  // answers hold for a frame
    }
    XVector2 fp() { return GetControllerFP(match).controllerFP; }
    void begin(std::string_view goal) {
        const std::string config = R"({"pHeadGoals": [{"pHeadGoalType": "Top_None", "pNode": {"pGoalType": ")" +
                                   std::string(goal) + R"("}}]})";
        goals.emplace(man, XGoalConfig::parse(config, "a goal"));
        goals->GetHeadGoal(XGoalHeadTypeEnum::Top_None)->Enter();
    }
    XVector2 next() {
        goals->GetHeadGoal(XGoalHeadTypeEnum::Top_None)->Update();
        return man.motionEntity.pMoveTargetPoint.xz();
    }
};

TEST_F(Defending, AnAttackerIsMetWhereBothAreAtTheSameTime) {
    const XVector2 from(0, 0), way(-1, 0);
    man.property->manager_property.extension_Speed.sprintSpeed = 0;
    const XNumber own = 6.5_x;                         // who has no better legs
    const struct { XVector2 man; XNumber speed, delay; } races[] = {
        {{-15, 6}, 4, 0}, {{-15, 6}, 4, 1}, {{-6, -8}, 5, 0}, {{3, 4}, 3, 0.5_x}};
    for (const auto& race : races) {
        match.place(1001, race.man.x, race.man.y);
        const auto met = GetDefenceMeetPoint(man, from, way, race.speed, race.delay);
        ASSERT_TRUE(met);
        EXPECT_NEAR(float(met->magnitude() / race.speed + race.delay), float(XVector2::Distance(*met, race.man) / own), 0.1)
            << met->ToString();
    }
    match.place(1001, -1, 30);
    EXPECT_FALSE(GetDefenceMeetPoint(man, from, way, 8, 0)) << "he is too far aside";
    match.place(1001, 10, 5);
    EXPECT_EQ(GetDefenceMeetPoint(man, from, way, 8, 0), from + way * 20) << "he runs after a faster man";
}

TEST_F(Defending, AnAttackIsBlockedAlongThePitchFarOutAndStraightAtTheGoalNearIt) {
    const XVector2 goal = match.TeamA->OwnDoor->getCenter(), near = goal + XVector2(8, 9),
                   far = goal + XVector2(62, 20);
    EXPECT_LT(XVector2::Angle(GetBlockedDir(*match.TeamA, near), goal - near), 0.2_x);
    EXPECT_LT(XVector2::Angle(GetBlockedDir(*match.TeamA, far), XVector2::left), 0.2_x);
    const XNumber between = XVector2::Angle(GetBlockedDir(*match.TeamA, goal + XVector2(30, 20)), XVector2::left);
    EXPECT_GT(between, 5);
    EXPECT_LT(between, 30);
}

TEST_F(Defending, AManDefendsAgainstTheOneForWhomHeWasSentWhileHeIsAtIt) {
    man.executionCom.target = &attacker;
    for (const auto& [goal, defends] : {std::pair(XGoalHeadTypeEnum::Top_ManualSteal, true),
                                        {XGoalHeadTypeEnum::Top_GetBall, true},
                                        {XGoalHeadTypeEnum::Top_FreeMoves, false}}) {
        man.executionCom.currentGoalType = goal;
        EXPECT_EQ(IsBallControllerDefenser(attacker, man), defends) << nameOf(goal);
        EXPECT_FALSE(IsBallControllerDefenser(match.man(2002), man));
    }
}

TEST_F(Defending, TheStickPlacesHimBeforeTheAttacker) {
    match.place(1001, -25, 15);
    begin("ManualDefence");
    EXPECT_EQ(next(), fp() + XVector2(-6, 0)) << "first he gets in front of him";
    match.place(1001, -4, 0);
    const auto placeFor = [&](XVector2 stick) {
        man.motionEntity.needDirection = stick.x0z();
        return next() - fp();
    };
    EXPECT_LT(XVector2::Distance(placeFor({}), {-4, 0}), 0.1_x);
    const XNumber ahead = placeFor({-1, 0}).x, behind = placeFor({1, 0}).x;
    EXPECT_LT(XIntMath::Abs(ahead + 7.8_x), 0.1_x) << "he drops off";
    EXPECT_LT(XIntMath::Abs(behind - 0.2_x), 0.1_x) << "he goes at him";
    const XVector2 up = placeFor({0, 1}), down = placeFor({0, -1}), aslant = placeFor({-1, 1});
    EXPECT_GT(up.y, 0.4_x);
    EXPECT_LT(XVector2::Distance(up, {down.x, -down.y}), 0.05_x) << "both sides alike";
    EXPECT_GT(aslant.y, 0.4_x);
    EXPECT_LT(aslant.x, up.x) << "between ahead and aside";
    match.place(1001, -25, 15);
    EXPECT_GT(placeFor({}).x, -4.1_x) << "once there he does not begin anew";
}

TEST_F(Defending, ThePresserComesUpStepByStepWhileTheAttackerStands) {
    match.place(1001, -10, 0);
    begin("DefenceControllerComeUp");
    const XNumber first = XVector2::Distance(next(), fp());
    EXPECT_EQ(first, 3.8_x + XNumber::epsilon) << "4 m less one step";
    for (int frame = 0; frame < 20; ++frame) {
        match.realTimePassed += SyncSetting::interval;
        next();
    }
    EXPECT_LT(XIntMath::Abs(XVector2::Distance(next(), fp()) - 2), 0.05_x) << "and no nearer";

    begin("DefenceControllerKeepClose");
    for (int frame = 0; frame < 20; ++frame) next();
    EXPECT_LT(XIntMath::Abs(XVector2::Distance(next(), fp()) - 0.8_x), 0.05_x);
    match.TeamB->mainMarkedPlayer = nullptr;
    man.motionEntity.pMoveTargetPoint = {1, 0, 2};
    EXPECT_EQ(next(), XVector2(1, 2)) << "nobody attacks: he goes on";
}

TEST_F(Defending, TheClassicDefenderHoldsUpWhoComesAndChasesWhoIsPast) {
    attacker.motionEntity.recordVelocity = {-5, 0};
    attacker.motionEntity.playerRealVelocity = attacker.motionEntity.CurVelocity = {-5, 0, 0};
    attacker.motionEntity.CurSpeedValue = 5;
    match.ball->curVelocity = {-5, 0, 0}, match.ball->curVelDirectionH = {-1, 0};
    match.place(1001, -5, 4);
    begin("ManualDefenceClassic");
    EXPECT_LT(next().x, fp().x) << "on his way, goal-side";
    EXPECT_LT(XIntMath::Abs(man.motionEntity.defence_target.y), 0.5_x);
    match.place(1001, -3.5_x, 0);
    begin("ManualDefenceClassic");
    man.motionEntity.CurSpeedValue = 4;
    EXPECT_LT(XVector2::Distance(next(), man.position2D()), 1) << "he is there, and holds his ground";
    match.place(1001, 12, 2);
    begin("ManualDefenceClassic");
    EXPECT_LT(next().x, 0) << "after him";
}

TEST_F(Defending, WideAttacksAreCoveredFromInsideUntilTheyAreCentralAgain) {
    match.place(1001, -6, 0);
    begin("Side_Defence");
    for (const auto& [side, isCoveredFromInside] : {std::pair(13, true), {11, true}, {9, false}, {11, false}}) {
        attack({-5, side});
        man.motionEntity.pMoveTargetPoint = {-6, 0, 20};  // he was on the outer side
        match.place(1001, -6, side + 2);
        EXPECT_EQ(next().y < fp().y, isCoveredFromInside) << side;
    }
}

TEST_F(Defending, ADribbleIsSeenThroughLaterTheMoreItTurns) {
    auto& rows = DefendModule::Instance().mDict_reactionTime;
    const Restored after(rows);
    DribbleReactionFrameConfigItem row;
    row.id = 7, row.direction_min = 0, row.direction_max = 90;
    for (int corner = 0; corner < 8; ++corner) row.reactionTime_aMin[size_t(corner)] = corner;
    rows.clear();
    rows.insert(7, row);
    const auto time = [](XNumber direction, XNumber x, XNumber y) {
        return DefendModule::Instance().GetInterpolation(7, direction, x, y);
    };
    EXPECT_EQ(time(0, 0, 0), 0);
    EXPECT_EQ(time(0, 0, 1), 1);
    EXPECT_EQ(time(0, 1, 0), 2);
    EXPECT_EQ(time(90, 0, 0), 4);
    EXPECT_EQ(time(45, XNumber::half, XNumber::half), 3.5_x);
    EXPECT_EQ(DefendModule::Instance().GetInterpolation(8, 0, 0, 0), 0) << "an unknown touch";
}

}  // namespace
