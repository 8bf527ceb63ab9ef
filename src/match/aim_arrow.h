#pragma once
// The arrow before the taker of a set piece: where he aims, and how strongly. The match turns it, since it decides
// where the ball goes; who draws it reads it.
#include "football/sides.h"
#include "match/fields.h"

struct AimArrowOnGround {
    ENUM_INSIDE(Bend, Straight, Shot, HighPass)

    bool isEnable = false;
    bool isSeen = false;                               ///< only the user sees it, and only his own
    XVector3 position, basePosition;                   ///< of the ball; of the camera that looks along the arrow
    XVector3 aimDirection;                             ///< level, of length 1
    XNumber upAngle;                                   ///< degrees
    XNumber energy, bestEnergy;                        ///< 0 to 1
    XNumber aimRotationY;                              ///< yaw of the camera, degrees
    XNumber middleRotationY, deltaAimRotationY;        ///< it stays as near to the first as the second says
    const Player* bendBy = nullptr;                    ///< whose swipe bends it,
    Bend bend = Bend::Straight;                        ///< for which kick,
    XNumber bendEnergy;                                ///< and with which charge
    FIELDS(AimArrowOnGround,
        isEnable, position, basePosition, aimDirection, upAngle, energy, aimRotationY, middleRotationY,
        deltaAimRotationY)                             // what only the user's own device knows is left out

    /// `isUsers`: he takes this kick, on this device.
    void onEnable(bool isUsers, XNumber best);
    void onDisable() { isEnable = isSeen = false; }
    /// One frame's turn towards a direction: a degree, or all of it when less than three are left or `atOnce`. Gives the new one.
    XVector3 setDirection(XVector3 target, bool atOnce = false);
    void resetAimRotationY(XNumber deltaRotationY);
    void setCurve(const Player* kicker, XNumber charge, Bend kick) {
        bendBy = kicker;
        bendEnergy = charge;
        bend = kick;
    }
};
