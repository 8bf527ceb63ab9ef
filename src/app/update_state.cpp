#include "app/update_state.h"

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "app/game_manager.h"
#include "config/config_reader.h"
#include "config/preferences.h"
#include "config/settings/all.h"
#include "config/tables/files.h"
#include "config/tables/lobby.h"
#include "core/date_text.h"
#include "core/languages.h"
#include "core/tasks.h"
#include "core/utf8.h"
#include "engine/device.h"
#include "net/http/http_dns.h"
#include "platform/sdk.h"
#include "platform/services/client_logger.h"
#include "platform/services/metrix.h"
#include "platform/services/sdk_player.h"
#include "resources/update/downloader.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/guidance.h"
#include "ui/windows/notices.h"
#include "ui/windows/waiting.h"

static constexpr const char* loginFile = "LocalSettings/LoginConfig.json";
static constexpr const char* missingFile = "downloadlist.json";
static constexpr const char* diffFile = "diff.json";
static constexpr const char* notice = Notice::one;

// ---- texts and notices ----

std::string GameUpdateState::parseLanguage(const std::string& value, const std::string& key) {
    std::string english, near;                         // who reads one way of writing Chinese can read the other
    for (size_t start = 0, end; start < value.size(); start = end + 1) {
        end = std::min(value.find('|', start), value.size());
        const std::string entry = value.substr(start, end - start);
        const size_t mark = std::min(entry.find('^'), entry.size());
        const std::string language = entry.substr(0, mark), text = mark < entry.size() ? entry.substr(mark + 1) : "";
        if (language == key) return text;
        if (language == "English") english = text;
        if (!language.empty() && key.starts_with(language)) near = text;
    }
    return near.empty() ? english : near;
}

/// As the table names languages.
static std::string ownLanguage() {
    return SdkManager::AppIsInland() ? "Chinese" : std::string(SystemLanguage::of(engine::device::language()).name);
}

const std::string& GameUpdateState::word(const std::string& key) const {
    const auto found = localizationMap.find(key);
    return found == localizationMap.end() ? key : found->second;
}

void GameUpdateState::openTip(const std::string& key, std::function<void()> confirm) {
    UIManager::Singleton().open(notice, NoticeParam{.content = word(key), .confirmText = word("UPDATE_BUTTON_CONFIRM"), .confirm = std::move(confirm)});
}

void GameUpdateState::fail(const std::string& text, const std::string& tip) {
    if (needForceUpdate == Newer::looking) throw std::runtime_error(text);         // in the background: the player need not know
    content.setProperty(text);
    XLogger::LogError(text);
    openTip(tip, [this] { startFlow(); });
    throw Failed();
}

std::string GameUpdateState::size2string(int64_t size) {
    if (size < 1 << 10) return std::to_string(size) + "B";
    if (size < 1 << 20) return std::to_string(size >> 10) + "KB";
    const int64_t tenths = (size * 10 + (1 << 19)) >> 20;
    return formatText("{0}.{1}MB", tenths / 10, tenths % 10);
}

// ---- files ----

std::string GameUpdateState::loadText(const std::string& path, bool forceInPack) {
    const std::string file = forceInPack ? ResPath::ResRoot02 + path : DataFiles::resolve(path);
    const auto text = XFile::Exists(file) ? XRawFile::loadString(file) : std::nullopt;
    if (!text) XLogger::LogWarning("读取本地文本出错 " + file);
    return text.value_or("");
}

void GameUpdateState::readWhole(const std::string& path, bool forceInPack, const std::function<void(const std::string&)>& read) {
    const std::string text = loadText(path, forceInPack);
    try {
        if (!text.empty()) return read(text);
        if (forceInPack || !SettingFiles::setAside(path, path + " is empty")) return;
    } catch (const std::exception& damage) {
        if (forceInPack || !SettingFiles::setAside(path, damage.what())) throw;
    }
    readWhole(path, forceInPack, read);
}

/// Half of an update must not pass for the whole: its notes come first, and without room for them it ends.
void GameUpdateState::insistOnRoom(bool isWritten) {
    constexpr const char* noRoom = "UPDATE_LOW_DISK_STORAGE";
    if (!isWritten) fail(word(noRoom), noRoom);
}

void GameUpdateState::deleteLocalRes() {
    XDirectory::Clear(ResPath::ResRoot01, "Config");
    missing = {};
}

void GameUpdateState::rewriteServerInfo(const ServerList::ServerInfo& info) {
    if (local.noticeUpdateUrl == info.noticeUpdateUrl) return;
    local.noticeUpdateUrl = info.noticeUpdateUrl;
    writeLocal(loginFile, local);
}

// ---- the flow ----

static std::string timeText() { return dateText("yyyy-MM-dd HH:mm:ss"); }

void GameUpdateState::onEnter(const std::any&) {
    XLogger::Log("enter GameUpdateState");
    localizationMap.clear();
    for (const auto& row : parseTable<localizationConfigItem>(loadText("config/update.csv"), "update"))
        localizationMap[row.key] = parseLanguage(row.value, ownLanguage());
    needInitLogin = hadUpdated = false;
    UIManager& windows = UIManager::Singleton();
    SplashWindow::show([this] {
        if (hadUpdated) return GameManager::Singleton().init(GameStateEnum::Login);
        needInitLogin = true;
        visible.setProperty(true);
    });
    windows.open(UpdateWindow::path, UpdateWindow::Param{&content, &txtProgress, &progress, word("UPDATE_ZOZIZO"), &visible});
    XPlayerPrefs& preferences = XPlayerPrefs::Singleton();
    if (!preferences.showPermissionAsk || SdkManager::AppIsInland()) return startFlow();
    preferences.showPermissionAsk = false;
    preferences.save();
    const NoticeParam question{.content = word("UPDATE_ASKFOR_ALL_PERMISSION"), .confirmText = word("UPDATE_BUTTON_CONFIRM"),
                               .confirm = [this] { startFlow(); }};
    if (windows.open(notice, question) == UIManager::Opened::no) startFlow();
}

void GameUpdateState::startFlow() { XCoroutineManager::Singleton().startCoroutine(update_flow()); }

Routine GameUpdateState::update_flow() {
    co_await nextFrame();                              // the notice that began it anew has closed by then
    XLogger::Log("enter update_flow");
    std::string trouble;
    try {
        co_await steps();
        handOver();
    } catch (const Failed&) {                          // the player has been told, and may try again
    } catch (const std::exception& failure) {          // a document that is none
        trouble = failure.what();
    }
    if (trouble.empty()) co_return;
    try {
        fail(trouble);
    } catch (const Failed&) {}
}

Routine GameUpdateState::steps() {
    flowBegan = timeText();
    updateBegan = Clock::real();
    readInstalled();
    while (reachability() == Reachability::none && !local.serverListAddress.empty()) {
        setContent("UPDATE_BAD_NETWORK");
        co_await nextFrame();
    }
    co_await askForStorage();
    dropStaleFiles();
    if (local.serverListAddress.empty()) co_return;    // this edition has no servers, and so no patches
    co_await takeServers();
    co_await findPack();
    setContent("UPDATE_COMPARE_APP_VERSION");
    co_await nextFrame();
    if (pack && version.isOlderThan(pack->getVersion())) co_await insistOnNewProgram();
    watch("packlist_up");
    co_await takePatchList();
    watch("patchlist_check_start");
    // Without its host, a patch that was broken off can't be finished: half of it must not pass for the whole.
    const bool isStranded = !patch && std::ranges::any_of(missing.files, [](const auto& file) { return file.url.find(';') == file.url.npos; });
    if (isStranded || (patch && patch->resVer < version.resVer)) co_await goBack();
    if (patch && version.resVer < patch->resVer) co_await takeDownloadList();
    watch("patchlist_check");
    if (missing.files.empty()) {
        watch("patch_dl_start"), watch("patch_dl");
        co_return;
    }
    co_await askAboutSpaceAndCost();
    co_await download();
    applyDiff();
    XFile::Delete(ResPath::ResRoot01 + missingFile);   // last: whatever breaks off before is done again
    local = loadLocal<LoginConfig>(loginFile).value_or(local);
    rewriteServerInfo(server);
}

/// What earlier updates have left. A folder that has lost its version, or a part, is emptied.
void GameUpdateState::readInstalled() {
    const auto isThere = [](const std::string& path) { return XFile::Exists(ResPath::ResRoot01 + path); };
    for (const std::string& file : XDirectory::GetFiles(ResPath::ResRoot01 + "LocalSettings", "*.json", SearchOption::TopDirectoryOnly)) {
        const std::string name = std::filesystem::path(file).stem().string(), path = SettingFiles::path(name);
        const auto& known = AllSettings::list();
        const auto setting = std::ranges::find(known, name, &SettingClass::name);
        readWhole(path, false, [&](const std::string& text) {
            if (setting == known.end()) parseJson(text, path);
            else setting->check(text, path);
        });
    }
    for (const TableFile& table : tableFiles())        // to read them is enough: a damaged one makes way
        if (isThere(lowerCase(std::string(ResPath::DIR_CONFIG) + table.name)))
            ConfigReader::readRows(table.name, *table.rows, table.make().get(), table.array);
    if (isThere(loginFile)) readWhole(loginFile, false, [](const std::string& text) {
        const std::string version = XJsonUtility::FromJson<LoginConfig>(text, loginFile).version;
        if (!version.empty()) XVersion{version};
    });
    missing = isThere(missingFile) ? loadLocal<DownloadList>(missingFile).value_or(DownloadList()) : DownloadList();
    if (missing.files.empty()) applyDiff();            // the last start ended before it could
    local = loadLocal<LoginConfig>(loginFile).value_or(LoginConfig());
    // Without servers, whatever lies there was put there by hand.
    if (!isThere(loginFile) && !local.serverListAddress.empty()) deleteLocalRes();
}

/// Phones let nobody write without their user's consent. He is asked until he gives it.
Routine GameUpdateState::askForStorage() {
    constexpr const char* right = "android.permission.WRITE_EXTERNAL_STORAGE";
    constexpr double look = 0.2, askAgain = 2;
    SdkManager::OnRequestPermissionCallback = [this](const std::string& refused, int) {
        if (!refused.ends_with("_EXTERNAL_STORAGE") || std::exchange(isExplainingStorage, true)) return;
        openTip("UPDATE_ASKFOR_STORAGE_PERMISSION", [this] { openPermissionManager(), isExplainingStorage = false; });
    };
    for (double wait = 0; checkPermission(right) != 0; co_await seconds(look)) {
        if (isExplainingStorage || (wait -= look) > 0) continue;
        checkAndRequestPermission(right);
        wait = askAgain;
    }
    SdkManager::OnRequestPermissionCallback = {};
}

void GameUpdateState::logBeginning() {
    updateBegan = Clock::real();
    ClientLogger::Singleton().sendUpdateLog(version.toString_noSvnVer(), flowBegan, 0, timeText(), 0);
}

Routine GameUpdateState::fetch(std::string url, Found& into, bool showProgress) {
    const double begun = Clock::real();
    XHttpDns request(url, [this, showProgress](float value) { if (showProgress) progress.setProperty(value); });
    while (request.step()) co_await nextFrame();
    into = {request.text(), request.errorMsg(), Clock::real() - begun};
}

/// Tells those who watch over the start how a step went. Nobody starts while the game runs.
void GameUpdateState::watch(const char* phase, int code, const std::string& message) {
    if (needForceUpdate != Newer::looking)
        ClientLogger::Singleton().send2DiagnosticCenter("login", phase, code, message);
}

struct GameUpdateState::Document {
    const char *status, *error;                        // for the player
    const char *phase, *trouble;                       // for the makers
    const std::string* told = nullptr;                 // what they hear in place of its address
    decltype(&Metrix::vlGameDownPatchList) report = Metrix::vlGameDownPatchList;
    const char* startType = Metrix::StartType_DownloadPatchList;
};

/// One of the documents that say what to do. There is no way on without it.
Routine GameUpdateState::fetchOrFail(std::string address, Document document, Found& into) {
    setContent(document.status);
    co_await nextFrame();
    co_await fetch(address, into);
    if (into.error.empty()) co_return;
    watch(document.phase, -1, document.told ? *document.told : address);
    const Metrix::Facts facts{
        .http_code = "-1", .error_log = document.trouble + into.error, .dl_speed = "0", .time_cost = "0"};
    if (needForceUpdate != Newer::looking) document.report(document.startType, false, address, facts);
    fail(formatText(word(document.error), into.error, address));
}

/// How long so many bytes took, for the tool that looks for troubles of the network.
static Metrix::Facts measured(int64_t bytes, double time) {
    const int64_t size = bytes >> 10;
    return {.http_code = "200", .dl_speed = std::to_string(size / std::max<int64_t>(1, int64_t(time))),
            .time_cost = std::to_string(int64_t(time * 1000)), .file_size = std::to_string(size)};
}

/// The player has installed a newer program: what patches brought to the old one is in its way.
void GameUpdateState::dropStaleFiles() {
    version = XVersion(local.version);
    const auto packaged = loadLocal<LoginConfig>(loginFile, true);
    if (!packaged) return;
    const XVersion other(packaged->version);
    const bool isOtherBuild = version.appVer == other.appVer && version.resVer == other.resVer && version.svnVer != other.svnVer;
    if (!version.isOlderThan(other) && !isOtherBuild) return;
    setContent("UPDATE_DELETE_LOCALCACHERES");
    deleteLocalRes();
    local = *packaged;
    version = other;
    writeLocal(loginFile, local);
}

Routine GameUpdateState::takeServers() {
    Found found;
    const std::string address = parseAddress(local, local.serverListAddress);
    watch("serverlist_dl_start");
    co_await fetchOrFail(address,
                         {"UPDATE_DOWNLOAD_SERVERLIST", "UPDATE_ERROR_DOWNLOAD_SERVERLIST", "serverlist_dl",
                          "serverListError:", nullptr, Metrix::vlGameDownServerList, Metrix::StartType_DownloadServerList},
                         found);
    const auto list = XJsonUtility::FromJson<ServerList>(found.text, "the list of servers");
    const ServerList::ServerInfo* const own = list.getServerInfo(local.serverListType);
    if (!own) {
        watch("serverlist_dl", -2, local.serverListType);
        fail(formatText(word("UPDATE_ERROR_SERVER_NOT_FIND"), local.serverListType));
    }
    watch("serverlist_dl");
    Metrix::vlGameDownServerList(Metrix::StartType_DownloadServerList, true, "",
                                 measured(int64_t(found.text.size()), found.time));
    server = *own;
    rewriteServerInfo(server);
    local.loginAddress.clear();
    LoginConfig::set(local);
    std::vector<LoginServers::Server>& servers = LoginServers::Singleton().serverList;
    servers.clear();
    for (const ServerList::CommonInfo& info : list.getServerAddresses(local.serverListType)) {
        servers.push_back(std::make_shared<LoginServers::ServerInfo>());
        servers.back()->LoadFrom(info);
        LoginServers::tryGetDelay(servers.back());
    }
    setContent("UPDATE_LOAD_LOCALLIST");
    co_await nextFrame();
}

/// What the shop that this program came from has now; partners have a list of their own.
Routine GameUpdateState::findPack() {
    Found found;
    watch("packlist_dl_start");
    co_await fetchOrFail(
        parseAddress(local, local.packListAddress),
        {"UPDATE_DOWNLOAD_PACKLIST", "UPDATE_ERROR_DOWNLOAD_PACKLIST", "packlist_dl", "packlistError:"}, found);
    watch("packlist_dl");
    const std::string channel = SdkManager::getAppChannel();
    XLogger::Log("当前渠道:" + channel);
    const auto keep = [&](const Pack* one) { pack = one ? std::optional(*one) : std::nullopt; };
    keep(XJsonUtility::FromJson<PackList>(found.text, "the list of packages").getPack(channel));
    if (pack || local.cpsPackListAddress.empty()) co_return;
    co_await fetch(parseAddress(local, local.cpsPackListAddress), found);
    if (found.error.empty()) keep(XJsonUtility::FromJson<CpsPackList>(found.text, "the partners' list").getPack(channel));
}

/// There is no way past this but a new program.
Routine GameUpdateState::insistOnNewProgram() {
    setContent("UPDATE_DELETE_LOCALCACHERES");
    deleteLocalRes();
    watch("packlist_up", 1);
    co_await nextFrame();
    while (true) {
        bool isConfirmed = false;
        openTip("UPDATE_MUST_UPDATE_APP", [&] { isConfirmed = true; });
        co_await until([&] { return isConfirmed; });
        setContent("UPDATE_JUMP_TO_APPSTORE");
        engine::app().openUrl(pack->url);
    }
}

Routine GameUpdateState::takePatchList() {
    patch = {};
    if (server.nopatch) co_return;
    Found found;
    watch("patchlist_dl_start");
    co_await fetchOrFail(
        parseAddress(local, local.patchListAddress),
        {"UPDATE_DOWNLOAD_PATCHLIST", "UPDATE_ERROR_DOWNLOAD_PATCHLIST", "patchlist_dl", "patchlistError:"}, found);
    watch("patchlist_dl");
    patches = XJsonUtility::FromJson<PatchList>(found.text, "the list of patches");
    patch = patches.getVersion(version);
}

/// A patch was withdrawn: from the package's files on again.
Routine GameUpdateState::goBack() {
    logBeginning();
    setContent("UPDATE_BACK_RES");
    co_await nextFrame();
    deleteLocalRes();
    local = loadLocal<LoginConfig>(loginFile).value_or(local);
    version = XVersion(local.version);
    rewriteServerInfo(server);
}

Routine GameUpdateState::takeDownloadList() {
    logBeginning();
    const std::string name = formatText("downloadlist_{0}to{1}.json", version.resVer, patch->resVer),
                      address = formatText("{0}/{1}_{2}/{3}", patches.url, ResPath::Platform, patch->toString(), name),
                      failure = name + "下载失败";
    Found found;
    co_await fetchOrFail(
        address,
        {"UPDATE_DOWNLOAD_DOWNLOADLIST", "UPDATE_ERROR_DOWNLOAD_DOWNLOADLIST", "patchlist_check", "downloadlistError:",
         &failure},
        found);
    Metrix::vlGameDownPatchList(Metrix::StartType_DownloadPatchList, true, address,
                                measured(int64_t(found.text.size()), found.time));
    for (DownloadList::DownloadInfo& file : XJsonUtility::FromJson<DownloadList>(found.text, "the files of the patch").files)
        missing.add(std::move(file));
    // The list first: a start that is broken off in between must not believe that it has the files.
    insistOnRoom(writeLocal(missingFile, missing));
    local.version = patch->toString();
    insistOnRoom(writeLocal(loginFile, local));
}

Routine GameUpdateState::askAboutSpaceAndCost() {
    constexpr int64_t littleSpace = 500 << 20, cheap = 512000;
    setContent("UPDATE_DOWNLOAD_PATCH");
    co_await nextFrame();
    if (const int64_t space = engine::device::freeDisk(ResPath::ResRoot01); space >= 0 && space <= littleSpace) {
        bool isConfirmed = false;
        openTip("UPDATE_LOW_DISK_STORAGE", [&] { isConfirmed = true; });
        co_await until([&] { return isConfirmed; });
    }
    const auto costs = [] { return reachability() == Reachability::carrier; };
    if (!costs() || missing.getTotalSize() <= cheap) co_return;
    const auto isConfirmed = std::make_shared<bool>(false);        // the notice may outlive this question by a moment
    const auto opened = UIManager::Singleton().open(Notice::two,
        NoticeParam{formatText(word("UPDATE_WIFI"), size2string(missing.getTotalSize())), word("UPDATE_BUTTON_CONFIRM"), word("UPDATE_BUTTON_CANCEL"),
                    [isConfirmed] { *isConfirmed = true; }, [] { watch("patch_dl_start", -1), engine::app().quit(); }});
    if (opened != UIManager::Opened::no) co_await until([&] { return *isConfirmed || !costs(); });
    if (!*isConfirmed) UIManager::Singleton().close(Notice::two);  // Wi-Fi has answered it
}

/// The moment, in the 100 ns steps since 1601 that the makers' tools count.
static std::string downloadId() {
    using Steps = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
    constexpr int64_t from1601To1970 = 116444736000000000;
    return std::to_string(
        std::chrono::duration_cast<Steps>(std::chrono::system_clock::now().time_since_epoch()).count() +
        from1601To1970);
}

/// Files of a patch come from its host. Those that testers have ordered name theirs: "https://host/folder/;file".
Routine GameUpdateState::download() {
    setContent("UPDATE_PATCH_DOWNLOADING");
    progress.setProperty(0);
    co_await nextFrame();
    const std::string folder = patch ? formatText("{0}/{1}_{2}/", patches.url, ResPath::Platform, patch->toString()) : "";
    std::map<std::string, DownloadList> byFolder;
    for (const DownloadList::DownloadInfo& file : missing.files) {
        const size_t mark = file.url.find(';');
        DownloadList::DownloadInfo plain = file;
        if (mark != file.url.npos) plain.url = file.url.substr(mark + 1);
        byFolder[mark == file.url.npos ? folder : file.url.substr(0, mark)].add(std::move(plain));
    }
    // All that is still to come, from whatever host: nobody orders the testers' files twice. The others must be on the disk
    // by then: after a power loss nobody would fetch them again.
    const auto keepRest = [&] {
        DownloadList rest;
        for (const auto& [from, files] : byFolder)
            for (DownloadList::DownloadInfo file : files.files) {
                if (from != folder) file.url = from + ";" + file.url;
                rest.files.push_back(std::move(file));
            }
        makeLasting(ResPath::ResRoot01);
        writeLocal(missingFile, rest);
    };
    watch("patch_dl_start");
    for (auto& [from, files] : byFolder) {
        constexpr std::string_view secure = "https://";
        if (!from.starts_with(secure)) fail(formatText(word("UPDATE_ERROR_DOWNLOAD_DOWNLOADLIST"), "no https", from));
        const size_t path = std::min(from.find('/', secure.size()), from.size());
        BatchDownloader downloader(from.substr(secure.size(), path - secure.size()), ResPath::ResRoot01, from.substr(path), files);
        downloader.ProgressHook = [&](int64_t received, int64_t total, int64_t speed) {
            progress.setProperty(static_cast<float>(received) / static_cast<float>(std::max<int64_t>(total, 1)));
            txtProgress.setProperty(formatText(word("UPDATE_DOWNLOAD_PATCH_SPEED"), size2string(received), size2string(total), size2string(speed)));
        };
        downloader.WriteFileHook = keepRest;
        const double fromStart = Clock::real();
        const int64_t size = files.getTotalSize();
        const std::string newVersion = patch ? patch->toString() : version.toString(),
                          count = std::to_string(files.files.size()), id = downloadId(),
                          source = from == folder ? parseAddress(local, local.patchListAddress) : from;
        Metrix::vlGameDownPatchBegin(id, source, newVersion, size);
        co_await downloader.downloadAll();
        keepRest();
        Metrix::Facts facts = measured(size, Clock::real() - fromStart);
        facts.patch_version = newVersion, facts.download_id = id, facts.file_num = count;
        if (!downloader.failure.empty()) {
            facts.http_code = "-1", facts.error_log = downloader.failure;
            Metrix::vlGameDownPatch(Metrix::StartType_DownloadPatch, false, source, facts);
            watch("patch_dl", -1, downloader.failure);
            fail(formatText(word("UPDATE_ERROR_DOWNLOAD_DOWNLOADLIST"), downloader.failure, from));
        }
        Metrix::vlGameDownPatch(Metrix::StartType_DownloadPatch, true, source, facts);
        facts.patch_check_result = facts.download_newpatch = "true", facts.error_log = "null";
        Metrix::vlGamePatchCheckResult(Metrix::StartType_DownloadPatch, true, facts);
    }
    watch("patch_dl");
    ClientLogger::Singleton().sendUpdateLog(version.toString_noSvnVer(), flowBegan, 1, timeText(), int64_t(Clock::real() - updateBegan));
}

/// What a patch changes in the login settings.
void GameUpdateState::applyDiff() {
    if (!XFile::Exists(ResPath::ResRoot01 + diffFile)) return;
    std::string changed;
    readWhole(diffFile, false, [&](const std::string& text) {
        const auto diff = XJsonUtility::FromJson<PatchConfig::PatchVersion>(text, diffFile);
        const std::string made = diff.replace(loadText(loginFile));
        parseJson(made, loginFile);
        changed = made;
    });
    if (!changed.empty()) insistOnRoom(writeLasting(ResPath::ResRoot01 + loginFile, changed));
    XFile::Delete(ResPath::ResRoot01 + diffFile);
}

void GameUpdateState::handOver() {
    setContent("UPDATE_COMPLATE");
    progress.setProperty(1);
    txtProgress.setProperty("");
    SettingsToReload::finish();
    hadUpdated = true;
    LoginConfig::set(local);
    if (needInitLogin) GameManager::Singleton().init(GameStateEnum::Login);
}

// ---- while the game runs ----

void GameUpdateState::checkPatch(bool force) {
    constexpr double interval = 1800;
    GameManager& game = GameManager::Singleton();
    auto* const self = dynamic_cast<GameUpdateState*>(game.getGameState(GameStateEnum::Update));
    if (!self || game.pBootState != GameStateEnum::Update) return;
    const double now = Clock::real();
    if (needForceUpdate == Newer::nothing) {
        if (!force && (lastPatchTime == 0 || now < lastPatchTime + interval)) return;
        needForceUpdate = Newer::looking;
        lastPatchTime = now;
        XCoroutineManager::Singleton().startCoroutine(self->checkPatchNeedProc());
        return;
    }
    if (needForceUpdate == Newer::looking || force) return;
    if (!GuidanceModule::Instance().needCheckPatch()) {        // a guide is speaking: later
        lastPatchTime = now;
        return;
    }
    GameManager::isGameOver = true;
    if (UIManager::Singleton().isOpen(notice)) return;
    if (needForceUpdate == Newer::patch) self->openTip("UPDATE_LOGIN_PATCH", [] { engine::app().quit(); });
    else self->openTip("UPDATE_MUST_UPDATE_APP", [] { engine::app().openUrl(pack_remote_url); });
}

Routine GameUpdateState::checkPatchNeedProc() {
    constexpr double pause = 30;                       // a server that fails is not asked again at once
    const auto stored = loadLocal<LoginConfig>(loginFile);
    for (bool isAnswered = !stored || stored->packListAddress.empty(); !isAnswered;) {
        local = *stored;
        version = XVersion(local.version);
        isAnswered = true;
        try {
            co_await findPack();
            if (!pack || !version.isOlderThan(pack->getVersion())) co_await takePatchList();
        } catch (const std::exception& failure) {
            XLogger::LogWarning(std::string(failure.what()));
            isAnswered = false;
        }
        if (!isAnswered) co_await seconds(pause);
    }
    needForceUpdate = Newer::nothing;
    if (pack && version.isOlderThan(pack->getVersion())) {
        pack_remote_url = pack->url;
        needForceUpdate = Newer::program;
    } else if (patch && version.resVer < patch->resVer) {
        needForceUpdate = Newer::patch;
    }
}

void GameUpdateState::checkGMPatch(const std::string& updateGMPacketUrl) {
    if (updateGMPacketUrl.starts_with("https://") && !LoginConfig::Singleton().couldUseGM())
        XCoroutineManager::Singleton().startCoroutine(checkGMPatchProc(formatText("{0}/{1}/", updateGMPacketUrl, ResPath::Platform)));
}

Routine GameUpdateState::checkGMPatchProc(std::string base) {
    Found found;
    co_await fetch(base + missingFile, found, false);
    if (!found.error.empty()) co_return;
    DownloadList list = loadLocal<DownloadList>(missingFile).value_or(DownloadList());
    for (DownloadList::DownloadInfo& file : XJsonUtility::FromJson<DownloadList>(found.text, "testers' files").files) {
        std::erase_if(list.files, [&](const DownloadList::DownloadInfo& old) { return old.url.ends_with(";" + file.url); });
        list.files.push_back({base + ";" + file.url, file.size, file.md5});
    }
    writeLocal(missingFile, list);
    LoginConfig config = loadLocal<LoginConfig>(loginFile).value_or(LoginConfig::Singleton());
    config._couldUseGM = true;
    writeLocal(loginFile, config);
    openTip("UPDATE_GM_PATCH", [] { engine::app().quit(); });
}
