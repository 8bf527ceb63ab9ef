#include "ui/windows/waiting.h"

#include "core/clock.h"
#include "platform/sdk.h"
#include "ui/framework/script_windows.h"
#include "ui/framework/windows.h"
#include "ui/widgets/marquee.h"
#include "ui/widgets/safe_area.h"
#include "ui/windows/main_model.h"
#include "ui/windows/matching.h"
#include "ui/windows/opening_video.h"
#include "ui/windows/signal_view.h"

using engine::Label;

void SplashWindow::show(std::function<void()> goOn) {
    UIManager& windows = UIManager::Singleton();
    if (SdkManager::getAppChannel() != "Kestrumcom") return windows.openOnTheWay(path, std::move(goOn));
    windows.openOnTheWay(ofPartner, [goOn = std::move(goOn)] { UIManager::Singleton().openOnTheWay(path, goOn); });
}

void SplashWindow::setParam(const std::any& param) {
    if (const auto* given = std::any_cast<std::function<void()>>(&param)) callback = *given;
}
void SplashWindow::onOpened() { logo = component<engine::Graphic>(0); }

void SplashWindow::onLateUpdate() {
    constexpr float second = 1, end = 3;
    mTimeCounter += frameClock.delta;
    const float t = mTimeCounter;
    logo->setDrawAlpha(t < second ? 0.5f + 0.5f * t : t < 2 * second ? 1 : t < end ? 0.5f + 0.5f * (end - t) : 0.5f);
    if (t < end || closed) return;
    const auto goOn = std::exchange(callback, {});
    closeSelf();
    if (goOn) goOn();
}

/// A script may tell something meanwhile.
void LoadingWindow::onOpened() {
    if (const ScriptTable tips = ScriptTable::ofScript("Loading/LoadingWindow")) showView<CSView>(context(), tips);
}

void LoadingWindow::onLateUpdate() {
    const float progress = mParam.progress ? mParam.progress() : 1;
    component<engine::SpritePicture>(0)->filled = progress;
    if (progress < 1 || closed || (mParam.mayClose && !mParam.mayClose())) return;
    const auto tell = mParam.closed;
    closeSelf();
    if (tell) tell();
}

void UpdateWindow::onOpened() {
    if (!mParam.content) return;
    bindProperty(*mParam.content, [this](const std::string& text) { component<Label>(1)->text = text; });
    bindProperty(*mParam.progress, [this](float share) { node(0)->setLocalScale({share, 1, 1}); });
    bindProperty(*mParam.txtProgress, [this](const std::string& text) { component<Label>(2)->text = text; });
    bindProperty(*mParam.visible, [this](bool isVisible) { node()->setActive(isVisible); });
    component<Label>(3)->text = mParam.zozizo;
}

void registerWaitingWindows() {
    for (const char* const sign : {SplashWindow::path, SplashWindow::ofPartner}) registerWindow<SplashWindow>(sign);
    registerWindow<LoadingWindow>(LoadingWindow::path);
    registerWindow<UpdateWindow>(UpdateWindow::path);
    registerWindow<Openning_Video>(Openning_Video::path);
    registerMatchingWindows();
    engine::registerType<SignalStrip>("SignalStrip");
    engine::registerType<IPhoneXAdaptive>("IPhoneXAdaptive");
    engine::registerType<ModelMainViewVisibleController>("ModelMainViewVisibleController");
    registerMarquee();
}
