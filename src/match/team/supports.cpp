/*
 * Keeps the table of places for attackers, and who is bound to which. The constructor gives the
 * slots names and types in unbroken runs, which lets a type be handed out as a span. A binding is
 * stored just in the place's own list of men, so finding a man's place means searching the table,
 * and binding him starts with that search.
 */
#include "match/team/supports.h"

#include <algorithm>

#include "match/player/player.h"
#include "match/team/match_team.h"

namespace {

/// Where the places of each type begin; `None` has none.
constexpr int firstOfType[] = {0, 0, 7, 19, 31, 34, 39, 41, 44, 55, 66, 69};

bool contains(std::span<Player* const> list, const Player* player) { return std::ranges::count(list, player) > 0; }

}  // namespace

RuntimeSupply::RuntimeSupply() {
    for (int type = 1; type <= int(SupplyType::SupplyTrunk); ++type)
        for (int i = firstOfType[type]; i < firstOfType[type + 1]; ++i) {
            mListSupply[i].name = PointName(i);
            mListSupply[i].type = SupplyType(type);
        }
}

std::span<RuntimeSupply::SupplyPoint> RuntimeSupply::GetListPointByType(SupplyType type) {
    // Type 1 spans slots 0 to 6; `None` gives an empty span.
    const int from = firstOfType[int(type)], to = firstOfType[int(type) + 1];
    return std::span(mListSupply).subspan(from, to - from);
}

RuntimeSupply::SupplyPoint* RuntimeSupply::GetSupplyPointByPlayer(const Player& player,
                                                                  std::span<Player* const> list_noBind,
                                                                  SupplyType type_noBind) {
    // If he has two places, the one with the lower slot is found.
    for (SupplyPoint& point : mListSupply)             // of which few are taken
        if (!point.players.empty() && point.IsBind(player, list_noBind, type_noBind)) return &point;
    return nullptr;
}

/// Without a type that does not count, the men who do not count do.
bool RuntimeSupply::SupplyPoint::IsBind(std::span<Player* const> list_noBind, SupplyType type_noBind) const {
    if (list_noBind.empty() || type_noBind == SupplyType::None) return !players.empty();
    // With A in the list, a place of {A} is free and one of {A, B} is taken.
    return type_noBind != type &&
           std::ranges::any_of(players, [&](const Player* player) { return !contains(list_noBind, player); });
}

bool RuntimeSupply::SupplyPoint::IsBind(const Player& player, std::span<Player* const> list_noBind,
                                        SupplyType type_noBind) const {
    // Unlike above, the list counts even without a type.
    if (type_noBind != SupplyType::None && type_noBind == type) return false;
    return contains(players, &player) && !contains(list_noBind, &player);
}

void RuntimeSupply::SupplyPoint::BindPlayer(Player& player, std::span<Player* const> list_noBind,
                                            SupplyType type_noBind) {
    // Searched before he is added, or the new place itself could be found. Bound again to the same
    // place, he moves to the end of its list.
    SupplyPoint* const before = player.team->runtimeSupply->GetSupplyPointByPlayer(player, list_noBind, type_noBind);
    if (before) before->ClearBind(player);
    players.push_back(&player);
}

void RuntimeSupply::SupplyPoint::ClearBind(const Player& player) {
    const auto found = std::ranges::find(players, &player);
    if (found != players.end()) players.erase(found);
}
