#include "platform/services/lumeno.h"

#include <algorithm>
#include <cstdlib>
#include <memory>

#include "config/settings/constants.h"
#include "config/settings/login.h"
#include "core/clock.h"
#include "core/log.h"
#include "engine/device.h"
#include "net/http/request.h"
#include "platform/profilers.h"
#include "platform/sdk.h"
#include "platform/services/metrix.h"
#include "resources/settings.h"
#include "serialization/json.h"

static struct {
    std::string url, userId, userName;
    int frames = 0, scene = 0, stage = 0;
    float seconds = 0;
    double lastUpload = 0;
    Json report = Json::object();
    std::vector<std::pair<std::string, std::string>> extra;
    std::shared_ptr<HttpRequest> upload;               // the answer does not matter
} now;

const Json& Lumeno::report() { return now.report; }

void Lumeno::setUrl(const std::string& url) {
    now.url = url;
    if (!url.empty()) XLogger::Log("[LUMENO] setUrl: " + url);
}

/// Not all players at once: the first report comes somewhere within the interval.
void Lumeno::setUserInfo(const std::string& id, const std::string& name) {
    now.userId = id;
    now.userName = name;
    now.frames = 0;
    now.seconds = 0;
    now.lastUpload = Clock::real() - std::rand() % std::max(ConstConfig::Singleton().lumenoUploadInterval, 1);
    XLogger::LogFormat("[LUMENO] setUserInfo: {0}", !id.empty());
}

void Lumeno::setSceneAndStageId(int scene, int stage) {
    now.scene = scene;
    now.stage = stage;
}

void Lumeno::Update() {
    if (now.userId.empty()) return;
    ++now.frames;
    now.seconds += frameClock.delta;
    if (where() == Place::login || Clock::real() - now.lastUpload < ConstConfig::Singleton().lumenoUploadInterval) return;
    Prepare();
    UploadInfo();
}

void Lumeno::Prepare() {
    if (now.userId.empty()) return;
    namespace device = engine::device;
    constexpr const char* places[] = {"unknown", "main", "battle", "unknown"};
    const device::Graphics& graphics = device::graphics();
    const LoginConfig& login = LoginConfig::Singleton();
    now.report = Json::object();
    now.report.set("scope", "release").set("host_id", Metrix::gid).set("host_name", login.serverListType)
        .set("user_id", now.userId).set("user_name", now.userName).set("platform", "android").set("map_id", places[int(where())])
        .set("device_model", device::model()).set("gpu_name", graphics.name).set("os_version", device::system())
        .set("app_ver", login.getVersion()).set("draw_call", 0)
        .set("fps", now.seconds > 0 ? int(float(now.frames) / now.seconds) : 0)
        .set("fpsSetting", std::to_string(GameSettingModule::Instance().fps())).set("vertex_count", 0)
        .set("mem_usage", memoryInUse()).set("mem_available", device::memory() >> 20 << 20)
        .set("supportedRenderTargetCount", graphics.targets).set("maxTextureSize", graphics.textureSize)
        .set("maxCubemapSize", graphics.cubeSize)
        .set("processorFrequency", device::frequency()).set("processorCount", device::cores())
        .set("graphicsDeviceType", "OpenGLES3").set("graphicsDeviceName", graphics.name).set("graphicsDeviceVendor", graphics.maker)
        .set("graphicsShaderLevel", graphics.shaderLevel).set("graphicsDeviceVersion", graphics.version).set("processorType", device::processor())
        .set("supportsShadows", "True").set("supportsImageEffects", "True").set("npotSupport", "Full");
    if (now.scene) now.report.set("scene_id", now.scene);
    if (now.stage) now.report.set("stage_id", now.stage);
    for (const auto& [key, value] : now.extra) now.report.set(key, value);
}

void Lumeno::UploadInfo() {
    if (now.userId.empty() || where() == Place::login) return;
    now.lastUpload = Clock::real();
    now.frames = 0;
    now.seconds = 0;
    if (!now.url.empty()) now.upload = HttpRequest::begin(now.url, {.connectSeconds = 30, .stalledSeconds = 30, .body = toJson(now.report)});
}

void Lumeno::AddInfo(const std::string& key, const std::string& value) {
    if (now.userId.empty() || key.empty() || value.empty()) return;
    const auto known = std::ranges::find(now.extra, key, &std::pair<std::string, std::string>::first);
    if (known == now.extra.end()) now.extra.emplace_back(key, value);
    else if (known->second != value) now.report.set(key, value);
}
