#include "ui/framework/markers.h"

#include "core/timers.h"
#include "engine/animation.h"
#include "resources/settings.h"
#include "ui/framework/ui_manager.h"

std::string GetLocalizedText(const std::string& key) {
    return LocalizationDataModule::Instance().GetLocalizedText(key);
}

void UIWindowIsClosed::created() { UIManager::Singleton().hideCanvas(); }

void UILocalization::created() {
    for (Data& each : components)
        if (each.textComponent) each.textComponent->text = GetLocalizedText(each.localization_key);
}

// ---- loading ----

void UILoadingAction::Listen(const std::string& winName) {
    LoadingAction = [self = engine::Handle<UILoadingAction>(this)](float progress) {
        if (self && self->HookProgress) self->HookProgress(progress);
    };
    LoadingWinName = winName;
}

void UILoadingAction::ending() {
    HookProgress = {};
    LoadingAction = {};
}

void UILoadingAction::CheckAndClose() {
    if (!LoadingWinName.empty()) UIManager::Singleton().close(std::exchange(LoadingWinName, {}));
}

// ---- the way out ----

void UIAnimator::SetTrigger(const std::string& trigger) {
    if (const engine::Handle<engine::ClipPlayer> player = node->get<engine::ClipPlayer>()) player->trigger(trigger);
}

void UIAnimator::onClose(std::function<void()> callback) {
    constexpr double still = 0.3;                      // seconds without input, so that nobody presses what is going
    mCallback = std::move(callback);
    mTimeCounter = 0;
    SetTrigger("Exit");
    UIManager::Singleton().enableInput(false, true);
    XTimeManager::Singleton().delayCallUnscale(still, [] { UIManager::Singleton().enableInput(true, true); });
}

void UIAnimator::onResRecycle() {
    if (const auto callback = std::exchange(mCallback, {})) callback();
}

void UIAnimator::everyFrame() {
    constexpr float longest = 2;
    if (!mCallback) return;
    mTimeCounter += frameClock.delta;
    if (mTimeCounter < longest) return;
    XLogger::LogErrorFormat("UI退出动画错误,超过两秒没有退出:{0}", node->name);
    onResRecycle();
}

void registerUIMarkers() {
    engine::registerType<UILayer>("UILayer");
    engine::registerType<UIGroup>("UIGroup");
    engine::registerType<UIParam>("UIParam");
    engine::registerType<UILanguage>("UILanguage");
    engine::registerType<UIWidth>("UIWidth");
    engine::registerType<ScriptLink>("ScriptLink");
    engine::registerType<UIRaycastTargetTest>("UIRaycastTargetTest");
    engine::registerType<UINeedCamera>("UINeedCamera");
    engine::registerType<UIHideBackWindow>("UIHideBackWindow");
    engine::registerType<UICloseNotHide>("UICloseNotHide");
    engine::registerType<UIIgnoreEventDelayCall>("UIIgnoreEventDelayCall");
    engine::registerType<UIViewNotHideModel>("UIViewNotHideModel");
    engine::registerType<UIWindowIsClosed>("UIWindowIsClosed");
    engine::registerType<UILocalization>("UILocalization");
    engine::registerType<UILoadingAction>("UILoadingAction");
    engine::registerType<UIAnimator>("UIAnimator").call("onResRecycle", &UIAnimator::onResRecycle).call("SetTrigger", &UIAnimator::SetTrigger);
}
