#include "ui/windows/opening_video.h"

#include "config/preferences.h"
#include "presentation/audio.h"

void Openning_Video::onCacheComponents() {
    const auto pictures = node(background)->all<engine::Graphic>(engine::Inactive::see);
    if (!pictures.empty()) bgColor = pictures.front()->colour;
}

void Openning_Video::paintBackground(colour to) {
    for (const auto& picture : node(background)->all<engine::Graphic>(engine::Inactive::see)) picture->colour = to;
}

/// Who has never seen it can only leave it out where the template says so.
void Openning_Video::onOpened() {
    XPlayerPrefs& preferences = XPlayerPrefs::Singleton();
    if (!std::exchange(preferences.canPassOpenning, true)) {
        component<engine::PushButton>(skip)->usable = bool(node()->get<UIParam>());
        preferences.save();
    }
    paintBackground(colour::black());
    const auto video = component<UICameraVideo>(film);
    listen(video->onPlayEnd, [this] { end(); });
    onClick(skip, [video] { video->Stop(); });
    if (!video->Play("openning")) end();
}

void Openning_Video::end() {
    paintBackground(bgColor);
    node(skip)->setActive(false);
    constexpr int music = 20;                          // it plays on behind the login
    AudioModule::Instance().OnGameStart();             // the other modules wait until the window is gone
    AudioModule::Instance().playBGM(music);
    closing.set(component<UICameraVideo>(film)->fadeAlpha, [this] { closeSelf(); });
    node(film)->setActive(false);
}

void Openning_Video::onClose() {
    closing.cancel();
    if (const auto goOn = std::exchange(callback, nullptr)) goOn();
}
