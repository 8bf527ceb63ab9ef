// Tricks with the ball: a user draws a shape, and the footballer whom he steers shows one.
#include "football/input_word.h"
#include "match/ball/football.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/gestures.h"
#include "math/geometry2d.h"

namespace {

/// He runs along the pitch with the ball, and nobody is near.
struct LoneDribbler {
    PlayedMatch played{readSetUp("derby")};
    GameMatch& match = played.match;
    Player& man = *match.GetPlayer(1009);

    explicit LoneDribbler(bool sprints) : sprints(sprints) {
        match.TeamA->controllerType = ControllerType::Manual;
        played.openPlay();
        match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
        for (Player* other : match.playerList)
            if (other != &man) other->TransportTo({-40, other->position2D().y});
        man.TransportTo({-10, 0});
        man.setForward(XVector3::right);
        match.ball->resetPos({-9.4_x, 0, 0});
        match.TeamA->SetControllPlayer(man.ID);
        run(40);
    }
    void run(int frames, int trick = 0, XVector2 stick = {1, 0}) {
        InputWord word;
        word.addControllMode(ControllMode::Attack, false);
        word.addStick(stick);
        if (sprints) word.addButton(63);
        word.addGesture(uint32_t(trick));
        for (played.frame.TeamAInputs.emplace().Operation = word.word; frames > 0; --frames) played.step();
    }

  private:
    const bool sprints;
};

struct Tricks : RealMatches {};

TEST_F(Tricks, TakeTheBallWhereNobodyExpectsIt) {
    const struct { const char* shape; int degrees; bool sprints = false; } cases[] = {     // clockwise from his way
        {"26", -45}, {"62", 45}, {"0765432", 0}, {"2345670", 0}, {"46", -165}, {"42", 165}, {"02", 60}, {"06", -60},
        {"26", -45, true}, {"02", 60, true}};
    for (const auto& [shape, degrees, sprints] : cases) {
        const GestureConfigItem* const trick = GestureDataModule::Instance().getLogicCode(shape);
        ASSERT_TRUE(trick) << shape;
        LoneDribbler dribbler(sprints);
        const Player& man = dribbler.man;
        const Football& ball = *dribbler.match.ball;
        constexpr int shown = 20;                      // frames for which the window asks for it
        for (int frame = 0; frame < shown && man.time_lastGesture == 0; ++frame) dribbler.run(1, trick->code_logic);
        EXPECT_EQ(man.team->statiticsData->spMoveCount, 1) << shape;
        const XVector2 forward = man.Forward2D;
        const int kicks = ball.kickedCount;
        while (ball.kickedCount == kicks && man.isInActionGoal(XGoalTypeEnum::DribbleGesture)) dribbler.run(1);
        dribbler.run(5);                               // now it is on its way
        const XNumber way = Math2D::Angle_Dir2Dir(forward, ball.curVelocity.xz());
        EXPECT_LE(XIntMath::Abs(way - degrees), 50) << shape;   // it is led to his better foot
    }
}

TEST_F(Tricks, ComeAtOnceWithTheStickBackToTheSideOfAnOpponent) {
    const GestureConfigItem& trick = *GestureDataModule::Instance().getLogicCode("26");
    for (const int side : {-1, 1}) {
        LoneDribbler dribbler(false);
        const Player& man = dribbler.man;
        dribbler.match.GetPlayer(2003)->TransportTo(man.position2D() + XVector2(1.5_x, side * 2.5_x));
        dribbler.run(2, trick.code_logic, XVector2::right.rotate(-side * 175));
        EXPECT_NE(man.time_lastGesture, 0) << side;
    }
}

}  // namespace
