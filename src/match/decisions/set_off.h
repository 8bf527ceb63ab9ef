#pragma once
// A high ball drops on a user's man who holds the sprint: he does not stop it, but sets off as it falls, just in time for his first steps to play
// it on.
#include <optional>

#include "math/vectors.h"

struct Player;

/// m/s as he sees it: his running feet take no faster one out of the air.
inline constexpr XNumber fastestInRun = 14;

bool comesInAir(const Player& man);                    ///< it is high, or it hops and he sprints
/// If he waits any longer it gets away from him: he runs through the place where it comes down, and on to where the stick points.
std::optional<XVector2> setsOff(const Player& man);
bool willSetOff(const Player& man);                    ///< now or in a moment
/// Until then: so fast to where it comes down that he is there with it, and not before it. He jogs at first, and is faster at last. Where an
/// opponent can be there, too, he comes a little sooner. Nothing if that one is nearer, or if he has to sprint.
std::optional<XVector2> runUnder(const Player& man);
