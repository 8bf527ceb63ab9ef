#pragma once
// The one source of chance in a match. The order and the number of draws are part of the rules: two draws never stand
// in one call or one expression, since C++ leaves open which comes first.

#include "math/vectors.h"

/// A 48-bit sequence. The same seed gives the same draws on every device.
class RandomSequence {
  public:
    uint64_t seed = 100;

    /// Draws once and forgets it.
    void setSeed(uint64_t newSeed);
    /// The top bits of the next state.
    uint32_t Next(int bits) {
        seed = (seed * multiplier + 11) & mask;
        return static_cast<uint32_t>(seed >> (48 - bits));
    }
    /// 0..n-1, from exactly one step. Throws std::invalid_argument unless n is positive.
    int NextInt(int n);
    /// A whole number from min to max - 1.
    int Range(int min, int max) { return min + NextInt(max - min); }

  private:
    static constexpr uint64_t multiplier = 0x5DEECE66D, mask = (uint64_t{1} << 48) - 1;
};

/// The draws of a match. They come from the sequence of the match whose frame is running.
struct XRandom {
    static inline RandomSequence program;                // for what belongs to no match
    static inline RandomSequence* running = &program;

    static void setSeed(uint64_t seed) { running->setSeed(seed); }
    static uint32_t Next(int bits) { return running->Next(bits); }
    static int NextInt(int n) { return running->NextInt(n); }

    // Range(0, 100) and Range(0_x, 100_x) are different draws: the first gives a whole number and never 100, the
    // second one of 1001 steps from end to end. A mixture of both does not compile.
    static int Range(int min, int max) { return running->Range(min, max); }
    static XNumber Range(XNumber min, XNumber max) { return (max - min) * NextInt(1001) / XNumber::thousand + min; }
    template <class A, class B> static void Range(A, B) = delete;

    /// With a chance in percent. 100 fails once in 1001 draws.
    static bool Success(XNumber rate) { return Range(XNumber::zero, XNumber::hundred) < rate; }
    /// Gathers towards the centre. A radius of 0 draws nothing, any other draws twice.
    static XVector2 RangePointInCircle(XVector2 center, XNumber radius);
};

inline XNumber XIntMath::Random(XNumber xMin, XNumber xMax) { return xMin < xMax ? XRandom::Range(xMin, xMax) : xMin; }

/// The draws of screens and scripts, which leave those of a match alone.
struct UIRandom {
    static inline RandomSequence sequence;

    static void setSeed(uint64_t seed) { sequence.setSeed(seed); }
    static uint32_t Next(int bits) { return sequence.Next(bits); }
    static int NextInt(int n) { return sequence.NextInt(n); }
    static int Range(int min, int max) { return sequence.Range(min, max); }
};
