#include "presentation/advertising.h"

#include "config/config_reader.h"
#include "config/settings/match.h"
#include "core/clock.h"
#include "engine/engine.h"
#include "platform/sdk.h"
#include "resources/pictures.h"
#include "resources/settings.h"

using namespace engine;

static std::vector<advertising_boardConfigItem> readBoards() {
    return ConfigReader::ReadCSV<advertising_boardConfigItem>("match/advertising_board");
}

// ---- a picture ----

void PictureAdvertisement::Init(Handle<Node> target) {
    configs = readBoards();
    if (!configs.empty()) render = target->get<Shown>();
}

void PictureAdvertisement::Play() {
    if (!render || usedAdTex) return;
    for (const advertising_boardConfigItem& row : configs) {
        if (row.type != 0) continue;
        usedAdTex = GetTexture2D(row.getName(SdkManager::edition()));
        if (!usedAdTex) continue;
        ResManger::refTexture(usedAdTex);
        render->overrides.set("_MainTex", usedAdTex);
        return;
    }
}

PictureAdvertisement::~PictureAdvertisement() {
    if (!usedAdTex) return;
    ResManger::unloadTexture(usedAdTex);
    if (render) render->overrides.clear();
}

// ---- films ----

VideoAdvertisement::unit::unit(const advertising_boardConfigItem& row)
    : videoName(row.getName(SdkManager::edition())), url(ResManger::videoName2Url(videoName)), numPerCycle(row.numPerCycle), limitNum(row.limitNum) {}

void VideoAdvertisement::Init(Handle<Node> target) {
    const std::vector<advertising_boardConfigItem> rows = readBoards();
    if (!target || rows.empty()) return;
    for (const advertising_boardConfigItem& row : rows)
        if (row.type == 1) units.emplace_back(row);
    runningPlayer = target->get<VideoPlayer>();
    if (!runningPlayer) runningPlayer = target->add<VideoPlayer>();
    runningPlayer->place = VideoPlace::material;
    runningPlayer->fit = VideoFit::fitWidth;
    runningPlayer->silent = runningPlayer->loop = true;
    runningPlayer->startsAtOnce = false;
    loopEnds = runningPlayer->ended.add([this] { needSwith = !units.empty(); });
    board = target->get<Shown>();
    if (board) board->overrides.set("_MainTex", Texture::black());
}

void VideoAdvertisement::Update(float deltaTime) {
    if (!runningPlayer) return;
    const bool wasPlaying = runningPlayer->playing();
    if (wasPlaying) runningPlayer->speed = float(frameClock.scale);
    if (disable) return;
    if ((needSwith && !SwitchVideo(deltaTime)) || wasPlaying) return;
    if (!XFile::Exists(runningPlayer->address)) return void(needSwith = units.size() >= 2);
    runningPlayer->play();
    disable = units.size() < 2;
}

bool VideoAdvertisement::SwitchVideo(float deltaTime) {
    unit& current = units[curUnitIndex];
    if (current.CanContinue()) {
        current.AddPlayNum();
        if (runningPlayer->address.empty()) runningPlayer->address = current.url;
        needSwith = false;
        return true;
    }
    if (runningPlayer->playing()) runningPlayer->stop();
    if (switchDelay > 0) {
        switchDelay -= deltaTime;
        return false;
    }
    switchDelay = float(MatchCommonConfig::Singleton().matchAdSwitchInterval);
    needSwith = false;
    curUnitIndex = GetNextUnitIndex();
    unit& next = units[curUnitIndex];
    next.Reset();
    next.AddPlayNum();
    runningPlayer->address = next.url;
    return true;
}

/// The next one that may still play; the first one when none may.
size_t VideoAdvertisement::GetNextUnitIndex() const {
    for (size_t step = 1; step <= units.size(); ++step) {
        const size_t next = (curUnitIndex + step) % units.size();
        if (units[next].CanPlay()) return next;
    }
    return 0;
}

VideoAdvertisement::~VideoAdvertisement() {
    if (runningPlayer) runningPlayer->stop();
    if (board) board->overrides.clear();
}

// ---- the board ----

template <class Advertisement> void AdvertisingBoardController::show() {
    active = nullptr;                                  // it takes its picture off the board first
    active = std::make_unique<Advertisement>();
    active->Init(node);
    active->Play();
}

void AdvertisingBoardController::started() {
    advertisingSetting = GameSettingModule::Instance().advertising();
    show<PictureAdvertisement>();
}

void AdvertisingBoardController::everyFrame() {
    if (!active) return;
    if (advertisingSetting == 1 && active->adType() != IAdvertisement::Type::video && videoIsSupported()) show<VideoAdvertisement>();
    active->Update(frameClock.delta);
}

bool AdvertisingBoardController::videoIsSupported() {
    return Advertising::mayShowVideo && Engine::current() && Engine::current()->films();
}
