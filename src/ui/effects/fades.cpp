#include "ui/effects/fades.h"

#include "core/clock.h"
#include "engine/device.h"
#include "engine/input.h"
#include "engine/ui_controls.h"
#include "resources/manager.h"
#include "scripting/script.h"
#include "ui/framework/windows.h"
#include "ui/windows/guidance.h"

using engine::Handle;
using engine::Node;

// ---- texts ----

void FadeOut::created() {
    text = node->get<engine::Label>();
    if (text) col = text->colour;
}

void FadeOut::FadeBegin(bool in) {
    const colour gone = col.withAlpha(0);
    startCol = in ? gone : col, endCol = in ? col : gone;
    processTime = in ? fadeIn : fadeOut;
    ft = in ? FadeType::In : FadeType::Out;
    startTime = frameClock.now;
    if (text) text->colour = startCol;
}

void FadeOut::everyFrame() {
    if (ft != FadeType::In && ft != FadeType::Out) return;
    const auto passed = float(frameClock.now - startTime);
    if (text) text->colour = lerp(startCol, endCol, processTime > 0 ? passed / processTime : 1);
    if (passed >= processTime) ft = ft == FadeType::In ? FadeType::WaitOut : FadeType::Stay;
}

// ---- everything below a node ----

UIFadeOut& UIFadeOut::of(Handle<Node> target) { return *GameObjectExtension::getOrAddComponent<UIFadeOut>(target); }
void UIFadeOut::created() { alpha = GameObjectExtension::getOrAddComponent<UIAlpha>(node); }

void UIFadeOut::fadeAuto(Handle<Node> target, float duration) {
    UIFadeOut& own = of(target);
    own.targetValue == 1 ? own.fadeOut(duration) : own.fadeIn(duration);
}

void UIFadeOut::fade(float to, float duration) {
    if (duration <= 0) return quickValue(to);
    setOn(true);
    speed = (to > 0 ? 1 : -1) / duration;
    targetValue = to;
}
void UIFadeOut::quickValue(float value) {
    setOn(false);
    targetValue = value;
    if (!alpha) alpha = GameObjectExtension::getOrAddComponent<UIAlpha>(node);
    alpha->Value = value;
}

void UIFadeOut::everyFrame() {
    if (!alpha || alpha->Value == targetValue) return;
    const float left = targetValue - alpha->Value, step = speed * frameClock.delta;
    if ((speed >= 0) != (left >= 0)) {
        XLogger::LogError("fadeout组件发生了异常的赋值");
        return setOn(false);
    }
    const bool isLast = std::abs(step) >= std::abs(left);
    alpha->Value = isLast ? targetValue : alpha->Value + step;
    if (isLast) setOn(false);
}

// ---- after a while ----

void UIAutoHide::everyFrame() {
    if (!hideWhileGetInput || !engine::input::anyDown()) return;
    if (notCheckInputMask) {
        const Handle<engine::Sheet> sheet = engine::sheetOf(*notCheckInputMask->node);
        const Handle<engine::Camera> camera = sheet ? sheet->usedCamera() : Handle<engine::Camera>();
        const std::optional<vec2> at = engine::toLocal(*notCheckInputMask, engine::input::mouse(), camera.get());
        if (at && notCheckInputMask->contains(*at)) return;
    }
    node->setActive(false);
}

void AutoDel::everyFrame() { if ((m_fDelDelay -= frameClock.delta) < 0) ResManger::Destroy(node); }

void AutoHide::takeAnimClipTime() {
    const Handle<engine::ClipPlayer> player = node->get<engine::ClipPlayer>();
    const std::vector<std::string> clips = player ? player->clips() : std::vector<std::string>();
    if (!clips.empty()) delay = player->clip(clips.front())->length;
}
void AutoHide::everyFrame() { if ((left -= frameClock.delta) < 0) node->setActive(false); }

// ---- backgrounds ----

void UIAspectRatio::started() {
    if (auto* const windows = dynamic_cast<Windows*>(&UIManager::Singleton()))
        listening = windows->onScreenResolutionChanged.add([this] { fit(); });
    fit();
}

/// The box reaches beyond the screen where the picture is larger than the screen.
void UIAspectRatio::fit() {
    if (const Handle<engine::SpritePicture> picture = node->get<engine::SpritePicture>()) picture->keepAspect = true;
    const Handle<engine::FitAspect> fitter = GameObjectExtension::getOrAddComponent<engine::FitAspect>(node);
    const bool isNarrow = float(engine::screen().width) / float(engine::screen().height) < float(imgWidth) / float(imgHeight);
    fitter->fromHeight = isNarrow;
    fitter->ratio = isNarrow ? 3 : 1;
    node->box()->offset = vec2{};
    node->box()->extra = vec2{};
}

// ---- hints and guides ----

void FunctionTips2::started() {
    if (const Handle<engine::PushButton> button = node->get<engine::PushButton>()) pressed = button->clicked.add([this] { tell(); });
    if (const Handle<engine::Switch> toggle = node->get<engine::Switch>())
        switched = toggle->changed.add([this](bool isOn) { if (isOn) tell(); });
}
void FunctionTips2::tell() const { callService("NoticeService", "CheckFunctionTips", functionID); }

void FunctionTips::started() {
    FunctionTips2::started();
    GuidanceModule::Instance().CheckFirstOpenGuide(functionID, delay);
}
void FunctionTips::tell() const { if (functionID >= 1) callService("NoticeService", "CheckSpecialFunctionTips", functionID); }

void CheckNewGuide::everyFrame() {
    constexpr double interval = 2;
    if (Clock::real() - lastTime < interval) return;
    lastTime = Clock::real();
    if (obj) obj->setActive(callService<bool>("GuidanceService", "CheckNewGuide", newGuideID).value_or(false));
}
