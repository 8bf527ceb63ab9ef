#include "ui/effects/states.h"

#include "resources/manager.h"
#include "ui/effects/language.h"

using engine::Graphic;
using engine::Handle;
using engine::Node;
using engine::SpritePicture;

static void enable(const Handle<Graphic>& graphic, bool on) { if (graphic) graphic->setOn(on); }

void UIMultiColor::setColor(int index) {
    if (const Handle<Graphic> graphic = node->get<Graphic>()) graphic->colour = size_t(index) < colors.size() ? colors[size_t(index)] : colour::white();
}
void UIMultiColor::setEnable(bool on) { enable(node->get<Graphic>(), on); }

void UIMultiSprite::setSprite(int index) { node->get<SpritePicture>()->sprite = sprites.at(size_t(index)); }
void UIMultiSprite::setEnable(bool on) { enable(node->get<SpritePicture>(), on); }

void UIMultiSpriteByStr::setSprite(const std::string& name) {
    for (const NamedSprite& each : sprites) if (each.name == name) node->get<SpritePicture>()->sprite = each.sprite;
}

void UIMultiText::setText(int index) {
    node->get<engine::Label>()->text = size_t(index) < strs.size() ? MultiLanguageTextHelper::translate(strs[size_t(index)]) : "";
}
void UIMultiText::setEnable(bool on) { enable(node->get<engine::Label>(), on); }

void UIChildrenSprite::setSprites(const std::vector<std::string>& names, const std::vector<colour>& colors) {
    if (pool.empty() && pattern) pool.push_back(pattern);
    for (size_t i = 0; i < names.size() && pattern; ++i) {
        if (i >= pool.size()) pool.push_back(ResManger::instantiate(pattern, "badge", pattern->parent()));
        pool[i]->name = names[i];
        pool[i]->setActive(true);
        const Handle<SpritePicture> picture = pool[i]->get<SpritePicture>();
        if (!colors.empty()) picture->colour = colors.at(i);
        const auto found = std::ranges::find(sprites, names[i], &NamedSprite::name);
        if (found != sprites.end()) picture->sprite = found->sprite;
    }
    for (size_t i = names.size(); i < pool.size(); ++i) pool[i]->setActive(false);
}

// ---- stars ----

static void put(Node& star, float x, float filled) {
    star.box()->offset = vec2{x, 0};
    if (const Handle<SpritePicture> picture = star.get<SpritePicture>()) picture->filled = filled;
}

void UIStar::setValue(float value) {
    const float all = std::max(std::ceil(value), 0.f), part = value - std::floor(value);
    const auto whole = size_t(std::max(value, 0.f));
    float x = (1 - all) * cellWidth / 2;               // the row is centred
    for (size_t i = 0; i < whole; ++i, x += cellWidth) {
        if (i >= clones.size()) clones.push_back(ResManger::instantiate(front, "star", node));
        put(*clones[i], x, 1);
    }
    for (size_t i = 0; i < clones.size(); ++i) clones[i]->setActive(i < whole);
    const bool hasPart = value > 0 && part > 0;
    if (hasPart) put(*back, x, 1), put(*front, x, part);
    for (const Handle<Node>& each : {back, front}) each->setActive(hasPart);
}

// ---- lines around a circle ----

void UICircleSliderFrameLines::SetLineCount(int count) {
    const Handle<Node> pattern = node->child("line");
    for (int i = 0; i < std::max(node->childCount(), count); ++i) {
        Handle<Node> line = node->child(i);
        if (line) line->setActive(i < count);
        if (i >= count) continue;
        if (!line) {
            if (!pattern) return;
            line = ResManger::instantiate(pattern, "UICircleSliderFrameLine, 44", node);
            line->setActive(true);
            line->setLocalPosition({});
            line->setLocalScale(vecOne);
        }
        const float angle = float(i) * 360 / float(count), share = angle < 180 ? angle / 180 : 2 - angle / 180;
        line->setLocalEuler({0, 0, angle});
        const std::vector<Handle<ColorImage>> images = line->all<ColorImage>(engine::Inactive::see);
        if (images.empty()) continue;
        const colour inner = lerp(startColorInner, endColorInner, share), outer = lerp(startColorOuter, endColorOuter, share);
        images.front()->colors = {{inner, outer, inner, outer}};
        images.front()->MarkDirty();
    }
}
