#pragma once
// Graphics with a few looks prepared in their template, of which code chooses one by its place or name; and rows and
// circles of repeated pictures.
#include "engine/ui_text.h"
#include "ui/effects/colours.h"

struct UIMultiColor : engine::Component {
    std::vector<colour> colors;
    void setColor(int index);                          ///< white for a place that there is not
    void setEnable(bool on);
    FIELDS(UIMultiColor, colors)
};

struct UIMultiSprite : engine::Component {
    std::vector<engine::Asset<engine::Sprite>> sprites;
    void setSprite(int index);                         ///< throws for a place that there is not
    void setEnable(bool on);
    FIELDS(UIMultiSprite, sprites)
};

struct NamedSprite {
    std::string name;
    engine::Asset<engine::Sprite> sprite;
    FIELDS(NamedSprite, name, sprite)
};
struct UIMultiSpriteByStr : engine::Component {
    std::vector<NamedSprite> sprites;
    void setSprite(const std::string& name);
    FIELDS(UIMultiSpriteByStr, sprites)
};

struct UIMultiText : engine::Component {
    std::vector<std::string> strs;                     ///< before their translation
    void setText(int index);                           ///< nothing for a place that there is not
    void setEnable(bool on);
    FIELDS(UIMultiText, strs)
};

/// A row of badges, one for each name: the positions that a footballer can play.
struct UIChildrenSprite : engine::Component {
    engine::Handle<engine::Node> pattern;              ///< the first badge
    std::vector<NamedSprite> sprites;
    void setSprites(const std::vector<std::string>& names, const std::vector<colour>& colors);     ///< no colours: they keep theirs
    FIELDS(UIChildrenSprite, pattern, sprites)

  private:
    std::vector<engine::Handle<engine::Node>> pool;
};

/// A rating: whole stars, and one that is filled in part.
struct UIStar : engine::Component {
    float cellWidth = 40;                              ///< from star to star
    engine::Handle<engine::Node> back, front;          ///< of the last one: behind, and what fills it
    void setValue(float value);
    FIELDS(UIStar, cellWidth, back, front)

  private:
    std::vector<engine::Handle<engine::Node>> clones;
};

/// Lines around a circle, whose colours run to its far side and back. The child "line" is their pattern.
struct UICircleSliderFrameLines : engine::Component {
    colour startColorOuter, startColorInner, endColorOuter, endColorInner;
    void SetLineCount(int count);
    FIELDS(UICircleSliderFrameLines, startColorOuter, startColorInner, endColorOuter, endColorInner)
};
