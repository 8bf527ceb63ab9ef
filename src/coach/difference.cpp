/*
 * Walks through the state of a coach match group by group, so that two matches can be compared by
 * the same walk. `everyGroup` hands a visitor the owner's label, a field list and the address of
 * the data; `firstDifference` runs it over both matches. The order of the visits is fixed by the
 * code and by `playerList`.
 */
#include "coach/difference.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "match/ball/ball_predictor.h"
#include "match/team/statistics.h"

void everyGroup(const CGameMatch& match, const VisitGroup& visit) {
    std::string whose = "match";
    // `whose` is captured by reference: changing it below relabels the groups that follow.
    const auto visitGroup = [&](const Record& record, const void* address) { visit(whose, record, address); };
    const auto single = [&]<class T>(const T& part) { visitGroup(T::fieldList(), &part); };
    const auto path = [&](const BallPredictor& ofBall) {
        single(ofBall);
        // Segments from `count` on are left out, so leftovers there cannot make two equal paths
        // differ.
        for (int segment = 0; segment < ofBall.count; ++segment) single(ofBall.equations[segment]);
    };

    eachGroup<>(match, visitGroup);
    single(*match.mTransitionAnim);
    single(*match.mTransitionCrossFade);
    if (match.mStateMachine->currentState) single(*match.mStateMachine->currentState);
    single(*match.comGround);
    for (const GoalDoor* door : {&match.comGround->leftDoor, &match.comGround->rightDoor}) single(*door);
    whose = "ball";
    const CFootball& ball = *match.ball;
    // The cast makes `T` the base class, whose field list and address are then the ones used.
    single(static_cast<const CBallState&>(ball));
    single(ball.lastKickParam);
    single(ball.lastKickData);
    single(ball.ballAfterImg);
    path(*ball.mBallPredictor);
    path(*ball.mBallPredictor_last);
    for (const CMatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        whose = "team " + std::string(nameOf(team->camp));
        eachGroup<>(*team, visitGroup);
        single(team->attackPositionData.snapRuntime);
        single(team->defencePositionData.snapRuntime);
        single(*team->defenseMatrixData);
        single(*team->defenseDeployByOffsideData);
        single(*team->runtimeCross);
        single(*team->runtimeSupply);
        single(*team->throwInSupportData);
        single(*team->throwInObstructData);
        single(*team->statiticsData);
    }
    for (const CPlayer* player : match.playerList) {
        whose = "player " + std::to_string(player->ID);
        eachGroup<>(*player, visitGroup);
    }
}

std::string firstDifference(const CGameMatch& a, const CGameMatch& b) {
    // The seed comes before the groups: once the draws have parted, that is the answer, whatever
    // else differs.
    if (a.random.seed != b.random.seed) return "random draws";
    return firstDifferenceOf([&](const VisitGroup& visit) { everyGroup(a, visit); },
                             [&](const VisitGroup& visit) { everyGroup(b, visit); });
}
