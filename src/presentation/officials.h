#pragma once
// What the referee and his linesmen wear and carry.
#include "engine/shown.h"
#include "football/officials.h"

struct TeamInfo;

/// Nobody can mistake it for the kit of one of these sides. Null where no script chooses.
engine::Asset<engine::Material> makeRefereeKit(const TeamInfo& a, const TeamInfo& b);

/// A flag for each linesman, and the referee's cards, of which he shows one or none. They end with their figures.
struct OfficialsThings {
    std::array<engine::Handle<engine::Node>, 2> flags;
    engine::Handle<engine::Node> card;

    void load();
    static void hold(engine::Handle<engine::Node> thing, engine::Handle<engine::Node> hand);
    void show(ReferManCard which) const;
};
