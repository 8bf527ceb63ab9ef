// Where men are sent, and where lines are, on a pitch with a few men.
#include <gtest/gtest.h>

#include "config/settings/defending.h"
#include "match/ball/football.h"
#include "match/decisions/defending_places.h"
#include "match/decisions/team_questions.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/rules/defence_areas.h"
#include "modules/formations.h"
#include "match/small_match.h"

namespace {

struct BackLine : testing::Test {
    SmallMatch match;
    MatchTeam& team = *match.TeamA;                    // on the left
    Player& back = match.man(1001);

    BackLine() {
        match.baseMatchState = MatchStateEnum::eRunning;
        team.defencePositionData.snapRuntime.positionList = {{-50, 0}, {-30, 5}, {-30, -5}, {-10, 0}};
        back.formationCurrent = {FormationPoint::One, FormationLine::BackLine, FormationSide::RightMiddlePosition};
        match.man(1002).formationCurrent = {
            FormationPoint::Two, FormationLine::BackLine, FormationSide::LeftMiddlePositon};
    }
};

TEST_F(BackLine, AMarkerStaysOnsideOnThePitchAndNearHisPlace) {
    const XVector2 attacker(-20, 6);
    EXPECT_EQ(fixDefenceTargetPos(back, {-29, 6}, attacker), XVector2(-29, 6));
    const XVector2 held = fixDefenceTargetPos(back, {-5, 20}, attacker);
    EXPECT_TRUE(team.GetPlayerDefenceActiveArea(back).CheckIn(held));
    EXPECT_EQ(held.x, -24) << "six metres ahead of his place";

    team.isAttacking = true;                           // now he guards no place
    EXPECT_EQ(fixDefenceTargetPos(back, {-5, 20}, attacker), XVector2(-5, 20));
    EXPECT_EQ(fixDefenceTargetPos(back, {-60, 6}, attacker), XVector2(match.comGround->leftPoint.x, 6));
    match.place(2000, 50), match.place(2001, 10), match.place(2002, 5), match.place(2003, 5);
    match.realTimePassed += 1;
    ASSERT_EQ(team.GetOffsideCursor(), 10);
    EXPECT_EQ(fixDefenceTargetPos(back, {18, 3}, {6, 0}), XVector2(6, XNumber(4) / 12)) << "beyond the line: beside him";
}

TEST_F(BackLine, ABackShutsTheWayToTheGoalFromHisPlace) {
    team.isAttacking = true;                           // no area moves the point
    const XVector2 from(-20, 20), point = GetDefenderBlockPoint(back, from);
    EXPECT_EQ(point.x, -30);
    EXPECT_LE(XVector2::Angle(point - from, match.TeamB->GetAttackDir(from)), 0.5_x);
    EXPECT_LT(point.y, 20);
    EXPECT_EQ(GetDefenderBlockPoint(back, {-40, 20}), XVector2(-30, 20)) << "the attacker is past him";

    EXPECT_EQ(GetNearMidCB(match.man(1002)), &back);
    EXPECT_EQ(GetNearMidCB(back), &match.man(1002));
    back.formationCurrent.formationSide = FormationSide::LeftPosition;
    EXPECT_EQ(GetNearMidCB(back), nullptr);
}

TEST_F(BackLine, AMarkerStandsInHisMansWayToTheGoal) {
    DefenceConfig& settings = DefenceConfig::Singleton();
    const Restored after(settings.defencePressureRatio);
    settings.defencePressureRatio.array = {{15, 60, 1, 2}};
    match.place(1001, -30, 5), match.place(2001, -26, 12);
    Player& man = match.man(2001);
    const XVector2 place = man.position2D(), goal = team.OwnDoor->getCenter();
    back.executionCom.adncAIData.emplace().defenceBreakThrough = true;

    const PointTypeData marks = getTargetPos(back, &man, place, DefenceType::None);
    EXPECT_EQ(marks.defenceType, DefenceType::BreakThrough);
    EXPECT_LT(XVector2::Distance(marks.point, goal), XVector2::Distance(place, goal));
    EXPECT_LT(XVector2::Distance(marks.point, place), 9) << "as far as he ever keeps off, midway up the pitch";
    EXPECT_TRUE(team.GetPlayerDefenceActiveArea(back).CheckIn(marks.point));

    back.motionEntity.pMoveTargetPoint = (marks.point + XVector2(0.3_x, 0)).x0z();
    EXPECT_EQ(getTargetPos(back, &man, place, marks.defenceType).point, back.motionEntity.pMoveTargetPoint.xz())
        << "a small change does not move him";
    EXPECT_EQ(getTargetPos(back, &man, {30, 12}, DefenceType::None).defenceType, DefenceType::None)
        << "he does not leave his area for a man far away";
    EXPECT_EQ(GetHelperPoint(back), std::nullopt) << "nobody attacks";
}

TEST_F(BackLine, LinesFollowTheMenWhoFormThem) {
    auto& formations = FormationModule::Instance().mDict_FormationAddedLogic;
    const Restored after(formations);
    FormationAddedLogicConfigItem row;
    row.positionBack = row.positionMiddle = {1, 2}, row.positionFront = {9};
    formations.insert(4, row);
    team.formationID = 4;
    team.defencePositionData.snapRuntime.front = -7;
    match.place(1001, -30), match.place(1002, -20);
    EXPECT_EQ(GetLineByType(team, LineEnum::BackLineNow), -25);
    EXPECT_EQ(GetLineByType(team, LineEnum::FrontLineNow), -7) << "nobody is in front";
    team.controllPlayer = &back;
    EXPECT_EQ(GetLineByType(team, LineEnum::MiddleLineNow), -20) << "the user takes his man anywhere";
    EXPECT_LT(GetLineByType(team, LineEnum::OurEndLine), 0);
    EXPECT_GT(GetLineByType(team, LineEnum::OppEndLine), 0);
    formations.clear();
    EXPECT_EQ(GetLineByType(team, LineEnum::BackLineNow), 0);
}

}  // namespace
