#pragma once
// Tuning settings that only a footballer's abilities can answer.
#include "config/settings/passing.h"
#include "config/settings/stamina.h"
#include "config/settings/support_runs.h"
#include "match/player/property.h"
#include "math/random.h"

/// Draws. Whether his pass gets the stronger spin.
inline bool checkAggravateRotate(const PassBallConfig::CheckAggravateRotateByProperty& tuned,
                                 const PlayerProperty& man) {
    return XRandom::Success(man.getValueByProperty(PropertyType::passshort, tuned.propertyLow, tuned.propertyHigh,
                                                   tuned.ratioPropertyLow, tuned.ratioPropertyHigh));
}

/// Whether a pass is harder than he can play it.
inline bool kickSpeedLimited(const PassBallConfig::LimitKickSpeed& tuned, const PlayerProperty& man,
                             XNumber kickSpeed) {
    return kickSpeed > man.getValueByProperty(PropertyType::passshort, tuned.propertyLow, tuned.propertyHigh,
                                              tuned.limitKickSpeedPropertyLow, tuned.limitKickSpeedPropertyHigh);
}

/// How fast he tires.
inline XNumber getRateByProperty(const PhysicalPowerConfig::RateByProperty& tuned, const PlayerProperty& man) {
    return man.getValueByProperty(
        PropertyType::sp, tuned.propertyLow, tuned.propertyHigh, tuned.ratioPropertyLow, tuned.ratioPropertyHigh);
}

/// How early he runs into the box for a cross.
inline XNumber getValue(const SupplyCross::SupplyCrossProperty& tuned, const PlayerProperty& man) {
    return man.getValueByProperty(
        PropertyType::tactical, tuned.propertyLow, tuned.propertyHigh, tuned.valuePropertyLow, tuned.valuePropertyHigh);
}
