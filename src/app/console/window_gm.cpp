/*
 * Builds the pages of the console and carries out the commands that need the window or the game
 * server. `displayItems` starts a new list of cells, lets the main page or the chosen group add
 * its rows, and then hands the list to the container. `showActionsGroupKey` decides which page
 * that is, so buttons change it first and then call `displayItems` again. The readouts share one
 * panel: `switchReadout` stores a sampler, which `onLateUpdate` calls. Server commands parse the
 * typed text and send it over the main connection, except for those that only change script data
 * or write to the log.
 */
#include "app/console/window_gm.h"

#include <cmath>

#include "app/battle_state.h"
#include "app/console/addresses.h"
#include "app/console/inspector.h"
#include "config/cells.h"
#include "config/preferences.h"
#include "config/settings/login.h"
#include "config/settings/switches.h"
#include "core/clock.h"
#include "core/colour_text.h"
#include "core/utf8.h"
#include "modules/lobby/player.h"
#include "net/protocol/mail_messages.h"
#include "net/services/battle_room.h"
#include "net/services/online.h"
#include "net/transport/talk.h"
#include "net/transport/udp_logger.h"
#include "platform/sdk.h"
#include "ui/effects/language.h"
#include "ui/framework/windows.h"

// ---- rows ----

struct CellGMInput final : InspectorCell<GMInputData> {
    using InspectorCell::InspectorCell;
    void onOpened() override {
        write(0, data.name);
        write(3, data.tips);
        const auto field = component<engine::TextField>(2);
        // Without a text field the row still shows its name and tip, but its button gets no
        // handler.
        if (!field) return;
        field->setQuietly(data.value);
        onButton(1, [this, field] {
            // The text is copied before the field is emptied, or the callback would get nothing.
            // Emptying comes before the callback, so the field is already clear if the callback
            // throws or builds another page.
            const std::string typed = field->get();
            if (data.autoReset) field->setQuietly("");
            data.callback(typed.empty() && data.useTips ? data.tips : typed);
        });
    }
};

ENUM(GMBool, True, False)

void WindowGM::addButton(std::string name, std::function<void()> callback) {
    add<UIListCellItem::CellButton>(buttonRow, {std::move(name), std::move(callback)});
}
void WindowGM::addInput(GMInputData row) { add<CellGMInput>(inputRow, std::move(row)); }
void WindowGM::addNumber(std::string name, std::string tips, std::function<void(int)> callback) {
    // `useTips` keeps its default, so an empty field sends the tip through `listedNumber`: with
    // the tip "300" the callback gets 300.
    addInput({std::move(name), std::move(tips),
              [callback = std::move(callback)](const std::string& text) { callback(listedNumber(text)); }});
}
// A choice row needs an enum whose values have names, so the two answers are wrapped in `GMBool`
// and turned back into a bool here.
void WindowGM::addBool(std::string name, std::function<void(bool)> callback) {
    addEnum<GMBool>(std::move(name),
                    [callback = std::move(callback)](GMBool answer) { callback(answer == GMBool::True); });
}

// ---- pages ----

static constexpr struct { const char* name; void (*addRows)(WindowGM&); } groups[] = {
    {"通用功能，跳过引导等", addGeneralCommands}, {"比赛相关", addMatchCommands}, {"开启日志功能", addLogCommands},
    {"录屏功能", addRecordingCommands}, {"服务器列表相关", addServerListCommands}, {"调试相关", addDebuggingCommands},
    {"球服相关", addKitCommands}};

void WindowGM::onCacheComponents() {
    // These nodes are the patterns handed to each cell's `create`; they are not rows themselves
    // and stay hidden.
    for (const Part row : {choiceRow, buttonRow, inputRow}) node(row)->setActive(false);
}

void WindowGM::displayItems() {
    // Undoes `hidePanel`, which leaves the window open.
    node(panel)->setActive(true);
    // The button that led here may belong to the current list, so that list moves to `lastCells`
    // and lives until the next rebuild. The list kept there before is let go now.
    lastCells = std::exchange(cells, std::make_shared<UIListCells>());
    addButton("关闭gm窗口", [this] { closeSelf(); });
    // Groups are found by the text on their button, so the names in `groups` have to differ. An
    // empty key matches none of them and leads to the main page.
    const auto group =
        std::ranges::find(groups, showActionsGroupKey, [](const auto& one) { return std::string(one.name); });
    if (group == std::end(groups)) {
        addMainPage();
    } else {
        // The key is cleared first; otherwise `displayItems` would build the same group again.
        addButton("返回", [this] { showActionsGroupKey.clear(), displayItems(); });
        group->addRows(*this);
    }
    const auto list = component<UIListContainer>(container);
    list->setDatas(cells);
    list->goToIndex(0);
}

void WindowGM::hidePanel() { node(panel)->setActive(false); }

void WindowGM::addMainPage() {
    if (GameOnlineManager::MainConnection && GameOnlineManager::MainConnection->Connected()) addServerCommands();
    else addInput({.name = "设置登录IP及端口", .tips = ConsoleAddresses::Singleton().gmLoginAddressTip,
                   .callback = [](const std::string& address) {
                       // The address goes to the configuration for this run, to the saved
                       // preferences, which fill the field next time, and to the login window for
                       // display.
                       LoginConfig::Singleton().loginAddress = address;
                       XPlayerPrefs::Singleton().Ipaddr = address;
                       XPlayerPrefs::Singleton().save();
                       constexpr const char* window = "Login/LoginWindow";
                       callService(window, "DisplayIpAdress", address, true);
                   },
                   .value = XPlayerPrefs::Singleton().Ipaddr});
    // `group` refers to an element of a static table, so the callback may hold it by reference
    // after the loop has ended.
    for (const auto& group : groups)
        addButton(group.name, [this, &group] { showActionsGroupKey = group.name, displayItems(); });
    addButton("本地配置", [] { UIManager::Singleton().open(WindowAllConfig::path); });
    // Offered only while something listens for the disconnection. The button calls those listeners
    // itself; the connection is not closed here.
    if (GameOnlineManager::MainConnection && !GameOnlineManager::MainConnection->OnDisconnected.empty())
        addButton("模拟大厅掉线", [] { GameOnlineManager::MainConnection->OnDisconnected(); });
    if (BattleService::Singleton().isConnected()) {
        addButton("模拟战斗服掉线", [] { BattleService::Singleton().onTcpDisconnected(); });
        // Switching off calls `upload`. The cast drops its result, because both arms of the
        // conditional must be void.
        addBool("记录UDP", [](bool isOn) { isOn ? UDPLogger::start() : void(UDPLogger::upload()); });
    }
    addNumber("设置消息处理延迟", "", [](int delay) { setServiceField("_G", "LuaObsoleteHelper.delayTime", delay); });
    addEnum<GameID>("GAMEID visible脚本设置", [](GameID id) { SdkManager::triedEdition = lowerCase(nameOf(id)); });
    addEnum<MatchVenueShowType>("比赛场景显示类型",
                                [](MatchVenueShowType type) { FuncSwitchConfig::Singleton().Match_ShowType = type; });
}

// ---- what the game server does for developers ----

template <class M> static void tellServer(const M& message) {
    // Without a main connection the message is dropped, and the caller is not told.
    if (GameOnlineManager::MainConnection) talk::say(*GameOnlineManager::MainConnection, message);
}

// "101:3;abc:2;7" gives {101, 3} and {0, 2}, while "7" is left out. Parts after the second are
// ignored, so "5:2:9" gives {5, 2}.
std::vector<CountedItem> countedItems(const std::string& text) {
    std::vector<CountedItem> items;
    for (const std::string_view entry : splitAt(text, ';'))
        if (const auto parts = splitAt(entry, ':'); parts.size() > 1)
            items.push_back({wholeNumber<int>(parts[0]).value_or(0), wholeNumber<int64_t>(parts[1]).value_or(0)});
    return items;
}

// Sends one message for each entry. "12:8" asks for 8 of an item but for 5 of a footballer; the
// limit holds for a single entry, not for the whole text.
static void addItems(const std::string& text, bool isFootballer, bool isAdvanced) {
    constexpr int64_t mostFootballers = 5;
    for (const CountedItem& item : countedItems(text))
        tellServer(
            msg_struct::C2SGMAddItem{.itemID = item.id,
                                     .itemNum = isFootballer ? std::min(item.count, mostFootballers) : item.count,
                                     .isFootballer = isFootballer,
                                     .isAdvancedFootballer = isAdvanced});
}

/// Only for the eye: the server's bag stays as it is.
static void setItemCounts(const std::string& text) {
    for (const CountedItem& item : countedItems(text)) {
        const auto found = callService<ScriptTable>("BagService", "getItem", item.id);
        const auto number = found && *found ? found->get<ScriptTable>("num") : std::nullopt;
        // Both tests are needed: the optional may be empty, and so may the table inside it. Such
        // an item is skipped and the next one is tried.
        if (!number || !*number) continue;
        // The value is set before `call`, so whatever that runs already sees the new count.
        number->set("value", item.count);
        number->call("call");
    }
}

static void printKitColours() {
    std::string text = "[CLOTH] ";
    for (const LuaClothData& kit : GamePlayerModule::Instance().clothDatas) {
        std::string colours;
        for (const colour& one : ColorExtension::parseInt(kit.colors)) {
            const auto [l, a, b] = rgbtolab(one.r, one.g, one.b);
            // The semicolon stands only between colours, so two of them give "l,a,b;l,a,b".
            colours += formatText("{0}{1},{2},{3}", colours.empty() ? "" : ";", l, a, b);
        }
        text += formatText("{0} : {1}\n", kit.templateId, colours);
    }
    XLogger::Log(text);
}

// Converts to CIE Lab, with channels from 0 to 1 that are taken as linear. White (1, 1, 1) gives a
// `y` of 1 and so a lightness of 116 - 16 = 100, with the other two values close to 0.
std::array<float, 3> rgbtolab(double r, double g, double b) {
    // Near zero a straight line replaces the cube root, which is too steep there. For black it
    // gives 16/116, so the lightness is 0; the `max` below catches a rounding error under that.
    const auto f = [](double t) { return t > 0.008856 ? std::cbrt(t) : 7.787 * t + 16.0 / 116; };
    const double x = f((0.4124 * r + 0.3576 * g + 0.1805 * b) / 0.950456), y = f(0.2126 * r + 0.7152 * g + 0.0722 * b),
                 z = f((0.0193 * r + 0.1192 * g + 0.9505 * b) / 1.088754);
    return {float(std::max(116 * y - 16, 0.0)), float(500 * (x - y)), float(200 * (y - z))};
}

void WindowGM::addServerCommands() {
    constexpr const char* footballers = "FootballerId:FootballerNum;FootballerId:FootballerNum";
    addInput({"添加经验", "", [](const std::string& text) {
                  // An empty field gives the empty tip, which counts as 0, so nothing is sent.
                  if (const int exp = wholeNumber<int>(text).value_or(0); exp > 0)
                      tellServer(msg_struct::C2SGMAddExp{.exp = exp});
              }});
    // `useTips` is off because the tip is only a pattern: read as input, "ItemId:ItemNum" would
    // become id 0 with count 0. The two flags are copied into the callback, since they are gone
    // when the button is pressed.
    const auto addItemRow = [this](const char* name, const char* tips, bool isFootballer, bool isAdvanced) {
        addInput({.name = name,
                  .tips = tips,
                  .callback = [=](const std::string& text) { addItems(text, isFootballer, isAdvanced); },
                  .autoReset = true,
                  .useTips = false});
    };
    addItemRow("添加道具", "ItemId:ItemNum;ItemId:ItemNum", false, false);
    addItemRow("添加球员", footballers, true, false);
    addItemRow("添加进阶球员", footballers, true, true);
    addInput({"添加教练", "CoachId:CoachNum", [](const std::string& text) {
                  if (!text.empty()) callService("CoachService", "C2SGMAddCoach", text);
              }});
    addInput({"设置道具数量", "ItemID:ItemNum", setItemCounts});
    addButton("打印衣服颜色数据", printKitColours);
}

// ---- readouts ----

struct GMFpsInMatch : engine::Component {
    void debugGui() override { if (GameBattleState::Instance) GameBattleState::Instance->onGUI(); }
};

// Only `hasShowFps` decides, not which sampler is passed. Dropping the sampler also frees what it
// captured.
bool WindowGM::switchReadout(std::function<std::string()> sample) {
    hasShowFps = !hasShowFps;
    node(fps)->setActive(hasShowFps);
    sampler = hasShowFps ? std::move(sample) : nullptr;
    // One second back, so that the first sample is due at the next `onLateUpdate` and not a second
    // later.
    lastUpdateFpsTime = Clock::real() - 1;
    return hasShowFps;
}

void WindowGM::showBattleLabels(bool isShown) {
    // Looking for the component first keeps a repeated call from adding a second one or destroying
    // none.
    const auto labels = node(fps)->get<GMFpsInMatch>();
    if (isShown && !labels) node(fps)->add<GMFpsInMatch>();
    if (!isShown && labels) engine::destroy(labels);
}

/// After a halt it catches up, a sample in each frame.
void WindowGM::onLateUpdate() {
    if (!sampler || Clock::real() - lastUpdateFpsTime < 1) return;
    // Adding 1, and not taking the current time, keeps the beat: a sample due at 11.0 but taken at
    // 11.3 leaves the next one due at 12.0.
    lastUpdateFpsTime += 1;
    component<engine::Label>(fpsTxt)->text = sampler();
}

void registerConsole() {
    engine::registerType<GMFpsInMatch>("GMFpsInMatch");
    registerWindow<WindowGM>(WindowGM::path);
    registerInspector();
}
