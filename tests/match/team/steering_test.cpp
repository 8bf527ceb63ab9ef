// Whom a team steers.
#include "match/ball/football.h"
#include "match/input/manual_control.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/team/match_team.h"
#include "match/team/steering.h"
#include "match/touches/contacts.h"

namespace {

// Checks whom updateControllPlayer() steers for side A, with and without a user. The constructor
// starts each test with 1002 steered and nobody in possession. A test then sets who attacks, where
// men and ball are, who kicked last and what the user asks for, and afterFrame() moves the clock
// one interval, runs that choice alone and gives the ID. No frame is played after the opening, so
// positions stay as they were set, and time passes only where a test or a helper adds it.
struct Steering : RealMatches {
    PlayedMatch played{readSetUp("derby")};
    GameMatch& match = played.match;
    MatchTeam &ours = *match.TeamA, &theirs = *match.TeamB;
    std::optional<RunningMatch> running;

    Steering() {
        played.openPlay();
        running.emplace(match);
        ours.SetControllPlayer(1002);
        theirs.SetControllPlayer(2009);
        // The opening play may have named somebody for the ball, and he would sway the first
        // choice of a test.
        for (MatchTeam* team : {&ours, &theirs}) team->betterSuitGetBallPlayer = nullptr;
        match.authorityController = nullptr;
        match.ball->kickedCount = 1;
        // Both teams have just been given a man, and a fresh change can hold back the next one, so
        // ten seconds go by first.
        match.realTimePassed += 10;
    }
    // Tests call this first, then arrange the men, and steer somebody other than 1002 only after
    // that.
    void defend() {                                    ///< with a user
        ours.controllerType = ControllerType::Manual;
        match.setAttackers(TeamCamp::B, true);
        ours.isAttackingPre = false;
    }
    /// The others are far away.
    void arrange(XVector2 others, std::initializer_list<std::pair<int, XVector2>> men) {
        // The whole side goes to one spot before the named men are taken out of it, so these two
        // loops cannot be swapped. The predictions come last because they copy the final places.
        for (Player* man : ours.playerList) man->TransportTo(others);
        for (const auto& [id, at] : men) match.GetPlayer(id)->TransportTo(at);
        for (Player* man : ours.playerList) man->positionAfter200ms = man->position();
    }
    /// One of theirs is to take it there, and it would roll on.
    void theyPass(BallKickType kind, XVector3 from, XVector3 velocity, XVector2 receiver) {
        Player& man = *match.GetPlayer(2010);
        man.TransportTo(receiver);
        man.positionAfter200ms = man.position();
        theirs.betterSuitGetBallPlayer = &man;
        theirs.haveGetBallPlayer = true;
        // The ball has to lie at its start before it is kicked from there.
        match.ball->resetPos(from);
        match.ball->Kick(match.GetPlayer(2009), velocity);
        match.ball->SetKickType(kind);
        // Only the clock moves on, so that the kick lies a little in the past when the choice is
        // made.
        match.realTimePassed += SyncSetting::ms200;
    }
    // Clears readyReceiver after the choice, so a receiver set by a test is offered for one frame
    // only. Whoever needs him longer must remember him.
    int afterFrame() {
        match.realTimePassed += SyncSetting::interval;
        updateControllPlayer(ours);
        ours.readyReceiver = nullptr;
        return ours.controllPlayer->ID;
    }
};

TEST_F(Steering, FollowsTheBallInAttack) {
    ours.isAttacking = ours.isAttackingPre = ours.isAttackStatePreLast = true;
    match.authorityController = match.GetPlayer(1001);
    EXPECT_EQ(afterFrame(), 1001) << "who has the ball";
    EXPECT_TRUE(ours.needUpdateControllerAI);

    match.authorityController = nullptr;
    // He is offered just once, yet 1003 is steered only from the fourth call on: the choice
    // remembers him and holds the change back for a few frames.
    ours.readyReceiver = match.GetPlayer(1003);
    EXPECT_EQ(afterFrame(), 1001) << "his pass is on its way";
    EXPECT_EQ(afterFrame(), 1001);
    EXPECT_EQ(afterFrame(), 1001);
    EXPECT_EQ(afterFrame(), 1003);
}

TEST_F(Steering, FollowsTheUserInDefence) {
    defend();
    theirs.mainMarkedPlayer = match.GetPlayer(2009);
    const XVector2 place = match.GetPlayer(1002)->position2D();
    match.GetPlayer(1003)->TransportTo(place + XVector2(0, -3));
    match.GetPlayer(1003)->positionAfter200ms = match.GetPlayer(1003)->position();
    match.ball->resetPos((place + XVector2(1, 0)).x0z());
    EXPECT_EQ(afterFrame(), 1002);
    // Pointing alone changes nobody. The direction counts once the switch is requested.
    ours.SetManualSwitchStickDirection({0, -1});
    EXPECT_EQ(afterFrame(), 1002) << "his thumb is still down";
    // The game's own candidates are 1008 and 1009, so 1003 can come only from the stick, which
    // points to where he stands, 3 metres away.
    ours.futureController = match.GetPlayer(1008);     // whom the game would choose
    ours.setReadyController(match.GetPlayer(1009));
    ours.RequestManualSwitch(true);
    EXPECT_EQ(afterFrame(), 1003) << "there he points";
    EXPECT_EQ(ours.manualSwitchId, 1003);
    ours.RequestManualSwitch(false);
    EXPECT_EQ(afterFrame(), 1003) << "and keeps him";

    ours.info->SwitchMode = int(SwitchMode::Manual);
    // Request and ready controller meet in one frame. The check asks only that 1003 is left, not
    // who follows him.
    ours.setReadyController(match.GetPlayer(1009));    // in the same frame somebody else is next
    ours.RequestManualSwitch(true);
    EXPECT_NE(afterFrame(), 1003) << "a tap is never lost";

    // A request right after a change by the game is ignored, and the same request a second later
    // is obeyed.
    ours.SetControllPlayer(1003);                      // by the game
    ours.RequestManualSwitch(true);
    EXPECT_EQ(afterFrame(), 1003) << "the thumb was on its way for the same reason";
    match.realTimePassed += 1;
    ours.RequestManualSwitch(true);
    EXPECT_NE(afterFrame(), 1003);
}

TEST_F(Steering, GivesAUserOneAfterTheOtherOfThoseWhoMatterAtTheBall) {
    defend();
    match.ball->resetPos({-20, 0, 0});
    // From the ball it is 5 metres to 1006, 6 to 1007, 7 to 1008 and 9 to 1002. The stick points
    // to (-1, -1), and 1007 lies at (-9, -6) from 1002, closest to that direction, so he comes
    // before the nearer 1006. The other two follow by distance.
    arrange({10, 0}, {{1002, {-11, 0}}, {1006, {-20, 5}}, {1007, {-20, -6}}, {1008, {-27, 0}}});
    match.GetPlayer(1002)->pInputInfo.chargingInputWorld = XVector3(-1, 0, -1);
    for (const int next : {1007, 1006, 1008}) {        // he points at the first one
        ours.RequestManualSwitch(true);
        EXPECT_EQ(afterFrame(), next);
        // Only 200 ms lie between two requests, and still each must bring a new man, not one who
        // was just steered.
        match.realTimePassed += SyncSetting::ms200;
    }
}

TEST_F(Steering, GivesAUserWhoAsksForHimAManInTheWayOfTheDribbler) {
    defend();
    arrange({20, 0}, {{1006, {-14, 0}}, {1008, {-28, 0}}});      // the first one is nearer, but behind him
    Player& dribbler = *match.GetPlayer(2009);
    dribbler.TransportTo({-20, 0});
    // Side A's goal is on the negative side of x. The dribbler is 6 metres from 1006 and 8 from
    // 1008, and for the moment he even runs towards 1006, so neither distance nor speed may decide
    // this.
    dribbler.motionEntity.playerRealVelocity = {4, 0, 0};      // he has just turned away from a tackle
    match.ball->resetPos(dribbler.position());
    match.authorityController = &dribbler;
    ours.RequestManualSwitch(true);
    EXPECT_EQ(afterFrame(), 1008);
}

TEST_F(Steering, LeavesAUserHisManWhoCanBeFirstWhereTheirPassIsTaken) {
    defend();
    // The receiver stands at (-12, 4), which is 17.1 metres from 1002 and 18.4 from 1001. Judged
    // by where the ball would roll without him, 1001 would win.
    arrange({40, 0}, {{1002, {-6, -12}}, {1001, {-30, 0}}});     // it would roll to the second one
    theyPass(BallKickType::Pass, {0, 0, 0}, {-18, 0, 0}, {-12, 4});
    EXPECT_EQ(afterFrame(), 1002);
}

TEST_F(Steering, GivesAUserTheManNearWhoTakesTheirPassAndNotOneWhomItFliesPast) {
    defend();
    // The receiver is at (-11, 20), 8.1 metres from 1010 and 10.2 from 1007. But the ball starts
    // beside 1010 and leaves him behind, while 1007 is on the goal side of the receiver.
    arrange({40, 0}, {{1009, {-1, 4}}, {1010, {-4, 16}}, {1007, {-13, 10}}});    // the second one is nearer, but up the pitch
    ours.SetControllPlayer(1009);
    // Three seconds pass, so that the change to 1009 just made does not hold back the next one.
    match.realTimePassed += 3;
    theyPass(BallKickType::PassThrough, {-5, 0, 15}, {-17, 0, 15}, {-11, 20});
    EXPECT_EQ(afterFrame(), 1007);
}

TEST_F(Steering, TakesAUserOnWhenHisManIsKnockedOver) {
    defend();
    match.ball->resetPos({-20, 0, 0});
    Player& steered = *match.GetPlayer(1002);
    // The ball is 3 metres from 1002 and 4 from 1003, so he keeps his man until the fall, which
    // alone changes the result.
    arrange({10, 0}, {{1002, {-23, 0}}, {1003, {-20, 4}}});
    EXPECT_EQ(afterFrame(), 1002);
    // The collision has to be filled in first, because the animation is looked up from it in the
    // next statement.
    steered.motionEntity.collisionInfo = {.bodyRegion = BodyRegion::LowBody, .forceSize = ForceSize::Big, .forceFrom = ForceFrom::Back};
    steered.animation.hash = CollisionDataModule::Instance().getAnimationHash(steered);
    EXPECT_EQ(afterFrame(), 1003);
}

/// The side has attacked, and lost the ball in a duel: that attack says nothing about who is needed now.
TEST_F(Steering, GivesAUserTheNextNearestToALooseBall) {
    ours.controllerType = ControllerType::Manual;
    match.setAttackers(TeamCamp::A, true);
    ours.isAttackingPre = false;
    theirs.isAttackingPre = true;
    ours.mainMarkedPlayer = match.GetPlayer(1009);
    match.ball->resetPos({-20, 0, 20});
    match.ball->SetKickType(BallKickType::Capsule);
    match.GetPlayer(1002)->TransportTo({-20, 18});
    match.GetPlayer(1007)->TransportTo({-20, 26});
    match.GetPlayer(1008)->TransportTo({-20, 30});
    // The ball is 2 metres from 1002, 6 from 1007 and 10 from 1008. A second after the first
    // request, the next one goes back to 1002 and not on to 1008.
    for (const int next : {1007, 1002}) {
        ours.RequestManualSwitch(true);
        EXPECT_EQ(afterFrame(), next);
        match.realTimePassed += 1;
    }
}

TEST_F(Steering, TakesNoWishOfTheDefencesTreeForTheUsers) {
    match.setAttackers(TeamCamp::B, true);
    ours.isAttackingPre = false;
    theirs.mainMarkedPlayer = match.GetPlayer(2009);
    EXPECT_EQ(afterFrame(), 1002);
    // The call before has named who comes next. He is kept here because the following call may
    // name another.
    const Player* const next = ours.readyController();
    ASSERT_TRUE(next);
    ours.isNeedTreeSwitch = true;
    EXPECT_EQ(afterFrame(), next->ID);
    // The wish came from the defence, so the change must not be entered as one the user asked for.
    EXPECT_EQ(ours.manualSwitchId, 0) << "the next change need not wait for long";
}

/// Who presses the man with the ball is not somebody else before the pass is played.
TEST_F(Steering, LeavesAUserHisManUntilTheBallIsKickedAway) {
    match.setAttackers(TeamCamp::B, true);
    ours.isAttackingPre = false;
    ours.controllerType = ControllerType::Manual;
    theirs.mainMarkedPlayer = match.GetPlayer(2009);
    Player& man = *match.GetPlayer(1002);
    match.ball->resetPos(man.position() + XVector3(2, 0, 0));
    // Raises the wish right before the frame that is to judge it.
    const auto afterWishOfTheTree = [&] {
        ours.isNeedTreeSwitch = true;
        return afterFrame();
    };
    afterFrame();                                      // now he who comes next is known
    // The ball is 2 metres from 1002, so the wish is refused. Once the ball lies where the next
    // man stands, the same wish is granted.
    EXPECT_EQ(afterWishOfTheTree(), 1002);
    match.ball->resetPos(ours.readyController()->position());
    EXPECT_NE(afterWishOfTheTree(), 1002);
}

TEST_F(Steering, SendsAUserAfterHisPassUntilSomebodyTouchesIt) {
    ours.controllerType = ControllerType::Manual;
    ours.isAttacking = ours.isAttackingPre = ours.isAttackStatePreLast = true;
    // Sets everything that tells of a pass from 1002 to 1009 in this very frame: steered man,
    // passer, last kicker, kind, receiver and time of the kick. Each call starts the story anew,
    // since afterFrame() clears the ready receiver.
    const auto pass = [&](BallKickType kind = BallKickType::Pass) {
        ours.SetControllPlayer(1002);
        match.lastPassPlayer = match.GetPlayer(1002);
        match.ball->setLastKickPlayer(match.GetPlayer(1002));
        match.ball->SetKickType(kind);
        match.ball->SetReceiverID(1009).lastKickParam.beKickedTime = match.realTimePassed;
        ours.readyReceiver = match.GetPlayer(1009);
        return afterFrame();
    };
    EXPECT_EQ(pass(), 1002);
    // Now the last touch is an opponent's and no pass is on its way, so the receiver named before
    // must not draw the user to him.
    match.lastPassPlayer = nullptr;
    match.ball->setLastKickPlayer(match.GetPlayer(2009));
    match.ball->SetKickType(BallKickType::Capsule);
    for (int frame = 0; frame < 5; ++frame) EXPECT_EQ(afterFrame(), 1002) << "it was blocked, and lies beside him";

    pass();
    ours.isAttackingPre = false;                       // the others will rather get it
    // The change may come some frames after its cause, so the man is looked at only after five.
    for (int frame = 0; frame < 5; ++frame) afterFrame();
    EXPECT_EQ(ours.controllPlayer->ID, 1009);

    theirs.isAttackingPre = true;                      // one of them touched it just before the pass
    pass();
    // The flag was up only in the frame of the pass. A touch that came before it must not keep the
    // user with the passer.
    theirs.isAttackingPre = false;
    ours.isAttackingPre = true;
    for (int frame = 0; frame < 5; ++frame) afterFrame();
    EXPECT_EQ(ours.controllPlayer->ID, 1009);

    Player& thrower = *match.GetPlayer(1002);
    // The ball is one metre beside the thrower and two up. Being that near does not keep the user
    // with him after a throw-in.
    match.ball->resetPos(thrower.position() + XVector3(1, 2, 0));
    pass(BallKickType::ThrowIn);
    for (int frame = 0; frame < 5; ++frame) afterFrame();
    EXPECT_EQ(ours.controllPlayer->ID, 1009);
}

/// An opponent has touched the ball, and a mate would get it sooner: his user still plays at it with this one.
TEST_F(Steering, LeavesAUserHisManWhileTheBallIsNear) {
    ours.controllerType = ControllerType::Manual;
    Player &man = *match.GetPlayer(1002), &mate = *match.GetPlayer(1009);
    match.ball->setLastKickPlayer(match.GetPlayer(2009));
    match.ball->SetKickType(BallKickType::Capsule);
    // The mate is put one metre beyond the ball, so he is nearer to it at both distances, and only
    // the steered man's own distance can make the difference.
    const auto whenBallIsAway = [&](XNumber distance) {
        match.ball->resetPos(man.position() + XVector3(distance, 0, 0));
        mate.TransportTo(match.ball->position2D() + XVector2(1, 0));
        ours.betterSuitGetBallPlayer = &mate;
        ours.haveGetBallPlayer = true;
        ours.SetControllPlayer(1002);
        // The line before takes back the change of the last round, and this second keeps that from
        // holding up the next choice.
        match.realTimePassed += 1;
        return afterFrame();
    };
    // The result is the same with and without possession: at 4 metres the user keeps his man, at
    // 12 he gets the mate.
    for (const bool attacks : {true, false}) {
        match.setAttackers(attacks ? TeamCamp::A : TeamCamp::B, true);
        ours.isAttackingPre = attacks;
        EXPECT_EQ(whenBallIsAway(4), 1002) << attacks;
        EXPECT_EQ(whenBallIsAway(12), 1009) << attacks;
    }
}

/// Though a mate would get the ball sooner.
TEST_F(Steering, LeavesAUserForASecondWhomHeHasAskedFor) {
    ours.controllerType = ControllerType::Manual;
    match.setAttackers(TeamCamp::A, true);
    ours.isAttackingPre = ours.haveGetBallPlayer = true;
    Player &man = *match.GetPlayer(1002), &mate = *match.GetPlayer(1009);
    match.ball->setLastKickPlayer(match.GetPlayer(2009));
    match.ball->SetKickType(BallKickType::Capsule);
    match.ball->resetPos(man.position() + XVector3(12, 0, 0));
    mate.TransportTo(match.ball->position2D() + XVector2(1, 0));
    ours.betterSuitGetBallPlayer = &mate;
    // 1002 has been steered since the constructor, so the way over 1003 makes this a change to him
    // at the present moment.
    ours.SetControllPlayer(1003);
    ours.SetControllPlayer(1002);
    ours.manualSwitchId = 1002;
    // With the interval that afterFrame() adds, this is still less than a second after the change.
    // The 0.2 added later, with one more interval, takes it past the second.
    match.realTimePassed += 0.8_x;
    EXPECT_EQ(afterFrame(), 1002);
    match.realTimePassed += 0.2_x;
    EXPECT_EQ(afterFrame(), 1009);
}

/// He would stand beside it until an opponent comes.
TEST_F(Steering, GivesAUserTheMateWhoHasJustWonTheBall) {
    defend();
    Player &man = *match.GetPlayer(1002), &mate = *match.GetPlayer(1007);
    mate.TransportTo(man.position2D() + XVector2(6, 0));
    match.ball->resetPos(mate.position() + XVector3(0.5_x, 0, 0));
    match.ball->setLastKickPlayer(&mate);
    // The stick points away from the mate and from the ball, so it gives no reason to choose him.
    man.pInputInfo.inputWord = XVector3(-1, 0, 0);
    match.ball->SetKickType(BallKickType::Pass);
    EXPECT_EQ(afterFrame(), 1002) << "he has played it to somebody";
    // Places and last kicker stay the same. The kind of the kick alone tells a ball just won from
    // one played on to somebody.
    match.ball->SetKickType(BallKickType::InterceptNormal);
    EXPECT_EQ(afterFrame(), 1007);
}

/// A lesson goes on with fewer men, and he sits it out.
TEST_F(Steering, LeavesAManWhoHasLeftHisTeam) {
    Player& man = *match.GetPlayer(1002);
    // One empty input is enough to give him a command pool, and the next check makes sure of it
    // before the test expects it to be gone.
    match.comManual->parsePlayerInput({}, man, SyncSetting::interval);
    ASSERT_TRUE(man.pInputInfo.pInputCommandPool);
    // He leaves the list before the steered man changes, so a clean-up that goes through
    // playerList would miss him.
    std::erase(ours.playerList, &man);
    ours.SetControllPlayer(1003);
    EXPECT_FALSE(man.pInputInfo.pInputCommandPool) << "or he would run as the user runs with another one";
}

}  // namespace
