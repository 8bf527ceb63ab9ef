/*
 * Applies SETTING_CLASSES to the settings types used around a match; each name listed needs its
 * header included above.
 */
#include "config/setting_class.h"
#include "config/settings/constants.h"
#include "config/settings/inverse_kinematics.h"
#include "config/settings/match.h"
#include "config/settings/stamina.h"
#include "config/settings/switches.h"

SETTING_CLASSES(ConstConfig, MatchCommonConfig, PhysicalPowerConfig, IKDataConfig, FuncSwitchConfig,
                DebugSwichConfig, TempSwitchConfig, PerformanceTestConfig)
