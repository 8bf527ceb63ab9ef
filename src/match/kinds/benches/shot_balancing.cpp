#include "match/kinds/benches/shot_balancing.h"

#include "config/config_reader.h"
#include "config/settings/goalkeeping.h"
#include "core/format.h"
#include "core/log.h"
#include "match/audience.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/team/match_team.h"

using enum XGoalHeadTypeEnum;
using enum QorShootTrainController::ShootResultType;

// ---- which shot comes next ----

void QorShootTrainController::LoadConfigFromCSV() {
    playerPropConfigs = ConfigReader::ReadCSV<QorShootTrainPlayerPropConfigItem>("match/QorShootTrainPlayerProp");
    shootPropConfigs = ConfigReader::ReadCSV<QorShootTrainShootPropConfigItem>("match/QorShootTrainShootProp");
    totalConfigIndex = playerPropConfigs.size() * shootPropConfigs.size();
    XLogger::LogFormat("{0} sets of shots", int(totalConfigIndex));
    curConfigIndex = 0;
    curRepeatTimes = 0;
    resultDicts.clear();
    resultDict.clear();
    isTrainOver = totalConfigIndex < 1;
    if (isTrainOver) XLogger::LogError("match/QorShootTrainPlayerProp or match/QorShootTrainShootProp has no rows");
}

const QorShootConfig& QorShootTrainController::GetShootConfig() {
    if (curConfigIndex >= totalConfigIndex) {
        XLogger::LogError("配置已经读取完了，返回一个临时配置了");
        return curConfig = {};
    }
    if (curRepeatTimes > 0 && curRepeatTimes < place().times) return curConfig;
    return curConfig = {.shootStrength = 0, .onGoalLimit = place().onGoalLimit, .shootPos = place().shootPos,
                        .abilities = playerPropConfigs[curConfigIndex / shootPropConfigs.size() % playerPropConfigs.size()],
                        .shootConfig = &place()};
}

QorShootResult* QorShootTrainController::find(const QorShootConfig& config) {
    const XVector2 key(config.shootAngle, config.shootStrength);
    const auto found = std::ranges::find_if(resultDict, [&](const QorShootResult& one) { return one.shootPos == config.shootPos && one.key == key; });
    return found == resultDict.end() ? nullptr : &*found;
}

void QorShootTrainController::CalShootResult(const QorShootConfig& config, ShootResultType resultType) {
    QorShootResult* result = find(config);
    if (!result) result = &resultDict.emplace_back(QorShootResult{.shootPos = config.shootPos, .key = {config.shootAngle, config.shootStrength}});
    ++result->totalShoot;
    ++(resultType == KickOut ? result->kickOutCount : resultType == ShootHit ? result->shootHitCount : result->gkCatchCount);
}

void QorShootTrainController::MarkShootEnd() {
    ++curRepeatTimes;
    if (std::exchange(isShooting, false) && !shootPropConfigs.empty() && curRepeatTimes >= place().times) {
        curRepeatTimes = 0;
        ++curConfigIndex;
        JudgeOnGoalRate();
        isTrainOver = curConfigIndex >= totalConfigIndex;
        if (curConfigIndex % shootPropConfigs.size() == 0) {
            ShowResult();
            resultDicts.push_back(std::exchange(resultDict, {}));
            XLogger::Log("跑完一组数值对抗了");
        }
    }
}

void QorShootTrainController::JudgeOnGoalRate() {
    const QorShootResult* const result = find(curConfig);
    if (!result) return XLogger::LogErrorFormat("当前位置{0}读取不到跑测结果", curConfig.shootPos);
    const XNumber rate = XNumber(result->shootHitCount) / result->totalShoot;
    const auto tell = [&](auto log, const char* text) { log(text, curConfig.shootPos, curConfig.shootAngle, curConfig.shootStrength, float(rate), curConfig.onGoalLimit); };
    if (rate > curConfig.onGoalLimit)
        tell([](auto&&... values) { XLogger::LogErrorFormat(values...); }, "当前位置{0}的角度{1}和蓄力{2}的进球率为{3}，超过设定值{4}");
    else
        tell([](auto&&... values) { XLogger::LogFormat(values...); }, "当前位置{0}的角度{1}和蓄力{2}的进球率为{3}，设定阈值为{4}");
}

static std::string describe(const QorShootResult& shots) {
    return formatText("射门位置{4}，摇杆角度与蓄力{0}，进球数:{5} 进球率:{1}  射正率:{2} 扑救率:{3}", shots.key, shots.CalOnGoalRate(),
                      shots.CalKickInRate(), shots.CalGkCatchRate(), shots.shootPos, shots.shootHitCount);
}
void QorShootTrainController::ShowResult() const { for (const QorShootResult& shots : resultDict) XLogger::Log(describe(shots)); }

std::string QorShootTrain::report() const {
    std::string lines;
    for (size_t row = 0; row < controller.resultDicts.size(); ++row)
        for (const QorShootResult& shots : controller.resultDicts[row]) lines += formatText("{0}: {1}\n", int(row) + 1, describe(shots));
    return lines;
}

// ---- the match ----

void QorShootTrain::InitCompleted() {
    heard = {comGround->pHandlerOnGoal.add([this](TeamCamp) { end(ShootHit); }),
             comGround->pHandlerOnKickOut.add([this](XVector2) { end(KickOut); })};
    SetUpdateFlag(UpdateFlag::NoUpdateOperate, true);
    SetUpdateFlag(UpdateFlag::UpdateFoulSliding, false);
    SetUpdateFlag(UpdateFlag::UpdateOffside, false);
    changeRunning();
    authorityController = playerList.front();
    putAllAside(*this);
    steer(playerList.front());
    steer(GetPlayer(testedOpponent));
    ball->position = ball->mBallPredictor->predictStartPos = {0, 0, 50};
}

void QorShootTrain::TestShoot() {
    Player &shooter = *GetPlayer(testedPlayer), &keeper = *GetPlayer(testedKeeper);
    controller.isShooting = true;
    testConfig = controller.GetShootConfig();
    const XVector2 goal = shooter.oppTeam->OwnDoor->getCenter(),
                   behind = goal + goal.normalized() * GoalKeeperConfig::Singleton().GKGuardParam1;
    const XVector2 way = (testConfig.moveAngle ? AngleToDir(*testConfig.moveAngle) : behind - testConfig.shootPos).normalized();

    const QorShootTrainPlayerPropConfigItem& can = testConfig.abilities;
    using enum PropertyType;
    steer(keeper.team->playerList[1]);                 // the goalkeeper decides for himself
    keeper.Reset();
    equip(keeper, 100, {{gk_controlball, can.gkControllBallProp}, {gk_reaction, can.gkReactionProp}, {gk_saveball, can.gkSaveBallProp}});

    putTo(shooter, testConfig.shootPos - way * testConfig.xm);
    equip(shooter, 100, {{shoot, can.shootProp}, {shootstrong, can.shootStrongProp}, {head, can.shootHeadProp}, {radian, can.radianProp}});
    steer(&shooter);
    authorityController = &shooter;
    shooter.executionCom.inputGoalType = Top_GetBall;
    shooter.setForward(way.x0z());
    shooter.pInputInfo.setInputWorldDirection(way.x0z());
    shooter.pInputInfo.pSpeedUp = false;
    const XVector2 place = shooter.position2D() + way;
    ball->reset({place.x, ball->radius, place.y});
    guardGoal(keeper);
    changeRunning();
}

void QorShootTrain::onLogicUpdate(XNumber, const FrameInfo&) {
    if (controller.NeedToShoot()) TestShoot();
    if (!controller.isShooting) return;
    Player& shooter = *GetPlayer(testedPlayer);
    if (XVector2::Distance(shooter.position2D(), testConfig.shootPos) < 1) {
        const auto* const row = testConfig.shootConfig;
        Execution& does = shooter.executionCom;
        does.inputGoalType = Top_Shoot;
        does.shootDir = AngleToDir(row ? GetRandomShootAngle(row->angelRange) : testConfig.shootAngle).normalized();
        does.shootEnergy = row ? GetRandomShootStrength(row->pressRange) : testConfig.shootStrength;
        does.shootNeedNow = true;
    }
    const Player* const kicker = ball->pLastKickPlayer();
    if ((!authorityController && ball->curVelocity.x < -0.1_x) || (kicker && kicker->ID == testedKeeper)) {
        XLogger::Log("shoot failire!");
        end(GkCatch);
    }
}

void QorShootTrain::end(QorShootTrainController::ShootResultType result) {
    if (!controller.isShooting) return;                // the ball rolls on
    if (result != GkCatch) XLogger::Log(result == ShootHit ? "on goal!" : "KickOut!");
    controller.CalShootResult(testConfig, result);
    ResetTrainData();
}

void QorShootTrain::ResetTrainData() {
    for (const int id : {testedPlayer, testedKeeper}) {
        Player& man = *GetPlayer(id);
        man.ResetPhysicalPower();
        man.executionCom.inputGoalType = Top_None;
    }
    ball->reset(ball->lastPosition);
    rest();
    comGround->onMsgDeploy();
    controller.MarkShootEnd();
}

XNumber QorShootTrain::GetRandomShootAngle(XVector2 angle) {
    const int drawn = XRandom::Range(int(angle.x), int(angle.y) + 1);
    if (drawn > 180) XLogger::LogErrorFormat("角度传入错误:{0}", drawn);
    const int turned = drawn < 91 ? drawn + 270 : drawn < 181 ? drawn - 90 : drawn;
    XLogger::LogFormat("使用随机角度 {0}", turned);
    return turned;
}

XNumber QorShootTrain::GetRandomShootStrength(XVector2 strength) {
    return XNumber(XRandom::Range(int(strength.x), int(strength.y) + 1)) / 100;
}
