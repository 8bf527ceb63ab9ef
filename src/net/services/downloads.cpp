#include "net/services/downloads.h"

#include <filesystem>

#include "core/log.h"
#include "core/safe_join.h"
#include "core/tasks.h"
#include "net/services/voice_downloads.h"
#include "net/transport/digests.h"
#include "resources/manager.h"
#include "scripting/script_class.h"
#include "serialization/data_files.h"

using engine::Handle;

static std::span<const uint8_t> bytesOf(std::string_view text) { return {reinterpret_cast<const uint8_t*>(text.data()), text.size()}; }
static std::string lower(std::string text) {
    for (char& c : text) c = c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c;
    return text;
}

std::optional<std::string> downloadedFile(const std::string& folder, const std::string& name) {
    const std::string root = std::filesystem::path(ResPath::ResRoot01 + ResPath::http).lexically_normal().string();
    const std::optional<std::string> path = safeJoin(root, folder.empty() ? name : folder + "/" + name);
    if (!path) XLogger::LogErrorFormat("refused to save a download as {0}/{1}", folder, name);
    return path;
}

// ---- one file ----

void LuaDownloader::New(const std::string& address, int bytes, const std::string& digest, int retries) {
    url = address, size = bytes, md5 = digest, retryCount = retries;
}

void LuaDownloader::SetCallback(const ScriptFunction& ofProgress, const ScriptFunction& done) {
    if (!done) throw std::invalid_argument("a download needs a function for its end");
    callback_progress = ofProgress, onDownloaded = done;
    for (ScriptFunction* const function : {&callback_progress, &onDownloaded}) function->keep();
}

void LuaDownloader::Start(const ScriptFunction& self) {
    errMsg.clear(), text.clear(), downlodMd5.clear();
    downloaded = false;
    lastByteCount = 0, downloadCostTime = 0;
    if (!downloadCor) downloadCor = XCoroutineManager::Singleton().startCoroutine(download(*this, self));
}

void LuaDownloader::Release() {
    if (downloadCor) XCoroutineManager::Singleton().stopCoroutine(std::exchange(downloadCor, {}));
    dns = nullptr;
    onDownloaded = {};
}

Routine LuaDownloader::download(LuaDownloader& own, ScriptFunction self) {
    co_await nextFrame();
    if (!own.url.empty()) {
        const double start = Clock::real();
        own.lastTime = start;
        const auto request = std::make_shared<XHttpDns>(own.url, [&own](float share) {
            own.progress = share;
            own.callback_progress(share);
        });
        own.dns = request;
        while (request->step()) co_await nextFrame();
        if (own.dns != request) co_return;             // its own progress has made the script give up
        own.downloadCostTime = float(Clock::real() - start);
        own.errMsg = own.dns->errorMsg();
        own.text = own.dns->text();
    }
    own.downloadCor = {};
    own.downloaded = true;
    own.callBack(self);
}

/// Meanwhile the script may set another function and start again.
void LuaDownloader::callBack(const ScriptFunction& self) {
    const ScriptFunction function = onDownloaded;
    function(self, url);
    if (onDownloaded.held == function.held) onDownloaded = {};
}

bool LuaDownloader::ReTry() {
    if (retryCount < 1) return false;
    --retryCount;
    Release();
    return true;
}

bool LuaDownloader::checkDump() {
    constexpr double patience = 10;
    if (!dns || dns->isDone()) return false;
    if (GetBytesDownloaded() != lastByteCount) {
        lastByteCount = GetBytesDownloaded();
        lastTime = Clock::real();
        return false;
    }
    if (Clock::real() - lastTime <= patience) return false;
    lastByteCount = 0;
    lastTime = Clock::real();
    Release();
    return true;
}

std::optional<std::string> LuaDownloader::body() const { return IsDone() && dns->error().empty() ? std::optional(dns->text()) : std::nullopt; }

int LuaDownloader::GetSize() const {
    if (size == 0) return int(body().value_or("").size());
    return downloaded && errMsg.empty() ? size : 0;
}

int LuaDownloader::SaveToFile(const std::string& folder, const std::string& fileName, bool replaceExist) {
    const std::optional<std::string> content = body();
    if (!content) return -1;
    if (size >= 1 && size_t(size) != content->size()) return -2;
    if (!md5.empty()) {
        if (downlodMd5.empty()) downlodMd5 = lower(getMd5(bytesOf(*content)));
        if (downlodMd5 != lower(md5)) return -3;
    }
    if (folder.empty()) return 1;
    if (fileName.empty()) return 2;
    const std::optional<std::string> path = downloadedFile(folder, fileName);
    if (!path) return 2;
    if (!replaceExist && XFile::Exists(*path)) return 3;
    return XFile::WriteAllBytes(*path, bytesOf(*content)) ? 0 : 4;
}

int LuaDownloader::SaveToRecordFile(const std::string& fileName) {
    const std::optional<std::string> content = body();
    if (!content) return -1;
    if (content->empty()) return -2;
    const std::optional<std::string> path = fileName.empty() ? std::nullopt : safeJoin(ResPath::Records, fileName + ".rep");
    if (!path) return 2;
    return XFile::WriteAllBytes(*path, bytesOf(*content)) ? 0 : 4;
}

// ---- texts and pictures ----

Handle<LuaXHttpDnsHelper> LuaXHttpDnsHelper::Attach(Handle<engine::Node> object) {
    return object ? object->add<LuaXHttpDnsHelper>() : Handle<LuaXHttpDnsHelper>();
}

void LuaXHttpDnsHelper::getHttpContent(const std::string& url, const ScriptFunction& callback) {
    ScriptFunction kept = callback;
    kept.keep();
    running.push_back(XCoroutineManager::Singleton().startCoroutine(text(url, kept)));
}

Routine LuaXHttpDnsHelper::text(std::string url, ScriptFunction callback) {
    co_await nextFrame();
    if (url.empty()) {
        callback("", "invalid url");
        co_return;
    }
    XHttpDns request(url);
    while (request.step()) co_await nextFrame();
    callback(request.text(), request.errorMsg());
}

void LuaXHttpDnsHelper::getHttpTextureFromCacheOrDownload(const std::string& url, const std::string& url2, const std::string& saveFolderName,
                                                          const ScriptFunction& callback) {
    ScriptFunction kept = callback;
    kept.keep();
    running.push_back(XCoroutineManager::Singleton().startCoroutine(picture(this, {url, url2, saveFolderName, kept})));
}

static const engine::Asset<engine::Texture> noPicture;
static std::string fileOf(const std::string& url) { return getMd5(bytesOf(url)); }
static std::optional<std::string> cacheFile(const std::string& folder, const std::string& url) {
    return downloadedFile(folder.empty() ? "common" : lower(folder), fileOf(url));
}

/// From memory, or from the files of earlier days.
bool LuaXHttpDnsHelper::fromCache(const std::string& url, const Wish& wish) {
    const std::string name = fileOf(url);
    const std::optional<std::string> path = loadedTextureDict.contains(name) ? std::nullopt : cacheFile(wish.folder, url);
    const std::optional<Bytes> bytes = path && XFile::Exists(*path) ? XFile::ReadAllBytes(*path) : std::nullopt;
    if (!bytes && !loadedTextureDict.contains(name)) return false;
    show(bytes ? std::string(bytes->begin(), bytes->end()) : "", name, wish);
    return true;
}

void LuaXHttpDnsHelper::show(const std::string& bytes, const std::string& name, const Wish& wish) {
    if (!wish.callback) return;
    engine::Asset<engine::Texture>& held = loadedTextureDict[name];
    if (!held) {
        try {
            held = engine::makeAsset<engine::Texture>(engine::decodePicture(bytes), false);
        } catch (const engine::BadPicture&) {
            loadedTextureDict.erase(name);
            wish.callback(noPicture, "tex bytes load fail");
            return;
        }
        held->name = "LuaXHttpDnsHelper 181";
        held->apply(true);
        ResManger::refTexture(held);
        count = int(loadedTextureDict.size());
    }
    wish.callback(held, std::optional<std::string>());
}

Routine LuaXHttpDnsHelper::picture(Handle<LuaXHttpDnsHelper> own, Wish wish) {
    std::string problem = "invalid urls";
    for (const std::string& url : {wish.url, wish.url2}) {
        if (url.empty()) continue;
        if (own->fromCache(url, wish)) co_return;
        if (std::ranges::count(own->errorUrlList, url)) {
            problem = "urls download failed";
            continue;
        }
        XHttpDns request(url);
        while (request.step()) co_await nextFrame();
        if (request.errorMsg().empty()) {
            if (const auto path = cacheFile(wish.folder, url)) XFile::WriteAllBytes(*path, bytesOf(request.text()));
            own->show(request.text(), fileOf(url), wish);
            co_return;
        }
        own->errorUrlList.push_back(url);
        problem = request.errorMsg();
    }
    if (wish.url2.empty()) problem = "invalid urls";
    wish.callback(noPicture, problem);
}

void LuaXHttpDnsHelper::ending() {
    for (const RoutineId routine : std::exchange(running, {})) XCoroutineManager::Singleton().stopCoroutine(routine);
    for (const auto& [name, texture] : std::exchange(loadedTextureDict, {})) ResManger::unloadTexture(texture);
}

// ---- for scripts ----

void offerDownloadsToScripts() {
    const ScriptMethod start{"Start", [](ScriptCall& call) { call.self<LuaDownloader>().Start(call.keepSelf()); }};
    offerRecord<LuaDownloader>({
        method<&LuaDownloader::New>("New"), start,
#define OFFER(_, name) method<&LuaDownloader::name>(#name),
        EACH(OFFER, , SetCallback, Release, ReTry, IsDone, GetProgress, GetBytesDownloaded, checkDump, GetText, GetErrMsg, GetBytes,
             GetSize, GetCostTime, SaveToFile, SaveToRecordFile)});
#undef OFFER
    offerFunctions("LuaXHttpDnsHelper", {method<&LuaXHttpDnsHelper::Attach>("Attach")});
    engine::registerType<LuaXHttpDnsHelper>("LuaXHttpDnsHelper");
    offerComponent<LuaXHttpDnsHelper>({
        method<&LuaXHttpDnsHelper::getHttpContent>("getHttpContent"),
        method<&LuaXHttpDnsHelper::getHttpTextureFromCacheOrDownload>("getHttpTextureFromCacheOrDownload")});
    offerVoiceDownloadsToScripts();
}
