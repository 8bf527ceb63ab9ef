#pragma once
#include "config/setting.h"

/// What running costs. A footballer has a current strength, which comes back, and an upper limit, which sinks all
/// match long.
struct PhysicalPowerConfig : XBaseLocalSetting<PhysicalPowerConfig> {
    /// In how many seconds a run of each speed empties him.
    struct InterpolationTime {
        XNumber refMin, refMax, timeFrom, timeTo;
        /// What is lost a second, of 100. `wholeTime` is the length of the match; the times count for one of 300 s.
        XNumber getValue(XNumber refValue, XNumber wholeTime) const {
            if (refValue < refMin) return 0;
            const XNumber longer = wholeTime > 0 ? wholeTime / 300 : 1;
            return XIntMath::Interpolation(refValue, refMin, refMax, 100 / (timeFrom * longer),
                                           100 / (timeTo * longer));
        }
        FIELDS(InterpolationTime, refMin, refMax, timeFrom, timeTo)
    };
    /// What speed, speeding up, slowing down and duels cost, and in how many seconds strength comes back, in the red
    /// and above it.
    struct CurPhysicalTime {
        InterpolationTime subCurVel, subCurAcc, subCurDec;
        XNumber subCurConfrontation, addCurRed, addCurBlue;
        FIELDS(CurPhysicalTime, subCurVel, subCurAcc, subCurDec, subCurConfrontation, addCurRed, addCurBlue)
    };
    struct UpperPhysical {
        XNumber subUpperBlue, subUpperRed;
        FIELDS(UpperPhysical, subUpperBlue, subUpperRed)
    };
    struct RateByProperty {
        XNumber propertyLow, ratioPropertyLow, propertyHigh, ratioPropertyHigh;
        FIELDS(RateByProperty, propertyLow, ratioPropertyLow, propertyHigh, ratioPropertyHigh)
    };
    /// Once his upper limit is below this, he gets a buff.
    struct UseBuff {
        XNumber physicalTrigger;
        int buffId = 0;
        FIELDS(UseBuff, physicalTrigger, buffId)
    };

    XNumber physicalRed;
    CurPhysicalTime curPhysicalControlTime, curPhysicalNoControlTime;
    UpperPhysical upperPhysicalDefenceController, UpperPhysicalControl;
    // Below the lower one he cannot sprint, until he is above the upper one again.
    XNumber canSpeedUpMax, canSpeedUpMin, addUpper;
    RateByProperty rateByProperty;
    XNumber slowDownPhysical, slowDownRate;
    std::vector<UseBuff> useBuffs;
    FIELDS(PhysicalPowerConfig, physicalRed, curPhysicalControlTime, curPhysicalNoControlTime,
        upperPhysicalDefenceController, UpperPhysicalControl, canSpeedUpMax, canSpeedUpMin, addUpper, rateByProperty,
        slowDownPhysical, slowDownRate, useBuffs)
};
