#include "ui/widgets/feedback.h"

#include "core/clock.h"
#include "presentation/audio.h"

// ---- a little to the side ----

void UIOffseter::started() {
    if (!target) return setOn(false);
    initTransPosition = target->offset;
    curOffset = normalOffset;
}
void UIOffseter::put(vec2 offset) {
    if (!target || !initTransPosition) return;
    curOffset = offset;
    target->offset = *initTransPosition + offset;
}
void UIOffseter::everyFrame() {
    const vec2 to = wanted(normalOffset, highlightOffset, pressOffset, disableOffset), left = to - curOffset;
    const float far = length(left), step = speed * frameClock.delta;
    put(far <= step ? to : curOffset + left * (step / far));
}
void UIOffseter::switchedOff() { put(disableOffset); }

// ---- larger and smaller ----

void UIScaler::show() const {
    constexpr float least = 0.02f;                     // what nobody sees needs no new layout
    if (std::abs(target->localScale().x - curScale) > least) target->setLocalScale({curScale, curScale, 1});
}
void UIScaler::everyFrame() {
    if (!target) return;
    const float left = wanted(normalScale, highlightScale, pressScale, disableScale) - curScale;
    if (left == 0) return void(deletaTime = 0);
    curScale += std::copysign(std::min(curve.at(deletaTime) * speed * frameClock.delta, std::abs(left)), left);
    deletaTime = std::max(deletaTime, std::fmod(deletaTime + frameClock.delta, 1.0f));
    show();
}
void UIScaler::switchedOff() {
    if (!target) return;
    curScale = disableScale;
    show();
}

// ---- something else is seen, or heard ----

void PressShowGameObject::toggleGameObject(bool pressed) const {
    pressed |= defaultPressState;
    if (activeGameobjectWhenPressed) activeGameobjectWhenPressed->setActive(pressed);
    if (inactiveGameObjectWhenPressed) inactiveGameObjectWhenPressed->setActive(!pressed);
    if (pressed && activeAnimation && !activeAnimation->playing()) activeAnimation->play();
}

void UIClickSound::pointerClick(engine::Touch&) { AudioModule::Instance().playSound2D(soundID); }

void giveClickSounds(engine::Handle<engine::Node> instance) {
    const auto give = [](const auto& controls) {
        for (const auto& control : controls) if (!control->node->template get<UIClickSound>()) control->node->template add<UIClickSound>();
    };
    give(instance->all<engine::PushButton>(engine::Inactive::see));
    give(instance->all<engine::Switch>(engine::Inactive::see));
}

void registerFeedback() {
    engine::registerType<UIOffseter>("UIOffseter");
    engine::registerType<UIScaler>("UIScaler");
    engine::registerType<PressShowGameObject>("PressShowGameObject");
    engine::registerType<ClickShowGameObject>("ClickShowGameObject");
    engine::registerType<UIClickSound>("UIClickSound");
}
