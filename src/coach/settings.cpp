/*
 * Registers the coach mode's setting classes and looks up the configured speed for a kind of
 * movement; both class lists name the same classes, so a new one goes into both.
 */
#include "coach/settings.h"

#include "config/setting_class.h"

SETTING_CLASSES(CCommonConfig, CGoalConfig, CAIParamConfig, CPhysicalPowerConfig, CPlayerConfig, CScriptEventConfig, CUIConfig)

void addCoachSettings() {
    AllSettings::add<CCommonConfig, CGoalConfig, CAIParamConfig, CPhysicalPowerConfig, CPlayerConfig,
                     CScriptEventConfig, CUIConfig>();
}

XNumber CPlayerConfig::GetMoveSpeed(coach::MoveSpeedType type) {
    const MoveSpeedConfig& speeds = Singleton().moveSpeed;
    switch (type) {
        using enum coach::MoveSpeedType;
        case Fast: return speeds.FastSpeed;
        case NormalFast: return speeds.NormalFast;
        case Med: return speeds.Med;
        case Mid: return speeds.Mid;
        case Slow: return speeds.Slow;
        case Stand: return speeds.Stand;
        // A new kind without its own case lands here, at 5.5 by default.
        default: return speeds.Normal;
    }
}
