#include "config/setting_class.h"
#include "config/settings/ball.h"
#include "config/settings/dribbling.h"
#include "config/settings/receiving.h"
#include "config/settings/running.h"
#include "config/settings/set_pieces.h"
#include "config/settings/shooting.h"

SETTING_CLASSES(FootballConfig, ShootConfig, GetBallConfig, StopBallConfig, FreeMoveConfig, RunToPointConfig,
                AvoidConfig, AvoidPlayerConfig, DribbleConfig, FreeKickConfig, CornerKickConfig, GoalKickConfig,
                PenaltyKickConfig, ThrowInConfig)
