#include "config/settings/check.h"

#include <algorithm>

#include "config/settings/all.h"
#include "config/settings/ball.h"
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

struct Rule { const char *fields, *why; bool holds; };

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

void apply(const char* setting, std::initializer_list<Rule> rules, std::vector<std::string>& wrong) {
    const std::string path = SettingFiles::path(setting);
    for (const auto& [fields, why, holds] : rules)
        if (!holds) wrong.push_back(formatText("{0}: {1}: {2}", path, fields, why));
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

    const auto ball = FootballConfig::load();
    apply("FootballConfig", {
        {"ballAftering*.vxMax", "formations would not follow the ball",
         !ball->ballAfteringAttack.vxMax.array.empty() && !ball->ballAfteringDefence.vxMax.array.empty() &&
             !ball->ballAfteringDefenceMB.vxMax.array.empty()},
        {"passThroughRollAccelerate", "curled passes would lose a third of their speed at the foot",
         ball->passThroughRollAccelerate.ay_0 > 0},
    }, wrong);

    const auto getBall = GetBallConfig::load();
    apply("GetBallConfig", {
        {"RoolShakeInTime, RoolShakeOutTime", "with more than a second nobody would meet a rolling ball",
         getBall->RoolShakeInTime < 1 && getBall->RoolShakeOutTime < 1},
        {"*GetBallLimit.vMax", "nobody would win a rolling ball",
         getBall->positiveGetBallLimit.vMax.valueLowLevel > 0 && getBall->commonGetBallLimit.vMax.valueLowLevel > 0 &&
             getBall->negativeGetBallLimit.vMax.valueLowLevel > 0},
    }, wrong);

    const auto pass = PassBallConfig::load();
    const PassBallConfig::PassSafePosition& safe = pass->passSafePosition;
    const PassBallConfig::KickBallSpeedCalculateParams& lobs = pass->kickBallSpeedCalculateParams;
    apply("PassBallConfig", {
        {"arriveFrame", "receivers would never arrive",
         pass->arriveFrame.passThroughSpeedRate.speedRateMin > 0 &&
             pass->arriveFrame.noPassThroughSpeedRate.speedRateMin > 0},
        {"*ArrivedSpeeds", "each needs a point",
         hasPoints(pass->passArrivedSpeeds) && hasPoints(pass->passFastArrivedSpeeds) &&
             hasPoints(pass->passArrivedSpeedsAggravateRotate) && hasPoints(pass->passThroughArrivedSpeeds) &&
             hasPoints(pass->passThroughArrivedSpeedsAggravateRotate) && hasPoints(pass->vFailureArrivedSpeeds) &&
             hasPoints(pass->vFailureFastArrivedSpeeds)},
        {"passSafePosition.alternativePoints*", "passes would have no target",
         !safe.alternativePointsRF.empty() && !safe.alternativePointsRNF.empty() &&
             !safe.alternativePointsNRF.empty() && !safe.alternativePointsNRNF.empty()},
        {"passSafePosition.backAngle, backAngleShove", "about 100 degrees",
         safe.backAngle > 0 && safe.backAngleShove > 0},
        {"kickBallSpeedCalculateParams", "throw-ins, clearances and headers would not fly",
         lobs.throwInParam.v1_max > 0 && lobs.bigFootParam.v1_max > 0 && lobs.passHeadParam.v1_max > 0 &&
             lobs.passHighHeadParam.v1_max > 0},
        {"angleLimit", "passes would not go where they should", pass->angleLimit.valueFrom > 0},
        {"passThroughDecisionParams.d_type", "about 8 m", pass->passThroughDecisionParams.d_type > 0},
    }, wrong);

    const auto shoot = ShootConfig::load();
    apply("ShootConfig", {
        {"shoot_gk_success_angle", "the goalkeeper would hold every shot",
         outOfReach(*shoot, 5) > 0.5_x && outOfReach(*shoot, 30) > 0.9_x},
        {"shoot_success_distance, shoot_success_angle", "nobody would shoot",
         !shoot->shoot_success_distance.empty() && !shoot->shoot_success_angle.empty()},
        {"penaltyDelayTime", "penalties would fail at once", shoot->penaltyDelayTime > 0},
    }, wrong);

    const auto defence = DefenceConfig::load();
    const DefenceConfig::NeedGoDefenceBackLineParameters& backLine = defence->needGoDefenceBackLineParameters;
    apply("DefenceConfig", {
        {"needGoDefenceBackLineParameters", "the back line would not move",
         backLine.highParameters.vFast > 0 && backLine.normalParameters.vFast > 0},
    }, wrong);

    const auto keeper = GoalKeeperConfig::load();
    apply("GoalKeeperConfig", {
        {"Distance_Target_*", "with less than 2 m he stands behind his line",
         keeper->Distance_Target_Comfortable >= 2 && keeper->Distance_Target_Pressure >= 2},
    }, wrong);

    const auto poses = IKDataConfig::load();
    apply("IKDataConfig", {
        {"TarselSpeedMax, LerpBoneLimit", "poses would freeze",
         poses->TarselSpeedMax.x > 0 && poses->LerpBoneLimit > 0},
    }, wrong);
    return wrong;
}
