#include "match/touches/goalkeeping.h"

#include <algorithm>

#include "config/settings/goalkeeping.h"
#include "core/log.h"
#include "match/ball/football.h"
#include "match/pitch/goal_door.h"
#include "match/player/player.h"
#include "match/team/match_team.h"
#include "match/touches/touch_areas.h"
#include "math/geometry2d.h"
#include "modules/rows_by.h"

// ---- saves ----

void GkSaveAreaModule::OnGameStart() {
    kinds = {};
    for (const auto& row : ConfigReader::ReadCSV<GkSaveActionDataConfigItem>("match/GkSaveActionData")) {
        if (row.areaJudgeType < 1 || row.areaJudgeType > int(kinds.size())) continue;
        Kind& kind = kinds[size_t(row.areaJudgeType) - 1];
        Zones& zones = kind.byDirection.emplace_back();
        for (const int id : row.idlist) {
            const Area3DDataConfigItem* const zone = Area3DDataModule::Instance().getConfig(id);
            if (!zone) {
                XLogger::LogError(formatText("match/GkSaveActionData: there is no touch {0}", id));
                continue;
            }
            zones.push_back(zone);
            if (std::ranges::find(kind.all, zone) == kind.all.end()) kind.all.push_back(zone);
        }
    }
    for (Kind& kind : kinds) kind.byDirection.resize(Dir_Four + 1);
    CatchMoves.clear();
    for (auto& row : ConfigReader::ReadCSV<GkCatchBallMoveConfigItem>("match/GkCatchBallMove"))
        if (!CatchMoves.insert(animationHash("Base.", row.animName), std::move(row.offsets)).second)
            throw TableError("match/GkCatchBallMove: an animation stands there twice");
    dict_catchSuccessValue = readRowsBy(&GKCatchSuccessValueConfigItem::id, "match/GKCatchSuccessValue");
}

GkSaveAreaModule::BallDirType GkSaveAreaModule::ballComingDir(const Football& ball, const Player& player,
                                                              int cheatAngle) {
    const XNumber angle = Math2D::Angle_Dir2Dir(player.Forward2D, -ball.curVelocity.xz()) - cheatAngle;
    if (XIntMath::Abs(angle) > 120) return Dir_Four;
    if (angle <= 0) return angle >= -60 ? Dir_Zero : Dir_Two;
    return angle <= 60 ? Dir_One : Dir_Three;
}

const GkSaveAreaModule::Zones& GkSaveAreaModule::getCatchZones(CatchType type, const Football& ball,
                                                               const Player& player, int cheatAngle) const {
    const Kind& kind = kinds[type == CatchType::CatchSuccess ? 0 : type == CatchType::CatchOff ? 1 : 2];
    const bool isSlow = ball.curVelocity.ignoreY().magnitude() < GoalKeeperConfig::Singleton().allDirLimitSpeed;
    return isSlow ? kind.all : kind.byDirection[ballComingDir(ball, player, cheatAngle)];
}

// ---- penalties ----

void GKSavePenaltyModule::OnGameStart() {
    mArray_penalty = ConfigReader::ReadArray<GkSavePenalty2ConfigItem>("match/GkSavePenalty2");
    for (auto& row : mArray_penalty) row.Init([](int id) { return Area3DDataModule::Instance().getConfig(id); });
}

const GkSavePenalty2ConfigItem* GKSavePenaltyModule::GetConfigByArea(int area) const {
    return area >= 1 && area <= int(mArray_penalty.size()) ? &mArray_penalty[size_t(area) - 1] : nullptr;
}

int GKSavePenaltyModule::GetPenaltyDoorArea(const GoalDoor& door, XNumber x, XNumber y) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const bool isLeft = x < config.GKDistanceX1;
    if (!isLeft && x < door.Width() - config.GKDistanceX1) return 7;
    return (y < config.GKDistanceY2 ? 3 : y < config.GKDistanceY1 ? 2 : 1) + (isLeft ? 0 : 3);
}

int GKSavePenaltyModule::GetPenaltyDoorArea(const MatchTeam& gkTeam, XVector3 pos) {
    const GoalDoor& door = *gkTeam.OwnDoor;
    const XVector3 centre = door.getCenter().x0z(), across = centre.normalized().rotate(90);
    const XVector3 way = pos - (centre - across * door.HalfWidth());
    return GetPenaltyDoorArea(door, XVector3::Dot(way, across), way.y);
}

int GKSavePenaltyModule::GetPenaltyDoorAreaRatio(const GoalDoor& door, XVector2 ratio) {
    return GetPenaltyDoorArea(door, door.Width() * ratio.x, door.Height() * ratio.y);
}

XVector2 GKSavePenaltyModule::GetPenaltyDoorRateByArea(const GoalDoor& door, int area) {
    if (area == 7) return {XNumber::half, XNumber::half};
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const XNumber side = config.GKDistanceX1, upper = config.GKDistanceY1, lower = config.GKDistanceY2;
    const XNumber x = area < 4 ? side / 2 : door.Width() - 2 * side + XNumber(1, 500) * side;
    const XNumber y = area == 1 || area == 4   ? (door.Height() - upper) / 2 + upper
                      : area == 2 || area == 5 ? (upper - lower) / 2 + lower
                                               : lower / 2;
    return {x / door.Width(), y / door.Height()};
}

// ---- throws ----

void GKDataModule::OnGameStart() {
    handThrowSpeedDataConfigs = ConfigReader::ReadArray<GKHandThrowSpeedDataConfigItem>("match/GKHandThrowSpeedData");
    minBallHeight = XNumber::MaxValue;
    maxBallHeight = XNumber::MinValue;
    for (const auto& row : handThrowSpeedDataConfigs) {
        minBallHeight = std::min(minBallHeight, row.height);
        maxBallHeight = std::max(maxBallHeight, row.height);
    }
}

GKDataModule::SpeedData GKDataModule::GetGKHandThrowSpeedData(XNumber ballPosY, XNumber distance,
                                                              bool useSecondDistance) const {
    using Row = GKHandThrowSpeedDataConfigItem;
    const XNumber height = XIntMath::Clamp(ballPosY, minBallHeight, maxBallHeight);
    const XNumber value =
        useSecondDistance ? std::min(distance, GoalKeeperConfig::Singleton().handThrowSecondMaxDistance) : distance;
    const auto reach = [=](const Row& row) { return useSecondDistance ? row.secondDistance : row.distance; };

    // The two rows around it, among those of the next height.
    XNumber band = XNumber::MaxValue;
    const Row *lower = nullptr, *upper = nullptr;
    for (const Row& row : handThrowSpeedDataConfigs) {
        if (row.height > band) break;
        if (row.height < height) continue;
        band = row.height;
        if (!lower) lower = &row;
        upper = &row;
        if (reach(row) >= value) break;
        if (reach(row) > reach(*lower)) lower = &row;
    }
    if (!lower) {
        XLogger::LogError(formatText("GK手抛球找不到合适的配置：ballHeight: {0}, distance: {1}, useSecondDistance: {2}",
                                     ballPosY.ToString(), distance.ToString(), useSecondDistance));
        return {1, 1, 1, value};
    }
    const XNumber share = XIntMath::InverseLerp(reach(*lower), reach(*upper), value);
    return {XIntMath::Lerp(lower->v_x, upper->v_x, share), XIntMath::Lerp(lower->v_y, upper->v_y, share),
            useSecondDistance ? XIntMath::Lerp(lower->time2, upper->time2, share)
                              : XIntMath::Lerp(lower->time1, upper->time1, share),
            value};
}
