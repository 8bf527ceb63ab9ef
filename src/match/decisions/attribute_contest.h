#pragma once
// From a footballer's attributes (0 to 300 and more) to chances and shares, and who wins when two measure themselves.
#include "math/number.h"

struct GameMatch;
struct PropertyFightConfig;

struct PropertyAffect {
    static XNumber GetA(XNumber source);               ///< the attribute on a scale from 0 to 100
    /// What the attribute weighs: little for weak footballers, the more for each further point the better they are.
    static XNumber GetB(XNumber source);
    static XNumber GetNewB(XNumber source);            ///< the same by a curve of its own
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

// The same with tunings of their own.
struct PropertyPercentage1_new { static XNumber calValue(XNumber attribute, XNumber weight); };
struct PropertyPercentagePass { static XNumber calValue(XNumber attribute, XNumber weight); };
struct PropertyPercentageShoot { static XNumber calValue(XNumber attribute, XNumber weight); };

/// DRAWS once: such a share as a chance.
struct PropertyPercentage2 {
    static bool calValue(XNumber attribute, XNumber weight);
    static bool calValue(XNumber attribute0, XNumber weight0, XNumber attribute1, XNumber weight1);
};

/// What one side brings into a duel: `steals`, or `DuelSide(save, 0.7_x) + DuelSide(reaction, 0.3_x)`.
struct DuelSide {
    XNumber weight;
    DuelSide(XNumber attribute, XNumber share = 1) : weight(PropertyAffect::GetB(attribute) * share) {}
    friend DuelSide operator+(DuelSide a, DuelSide b) {
        a.weight += b.weight;
        return a;
    }
};

// The chance of the first side, 0 to 1. Fair: equal sides have one half each. Unfair: the first has three quarters.
struct PropertyFaircounterforce1 { static XNumber calValue(DuelSide first, DuelSide second); };
struct PropertyUnfaircounterforce1 { static XNumber calValue(DuelSide first, DuelSide second); };
/// A goalkeeper against a shot: the nearer the ball is to him, the other way round.
struct PropertyFaircounterforceGk1 {
    static XNumber calValue(const GameMatch& match, DuelSide keeper, DuelSide shooter);
};

// The same, DRAWN once: whether the first side wins.
struct PropertyFaircounterforce2 { static bool calValue(DuelSide first, DuelSide second); };
struct PropertyUnfaircounterforce2 { static bool calValue(DuelSide first, DuelSide second); };
struct PropertyFaircounterforceGk2 {
    static bool calValue(const GameMatch& match, DuelSide keeper, DuelSide shooter);
};

/// What the gap between two attributes is worth to the first man, in percent: from a balance over a value that he or the
/// other one gets at the `supper` gap, to a limit.
struct PropertyFight {
    static XNumber Attribution_difference(XNumber positiveValue, XNumber passiveValue, const PropertyFightConfig& config,
                                          XNumber* supperValue = nullptr);
};
