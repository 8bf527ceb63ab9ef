// Few movements serve all situations: see data/motions/states.json for their ids. Each has a twin with the other foot, with
// the next id.
#include "tools/tables/tackles.h"

#include "config/table.h"
#include "config/tables/tackle.h"

namespace {

// ---- steals ----

/// With the right foot: degrees from his facing, clockwise, in which the ball leaves, and how fast in m/s. A dribbler's
/// ball is only taken along.
struct StealTouch {
    int id, to;
    XNumber speed, taken;
};
constexpr StealTouch steals[] = {{4000, 27, 4, 2.5_x}, {4006, 27, 3.5_x, 2},     {4008, 27, 5, 3.5_x},   {4010, 73, 3, 2},
                                 {4012, 73, 4, 3},     {4014, 11, 3.5_x, 2.5_x}, {4016, 11, 4.5_x, 3.5_x}};

IntList stealIds() {
    IntList ids;
    for (const StealTouch& touch : steals) ids.insert(ids.end(), {touch.id, touch.id + 1});
    return ids;
}

std::string stealTouches() {
    const IntList all = stealIds(), simple{4000, 4001, 4006, 4007, 4008, 4009};
    std::vector<StealActionDataConfigItem> rows;
    for (const int block : {1, 2})
        for (int angle = 1; angle <= 16; ++angle) {
            // A ball that rolls towards him is his, whoever he is.
            const IntList sure = angle >= 7 && angle <= 10 ? simple : IntList{};
            rows.push_back({block, angle, all, sure, all, sure, all, sure, all, all, sure});
        }
    return tableText(rows);
}

std::string stealDirections() {
    std::vector<StealActionDirectionDataConfigItem> rows;
    for (const auto& [id, to, speed, taken] : steals) {
        rows.push_back({id, to - 10, to + 10});
        rows.push_back({id + 1, -to - 10, -to + 10});
    }
    return tableText(rows);
}

/// The same in all corners of a touch's box.
std::string stealSpeeds() {
    std::vector<StealSpeedDataConfigItem> rows;
    for (const auto& [id, to, speed, taken] : steals)
        for (const int side : {1, -1})
            for (int corner = 0; corner < 8; ++corner)
                rows.push_back({side > 0 ? id : id + 1, {corner & 1, corner >> 1 & 1, corner >> 2}, to * side, speed,
                                speed, taken});
    return tableText(rows);
}

/// Field players, who read the feint well or less well; then goalkeepers, who parry.
std::string predictedSteals() {
    return tableText(std::vector<PredictStealConfigItem>{
        {1, stealIds()}, {2, {4000, 4001, 4006, 4007, 4008, 4009}}, {3, {1510, 1512, 1513}}});
}

constexpr ComputedTable tables[] = {
    {"match/StealActionData", stealTouches},
    {"match/StealActionDirectionData", stealDirections},
    {"match/StealSpeedData", stealSpeeds},
    {"match/PredictSteal", predictedSteals},
};

}  // namespace

std::span<const ComputedTable> tackleTables() { return tables; }
