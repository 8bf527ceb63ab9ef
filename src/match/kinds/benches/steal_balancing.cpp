#include "match/kinds/benches/steal_balancing.h"

#include "config/tables/contact.h"
#include "core/format.h"
#include "core/lists.h"
#include "core/log.h"
#include "football/input_word.h"
#include "match/ball/football.h"
#include "match/decisions/steal_chance.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/team/match_team.h"

using enum XGoalHeadTypeEnum;

// ---- texts ----

namespace {

constexpr const char* answers[] = {
    "抢断是否成功，抢断球员播放真抢断动作且成功触球",
    "抢断球员在播放真抢断动作的触球帧数触球且（10帧之内对方没有再次触球或10帧之内对方没有球权）",
    "结果是否符合剧本，剧本判断防守方赢，则需要触球，判断防守方输，则不能成功触球"};
constexpr const char* conditionTexts[QorStealTrain::conditions] = {
    "抢断球员在播放真抢断动作的触球帧数触球",
    "抢断球员在播放真抢断动作的触球帧数触球且（10帧之内对方没有再次触球或10帧之内对方没有球权）",
    "抢断球员在播放真抢断动作的触球帧数触球且10帧之内对方再次触球",
    "抢断球员播放空盒子",
    "（暂时屏蔽）抢断球员在播放真抢断动作的触球帧前，对方触球",
    "（当对方球员跑出20m范围且仍然拥有球权）或抢断球员有球权或从开始之后30秒内，抢断球员并未进入过Autosteal目标"};

/// One for each condition, with what `value` says of it.
template <class Value> std::string listConditions(Value value) {
    std::string lines;
    for (int i = 0; i < QorStealTrain::conditions; ++i)
        lines += formatText("{0}条件{1}:{2} //{3}", i ? ",\n" : "", i + 1, value(i), conditionTexts[i]);
    return lines;
}
constexpr int flagOf(int condition) { return 2 << condition; }

}  // namespace

// ---- it begins ----

void QorStealTrain::InitCompleted() {
    SetUpdateFlag(UpdateFlag::ManualOperate, true);
    SetUpdateFlag(UpdateFlag::UpdateFoulSliding, true);
    SetUpdateFlag(UpdateFlag::UpdateOffside, false);
    TeamA->controllerType = TeamB->controllerType = ControllerType::Manual;
    thumbs = LogicHook.add([this](int) { if (isTestStart) playBothThumbs(); });
    changeRunning();
}

/// One holds the button to defend, the other one his stick, as users would.
void QorStealTrain::playBothThumbs() {
    constexpr uint32_t defend = 62, sprint = 63;
    const auto hold = [](ControllMode mode, uint32_t button, XVector2 stick) {
        InputWord word;
        word.addStick(stick);
        word.addButton(button);
        word.addControllMode(mode, false);
        return FrameInput{.Operation = word.word, .Command = {}};
    };
    frameInfo->TeamAInputs = hold(ControllMode::Defend, holdsButton ? defend : 0, {});
    frameInfo->TeamBInputs = hold(ControllMode::Attack, data.playerBMoveType == QorTrainMoveType::全速 ? sprint : 0,
                                  data.playerBMoveType == QorTrainMoveType::静止 ? XVector2() : XVector2(1, 0));
}

void QorStealTrain::Back2Init() {
    BenchMatch::Back2Init();
    const RunningMatch running(*this);
    ResetTrainData();
}

void QorStealTrain::tryOut() {
    LoadDataFromEditor({.playerBMoveType = QorTrainMoveType::慢速, .runCount = 5});
    Start();
}

void QorStealTrain::Start() {
    const RunningMatch running(*this);
    results.clear();
    multiResultCouter = {};
    curRunCount = 0;
    multiResultStr.clear();
    StartOneTest();
}

void QorStealTrain::StartOneTest() {
    resultStr.clear();
    notEnterHoldBallTimeCurrent = 0;
    isTestStart = true;
    isStealBegin = false;
    ResetTrainData();
}

void QorStealTrain::ResetTrainData() {
    Player &stealer = *GetPlayerA(), &dribbler = *GetPlayerB();
    const bool runs = data.playerBMoveType != QorTrainMoveType::静止;
    changeRunning();                                   // a foul has stopped the game
    putAllAside(*this);
    for (const auto& [man, place] : {std::pair(&stealer, runs ? data.playerAPos : data.playerBPos),
                                     std::pair(&dribbler, runs ? data.playerBPos : data.playerAPos)}) {
        putTo(*man, place);
        man->ResetPhysicalPower();
        steer(man);
        man->team->matchNewbieStopUpdateController = true;              // the game would steer one of those who stand aside
    }
    stealer.practice_dribble = makeOwned<PracticeData_Dribble>();
    playerATriggerRadius = runs ? data.playerATriggerRadius : 1000;
    ball->reset(dribbler.position());
    authorityController = &dribbler;
    equip(stealer, 100, {{PropertyType::steals, data.playerAStealValue}});
    equip(dribbler, 100, {{PropertyType::dribble, data.playerBDribbleValue}});
    stealSuccessFrame = 0;
    if (!isTestStart) return;

    dribbler.executionCom.inputGoalType = Top_GetBall;
    if (runs) {
        dribbler.setForward(XVector3::right);
        dribbler.pInputInfo.setInputWorldDirection(XVector3::right);
        dribbler.pInputInfo.pSpeedUp = data.playerBMoveType == QorTrainMoveType::全速;
    } else {
        dribbler.setForward((stealer.position2D() - dribbler.position2D()).normalized().x0z());
    }
    XLogger::LogError("==================开始跑测=================");
    couldSteal(stealer);
    results.push_back({.storyParamA = stealer.lastCheckCouldStealResult});
}

// ---- what happens ----

void QorStealTrain::OnStealAniStart(const Player& player) {
    if (!isTestStart || &player != GetPlayerA()) return;
    results.back().playerASpeed = player.SpeedValue;
    isStealBegin = true;
}
void QorStealTrain::OnStealSuccess(const Player& player) {
    if (!isTestStart || &player != GetPlayerA() || !isStealBegin) return;
    results.back().result |= ActionKickSuccess;
    stealSuccessFrame = FrameIndex;
}
void QorStealTrain::SetStoryParamB(const Player& player, bool ratio) {
    if (!results.empty() && &player == GetPlayerA()) results.back().storyParamB = ratio;
}

bool QorStealTrain::isStealing() const {
    return contains(std::array{XGoalTypeEnum::AutoSteal, XGoalTypeEnum::PredictSteal}, GetPlayerA()->executionCom.mCurrentActionGoalType);
}

void QorStealTrain::noticeSteal() {
    const Player& stealer = *GetPlayerA();
    if (isStealing() && stealer.executionCom.lastExcuteTime == realTimePassed) {
        OnStealAniStart(stealer);
        if (const auto narrowly = stealer.practice_dribble->steal.narrowly) SetStoryParamB(stealer, *narrowly);
    }
    if (isStealing() && stealSuccessFrame == 0 && ball->isKickedThisTime() && ball->pLastKickPlayer() == &stealer) OnStealSuccess(stealer);
}

void QorStealTrain::onLogicUpdate(XNumber deltaTime, const FrameInfo&) {
    holdsButton = false;
    if (!isTestStart) return;
    constexpr XNumber longest = 30;                    // seconds
    constexpr int grace = 10, farthest = 20;           // frames, metres
    Player &stealer = *GetPlayerA(), &dribbler = *GetPlayerB();
    noticeSteal();
    notEnterHoldBallTimeCurrent += deltaTime;
    const Area3DDataConfigItem* const touch = stealer.getCurA3dCfg();
    const Player* const kicker = ball->pLastKickPlayer();
    if (touch && touch->anim_type == TouchType::Evade) return End(ActionPlayerEmptyBox);
    if (stealSuccessFrame >= 1) {
        if (FrameIndex - stealSuccessFrame > grace) return End(StealerStillHoldBall);
        if (authorityController == &dribbler || kicker == &dribbler) End(StealerLoseBall);
        return;
    }
    if (isStealBegin) {
        if (!isStealing()) End(None);                  // he has missed it
        return;
    }
    const XVector2 start = data.playerBMoveType == QorTrainMoveType::静止 ? data.playerAPos : data.playerBPos;
    const bool hasTaken = ball->isKickedThisTime() && kicker == &stealer;
    if (notEnterHoldBallTimeCurrent >= longest || hasTaken || XVector2::Distance(dribbler.position2D(), start) >= farthest)
        return End(NotTriggerSteal);
    holdsButton = XVector2::Distance(dribbler.position2D(), stealer.position2D()) <= playerATriggerRadius;
    if (!holdsButton) stealer.executionCom.inputGoalType = Top_None;
}

// ---- what comes of it ----

void QorStealTrain::End(QorStealResultEnum result) {
    QorStealResultState& attempt = results.back();
    attempt.result |= result;
    const bool touched = attempt.result & ActionKickSuccess, kept = attempt.result & StealerStillHoldBall;
    const bool shouldWin = attempt.storyParamA.value_or(false) || attempt.storyParamB.value_or(false);
    const bool isAsPredicted = shouldWin == touched;
    MultiResultCounter& all = multiResultCouter;
    all.aCounter += touched;
    all.bCounter += kept;
    all.cCounter += isAsPredicted;
    for (int i = 0; i < conditions; ++i) all.c1Conter[size_t(i)] += (attempt.result & flagOf(i)) != 0;
    const std::string judged = formatText("本次测试结果:\na) {0} // {1}\nb) {2} // {3}\nc) {4} // {5}", touched, answers[0], kept,
                                          answers[1], isAsPredicted, answers[2]);
    isTestStart = false;
    ++curRunCount;
    if (data.runCount >= 2)
        multiResultStr = formatText("当前测试轮次:{0} / {1}\n\n结果次数:\na){2}\nb){3}\nc){4}\n\n条件出现次数:\n{5}", curRunCount, data.runCount,
                                    all.aCounter, all.bCounter, all.cCounter,
                                    listConditions([&](int i) { return all.c1Conter[size_t(i)]; }));
    if (curRunCount < data.runCount) return StartOneTest();
    resultStr = formatText("{0}\n\n{1}\n\n{2}\n\n{3}", judged,
                           listConditions([&](int i) { return (attempt.result & flagOf(i)) != 0; }), describePrediction(), describeMotion());
}

std::string QorStealTrain::describePrediction() const {
    const auto& [speed, clearly, narrowly, result] = results.back();
    const auto text = [](std::optional<bool> wins) { return wins ? toText(*wins) : std::string(); };
    const char* const winner = !clearly || !narrowly ? "未知" : *clearly ? "防守人大胜" : *narrowly ? "防守人小胜" : "进攻人胜";
    return formatText("剧本结果:{0}\nA:{1};\tB:{2}", winner, text(clearly), text(narrowly));
}

std::string QorStealTrain::describeMotion() const {
    const XVector2 way = GetPlayerA()->motionEntity.playerRealVelocity.xz();
    return formatText("抢断球员进入AutoSteal目标时自身速度:{0};\n速度与球的速度的夹角:{1:F1};\n对方的速度档位:{2};\n", way.magnitude(),
                      float(XVector2::Angle(way, ball->curVelDirectionH)), nameOf(data.playerBMoveType));
}

