#include "match/kinds/benches/shoot_training.h"

#include "config/config_reader.h"
#include "core/clock.h"
#include "core/format.h"
#include "core/log.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/pitch/ground_component.h"
#include "match/player/property.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

static constexpr int longestAttack = 600;              // frames, which are half a minute

Player& MatchShootTrain::passer() const { return *TeamA->playerList[0]; }
Player& MatchShootTrain::shooter() const { return *TeamA->playerList[1]; }
Player& MatchShootTrain::keeper() const { return *TeamB->playerList[0]; }

// ---- it begins ----

void MatchShootTrain::Loading() {
    createTeams();
    TeamA->controllerType = ControllerType::AI;        // nobody plays
    trainConfigs = ConfigReader::ReadCSV<MatchTrainConfigItem>("match/MatchTrain");
}

void MatchShootTrain::InitCompleted() {
    heard = {comGround->pHandlerOnGoal.add([this](TeamCamp) {
                 ++counts.score;
                 end(false, false, true);
             }),
             comGround->pHandlerOnKickOut.add([this](XVector2) { end(); }),
             hook_onLogicUpdatePrePlayer.add([this](XNumber) { watch(); })};
    isFastReach = true;                                // nobody listens
    for (const UpdateFlag step : {UpdateFlag::OperateMode, UpdateFlag::UpdateFoulSliding, UpdateFlag::UpdateOffside})
        SetUpdateFlag(step, false);
    Stop();
}

void MatchShootTrain::Back2Init() {
    GameMatch::Back2Init();
    audience->showMinimap(false);
}

// ---- what tools do with it ----

void MatchShootTrain::Run() {
    curTrainType = targetType == TrainType::AllShoot ? TrainType::Shoot : targetType;
    leftTrainTimes = totalTrainTimes;
    initRunningTrainConfigs();
    curSubState = SubState::Next;
    runStartTime = Clock::real();
    finished.clear();
}

void MatchShootTrain::Pause() {
    rest();
    curSubState = SubState::Pause;
}
void MatchShootTrain::Stop() {
    rest();
    curSubState = SubState::End;
    XLogger::LogFormat("total used time: {0}", Clock::real() - runStartTime);
}
void MatchShootTrain::train() {
    curSubState = SubState::Running;
    overTimeFrameCount = longestAttack;
    changeRunning();
}

void MatchShootTrain::setPlayerProperty(int passerId, int shooterId, int gkId) {
    for (const auto& [man, id] : {std::pair(&passer(), passerId), std::pair(&shooter(), shooterId), std::pair(&keeper(), gkId)})
        if (const PlayerPropertyConfigData card = room->cardOf(id); card.ID == id) man->property->CreateXPorperty(card, 1);
}

void MatchShootTrain::tryOut() {
    totalTrainTimes = 5;
    Run();
}

// ---- one attack after the other ----

void MatchShootTrain::initRunningTrainConfigs() {
    runningTrainConfigs.clear();
    for (const MatchTrainConfigItem& row : trainConfigs)
        if (row.id / 1000 == int(curTrainType) && row.a_AIs.size() > 1 && row.a_positions.size() > 1 && !row.b_AIs.empty() &&
            !row.b_positions.empty())
            runningTrainConfigs.push_back(&row);
    counts = {};
    TeamA->statiticsData->shootKickCount = TeamA->statiticsData->shootHitCount = 0;
}

void MatchShootTrain::initTrainData() {
    comGround->onMsgDeploy();
    for (MatchTeam* team : {TeamA.get(), TeamB.get()}) {
        team->Reset();
        team->suitGetBallPlayer = team->betterSuitGetBallPlayer = nullptr;
    }
    // No draw of the match: which attack comes next is the tool's affair.
    const MatchTrainConfigItem& row = *runningTrainConfigs[size_t(UIRandom::NextInt(int(runningTrainConfigs.size())))];
    const auto place = [](Player& man, int logic, XVector2 where) {
        man.aiLogicId = logic;
        man.TransportTo(where);
        man.setForward((man.oppTeam->OwnDoor->getCenter() - where).normalized().x0z());
    };
    place(passer(), row.a_AIs[0], row.a_positions[0]);
    place(shooter(), row.a_AIs[1], row.a_positions[1]);
    place(keeper(), row.b_AIs[0], row.b_positions[0]);
    ball->reset(row.ballPos.x0z());
    passer().executionCom.inputGoalType = XGoalHeadTypeEnum::Top_GetBall;
    shooter().executionCom.inputGoalType = XGoalHeadTypeEnum::Top_None;
    TeamA->SetControllPlayer(&passer());
    TeamA->setReadyController(&passer());
    TeamA->suitGetBallPlayer = TeamA->betterSuitGetBallPlayer = &passer();
    TeamA->isAttackingPre = TeamA->isAttacking = TeamA->haveGetBallPlayer = true;
    lastKickType = BallKickType::None;
    lastRecordTeamShootHitCount = TeamA->statiticsData->shootHitCount;
}

void MatchShootTrain::watch() {
    // Whoever is steered does what the table says of him.
    if (const Player* const steered = TeamA->GetControllPlayer()) TeamA->aiLogicIdForController = steered->aiLogicId;
    switch (curSubState) {
        case SubState::End: return;
        case SubState::Pause: curSubState = leftTrainTimes > 0 ? SubState::Next : SubState::Save; return;
        case SubState::Next:
            if (runningTrainConfigs.empty()) {
                XLogger::LogErrorFormat("match/MatchTrain has no attacks of the type {0}", nameOf(curTrainType));
                curSubState = SubState::Save;
                return;
            }
            --leftTrainTimes;
            initTrainData();
            return train();
        case SubState::Running: return watchShot();
        case SubState::Wait2Pause: {
            const bool isCaught = ball->CheckKickType(BallKickType::CatchingBallSuccess),
                       isParried = ball->CheckKickType(BallKickType::CatchingBallKeepOff);
            if (isCaught || isParried || --wait2PauseFrame < 0) end(isCaught, isParried);
            return;
        }
        case SubState::Save:
            finished += getTrainData({});
            if (targetType != TrainType::AllShoot || curTrainType == TrainType::ShootPush) return Stop();
            curTrainType = TrainType(int(curTrainType) + 1);
            leftTrainTimes = totalTrainTimes;
            initRunningTrainConfigs();
            curSubState = SubState::Next;
    }
}

void MatchShootTrain::watchShot() {
    const BallKickType kick = ball->LastKickType();
    if (std::exchange(lastKickType, kick) == BallKickType::Shoot && kick != BallKickType::Shoot) {
        if (kick == BallKickType::CatchingBallSuccess) ++counts.gkCatchBallCount;
        else if (kick == BallKickType::CatchingBallKeepOff) ++counts.gkBlockOutCount;
        else if (kick != BallKickType::Other) {        // somebody else was in its way: the goalkeeper may still get it
            curSubState = SubState::Wait2Pause;
            wait2PauseFrame = 15;
            return;
        }
        if (kick != BallKickType::Other) return end();
    }
    if (kick == BallKickType::Other) {
        XLogger::Log("[WARNNING] 异常情况 ball kick type is other.");
        ++counts.exceptionCount;
        return end();
    }
    if (--overTimeFrameCount >= 0) return;
    ++counts.overTimeCount;
    end();
}

// ---- what comes of it ----

void MatchShootTrain::end(bool catchBall, bool blockBall, bool goal) {
    recordData(catchBall, blockBall, goal);
    Pause();
}

void MatchShootTrain::recordData(bool catchBall, bool blockBall, bool goal) {
    ++counts.shootCount;
    if (TeamA->statiticsData->shootHitCount == lastRecordTeamShootHitCount) return;
    ++counts.shootHitCount;
    counts.gkCatchBallCount += catchBall;
    counts.gkBlockOutCount += blockBall;
    counts.hitScore += goal;
}

std::string MatchShootTrain::getTrainData(const std::string& existContent) const {
    std::string line = existContent;
    const auto add = [&](const auto& value) { line += formatText("{0}\t", value); };
    add(nameOf(curTrainType));
    using enum PropertyType;
    for (const PropertyType type : {shoot, shoothigh, shootstrong, radian, head}) add(shooter().property->GetPropertyValue(type));
    for (const PropertyType type : {gk_saveball, gk_reaction}) add(keeper().property->GetPropertyValue(type));
    const auto& [attacks, hits, score, hitScore, caught, parried, strange, late] = counts;
    if (attacks < 1) {
        line += "\t\t\t\t\t";
    } else {
        const auto share = [](int part, int whole) { return whole < 1 ? 0.f : float(part) / float(whole); };
        for (const float value : {share(score, attacks), share(hits, attacks), share(caught, hits), share(parried, hits),
                                  share(hits - caught - parried, hits)})
            add(value);
    }
    for (const Player* man : {&shooter(), &keeper()}) add(man->info->config.ID);
    add(totalTrainTimes - leftTrainTimes);
    add(Clock::real() - runStartTime);
    add(strange), add(late);
    line += formatText("{0}-{1}-{2}-{3}\t{4}-{5}\t\n", attacks, hits, score, hitScore, caught, parried);
    return line;
}
