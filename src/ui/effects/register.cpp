#include "ui/effects/register.h"

#include "presentation/audio.h"
#include "scripting/script_class.h"
#include "ui/effects/blur.h"
#include "ui/effects/colours.h"
#include "ui/effects/fades.h"
#include "ui/effects/films.h"
#include "ui/effects/groups.h"
#include "ui/effects/language.h"
#include "ui/effects/masks.h"
#include "ui/effects/model_background.h"
#include "ui/effects/motions.h"
#include "ui/effects/pictures.h"
#include "ui/effects/rich_text.h"
#include "ui/effects/shapes.h"
#include "ui/effects/states.h"
#include "ui/effects/tilt.h"
#include "ui/effects/window_parts.h"
#include "ui/framework/script_component.h"
#include "ui/framework/view.h"
#include "ui/widgets/feedback.h"

/// Only pictures that were drawn, not loaded, can be blurred.
static engine::Asset<engine::Texture> blurred(engine::Handle<BlurImage> by, const engine::Asset<engine::Texture>& picture) {
    const auto drawn = std::dynamic_pointer_cast<engine::Target>(picture);
    return drawn ? engine::Asset<engine::Texture>(by->ProcessRenderImage(drawn)) : picture;
}

/// So that designers see some badges.
template <int count> static void showBadges(engine::Handle<UIChildrenSprite> row) {
    row->setSprites(count == 3 ? std::vector<std::string>{"LW", "RW", "ST"} : std::vector<std::string>{"LWB", "RW", "ST", "CDM"}, {});
}
static engine::Handle<engine::Node> badgePattern(engine::Handle<UIChildrenSprite> row) { return row->pattern; }
static void setBadgePattern(engine::Handle<UIChildrenSprite> row, engine::Handle<engine::Node> pattern) { row->pattern = pattern; }

static void offerToScripts() {
    offerRecord<ColorImage::Colors>({}, "ColorImage.Colors");
    offerComponent<ColorImage>({method<&ColorImage::setNewValue>("setNewValue"), method<&ColorImage::setNewRightTopValue>("setNewRightTopValue"),
                                method<&ColorImage::MarkDirty>("MarkDirty"), method<&ColorImage::MarkDirty>("ModifyMesh")});
    offerComponent<HexagonImage>({method<&HexagonImage::SetValue>("SetValue"), method<&HexagonImage::MarkDirty>("ModifyMesh")});
    offerComponent<BlurEffect>({method<&BlurEffect::CheckResources>("CheckResources")});
    offerComponent<BlurImage>({method<&blurred>("ProcessRenderImage")});
    offerComponent<UIAlpha>({method<&UIAlpha::getGraphics>("getGraphics")});
    offerComponent<UIColor>({method<&UIColor::toGetGraphAgain>("toGetGraphAgain"), method<&UIColor::RefreshColor>("RefreshColor")});
    offerComponent<UIMultiColor>({method<&UIMultiColor::setColor>("setColor"), method<&UIMultiColor::setEnable>("setEnable")});
    offerComponent<UIMultiSprite>({method<&UIMultiSprite::setSprite>("setSprite"), method<&UIMultiSprite::setEnable>("setEnable"),
                                   withoutEffect("onExportTemplate")});
    offerComponent<UIMultiText>({method<&UIMultiText::setText>("setText"), method<&UIMultiText::setEnable>("setEnable")});
    offerComponent<UIChildrenSprite>({method<&UIChildrenSprite::setSprites>("setSprites"), method<&showBadges<3>>("test01"),
                                      method<&showBadges<4>>("test02"), withoutEffect("autoSet"), withoutEffect("onExportTemplate")},
                                     {property<&badgePattern, &setBadgePattern>("template")});
    offerComponent<UIStar>({method<&UIStar::setValue>("setValue"), withoutEffect("Awake")});
    offerComponent<UISequeueImage>({method<&UISequeueImage::Play>("Play"), method<&UISequeueImage::sortSpritesByName>("sortSpritesByName")});
    offerComponent<AnimojiViewer>({method<&AnimojiViewer::play>("play")});
    offerComponent<UIAnimationEvent>({method<&UIAnimationEvent::SetBeginCallback>("SetBeginCallback"),
                                      method<&UIAnimationEvent::SetEndCallback>("SetEndCallback"),
                                      method<&UIAnimationEvent::SetFrameCallback>("SetFrameCallback")});
    offerComponent<UIVideo>({method<&UIVideo::Load>("Load"), method<&UIVideo::Play>("Play"), method<&UIVideo::Stop>("Stop")});
    offerComponent<UIVideoUrl>({method<&UIVideoUrl::Play>("Play")});
    offerComponent<UIAutoRenderTexture>({method<&UIAutoRenderTexture::Render>("Render"),
                                         method<&UIAutoRenderTexture::RenderOneFrame>("RenderOneFrame")});
    offerComponent<UICustomNumber>({method<&UICustomNumber::setNumber>("setNumber")});
    offerFunctions("UIVisible", {method<&UIVisible::setRegion>("setRegion")});
}

#define REGISTER(_, Type) engine::registerType<Type>(#Type);

void registerEffects() {
    EACH(REGISTER, , ColorImage, UIGradient, UIMultiGradient, UITextGradientMaskEx, UITextGradientMask, HexagonImage, UIMeshMod,
         UIMeshAnimation, UIFadeShadow, UIAlpha, UIFlicker, UICustomMaterial, UIColor, UIDark, UIGray, FadeMask, UnMask,
         UIParticleSystem, PolygonArea, NonRectangularButtonImage, UIGrid, BlurImage, BlurImageDynamic, UIDissolvedImage,
         ImageWithChannelAlpha, UIWrapRawImage, UIEffectDown, UICrossFadeColor, UISeqLoadSprite, UISeqRawImageUV,
         UISequeueImage, AnimojiViewer, ImageSwitcher, UIMultiColor, UIMultiSprite, UIMultiSpriteByStr, UIMultiText,
         UIChildrenSprite, UIStar, UICircleSliderFrameLines, MultiLanguageTextHelper, ZhcnVisible, UIVisible,
         EmojiTextEffect, ImageText, UITextSelfAdaption, BillBoardText3D, UIGyroManager, UIGyroRotaterY, UINeedGyro,
         RotateAnimation, UIPlayAnimation, UIRotate, UIAutoRotation, ShakeCamera, SimpleDoPath, UIAutoEnable, FadeOut,
         UIFadeOut, AutoVolumeDisappear, UIAutoHide, AutoDel, AutoHide, UIAspectRatio, FunctionTips, FunctionTips2,
         CheckNewGuide, BehaviourEvent, UIVideo, UIVideoUrl, UICameraVideo, UIAutoRenderTexture, UIWindowOpenSound,
         UIWindowSound, UICustomNumber, UIModelBG, UIModelBGEx_SRSequence, UIModelBGPosSync, UIBattleBG, LuaComponent)
    engine::registerType<UIAnimationEvent>("UIAnimationEvent").call("onBegin", &UIAnimationEvent::onBegin)
        .call("onEnd", &UIAnimationEvent::onEnd).call("onFrame", &UIAnimationEvent::onFrame);
    engine::componentType<engine::TouchArea>().alsoNamed("EmptyImage");
    dealWithMultiLanguageText = [](engine::Handle<engine::Node> loaded) {
        localizeTemplate(loaded);
        giveClickSounds(loaded);
    };
    [[maybe_unused]] static const bool offered = (offerToScripts(), true);
}
