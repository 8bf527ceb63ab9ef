#include "modules/module.h"

#include <algorithm>
#include <array>

#include "core/clock.h"
#include "core/log.h"

namespace {

constexpr std::array<std::string_view, 72> startOrder{
    "QAVMotionModule", "AudioModule", "LocalizationDataModule", "ServiceManager", "GameSettingModule",
    "GroundDataModule", "PlayerDataModule", "GamePlayerModule", "TeamManageModule", "CollisionDataModule",
    "IKDataModule", "NoticeModule", "StealActionDataModule", "Area3DDataModule", "GestureDataModule",
    "DribbleAreaDataModule", "GkSaveAreaModule", "LocalSettingModule", "AgileTimeDataModule", "PassActionDataModule",
    "PassHeadActionDataModule", "StopBallActionDataModule", "PassHighActionDataModule", "PassHighHeadActionDataModule",
    "FixdTurnWhiteListModule", "ShootActionDataModule", "ShootHeadModule", "InterruptDataModule",
    "InterceptActionDataModule", "ClearanceActionDataModule", "ClearanceHeadActionDataModule", "FreeMoveTypeMoudle",
    "LinesmanMovesDataMoudle", "BodyCapsuleModule", "SlideTackleActionDataModule", "AvoidBallDataModule",
    "PreloadingModule", "ClothModule", "TeamEmblemModule", "CameraModule", "QualifyingModule", "BadWordsModule",
    "MatchDataModule", "FreeMovesStopDisMoudle", "StopBallProtectedActionDataModule", "StopBallSpeedDataModule",
    "RelaxActionModule", "AvoidDataModule", "RunToPointModule", "NarratorModule", "FreeMoveVagueTopGoalModule",
    "BattleCameraConfigModule", "GuidanceModule", "ReplayDataModule", "PlayerModelModule", "ShootSpeedModule",
    "CornerKickAttackPositionModule", "TransMoveActionData2Module", "BlockOutModule", "SupplyPointModule",
    "FormationModule", "GKSavePenaltyModule", "XGoalTypeEnumModule", "ShootingNoGoalModule", "Area2DDataModule",
    "StepBlockModule", "AutoDifficultyModule", "SpmoveModule", "BufferModule", "GKDataModule", "DefendModule",
    "CCDataModule"};

std::array<ModuleBase& (*)(), startOrder.size()> makers{};
std::vector<ModuleBase*> started;

constexpr float longestSlice = 0.1f;                   // seconds of starting before the next frame is drawn

int64_t waitKey(int waitId, int extraId) { return (int64_t{waitId} << 32) + extraId; }

}  // namespace

void ModuleBase::onGameStartCor() {
    if (state != State::waiting) [[likely]] return;
    state = State::starting;
    creationProfile.begin();
    state = runGuarded("start of " + std::string(name()), [this] { OnGameStart(); }) ? State::started : State::failed;
    creationProfile.end(name());
}

bool ModuleBase::NeedWaitForTime(int waitId, int extraId, float waitTime) {
    double& deadline = waitForTimeDict[waitKey(waitId, extraId)];
    const double now = Clock::real();
    if (deadline > 0 && deadline > now) return true;
    deadline = now + waitTime;
    return false;
}

void ModuleBase::CancelWaitForTime(int waitId, int extraId) {
    const auto found = waitForTimeDict.find(waitKey(waitId, extraId));
    if (found != waitForTimeDict.end()) found->second = -1;
}

void ModuleManager::join(std::string_view name, ModuleBase& (*make)()) {
    const auto place = std::ranges::find(startOrder, name);
    if (place == startOrder.end()) throw std::logic_error("this module has no place in the order: " + std::string(name));
    makers[static_cast<size_t>(place - startOrder.begin())] = make;
}

const std::vector<ModuleBase*>& ModuleManager::moduleList() { return started; }

void ModuleManager::OnGameStart() {
    needInited = false;                                // making them starts none
    started.clear();
    for (const auto make : makers)
        if (make) started.push_back(&make());
    needInited = true;
    progress = 0;
    start(onStartCor());
}

Routine ModuleManager::onStartCor() {
    if (progress == 1) co_return;
    double rested = Clock::real();
    for (size_t i = 0; i < started.size(); ++i) {
        started[i]->onGameStartCor();
        progress = std::max(progress, float(i) / float(started.size()));       // another routine may be further on
        if (Clock::real() - rested < longestSlice) continue;
        co_await nextFrame();
        rested = Clock::real();                        // however long a slow device has drawn
    }
    progress = 1;
}

void ModuleManager::OnGameLogin(const SimplePlayerData& loginData) {
    for (ModuleBase* module : started) runGuarded("login", [&] { module->OnLogin(loginData); });
}
void ModuleManager::OnGameLogout() {
    for (ModuleBase* module : started) runGuarded("logout", [&] { module->OnLogOut(); });
}
void ModuleManager::OnResRelease(int instanceId) {
    for (ModuleBase* module : started) runGuarded("release of a resource", [&] { module->OnResRelease(instanceId); });
}
void ModuleManager::OnGameQuit() {
    for (ModuleBase* module : started) runGuarded("quit", [&] { module->OnGameQuit(); });
}

void ModuleManager::reset() {
    started.clear();
    needInited = false;
    progress = 0;
}
