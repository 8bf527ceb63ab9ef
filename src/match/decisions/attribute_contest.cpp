#include "match/decisions/attribute_contest.h"

#include "config/settings/match.h"

XNumber PropertyAffect::GetA(XNumber source) {
    return XIntMath::Clamp(source * 100 / MatchCommonConfig::Singleton().property_param_O, 0, 100);
}

XNumber PropertyAffect::GetB(XNumber source) {
    const MatchCommonConfig& settings = MatchCommonConfig::Singleton();
    const XNumber a = settings.property_param_a, b = settings.property_param_b, c = settings.property_param_c;
    const XNumber weak = settings.property_boundary_a, good = settings.property_boundary_b,
                  best = settings.property_boundary_c;
    const XNumber value = GetA(source), beyondWeak = value - weak;
    const XNumber factor = value < weak   ? a - (weak - value) / weak * a
                           : value < good ? a + beyondWeak * beyondWeak / ((good - weak) * (good - weak)) * (b - a)
                                          : b + (value - good) / (best - good) * c;
    return factor * value;
}

XNumber PropertyPercentage1::ofSum(XNumber sum) {
    const MatchCommonConfig& settings = MatchCommonConfig::Singleton();
    return settings.property_param_M * sum / (sum + settings.property_param_N);
}
