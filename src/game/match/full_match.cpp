#include "game/match/full_match.h"

#include "config/settings/presentation.h"
#include "match/audience.h"
#include "match/pitch/ground_data.h"
#include "match/player/motion_state.h"
#include "match/team/match_team.h"

void MatchLocal_11v11::Loading() {
    halfState = HalfType::FirstHalf;
    kickCamp = matchInfo->kickoffSide;
    createTeams();
    std::vector<int> looks = PlayerModelConfig::Singleton().refereeModelIdList;
    const auto official = [&](PlayerType type) { return everybody.emplace_back(makeOwned<Player>(type, looks)).get(); };
    refereeMan = official(PlayerType::RefereeMan);
    leftLinesman = official(PlayerType::LinesMan);
    rightLinesman = official(PlayerType::LinesMan);
}

/// They wait beside the far touch line.
void MatchLocal_11v11::InitCompleted() {
    handFlag_leftMan = handFlag_rightMan = LinesManHandFlag::Right;
    handCard_referMan = ReferManCard::None;
    const auto place = [](Player& official, int id, XNumber x, XGoalHeadTypeEnum goal) {
        official.ID = id;
        official.Reset();
        official.TransportTo({x, -50});
        official.setForward(XVector3::forward);
        official.executionCom.inputGoalType = goal;
    };
    place(*leftLinesman, 0, -2, XGoalHeadTypeEnum::Top_Linesman);
    place(*rightLinesman, 1, 2, XGoalHeadTypeEnum::Top_Linesman);
    place(*refereeMan, -1, 0, XGoalHeadTypeEnum::Top_RefereeMan);
    if (refereeMan->position2D().y >= groundData->pLeftDown().y) refereeMan->setForward(XVector3::back);
}

void MatchLocal_11v11::Back2Init() {
    GameMatch::Back2Init();
    const RunningMatch running(*this);
    if (matchInfo->skipOpenShow) {
        audience->openChat(true);
        changeMidFielderKickoff(matchInfo->kickoffSide, 100);
        audience->showMinimap(true);
    } else {
        changeState(MatchStateEnum::eEntry, matchInfo->kickoffSide);
    }
}

void MatchLocal_11v11::onLogicUpdate(XNumber deltaTime, const FrameInfo&) {
    const MatchStateEnum state = GameStateType();
    if (state != MatchStateEnum::eEntry && state != MatchStateEnum::eHalfTimeBreak && state != MatchStateEnum::Leave) {
        leftLinesman->setForward(XVector3::back);
        rightLinesman->setForward(XVector3::forward);
    }
    for (Player* official : {refereeMan, leftLinesman, rightLinesman}) {
        official->KinematicsLogicUpdate();
        official->stateMachine->onLogicUpdate(deltaTime);
        official->LogicUpdate();
        official->onLateLogicUpdate();
        official->onPredictUpdate1();
    }
}
