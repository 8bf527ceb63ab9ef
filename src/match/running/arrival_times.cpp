#include "match/running/arrival_times.h"

#include "core/log.h"
#include "match/decisions/attribute_contest.h"
#include "modules/rows_by.h"

// ---- the grid ----

ArrivalGrid::ArrivalGrid(const FreeMoveConfig::FreemoveArrivePoint& grid) : distances(grid.x), angles(grid.y) {
    for (const XVector2 sample : grid.moveStates) kinds[MoveState(int(sample.x))].speeds.push_back(sample.y);
    for (auto& [kind, samples] : kinds) {
        samples.offset = blockSize;
        blockSize += int(samples.speeds.size()) * angleCount(kind);
    }
}

std::vector<FreeMovesArrivePointDataConfigItem> ArrivalGrid::situations() const {
    std::vector<FreeMovesArrivePointDataConfigItem> rows;
    if (distances.z <= 0) return rows;                 // without settings there is no grid
    for (XNumber distance = distances.x; distance <= distances.y; distance += distances.z)
        for (const int foot : {1, 2})
            for (const auto& [kind, samples] : kinds)
                for (const XNumber speed : samples.speeds)
                    for (int step = 0; step < angleCount(kind); ++step)
                        rows.push_back({int(kind), speed, distance, firstAngle(kind) + angles.z * step, foot, {}, {}, {}});
    return rows;
}

std::optional<ArrivalGrid::Place> ArrivalGrid::find(RunSituation run) const {
    using enum MoveState;
    // Runs to the right are mirrored ones to the left, with the other foot.
    const MoveState kind = run.moveState == RightHoverMove   ? LeftHoverMove
                           : run.moveState == CrossRight     ? CrossLeft
                           : run.moveState == CrossBackRight ? CrossBackLeft
                                                             : run.moveState;
    const Speeds* const samples = kinds.find(kind);
    if (!samples) return {};
    int foot = run.feet == FeetStatus::Left ? 1 : 2;
    if (kind != run.moveState || (isHalf(kind) && run.angle < 0)) {
        run.angle = -run.angle;
        foot = 3 - foot;
    }
    const std::vector<XNumber>& speeds = samples->speeds;
    const size_t last = speeds.size() - 1;
    size_t upper = 0;
    while (upper < last && run.speed > speeds[upper]) ++upper;
    Place place{.lerp = 1};
    if (upper > 0) place.lerp = XIntMath::Clamp01((run.speed - speeds[upper - 1]) / (speeds[upper] - speeds[upper - 1]));
    const int distance = int((run.distance + distances.z / 2) / distances.z);
    const int count = angleCount(kind), angle = int((run.angle - firstAngle(kind)) / angles.z);
    place.upper = angle + int(upper) * count + samples->offset + (foot + 2 * distance - 1) * blockSize;
    place.lower = place.upper - count;
    return place;
}

// ---- times ----

void FreeMoveVagueTopGoalModule::OnGameStart() {
    m_dic = readRowsBy(&FreeMoveVagueTopGoalConfigItem::id, "match/FreeMoveVagueTopGoal");
    grid = ArrivalGrid(FreeMoveConfig::Singleton().arrivePoint);
    const auto rows = ConfigReader::ReadArray<FreeMovesArrivePointDataConfigItem>("match/FreeMovesArrivePointData");
    if (rows.size() != grid.situations().size()) XLogger::LogError("到点数据数量不正确");
    const auto read = [&](Seconds& into, XNumber FreeMovesArrivePointDataConfigItem::*column) {
        into.clear();
        for (const auto& row : rows) into.push_back(int16_t((row.*column).raw));
    };
    read(negative, &FreeMovesArrivePointDataConfigItem::arriveTimeNegative);
    read(passThrough, &FreeMovesArrivePointDataConfigItem::arriveTimePassThrough);
    read(passThroughReal, &FreeMovesArrivePointDataConfigItem::arriveTimePassThroughReal);
    for (const auto& row : ConfigReader::ReadArray<TransMoveEndSpeedDataConfigItem>("match/TransMoveEndSpeedData"))
        speedEndMap[animationHash("Base.", row.blendtreeName)] = row.SpeedEnd;
}

XNumber FreeMoveVagueTopGoalModule::timeFrom(const Seconds& table, const RunSituation& run) const {
    if (run.moveState == MoveState::Null) return 0;
    RunSituation sampled = run;
    sampled.distance = XIntMath::Min(run.distance, grid.farthest());
    const XNumber beyond = run.distance > grid.farthest() ? (run.distance - grid.farthest()) / run.mSpeed : 0;
    const auto place = grid.find(sampled);
    const int size = int(table.size());
    // Where nothing is sampled he goes on as he runs now.
    if (!place || place->upper < 0 || place->upper >= size) return run.distance / run.speed.NoZero();
    const auto at = [&](int row) { return XNumber::create_row(table[size_t(row)]); };
    const XNumber upper = at(place->upper);
    if (place->lerp == 1) return upper + beyond;
    const XNumber lower = at(place->lower);
    if (place->lerp == 0) return lower + beyond;
    if (XIntMath::Abs(lower - upper) >= FreeMoveConfig::Singleton().timeDiffNoInterpolation)
        return XIntMath::Max(lower, upper) + beyond;
    return lower * (1 - place->lerp) + upper * place->lerp + beyond;
}

// ---- heights ----

void RunToPointModule::OnGameStart() {
    constexpr int stopsTheBall = 1;
    dic.clear();
    orderCount = 0;
    for (const auto& row : ConfigReader::ReadCSV<RuntoPointDataConfigItem>("match/RuntoPointData")) {
        dic.insert(row.heightOrder + 10 * row.type, row);
        if (row.type == stopsTheBall) ++orderCount;
    }
}

XNumber RunToPointModule::lowerBy(XNumber jump) { return 0.4_x * (1 - PropertyPercentage1::calValue(jump, 1)); }
