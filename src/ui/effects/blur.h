#pragma once
// A blurred picture of what lies behind a window, on the texture picture beside it. Then nothing behind need be drawn.
//
//     "components": [ {"type": "Box", ...}, {"type": "TexturePicture"}, {"type": "BlurImage"} ]
#include "engine/ui_graphic.h"

ENUM(BlurType, StandardGauss, SgxGauss)

/// What both kinds share. Where pictures cannot be blurred, a dark veil lies there instead.
struct BlurEffect : engine::Component {
    colour blurColor{0.5f, 0.5f, 0.5f, 1};             ///< tints the picture
    int downsample = 0;                                ///< halves it so many times
    float blurSize = 1;
    int blurIterations = 3;
    BlurType blurType = BlurType::StandardGauss;

    bool CheckResources();
    void created() override;
    FIELDS(BlurEffect, blurColor, downsample, blurSize, blurIterations, blurType)

  protected:
    engine::Asset<engine::Target> blurred(const engine::Asset<engine::Target>& source);
    void show(engine::Asset<engine::Texture>);         ///< none: it is hidden
    void showVeil();
    void forgetMaterial();
    engine::Handle<engine::TexturePicture> rawImage;

  private:
    engine::Asset<engine::Material> blurMaterial;
};

/// Blurs once, when its window opens, or in every frame.
struct BlurImage : BlurEffect {
    bool needUpdate = false;
    bool useMatchSceneCamera = false;                  ///< the match alone, without windows
    bool hideBackWindow = true;                        ///< windows behind it are not drawn any more
    float sizeValue = 2;                               ///< for the picture's own material, as "_Size"

    engine::Asset<engine::Target> ProcessRenderImage(engine::Asset<engine::Target> source) { return blurred(source); }
    void photographAnew() { texture = nullptr, switchedOn(); }
    void created() override;
    void switchedOn() override;
    void everyFrame() override;
    void switchedOff() override;
    FIELDS_WITH_BASE(BlurImage, BlurEffect, needUpdate, useMatchSceneCamera, hideBackWindow, sizeValue)

  private:
    engine::Asset<engine::Target> photograph() const;
    engine::Asset<engine::Texture> texture;
};

/// Keeps its picture and blurs it anew whenever a number changes: for windows that blur little by little.
struct BlurImageDynamic : BlurEffect {
    void switchedOn() override;
    void everyFrame() override;
    void switchedOff() override;

  private:
    engine::Asset<engine::Target> sourceTex;
    int curDownsample = -1, curBlurIterations = -1;    // of the last blur
    float curBlurSize = -1;
};
