#include "app/script_functions.h"

#include <algorithm>

#include "app/online_matches.h"
#include "config/config_reader.h"
#include "config/tables/files.h"
#include "config/tables/lobby.h"
#include "core/clock.h"
#include "engine/device.h"
#include "engine/pad_names.h"
#include "net/services/battle_room.h"
#include "net/services/downloads.h"
#include "net/services/script_connection.h"
#include "platform/services/script_functions.h"
#include "presentation/gamepad.h"
#include "resources/update/login_servers.h"
#include "scripting/scene_objects.h"
#include "scripting/script_class.h"
#include "serialization/action.h"
#include "ui/framework/script_manager.h"
#include "ui/framework/script_nodes.h"
#include "ui/framework/script_pointer.h"
#include "ui/framework/script_windows.h"
#include "ui/lists/container.h"
#include "ui/scouting/scout_scene.h"
#include "ui/widgets/script_widgets.h"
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

/// A node stands for its component of the field's type, as in scene files. A component stands for its node too, and for
/// the others there; of two of a kind it is itself.
static void assign(const FieldType& type, void* handle, uint64_t reference) {
    if (reference && !(isOfScene(type) && engineOps(type).isHandle)) throw std::runtime_error("a node or component is no picture, sound or material");
    engine::Object* const object = std::bit_cast<AnyHandle>(reference).object();
    auto* const component = dynamic_cast<engine::Component*>(object);
    engine::Node* const node = component ? component->node.get() : dynamic_cast<engine::Node*>(object);
    AnyHandle picked = node ? engineOps(type).pick(*node) : AnyHandle();
    const auto isOfItsKind = [&](const engine::Object* other) { return other && typeid(*other) == typeid(*component); };
    if (component && (&type == &typeOf<engine::Handle<engine::Component>> || isOfItsKind(picked.object()))) picked = component;
    *static_cast<AnyHandle*>(handle) = picked;
}

static ScriptSceneObjects::Object find(uint64_t reference) {
    engine::Object* const object = std::bit_cast<AnyHandle>(reference).object();
    if (auto* const node = dynamic_cast<engine::Node*>(object)) return {&scriptNodes(), node};
    auto* const component = dynamic_cast<engine::Component*>(object);
    return {component ? component->type().record : nullptr, component};
}

/// "PushButton of lobby/play"
static std::string describe(uint64_t reference) {
    engine::Object* const object = std::bit_cast<AnyHandle>(reference).object();
    const auto* const component = dynamic_cast<engine::Component*>(object);
    if (component) return component->type().name + " of " + component->node->path();
    const auto* const node = dynamic_cast<engine::Node*>(object);
    return node ? "node " + node->path() : "something that has ended";
}

static const ScriptMethod* methodOfAll(uint64_t reference, std::string_view name) {
    return dynamic_cast<engine::Component*>(std::bit_cast<AnyHandle>(reference).object()) ? pointerMethod(name) : nullptr;
}

static void fieldsWritten(uint64_t reference) {
    if (auto* const component = dynamic_cast<engine::Component*>(std::bit_cast<AnyHandle>(reference).object())) component->fieldsSet();
}

static std::optional<std::shared_ptr<void>> shareAsset(const FieldType& type, const void* asset) {
    return isOfScene(type) && !engineOps(type).isHandle ? std::optional(engineOps(type).share(asset)) : std::nullopt;
}
static void takeAsset(const FieldType& type, void* asset, const std::shared_ptr<void>& shared) { engineOps(type).take(asset, shared); }

// ---- gamepads ----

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
    offerEnumeration<InputButton>("Joystick.InputButton");
    offerEnumeration<InputAxis>("Joystick.InputAxis");
}

// ---- time, screen and machine ----

template <auto member> static auto ofClock() { return frameClock.*member; }
template <auto member> static auto ofScreen() { return engine::screen().*member; }
static std::string network() {
    switch (engine::device::network()) {
        case engine::device::Network::none: return "none";
        case engine::device::Network::wireless: return "wireless";
        case engine::device::Network::cable: return "cable";
        default: return "unknown";
    }
}

/// By the names that they have in the program.
static void offerMachine() {
#define CLOCK(_, name) property<&ofClock<&Clock::name>>(#name),
#define SCREEN(_, name) property<&ofScreen<&engine::Screen::name>>(#name),
#define DEVICE(_, name) property<&engine::device::name>(#name),
    offerFunctions("Clock", {}, {EACH(CLOCK, , now, unscaledNow, scale, delta, unscaledDelta, fixedDelta, frame)});
    offerFunctions("Screen", {}, {EACH(SCREEN, , width, height, dpi)});
    offerFunctions("Device", {}, {EACH(DEVICE, , model, system, memory, language, battery, charging) property<&network>("network")});
#undef DEVICE
#undef SCREEN
#undef CLOCK
}

void offerGameToScripts() {
    offerMachine();
    offerRootToScripts();
    offerGamepad();
    offerHelpersToScripts();
    offerLobbyToScripts();
    offerLooksToScripts();
    offerOnlineMatchesToScripts();
    offerServicesToScripts();
    offerFunctions("ConfigReader", {{"ReadCSV", readTable}});
    offerRecord<FootballerConfigItem>({method<&FootballerConfigItem::card>("card")});
    scriptSceneObjects = {refer, assign, find, fieldsWritten, describe, methodOfAll, shareAsset, takeAsset};
    offerNodesToScripts();
    offerManagerToScripts();
    offerWindowsToScripts();
    offerListsToScripts();
    offerToggleMenuToScripts();
    offerWidgetsToScripts();
    offerScoutingToScripts();
    offerDownloadsToScripts();
    offerConnectionsToScripts();
    offerLoginServersToScripts();
}
