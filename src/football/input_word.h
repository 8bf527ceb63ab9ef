#pragma once
// A side's input in one logic frame is one word. It goes to the room server and into recordings as it is.
//
//     bits 0-3, 4-7       the stick's x and y: 0 for none, else 1 to 15 for -1 to 1
//     bits 8-13           the button: 0 for none
//     bits 8-11, 12-15    at a penalty, the x and y of the aim: 0 for none, else 1 to 15 for 0 to 1
//     bits 16-19          at a penalty, the energy: 0 for none, else 1 to 15 for 0 to 1
//     bit  20             skip
//     bits 22-25          the gesture: 0 for none
//     bits 26-30          the control mode; with bit 31 in the tutorial, 31 less than it
//
// Some share their bits, so whoever reads takes only what belongs to the control mode. The word is composed by adding.
#include "football/controls.h"
#include "math/vectors.h"

struct InputWord {
    uint32_t word = 0;

    static constexpr uint32_t skip = 1 << 20;
    static constexpr int lastPlainMode = 31;
    static constexpr uint32_t firstHeldButton = 61;    ///< help, press and sprint: they go on when other buttons are shown

    /// The direction of the stick, of length 1 or 0.
    XVector2 getHVDirection() const;
    uint32_t button() const { return bits(8, 6); }
    bool getCodeState(uint32_t code) const { return button() == code; }
    XVector2 getPenaltyInputPoint() const;
    /// Code 15 is 1, and code 1 is 1/15: not what went in.
    XNumber getPenaltyInputEnergy() const { return XNumber(int(bits(16, 4))) / 15; }
    ControllMode getControllMode(bool isTutorial) const {
        return ControllMode(bits(26, 5) + (isTutorial && bits(31, 1) ? lastPlainMode : 0));
    }
    int getGestureId() const { return int(bits(22, 4)); }
    bool getSkip() const { return word & skip; }

    /// Each adds its part, which must not be there yet.
    void addStick(XVector2 direction);
    void addButton(uint32_t button) { word += button << 8; }
    void addPenaltyAim(XVector2 point);
    void addPenaltyEnergy(XNumber energy);
    void addGesture(uint32_t gesture) { word += gesture << 22; }
    void addControllMode(ControllMode mode, bool isTutorial);

  private:
    constexpr uint32_t bits(int first, int count) const { return word >> first & ((1u << count) - 1); }
};
