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

}

XNumber angleBetween(int64_t squareA, int64_t squareB, int64_t product) {
    if (squareA == 0 || squareB == 0) return 0;
    bringIntoRange(squareA, product);
    bringIntoRange(squareB, product);
    const int64_t lengths = XIntMath::Sqrt_LongLong(squareA * squareB);
    return XIntMath::Acos10(XNumber::create_row(product * 10240 / std::max<int64_t>(lengths, 1)));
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
