#include "match/touches/dribble_touches.h"

#include <algorithm>

#include "config/config_reader.h"
#include "core/log.h"
#include "match/touches/gestures.h"
#include "match/touches/touch_areas.h"

static constexpr std::string_view DribbleCfgNames[] = {
    "match/DribbleKickAreaData", "match/DribbleProtectKickAreaData", "match/DribbleStopAreaData",
    "match/DribbleCloseDefencerKickAreaData", "match/DribbleCloselineKickAreaData", "match/DribbleSkillKickAreaData",
    "match/DribbleKickNoCtrlAreaData", "match/DribbleshoveKickAreaData", "match/DribbleTrainKickAreaData",
    "match/DribbleCtrlSpdKickAreaData", "match/DribbleToAttackKickAreaData", "match/DribbleToAttackHoldKickAreaData",
    "match/DribbleSpikeKickAreaData", "match/DribbleSpikeNoCtrlKickAreaData", "match/DribbleKickLowFreqAreaData",
    "match/DribbleKickAfterFakeAreaData"};

void DribbleAreaDataModule::OnGameStart() {
    ballRollCfgs.clear();
    for (const auto& row : ConfigReader::ReadCSV<DribbleAccelerationDataConfigItem>("match/DribbleAccelerationData")) {
        const BallRollConfig roll{
            false, row.BallRollAcceleration0, row.BallRollAcceleration1, row.BallRollAcceleration2,
            row.BallRollAcceleration3, row.BallRollAccelerationThreshold1, row.BallRollAccelerationThreshold2,
            row.BallRollAccelerationThreshold3, true};
        if (!ballRollCfgs.insert(row.BallRollAccelerationID, roll).second)
            throw TableError("match/DribbleAccelerationData: an id stands there twice");
    }
    for (const int id : {11, 21})
        if (!ballRollCfgs.contains(id)) throw TableError("match/DribbleAccelerationData lacks 11 or 21");
    for (size_t type = 0; type < cfgList.size(); ++type)
        parseConfs(cfgList[type], DribbleCfgNames[type], DribbleCfgType(type) == DribbleCfgType::Gesture);
}

int DribbleAreaDataModule::key(const Situation& of) {
    return int(of.useFoot) + 100 * of.turnType + 1'000'000 * of.gestureId + (of.speedUp ? 10 : 0) +
           1000 * ((of.direction + 180) / 5);
}

/// Each touch serves directions up to 60 degrees beyond its own, since he may turn for it. Touches for sprinters serve
/// nobody else.
void DribbleAreaDataModule::parseConfs(Table& table, std::string_view path, bool gesture) {
    table = {};
    table.rows = ConfigReader::ReadCSV<DribbleKickAreaDataConfigItem>(path);
    static const std::vector<int> noTrick{0};
    // The right foot comes first, for men with two good ones.
    for (const bool forBoth : {false, true})
        for (const int foot : {2, 1})
            for (DribbleKickAreaDataConfigItem& row : table.rows) {
                if (row.DataFor_preferred_foot != foot) continue;
                const Area3DDataConfigItem* const touch = Area3DDataModule::Instance().getConfig(row.id);
                if (!touch) continue;
                if (row.TurnType == 0) row.TurnType = 3;
                const std::vector<int>* const tricks =
                    gesture ? GestureDataModule::Instance().getActionCode(row.id) : nullptr;
                const int last = std::min(180, row.dribbleDirection_max + 60);
                for (int direction = std::max(-180, row.dribbleDirection_min - 60); direction <= last; direction += 5)
                    for (const int trick : tricks ? *tricks : noTrick)
                        for (const bool speedUp : {false, true}) {
                            if (row.HighSpped && !speedUp) continue;
                            const FeetStatus favoured = forBoth ? FeetStatus::Both : FeetStatus(foot);
                            table.bySituation[key({favoured, row.TurnType, trick, speedUp, direction})].push_back(
                                {touch, &row});
                        }
            }
}

std::span<const Area3DItem> DribbleAreaDataModule::GetDribbleCfgs(DribbleCfgType type, const Situation& now) const {
    const std::vector<Area3DItem>* const items = cfgList[size_t(type)].bySituation.find(key(now));
    return items ? std::span<const Area3DItem>(*items) : std::span<const Area3DItem>();
}

const DribbleKickAreaDataConfigItem* DribbleAreaDataModule::GetDribbleCfg(DribbleCfgType type, int id) const {
    const auto& rows = cfgList[size_t(type)].rows;
    const auto row = std::ranges::find(rows, id, &DribbleKickAreaDataConfigItem::id);
    return row == rows.end() ? nullptr : &*row;
}
bool DribbleAreaDataModule::IdIsShoveDribble(int area3DId) const {
    return GetDribbleCfg(DribbleCfgType::Shove, area3DId);
}

const BallRollConfig* DribbleAreaDataModule::getAccCfg(int id) const {
    const BallRollConfig* const roll = ballRollCfgs.find(id);
    if (!roll) XLogger::LogError(formatText("找不到趟球加速度配置 id:{0}", id));
    return roll;
}
const BallRollConfig* DribbleAreaDataModule::getAccCfg(const DribbleKickAreaDataConfigItem& touch,
                                                       TarKickSpeedType speed) const {
    return getAccCfg(speed == TarKickSpeedType::SpeedUp  ? touch.DribbleAcceleration_SpdU
                     : speed == TarKickSpeedType::Normal ? touch.DribbleAcceleration_Normal
                                                         : touch.DribbleAcceleration_low);
}
