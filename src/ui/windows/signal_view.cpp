#include "ui/windows/signal_view.h"

#include <ctime>

#include "core/colour_text.h"
#include "core/date_text.h"
#include "core/format.h"
#include "modules/lobby/player.h"
#include "net/services/battle_room.h"
#include "resources/pictures.h"
#include "scripting/script.h"

using engine::device::Network;

std::string SignalView::iconOf(int milliseconds, Network network) {
    const bool isWireless = network != Network::unknown;  // phones call their own net unknown
    const int quality = network == Network::none || milliseconds > 200 ? 3 : milliseconds > 100 ? 2 : 1;
    return formatText("icon_signal_{0}{1}", isWireless ? 1 : 2, quality);
}

SignalView::Level SignalView::levelOf(int percent) {
    constexpr colour high = ColorExtension::rgb2color(198, 255, 43), middle = ColorExtension::rgb2color(255, 193, 43),
                     low = ColorExtension::rgb2color(255, 93, 43);
    const float filled = percent > 80 ? 1 : percent > 60 ? 0.8f : percent > 40 ? 0.6f : percent > 20 ? 0.4f : 0.2f;
    return {filled, percent > 40 ? high : percent > 20 ? middle : low};
}

void SignalView::onAddListeners() {
    onClick(-1, [] { isOnDetail.setProperty(!isOnDetail.getProperty()); });
}

void SignalView::onOpened() {
    bindProperty(isOnDetail, [this](bool isShown) { node(detail)->setActive(isShown); });
    BattleService& battle = BattleService::Singleton();
    bindProperty(battle.isConnected() ? battle.pingDelay : GamePlayerModule::Instance().delay,
                 [this](int milliseconds) { showDelay(milliseconds); });
}

void SignalView::showDelay(int milliseconds) {
    constexpr int longest = 999;
    const Network network = engine::device::network();
    const int shown = network == Network::none ? longest : std::min(milliseconds, longest);
    component<engine::Label>(delay)->text = formatText(GetLocalizedText("CODETEXT_MILLISECOND"), shown);
    for (const Part icon : {signal, smallSignal})
        component<engine::SpritePicture>(icon)->sprite = GetSprite(iconOf(shown, network));
    showPhone();
}

static std::time_t minuteNow() { return std::time(nullptr) / 60; }
void SignalView::onLateUpdate() { if (minuteNow() != shownMinute) showPhone(); }

void SignalView::showPhone() {
    shownMinute = minuteNow();
    const float share = engine::device::battery();
    const int percent = share < 0 ? 100 : int(share * 100);  // computers have none
    const Level level = levelOf(percent);
    component<engine::Label>(batteryText)->text = std::to_string(percent);
    component<engine::SpritePicture>(battery)->filled = level.filled;
    component<engine::SpritePicture>(battery)->colour = level.tint;
    node(charging)->setActive(engine::device::charging());
    const std::string now = dateText("HH:mm");
    component<engine::Label>(clock)->text = now.starts_with('0') ? now.substr(1) : now;
}

// ---- in any template ----

/// Its own view asks it again.
void SignalStrip::viewBegins() {
    if (view) return;
    view = std::make_unique<SignalView>();
    view->onCreated(node->get<UIContext>(), nullptr);
}
void SignalStrip::lateFrame() { if (view) view->LateUpdate(); }
void SignalStrip::viewEnds() {
    if (const auto ended = std::exchange(view, nullptr)) ended->onRecycle();
}
