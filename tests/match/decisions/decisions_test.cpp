// What footballers of a computer side decide by the trees of the game.
#include "config/settings/switches.h"
#include "football/input_word.h"
#include "match/ball/football.h"
#include "match/decisions/crosses.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"

namespace {

using enum XGoalHeadTypeEnum;

/// Side A attacks towards +x. All others stand out of the way, at the touch lines; goalkeepers in their places.
struct Decision {
    const char* situation;
    int id;                                            ///< of the one who decides. 1009 and 2009 are steered
    XVector2 ball;
    std::map<int, XVector2> men;
    bool hasBall = false;                              ///< he; else nobody
    XGoalHeadTypeEnum expected;
};

struct Decisions : RealMatches {
    PlayedMatch played{readSetUp("derby")};
    GameMatch& match = played.match;

    XGoalHeadTypeEnum made(const Decision& decision) {
        played.openPlay();
        const RunningMatch running(match);
        const auto place = [&](int id, XVector2 at) {
            Player& player = *match.GetPlayer(id);
            player.TransportTo(at);
            player.positionAfter200ms = player.positionAfter333ms = player.positionAfter400ms = at.x0z();
            player.motionEntity.pMoveTargetPoint = player.motionEntity.pFreeMoveTempPoint = at.x0z();
            player.motionEntity.ResetSpeed(XVector3::zero);
            player.setTargetMoveSpeed(0);
            player.WhetherGetBall = WhetherGetBall::NotGetBall;
        };
        for (Player* player : match.playerList) {
            const int side = player->camp == TeamCamp::A ? -1 : 1;
            const XVector2 outOfTheWay(side * (6 * player->subsIdx - 30), side * 30);
            place(player->ID, player->IsGk() ? player->position2D() : outOfTheWay);
        }
        for (const auto& [id, at] : decision.men) place(id, at);
        match.ball->reset(decision.ball.x0z());
        Player& player = *match.GetPlayer(decision.id);
        match.authorityController = decision.hasBall ? &player : nullptr;
        match.setAttackers(TeamCamp::A, true);
        for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
            team->SetControllPlayer(int(team->camp) * 1000 + 9);
            team->mainMarkedPlayer = team->GetControllPlayer();
            team->haveGetBallPlayer = team->isAttackOperateMode = team->isAttackingPre = team->camp == TeamCamp::A;
        }
        match.TeamA->runtimeSupply->LogicUpdate(*match.TeamA);
        if (player.team->GetControllPlayer() == &player) UpdateAI(*player.team);
        else UpdateAi(player);
        return player.executionCom.inputGoalType;
    }
};

TEST_F(Decisions, FitTheSituation) {
    const Decision table[] = {
        {"before an open goal", 1009, {36, 0}, {{1009, {35.5_x, 0}}, {2000, {44, 3}}}, true, Top_Shoot},
        {"far from it, with room", 1009, {0, 0}, {{1009, {-0.5_x, 0}}}, true, Top_GetBall},
        {"an opponent at his feet, a free man beside him",
         1009,
         {0, 0},
         {{1009, {-0.5_x, 0}}, {2009, {2.5_x, 1}}, {1008, {6, 5}}},
         true,
         Top_Pass},
        {"at the end of a flank, with a man at the far side",
         1009,
         {45, -22},
         {{1009, {44.5_x, -22}}, {1008, {40, 4}}},
         true,
         Top_PassHigh},
        {"the ball is loose", 1009, {5, 5}, {{1009, {2, 2}}}, false, Top_GetBall},
        {"the opponent has it, and he is beside him",
         2009,
         {0, 0},
         {{1009, {-0.5_x, 0}}, {2009, {-1.5_x, 0}}},
         false,
         Top_ManualSteal},
        {"the opponent has it, and comes at him",
         2009,
         {0, 0},
         {{1009, {-0.5_x, 0}}, {2009, {8, 0}}},
         false,
         Top_ManualDefence},
        {"a goalkeeper far from play", 2000, {0, 0}, {}, false, Top_Guard},
        {"a midfielder near a team-mate who has the ball",
         1005,
         {0, 0},
         {{1009, {-0.5_x, 0}}},
         false,
         Top_SupplyCloseFront},
        {"a defender far from play", 1002, {30, 0}, {{1009, {29, 0}}}, false, Top_PositionAttack},
    };
    for (const Decision& decision : table)
        EXPECT_EQ(nameOf(made(decision)), nameOf(decision.expected)) << decision.situation;
}

TEST_F(Decisions, SendWhoPlayedAGiveAndGoOnUntilTheBallIsLost) {
    match.TeamA->twoTeaseOneId = 1007;
    EXPECT_EQ(made({"", 1007, {10, 0}, {{1007, {10, 3}}}}), Top_SupplyPuncture);
    match.TeamB->twoTeaseOneId = 2007;
    EXPECT_NE(made({"", 2007, {10, 0}, {{2007, {10, 3}}}}), Top_SupplyPuncture);
    EXPECT_EQ(match.TeamB->twoTeaseOneId, 0) << "or he would run on in the next attack";
}

TEST_F(Decisions, BringAManToTheBallWhenTheUserCallsForHelp) {
    MatchTeam& ours = *match.TeamA;
    ours.controllerType = ControllerType::Manual;
    Player& owner = *match.GetPlayer(2009);
    for (const bool calls : {false, true}) {
        played.openPlay();
        match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
        InputWord buttons;
        buttons.addControllMode(ControllMode::Defend, false);
        if (calls) buttons.addButton(61);
        bool comes = false;
        for (int frame = 0; frame < 60; ++frame) {     // in which an opponent keeps the ball at his feet
            owner.TransportTo({-5, 0});
            match.ball->resetPos({-5.6_x, 0, 0});
            match.authorityController = &owner;
            match.setAttackers(TeamCamp::B, true);
            ours.SetControllPlayer(1005);
            played.frame.TeamAInputs.emplace().Operation = buttons.word;
            played.step();
            comes |= ours.bestAuxiliaryDefender && ours.bestAuxiliaryDefender->Goal() == Top_DefenceControllerComeUp;
        }
        EXPECT_EQ(comes, calls);
    }
}

/// With this switch a cross by a weak passer is bound to fail now and then: it flies over everybody.
TEST_F(Decisions, ACrossMayBeBoundToFail) {
    made({"", 1009, {45, -22}, {{1009, {44.5_x, -22}}, {1008, {40, 4}}}, true, Top_PassHigh});
    FuncSwitchConfig::Singleton().Toggle_UseNewBioPassPoint = true;
    const RunningMatch running(match);
    std::map<BiographyPointType, int> ends;
    for (int i = 0; i < 100; ++i) {
        const Cross cross = chooseCross(*match.GetPlayer(1009), 60);
        ++ends[cross.pointType];
        EXPECT_EQ(cross.receiver->ID, 1008);
        if (cross.pointType == BiographyPointType::Success) EXPECT_LT(XVector2::Distance(cross.place, {40, 4}), 15);
        else EXPECT_GT(cross.place.y, 14);
    }
    FuncSwitchConfig::Singleton().Toggle_UseNewBioPassPoint = false;
    EXPECT_GT(ends[BiographyPointType::Success], 40);
}

}  // namespace
