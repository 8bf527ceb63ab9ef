// What the match's own objects do without any rules of footballers.
#include <gtest/gtest.h>

#include "match/ball/ball_predictor.h"
#include "match/checks/difference.h"
#include "match/match_steps.h"
#include "match/team/marking.h"
#include "match/small_match.h"

namespace {

TEST(MatchTypes, ADifferenceNamesTheObjectAndTheField) {
    SmallMatch a, b;
    // Equal matches give an empty text. Otherwise only the first difference is named, in a fixed
    // order, and players 2001 and 2002 stay different to the end: whatever is reported after them
    // is compared before them.
    EXPECT_EQ(firstDifference(a, b), "");
    b.man(2002).property->SetPropertyValue(PropertyType::sp, 90);
    // Numbers are shown as stored, times 1024: 100 is 102400 and 90 is 92160. The 0.5 below is
    // 512.
    EXPECT_EQ(firstDifference(a, b), "player 2002 XPropertyManager.value[1]: {\"raw\":102400}, {\"raw\":92160}");
    b.man(2001).motionEntity.lastAveSpeed = 0.5_x;
    EXPECT_EQ(firstDifference(a, b), R"(player 2001 MotionSpeed.lastAveSpeed: {"raw":0}, {"raw":512})");
    b.TeamA->futureController = &b.man(1001);          // pointers are compared by whom they mean
    EXPECT_EQ(firstDifference(a, b), "team A TeamControl.futureController: 0, 1001");
    // Makes the two alike again, so that the next difference can show. The pointers lead into
    // different matches but mean the same man, 1001.
    a.TeamA->futureController = &a.man(1001);
    b.TeamB->pControllMode.setProperty(ControllMode::Defend);
    EXPECT_EQ(firstDifference(a, b), "team B TeamControlKept.pControllMode: 1, 2");
    a.TeamB->pControllMode.setProperty(ControllMode::Defend);
    // Both matches enter the same state, so that only the field changed next differs.
    a.be(MatchStateEnum::eCornerKick), b.be(MatchStateEnum::eCornerKick);
    b.CurrentState()->commonMode = 2;
    EXPECT_EQ(firstDifference(a, b), "match MatchBaseState.commonMode: 0, 2");
    a.CurrentState()->commonMode = 2;
    b.comGround->rightDoor.mBackPlane.pIsColliding = true;
    EXPECT_EQ(firstDifference(a, b), "right goal GoalDoor.mBackPlane.pIsColliding: false, true");
    b.comGround->rightDoor.reset();
    b.ball->mBallPredictor->count = 0;
    EXPECT_EQ(firstDifference(a, b), "ball's path BallPredictor.count: 1, 0");
    // The path's count still differs here, yet the random draws are reported, so they are compared
    // before it.
    b.random.Next(1);
    EXPECT_EQ(firstDifference(a, b), "random draws");
}

TEST(MatchTypes, AResetForgetsPlayAndKeepsTheScore) {
    SmallMatch fresh, match;
    fresh.Reset();
    // These two are set after the reset because they survive one: the match below is reset with
    // the same owner and score, and keeps them. Everything else that is set on it has to be gone.
    fresh.authorityController = &fresh.man(1002);
    fresh.TeamB->score = 2;
    match.authorityController = match.ball->superSuitGetBallPlayer = &match.man(1002);
    match.requestAuthorityControllList = {&match.man(1001)};
    match.gotoStealWatingTime = 3;
    match.TeamB->score = 2;
    match.TeamB->isAttacking = match.TeamB->superGetBall = true;
    match.TeamB->SetPrepareStopBallPlayer(&match.man(2003), {});
    match.TeamA->defenseMatrixData->pdses[0].defenser = &match.man(1003);
    match.man(2001).executionCom.passTarget = &match.man(2002);
    match.Reset();
    EXPECT_EQ(firstDifference(fresh, match), "");
}

TEST(MatchClock, StandsAtTheEndOfEachHalf) {
    SmallMatch match;
    match.matchTimePassed = 2699;
    match.TickMatchTime(3);
    match.TickMatchTime(1);
    // The clock stops at 2700 and the rest goes to the overtime: 2699 + 3 leaves 2 over, and the
    // next second makes it 3.
    EXPECT_EQ(match.matchTimePassed, 2700);
    EXPECT_EQ(match.firstHalfOverTime, 3);
    match.halfState = HalfType::SecondHalf;
    // 2700 + 2701 is 5401, so the clock stops at 5400 with 1 over. In the penalty battle there is
    // no such stop, and 5 more give 5405.
    match.TickMatchTime(2701);
    EXPECT_EQ(match.matchTimePassed, 5400);
    EXPECT_EQ(match.secondHalfOverTime, 1);
    match.halfState = HalfType::PenaltyGoalBattle;
    match.TickMatchTime(5);
    EXPECT_EQ(match.matchTimePassed, 5405);
}

TEST(AttackState, FollowsTheBallsOwnerThenTheLastRealKick) {
    SmallMatch match;
    // While somebody owns the ball his team attacks, whoever kicked last. The kicks count only
    // once there is no owner.
    match.authorityController = &match.man(2002);
    UpdateTeamAttackState(match);
    EXPECT_EQ(match.GetAttackTeam(), match.TeamB.get());
    EXPECT_TRUE(match.IsAttackStateChange);

    match.authorityController = nullptr;
    match.ball->setLastKickPlayer(&match.man(1001));
    for (int id : {1000, 1001, 1002, 1003}) match.place(id, -14.9_x);
    for (int id : {2000, 2001, 2002, 2003}) match.place(id, 10);
    // The attackers carry over from one call to the next, so the order of the checks below
    // matters: the first one still finds side B from the owner above.
    const auto attackerAfter = [&](BallKickType kick) {
        match.ball->setLastKickType(kick);
        UpdateTeamAttackState(match);
        return match.GetAttackTeam()->camp;
    };
    EXPECT_EQ(attackerAfter(BallKickType::Capsule), TeamCamp::B);              // it only came off him
    EXPECT_EQ(attackerAfter(BallKickType::Clearance), TeamCamp::A);            // his side is 4.9 m farther away
    // Side A has just become the attacker, so B is put back; otherwise the next check could not
    // show that a clearance changes nothing.
    match.setAttackers(TeamCamp::B);
    // The gap is now 15 - 10 = 5 m, too much for a clearance to hand over the attack. A pass does
    // so all the same.
    for (int id : {1000, 1001, 1002, 1003}) match.place(id, -15);
    EXPECT_EQ(attackerAfter(BallKickType::Clearance), TeamCamp::B);
    EXPECT_EQ(attackerAfter(BallKickType::Pass), TeamCamp::A);
}

TEST(BaseState, LagsAfterASetPieceUntilTheBallIsPlayedOrDown) {
    SmallMatch match;
    match.ball->mBallPredictor->Reset(match.ball->position);
    match.ball->mBallPredictor->kick({10, 0, 0});
    // The predicted path starts at the present time, so the delay is counted from here.
    match.ball->predictStartTime = match.realTimePassed;
    match.ball->mBasePositionWithoutDelayTime = {5, 0};                        // in about half a second
    // Goes from a corner to running play and checks that the base state lags behind. It runs
    // twice, each time with the flag set anew, once for each way in which the lag can end.
    const auto inPlay = [&] {
        match.needDelayChangeState = true;
        match.be(MatchStateEnum::eCornerKick);
        match.be(MatchStateEnum::eRunning);
        match.updateBaseMatchState();
        EXPECT_EQ(match.baseMatchState, MatchStateEnum::eCornerKick);
    };
    inPlay();
    // One more kick ends the lag at once, with no time passed. The count stays raised when inPlay
    // runs again and the lag returns, so a kick since then matters, not the total.
    ++match.ball->kickedCount;
    match.updateBaseMatchState();
    EXPECT_EQ(match.baseMatchState, MatchStateEnum::eRunning);
    inPlay();
    // A whole second is more than the half second that the ball needs to its base place, so here
    // time alone ends the lag.
    match.realTimePassed += 1;
    match.updateBaseMatchState();
    EXPECT_EQ(match.baseMatchState, MatchStateEnum::eRunning);
}

TEST(OffsideLine, IsLevelWithTheSecondLastDefenderOrTheBall) {
    struct Case { std::vector<int> defenders; int ball, line; const char* why; };
    for (const Case& c : std::vector<Case>{
             {{40, 45, 30, 0}, 0, 40, "the second-last man, whatever the order"},
             {{45, 45, 30, 0}, 0, 45, "two men on one line count as two"},
             {{40, 45, 30, 0}, 42, 42, "the ball is nearer to the goal line"},
             {{40, 45, 30, 0}, 60, 40, "a ball behind the goal line"},
             {{-5, -10, 46, -20}, 0, 0, "never in the attackers' own half"}}) {
        // A new match for each case, since a team keeps its answer for the frame and would give
        // the old one again.
        SmallMatch match;
        // Team A's men stand mirrored to the defenders, so the same case also serves team B, with
        // the sign turned.
        for (int i = 0; i < 4; ++i) match.place(2000 + i, c.defenders[i]), match.place(1000 + i, -c.defenders[i]);
        match.ball->position.x = c.ball;
        EXPECT_EQ(match.TeamA->GetOffsideCursor(), c.line) << c.why;
        // In the first case the men now stand at 40, 30, 30 and 0, which would put the line at 30,
        // but the answer stays 40.
        match.place(2001, 30);
        EXPECT_EQ(match.TeamA->GetOffsideCursor(), c.line) << "one answer a frame";
        // Team B is asked for the first time here, so it still works out its line, with the ball
        // mirrored as well.
        match.ball->position.x = -c.ball;
        EXPECT_EQ(match.TeamB->GetOffsideCursor(), -c.line) << c.why;
    }
}

/// A table that was drawn for the left side and the upper touch line.
TEST(SetPieces, TablesTurnToTheTeamsEndAndToTheBallsSide) {
    using enum GroundDataConfig::FormationData::FormationType;
    SmallMatch match;
    GroundDataConfig::FormationData layout;
    layout.symmetryPlayerList = {{2, 3}};              // points 1 and 2 mirror each other
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        team->formationLayout = &layout;
        team->kickoffAttackPositionList = {{-40, 0}, {-20, 5}};
        // Lists count from 0, so point One is the second entry, (20, 5), and its partner is (21,
        // -6).
        team->goalKickoffAttackPositionList = team->cornerKickoffDefensePositionList = {{40, 0}, {20, 5}, {21, -6}};
    }
    EXPECT_EQ(match.TeamA->GetKickoffPosition(1, Attack), XVector2(-20, 5));
    // A turn to the other end changes both signs: (-20, 5) becomes (20, -5).
    EXPECT_EQ(match.TeamB->GetKickoffPosition(1, Attack), XVector2(20, -5));

    const auto one = FormationPoint::One;
    match.ball->LastOutPosition.z = -30;
    EXPECT_EQ(match.TeamB->GetGoalKickFormationPosition(one, Attack), XVector2(20, 5));
    // The partner's (21, -6) is turned to (-21, 6) and then mirrored to the ball's side, which
    // gives (-21, -6).
    EXPECT_EQ(match.TeamA->GetGoalKickFormationPosition(one, Attack), XVector2(-21, -6));      // the partner's place
    EXPECT_EQ(match.TeamB->GetCornerKickFormationPosition(one, Defense), XVector2(-20, -5));
    match.ball->LastOutPosition.z = 30;
    EXPECT_EQ(match.TeamA->GetGoalKickFormationPosition(one, Attack), XVector2(-20, -5));
    EXPECT_EQ(match.TeamA->GetCornerKickFormationPosition(one, Defense), XVector2(20, 5));
    // The list has three entries, so point Ten has no place in it and gets the zero vector.
    EXPECT_EQ(match.TeamA->GetCornerKickFormationPosition(FormationPoint::Ten, Defense), XVector2());
}

TEST(MatchStates, HalfTimeAndTheEndLetNothingElseIn) {
    using enum MatchStateEnum;
    SmallMatch match;
    for (const MatchStateEnum state : {eRunning, eMidfielderKickoff, eHalfTimeBreak}) match.be(state);
    // Asks for a change on behalf of side B with mode 7 and returns the state that the match is in
    // afterwards, whether the wish was granted or not.
    const auto after = [&](MatchStateEnum wish) {
        match.mStateMachine->changeState(wish, TeamCamp::B, 7);
        return match.GameStateType();
    };
    EXPECT_EQ(match.lastMatchState, eMidfielderKickoff);
    // The 5 is a marker: it is still there after the refused wishes, so the break went on and was
    // not entered afresh.
    match.CurrentState()->lastTime = 5;
    EXPECT_EQ(after(eRunning), eHalfTimeBreak);
    EXPECT_EQ(after(eReplay), eHalfTimeBreak);
    EXPECT_EQ(match.CurrentState()->lastTime, 5);
    // A kick-off is let in where running play and a replay were not, and the new state takes over
    // the side and the mode of the wish.
    EXPECT_EQ(after(eMidfielderKickoff), eMidfielderKickoff);
    EXPECT_EQ(match.CurrentState()->GetKickCamp(), TeamCamp::B);
    EXPECT_EQ(match.CurrentState()->commonMode, 7);
    EXPECT_EQ(after(Leave), Leave);
    // Leave is final: even the kick-off that ended the break is refused.
    EXPECT_EQ(after(eMidfielderKickoff), Leave);
}

TEST(MatchStates, AGoalkeeperHoldsTheBallUntilHeLetsItGo) {
    using enum MatchStateEnum;
    SmallMatch match;
    match.be(eRunning);
    // A goal mark left over from before; it has to be gone when play goes on at the end.
    match.comGround->mHasGoal = true;
    match.mTransitionAnim->open(false, 1, nullptr);
    match.onCatchingBall(TeamCamp::B);
    EXPECT_EQ(match.GameStateType(), eRunning) << "not while the scene changes";
    match.mTransitionAnim->fastSkip();
    // The catch clears this flag: the two updates below leave the state as it is, and only setting
    // it again lets the goalkeeper release the ball.
    match.kickOffed = true;
    match.onCatchingBall(TeamCamp::B);
    ASSERT_EQ(match.GameStateType(), eCatchingBall);
    EXPECT_EQ(match.authorityController, &match.man(2000));
    EXPECT_EQ(match.TeamB->controllPlayer, &match.man(2000));
    EXPECT_TRUE(match.TeamB->isAttacking);
    EXPECT_FALSE(match.comGround->enable);

    const XNumber frame = SyncSetting::interval;
    match.mStateMachine->LogicUpdate(frame);
    match.mStateMachine->LogicUpdate(frame);
    // The match clock runs on while he holds the ball, by one interval for each update.
    EXPECT_EQ(match.matchTimePassed, frame * 2);
    EXPECT_EQ(match.GameStateType(), eCatchingBall);
    // The flag alone changes nothing; the next update sees it and goes back to running play, which
    // also switches comGround on again.
    match.kickOffed = true;
    match.mStateMachine->LogicUpdate(frame);
    EXPECT_EQ(match.GameStateType(), eRunning);
    EXPECT_TRUE(match.comGround->enable);
    EXPECT_FALSE(match.comGround->mHasGoal);
}

}  // namespace
