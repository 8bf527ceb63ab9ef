#pragma once
// Figures on the pitch: footballers and officials in their kits, and the pieces of a coach's board.
#include "engine/shown.h"

struct PlayerPropertyConfigData;
class TeamLooks;

struct FigureLook {
    const PlayerPropertyConfigData& card;
    XNumber scale;
    TeamLooks* side = nullptr;                         ///< officials belong to none: they wear what they are given
    bool isKeeper = false;
    engine::Asset<engine::Material> officialKit;
};

/// Out of sight until somebody places it. Null without its model, which the log tells.
engine::Handle<engine::Node> makeFigure(const FigureLook& look);

/// In the first two colours of a kit.
engine::Handle<engine::Node> makePiece(engine::Handle<engine::Node> parent, const std::vector<Colour>& kit);
