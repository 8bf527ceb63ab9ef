#include "math/vectors.h"

#include <stdexcept>

namespace {

/// Brings a squared length towards 1..1000 and the product along with it, so that the product of two fits 64 bits.
void bringIntoRange(int64_t& square, int64_t& product) {
    if (square < int64_t{1} << 20) {                     // shorter than 1
        square <<= 10;
        product <<= 5;
    } else if (square >= int64_t{1} << 40) {             // from 1024
        square >>= 20;
        product >>= 10;
    } else if (square >= int64_t{1} << 30) {             // from 32
        square >>= 10;
        product >>= 5;
    }
}

/// 2^15 / sqrt(x) for x from 1/4 to 1, in steps of 1/2048.
constexpr std::array<uint16_t, 2048> inverseRoots = [] {
    std::array<uint16_t, 2048> table{};
    for (size_t step = 512; step < table.size(); ++step) {
        const uint64_t square = (uint64_t{1} << 42) / (2 * step + 1);            // from the middle of the step
        for (uint64_t bit = 1 << 15; bit; bit >>= 1)
            if (const uint64_t root = table[step] + bit; root * root <= square) table[step] = uint16_t(root);
    }
    return table;
}();

/// product * 10240 / Sqrt_LongLong(square), without its four divisions: angles are asked for hundreds of times in each
/// frame. An inverse root that is right to 1/2^20 tells the quotient, unless that is nearly a whole number.
int64_t tenfoldCosine(int64_t square, int64_t product) {
    if (square >= int64_t{1} << 40 && std::abs(product) < int64_t{1} << 32) {
        const int shift = std::countl_zero(uint64_t(square)) & ~1;
        const uint64_t x = uint64_t(square) << shift >> 32, first = inverseRoots[x >> 21];
        const uint64_t inverse = first * ((uint64_t{3} << 30) - (x * first * first >> 32)) >> 18;
        const uint64_t quotient = uint64_t(std::abs(product)) * 5 * inverse, doubt = quotient >> 19;
        const int fraction = 49 - shift / 2;
        const auto size = int64_t((quotient - doubt) >> fraction);
        if (size == int64_t((quotient + doubt) >> fraction)) return product < 0 ? -size : size;
    }
    return product * 10240 / std::max<int64_t>(XIntMath::Sqrt_LongLong(square), 1);
}

}  // namespace

XNumber angleBetween(int64_t squareA, int64_t squareB, int64_t product) {
    if (squareA == 0 || squareB == 0) return 0;
    bringIntoRange(squareA, product);
    bringIntoRange(squareB, product);
    return XIntMath::Acos10(XNumber::create_row(tenfoldCosine(squareA * squareB, product)));
}

XNumber& XVector4::operator[](int index) {
    switch (index) {
        case 0: return x;
        case 1: return y;
        case 2: return z;
        case 3: return w;
    }
    throw std::out_of_range("Invalid XVector4 index!");
}
const XNumber& XVector4::operator[](int index) const { return const_cast<XVector4&>(*this)[index]; }
