#include "match/kinds/benches/property_practice.h"

#include "core/log.h"
#include "football/animation_hashes.h"
#include "match/audience.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/input/manual_control.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/team/match_team.h"
#include "match/touches/dribble_touches.h"
#include "match/touches/touch_areas.h"

using enum XGoalHeadTypeEnum;
using P = PropertyType;

XVector2 MatchPractice_Property::testPoint(int number) const {
    constexpr int inRow = 7;
    const int index = std::clamp(number, 1, testPoints) - 1;
    return {-(groundData->width / 2) + index % inRow * (groundData->width / 6),
            groundData->height / 2 - index / inRow * (groundData->height / 4)};
}

// ---- it begins ----

void MatchPractice_Property::Loading() {
    createTeams();
    TeamA->isAttacking = false;
    for (Player* player : playerList) {
        player->practice__runSpeed = makeOwned<PracticeData_RunSpeed>();
        player->practice_shoveEvent = makeOwned<PracticeData_ShoveEvent>();
        player->practice_dribble = makeOwned<PracticeData_Dribble>();
        player->practice_shoot = makeOwned<PracticeData_Shoot>();
    }
}

void MatchPractice_Property::clearPitch() {
    putAllAside(*this);
    ball->position = ball->mBallPredictor->predictStartPos = {0, 0, 50};
}

void MatchPractice_Property::InitCompleted() {
    const auto score = [this](PracticeShootResult result, int PracticeShootResults::*count) {
        if (PracticeShootResults* const shot = judgedShot()) endShot(*shot, result, count);
    };
    heard = {comGround->pHandlerOnGoal.add([=](TeamCamp) { score(PracticeShootResult::GetGoal, &PracticeShootResults::countSuccess); }),
             comGround->pHandlerOnKickOut.add([=](XVector2) { score(PracticeShootResult::ShootFailure, &PracticeShootResults::countFailure); })};
    changeRunning();
    authorityController = playerList.empty() ? nullptr : playerList.front();
    clearPitch();
    steer(authorityController);
    steer(GetPlayer(testedOpponent));
    if (!room->isPlayBack()) audience->openWindow("PropertyTest/PropertyTest_Main");
}

bool MatchPractice_Property::executeOwnCmd(const ICommand& command) {
    if (dynamic_cast<const CmdPropertyReset*>(&command)) {
        clearPitch();
        ball->reset({0, 0, 50});
        SetUpdateFlag(UpdateFlag::NoUpdateOperate, true);
    } else if (const auto* const bench = dynamic_cast<const CmdPropertyTypeSelect*>(&command)) {
        practiceType = bench->practiceType;
    } else if (const auto* const shot = dynamic_cast<const CmdPropertyShoot*>(&command)) {
        shoot(shot->data_temp, true);
    } else if (const auto* const duel = dynamic_cast<const CmdPropertyShoveEvent*>(&command)) {
        startDuel(*duel);
    } else {
        return false;
    }
    return true;
}

void MatchPractice_Property::leaveToBench() {
    SetUpdateFlag(UpdateFlag::NoUpdateOperate, true);
    SetUpdateFlag(UpdateFlag::UpdateFoulSliding, false);
    SetUpdateFlag(UpdateFlag::UpdateOffside, false);
    audience->changeCamera({});                        // to the ball: a running test follows the runner
    audience->resetCamera();
}

// ---- running ----

void MatchPractice_Property::startRun(Player& runner, Player& other,
                                      const std::function<void(PracticeData_RunSpeed&)>& arrived) {
    PracticeData_RunSpeed& run = *runner.practice__runSpeed;
    runner.Reset();
    runner.PlayMotion(AnimationHashs::Stand_f_mid, 0);
    runner.enableAI = false;
    runner.executionCom.inputGoalType = Top_FreeMoves;
    runner.TransportTo(run.startPos);
    if (run.forward != XVector3::zero) runner.setForward(run.forward);
    runner.motionEntity.pMoveTargetPoint = run.targetPos.x0z();
    runner.motionEntity.moveType = MoveType::RunTest;
    run.opp = &other;
    run.isEnd = false;
    run.targetSpeed = run.speedUpStart;
    run.x1 = run.x2 = run.x3 = run.x4 = realTimePassed;
    run.enable_x1 = run.enable_x2 = run.enable_x3 = run.enable_x4 = true;
    run.callback = arrived;
}

void MatchPractice_Property::startRuns(std::function<void(PracticeData_RunSpeed&)> arrived) {
    const RunningMatch running(*this);
    Player &first = *GetPlayer(testedPlayer), &second = *GetPlayer(testedOpponent);
    startRun(first, second, arrived);
    startRun(second, first, arrived);
    audience->changeCamera({.state = CameraStateEnum::Normal, .player = &first});
    audience->resetCamera();
}

// ---- dribbling ----

void MatchPractice_Property::startDribble(const PracticeData_Dribble& settings, std::function<void()> arrived) {
    const RunningMatch running(*this);
    constexpr int from = 16, to = 20;
    Player& player = *GetPlayer(testedPlayer);
    const XVector2 place = testPoint(from);
    putTo(player, place);
    player.executionCom.inputGoalType = Top_GetBall;
    player.setForward(XVector3::right);
    player.pInputInfo.setInputWorldDirection(XVector3::right);
    player.pInputInfo.pSpeedUp = true;
    steer(&player);
    authorityController = &player;
    ball->reset({place.x + 1, 0, place.y});
    leaveToBench();
    *player.practice_dribble = settings;
    player.practice_dribble->arriveEndPos = std::move(arrived);
    player.practice_dribble->frameStart = FrameIndex;
    player.practice_dribble->enable_end = true;
    player.practice_dribble->endPos = testPoint(to);
    equip(player, 100, {{P::speed, settings.dribbleSpeed}});
    player.property->manager_property.Update(P::speed, settings.dribbleSpeed);
}

/// He stands in the middle, and does what is trained as soon as it is there.
template <class Training>
bool MatchPractice_Property::train(bool isKnown, const Training& wanted, Training PracticeData_Dribble::*kind, XGoalHeadTypeEnum goal) {
    if (!isKnown) return false;
    const RunningMatch running(*this);
    Player& player = *GetPlayer(testedPlayer);
    putTo(player, {});
    player.setForward(XVector3::right);
    player.executionCom.inputGoalType = goal;
    steer(&player);
    authorityController = &player;
    leaveToBench();
    *player.practice_dribble = {};
    Training& training = (*player.practice_dribble).*kind;
    training = wanted;
    if constexpr (requires { training.state; }) training.state = Training::State::WaitExec;
    else training.start = true;
    return true;
}

bool MatchPractice_Property::trainTouch(const DribbleTraining& touch) {
    const bool isKnown = touch.data && Area3DDataModule::Instance().getConfig(touch.data->id);
    return train(isKnown, touch, &PracticeData_Dribble::touch, Top_Control);
}
bool MatchPractice_Property::trainSteal(const StealTraining& steal) {
    return train(steal.touch, steal, &PracticeData_Dribble::steal, Top_Control);
}
bool MatchPractice_Property::trainStop(const StopTraining& stop) {
    return train(stop.touch, stop, &PracticeData_Dribble::stop, Top_StopBall);
}
bool MatchPractice_Property::trainKick(const KickTraining& kick) {
    return train(kick.touch, kick, &PracticeData_Dribble::kick, Top_Control);
}

// ---- shoving ----

void MatchPractice_Property::startDuel(const CmdPropertyShoveEvent& duel) {
    Player *const defender = GetPlayer(testedPlayer), *const attacker = GetPlayer(testedOpponent);
    if (!defender || !attacker) return;
    XLogger::LogError("开始推挤测试！");
    for (const auto& [man, other, given] : {std::tuple(defender, attacker, &duel.dataTempA), std::tuple(attacker, defender, &duel.dataTempB)}) {
        *man->practice_shoveEvent = *given;
        man->practice_shoveEvent->oppId = other->ID;
        man->practice_shoveEvent->enable_log1 = man->practice_shoveEvent->enable_log2 = man->practice_shoveEvent->enable_log3 = true;
        equip(*man, int(given->other), {{P::strong, given->strong}, {P::mark, given->mark}, {P::balance, given->balance}, {P::speed, given->speed}});
        man->property->manager_property.Update(P::speed, given->speed);
    }
    const auto place = [](Player& man, vec2 at) {
        putTo(man, {XNumber(at.x), XNumber(at.y)});
        man.setForward(XVector3::left);
        steer(&man);
    };
    place(*attacker, duel.bPosition);
    attacker->executionCom.inputGoalType = Top_GetBall;
    attacker->pInputInfo.setInputWorldDirection(XVector3::left);
    attacker->pInputInfo.pSpeedUp = duel.isSpeedUp;
    authorityController = attacker;
    ball->reset(attacker->position() + XVector3::left);
    place(*defender, duel.aPosition);
    SetDefenceGoal(*defender);
    defender->pInputInfo.pDefendDown = true;
    leaveToBench();
    InputCmdPool& buttons = comManual->poolOf(defender->camp);
    defender->pInputInfo.pInputCommandPool = &buttons;
    buttons.getCommand(CmdType::Defend_Defend).pStatus = InputStatus::Down;
}

// ---- shooting ----

void MatchPractice_Property::aim(Player& shooter, const PracticeData_Shoot& settings, XGoalHeadTypeEnum goal) const {
    const GoalDoor& door = *shooter.oppTeam->OwnDoor;
    const XVector2 centre = door.getCenter(), up = door.upPosition(), down = door.downPosition();
    const XVector2 places[] = {groundData->pRightUp(), up, (up + centre) / 2, centre, (down + centre) / 2, down, groundData->pRightDown()};
    const size_t chosen = size_t(settings.inputType);
    const XVector2 place = chosen < std::size(places) ? places[chosen] : centre;
    shooter.executionCom.inputGoalType = goal;
    shooter.executionCom.shootDir = (place - shooter.position2D()).normalized();
    shooter.executionCom.shootEnergy = settings.energy / 100;
    shooter.executionCom.shootNeedNow = true;
}

/// False when the settings know no such kind of shot.
bool MatchPractice_Property::shoot(const PracticeData_Shoot& settings, bool mayBeManual) {
    Player *const shooter = GetPlayer(testedPlayer), *const keeper = GetPlayer(testedKeeper);
    if (!shooter || !keeper) return false;
    PracticeData_Shoot& bench = *shooter->practice_shoot;
    const PracticeShootResults results = bench.results;
    bench = settings;
    bench.results = results;
    const auto kind = std::ranges::find(bench.shootConfig, bench.shootType, &Practice_ShootConfig::shootType);
    if (kind == bench.shootConfig.end()) return XLogger::LogError("找不到配置！"), false;

    changeRunning();
    audience->changeCamera({});
    bench.ballPos.y = kind->height;
    ball->reset(bench.ballPos);
    const XVector2 away = (ball->position2D() - shooter->oppTeam->OwnDoor->getCenter()).normalized();
    // It counts as moving, or the shot would be over at once.
    ball->Kick(nullptr, away.x0z() * XNumber::create_row(1), {.addKickCount = false, .refreshKickType = false});

    putTo(*shooter, ball->position2D() + away * 1.5_x);
    shooter->setForward(-away.x0z());
    steer(shooter);
    authorityController = shooter;
    equip(*shooter, int(bench.other),
          {{P::shoot, bench.shoot}, {P::shootstrong, bench.shootstrong}, {P::head, bench.head}, {P::radian, bench.radian}});
    if (mayBeManual && bench.isManualShoot) SetUpdateFlag(UpdateFlag::NoUpdateOperate, false);
    else aim(*shooter, bench, kind->goal);

    if (bench.isNeedGk) {
        MatchTeam& team = *keeper->team;
        Player* const mate = team.playerList.size() > 1 ? team.playerList[1] : nullptr;
        steer(mate);
        team.suitGetBallPlayer = team.betterSuitGetBallPlayer = mate;
        keeper->Reset();
        guardGoal(*keeper);
        equip(*keeper, int(bench.gk_other),
              {{P::gk_controlball, bench.gk_controll}, {P::gk_reaction, bench.gk_reaction}, {P::gk_saveball, bench.gk_saveball}});
    } else {
        putTo(*keeper, {100, 0});
    }
    comGround->onMsgDeploy();
    return true;
}

void MatchPractice_Property::judgeNextShot(std::function<void()> ended) {
    shooting().results = {.dis2door = shooting().results.dis2door, .enable = true};
    shotEnded = std::move(ended);
}

void MatchPractice_Property::shootMany(const PracticeData_Shoot& settings, int count) {
    constexpr int longest = 600;                       // frames, which are half a minute
    judgeNextShot({});
    PracticeShootResults& shot = shooting().results;
    for (; count > 0; --count) {
        {
            const RunningMatch running(*this);
            if (!shoot(settings, false)) return;
        }
        shot.timeKick = shot.timeEnd = 0;
        shot.enable = true;
        for (int left = longest; shot.enable && left > 0; --left) FixedUpdate({});
        if (shot.enable) endShot(shot, PracticeShootResult::NoOutOfRange, &PracticeShootResults::countNoOutofRange);
    }
}

PracticeShootResults* MatchPractice_Property::judgedShot() const {
    const Player* const shooter = practiceType == PracticePropertyType::Shoot ? GetPlayer(testedPlayer) : nullptr;
    return shooter && shooter->practice_shoot->results.enable ? &shooter->practice_shoot->results : nullptr;
}

void MatchPractice_Property::endShot(PracticeShootResults& shot, PracticeShootResult result, int PracticeShootResults::*count) {
    shot.resultType = result;
    shot.enable = false;
    shot.timeEnd = realTimePassed;
    ++(shot.*count);
    if (shotEnded) shotEnded();
}

void MatchPractice_Property::onLogicUpdate(XNumber, const FrameInfo&) {
    PracticeShootResults* const shot = judgedShot();
    if (!shot) return;
    const bool isShot = ball->CheckKickType(BallKickType::Shoot);
    if (isShot && ball->isKickedThisTime() && ball->IsShootInDoor(*GetDefenceTeam()->OwnDoor)) ++shot->countShootIn;
    const Player* const kicker = ball->pLastKickPlayer();
    if ((!authorityController && ball->curVelocity.x < -0.1_x) || (kicker && kicker->ID == testedKeeper)) {
        ++shot->countGKCatch;
        endShot(*shot, PracticeShootResult::ShootFailure, &PracticeShootResults::countFailure);
    }
    if (isShot && ball->curVelocity == XVector3::zero)
        endShot(*shot, PracticeShootResult::NoOutOfRange, &PracticeShootResults::countNoOutofRange);
}
