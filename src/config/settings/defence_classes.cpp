#include "config/setting_class.h"
#include "config/settings/defending.h"
#include "config/settings/goalkeeping.h"
#include "config/settings/support_runs.h"
#include "config/settings/tackling.h"
#include "config/settings/team_ai.h"

SETTING_CLASSES(DefenceConfig, AutoStealConfig, GoToStealConfig, ClearanceConfig, GoalKeeperConfig,
                AIParameterConfig, SupplyPositionConflict)
