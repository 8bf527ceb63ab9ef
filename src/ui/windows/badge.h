#pragma once
// What one knows a club by in the windows of a match: its emblem, in a frame that its owner has earned, and the colours
// of its kit. "ui/parts/badge" is the template of the first.
#include "engine/ui_graphic.h"

struct ClothInfo;
struct UIContext;
struct TeamInfo;

struct TeamBadge : engine::Component {
    engine::Handle<engine::TexturePicture> emblem;
    engine::Handle<engine::SpritePicture> frame;
    void show(const TeamInfo& team);
    FIELDS(TeamBadge, emblem, frame)
};

/// Strips in a picture with a `ColorImage`. It stays as it is for a kit that nobody knows.
void ShowColorBar(engine::Handle<engine::Graphic> picture, const ClothInfo& cloth);

/// Both clubs, where a window's template names places for them: "badgeA", "barA" and the like.
void showClubs(const UIContext& parts, const TeamInfo& home, const TeamInfo& guests);

/// Nothing for an empty name, and else that picture.
void showSprite(engine::Handle<engine::SpritePicture> picture, const std::string& name);

void registerBadges();
