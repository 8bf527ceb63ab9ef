#include "match/kinds/tutorial/tutorial_match.h"

#include "config/cells.h"
#include "config/config_reader.h"
#include "config/settings/match.h"
#include "core/lists.h"
#include "core/log.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/input/input_commands.h"
#include "match/pitch/ground_component.h"
#include "match/player/property.h"
#include "match/replay/snapshots.h"
#include "match/team/match_team.h"

using MatchNewbie::ConditionResult;

static constexpr const char* talkWindow = "Guide/Guide_opentalk";

LessonAudience LessonAudience::nobody;

// ---- it begins ----

void MatchPractice_Newbie::Loading() {
    halfState = HalfType::FirstHalf;
    kickCamp = matchInfo->kickoffSide;
    createTeams();
    cachedTeamAPlayers = TeamA->playerList;
    cachedTeambPlayers = TeamB->playerList;
    storyBarrierConfigs = ConfigReader::ReadCSV<StoryBarrierConfigItem>("match/StoryBarrier");
    storyListConfigs = ConfigReader::ReadCSV<StoryListConfigItem>("match/StoryList");
    storyLogicConfigs = ConfigReader::ReadCSV<StoryLogicConfigItem>("match/StoryLogic");
    if (storyListConfigs.empty() || storyLogicConfigs.empty()) throw std::runtime_error("the tutorial has no steps");
}

MatchPractice_Newbie::~MatchPractice_Newbie() = default;

void MatchPractice_Newbie::InitCompleted() {
    heardFromPitch = {comGround->pHandlerOnGoal.add([this](TeamCamp camp) { onGoal(camp); }),
                      comGround->pHandlerOnKickOut.add([this](XVector2 outPoint) { onKickOut(outPoint); })};
}

void MatchPractice_Newbie::InitCompletedLate() { SetUpdateFlag(UpdateFlag::UpdateFoulSliding, false); }

void MatchPractice_Newbie::Back2Init() {
    GameMatch::Back2Init();
    const RunningMatch running(*this);
    if (matchInfo->stageInfo) newbieMatchStepId = matchInfo->stageInfo->sub_stageId;
    audience->showMinimap(false);
    changeState(MatchStateEnum::Newbie, TeamCamp::A);
    SetUpdateFlag(UpdateFlag::OperateMode, false);
    TeamA->pControllMode.setProperty(ControllMode::Attack);
    setMatchByConfig(getStoryListConfigById(newbieMatchStepId));
    isJustEnter = true;
}

// ---- rows. A missing one is logged, and another one serves ----

template <class Row> static const Row* rowOf(const std::vector<Row>& rows, int id, std::string_view table) {
    const auto found = std::ranges::find(rows, id, &Row::id);
    if (found != rows.end()) return &*found;
    XLogger::LogErrorFormat("{0}.csv 中找不到配置, id: {1}", table, id);
    return nullptr;
}
const StoryListConfigItem* MatchPractice_Newbie::getStoryListConfigById(int id) const {
    const StoryListConfigItem* const found = rowOf(storyListConfigs, id, "match/StoryList");
    return found ? found : &storyListConfigs.front();
}
const StoryLogicConfigItem* MatchPractice_Newbie::getStoryLogicConfigById(int id) const {
    const StoryLogicConfigItem* const found = rowOf(storyLogicConfigs, id, "match/StoryLogic");
    return found ? found : &storyLogicConfigs.front();
}
const StoryBarrierConfigItem* MatchPractice_Newbie::getStoryBarrierConfigById(int id) const {
    return rowOf(storyBarrierConfigs, id, "match/StoryBarrier");
}

// ---- a step ----

void MatchPractice_Newbie::setMatchByConfig(const StoryListConfigItem* config) {
    runningConfig = config;
    runningStoryGuideConfigData = room->guideOf(config->id, false).value_or(StoryGuideConfigData{.id = config->id});
    passSoundId = runningStoryGuideConfigData.passSoundId;
    parseConfigCameraValue();
    const auto& stage = matchInfo->stageInfo;
    if (manualMatchGuide || !stage || !room->isStageCompleted(stage->stageId)) needMatchGuide = config->guideStoryLogicId != 0;
    curSubState = SubState::WaitShowUI_Title;
    waitTime = 0;
    lessonAudience->allowTouches(false);
    initMatchWithRunningConfig();
}

/// What the step wants otherwise than the user's settings, by position: entries may be missing at the end.
void MatchPractice_Newbie::parseConfigCameraValue() {
    const IntList& options = runningConfig->setPre;
    TeamInfo& info = *TeamA->info;
    int* const ofTeam[] = {&info.SwitchMode, &info.DefenceMode, &info.DefenceHelpMode};
    for (size_t i = 0; i < std::min(options.size(), std::size(ofTeam)); ++i) *ofTeam[i] = options[i];
    if (options.size() > 3) lessonAudience->chooseView(options[3] == 1 ? 2 : 1);
}
std::optional<bool> MatchPractice_Newbie::setting_enablePassArrow() const {
    return !runningConfig || runningConfig->setPre.size() <= 4 || runningConfig->setPre[4] == 1;
}
std::optional<bool> MatchPractice_Newbie::setting_alwaysShowHeadName() const {
    if (!runningConfig || runningConfig->setPre.size() <= 5) return {};
    return runningConfig->setPre[5] == 1;
}

void MatchPractice_Newbie::initMatchWithRunningConfig() {
    setNum(0);
    setTryNum(0);
    randStoryLogicConfig(true, false);
    setAll();
    initConditions();
    isReplay = false;
    if (needMatchGuide) beginGuidedRun();
    else beginRealRun();
    lessonAudience->offerGuide(!needMatchGuide && runningConfig->guideStoryLogicId != 0);
}

/// The user's men can do everything, the others nothing.
void MatchPractice_Newbie::beginGuidedRun() {
    constexpr int steersForUser = 15;                  // a level of the computer
    if (!runningConfigEx->record.empty()) {
        loadSnapVideo(runningConfigEx->record);
        isReplay = replaySnapVideoEndTime > 0;         // else the computer shows it, and others do after him
    }
    for (auto [team, before, ability] : {std::tuple(TeamA.get(), &cached_teamA_controllerAIID, MatchCommonConfig::Singleton().property_param_O.floor()),
                                         std::tuple(TeamB.get(), &cached_teamB_controllerAIID, 1)}) {
        if (!*before) *before = team->info->controllerAIID;
        team->info->controllerAIID = steersForUser;
        for (Player* player : team->playerList) player->property->SetSameData(ability);
    }
}

void MatchPractice_Newbie::beginRealRun() {
    replaySnapVideoEndTime = 0;
    for (Player* player : playerList) player->property->manager_buffer.RemoveAllBuffer();
    if (cached_teamA_controllerAIID) TeamA->info->controllerAIID = *cached_teamA_controllerAIID;
    if (cached_teamB_controllerAIID) TeamB->info->controllerAIID = *cached_teamB_controllerAIID;
}

// ---- a set-up ----

void MatchPractice_Newbie::randStoryLogicConfig(bool forceRandom, bool isSuccess) {
    const int order = runningConfig->logicOrder;
    const bool changesAfterSuccess = order == 0 || order == 3;         // all others change after a failure
    if (needMatchGuide) {
        failedTypeList.clear();
        runningConfigEx = getStoryLogicConfigById(runningConfig->guideStoryLogicId);
    } else if (forceRandom || isSuccess == changesAfterSuccess) {
        const int id = chooseStoryLogic(forceRandom);
        XLogger::LogFormat("randStoryLogicConfig: {3} -> {0} {1} {2}", forceRandom, isSuccess, id, runningConfig->id);
        openTalkBefore(id);
        runningConfigEx = getStoryLogicConfigById(id);
        failedTypeList.clear();
        for (const std::string_view entry : splitAt(runningConfigEx->failedType, ';')) {
            std::vector<std::string_view> parts = splitAt(entry, ',');
            std::erase(parts, "");
            const auto number = [&](size_t part) { return wholeNumber<int>(parts[part]).value_or(0); };
            if (parts.size() == 3) failedTypeList.push_back({parts[0] == "1", number(1), number(2)});
        }
    }
    prepareStoryLogic();
}

int MatchPractice_Newbie::chooseStoryLogic(bool forceRandom) const {
    const IntList& ids = runningConfig->storyLogicIds;
    if (ids.empty()) return 0;
    if (runningConfig->logicOrder != 2 && runningConfig->logicOrder != 3)
        return ids.size() < 2 ? ids[0] : ids[size_t(XRandom::Range(0, int(ids.size())))];
    if (isJustEnter || forceRandom || !runningConfigEx) return ids[0];
    const auto present = std::ranges::find(ids, runningConfigEx->id);
    return present == ids.end() || present + 1 == ids.end() ? ids[0] : present[1];
}

/// Another set-up may begin with a talk.
void MatchPractice_Newbie::openTalkBefore(int storyLogicId) {
    const std::optional<StoryGuideConfigData> guide = room->guideOf(storyLogicId, true);
    if (!guide) return;
    const bool isNew = runningConfigEx && runningConfigEx->id != storyLogicId;
    if (isNew && !guide->opentalk.empty() && guide->info_ui == talkWindow) {
        curSubState = SubState::ShowUI;
        openPage({.answer = LessonPage::Answer::OpenTalkCallback, .window = guide->info_ui, .text = guide->opentalk});
    }
    passSoundId = guide->passSoundId;
}

void MatchPractice_Newbie::prepareStoryLogic() {
    charges->setEnergyId(runningConfigEx->energyId);
    setPauseLogics();
    setBall();                                         // walls look at it
    setStoryBarrierObstacleGroup();
}

void MatchPractice_Newbie::setStoryBarrierObstacleGroup() {
    storyBarrierObstacleGroup.clear();
    for (const std::string_view ids : splitAt(runningConfigEx->storyBarrierIds, ';')) {
        if (ids.empty()) continue;
        Group& group = storyBarrierObstacleGroup.emplace_back();
        for (const std::string_view part : splitAt(ids, ',')) {
            const std::optional<int> id = wholeNumber<int>(part);
            const StoryBarrierConfigItem* const row = id ? getStoryBarrierConfigById(*id) : nullptr;
            std::unique_ptr<ObstacleBase> obstacle = row ? ObstacleBase::create(*row) : nullptr;
            if (!obstacle) continue;
            obstacle->setPreObstacle(group.empty() ? nullptr : group.back().get());
            obstacle->build(*this);
            group.push_back(std::move(obstacle));
        }
    }
    onObstaclesChanged();
}

// ---- an attempt ----

void MatchPractice_Newbie::initConditions() {
    setTryNum(tryNum + 1);
    for (const Group& group : storyBarrierObstacleGroup) for (const auto& obstacle : group) obstacle->resetState();
    SetUpdateFlag(UpdateFlag::ManualOperate, true);
    const int buttons = runningConfigEx->control_mode;
    TeamA->pControllMode.setProperty(buttons == 0 ? ControllMode::Attack : ControllMode(buttons));

    dynamicArrow = {};
    condition = nullptr;
    needJudgeOffside = isInNet = false;
    Player* const first = getControlBallPlayer();
    if (first) {
        first->executionCom.inputGoalType = XGoalHeadTypeEnum::Top_FreeMoves;
        MatchTeam &own = *first->team, &others = *own.oppTeam;
        own.suitGetBallPlayer = own.betterSuitGetBallPlayer = first;
        own.isAttacking = true;
        own.SetDefaultKickPlayerPoint(FoulGoalType::penaltyKickLocationIndex, int(first->formationCurrent.formationPoint));
        kickCamp = own.camp;
        others.isAttacking = false;
        others.suitGetBallPlayer = others.betterSuitGetBallPlayer = others.GetControllPlayer();
    }
    const int conId = getComCondition();
    if (conId > 0) {
        condition = MatchNewbie::getConditionById(conId, first);
        needJudgeOffside = MatchNewbie::judgesOffside(conId);
        if (!condition) XLogger::LogErrorFormat("[ERROR] MatchNewbie.csv 中配置了不支持的 com_dition: {0}", conId);
    }
    godGetBall->disable = conId == 0;
}

int MatchPractice_Newbie::getComCondition() const {
    if (!runningConfig) return 0;
    return needMatchGuide ? runningConfig->guideComCondition : runningConfig->com_condition;
}
int MatchPractice_Newbie::getNeedCompleteNum() const {
    if (!runningConfig) return 0;
    return needMatchGuide ? runningConfig->guideNum : runningConfig->num;
}

void MatchPractice_Newbie::setNum(int count) {
    num = count;
    reportProgress();
}
void MatchPractice_Newbie::setTryNum(int count) {
    tryNum = count;
    reportProgress();
}
void MatchPractice_Newbie::reportProgress() const {
    const StoryGuideConfigData& guide = runningStoryGuideConfigData;
    lessonAudience->showProgress({.title = guide.name, .info = formatText(needMatchGuide ? guide.guideInfo : guide.info, num, getNeedCompleteNum()),
                            .tries = tryNum, .mostTries = runningConfig ? std::max(0, runningConfig->fail_num) : 0});
}

// ---- what others ask ----

bool MatchPractice_Newbie::needGetBall() const {
    return runningConfig && getComCondition() <= 3 && (curSubState == SubState::Reset || curSubState == SubState::Success);
}

bool MatchPractice_Newbie::amIChoosed4Newbie(const Player& player) const {
    if (!runningConfigEx) return false;
    const IntList& chosen = player.camp == TeamCamp::A ? runningConfigEx->a_playerIds : runningConfigEx->b_playerIds;
    return contains(chosen, int(player.formationOrigionRuning.formationPoint));
}

const ObstacleBase* MatchPractice_Newbie::getObstacleById(int id) const {
    for (const Group& group : storyBarrierObstacleGroup)
        for (const auto& obstacle : group) if (obstacle->config.id == id) return obstacle.get();
    return nullptr;
}
Player* MatchPractice_Newbie::findPlayer(int id) const {
    for (const auto* side : {&cachedTeamAPlayers, &cachedTeambPlayers})
        if (const auto found = std::ranges::find(*side, id, &Player::ID); found != side->end()) return *found;
    return nullptr;
}
bool MatchPractice_Newbie::hasPassedObstacle(int id) const {
    const ObstacleBase* const obstacle = getObstacleById(id);
    return obstacle && obstacle->con && obstacle->con->result == ConditionResult::Success;
}
std::optional<XVector2> MatchPractice_Newbie::getObstaclePositionById(int id) const {
    const ObstacleBase* const obstacle = getObstacleById(id);
    return obstacle ? std::optional(obstacle->place()) : std::nullopt;
}
std::optional<Quadrangle> MatchPractice_Newbie::getObstacleQuadrangleMinMaxPositionByAreaId(int areaId) const {
    for (const Group& group : storyBarrierObstacleGroup)
        for (const auto& obstacle : group)
            if (const auto area = obstacle->rect(); area && obstacle->config.id == areaId) return area;
    return {};
}

void everyTutorialPart(const MatchPractice_Newbie& match, const std::function<void(const Record&, const void*)>& visit) {
    const auto judge = [&](const MatchNewbie::ConditionBase* condition) { if (condition) visit(condition->memory(), condition); };
    visit(TutorialStepKept::fieldList(), static_cast<const TutorialStepKept*>(&match));
    visit(TutorialAttemptKept::fieldList(), static_cast<const TutorialAttemptKept*>(&match));
    judge(match.condition.get());
    for (const auto& group : match.storyBarrierObstacleGroup)
        for (const auto& obstacle : group) {
            visit(ObstacleBase::fieldList(), obstacle.get());
            judge(obstacle->con.get());
        }
}
