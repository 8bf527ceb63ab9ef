// Who is at the ball first? The game looks up how long a run takes, by how he runs now. Here such runs are run.
#include "tools/tables/arrivals.h"

#include "config/config_reader.h"
#include "match/running/arrival_times.h"
#include "match/running/running.h"

namespace {

constexpr XNumber step = XNumber(1) / 64;              // seconds

struct Turns { bool costSpeed; };                      // he runs sideways until he faces the point

/// Seconds that a runner of this kind needs. What leads him away he has to brake, what leads past the point he turns into
/// a bow. He turns once the outer foot is down.
XNumber run(const FreeMovesArrivePointDataConfigItem& from, const FreeMovesDataConfigItem& kind, XNumber binOfAngles,
            Turns turns) {
    // The game rounds angles down to those of the table: each stands for the middle of its part.
    const XNumber angle = std::min<XNumber>(from.angle + binOfAngles / 2, 180);
    const XNumber way = angle - GetForwardVelocity(MoveState(from.moveState));
    constexpr XNumber hardestBrake = 8, bow = 16;      // m/s²
    constexpr XNumber turnSpeed = 300;                 // degrees a second
    XNumber speed = from.speed * XIntMath::Cos(way), toTurn = XIntMath::Abs(angle), place;
    const bool isInnerFoot = (angle > 0) == (from.feet == int(FeetStatus::Right));
    const XNumber turnsFrom = isInnerFoot && toTurn > 30 ? 0.1_x : XNumber();
    XNumber time;
    for (; place < from.distance; time += step) {
        if (time >= turnsFrom) toTurn = XIntMath::Max(0, toTurn - turnSpeed * step);
        const MoveState legs = turns.costSpeed ? GetMoveStateByAngle(toTurn) : MoveState::ForwardMove;
        const XNumber fastest = kind.GetSpeedNormal(legs);
        const XNumber gain = speed < 0       ? hardestBrake
                             : speed < 3.5_x ? kind.addSpeed
                             : speed < 6     ? kind.addSpeedNormal
                                             : kind.addSpeedHigh;
        speed = speed < fastest ? XIntMath::Min(fastest, speed + gain * step)
                                : XIntMath::Max(fastest, speed - kind.slowSpeed * step);
        place += speed * step;
    }
    return time + XIntMath::Abs(from.speed * XIntMath::Sin(way)) / bow;
}

std::string arrivals() {
    const auto& settings = FreeMoveConfig::Singleton().arrivePoint;
    FreeMovesDataConfigItem sprint, normal;
    for (const auto& row : ConfigReader::ReadCSV<FreeMovesDataConfigItem>("match/FreeMovesData")) {
        if (row.id == int(MoveType::SpeedUp)) sprint = row;
        if (row.id == int(MoveType::Normal)) normal = row;
    }
    auto rows = ArrivalGrid(settings).situations();
    for (auto& row : rows) {
        row.arriveTimePassThroughReal = run(row, sprint, settings.y.z, {.costSpeed = true});
        row.arriveTimePassThrough = run(row, sprint, settings.y.z, {.costSpeed = false});
        row.arriveTimeNegative = run(row, normal, settings.y.z, {.costSpeed = true});
    }
    return tableText(rows);
}

}  // namespace

ComputedTable arrivalTable() { return {"match/FreeMovesArrivePointData", arrivals}; }
