#include "config/settings/check.h"

#include "config/settings/all.h"
#include "config/settings/defending.h"
#include "config/settings/goalkeeping.h"
#include "config/settings/inverse_kinematics.h"
#include "config/settings/passing.h"
#include "config/settings/receiving.h"
#include "config/settings/shooting.h"
#include "core/format.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

namespace {

struct Rule { std::string_view field, why; bool holds; };

void checkFile(const SettingClass& setting, std::vector<std::string>& wrong) {
    const std::string path = SettingFiles::path(setting.name), text = DataFiles::loadRawString(path).value_or("");
    if (text.empty()) return;
    const Record& record = setting.record();
    void* const read = record.make();
    std::vector<std::string> unknown;
    try {
        mergeJson(parseJson(text, path), *record.type, read, path, &unknown);
    } catch (const JsonError& error) {
        wrong.push_back(error.what());
    }
    record.destroy(read);
    for (const std::string& place : unknown) wrong.push_back(formatText("{0}: {1}: no such field", path, place));
}

bool hasPoints(const PassBallConfig::PassArrivedSpeeds& speeds) {
    return !speeds.passArrivedSpeeds.empty() &&
           std::ranges::none_of(speeds.passArrivedSpeeds, [](const auto& passer) { return passer.dis2Speed.empty(); });
}

/// How likely the goalkeeper does not reach a shot, by the angle that the goal fills.
XNumber outOfReach(const ShootConfig& shoot, XNumber angle) {
    for (const ShootConfig::ShootParamsConfig& row : shoot.shoot_gk_success_angle)
        if (angle <= row.param) return row.value_max;
    return 0;
}

}  // namespace

std::vector<std::string> checkSettings() {
    std::vector<std::string> wrong;
    for (const SettingClass& setting : AllSettings::list()) checkFile(setting, wrong);
    if (!wrong.empty()) return wrong;

    const auto getBall = GetBallConfig::load();
    const auto pass = PassBallConfig::load();
    const auto shoot = ShootConfig::load();
    const auto defence = DefenceConfig::load();
    const auto keeper = GoalKeeperConfig::load();
    const auto poses = IKDataConfig::load();
    const auto& safe = pass->passSafePosition;
    const auto& arriving = pass->arriveFrame;
    const auto& backLine = defence->needGoDefenceBackLineParameters;
    const auto& lobs = pass->kickBallSpeedCalculateParams;
    const Rule rules[] = {
        {"GetBallConfig.RoolShakeInTime, RoolShakeOutTime", "seconds; nobody would meet a rolling ball",
         getBall->RoolShakeInTime < 1 && getBall->RoolShakeOutTime < 1},
        {"GetBallConfig.*GetBallLimit.vMax", "nobody would win a rolling ball",
         getBall->positiveGetBallLimit.vMax.valueLowLevel > 0 && getBall->commonGetBallLimit.vMax.valueLowLevel > 0 &&
             getBall->negativeGetBallLimit.vMax.valueLowLevel > 0},
        {"PassBallConfig.arriveFrame", "receivers would never arrive",
         arriving.passThroughSpeedRate.speedRateMin > 0 && arriving.noPassThroughSpeedRate.speedRateMin > 0},
        {"PassBallConfig.*ArrivedSpeeds", "each needs a point",
         hasPoints(pass->passArrivedSpeeds) && hasPoints(pass->passFastArrivedSpeeds) &&
             hasPoints(pass->passArrivedSpeedsAggravateRotate) && hasPoints(pass->passThroughArrivedSpeeds) &&
             hasPoints(pass->passThroughArrivedSpeedsAggravateRotate) && hasPoints(pass->vFailureArrivedSpeeds) &&
             hasPoints(pass->vFailureFastArrivedSpeeds)},
        {"PassBallConfig.passSafePosition.alternativePoints*", "no pass would have a target",
         !safe.alternativePointsRF.empty() && !safe.alternativePointsRNF.empty() &&
             !safe.alternativePointsNRF.empty() && !safe.alternativePointsNRNF.empty()},
        {"PassBallConfig.passSafePosition.backAngle, backAngleShove", "about 100 degrees",
         safe.backAngle > 0 && safe.backAngleShove > 0},
        {"PassBallConfig.kickBallSpeedCalculateParams", "throw-ins, clearances and headers would not fly",
         lobs.throwInParam.v1_max > 0 && lobs.bigFootParam.v1_max > 0 && lobs.passHeadParam.v1_max > 0 &&
             lobs.passHighHeadParam.v1_max > 0},
        {"PassBallConfig.angleLimit", "no pass would go where it should", pass->angleLimit.valueFrom > 0},
        {"PassBallConfig.passThroughDecisionParams.d_type", "about 8 m", pass->passThroughDecisionParams.d_type > 0},
        {"ShootConfig.shoot_gk_success_angle", "the goalkeeper would hold every shot",
         outOfReach(*shoot, 5) > 0.5_x && outOfReach(*shoot, 30) > 0.9_x},
        {"ShootConfig.shoot_success_distance, shoot_success_angle", "nobody would shoot",
         !shoot->shoot_success_distance.empty() && !shoot->shoot_success_angle.empty()},
        {"ShootConfig.penaltyDelayTime", "penalties would fail at once", shoot->penaltyDelayTime > 0},
        {"DefenceConfig.needGoDefenceBackLineParameters", "the back line would not move",
         backLine.highParameters.vFast > 0 && backLine.normalParameters.vFast > 0},
        {"GoalKeeperConfig.Distance_Target_*", "2 m or more, or he stands behind his line",
         keeper->Distance_Target_Comfortable >= 2 && keeper->Distance_Target_Pressure >= 2},
        {"IKDataConfig.TarselSpeedMax, LerpBoneLimit", "poses would freeze",
         poses->TarselSpeedMax.x > 0 && poses->LerpBoneLimit > 0},
    };
    for (const Rule& rule : rules)
        if (!rule.holds) wrong.push_back(formatText("LocalSettings: {0}: {1}", rule.field, rule.why));
    return wrong;
}
