// Footballers go to their places by themselves, whatever way they come from, and wait there with their eyes on the ball.
#include "match/ball/football.h"
#include "match/kinds/set_up.h"
#include "match/player/motion_state.h"
#include "match/real_match.h"
#include "match/team/match_team.h"

namespace {

struct FreeMoves : RealMatches {};

TEST_F(FreeMoves, TwentyTwoMenFindTheirPlacesAndStand) {
    PlayedMatch played(readSetUp("derby"));
    GameMatch& match = played.match;
    played.openPlay();
    match.SetUpdateFlag(GameMatch::UpdateFlag::NoUpdateOperate, true);
    match.authorityController = nullptr;
    match.ball->resetPos({0, 0, -20});
    for (Player* player : match.playerList) {
        player->executionCom.inputGoalType = XGoalHeadTypeEnum::Top_ResetPosition;
        player->executionCom.secondaryGoalType.reset();
        player->TransportTo(player->position2D() / 2 + XVector2::createForwardByYaw(player->ID * 47) * 6);
        player->setYaw(player->ID * 83 % 360);
    }
    XNumber fastest;
    for (int frame = 0; frame < 300; ++frame) {
        played.step();
        for (const Player* player : match.playerList) fastest = std::max(fastest, player->SpeedValue);
    }
    EXPECT_GT(fastest, 5);
    EXPECT_LT(fastest, 10);
    for (const Player* player : match.playerList) {
        SCOPED_TRACE(player->ID);
        const XVector2 place = player->position2D(), toBall = match.ball->position2D() - place;
        EXPECT_LT(XVector2::Distance(place, player->motionEntity.pMoveTargetPoint.xz()), 1) << place;
        EXPECT_EQ(player->stateMachine->playerState->pStateId(), PlayerStateEnum::eFreeMoveIdle);
        EXPECT_LT(XVector2::Angle(player->Forward2D, toBall), 30);
    }
}

}  // namespace
