#pragma once
// What full matches and coach matches show alike: sounds, and cuts between two scenes.
#include "presentation/audio.h"
#include "presentation/picture_cover.h"
#include "resources/settings.h"

/// `Audience`: that of one of them.
template <class Audience> struct SceneOnScreen : Audience {
    std::unique_ptr<PictureCover> cover;               ///< while there is a match

    void playSound2D(int sound) override { AudioModule::Instance().playSound2D(sound); }
    void playCrowd(int song) override { AudioModule::Instance().playCrowd(song); }
    void playMusic(int music) override {
        AudioModule& audio = AudioModule::Instance();
        GameSettingModule::Instance().enableBattleSound() ? audio.playBGM(music) : audio.setBGMEnable(false);
    }
    void coverPicture(bool black) override { if (cover) cover->cover(black); }
    void photographPicture() override {
        if (!cover) return;
        cover->photograph(seenBy());
        allowTouches(false);
    }
    void fadePhotograph(XNumber left) override {
        if (cover) cover->fadePhotograph(float(left));
        if (left <= 0) allowTouches(true);
    }

  protected:
    /// What the windows of a full match show under a photograph is not what lies there: meanwhile nobody presses it.
    virtual void allowTouches(bool /*allowed*/) {}
    void uncover() {                                   ///< the match ends
        if (cover && cover->hasPhotograph()) allowTouches(true);
        cover = nullptr;
    }
    virtual engine::Handle<engine::Camera> seenBy() const = 0;     ///< the camera that shows the match now
};
