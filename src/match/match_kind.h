#pragma once

/// In what a kind of match differs from a full one. The kind says so, and rules ask for the effect: they need not know who
/// wants it.
struct MatchKind {
    // ---- places ----
    bool changesPlaces = true;                         ///< footballers take each other's place in the formation
    bool usesLayouts = true;                           ///< they go where the formation has them; else they stay where they were put
    bool backLineStays = true;                         ///< while others help the man who defends
    // ---- running ----
    bool runsByAbility = true;                         ///< else all by the tables alone
    bool restsAtHalfTime = true;
    // ---- the ball ----
    bool hasHardPasses = true;                         ///< to whom and where needs judgement; else the user's wish is enough
    bool hasHardShots = true;                          ///< the computer shoots with all its force, and goalkeepers react by ability
    bool hasUsualTakers = true;                        ///< of corners and free kicks
    bool hurriesPenalties = true;                      ///< one that the user doesn't take is taken for him
    // ---- scenes ----
    bool replaysOffside = true;
    bool cutsToRestarts = false;                       ///< play rests, and all are in their new places at once
};

/// In lessons only the user is to learn something.
inline constexpr MatchKind lessonKind{
    .changesPlaces = false, .usesLayouts = false, .backLineStays = false, .runsByAbility = false, .restsAtHalfTime = false,
    .hasHardPasses = false, .hasHardShots = false, .hasUsualTakers = false, .hurriesPenalties = false, .replaysOffside = false,
    .cutsToRestarts = true};
