#include "ui/effects/window_parts.h"

#include "engine/ui_box.h"
#include "presentation/audio.h"
#include "resources/manager.h"

void UIWindowOpenSound::switchedOn() { AudioModule::Instance().playSound2D(soundId); }
void UIWindowSound::play(Type moment) const {
    for (const Unit& sound : sounds) if (sound.type == moment) AudioModule::Instance().playSound2D(sound.soundId);
}

engine::Handle<engine::Node> UICustomNumber::loadNumber(const std::string& text) {
    const engine::Handle<engine::Node> digit = ResManger::loadGameObject(templateNamePrefix + text);
    if (!digit) return {};
    digit->name = text;
    digit->setParent(node, engine::Keep::local);
    digit->setLocal({}, {});
    digit->setLocalScale(vecOne);
    return digit;
}

void UICustomNumber::setNumber(int number) {
    for (const engine::Handle<engine::Node>& digit : std::exchange(shown, {})) if (digit) ResManger::Destroy(digit);
    if (number < 0) return;
    float width = 0;
    for (const char digit : std::to_string(number))
        if (const engine::Handle<engine::Node> made = loadNumber(std::string(1, digit))) {
            shown.push_back(made);
            width += made->box()->size().x;
        }
    float x = -width / 2;
    for (const engine::Handle<engine::Node>& digit : shown) {
        const float wide = digit->box()->size().x;
        digit->setLocalPosition({x + wide / 2, 0, 0});
        x += wide;
    }
}
