#include "tools/pitch_layout.h"

#include <gtest/gtest.h>

#include "core/log.h"
#include "engine/engine.h"
#include "modules/module.h"
#include "serialization/data_files.h"

using Type = ShowGroundDeploy::FormationPreviewType;

struct PitchLayout : testing::Test {
    std::string log;
    LogSink before = setLogSink([this](LogType, std::string_view text) { log.append(text).append("\n"); });
    std::unique_ptr<engine::Engine> game;
    ShowGroundDeploy* shown = nullptr;

    PitchLayout() {
        ModuleManager::reset();                        // no game runs
        DataFiles::init(false, testing::TempDir(), "");
        engine::setAssetSource(DataFiles::loadRawBytes);
        game = std::make_unique<engine::Engine>(engine::Options{.mode = engine::Mode::offscreen});
        registerToolTypes();
        engine::loadScene("layout");
        game->frame();
        shown = engine::everywhere<ShowGroundDeploy>(engine::Inactive::skip).front().get();
        shown->ShowFormationPreview(0);
    }
    ~PitchLayout() override { game = nullptr, setLogSink(before); }
    int lines(std::string_view what) const {
        int count = 0;
        for (size_t at = 0; (at = log.find(what, at)) != log.npos; at += what.size()) ++count;
        return count;
    }
};

TEST_F(PitchLayout, TakesTheMenWhereSomebodyMovesThem) {
    const auto& formation = *shown->previewed();
    shown->SetShowFormationPreviewType(Type::CornerKickDefence);
    shown->marker("defense", 4)->setPosition({-12.5f, 0, 3});
    game->frame();
    EXPECT_EQ(formation.cornerKickoffDefensePositionList[4], XVector2(-12.5_x, 3));

    const XVector2 second = formation.cornerKickoffDefensePositionList[1];
    shown->ChangeAllFormation2Point(0, 1, 4);
    game->frame();
    EXPECT_EQ(formation.cornerKickoffDefensePositionList[1], XVector2(-12.5_x, 3));
    EXPECT_EQ(formation.cornerKickoffDefensePositionList[4], second);

    const XVector2 untouched = formation.attackDatumSnapSet.dataList[0].positionList[10];
    shown->SetShowFormationPreviewType(Type::AttackBasePoint);
    shown->DrawBasePositionSnapShoot(1);
    shown->marker("attack", 10)->setPosition({7, 0, -7});
    shown->ShowBallMatchBasePoint();
    shown->ball()->setPosition({800, 0, -450});        // back to the corner flag
    game->frame();
    EXPECT_EQ(formation.attackDatumSnapSet.dataList[1].positionList[10], XVector2(7, -7));
    EXPECT_EQ(formation.attackDatumSnapSet.dataList[0].positionList[10], untouched);
    EXPECT_EQ(shown->ball()->position().x, toFloat(shown->groundData.width / 2));
    // Where he stands for a ball there:
    const XVector2 last = formation.attackDatumSnapSet.dataList.back().positionList[10];
    EXPECT_NEAR(length(shown->marker("defense", 10)->position() - vec3{toFloat(last.x), 0, toFloat(last.y)}), 0, 0.05);
}

TEST_F(PitchLayout, MendsTheLinesOfAllFormations) {
    auto& snaps = shown->groundData.formationList[0].attackDatumSnapSet.dataList;
    snaps[0].front += 1;
    shown->unifyADRLines();
    EXPECT_EQ(lines("被修改索引"), 1);
    EXPECT_EQ(snaps[0].front, snaps[14].front);
    shown->printADNoneMonotoneRPoints();
    EXPECT_EQ(lines("不单调点索引"), 0);
    snaps[15].middle = snaps[16].middle + 1;
    shown->printADNoneMonotoneRPoints();
    EXPECT_EQ(lines("不单调点索引"), 1);

    const XVector2 before = snaps[3].positionList[5];
    shown->groundData.width *= 2;
    shown->resizeAllPointByGroundWidthAndHeight();
    shown->resizeAllPointByGroundWidthAndHeight();     // there is nothing left to do
    EXPECT_EQ(snaps[3].positionList[5], XVector2(before.x * 2, before.y));
}
