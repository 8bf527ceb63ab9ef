#include "modules/corner_kicks.h"

#include <algorithm>

#include "config/config_reader.h"
#include "config/tables/support.h"
#include "core/format.h"
#include "math/random.h"

void CornerKickAttackPositionModule::OnGameStart() {
    const std::string table = "match/PlayersPositionOnCornerKick";
    using Point = PlayersCoordinatesOnCornerKickConfigItem;
    const std::vector<Point> points = ConfigReader::ReadCSV<Point>("match/PlayersCoordinatesOnCornerKick");
    const auto add = [&](std::vector<Places>& line, const IntList& ids) {
        if (ids.empty() || ids.size() > mostPlaces)
            throw TableError(formatText("{0}: 1 to {1} points, not {2}", table, mostPlaces, ids.size()));
        Places& places = line.emplace_back();
        for (const int id : ids) {
            const auto point = std::ranges::find(points, id, &Point::id);
            if (point == points.end()) throw TableError(formatText("{0}: there is no point {1}", table, id));
            places.push_back({point->x, point->y});
        }
    };
    for (const auto& row : ConfigReader::ReadCSV<PlayersPositionOnCornerKickConfigItem>(table)) {
        add(lines[0], row.upid1);
        add(lines[1], row.upid2);
        add(lines[2], row.downid1);
        add(lines[3], row.downid2);
    }
}

int CornerKickAttackPositionModule::drawLine(bool isUp) const {
    return isUp ? XRandom::Range(0, 2) : XRandom::Range(2, 4);
}

const CornerKickAttackPositionModule::Places& CornerKickAttackPositionModule::placesOf(int line, FormationPoint point,
                                                                                       FormationPoint kicker,
                                                                                       bool isUp) const {
    int man = int(point);
    const int taker = int(kicker);
    const auto standsInFor = [&](int other, int missing) { return man == other && taker == missing; };
    if (standsInFor(6, 4) || standsInFor(6, 1) || (isUp && (standsInFor(10, 8) || standsInFor(5, 7))) ||
        (!isUp && (standsInFor(8, 10) || standsInFor(7, 5)))) man = taker;
    // The parts, by point: those near the corner are the same for the left men at +z and for the right men at -z.
    constexpr int up[] = {0, 2, 10, 9, 1, 8, 7, 3, 4, 5, 6}, down[] = {0, 1, 9, 10, 2, 3, 7, 8, 6, 5, 4};
    const int part = unsigned(man) < std::size(up) ? (isUp ? up : down)[man] : 1;
    return lines[size_t(line)].at(size_t(part));
}

XVector2 CornerKickAttackPositionModule::draw(const Places& places, std::span<const XVector2> taken) {
    const auto isFree = [&](XVector2 place) {
        const auto isNear = [&](XVector2 other) { return XVector2::DistanceSquare(place, other) < 6.25_x; };
        return std::ranges::none_of(taken, isNear);
    };
    // Those that are left keep their order, so a draw means the same on every device.
    std::array<XVector2, mostPlaces> left;
    auto end = std::ranges::copy(places, left.begin()).out;
    while (true) {
        const auto drawn = left.begin() + XRandom::Range(0, int(end - left.begin()));
        const XVector2 place = *drawn;
        end = std::copy(drawn + 1, end, drawn);
        if (end == left.begin() || isFree(place)) return place;
    }
}
