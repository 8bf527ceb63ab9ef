#pragma once
// Windows that show figures draw their background on the model stage, behind the figures.
#include "core/event.h"
#include "engine/ui_graphic.h"
#include "ui/effects/tilt.h"

/// Its sprite becomes the stage's background while its window is open. On the window itself it shows nothing.
struct UIModelBG : engine::SpritePicture {
    std::vector<engine::Handle<engine::SpritePicture>> childImage;     ///< these go onto the stage too
    void created() override;
    void started() override;
    void everyFrame() override;
    void switchedOn() override;
    void switchedOff() override;
    void ending() override;
    void fill(engine::FlatMesh&) override {}
    void OnBattleEnter();
    FIELDS_WITH_BASE(UIModelBG, engine::SpritePicture, childImage)

  private:
    struct BGData { engine::Handle<UIModelBG> bg; engine::Handle<UIGyroRotaterY> gyro; };
    static inline std::vector<BGData> bgs;             // the newest is seen
    void mergeImages();
    void show(engine::Handle<UIGyroRotaterY> gyro) const;
    std::vector<engine::Handle<engine::ShownSprite>> childRender;
    Connection battle;
};

/// On a copy on the stage: follows a picture of the window whose sprites play.
struct UIModelBGEx_SRSequence : engine::Component {
    engine::Handle<engine::SpritePicture> src;
    void everyFrame() override;
    FIELDS(UIModelBGEx_SRSequence, src)
};

/// Keeps something on the stage where its picture is on the screen.
struct UIModelBGPosSync : engine::Component {
    engine::Handle<engine::Node> target;
    void started() override { if (!target) setOn(false); }
    void everyFrame() override;
    void switchedOn() override;
    void switchedOff() override { battle = {}; }
    FIELDS(UIModelBGPosSync, target)

  private:
    Connection battle;
};

/// When a match begins its window keeps a photograph of the stage, until the match is there.
struct UIBattleBG : engine::Component {
    void addCallback(std::function<void()> then) { callbacks.push_back(std::move(then)); }
    void OnBattleEnter();
    void switchedOn() override;
    void switchedOff() override { battle = {}; }

  private:
    std::vector<std::function<void()>> callbacks;
    Connection battle;
};
