#pragma once
// From a footballer's attributes (0 to 300 and more) to chances and shares.
#include "math/number.h"

struct PropertyAffect {
    static XNumber GetA(XNumber source);               ///< the attribute on a scale from 0 to 100
    /// What the attribute weighs: little for weak footballers, the more for each further point the better they are.
    static XNumber GetB(XNumber source);
};

/// A share from 0 to 1 that grows with the attributes: M·x / (x + N), x the sum of what they weigh.
struct PropertyPercentage1 {
    /// Attributes, each followed by its weight.
    static XNumber calValue(XNumber attribute, XNumber weight) {
        return ofSum(PropertyAffect::GetB(attribute) * weight);
    }
    static XNumber calValue(XNumber attribute0, XNumber weight0, XNumber attribute1, XNumber weight1) {
        return ofSum(PropertyAffect::GetB(attribute0) * weight0 + PropertyAffect::GetB(attribute1) * weight1);
    }

  private:
    static XNumber ofSum(XNumber sum);
};
