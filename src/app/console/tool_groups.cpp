// The console's groups of tools: switches, readouts, logs, services of the phone, addresses of servers, kits.
#include <fstream>
#include <thread>

#include "app/console/addresses.h"
#include "app/console/window_gm.h"
#include "app/game_manager.h"
#include "config/cells.h"
#include "config/settings/all.h"
#include "config/settings/login.h"
#include "config/settings/switches.h"
#include "core/clock.h"
#include "core/date_text.h"
#include "engine/engine.h"
#include "modules/lobby/player.h"
#include "net/http/request.h"
#include "platform/log_handler.h"
#include "platform/phone_services.h"
#include "platform/profilers.h"
#include "platform/sdk.h"
#include "platform/services/client_logger.h"
#include "platform/services/metrix.h"
#include "resources/update/login_servers.h"
#include "scripting/lua_helper.h"
#include "scripting/lua_watcher.h"
#include "serialization/data_files.h"
#include "serialization/json.h"
#include "tools/memory_report.h"
#include "tools/memory_snapshot.h"
#include "tools/object_graph.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/fight_window.h"
#include "ui/windows/guidance.h"
#include "ui/windows/notices.h"

using std::string;

/// The folder in which the game may write.
static string persistentFolder() { return ResPath::ResRoot01 + "../"; }
static void tip(const string& text) { NoticeModule::Instance().ShowFloatTips(text); }

// ---- general ----

static void addGuideCommands(WindowGM& console) {
    console.addButton("==> 跳过【引导】，开启功能 <==", [] {
        GuidanceModule::Instance().CloseGuide();
        FuncSwitchConfig::Singleton().EnableGuidance = false;
    });
    // Text that is no whole number becomes 0 through `value_or`, and anything below 1 calls
    // nothing.
    console.addInput({"设置引导(设置99可永久跳过)", "Guide group Id", [](const string& text) {
        const int group = wholeNumber<int>(text).value_or(0);
        // The `&&` fixes the order: the group is set first, and the game goes to the Main state
        // only if `callService` gives a true result.
        if (group > 0 && callService("GuidanceService", "SetGuideGroupID", group))
            GameManager::Singleton().changeStateNoLoading(GameStateEnum::Main);
    }});
    console.addInput({"执行引导", "Guide group Id", [](const string& text) {
        const int group = wholeNumber<int>(text).value_or(0);
        if (group < 1) return;
        // The switches and the group are set before `CheckHallGuide`, so that it meets the new
        // values. Nothing here resets the two switches afterwards.
        FuncSwitchConfig::Singleton().EnableGuidance = DebugSwichConfig::Singleton().infinityGuide = true;
        GamePlayerModule::Instance().setGuideGroupId(group);
        GuidanceModule::Instance().CheckHallGuide(0.5f);
    }});
}

// Taken from the last frame alone, without averaging, and cut to a whole number: 0.0167 seconds
// give 59. The lower bound of 1e-4 prevents a division by zero and limits the figure to 10000.
static string frameRate() { return toText(int(1 / std::max(frameClock.unscaledDelta, 1e-4f))); }
static string batteryLevel() { return formatText("{0:F3}", engine::device::battery() * 100); }

// A sampler with a side effect: whenever the panel asks for a figure, a line is added to the file.
// The level is read once, so that the panel and the file show the same value.
static string noteBattery(const string& file) {
    const string level = batteryLevel();
    // An `ofstream` creates a missing file but no missing folder, so the folder has to be there
    // first.
    XFile::autoCreateDirectory(file);
    // The stream is a temporary: it closes at the end of this statement, so each line is handed
    // over before the next sample. `app` keeps the earlier lines.
    std::ofstream(file, std::ios::app) << dateText("HH:mm:ss") << "\t" << level << "\n";
    return level;
}

// All these buttons share one panel and one on/off state. Going from one figure to another
// therefore takes two presses: the first turns the panel off, the second turns it on with the new
// sampler.
static void addReadouts(WindowGM& console) {
    console.addButton("显示FPS", [&console] { console.switchReadout(nullptr); });
    // The result is the state after this press. It is false when a readout was on and has just
    // been switched off, and then the battle labels are taken away too.
    console.addButton("显示GUI", [&console] { console.showBattleLabels(console.switchReadout(frameRate)); });
    console.addButton("显示内存占用",
                      [&console] { console.switchReadout([] { return ProfilerTimer::size2string(memoryInUse()); }); });
    console.addButton("显示Lua内存占用", [&console] {
        console.switchReadout([] { return ProfilerTimer::size2string(LuaHelper::GetLuaMemory()); });
    });
    console.addButton("显示电量", [&console] {
        // The name is fixed at the press, so all samples of one run go to the same file. A press
        // that switches the panel off makes a name as well, but `switchReadout` drops the sampler
        // and no file is written.
        const string file = persistentFolder() + "BatteryLog/" + dateText("yyyyMMdd-HHmm-ss") + ".log";
        console.switchReadout([file] { return noteBattery(file); });
    });
}

/// Shows what the reviewers leave of a text, as chat and as a name.
static void reviewText(const string& text) {
    if (text.empty()) return;
    const string words =
        EnvManager::reviewWords(toText(GamePlayerModule::Instance().level.getProperty()), "world", text);
    // When `reviewWords` gives back an empty string, the typed text is shown instead. The second
    // line, the nickname, has no such substitute.
    UIManager::Singleton().open(
        Notice::one, NoticeParam{.content = (words.empty() ? text : words) + "\n" + EnvManager::reviewNickname(text)});
}

// A coroutine, so the game goes on while the layout is fetched. A failed download is logged and
// changes nothing.
static Routine loadFightLayout() {
    // The shared pointer lives in the coroutine's own frame and keeps the request alive across the
    // wait. The condition below may refer to it for the same reason, and so may `bytes`.
    const std::shared_ptr<HttpRequest> file = HttpRequest::get(ConsoleAddresses::Singleton().gmLayoutAddress);
    co_await until([&] { return file->done(); });
    if (!file->error().empty()) {
        XLogger::LogErrorFormat("the buttons stay as they are: {0}", file->error());
        co_return;
    }
    const string& bytes = file->text();
    const auto layout = MatchUILayout::fromBytes({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    // The window is looked up only after the download, because it may have been opened or closed
    // in the meantime. If no fight window is open, or the bytes gave no layout, nothing happens.
    if (auto* const window = dynamic_cast<FightWindow*>(UIManager::Singleton().getOpendWindow(FightWindow::path));
        window && layout)
        window->useLayout(*layout);
}

void addGeneralCommands(WindowGM& console) {
    addGuideCommands(console);
    addReadouts(console);
    console.addInput({.name = "屏蔽字测试", .tips = "屏蔽字测试", .callback = reviewText, .autoReset = true});
    // Thrown on purpose and not caught here, so that it travels up to whatever handles exceptions
    // around a button's callback.
    console.addButton("测试异常捕获", [] { throw std::logic_error("The method or operation is not implemented."); });
    console.addButton("下载按键布局", [] { XCoroutineManager::Singleton().startCoroutine(loadFightLayout()); });
}

// ---- logs ----

static void restartLog(std::atomic<bool>& sink, bool isOn) {
    // The flag is stored before the handler is started again, so that a start which looks at the
    // sinks finds the new value. Switching a sink off goes the same way.
    sink = isOn;
    XLogHandler::start();
    LuaHelper::setLogEnable();
}

void addLogCommands(WindowGM& console) {
    // Console output has a second switch in `EnvManager`. The comma runs both calls, the restart
    // first.
    console.addBool("开启控制台日志",
                    [](bool isOn) { restartLog(XLogHandler::Write2Console, isOn), EnvManager::enableLog(isOn); });
    console.addBool("开启日志写入文件", [](bool isOn) { restartLog(XLogHandler::Write2File, isOn); });
    // A button and not a choice: it passes a fixed true, so it can turn this sink on but not off.
    console.addButton("开启Web日志", [] { restartLog(XLogHandler::Write2Web, true); });
    console.addButton("开启ParvEX日志", [] { SdkManager::setPropStr("DEBUG_LOG", "1"); });
}

// ---- recording the screen ----

void addRecordingCommands(WindowGM& console) {
    console.addButton("录屏功能测试 Status", [] {
        // The status is asked of the SDK directly with a JSON text, whereas start and stop go
        // through functions of `SDKService`.
        SdkManager::extendFunc(toJson(Json().set("methodId", "isRecording").set("channel", "qx")));
    });
    console.addButton("录屏功能测试 Start", [] { callServiceFunction("SDKService", "qxStartRecord"); });
    console.addButton("录屏功能测试 Stop", [] { callServiceFunction("SDKService", "qxStopRecord", 1, true); });
    console.addButton("分享视频测试", [] { callService("ShareService", "openShareVideoWindow"); });
}

// ---- addresses of servers ----

/// They count from the next start on.
static void rewriteLoginConfig() {
    // Writes the whole `LoginConfig` as it stands in memory, so callers change their field first.
    // The game quits only if the write succeeded; otherwise it runs on with the changed values in
    // memory.
    if (XFile::WriteAllText(ResPath::ResRoot01 + SettingFiles::path("LoginConfig"),
                            XJsonUtility::ToJson_Pretty(LoginConfig::Singleton())))
        engine::app().quit();
}

void addServerListCommands(WindowGM& console) {
    // The setter itself is the callback. As `useTips` is on by default, an empty field passes the
    // tip on as the address.
    console.addInput({"设置Notice地址", ConsoleAddresses::Singleton().gmNoticeAddressTip, SdkManager::setOvertimeUrl});
    const string& now = LoginConfig::Singleton().serverListAddress;
    // Only the part after the last slash is shown: "a/b/list.txt" gives "list.txt". Without a
    // slash `rfind` gives `npos`, adding 1 wraps it to 0, and the whole text is shown.
    console.addBool(formatText("切换到测试服务器列表[当前:{0}]", now.substr(now.rfind('/') + 1)), [](bool isTest) {
        const ConsoleAddresses& addresses = ConsoleAddresses::Singleton();
        LoginConfig::Singleton().serverListAddress =
            isTest ? addresses.gmTestServerListAddress : addresses.gmReleaseServerListAddress;
        rewriteLoginConfig();
    });
    // Pointers to members let one loop build the three rows, which differ only in the field they
    // set.
    constexpr std::pair<const char*, string LoginConfig::*> lists[] = {{"切换服务器列表地址", &LoginConfig::serverListType},
        {"切换整包下载地址", &LoginConfig::packListType}, {"切换补丁包下载地址", &LoginConfig::patchListType}};
    for (const auto& [name, type] : lists)
        console.addInput({name, "release", [type = type](const string& text) {
                              // The comma sets the field before the file is written. An empty
                              // field stands for "release", the tip of these rows.
                              LoginConfig::Singleton().*type = text, rewriteLoginConfig();
                          }});
}

// ---- debugging ----

/// Each time anew, however often it has run.
static void runHotFix() {
    constexpr const char* file = "LuaHotFix";
    // `require` returns the cached module as long as `package.loaded` has an entry for it. The
    // empty optional clears that entry, so the call below loads and runs the file again.
    setServiceField("_G", formatText("package.loaded.{0}", file), std::optional<int>());
    callServiceFunction("_G", "require", file);
}

static string edition() { return SdkManager::AppIsInland() ? "" : "（海外）"; }

// The two Metrix buttons send fixed figures, with no patch checked or downloaded. Only the address
// of the patch list is taken from the running configuration.
static void addReports(WindowGM& console) {
    console.addButton("测试Dectect补丁校验失败", [] {
        Metrix::vlGamePatchCheckResult("6", false,
                                       {.http_code = "-", .error_log = "null", .patch_check_result = "false"});
    });
    console.addButton("测试 补丁列表下载成功", [] {
        const LoginConfig& login = LoginConfig::Singleton();
        Metrix::vlGameDownPatchList(Metrix::StartType_DownloadPatchList, true,
                                    parseAddress(login, login.patchListAddress),
                                    {.http_code = "200", .error_log = "-1", .dl_speed = "1", .time_cost = "0"});
    });
    console.addButton("-- 测试 HttpWebRequest --", [] {
        ClientLogger::Singleton().send2DiagnosticCenter("test", "gm", 0, "test httpWebRequest api", 0);
    });
    console.addButton("Quillet 错误日志测试",
                      [] { XLogger::EditorLogErrorFormat("++++++++ Quillet 错误日志测试{0} ++++++++", edition()); });
    console.addButton("测试多线程日志奔溃", [] {
        // The text is formatted on the calling thread and moved into the new one. `join` is needed
        // because destroying a thread that can still be joined ends the program; it also makes the
        // button wait for the log call.
        std::thread([text = formatText("++++++++ Quillet 多线程错误日志{0} ++++++++", edition())] {
            XLogger::EditorLogErrorFormat("{0}", text);
        }).join();
    });
}

void addDebuggingCommands(WindowGM& console) {
    console.addButton("输出资源内存报告", ProfilerMemory::logMemory);
    console.addButton("输出内存变化", VMMemory::logChanges);
    // `begin` runs for both answers, after the flag has its new value.
    console.addBool("记录加载耗时与内存", [](bool isOn) { ProfilerTimer::enable = isOn, ProfilerTimer::begin(); });
    console.addInput({"查找对象", "TeamInfo", [](const string& type) { tip(ProfilerObject::logObject({type})); }});
    console.addButton("测试热修复", runHotFix);
    console.addBool("监视脚本改动",                     // those of a checkout, where somebody writes them
                    [](bool isOn) { isOn ? LuaWatcher::WatcherStrat("data/scripts") : LuaWatcher::WatcherStop(); });
    addReports(console);
    console.addButton("Show dataPath", [] { tip(ResPath::ResRoot02); });
    console.addButton("Show streamingAssetsPath", [] { tip(ResPath::streamingAssetsPath); });
    console.addButton("Show persistentDataPath", [] { tip(persistentFolder()); });
    console.addButton("显示大厅实时阴影", [] { FuncSwitchConfig::Singleton().EnableRealtimeShadowInHall = true; });
    // Shifting by 20 bits divides by 1,048,576 and drops the rest: 3,221,225,472 is shown as
    // 3072mb.
    console.addButton("显示内存", [] { tip(formatText("{0}mb", engine::device::memory() >> 20)); });
    console.addButton("显示显存", [] { tip(formatText("{0}mb", engine::device::graphicsMemory() >> 20)); });
    console.addButton("测试手势", [] { UIManager::Singleton().open("Demo/DemoGestureWindow"); });
}

// ---- kits ----

void addKitCommands(WindowGM& console) {
    // Static, so the numbers outlast the page and the callbacks can write to them later. The
    // `constexpr` table below also needs this, since it holds their addresses. The fields start
    // empty whenever the page is built, although the numbers are kept.
    static int clothID = 1, clothTemplateID = 1, clothColorIndex = 1, clothColorR = 255, clothColorG = 255,
               clothColorB = 255;
    constexpr struct { const char *name, *tips; int* value; } rows[] = {
        {"球服ID", "1-18", &clothID}, {"款式ID", "300", &clothTemplateID}, {"球服颜色索引", "1 - 10", &clothColorIndex},
        {"R", "0-255", &clothColorR}, {"G", "0-255", &clothColorG}, {"B", "0-255", &clothColorB}};
    // The pointer is copied into the callback, because `rows` is gone once this function returns.
    for (const auto& row : rows)
        console.addNumber(row.name, row.tips, [value = row.value](int number) { *value = number; });
    // The rows above only store their numbers. This button sends all six together, with the
    // starting values of 1 or 255 for those that were not touched.
    console.addButton("设置球服", [] {
        callServiceFunction("TeamEmblemService", "GMSetClothColors", clothID, clothTemplateID, clothColorIndex,
                            clothColorR, clothColorG, clothColorB);
    });
}
