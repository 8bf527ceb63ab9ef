#pragma once
// Bends an elbow or a knee so that the hand or foot reaches a place.
#include "math/rotations.h"

struct QAVIKBiped {
    /// A joint: where it is, and how it turns against the one before and in the world.
    struct Joint { XVector3& pos; XQuaternion &local, &world; };
    /// Three joints, as shoulder, elbow and hand, where `above` is the turn of the one they hang from. The chain
    /// reaches `maxMag` metres; a hand within a centimetre of the place stays where it is.
    static void SetBipedIK(XVector3 targetPos, XNumber maxMag, Joint bone1, Joint bone2, Joint bone3,
                           XVector3 bone2Off, XVector3 bone3Off, XQuaternion above);
};
