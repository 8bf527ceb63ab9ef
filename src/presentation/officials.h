#pragma once
// What the referee and his linesmen wear and carry.
#include "engine/shown.h"
#include "football/lobby_looks.h"
#include "football/match_info.h"
#include "football/officials.h"

/// Nobody can mistake it for the kit of one of these sides.
class RefereeKit {
  public:
    RefereeKit(const TeamInfo& a, const TeamInfo& b);
    /// With his name on it. Null where no script chooses a kit.
    engine::Asset<engine::Material> of(const PlayerPropertyConfigData& official) const;

  private:
    ClothInfo kit;
    ClothConfigData layout;
    engine::Asset<engine::Material> plain;
};

/// A flag for each linesman, and the referee's cards, of which he shows one or none. They end with their figures.
struct OfficialsThings {
    std::array<engine::Handle<engine::Node>, 2> flags;
    engine::Handle<engine::Node> card;

    void load();
    static void hold(engine::Handle<engine::Node> thing, engine::Handle<engine::Node> hand);
    void show(ReferManCard which) const;
};
