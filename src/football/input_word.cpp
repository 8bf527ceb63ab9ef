#include "football/input_word.h"

/// 1 to 15 for `from` to 1.
static uint32_t code(XNumber value, int from) {
    return uint32_t(int(XIntMath::Lerp(XNumber(1), XNumber(15), (value - from) / (1 - from))));
}

XVector2 InputWord::getHVDirection() const {
    const auto axis = [](uint32_t code) {
        return code == 0 ? XNumber() : XIntMath::Lerp(XNumber(-1), XNumber(1), XNumber(int(code) - 1) / 14);
    };
    return XVector2(axis(bits(0, 4)), axis(bits(4, 4))).normalized();
}

XVector2 InputWord::getPenaltyInputPoint() const {
    const auto axis = [](uint32_t code) { return code == 0 ? XNumber() : XNumber(int(code) - 1) / 14; };
    return {axis(bits(8, 4)), axis(bits(12, 4))};
}

/// Only the direction is read from it. Cutting both axes off on their own would turn it by up to nine degrees, and a pass would go past
/// his man: so it is that pair of steps, of the 7 to either side, which points nearest to it.
void InputWord::addStick(XVector2 direction) {
    if (direction == XVector2::zero) return;
    constexpr int steps = 7;
    const int64_t x = direction.x.raw, y = direction.y.raw;
    int64_t bestAside = 0, bestLength = 0;
    uint32_t best = 0;
    for (int across = -steps; across <= steps; ++across) {
        for (int up = -steps; up <= steps; ++up) {
            const int64_t aside = x * up - y * across, length = across * across + up * up;
            if (x * across + y * up <= 0) continue;
            const int64_t his = aside * aside * bestLength, its = bestAside * bestAside * length;      // as squares of the sines
            if (best && (his > its || (his == its && length <= bestLength))) continue;
            bestAside = aside, bestLength = length;
            best = uint32_t(across + steps + 1) | uint32_t(up + steps + 1) << 4;
        }
    }
    word += best;
}

void InputWord::addPenaltyAim(XVector2 point) {
    // The lower left corner would read as no aim at all, so it is a little further up.
    const uint32_t across = code(point.x, 0), up = code(point.y, 0);
    word += (across << 8) + ((across == 1 && up == 1 ? 2 : up) << 12);
}

void InputWord::addPenaltyEnergy(XNumber energy) {
    if (energy > 0) word += code(energy, 0) << 16;
}

void InputWord::addControllMode(ControllMode mode, bool isTutorial) {
    const uint32_t number = uint32_t(mode);
    const bool isFar = isTutorial && number > lastPlainMode;
    word += isFar ? (1u << 31) + ((number - lastPlainMode) << 26) : number << 26;
}
