// The pitch and the formations, on the sample data: so these tests check the data as well.
#include <gtest/gtest.h>

#include "config/settings/match.h"
#include "match/pitch/grounds.h"
#include "match/pitch/match_ground.h"
#include "math/random.h"

using namespace GroundDataConfig;

namespace {

struct Pitch : testing::Test {
    GroundDataModule module;
    const GroundData& pitch = module.groundData;
    Pitch() { module.OnGameStart(); }

    const RegionData& region(const std::vector<RegionData>& regions, int name) const {
        return *std::ranges::find(regions, name, &RegionData::nameHash);
    }
};

constexpr int sampleFormations[] = {34300, 43300, 53200};

}  // namespace

TEST_F(Pitch, EndsWhereTheGoalsStand) {
    const GoalDoorConfig& goal = MatchCommonConfig::Singleton().goalDoorConfig;
    EXPECT_EQ(pitch.width, 2 * goal.pos01.x);          // else every ball were out before it could score
    EXPECT_EQ(pitch.door.leftDown, goal.pos01);
    EXPECT_EQ(pitch.door.leftUp, goal.pos02);
    EXPECT_EQ(pitch.door.rightUp, goal.pos03);
    EXPECT_EQ(pitch.door.backRightDown, goal.pos14);
    EXPECT_TRUE(pitch.CheckIn(pitch.cornerKickBallPosition) && pitch.CheckIn(pitch.goalKickBallPosition));

    const MatchGroundBase ground(pitch);
    EXPECT_EQ(ground.getOutPoint({0, 0}, {3, 1}).x, ground.downRightX);
    EXPECT_EQ(ground.getOutPoint({0, 30}, {1, 1}), XVector2(0, 30));                   // over the touch line: no answer
}

TEST_F(Pitch, TellsWhereABallLeftIt) {
    using enum MatchGroundPositionEnum;
    const XNumber line = pitch.width / 2, touch = pitch.height / 2, radius = 0.11_x, step = XNumber::epsilon;
    EXPECT_EQ(pitch.OutType({line + radius, 0}, radius), Inner);
    EXPECT_EQ(pitch.OutType({line + radius + step, 0}, radius), OutOfRight);
    EXPECT_EQ(pitch.OutType({-line - 1, -touch - 1}, radius), OutOfBottom);            // the touch line, at a corner
    EXPECT_EQ(pitch.CalcCrossPoint({{0, 0}, {60, 0}}), XVector2(line, 0));
    EXPECT_EQ(pitch.CalcCrossPoint({{0, 0}, {5, 5}}), XVector2(5, 5));
    EXPECT_EQ(pitch.CalcCrossPoint({{-60, 0}, {60, 0}}), std::nullopt);

    OutOfPlay out;
    EXPECT_FALSE(out.isNews(true, true));              // it is being thrown in
    EXPECT_TRUE(out.isNews(true, false));
    EXPECT_FALSE(out.isNews(true, false));
    EXPECT_FALSE(out.isNews(false, false));
    EXPECT_TRUE(out.isNews(true, false));              // again, after it had come back
}

TEST_F(Pitch, HasARegionForEveryNameThatRulesAskFor) {
    const std::vector<RegionData> left = pitch.regionsFor(TeamPosition::Left, 1);
    const std::vector<RegionData> right = pitch.regionsFor(TeamPosition::Right, 7);    // a stadium without its own
    for (const int name : {RegionData::Intercept_Normal, RegionData::Defense_Get_Line_Point_Area, RegionData::GK_Walk,
                           RegionData::Biography_CrossingCorrect, RegionData::NoDefence, RegionData::FrontHalfArea,
                           RegionData::BackHalfArea, RegionData::ShootProtected, RegionData::NotShootFar})
        EXPECT_EQ(std::ranges::count(left, name, &RegionData::nameHash), 1) << name;
    EXPECT_EQ(left.size(), 79u);
    for (const RegionData& region : left) EXPECT_GT(region.XMax(), region.XMin()) << region.name;

    const XVector2 spot(pitch.width / 2 - pitch.penaltyX, 0);
    EXPECT_TRUE(region(left, RegionData::PenaltyArea).CheckIn(-spot));
    EXPECT_TRUE(region(left, RegionData::Attack_PenaltyArea).CheckIn(spot));
    EXPECT_TRUE(region(right, RegionData::PenaltyArea).CheckIn(spot));                 // seen from the other half
    EXPECT_TRUE(region(left, RegionData::LeftSide).CheckIn(0, 25));
    EXPECT_TRUE(region(right, RegionData::LeftSide).CheckIn(0, -25));
}

TEST_F(Pitch, RegionsOfSeveralRectangles) {
    RegionData region("two");
    region.rectList = {{{-4, 2}, {-1, -2}}, {{5, -2}, {2, 2}}};        // corners may stand the other way round
    EXPECT_TRUE(region.CheckIn(-4, 2) && region.CheckIn(3, 0));
    EXPECT_TRUE(!region.CheckIn(0, 0) && region.CheckIn(XVector2(0, 0), 1));
    EXPECT_EQ(region.Clamp({-9, 0}), XVector2(2, 0));
    EXPECT_EQ(region.Center(), XVector2(0.5_x, 0));
    XVector2 first, second;
    EXPECT_TRUE(region.IntersectionPoints({{0, 1}, {1, 0}}, first, second));
    EXPECT_EQ(std::tuple(first, second), std::tuple(XVector2(-4, 1), XVector2(-1, 1)));
    EXPECT_FALSE(region.IntersectionPoints({{0, 3}, {1, 0}}, first, second));
    XRandom::setSeed(1);
    const XVector2 drawn = region.RandomPoint();
    EXPECT_TRUE(region.rectList[0].CheckIn(drawn));
    region.CenterInvert();
    EXPECT_TRUE(region.CheckIn(-drawn));
    EXPECT_EQ(RegionData("none").RandomPoint(), XVector2());
}

TEST_F(Pitch, FormationsFlowWithTheBall) {
    for (const int id : sampleFormations) {
        const FormationData* const formation = module.GetFormationConfig(id);
        ASSERT_TRUE(formation) << id;
        TeamPosition side = TeamPosition::Left;
        for (const RuntimeSnapShootBlender* drawn : {&formation->attackDatumSnapSet, &formation->defenseDatumSnapSet}) {
            RuntimeSnapShootBlender team = drawn->Clone();
            side = TeamPosition::Left;
            team.RuntimeInit(pitch.width, pitch.height, side, {2});
            ASSERT_EQ(team.dataList.size(), 35u);

            // On a node it stands as drawn, to within rounding.
            const XVector2 node = team.GetSnapPoint(9, pitch.width, pitch.height);
            team.LogicUpdate(node.x, node.y);
            const auto apart = [](const FormationSnapShoot& a, const FormationSnapShoot& b, int point) {
                return XVector2::Distance(a.positionList[point], b.positionList[point]);
            };
            for (int point = 0; point < eleven; ++point)
                EXPECT_LE(apart(team.snapRuntime, drawn->dataList[9], point), 0.1_x);

            // The ball runs over the pitch: nobody jumps, all stay on it.
            FormationSnapShoot last = team.snapRuntime;
            for (XNumber t = 0; t < 1; t += 0.01_x) {
                team.LogicUpdate(node.x + 60 * t, node.y - 40 * t);
                for (int point = 0; point < eleven; ++point) {
                    EXPECT_LE(apart(last, team.snapRuntime, point), 1);
                    EXPECT_TRUE(pitch.CheckIn(team.snapRuntime.positionList[point]));
                }
                last = team.snapRuntime;
            }

            // After half-time the same team plays the other way.
            team.LogicUpdate2(5, 12, 8, 3);
            const FormationSnapShoot before = team.snapRuntime;
            side = TeamPosition::Right;
            team.LogicUpdate2(-5, -12, -8, -3);
            EXPECT_EQ(team.snapRuntime.front, -before.front);
            for (int point = 0; point < eleven; ++point)
                EXPECT_EQ(team.snapRuntime.positionList[point], -before.positionList[point]);
        }

        // Left and right are the same in mirrored layouts.
        FormationData mirrored = formation->Clone();
        mirrored.GenerateAttackDefenceMirrorSnap(false);
        for (int i = 0; i < 35; ++i)
            for (int point = 0; point < eleven; ++point)
                EXPECT_LE(XVector2::Distance(mirrored.attackDatumSnapSet.dataList[i].positionList[point],
                                             formation->attackDatumSnapSet.dataList[i].positionList[point]), 0.15_x);
    }
}

/// Else the ball would jump to the foot of who takes it.
TEST_F(Pitch, SomebodyStandsAtTheBallForTheKickOff) {
    for (const int id : sampleFormations) {
        const std::vector<XVector2>& places = module.GetFormationConfig(id)->kickoffAttackPositionList;
        EXPECT_LE(std::ranges::min(places, {}, &XVector2::sqrMagnitude).magnitude(), 1.5_x) << id;
    }
}

TEST_F(Pitch, ABrokenOrMissingFormationIsReadOnceAndNeverStopsTheMatch) {
    EXPECT_EQ(module.GetFormationConfig(1), nullptr);
    EXPECT_EQ(module.getFootballPosXByLine(true, 0, GroundDataModule::LineType::Back, 1).x, 0);
    RuntimeSnapShootBlender broken = module.GetFormationConfig(43300)->attackDatumSnapSet.Clone();
    broken.dataList.pop_back();
    const TeamPosition side = TeamPosition::Left;
    broken.RuntimeInit(pitch.width, pitch.height, side, {});
    broken.LogicUpdate(40, 30);
    EXPECT_EQ(broken.snapRuntime.positionList.size(), size_t(eleven));
}

TEST_F(Pitch, TellsWhereTheBallIsWhenALineStandsSomewhere) {
    using enum GroundDataModule::LineType;
    TeamPosition side = TeamPosition::Left;
    for (const bool attacks : {true, false}) {
        const FormationData& formation = *module.GetFormationConfig(43300);
        RuntimeSnapShootBlender team = (attacks ? formation.attackDatumSnapSet : formation.defenseDatumSnapSet).Clone();
        team.RuntimeInit(pitch.width, pitch.height, side, {});
        team.LogicUpdate(13, 0);
        const auto found = module.getFootballPosXByLine(attacks, team.snapRuntime.back, Back, 43300);
        EXPECT_LE(XIntMath::Abs(found.x - 13), 0.1_x);
        EXPECT_FALSE(found.useLimit);
        EXPECT_TRUE(module.getFootballPosXByLine(attacks, attacks ? -48 : 48, Back, 43300).useLimit);
    }
}

TEST_F(Pitch, ThrowInsAreTurnedToTheTeamsEndAndTheTouchLine) {
    const ThrowInSnapSet& drawn = module.GetFormationConfig(43300)->throwInAttackSnapSet;
    ThrowInSnapSet team = drawn.Clone();
    TeamPosition side = TeamPosition::Left;
    team.RuntimeInit(pitch.width, pitch.height, side);
    team.UpdateRuntimeSnapData(0, pitch.height / 2);
    EXPECT_EQ(team.runtimePositions, drawn.dataList[3].positions);
    EXPECT_GT(drawn.dataList[3].SelfPosition().y, pitch.height / 2);                   // he stands behind the line

    const XVector2 one = team.runtimePositions[5];
    team.UpdateRuntimeSnapData(0, -pitch.height / 2);
    EXPECT_EQ(team.runtimePositions[5], XVector2(one.x, -one.y));
    side = TeamPosition::Right;
    team.UpdateRuntimeSnapData(0, -pitch.height / 2);
    EXPECT_EQ(team.runtimePositions[5], -one);
    team.UpdateRuntimeSnapData(-99, 0);                // beyond the goal line: its column
    EXPECT_EQ(team.runtimePositions[0].x, -drawn.dataList[6].positions[0].x);
}

TEST_F(Pitch, FreeKickLinesFollowTheBall) {
    const FreeKickPlayerLineDataBlender& taking = pitch.freekickPlayerLineDataBlenderAtt;
    const XNumber step = pitch.width / 6;
    const auto lines = taking.getKickLineHorizontalData(step, pitch.width, TeamPosition::Left);
    EXPECT_LE(XIntMath::Abs(lines.fline - taking.horizontalDataList[4].fline), 0.1_x);
    EXPECT_EQ(taking.getKickLineHorizontalData(-step, pitch.width, TeamPosition::Right).fline, -lines.fline);
    const auto beyond = taking.getKickLineHorizontalData(99, pitch.width, TeamPosition::Left);
    EXPECT_EQ(beyond.gkLine, taking.horizontalDataList[6].gkLine);
    for (const XNumber z : {-20_x, 3_x}) {
        EXPECT_EQ(taking.getKickLineVerticalData(z, pitch.height, TeamPosition::Right).rRow,
                  -taking.getKickLineVerticalData(z, pitch.height, TeamPosition::Left).rRow);
        // The other side lines up against it: its right is their left.
        const FreeKickPlayerLineDataBlender& defending = pitch.freekickPlayerLineDataBlenderDef;
        EXPECT_GT(defending.getKickLineVerticalData(z, pitch.height, TeamPosition::Right).rRow, 0);
    }
}
