#include "game/states/script_functions.h"

#include <algorithm>

#include "config/config_reader.h"
#include "config/tables/files.h"
#include "config/tables/lobby.h"
#include "engine/pad_names.h"
#include "game/states/game_manager.h"
#include "game/states/online_matches.h"
#include "net/services/battle_room.h"
#include "net/services/downloads.h"
#include "net/services/script_connection.h"
#include "platform/services/script_functions.h"
#include "presentation/gamepad.h"
#include "scripting/scene_objects.h"
#include "scripting/script_class.h"
#include "serialization/action.h"
#include "ui/framework/script_manager.h"
#include "ui/framework/script_nodes.h"
#include "ui/framework/script_windows.h"
#include "ui/lists/container.h"
#include "ui/scouting/scout_scene.h"
#include "ui/widgets/gates.h"
#include "ui/windows/toggle_menu.h"

/// ReadCSV("lobby/footballers"): all rows, as records.
static void readTable(ScriptCall& call) {
    const std::string name = call.take<std::string>();
    const auto file = std::ranges::find(tableFiles(), std::string_view(name), &TableFile::name);
    if (file == tableFiles().end()) throw TableError("there is no table " + name);
    const std::shared_ptr<void> rows = file->make();
    ConfigReader::readRows(file->name, *file->rows, rows.get(), file->array);
    call.give(ScriptValue{file->rows, rows.get()});
}

// ---- scene objects ----

using engine::AnyHandle;
static_assert(sizeof(AnyHandle) == sizeof(uint64_t) && std::is_trivially_copyable_v<AnyHandle>);

static uint64_t refer(const void* handle) {
    const AnyHandle& any = *static_cast<const AnyHandle*>(handle);
    return any ? std::bit_cast<uint64_t>(any) : 0;
}

/// A node stands for its component of the field's type, as in scene files.
static void assign(const FieldType& type, void* handle, uint64_t reference) {
    engine::Object* const object = std::bit_cast<AnyHandle>(reference).object();
    auto* const component = dynamic_cast<engine::Component*>(object);
    engine::Node* const node = component ? component->node.get() : dynamic_cast<engine::Node*>(object);
    const AnyHandle picked = node ? engineOps(type).pick(*node) : AnyHandle();
    *static_cast<AnyHandle*>(handle) = !component || picked == AnyHandle(component) ? picked : AnyHandle();
}

static ScriptSceneObjects::Object find(uint64_t reference) {
    engine::Object* const object = std::bit_cast<AnyHandle>(reference).object();
    if (auto* const node = dynamic_cast<engine::Node*>(object)) return {&scriptNodes(), node};
    auto* const component = dynamic_cast<engine::Component*>(object);
    return {component ? component->type().record : nullptr, component};
}

static void fieldsWritten(uint64_t reference) {
    if (auto* const component = dynamic_cast<engine::Component*>(std::bit_cast<AnyHandle>(reference).object())) component->fieldsSet();
}

static std::optional<std::shared_ptr<void>> shareAsset(const FieldType& type, const void* asset) {
    return isOfScene(type) && !engineOps(type).isHandle ? std::optional(engineOps(type).share(asset)) : std::nullopt;
}
static void takeAsset(const FieldType& type, void* asset, const std::shared_ptr<void>& shared) { engineOps(type).take(asset, shared); }

// ---- the root object ----

static GameManager& root() { return GameManager::Singleton(); }
static void changeState(GameStateEnum id) { root().changeState(id); }
static void changeStateNoLoading(GameStateEnum id) { root().changeStateNoLoading(id); }
static void changeStateAutoLoading(GameStateEnum id) { root().changeStateAutoLoading(id); }
static void changeStateNoCloseUI(GameStateEnum id) { root().changeStateNoCloseUI(id); }
static bool isCurrent(GameStateEnum id) { return root().CheckCurrentGameState(id); }
static float loadingProgress(GameStateEnum id) { return root().GetCurrentGameStateLoadingProgress(id); }
static void serverIsSilent(int code, int account, bool isDown) { root().DisplayConnectOvertimeMsg(code, account, isDown); }
static bool isInBattle() { return BattleService::Singleton().isInBattle(); }
static void setHook(Action hook) { GameManager::Hook_AfterUpdate = std::move(hook); }
template <auto member> static auto onRoot() { return (root().*member)(); }

/// Scripts name game states as texts: GameManager.changeState("Main").
static void offerRoot() {
    offerFunctions("GameManager", {
        method<&changeState>("changeState"), method<&changeStateNoLoading>("changeStateNoLoading"),
        method<&changeStateAutoLoading>("changeStateAutoLoading"), method<&changeStateNoCloseUI>("changeStateNoCloseUI"),
        method<&isCurrent>("CheckCurrentGameState"), method<&loadingProgress>("GetCurrentGameStateLoadingProgress"),
        method<&isInBattle>("isInBattle"),
        method<&onRoot<&GameManager::enterLocalBattle>>("enterLocalBattle"), method<&onRoot<&GameManager::isInPve>>("isInPve"), method<&onRoot<&GameManager::isInPvm>>("isInPvm"),
        method<&onRoot<&GameManager::isInPractice11>>("isInPractice11"), method<&onRoot<&GameManager::isInLocalMatch>>("isInLocalMatch"),
        method<&onRoot<&GameManager::onlineBoot>>("onlineBoot"), method<&GameManager::MemoryEnough>("MemoryEnough"),
        method<&onRoot<&GameManager::logout>>("logout"), method<&onRoot<&GameManager::onGameLogout>>("onGameLogout"),
        method<&serverIsSilent>("DisplayConnectOvertimeMsg"), method<&setHook>("setHook_AfterUpdate")});
}

/// The gamepad belongs to the phone's services, as scripts see it.
static void offerGamepad() {
    offerFunctions("SdkManager", {
        {"GSAutoConnectGamePad", [](ScriptCall&) {
             GameSir::Init();
             GameSir::ScanAndConnectGamePad();
         }},
        {"GSSetScanTime", [](ScriptCall& call) {
             if (const double seconds = call.take<double>(); seconds > 0) GameSir::SetScanTime(float(seconds));
         }},
        method<&GameSir::IsGCMConnected>("GSIsGCMConnected"), method<&GameSir::DisconnectGamePad>("GSDisconnectGamePad"),
        method<&JoystickManager::GetButton>("GetJoystickButton"), method<&JoystickManager::GetAxis>("GetJoystickAxis"),
        method<&engine::input::padNames>("GetJoystickNames")});
}

void offerGameToScripts() {
    offerRoot();
    offerGamepad();
    offerHelpersToScripts();
    offerLobbyToScripts();
    offerLooksToScripts();
    offerOnlineMatchesToScripts();
    offerServicesToScripts();
    offerFunctions("ConfigReader", {{"ReadCSV", readTable}});
    offerRecord<FootballerConfigItem>({method<&FootballerConfigItem::card>("card")});
    scriptSceneObjects = {refer, assign, find, fieldsWritten, shareAsset, takeAsset};
    offerNodesToScripts();
    offerManagerToScripts();
    offerWindowsToScripts();
    offerListsToScripts();
    offerToggleMenuToScripts();
    offerGatesToScripts();
    offerScoutingToScripts();
    offerDownloadsToScripts();
    offerConnectionsToScripts();
}
