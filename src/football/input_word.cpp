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

void InputWord::addStick(XVector2 direction) {
    if (direction.x != 0) word += code(direction.x, -1);
    if (direction.y != 0) word += code(direction.y, -1) << 4;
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
