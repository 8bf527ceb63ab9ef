#include "match/checks/difference.h"

#include "config/settings/all.h"
#include "football/commands.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/run_to_ball.h"
#include "match/goals/goal_manager.h"
#include "match/input/manual_control.h"
#include "match/kinds/benches/property_practice.h"
#include "match/kinds/drills.h"
#include "match/kinds/full_match.h"
#include "match/kinds/practice_match.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/leaves/ai_param.h"
#include "match/pitch/ground_component.h"
#include "match/player/motion_state.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/replay/transitions.h"
#include "match/shove.h"
#include "match/team/crosses.h"
#include "match/team/defence_choice.h"
#include "match/team/lines.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/passive_play.h"
#include "match/team/statistics.h"
#include "match/team/supports.h"
#include "match/touches/action_fit.h"
#include "serialization/compare.h"

static void visitGroups(const GameMatch& match, const VisitGroup& visit, bool withGoalsAtRest) {
    std::string whose;
    const auto visitGroup = [&](const Record& record, const void* address) { visit(whose, record, address); };
    const auto single = [&]<class T>(const T& part) { visitGroup(T::fieldList(), &part); };
    const auto owned = [&](const auto&... parts) { ([&] { if (parts) single(*parts); }(), ...); };
    const auto path = [&](const char* name, const BallPredictor& ofBall) {
        whose = name;
        single(ofBall);
        for (int segment = 0; segment < ofBall.count; ++segment) single(ofBall.equations[segment]);
    };

    whose = "match";
    eachGroup<>(match, visitGroup);
    if (const auto* const drill = dynamic_cast<const MatchDrill*>(&match)) single(static_cast<const DrillKept&>(*drill));
    if (const auto* const practice = dynamic_cast<const MatchPractice_11v11*>(&match)) single(static_cast<const PracticeKept&>(*practice));
    if (const auto* const bench = dynamic_cast<const MatchPractice_Property*>(&match)) single(static_cast<const PropertyPracticeKept&>(*bench));
    if (const auto* const tutorial = dynamic_cast<const MatchPractice_Newbie*>(&match)) everyTutorialPart(*tutorial, visitGroup);
    if (const auto* const full = dynamic_cast<const MatchLocal_11v11*>(&match)) single(static_cast<const FullMatchKept&>(*full));
    single(match.forwardPoint);
    single(match.pAimArrowOnGround);
    if (match.comManual) for (const InputCmdPool& buttons : match.comManual->pools) single(buttons);
    owned(match.godGetBall, match.charges, match.comShove, match.mTransitionAnim, match.mTransitionCrossFade);
    if (const MatchBaseState* state = match.mStateMachine ? match.CurrentState() : nullptr)
        visitGroup(state->memory(), state);
    if (match.comGround) {
        const GroundWatchKept& watch = *match.comGround;
        single(watch);
        whose = "left goal";
        single(match.comGround->leftDoor);
        whose = "right goal";
        single(match.comGround->rightDoor);
    }
    whose = "ball";
    if (match.ball) {
        eachGroup<>(*match.ball, visitGroup);
        single(match.ball->lastKickParam);
        single(match.ball->lastKickData);
        single(match.ball->ballAfterImg);
        path("ball's path", *match.ball->mBallPredictor);
        path("last path", *match.ball->mBallPredictor_last);
        path("feigned path", *match.ball->mBallPredictor_fake);
    }
    for (const MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        if (!team) continue;
        whose = "team " + std::string(nameOf(team->camp));
        eachGroup<>(*team, visitGroup);
        for (const auto* formation : {&team->attackPositionData, &team->defencePositionData,
                                      &team->noDelayedAttackPositionData, &team->noDelayedDefencePositionData})
            single(formation->snapRuntime);
        owned(team->defenseMatrixData, team->defenceCornerKickData, team->defenceFreeKickData,
              team->defenseDeployByOffsideData, team->throwInSupportData, team->throwInObstructData,
              team->defenceControllerScoreRank, team->selectBestDefenceController, team->runtimeDefensiveAreaData,
              team->runtimeSupply, team->runtimeCross, team->runtimeAutoDefenceBackLine,
              team->runtimeAutoAttackBackLine, team->runtimeBoostLine, team->runtimeDefenderBlcoker,
              team->runtimeNoControllerMatch, team->statiticsData, team->passiveGameChecker);
    }
    for (const Owned<Player>& player : match.everybody) {
        whose = "player " + std::to_string(matchNumber(player.get()));
        eachGroup(*player, visitGroup);
        owned(player->aiParam, player->stateMachine, player->mActionFitData, player->judgePositionToPassTo,
              player->judgeGKCatchingBallMovePoint, player->run2stopPoint, player->practice__runSpeed,
              player->practice_shoveEvent, player->practice_dribble, player->practice_shoot);
        if (const PlayerState_Base* const state = player->stateMachine ? player->stateMachine->playerState : nullptr)
            visitGroup(state->memory(), state);
        if (const PlayerProperty* const can = player->property.get()) {
            single(*can);
            single(can->manager_property);
            single(can->manager_buffer);
            if (can->aiGetBall) single(*can->aiGetBall);
        }
        if (!player->pXGoalManager) continue;
        single(*player->pXGoalManager);
        const Execution& does = player->executionCom;
        for (const auto& [type, goal] : player->pXGoalManager->mHeadGoals)
            if (withGoalsAtRest || goal.get() == does.expectGoal || goal.get() == does.mCurrentActionGoal->top)
                eachGroup(*goal, visitGroup);
    }
}

void everyGroup(const GameMatch& match, const VisitGroup& visit) { visitGroups(match, visit, true); }
void everyGroupOfFrame(const GameMatch& match, const VisitGroup& visit) { visitGroups(match, visit, match.FrameIndex % 10 == 0); }

std::string firstDifferenceOf(const VisitMatch& a, const VisitMatch& b) {
    struct Group { std::string whose; const Record* record; const void* address; };
    const auto groupsOf = [](const VisitMatch& match) {
        std::vector<Group> groups;
        match([&](const std::string& whose, const Record& record, const void* address) {
            groups.push_back({whose, &record, address});
        });
        return groups;
    };
    const std::vector<Group> ofA = groupsOf(a), ofB = groupsOf(b);
    for (size_t i = 0; i < std::min(ofA.size(), ofB.size()); ++i) {
        if (ofA[i].whose != ofB[i].whose) return ofA[i].whose + " or " + ofB[i].whose + " is missing";
        const std::string found = firstDifference(*ofA[i].record->type, ofA[i].address, ofB[i].address);
        if (!found.empty()) return ofA[i].whose + " " + ofA[i].record->name + "." + found;
    }
    return ofA.size() == ofB.size() ? "" : "one has more footballers";
}

std::string firstDifference(const GameMatch& a, const GameMatch& b) {
    if (a.random.seed != b.random.seed) return "random draws";
    return firstDifferenceOf([&](const VisitGroup& visit) { everyGroup(a, visit); },
                             [&](const VisitGroup& visit) { everyGroup(b, visit); });
}

void everySettingOfRules(const VisitGroup& visit) {
    for (const SettingClass& each : AllSettings::ofRules()) visit(each.name, each.record(), each.live().get());
}

uint64_t MatchHash::hash(uint64_t seed, const VisitMatch& visit) {
    bytes.clear();
    write(bytes, seed);
    visit([this](const std::string&, const Record& record, const void* address) {
        write(bytes, *record.type, address);
    });
    while (bytes.size() % 8) bytes.number<uint8_t>(0);
    uint64_t hash = bytes.size();
    for (size_t at = 0; at < bytes.size(); at += 8) {
        uint64_t word;
        std::memcpy(&word, bytes.bytes().data() + at, 8);
        hash = (hash ^ word) * 0x9E3779B97F4A7C15;
        hash ^= hash >> 32;
    }
    return hash;
}
