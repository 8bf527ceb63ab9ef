#include "match/kinds/drills.h"

#include <stdexcept>

#include "animation/avatar.h"
#include "football/commands.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/shots.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/player/motion_state.h"
#include "match/running/free_move.h"
#include "match/running/running.h"
#include "match/team/match_team.h"

namespace {

using enum XGoalHeadTypeEnum;

/// Drills are played with few men, and some sides have none.
Player* manOf(const MatchTeam& team, size_t index) {
    return index < team.playerList.size() ? team.playerList[index] : nullptr;
}

void stand(Player* player, XVector2 place, XVector3 forward) {
    if (!player) return;
    player->Reset();
    player->TransportTo(place);
    player->setForward(forward);
}

void placeBall(GameMatch& match, XNumber x) { match.ball->reset({x, match.ball->radius, 0}); }
void play(GameMatch& match, TeamCamp camp = TeamCamp::A) { match.changeState(MatchStateEnum::eRunning, camp); }

// ---- one against one ----

/// He has the ball before an opponent who waits near the goal.
void resetDuel(MatchDrill& match) {
    Player* const attacker = manOf(*match.TeamA, 0);
    stand(attacker, {15, 0}, XVector3::right);
    match.authorityController = attacker;
    placeBall(match, 16);
    stand(manOf(*match.TeamB, 1), {1000, 0}, XVector3::left);      // only one
    stand(manOf(*match.TeamB, 0), {40, 0}, XVector3::left);
    match.comGround->onMsgDeploy();
}

void beginDuel(MatchDrill& match) {
    match.TeamA->SetControllPlayer(manOf(*match.TeamA, 0));
    match.TeamB->SetControllPlayer(manOf(*match.TeamB, 1));
    resetDuel(match);
    play(match);
}

void watchDuel(MatchDrill& match, XNumber deltaTime) {
    if (match.GameStateType() != MatchStateEnum::eRunning) {
        resetDuel(match);
        play(match);
    }
    if (match.authorityController && match.authorityController != manOf(*match.TeamA, 0)) resetDuel(match);
    if (!match.resetFlag || (match.resetTime += deltaTime) < 3) return;
    static_cast<DrillKept&>(match) = {};
    resetDuel(match);
}

// ---- the others: once placed, they go on as they may ----

void beginDribble(MatchDrill& match) {
    placeBall(match, 0.8_x);
    play(match);
    match.TeamA->SetControllPlayer(manOf(*match.TeamA, 0));
    if (Player* const steered = match.TeamA->GetControllPlayer()) steered->Reset();
}

/// Three who do nothing by themselves, and an opponent thirty metres away.
void beginPassing(MatchDrill& match) {
    for (const size_t idle : {0, 1, 2}) if (Player* const mate = manOf(*match.TeamA, idle)) mate->enableAI = false;
    if (Player* const mate = manOf(*match.TeamA, 0)) mate->TransportTo({0, 15});
    if (Player* const mate = manOf(*match.TeamA, 1)) mate->TransportTo({0, -15});
    placeBall(match, 0);
    Player* const passer = manOf(*match.TeamA, 2);
    match.TeamA->SetControllPlayer(passer);
    match.TeamA->isAttacking = true;
    if (passer) passer->executionCom.inputGoalType = Top_GetBall;
    match.authorityController = passer;
    if (Player* const rival = match.GetPlayer(2000)) {
        rival->TransportTo({30, 0});
        match.TeamB->SetControllPlayer(rival);
    }
    play(match);
}
/// Whoever is steered next, the others stop.
void watchPassing(MatchDrill& match, XNumber) {
    if (!match.TeamA->isControllerChange) return;
    for (Player* player : match.TeamA->playerList) player->executionCom.inputGoalType = Top_None;
}

/// Nobody decides for him: somebody else tells him what to do.
void beginSkills(MatchDrill& match) {
    if (Player* const man = manOf(*match.TeamA, 0)) {
        match.authorityController = man;
        man->enableAI = man->enableMoveType = false;
        man->Reset();
        man->TransportTo({0, 10});
    }
    match.SetUpdateFlag(GameMatch::UpdateFlag::NoUpdateOperate, true);
    match.changeRunning();
    placeBall(match, 5 - match.comGround->leftDoor.getCenter().x);
}

/// The attacker keeps the ball whatever the defender does, who has the buttons of defence.
void beginDefending(MatchDrill& match) {
    Player *const defender = manOf(*match.TeamA, 0), *const attacker = manOf(*match.TeamB, 0);
    stand(attacker, {1, 0}, XVector3::left);
    stand(defender, {-10, 0}, XVector3::right);
    match.TeamA->SetControllPlayer(defender);
    match.TeamB->SetControllPlayer(attacker);
    for (Player* player : {defender, attacker}) if (player) player->enableAI = false;
    if (attacker) attacker->executionCom.inputGoalType = Top_GetBall;
    match.authorityController = attacker;
    match.SetUpdateFlag(GameMatch::UpdateFlag::OperateMode, false);
    match.TeamA->isAttackOperateMode = false;
    match.TeamB->isAttackOperateMode = true;
    match.TeamA->pControllMode.setProperty(ControllMode::Defend);
    placeBall(match, 0);
    play(match, TeamCamp::B);
}
void watchDefending(MatchDrill& match, XNumber) {
    const Player* const holder = match.authorityController;
    if (holder && holder == match.TeamA->GetControllPlayer()) match.authorityController = match.TeamB->GetControllPlayer();
}

void beginStopping(MatchDrill& match) {
    placeBall(match, 0.8_x);
    play(match);
    if (Player* const chosen = match.TeamA->GetPlayer(1000)) match.TeamA->SetControllPlayer(chosen);
    Player* const steered = match.TeamA->GetControllPlayer();
    if (!steered) return;
    steered->Reset();
    steered->TransportTo({});
    steered->executionCom.inputGoalType = Top_FreeMoves;
    steered->enableAI = false;
}

void beginPassTest(MatchDrill& match) {
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) team->SetControllPlayer(manOf(*team, 0));
    if (Player* const man = manOf(*match.TeamA, 0)) man->TransportTo({0, 40});
    placeBall(match, 0);
    match.changeRunning();
}

/// Somebody with the ball, and a team-mate to his side.
void beginShortPass(MatchDrill& match) {
    if (match.playerList.size() > 1) match.playerList[1]->TransportTo({0, -15});
    placeBall(match, 0);
    match.changeRunning();
    if (Player* const passer = match.GetPlayer(1001)) match.TeamA->SetControllPlayer(passer);
}

// ---- shots at a goalkeeper ----

void placeShot(MatchDrill& match) {
    match.comGround->onMsgDeploy();
    const XNumber x = XRandom::Range(30_x, 45.25_x);
    const int z = XRandom::Range(-5, 5);
    match.ball->reset({-x, match.ball->radius, z});
    if (Player* const keeper = match.TeamA->GetControllPlayer()) {
        keeper->TransportTo({-42, 0});
        keeper->stateMachine->changeState(PlayerStateEnum::eIdle);
    }
    match.mStatus = DrillKept::Status::WaitKick;
    match.mCountdownTime = 3;
}

void beginGoalkeeping(MatchDrill& match) {
    Player* const keeper = match.GetPlayer(1000);
    match.TeamA->SetControllPlayer(keeper ? keeper : manOf(*match.TeamA, 0));
    if (Player* const chosen = match.TeamA->GetControllPlayer()) chosen->enableAI = false;
    match.SetUpdateFlag(GameMatch::UpdateFlag::OperateMode, false);
    placeShot(match);
    match.changeRunning();
}

/// Nobody kicks it: the ball flies at the goal by itself.
void autoShoot(MatchDrill& match, Player& keeper) {
    Football& ball = *match.ball;
    const XVector3 target = keeper.team->OwnDoor->getShootTargetPos(true, ball.radius, ball.position);
    const int energy = XRandom::Range(30, 80);
    const XVector2 way = (target - ball.position).xz().normalized();
    ball.Kick(nullptr, GetKickVelocity(keeper, XGoalTypeEnum::ShootKick, way, energy));
    ball.SetKickType(BallKickType::Shoot);             // he saves nothing else
    keeper.catchoffValue = keeper.catchsuccessValue = true;            // else the shooter would have drawn for him
    match.mStatus = DrillKept::Status::Other;
    match.mCountdownTime = 3;
}

void steerGoalkeeper(MatchDrill& match, XNumber deltaTime) {
    Player* const keeper = match.TeamA->GetControllPlayer();
    if (!keeper) return;
    const bool holdsBall = match.GameStateType() == MatchStateEnum::eCatchingBall;
    const bool isShot = match.mStatus == DrillKept::Status::Other && match.ball->CheckKickType(BallKickType::Shoot);
    keeper->executionCom.inputGoalType = holdsBall ? Top_KeeperControll : isShot ? Top_Keeper_CatchingBall : Top_Guard;
    // Until he has the ball there is nothing to press.
    match.TeamA->pControllMode.setPropertyOnce(holdsBall ? ControllMode::GoalKeeper : ControllMode::PenaltyDefend_HideUI);
    if (holdsBall) match.mCountdownTime = 5;
    else if (match.mCountdownTime && (*match.mCountdownTime -= deltaTime) <= 0) {
        match.mCountdownTime.reset();
        match.mStatus == DrillKept::Status::WaitKick ? autoShoot(match, *keeper) : placeShot(match);
    }
    XProperty<XNumber>& mayHold = match.TeamA->pGoalKeeperTimeCountDown;
    if (mayHold.getProperty() > 0) mayHold.setProperty(mayHold.getProperty() - deltaTime);
}

void endShot(MatchDrill& match, bool isGoal) {
    if (!isGoal && match.mStatus == DrillKept::Status::Goal) return;
    match.mStatus = DrillKept::Status::Goal;
    match.mCountdownTime = 3;
}

// ---- one man's runs to a point, which a command sets up ----

void beginFreeMove(MatchDrill& match) {
    for (size_t i = 0; i < match.playerList.size(); ++i) {
        Player& player = *match.playerList[i];
        player.TransportTo(i == 0 ? XVector2(0, -15) : XVector2(int(i) - 1, 100));         // the others are far away
        player.motionEntity.pMoveTargetPoint = player.position();
        player.enableAI = false;
    }
    if (match.playerList.empty()) return;
    if (size_t(match.runNum) < match.playerList.size()) {
        Player& runner = *match.playerList[size_t(match.runNum)];
        runner.TransportTo(match.runStartPos);
        runner.executionCom.inputGoalType = Top_FreeMoves;
    }
    match.authorityController = match.playerList[0];
    if (Player* const runner = match.GetPlayer(1000)) match.TeamA->SetControllPlayer(runner);
    match.TeamA->isAttacking = true;
    match.audience->closeWindow("FightWindow");
    play(match, match.matchInfo->kickoffSide);
}

void watchFreeMove(MatchDrill& match, XNumber) {
    const auto man = [&](int number) { return size_t(number) < match.playerList.size() ? match.playerList[size_t(number)] : nullptr; };
    if (Player* const sent = man(match.aiNum))
        if (const auto point = match.clickedPoint()) sent->motionEntity.pMoveTargetPoint = point->x0z();
    Player* const runner = man(match.runNum);
    if (!runner || runner == man(match.aiNum)) return;
    constexpr int near = 2;
    for (const auto& [from, to] : {std::pair(match.runStartPos, match.runTargetPos), std::pair(match.runTargetPos, match.runStartPos)})
        if (XVector2::Distance(runner->position2D(), from) < near) {
            runner->motionEntity.pMoveTargetPoint = to.x0z();
            break;
        }
}

/// He leaves the middle in a given pose and speed, and runs to the ball by one kind of run.
void startFreeMove(MatchDrill& match, const CmdFreeMoveTrainPractice& run) {
    const bool isKnown = run.trainType >= FreeMoveTrainType::PassThroughReal && run.trainType < FreeMoveTrainType::All;
    if (match.playerList.empty() || !isKnown || run.Rotations.size() < QAVBoneIndex::RotCount) return;
    match.ball->reset(XVector3::createForwardByYaw(run.angle) * run.dis);

    Player& man = *match.playerList[0];
    Motion& motion = man.motionEntity;
    const MoveState state = MoveState(run.state);
    man.Reset();
    man.setScale(1);
    man.TransportTo({});
    man.setForward(XVector3::forward);
    man.setParameter(Player::pFrequency, 1);
    motion.ResetSpeed(XVector3::createForwardByYaw(GetForwardVelocity(state)) * run.speed);
    motion.moveType = GetMoveType(run.trainType);
    if (const auto* const row = FreeMoveTypeMoudle::Instance().GetConfigByMoveType(motion.moveType)) motion.moveTypeConfig = row;
    motion.moveState = motion.moveStateTransAction = state;
    man.UpdateMoveSpeed(run.speed);
    for (const auto parameter : {Player::pSwitchAngle, Player::pMoveDirection_noLerp}) man.setParameter(parameter, GetForwardParam(state));
    if (QAVAvatar* const body = man.rootAniCtrl.get()) {
        man.setPosition(run.Position3D);
        man.setYaw(run.Yaw);
        body->HipY = run.HipY;
        std::copy_n(run.Rotations.begin(), body->LocalRotations.size(), body->LocalRotations.begin());
        body->UpdatePosition();
        body->LastData = *body;
    }
    man.ResetMotion();
    man.MotionRevise_NoPatchTime();
    man.enableMoveType = false;
    man.executionCom.inputGoalType = Top_FreeMoves;
    motion.pMoveTargetPoint = match.ball->position;
    match.SetUpdateFlag(GameMatch::UpdateFlag::NoUpdateOperate, true);     // nobody's thumb leads him elsewhere
}

using enum MatchTypeEnum;
constexpr MatchTypeEnum MatchTest_Pass{25};            // for tools, which ask for it by its number
constexpr MatchDrill::Kind kinds[] = {
    {Practice_1v1, beginDuel, watchDuel},
    {Online_1v1, beginDuel, watchDuel},
    {Practice_1, beginDribble},
    {Online_1, beginDribble},
    {Practice_2, beginPassing, watchPassing},
    {Practice_Ball, beginSkills},
    {Practice_Defense, beginDefending, watchDefending},
    {Practice_StopBall, beginStopping},
    {TestPass, beginPassTest},
    {MatchTest_Pass, beginShortPass},
    {Practice_GoalKeeper, beginGoalkeeping, nullptr, steerGoalkeeper, endShot},
    {Practice_FreeMove, beginFreeMove, watchFreeMove},
};

}  // namespace

MoveType GetMoveType(FreeMoveTrainType trainType) {
    switch (trainType) {
        using enum FreeMoveTrainType;
        case PassThroughReal: return MoveType::GetBallTrainPassThroughReal;
        case Negative: return MoveType::GetballTrain;
        case PassThrough: return MoveType::GetballTrainNoSlowDown;
        case Special2198: return MoveType(2198);
        case Special2199: return MoveType(2199);
        default: throw std::out_of_range("trainType");
    }
}

const MatchDrill::Kind* MatchDrill::find(MatchTypeEnum type) {
    const auto found = std::ranges::find(kinds, type, &Kind::type);
    return found == std::end(kinds) ? nullptr : &*found;
}

bool MatchDrill::executeOwnCmd(const ICommand& command) {
    const auto* const run = dynamic_cast<const CmdFreeMoveTrainPractice*>(&command);
    if (run && kind.type == Practice_FreeMove) startFreeMove(*this, *run);
    return run;
}

void MatchDrill::InitCompleted() {
    const auto ended = [this](bool isGoal) { kind.end ? kind.end(*this, isGoal) : void(resetFlag = true); };
    heard = {comGround->pHandlerOnGoal.add([=](TeamCamp) { ended(true); }),
             comGround->pHandlerOnKickOut.add([=](XVector2) { ended(false); }),
             comGround->pHandlerOnPenaltyFailure.add([this] { resetFlag = true; }),
             hook_onLogicUpdatePrePlayer.add([this](XNumber deltaTime) { if (kind.steer) kind.steer(*this, deltaTime); })};
    SetUpdateFlag(UpdateFlag::UpdateOffside, false);
    for (MatchTeam* team : {TeamA.get(), TeamB.get()}) team->passiveGameChecker = nullptr;
    kind.begin(*this);
}
