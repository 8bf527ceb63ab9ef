#include "ui/effects/pictures.h"

#include <cstdlib>

#include "core/clock.h"
#include "engine/extensions.h"
#include "resources/manager.h"
#include "ui/effects/groups.h"
#include "ui/framework/view.h"

using engine::Area;
using engine::Asset;
using engine::Graphic;
using engine::Handle;
using engine::Material;
using engine::SpritePicture;
using engine::TexturePicture;

// ---- looks ----

void UIDissolvedImage::checkTexture() {
    if (dissolveTex) engine::MaterialExtension::setTexture(*m_Material, "_DissTex", dissolveTex);
}
void UIDissolvedImage::started() {
    m_Material = ResManger::newMaterial(ResManger::FindShader("UI/Dissolve"));
    m_Material->name = "UIDissolvedImage.31";
    material = m_Material;
    checkTexture();
}
void UIDissolvedImage::lateFrame() {
    if (!m_Material) return;
    checkTexture();
    if (dissolveValue != tempValue) m_Material->set("_Clip", tempValue = dissolveValue);
}
void UIDissolvedImage::ending() { if (m_Material) ResManger::unloadMaterial(std::exchange(m_Material, nullptr)); }

/// The pattern lies over the whole picture, wherever that is in its sheet.
void UIDissolvedImage::fill(engine::FlatMesh& mesh) {
    SpritePicture::fill(mesh);
    const Area from = sprite() ? sprite()->uv() : Area{};
    if (from.width == 0 || from.height == 0) return;
    for (engine::Vertex& each : mesh.vertices) each.uv[1] = {(each.uv[0].x - from.x) / from.width, (each.uv[0].y - from.y) / from.height};
}

static constexpr const char* useChannelAlpha = "USE_CAHNNEL_ALPHA_ON";

void ImageWithChannelAlpha::created() {
    if (!material) {
        material = ResManger::newMaterial(ResManger::FindShader("Custom/Image_ChannelAlpha"));
        material->name = "Image_ChannelAlpha";
        material->keyword(useChannelAlpha, true);
        material->set("_Row", rowNum);
        material->set("_Column", columnNum);
    }
    if (const Handle<Graphic> graphic = node->get<Graphic>()) graphic->material = material;
    ResManger::refMaterial(material, false);
}
void ImageWithChannelAlpha::ending() { if (material) ResManger::unloadMaterial(material); }

void UIWrapRawImage::everyFrame() {
    const Handle<TexturePicture> image = node->get<TexturePicture>();
    if (!image) return;
    Area part = image->part;
    part.x += frameClock.delta * offset.x, part.y += frameClock.delta * offset.y;
    if (part.x >= 2) part.x = 0;
    if (part.y >= 2) part.y = 0;
    image->part = part;
}

// ---- fingers ----

void UIEffectDown::started() {
    if (!animation) return;
    animation->node->setActive(true);
    animation->node->setLocalScale({});
}
void UIEffectDown::pointerDown(engine::Touch&) {
    if (!animation) return;
    animation->node->setLocalScale(vecOne);
    const std::vector<std::string> clips = animation->clips();
    if (!clips.empty()) animation->setMode(animation->clip(clips.front())->mode);
    animation->play();
}
/// The round that runs is the last one; what it leaves stays to be seen.
void UIEffectDown::pointerUp(engine::Touch&) { if (animation && !animation->clips().empty()) animation->setMode(engine::PlayMode::once); }
void UIEffectDown::switchedOff() { if (animation) animation->node->setLocalScale({}); }

bool UICrossFadeColor::isHighlighted(const engine::Touch* finger) const {
    if (!finger) return hasSelection || isPointerInside;
    const bool isPressedHere = finger->pressed == node;
    return hasSelection || (isPointerDown && !isPointerInside && isPressedHere) ||
           (!isPointerDown && isPointerInside && (isPressedHere || !finger->pressed));
}

void UICrossFadeColor::evaluate(const engine::Touch* finger) {
    if (!active()) return;
    using enum SelectionState;
    currentSelectionState = isPointerInside && isPointerDown ? Pressed : isHighlighted(finger) ? Highlighted : Normal;
    const colour looks[] = {normalColor, highlightedColor, pressedColor, disabledColor};
    for (const Handle<Graphic>& graphic : targetGraphics)
        if (graphic) graphic->fadeColour(looks[size_t(interactable ? currentSelectionState : Disabled)], fadeDuration, false);
}

// ---- films of sprites ----

void UISeqLoadSprite::created() {
    target = node->get<SpritePicture>();
    if (target) target->keepAspect = true;
}
void UISeqLoadSprite::switchedOn() {
    curIndex = -1;
    curLoop = loopCount < 1 ? -1 : 1;
    inactive = false;
    leftDelayFrames = delayFrames;
    frameCountdown = 0;
    everyFrame();
}
void UISeqLoadSprite::everyFrame() {
    if (frameCountdown <= 0) next(), frameCountdown += 1 / float(std::max(fps, 1));
    frameCountdown -= frameClock.delta;
}

void UISeqLoadSprite::next() {
    if (inactive || spriteDatas.empty() || !target) return;
    if (leftDelayFrames > 0) {
        --leftDelayFrames;
        return target->setOn(false);
    }
    if (size_t(++curIndex) >= spriteDatas.size()) {
        curIndex = 0;
        if (curLoop > 0 && ++curLoop > loopCount) {
            inactive = true;                           // the last picture stays
            if (hideObjectWhenLoopEnd) hideObjectWhenLoopEnd->setActive(false);
            return;
        }
    }
    const SpriteData& shown = spriteDatas[size_t(curIndex)];
    if (shown.usePivot) node->box()->pivot = shown.pivot;
    if (shown.usePreserveAspect) target->keepAspect = shown.preserveAspect;
    target->sprite = GetSprite(shown.spriteName);
    target->setOn(bool(target->sprite()));
}

void UISeqLoadSprite::switchedOff() {
    if (!target) return;
    target->sprite = Asset<engine::Sprite>();
    target->setOn(false);
}

// ---- cells of a sheet ----

void UISeqRawImageUV::switchedOn() {
    curIndex = 1;
    cell = 0;
    show();
}

void UISeqRawImageUV::show() {
    const Handle<TexturePicture> rawImg = node->get<TexturePicture>();
    if (!rawImg) return;
    const int rows = std::max(row, 1), columns = std::max(column, 1), line = cell / columns;
    const float wide = 1 / float(columns), high = 1 / float(rows);
    rawImg->part = Area{float(cell % columns) * wide, float(flip ? rows - 1 - line : line) * high, wide, high};
}

void UISeqRawImageUV::everyFrame() {
    if (frameClock.now - lastUpdateTime < (fps < 1 ? 0 : 1 / double(fps))) return;
    lastUpdateTime = frameClock.now;
    cell = (cell + 1) % (std::max(row, 1) * std::max(column, 1));
    if (totalFps >= 1 && ++curIndex > totalFps) curIndex = 1, cell = 0;
    show();
}

// ---- a few sprites in turn ----

void UISequeueImage::Play(bool loop, int times) {
    isLoop = loop;
    if (!loop && playTimes >= 1) return;               // its rounds are not over yet
    playTimes = times;
    node->setActive(true);
}
void UISequeueImage::sortSpritesByName() {
    std::ranges::sort(sprites, {}, [](const Asset<engine::Sprite>& sprite) { return sprite ? sprite->name : std::string(); });
}

void UISequeueImage::created() {
    img = node->get<SpritePicture>();
    if (img) img->setOn(false);
}
void UISequeueImage::started() {
    if (node->parent()) referBtn = node->parent()->get<engine::PushButton>();
    if (!img) return;
    img->setOn(true);
    if (sprites.empty()) return;
    if (!sprites[0]) XLogger::LogError("no first picture: " + node->path());
    img->sprite = sprites[0];
}

void UISequeueImage::lateFrame() {
    if (sprites.empty() || !img) return;
    if (referBtn && !referBtn->isUsable()) return void(img->sprite = sprites[0]);
    timeCounter += frameClock.delta;
    if (timeCounter >= intervalTime) {
        timeCounter -= intervalTime;
        if (++index >= sprites.size()) {
            index = 0;
            if (!isLoop && --playTimes <= 0) {
                node->setActive(false);
                if (const ScriptFunction callback = std::exchange(stopCallback, {})) callback();
            }
        }
    }
    if (index < sprites.size()) img->sprite = sprites[index];
}

// ---- moving emojis ----

void AnimojiViewer::created() {
    rawImg = node->get<TexturePicture>();
    if (rawImg) oldRect = rawImg->part;
    material = ResManger::newMaterial(ResManger::FindShader("Custom/UI"));
    material->keyword(useChannelAlpha, true);
    material->name = "Image_ChannelAlpha";
}

void AnimojiViewer::put(Graphic& graphic) const {
    if (!graphic.material) return;
    graphic.material->keyword(useChannelAlpha, true);
    if (graphic.material->has("_Row")) graphic.material->set("_Row", row);
    if (graphic.material->has("_Column")) graphic.material->set("_Column", column);
}

void AnimojiViewer::switchedOn() {
    if (!rawImg) return;
    UICustomMaterial& custom = UICustomMaterial::of(*rawImg);
    watching = custom.onMaterialChanged.add([this](const Handle<Graphic>& changed) { put(*changed); });
    custom.setAnimojiMaterial(material);
    toPlay();
}

void AnimojiViewer::play(const std::string& path, int rowNum, int columnNum, int framesPerSecond, int frames) {
    texturePath = path, row = rowNum, column = columnNum, fps = framesPerSecond, frameCount = frames;
    toPlay();
}

void AnimojiViewer::toPlay() {
    if (!rawImg) return;
    row = std::max(row, 1), column = std::max(column, 1);
    if (frameCount < 1) frameCount = row * column;
    put(*rawImg);
    if (!texturePath.empty()) rawImg->texture = GetTexture2D(texturePath);
    show(curIndex = 1);
    if (!rawImg->texture) rawImg->setOn(false);
}

/// Two rows further for each row of frames: between them lies their opacity.
void AnimojiViewer::show(int frame) {
    const int cell = frame - 1;
    rawImg->part = Area{float(cell % column) / float(column), float(cell / column * 2) / float(row), 1 / float(column), 1 / float(row)};
    rawImg->markAll();
}

void AnimojiViewer::everyFrame() {
    if (!rawImg || !rawImg->texture) return;
    rawImg->setOn(true);
    if (frameClock.now - lastUpdateTime < (fps < 1 ? 0 : 1 / double(fps))) return;
    lastUpdateTime = frameClock.now;
    if (++curIndex > frameCount) curIndex = 1;
    show(curIndex);
}

void AnimojiViewer::switchedOff() {
    if (!rawImg) return;
    if (!texturePath.empty()) rawImg->texture = nullptr;
    rawImg->part = oldRect;
    watching = {};
    UICustomMaterial::of(*rawImg).setAnimojiMaterial(nullptr);
    if (rawImg->material) rawImg->material->keyword(useChannelAlpha, false);
}
void AnimojiViewer::ending() { if (material) ResManger::unloadMaterial(material); }

// ---- pictures that take turns ----

void ImageSwitcher::created() {
    if (sprites.size() < 2) setOn(false);
    else curIndex = 1 + std::rand() % int(sprites.size() - 1);
    showImage();
}
void ImageSwitcher::showImage() {
    lastSwitchTime = Clock::real();
    const Handle<SpritePicture> component = node->get<SpritePicture>();
    if (!component || sprites.empty()) return;
    if (sprites.size() > 1) curIndex = (curIndex + 1) % int(sprites.size());
    component->sprite = sprites[sprites.size() > 1 ? size_t(curIndex) : 0];
}
void ImageSwitcher::everyFrame() { if (Clock::real() - lastSwitchTime > interval) showImage(); }
