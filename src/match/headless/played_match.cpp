#include "match/headless/played_match.h"

#include <stdexcept>

#include "animation/motions.h"
#include "core/format.h"
#include "core/lists.h"
#include "football/match_info.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/goals/goal_manager.h"
#include "match/leaves/register.h"
#include "match/pitch/ground_component.h"
#include "match/player/motion_state.h"
#include "match/register.h"
#include "match/team/match_team.h"

void startMatchModules() {
    registerTreeNodes();
    if (ModuleManager::progress == 1) return;
    joinMatchModules();
    ModuleManager::OnGameStart();
    const QAVMotionModule& motions = QAVMotionModule::Instance();
    for (int frame = 0; !motions.loadCoroutine.IsDone || ModuleManager::progress < 1; ++frame) {
        if (motions.hasFailed || frame == 100000) throw std::runtime_error("the motion set cannot be read");
        frameClock.advance(0.02);                      // both go on over several frames
        frameRoutines().onFrame();
    }
}

PlayedMatch::PlayedMatch(MatchInfo of, BattleRoom& room) : setUp(std::move(of)) {
    match.room = &room;
    match.Create(setUp);
    match.Back2Init();
}

void PlayedMatch::step() {
    ++frame.FrameNum;
    match.FixedUpdate(frame);
}

void PlayedMatch::openPlay() {
    const RunningMatch running(match);
    match.changeRunning();
    step();                                            // now the formations stand
    for (Player* player : match.playerList) {
        player->TransportTo(player->team->GetBasePosition(*player));
        player->motionEntity.ResetSpeed({});           // or that would count as a run
    }
}

void PlayedMatch::kick(XVector3 velocity, std::optional<XVector3> from) {
    Football& ball = *match.ball;
    if (from) ball.resetPos(*from);
    ball.mBallPredictor->Reset(ball.position);
    ball.mBallPredictor->kick(velocity);
    ball.predictStartTime = match.realTimePassed;
}

// ---- what happens ----

MatchDiary::MatchDiary(GameMatch& of, std::function<void(const std::string&)> teller)
    : match(of), tell(std::move(teller)) {
    goals = match.comGround->pHandlerOnGoal.add([this](TeamCamp camp) { tell("goal " + std::string(nameOf(camp))); });
    outs = match.comGround->pHandlerOnKickOut.add([this](XVector2) { tell("out"); });
    penalties = match.comGround->pHandlerOnPenaltyFailure.add([this] { tell("missed"); });
}

void MatchDiary::afterFrame() {
    const Football& ball = *match.ball;
    if (match.CurrentState() && (!begun || state != match.GameStateType())) {
        begun = true;
        tell(std::string(nameOf(state = match.GameStateType())));
    }
    for (const Player* player : match.playerList) {
        using enum XGoalTypeEnum;
        const Execution& does = player->executionCom;
        if (does.lastExcuteTime == match.realTimePassed && contains(std::array{Collision, Avoid, AvoidPush, StepBlock1, StepBlock2}, does.mCurrentActionGoalType))
            tell(std::string(nameOf(does.mCurrentActionGoalType)) + " " + std::to_string(player->ID));
    }
    for (const MatchTeam* const team : {match.TeamA.get(), match.TeamB.get()})
        for (size_t& told = changes[team->camp == TeamCamp::B]; told < team->subsRecord.size(); ++told)
            if (const SubsJob& job = team->subsRecord[told]; job.type == SubsJobType::Up)
                if (const Player* const man = team->mainPlayers[size_t(job.toIdx)].role) tell("Up " + std::to_string(man->ID));
    // Hands that carry it lay its path anew in each frame; that is no news.
    if (kicks == ball.kickedCount && kick == ball.LastKickType()) return;
    kicks = ball.kickedCount;
    kick = ball.LastKickType();
    const Player* const kicker = ball.pLastKickPlayer();
    tell(std::string(nameOf(kick)) + (kicker ? " " + std::to_string(kicker->ID) : ""));
}

// ---- what does not ----

std::string StandstillWatch::afterFrame(const GameMatch& match) {
    constexpr XNumber longestRest = 30, longestState = 120;
    constexpr int longestReplay = 1200;                // frames, which are a minute
    replayed = std::exchange(frame, match.FrameIndex) == match.FrameIndex ? replayed + 1 : 0;
    if (replayed > 0 && replayed <= longestReplay) return {};
    const MatchBaseState* const state = match.CurrentState();
    const bool ballMoves = XVector3::Distance(ball, match.ball->position) > 0.5_x;
    if (ballMoves || !state || state->myType != MatchStateEnum::eRunning) ballSince = match.realTimePassed;
    bool moves = ballMoves || places.size() != match.playerList.size();
    for (size_t i = 0; !moves && i < places.size(); ++i)
        moves = XVector2::Distance(places[i], match.playerList[i]->position2D()) > 0.5_x;
    if (ballMoves) ball = match.ball->position;
    if (moves) {
        since = match.realTimePassed;
        places.clear();
        for (const Player* player : match.playerList) places.push_back(player->position2D());
    }
    std::string wrong;
    if (replayed > 0) wrong = "its clock stands still";
    else if (!state) wrong = "it is in no state";
    else if (match.realTimePassed - since > longestRest) wrong = formatText("nothing has moved for {0} s", longestRest);
    else if (match.realTimePassed - ballSince > longestRest) wrong = "nobody plays the ball";
    else if (state->myType != MatchStateEnum::eRunning && state->lastTime > longestState)
        wrong = formatText("{0} does not end", nameOf(state->myType));
    if (wrong.empty() || std::exchange(told, true)) return {};
    return wrong;
}

std::string whereabouts(const GameMatch& match) {
    std::string lines = formatText("ball {0}, {1} m/s\n", match.ball->position, match.ball->curVelocity.magnitude());
    for (const Owned<Player>& one : match.everybody) {
        const Player& player = *one;
        const Motion& motion = player.motionEntity;
        lines += formatText("{0} {1}: {2} wants {3}, to {4} {5}\n", player.ID, player.position2D(),
                            nameOf(player.Goal()), nameOf(player.executionCom.expectGoalType),
                            motion.pMoveTargetPoint.xz(), nameOf(player.stateMachine->playerState->pStateId()));
    }
    return lines;
}
