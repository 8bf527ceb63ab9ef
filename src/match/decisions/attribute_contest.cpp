/*
 * Turns attributes into weights, weights into shares or chances, and chances into drawn results.
 * An attribute is first scaled by `GetA`, then bent by a curve in `weigh`. From there one man's
 * weights go through the saturating `share`, while a duel compares the weights of two sides. The
 * variants ending in 2 take the number from their partner ending in 1 and draw on it.
 * `PropertyFight` stands apart: it works on the raw gap between two attributes.
 */
#include "match/decisions/attribute_contest.h"

#include "config/settings/match.h"
#include "config/settings/shooting.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/team/match_team.h"

namespace {

/// From weak (a) over good (b) to best (c) footballers, on the scale from 0 to 100.
struct Curve { XNumber a, b, c, weak, good, best; };

// The factor rises in a line from 0 to a at `weak`, in a parabola to b at `good`, then in a line
// again; c is added to b, so `best` gets b + c. With a 0.2, b 0.6, c 0.4 and bounds 40, 80, 100, a
// value of 20 weighs 0.1 · 20 = 2, 60 weighs 0.3 · 60 = 18, and 90 weighs 0.8 · 90 = 72.
XNumber weigh(XNumber attribute, const Curve& curve) {
    const auto [a, b, c, weak, good, best] = curve;
    const XNumber value = PropertyAffect::GetA(attribute), beyondWeak = value - weak;
    const XNumber factor = value < weak   ? a - (weak - value) / weak * a
                           : value < good ? a + beyondWeak * beyondWeak / ((good - weak) * (good - weak)) * (b - a)
                                          : b + (value - good) / (best - good) * c;
    return factor * value;
}

// Grows ever more slowly towards m: a sum equal to n gives half of m, and a sum of 0 gives 0.
XNumber share(XNumber sum, XNumber m, XNumber n) { return m * sum / (sum + n); }
// Chances here run from 0 to 1, but the draw is made in percent.
bool success(XNumber chance) { return XRandom::Success(chance * 100); }

/// Half a sine wave from 0 to 1, so that a small lead counts most.
XNumber fairChance(XNumber part) { return XNumber::half * (1 + XIntMath::Sin(part * 180 - 90)); }

}  // namespace

XNumber PropertyAffect::GetA(XNumber source) {
    // `property_param_O` is the attribute that counts as full. Were it 300, then 150 would give
    // 50, and 360 would be cut to 100.
    return XIntMath::Clamp(source * 100 / MatchCommonConfig::Singleton().property_param_O, 0, 100);
}

XNumber PropertyAffect::GetB(XNumber source) {
    const MatchCommonConfig& s = MatchCommonConfig::Singleton();
    return weigh(source, {s.property_param_a, s.property_param_b, s.property_param_c, s.property_boundary_a,
                          s.property_boundary_b, s.property_boundary_c});
}

XNumber PropertyAffect::GetNewB(XNumber source) {
    const MatchCommonConfig& s = MatchCommonConfig::Singleton();
    return weigh(source, {s.property_param_a_new, s.property_param_b_new, s.property_param_c_new,
                          s.property_boundary_a_new, s.property_boundary_b_new, s.property_boundary_c_new});
}

XNumber PropertyPercentage1::ofSum(XNumber sum) {
    const MatchCommonConfig& settings = MatchCommonConfig::Singleton();
    return share(sum, settings.property_param_M, settings.property_param_N);
}

// This one and the pass and shot variants weigh by the curve of `GetNewB`, not by that of
// `PropertyPercentage1`. They differ from each other in M and N alone.
XNumber PropertyPercentage1_new::calValue(XNumber attribute, XNumber weight) {
    const MatchCommonConfig& settings = MatchCommonConfig::Singleton();
    return share(PropertyAffect::GetNewB(attribute) * weight, settings.property_param_M_new, settings.property_param_N_new);
}

XNumber PropertyPercentagePass::calValue(XNumber attribute, XNumber weight) {
    const MatchCommonConfig& settings = MatchCommonConfig::Singleton();
    return share(PropertyAffect::GetNewB(attribute) * weight, settings.property_param_M_Pass,
                 settings.property_param_N_Pass);
}

XNumber PropertyPercentageShoot::calValue(XNumber attribute, XNumber weight) {
    const MatchCommonConfig& settings = MatchCommonConfig::Singleton();
    return share(PropertyAffect::GetNewB(attribute) * weight, settings.property_param_M_Shoot,
                 settings.property_param_N_Shoot);
}

bool PropertyPercentage2::calValue(XNumber attribute, XNumber weight) {
    return success(PropertyPercentage1::calValue(attribute, weight));
}
bool PropertyPercentage2::calValue(XNumber attribute0, XNumber weight0, XNumber attribute1, XNumber weight1) {
    return success(PropertyPercentage1::calValue(attribute0, weight0, attribute1, weight1));
}

// ---- duels ----

XNumber PropertyFaircounterforce1::calValue(DuelSide first, DuelSide second) {
    // The sine widens a lead: weights of 60 and 40 give a part of 0.6, and from that a chance of
    // about 0.65. At least one side has to weigh something, because the sum is the divisor.
    return fairChance(first.weight / (first.weight + second.weight));
}

XNumber PropertyUnfaircounterforce1::calValue(DuelSide first, DuelSide second) {
    const XNumber part = first.weight / (first.weight + second.weight);
    // The same as 1 - (1 - part)², as if the first side had two tries. A part of 1/3 becomes 5/9.
    return 2 * part - part * part;
}

XNumber PropertyFaircounterforceGk1::calValue(const GameMatch& match, DuelSide keeper, DuelSide shooter) {
    // Scales the keeper's part before the sine. With 1.1, equal sides give a part of 0.55 and a
    // chance of about 0.58.
    const XNumber advantage = MatchCommonConfig::Singleton().property_param_M_ShootGk;
    const XNumber chance = fairChance(advantage * keeper.weight / (keeper.weight + shooter.weight));
    const Player* const man = match.GetDefenceTeam()->GetFormationPlayerCurrent(FormationPoint::Zero);
    // With nobody at that formation point there is no distance to measure, so the chance stays
    // unscaled. Otherwise the distance factor may lift it, but not above 1.
    if (!man) return chance;
    const XNumber distance = XVector2::Distance(match.ball->position2D(), man->position2D());
    return XIntMath::Min(1, chance * ShootConfig::Singleton().dis_factor_conf.GetInterpolation(distance));
}

bool PropertyFaircounterforce2::calValue(DuelSide first, DuelSide second) {
    return success(PropertyFaircounterforce1::calValue(first, second));
}
bool PropertyUnfaircounterforce2::calValue(DuelSide first, DuelSide second) {
    return success(PropertyUnfaircounterforce1::calValue(first, second));
}
bool PropertyFaircounterforceGk2::calValue(const GameMatch& match, DuelSide keeper, DuelSide shooter) {
    return success(PropertyFaircounterforceGk1::calValue(match, keeper, shooter));
}

XNumber PropertyFight::Attribution_difference(XNumber positiveValue, XNumber passiveValue,
                                              const PropertyFightConfig& config, XNumber* supperValue) {
    // The better of the two attributes sets how wide the `super` gap is, whichever man has it.
    const XNumber better = XIntMath::Max(positiveValue, passiveValue);
    const XNumber gap = better - XIntMath::Min(positiveValue, passiveValue);
    const XNumber super = XIntMath::Interpolation(better, config.self_min, config.self_max, config.supper_max,
                                                  config.supper_min);
    // Written before either return, so a caller who passes a pointer gets the value in both cases.
    if (supperValue) *supperValue = super;
    const bool isAhead = positiveValue >= passiveValue;
    const XNumber superEffect = isAhead ? config.positiveSuperEffect : config.passiveSuperEffect;
    // Both branches meet at `superEffect` when the gap equals `super`, so the result does not jump
    // there. A gap of 0 gives `balanceEffect`, whoever counts as ahead.
    if (gap <= super) return XIntMath::Interpolation(gap, 0, super, config.balanceEffect, superEffect);
    return isAhead ? XIntMath::Interpolation(gap, super, config.positiveLimitProperty, superEffect, config.positiveLimitEffect)
                   : XIntMath::Interpolation(gap, super, config.passiveLimitProperty, superEffect, config.passiveLimitEffect);
}
