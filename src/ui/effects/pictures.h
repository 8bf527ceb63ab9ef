#pragma once
// Pictures that do something: they dissolve, glide, answer a finger, or play one frame after another.
#include "core/event.h"
#include "engine/animation.h"
#include "engine/ui_controls.h"
#include "scripting/script.h"

// ---- looks ----

/// Crumbles away as `dissolveValue` goes from 0 to 1, darker parts of `dissolveTex` first.
struct UIDissolvedImage : engine::SpritePicture {
    engine::Asset<engine::Texture> dissolveTex;
    float dissolveValue = 0;
    void started() override;
    void lateFrame() override;
    void ending() override;
    void fill(engine::FlatMesh&) override;
    FIELDS_WITH_BASE(UIDissolvedImage, engine::SpritePicture, dissolveTex, dissolveValue)

  private:
    void checkTexture();
    float tempValue = 0;
    engine::Asset<engine::Material> m_Material;
};

/// A picture from a sheet whose every second row says how opaque the one below it is.
struct ImageWithChannelAlpha : engine::Component {
    int rowNum = 16, columnNum = 16;
    engine::Asset<engine::Material> material;          ///< none: one is made
    void created() override;
    void ending() override;
    FIELDS(ImageWithChannelAlpha, rowNum, columnNum, material)
};

/// The texture beside it glides, by so many of its widths and heights a second.
struct UIWrapRawImage : engine::Component {
    vec2 offset;
    void started() override { if (offset == vec2{}) setOn(false); }
    void everyFrame() override;
    FIELDS(UIWrapRawImage, offset)
};

// ---- fingers ----

/// Plays an effect where a finger presses.
struct UIEffectDown : engine::Component {
    engine::Handle<engine::ClipPlayer> animation;
    void started() override;
    void pointerDown(engine::Touch&) override;
    void pointerUp(engine::Touch&) override;
    void switchedOff() override;
    FIELDS(UIEffectDown, animation)
};

/// Many graphics change their colours together, as those of a button do.
struct UICrossFadeColor : engine::Component {
    ENUM_INSIDE(SelectionState, Normal, Highlighted, Pressed, Disabled)
    colour normalColor = colour::white(), highlightedColor = colour::white(), pressedColor = colour::white(), disabledColor = colour::white();
    float fadeDuration = 0.1f;
    std::vector<engine::Handle<engine::Graphic>> targetGraphics;
    bool interactable = true;

    SelectionState state() const { return currentSelectionState; }
    void pointerDown(engine::Touch& touch) override { isPointerDown = true, evaluate(&touch); }
    void pointerUp(engine::Touch& touch) override { isPointerDown = false, evaluate(&touch); }
    void pointerEnter(engine::Touch& touch) override { isPointerInside = true, evaluate(&touch); }
    void pointerExit(engine::Touch& touch) override { isPointerInside = false, evaluate(&touch); }
    void pointerSelect(engine::Touch&) override { hasSelection = true, evaluate(nullptr); }
    void pointerDeselect(engine::Touch&) override { hasSelection = false, evaluate(nullptr); }
    void switchedOn() override { currentSelectionState = hasSelection ? SelectionState::Highlighted : SelectionState::Normal; }
    FIELDS(UICrossFadeColor, normalColor, highlightedColor, pressedColor, disabledColor, fadeDuration, targetGraphics, interactable)

  private:
    void evaluate(const engine::Touch* finger);        // none: the selection has changed
    bool isHighlighted(const engine::Touch* finger) const;
    SelectionState currentSelectionState = SelectionState::Normal;
    bool isPointerInside = false, isPointerDown = false, hasSelection = false;
};

// ---- frame by frame ----

/// Long films: each picture is loaded when its time comes.
struct UISeqLoadSprite : engine::Component {
    struct SpriteData {
        std::string spriteName;
        bool usePivot = false;
        vec2 pivot;
        bool usePreserveAspect = false, preserveAspect = false;
        FIELDS(SpriteData, spriteName, usePivot, pivot, usePreserveAspect, preserveAspect)
    };
    std::vector<SpriteData> spriteDatas;
    int loopCount = 1;                                 ///< below 1: for ever
    engine::Handle<engine::Node> hideObjectWhenLoopEnd;
    int delayFrames = 0;                               ///< of the film, before it begins
    int fps = 30;
    void created() override;
    void switchedOn() override;
    void everyFrame() override;
    void switchedOff() override;
    FIELDS(UISeqLoadSprite, spriteDatas, loopCount, hideObjectWhenLoopEnd, delayFrames, fps)

  private:
    void next();
    engine::Handle<engine::SpritePicture> target;
    int curIndex = -1, curLoop = 1, leftDelayFrames = 0;
    bool inactive = false;
    float frameCountdown = 0;
};

/// The cells of one texture in turn, row by row from the bottom, or from the top.
struct UISeqRawImageUV : engine::Component {
    int row = 1, column = 1;
    int fps = 30;
    int totalFps = 0;                                  ///< so many cells make a round; below 1: all
    bool flip = false;                                 ///< from the top
    void switchedOn() override;
    void everyFrame() override;
    FIELDS(UISeqRawImageUV, row, column, fps, totalFps, flip)

  private:
    void show();
    double lastUpdateTime = 0;
    int curIndex = 1, cell = 0;
};

/// A few sprites in turn. It rests on the first one while the button above it cannot be pressed.
struct UISequeueImage : engine::Component {
    std::vector<engine::Asset<engine::Sprite>> sprites;
    int playTimes = 0;                                 ///< rounds left, unless it goes on for ever
    bool isLoop = true;
    float intervalTime = 1;
    ScriptFunction stopCallback;                       ///< once, when the rounds are over

    void Play(bool loop, int times);
    void sortSpritesByName();
    void created() override;
    void started() override;
    void lateFrame() override;
    void ending() override { stopCallback = {}; }
    FIELDS(UISequeueImage, sprites, playTimes, isLoop, intervalTime, stopCallback)

  private:
    engine::Handle<engine::SpritePicture> img;
    engine::Handle<engine::PushButton> referBtn;
    float timeCounter = 0;
    size_t index = 0;
};

/// A moving emoji: a sheet of cells, each with its opacity in the cell above it.
struct AnimojiViewer : engine::Component {
    int row = 1, column = 1, fps = 24;
    int frameCount = 1;                                ///< 0: all cells
    std::string texturePath;
    void play(const std::string& path, int rowNum, int columnNum, int framesPerSecond, int frames);
    void created() override;
    void switchedOn() override;
    void everyFrame() override;
    void switchedOff() override;
    void ending() override;
    FIELDS(AnimojiViewer, row, column, fps, frameCount, texturePath)

  private:
    void toPlay();
    void put(engine::Graphic&) const;
    void show(int frame);
    engine::Handle<engine::TexturePicture> rawImg;
    engine::Asset<engine::Material> material;
    Connection watching;
    double lastUpdateTime = 0;
    int curIndex = 1;
    engine::Area oldRect;
};

/// Pictures that take turns, such as advertisements. All of them change together.
struct ImageSwitcher : engine::Component {
    std::vector<engine::Asset<engine::Sprite>> sprites;
    float interval = 10;
    void showImage();
    void created() override;
    void switchedOn() override { showImage(); }
    void everyFrame() override;
    FIELDS(ImageSwitcher, sprites, interval)

  private:
    static inline double lastSwitchTime = 0;
    static inline int curIndex = 0;
};
