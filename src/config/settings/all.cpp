#include "config/settings/all.h"

#include "config/settings/ball.h"
#include "config/settings/constants.h"
#include "config/settings/defending.h"
#include "config/settings/dribbling.h"
#include "config/settings/goalkeeping.h"
#include "config/settings/inverse_kinematics.h"
#include "config/settings/match.h"
#include "config/settings/passing.h"
#include "config/settings/presentation.h"
#include "config/settings/receiving.h"
#include "config/settings/running.h"
#include "config/settings/scripts.h"
#include "config/settings/set_pieces.h"
#include "config/settings/shooting.h"
#include "config/settings/stamina.h"
#include "config/settings/support_runs.h"
#include "config/settings/switches.h"
#include "config/settings/tackling.h"
#include "config/settings/team_ai.h"
#include "config/settings/verify.h"

template <class... T> static std::vector<SettingClass> listOf() { return {T::describe()...}; }

const std::vector<SettingClass>& AllSettings::ofRules() {
    static const std::vector<SettingClass> read = listOf<
        PassBallConfig, PassHighConfig, DefenceConfig, AutoStealConfig, GoToStealConfig, ClearanceConfig,
        FootballConfig, ShootConfig, GoalKeeperConfig, GetBallConfig, StopBallConfig, FreeMoveConfig, RunToPointConfig,
        AvoidConfig, AvoidPlayerConfig, DribbleConfig, PhysicalPowerConfig, IKDataConfig, AIParameterConfig,
        MatchCommonConfig, ConstConfig, SupplyPositionConflict, PlayerModelConfig, StartShowConfig, FreeKickConfig,
        CornerKickConfig, GoalKickConfig, PenaltyKickConfig, ThrowInConfig, FuncSwitchConfig, DebugSwichConfig,
        TempSwitchConfig, PerformanceTestConfig>();
    return read;
}

std::vector<SettingClass>& AllSettings::list() {
    static std::vector<SettingClass> all = [] {
        std::vector<SettingClass> settings = ofRules();
        for (const SettingClass& other : listOf<CameraConfig, XAvatarConfig, UIParameterConfig, ScriptConfig, VerifyConfig>())
            settings.push_back(other);
        return settings;
    }();
    return all;
}

void AllSettings::start() {
    for (const SettingClass& setting : list()) setting.start();
}
