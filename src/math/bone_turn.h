#pragma once
// Rotations for where thousands are needed: footballers' bones ask for them in each frame. They give the same bits as
// XQuaternion does, and take the four parts at once.
//
// Products use instructions that processors have for floats alone, but floats never decide a result. They tell between
// which two steps it lies. When that is near the edge between them, or the length far from 1, whole numbers work it out:
// so it is the same on every machine.
#include <bit>
#include <cmath>

#include "math/rotations.h"

class BoneTurn {
  public:
    BoneTurn(const XQuaternion& turn) : parts(std::bit_cast<Ints>(turn)) {}
    operator XQuaternion() const { return std::bit_cast<XQuaternion>(parts); }

    BoneTurn inverse() const { return (parts ^ Ints{-1, -1, -1, 0}) + Ints{1, 1, 1, 0}; }

    [[gnu::always_inline]] friend BoneTurn operator*(BoneTurn first, BoneTurn second) {
        const Floats a = __builtin_convertvector(first.parts, Floats), b = __builtin_convertvector(second.parts, Floats);
        // With a length from 1/2 to 2 all of these are whole numbers below 2^24, which floats hold exactly.
        const Floats added = order<0, 1, 2, 0>(a) * order<3, 3, 3, 0>(b) + order<1, 2, 0, 1>(a) * order<2, 0, 1, 1>(b);
        const Floats product = order<3, 3, 3, 3>(a) * b - order<2, 0, 1, 2>(a) * order<1, 2, 0, 2>(b) +
                               std::bit_cast<Floats>(std::bit_cast<Ints>(added) ^ Ints{0, 0, 0, INT32_MIN});
        Floats square = product * product;
        square += order<1, 0, 3, 2>(square);
        square += order<2, 3, 0, 1>(square);
        if (square[0] > 0x1p38f && square[0] < 0x1p42f) [[likely]] {
            // Lengths come out right to less than half a thousandth of a step.
            const Floats length = magnitude(product) * (1024 / std::sqrt(square[0]));
            const Ints whole = __builtin_convertvector(length + 0x3p-12f, Ints);
            const auto edge = [whole](int part) { return edges[uint32_t(whole[part])]; };
            const Floats above = length - Floats{edge(0), edge(1), edge(2), edge(3)};
            if (!any(magnitude(above) < 0x1p-10f)) [[likely]]
                return withSignOf(std::bit_cast<Ints>(product), whole + (whole < firstOdd) - (above > 0));
        }
        return XQuaternion(first) * XQuaternion(second);
    }

    /// XQuaternion::Lerp, for parts below 4 and t from 0 to 1.
    [[gnu::always_inline]] static BoneTurn lerp(BoneTurn from, BoneTurn to, XNumber t) {
        if (t == 1) return to;
        Ints dot = rounded(__builtin_convertvector(from.parts, Floats) * __builtin_convertvector(to.parts, Floats));
        dot += __builtin_shufflevector(dot, dot, 1, 0, 3, 2);
        dot += __builtin_shufflevector(dot, dot, 2, 3, 0, 1);
        return from.parts + rounded(__builtin_convertvector(withSignOf(dot, to.parts) - from.parts, Floats) * float(t.raw));
    }

  private:
    using Floats = float __attribute__((vector_size(16)));
    using Ints = int32_t __attribute__((vector_size(16)));

    /// Lengths with so many whole steps round up or down by which side of this edge they lie on. XIntMath::Sqrt_Long has
    /// roots that are exact up to 15 and odd ones from 16 on, so there the edge lies within the step, and not at its start.
    static constexpr int firstOdd = 16;
    static const std::array<float, 1100> edges;

    Ints parts;

    BoneTurn(Ints parts) : parts(parts) {}
    template <int x, int y, int z, int w> static Floats order(Floats v) { return __builtin_shufflevector(v, v, x, y, z, w); }
    static Floats magnitude(Floats v) { return std::bit_cast<Floats>(std::bit_cast<Ints>(v) & INT32_MAX); }
    static Ints withSignOf(Ints signs, Ints sizes) { return (sizes ^ signs >> 31) - (signs >> 31); }
    /// A product of two raw numbers as XNumber has it.
    static Ints rounded(Floats product) { return (__builtin_convertvector(product, Ints) + XNumber::half.raw) >> 10; }
    static bool any(Ints mask) {
        using Halves = int64_t __attribute__((vector_size(16)));
        const auto halves = std::bit_cast<Halves>(mask);
        return halves[0] | halves[1];
    }
};
