#include "match/touches/ball_stops.h"

#include <algorithm>

#include "config/config_reader.h"
#include "core/log.h"
#include "match/ball/football.h"
#include "match/player/player.h"
#include "match/touches/touch_areas.h"
#include "math/geometry2d.h"
#include "math/rotations.h"

// ---- the animations ----

/// 0 becomes the last, and what is beyond the last the first.
static int Threshold(int input, int last) { return input > last ? input - last : input < 1 ? input + last : input; }

/// The touch of this id in a table; made at the first request. Null for an unknown one.
template <class Cfg>
static Area3DItem touchOf(std::vector<std::unique_ptr<Cfg>>& touches, OrderedMap<int, Area3DItem>& known, int id) {
    if (const Area3DItem* const item = known.find(id)) return *item;
    const Area3DDataConfigItem* const touch = Area3DDataModule::Instance().getConfig(id);
    if (!touch) return {};
    touches.push_back(std::make_unique<Cfg>());
    return *known.insert(id, Area3DItem{touch, touches.back().get()}).first;
}

static void add(std::vector<Area3DItem>& cell, const Area3DItem& item) {
    if (!std::ranges::count(cell, item.cfg, &Area3DItem::cfg)) cell.push_back(item);
}

/// He may turn by up to 60 degrees for the ball, so a touch also serves neighbouring directions.
template <class Add> static void forNeighbours(int outdir, Add add) {
    if (outdir == StopBallActionDataModule::noInputOutDir) return add(outdir);
    for (int out = outdir - 4; out <= outdir + 4; ++out) add(Threshold(out, 24));
}

void StopBallActionDataModule::OnGameStart() {
    load(tables[0], "match/StopBallActionData");
    load(tables[1], "match/StopBallActionCloseLineData");
    load(tables[2], "match/StopBallHighSpeedActionData");
    load(tables[3], "match/StopBallThroughActionData");
}

void StopBallActionDataModule::load(Table& table, std::string_view path) {
    table = {};
    OrderedMap<int, Area3DItem> known;
    for (const StopBallActionDataConfigItem& row : ConfigReader::ReadCSV<StopBallActionDataConfigItem>(path))
        for (const bool isFirst : {true, false})
            for (const int id : isFirst ? row.anims : row.last_anims) {
                const Area3DItem item = touchOf(table.touches, known, id);
                if (!item.a3d) continue;
                auto& serves = *static_cast<StopBallActionCfg*>(const_cast<void*>(item.cfg));
                (isFirst ? serves.first : serves.second) = true;
                serves.indirs.at(size_t(row.indir - 1)) = serves.outdirs.at(size_t(row.outdir - 1)) = true;
                for (int in = row.indir - 1; in <= row.indir + 1; ++in)
                    forNeighbours(row.outdir,
                                  [&](int out) { add(table.cells[size_t(GetKey(Threshold(in, 4), out))], item); });
            }
}

void StopBallProtectedActionDataModule::OnGameStart() {
    touches.clear();
    cells = {};
    OrderedMap<int, Area3DItem> known;
    for (const auto& row :
         ConfigReader::ReadCSV<StopBallProtectedActionDataConfigItem>("match/StopBallProtectedActionData"))
        for (const IntList* const ids : {&row.pAnims, &row.anims, &row.last_anims})
            for (const int id : *ids) {
                const Area3DItem item = touchOf(touches, known, id);
                if (!item.a3d) continue;
                auto& serves = *static_cast<StopBallProtectedCfg*>(const_cast<void*>(item.cfg));
                serves.first |= ids == &row.anims;
                serves.second |= ids == &row.last_anims;
                serves.indirs.at(size_t(row.indir - 1)) = serves.outdirs.at(size_t(row.outdir - 1)) =
                    serves.oppdirs.at(size_t(row.angledir - 1)) = true;
                for (int in = row.indir - 1; in <= row.indir + 1; ++in)
                    for (int opp = row.angledir - 1; opp <= row.angledir + 1; ++opp)
                        forNeighbours(row.outdir, [&](int out) {
                            add(cells[size_t(GetKey(Threshold(in, 4), out, Threshold(opp, 4)))], item);
                        });
            }
}

// ---- how the ball leaves ----

void StopBallSpeedDataModule::OnGameStart() {
    rows = ConfigReader::ReadCSV<Row>("match/StopBallSpeedData");
    byTouch.clear();
    for (Row& row : rows) {
        row.elevation = int(row.elevation);
        byTouch[row.id].push_back(&row);
    }
}

std::optional<StopBallSpeedDataModule::Corners> StopBallSpeedDataModule::GetStopSpeedData(int id, int section,
                                                                                          FeetStatus useFoot) const {
    const std::vector<const Row*>* const ofTouch = byTouch.find(id);
    if (!ofTouch) return {};
    const int foot = useFoot == FeetStatus::Both ? int(FeetStatus::Right) : int(useFoot);
    Corners corners;
    size_t count = 0;
    for (const Row* const row : *ofTouch) {
        if (row->DataFor_preferred_foot != foot || !std::ranges::count(row->section, section)) continue;
        if (count == corners.size()) return {};
        corners[count++] = row;
    }
    return count == corners.size() ? std::optional(corners) : std::nullopt;
}

namespace {

/// Blends a column over the corners of the box.
struct Mix {
    const std::array<const StopBallSpeedDataConfigItem*, 8>& rows;
    XVector3 p;
    template <class Column> XNumber operator()(Column StopBallSpeedDataConfigItem::*column) const {
        const auto at = [&](size_t corner) { return XNumber(rows[corner]->*column); };
        const auto alongX = [&](size_t corner) { return (1 - p.x) * at(corner) + at(corner + 2) * p.x; };
        const XNumber low = (1 - p.z) * alongX(0) + p.z * alongX(1), high = (1 - p.z) * alongX(4) + p.z * alongX(5);
        return (1 - p.y) * low + p.y * high;
    }
};

using Speed = XNumber StopBallSpeedDataConfigItem::*;
std::pair<Speed, Speed> speedColumns(StopBallSpeedType type) {
    using Row = StopBallSpeedDataConfigItem;
    switch (type) {
        using enum StopBallSpeedType;
        case LowSpeed: return {&Row::speed3, &Row::speed4};
        case NoInputSpeed: return {&Row::speed7, &Row::speed7};
        case PassThroughSpeed: return {&Row::speed8, &Row::speed9};
        case HighSpeed: return {&Row::speed10, &Row::speed11};
        case PassThroughHighSpeed: return {&Row::speed12, &Row::speed13};
        case PassThroughLowSpeed: return {&Row::speed14, &Row::speed15};
        case NormalNoInputSpeed: return {&Row::speedForNoInputMin, &Row::speedForNoInputMax};
        default: return {&Row::speed1, &Row::speed2};
    }
}

/// How far the direction is between the first and the last sector of the touch, 0 to 1.
XNumber shareOfSectors(const IntList& sections, XNumber angle) {
    const auto first = [](int section) {
        return section == StopBallActionDataModule::noInputOutDir ? 0 : (section - 1) * 15;
    };
    const auto last = [](int section) { return section == StopBallActionDataModule::noInputOutDir ? 0 : section * 15; };
    const XNumber min = first(sections.front()), max = last(sections.back());
    if (angle < 0) angle += 360;
    if (angle == 0 && !std::ranges::count(sections, 1)) angle = 360;
    return max == min ? 0 : (XIntMath::Clamp(angle, min, max) - min) / (max - min);
}

/// A ball that comes fast jumps up from the foot.
XNumber upwardSpeed(int verticalSpeedType, XNumber speed) {
    if (speed <= 5 || (verticalSpeedType != 1 && verticalSpeedType != 2)) return 0;
    if (verticalSpeedType == 2 && speed >= 15) return std::min(XNumber(4), 0.3_x * speed - 2);
    return std::min(2.4_x, 0.1_x * speed + 0.5_x);
}

/// From the chest it drops in a bow, or bounces off it.
XVector3 fromChest(const Player& player, const Area3DDataConfigItem& touch, XVector3 ballVelocity, XVector2 kickDir,
                   XNumber elevation) {
    if (touch.preJudgeTime != touch.preJudgeTimeOut)
        return XQuaternion::AngleAxis(-elevation, kickDir.rotate(-90).x0z()) * kickDir.x0z();
    const XVector3 mirror = player.Forward3D.rotate(-90).rotate(90 - elevation);
    const XVector3 bounced = XQuaternion::AngleAxis(180, mirror) * -ballVelocity;
    return (XQuaternion::AngleAxis(Math2D::Angle_Dir2Dir(bounced.xz(), kickDir), XVector3::up) * bounced).normalized();
}

}  // namespace

StopBallSpeedDataModule::Leaves StopBallSpeedDataModule::GetStopBallSpeed(
    const Player& player, XVector3 ballVelocity, const Touch& touch, StopBallSpeedType type) const {
    XVector2 kickDir = touch.kickDir;
    const auto corners = GetStopSpeedData(touch.area3dId, touch.outdir, player.usedFoot);
    if (!corners) return {kickDir.x0z() * 5};
    const Row& first = *corners->front();
    const Mix mix{*corners, touch.mixParam};
    const XNumber share = shareOfSectors(first.section, touch.angle);
    const auto between = [&](auto from, auto to) {
        const XNumber start = mix(from);
        return start + (mix(to) - start) * share;
    };
    const auto [slow, fast] = speedColumns(type);
    const XNumber speed = between(slow, fast), turn = between(&Row::angle_rotationMin, &Row::angle_rotationMax);

    if (touch.outdir == StopBallActionDataModule::noInputOutDir) kickDir = kickDir.rotate(mix(&Row::angle));
    const Area3DDataConfigItem* const area = Area3DDataModule::Instance().getConfig(touch.area3dId);
    XVector3 velocity;
    if (area && area->anim_type == TouchType::ChestStop)
        velocity = fromChest(player, *area, ballVelocity, kickDir, mix(&Row::elevation)) * speed;
    else {
        const XNumber up = upwardSpeed(int(mix(&Row::verticalSpeedType)), ballVelocity.magnitude());
        velocity = kickDir.x0z() * speed + XVector3(0, up, 0);
    }
    const XNumber least = mix(&Row::minHSpeed);
    if (velocity.xz().magnitude() < least) {
        const XVector2 level = velocity.xz().normalized() * least;
        velocity = {level.x, velocity.y, level.y};
    }
    if (turn != 0) velocity = velocity.rotate(turn);
    return {velocity, first.preferred_foot, &first};
}

XNumber StopBallSpeedDataModule::GetStopBallSpeedAngle(int area3dId, int outdir, FeetStatus useFoot) const {
    if (const auto corners = GetStopSpeedData(area3dId, outdir, useFoot)) return corners->front()->angle;
    XLogger::LogError(formatText("停球速度没有配置，请检查，id:{0}  outDIr:{1}", area3dId, outdir));
    return 5;
}

TarKickSpeedType StopBallSpeedDataModule::GetTarKickSpeedType(StopBallSpeedType type) {
    using enum StopBallSpeedType;
    switch (type) {
        case NormalSpeed: case PassThroughSpeed: return TarKickSpeedType::Normal;
        case LowSpeed: case PassThroughLowSpeed: return TarKickSpeedType::Low;
        case HighSpeed: case PassThroughHighSpeed: return TarKickSpeedType::SpeedUp;
        default:
            XLogger::LogError(formatText("错误的获取出球速度类型:{0}", int(type)));
            return TarKickSpeedType::Normal;
    }
}
