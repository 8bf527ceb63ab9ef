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
                                 {4012, 73, 4, 3},     {4014, 11, 3.5_x, 2.5_x}, {4016, 11, 4.5_x, 3.5_x},
                                 {4024, 27, 3.5_x, 2}, {4026, 11, 3.5_x, 2}};

IntList stealIds() {
    IntList ids;
    for (const StealTouch& touch : steals) ids.insert(ids.end(), {touch.id, touch.id + 1});
    return ids;
}

std::string stealTouches() {
    const IntList all = stealIds(), simple{4000, 4001, 4006, 4007, 4008, 4009, 4024, 4025};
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

// ---- slide tackles ----

const IntList fastSlides{4100, 4101}, slowSlides{4102, 4103};

std::string slides() {
    return tableText(std::vector<SlideTackleActionDataConfigItem>{{1, fastSlides}, {2, slowSlides}});
}

/// He lies for half a second.
std::string gettingUp() {
    std::vector<SlideTackleGetupDataConfigItem> rows;
    for (const IntList& touches : {fastSlides, slowSlides})
        for (const int id : touches) rows.push_back({id, id % 2 ? "SlideTackle.GetUp_L" : "SlideTackle.GetUp_R", 1});
    return tableText(rows);
}

/// Slides that cannot reach the ball, by three times the class of its direction and his speed. Nobody slides backwards.
std::string vainSlides() {
    std::vector<SlideTackleFakeActionDataConfigItem> rows;
    for (const int side : {1, 3, 7, 9})
        for (const int isFast : {0, 1})
            for (int away = 1; away <= 3; ++away)
                rows.push_back({3 * (side + isFast) + away - 1, isFast ? fastSlides : slowSlides, {0.1_x}, {0.45_x}, away});
    return tableText(rows);
}

// ---- interceptions, by the side on which he meets the ball's way ----

const IntList toRight{4020, 4022, 4004, 4018}, toLeft{4021, 4023, 4005, 4019}, reaches{4004, 4005, 4018, 4019},
    throwsRight{4020, 4022}, throwsLeft{4021, 4023}, jumps{1300, 1302};

std::string interceptions() {
    return tableText(std::vector<InterceptActionDataConfigItem>{
        {1, joined({reaches, throwsRight})},
        {2, toRight},
        {3, toLeft},
        {4, joined({reaches, throwsLeft})},
        {5, joined({toRight, toLeft})}});
}
std::string hurriedInterceptions() {
    std::vector<InterceptUrgencyActionDataConfigItem> rows;
    for (const int height : {1, 2})
        for (int side = 1; side <= 5; ++side)
            rows.push_back({height, side, height == 2 ? jumps : side == 3 || side == 4 ? throwsLeft : throwsRight});
    return tableText(rows);
}
std::string blockedShots() {
    std::vector<InterceptShootActionDataConfigItem> rows;
    for (int side = 1; side <= 6; ++side) {
        InterceptShootActionDataConfigItem& row = rows.emplace_back();
        row.faceToball = side;
        row.anim = side <= 3 ? throwsRight : throwsLeft;
    }
    return tableText(rows);
}
std::string kicksOffTheLine() {
    std::vector<InterceptBallActiveActionDataConfigItem> rows;
    for (const int id : joined({toRight, toLeft})) rows.push_back({id, 12});
    return tableText(rows);
}

/// Steps into the way of a man who runs beside him: in time, and too late.
std::string stepBlocks() { return tableText(std::vector<StepBlockDataConfigItem>{{{5010, 5011}, {5012, 5013}}}); }

constexpr ComputedTable tables[] = {
    {"match/StealActionData", stealTouches},
    {"match/StealActionDirectionData", stealDirections},
    {"match/StealSpeedData", stealSpeeds},
    {"match/PredictSteal", predictedSteals},
    {"match/SlideTackleActionData", slides},
    {"match/SlideTackleGetupData", gettingUp},
    {"match/SlideTackleFakeActionData", vainSlides},
    {"match/InterceptActionData", interceptions},
    {"match/InterceptUrgencyActionData", hurriedInterceptions},
    {"match/InterceptShootActionData", blockedShots},
    {"match/InterceptBallActiveActionData", kicksOffTheLine},
    {"match/StepBlockData", stepBlocks},
};

}  // namespace

std::span<const ComputedTable> tackleTables() { return tables; }
