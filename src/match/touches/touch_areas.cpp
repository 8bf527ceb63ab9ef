#include "match/touches/touch_areas.h"

#include <algorithm>

#include "config/settings/dribbling.h"
#include "config/settings/running.h"
#include "match/player/player.h"
#include "match/player/property.h"
#include "modules/rows_by.h"

// ---- the box ----

/// Where a value lies between two faces, 0 to 1, and by how much it lies outside of them.
static XNumber placeBetween(XNumber value, XNumber min, XNumber max, XNumber& outside) {
    const XNumber place = (value - min) / (max - min);
    outside = place < 0 ? min - value : place > 1 ? max - value : 0;
    return XIntMath::Clamp01(place);
}

bool checkIn(const Area3DDataConfigItem& touch, const BallOffset& offset, Area3DResult& result) {
    const XVector3 ball = offset.Pos, slack = offset.Size;
    if (ball.x < touch.x_min - slack.x || ball.x > touch.x_max + slack.x || ball.z < touch.z_min - slack.z ||
        ball.z > touch.z_max + slack.z || ball.y < touch.y_min - slack.y || ball.y > touch.y_max) return false;
    result.InArea = true;
    XVector3 fix;
    result.XParam = placeBetween(ball.x, touch.x_min, touch.x_max, fix.x);
    result.YParam = placeBetween(ball.y, touch.y_min, touch.y_max, fix.y);
    result.ZParam = placeBetween(ball.z, touch.z_min, touch.z_max, fix.z);
    // The ball's old path and a feigned one can't be bent any more.
    result.ballFix = result.ballPathType == BallPathType::Normal ? fix.rotate(offset.Yaw) : XVector3::zero;
    return true;
}

Area3DResult checkIn(const Area3DDataConfigItem& touch, XVector3 offset) {
    Area3DResult result{.conf = &touch};
    checkIn(touch, {.Pos = offset}, result);
    return result;
}

bool couldCheatAngle(const Area3DDataConfigItem& touch, int cheatAngle) {
    switch (cheatAngle) {
        case -60: return touch.left60_deflection_enable;
        case -45: return touch.left45_deflection_enable;
        case -30: return touch.left30_deflection_enable;
        case -15: return touch.left15_deflection_enable;
        case 15: return touch.right15_deflection_enable;
        case 30: return touch.right30_deflection_enable;
        case 45: return touch.right45_deflection_enable;
        case 60: return touch.right60_deflection_enable;
        default: return true;
    }
}

bool IsFootTouchType(int anim_type) {
    constexpr int types[] = {TouchType::Steal, TouchType::Stop, TouchType::Pass, TouchType::Unblocked, TouchType::Dribble, TouchType::DribbleOn,
                             TouchType::HighPass, TouchType::Shot, TouchType::Intercept};
    return std::ranges::count(types, anim_type) > 0;
}

// ---- speeds ----

static XNumber tolerance(const Area3DDataConfigItem& touch, const Player& player, XNumber ofOtherTouches) {
    XNumber radius = ofOtherTouches;
    if (touch.anim_type == TouchType::Dribble) {                       // a dribbler's depends on how flexible he is
        const DribbleConfig& config = DribbleConfig::Singleton();
        const XNumber kept = config.dirbble_speed_ratio;
        const XNumber flexible = player.property->manager_property.extension_Flexible.speed_tolerance_radius_ratio;
        radius = std::max(config.dribble_speed_lowLimit, touch.speed_tolerance_radius * (kept + (1 - kept) * flexible));
    }
    const bool inCombinedRun = player.isInActionGoal(XGoalTypeEnum::FreeMoveMulti);
    return inCombinedRun ? radius * FreeMoveConfig::Singleton().multi_speed_tolerance_radius_ratio : radius;
}
XNumber Get_speed_tolerance_radius(const Area3DDataConfigItem& touch, const Player& player) {
    return tolerance(touch, player, touch.speed_tolerance_radius);
}
XNumber Get_speed_tolerance_radius_slown(const Area3DDataConfigItem& touch, const Player& player) {
    return tolerance(touch, player, touch.speed_tolerance_radius_slowdown);
}

ActionFitData::ActionFitData(const ActionFitDataConfigItem& row)
    : start{row.vel_start_x0y0, row.vel_start_x0y1, row.vel_start_x1y0},
      end{row.vel_end_x0y0, row.vel_end_x0y1, row.vel_end_x1y0} {}

XVector2 ActionFitData::Velocities::at(XNumber x, XNumber z) const {
    return {XIntMath::Lerp(XNumber(x0y0.x), XNumber(x1y0.x), x), XIntMath::Lerp(XNumber(x0y0.y), XNumber(x0y1.y), z)};
}

// ---- the tables ----

void Area3DDataModule::OnGameStart() {
    mConfigMap = readRowsBy(&Area3DDataConfigItem::id, "match/Area3DData");
    mActionFitMap.clear();
    for (const ActionFitDataConfigItem& row : ConfigReader::ReadCSV<ActionFitDataConfigItem>("match/ActionFitData"))
        if (!mActionFitMap.insert(animationHash("Base.", row.name), ActionFitData(row)).second)
            throw TableError(formatText("match/ActionFitData: {0} stands there twice", row.name));
    // Mended by hand: these replace the measured ones.
    for (const ActionFitDataConfigItem& row :
         ConfigReader::ReadCSV<ActionFitDataConfigItem>("match/ActionFitData_fixed")) {
        const auto [held, isNew] = mActionFitMap.insert(animationHash("Base.", row.name), ActionFitData(row));
        if (!isNew) *held = ActionFitData(row);
    }
    mActionSpeedMap.clear();
    for (ActionSpeedDataConfigItem& row : ConfigReader::ReadCSV<ActionSpeedDataConfigItem>("match/ActionSpeedData"))
        if (!mActionSpeedMap.insert(animationHash("Base.", std::exchange(row.name, {})), row).second)
            throw TableError("match/ActionSpeedData: an animation stands there twice");
}

std::vector<int> Area3DDataModule::GetGKAnimHashs() const {
    std::vector<int> hashes;
    for (const auto& [id, touch] : mConfigMap)
        if (touch.isGoalkeepers()) hashes.push_back(touch.animHash);
    std::ranges::sort(hashes);
    return hashes;
}

void Area2DDataModule::OnGameStart() { mDit_Area2D = readRowsBy(&Area2DDataConfigItem::id, "match/Area2DData"); }
