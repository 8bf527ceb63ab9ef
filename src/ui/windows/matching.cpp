#include "ui/windows/matching.h"

#include "core/format.h"
#include "core/timers.h"
#include "net/services/matchmaking.h"
#include "ui/framework/windows.h"

void OnlineMatchingWaiting::onAddListeners() {
    onClick(0, [] { MatchService::reqCancelMatch([] { UIManager::Singleton().close(path); }); });
}

void OnlineMatchingWaiting_Timeout::onAddListeners() {
    onClick(0, [this] { closeSelf(); });
}

void OnlineMatchingWaiting_Timeout::onOpened() {
    showTime();
    if (param.countdown < 1) return closeSelf();
    timerId = XTimeManager::Singleton().intervalCallUnscale(1, [this] {
        --param.countdown;
        showTime();
        if (param.countdown <= 1) closeSelf();
    });
}
void OnlineMatchingWaiting_Timeout::onClose() {
    if (timerId) XTimeManager::Singleton().cancelCall(std::exchange(timerId, 0));
}

void OnlineMatchingWaiting_Timeout::showTime() {
    const int seconds = std::max(param.countdown, 0);
    component<engine::Label>(1)->text = formatText("{0:D2}:{1:D2}", seconds / 60, seconds % 60);
}

void registerMatchingWindows() {
    registerWindow<OnlineMatchingWaiting>(OnlineMatchingWaiting::path);
    registerWindow<OnlineMatchingWaiting_Timeout>(OnlineMatchingWaiting_Timeout::path);
}
