#include "animation/two_bones.h"

#include "math/bone_turn.h"

void QAVIKBiped::SetBipedIK(XVector3 targetPos, XNumber maxMag, Joint bone1, Joint bone2, Joint bone3,
                            XVector3 bone2Off, XVector3 bone3Off, XQuaternion above) {
    if (XVector3::Distance(targetPos, bone3.pos) < 0.011_x) return;
    const XVector3 toTarget = targetPos - bone1.pos;
    XNumber distance = toTarget.magnitude();
    if (distance > maxMag) {
        targetPos = bone1.pos + toTarget.normalized() * maxMag;
        distance = maxMag;
    }
    const XQuaternion inside = XQuaternion::Inverse(bone1.world);      // from the world into the upper bone's frame
    const XNumber upper = bone2Off.magnitude(), lower = bone3Off.magnitude();
    const XNumber span = (bone3.pos - bone1.pos).magnitude();
    if (span != distance) {                            // bend the middle joint
        const auto bendFor = [&](XNumber far) {
            return XIntMath::Acos10((upper * upper + lower * lower - far * far) / (2 * upper * lower) * 10);
        };
        const XNumber turn = bendFor(distance) - bendFor(span);
        const XVector3 axis = XVector3::Cross(bone1.pos - bone2.pos, bone3.pos - bone2.pos);
        bone2.world = BoneTurn(XQuaternion::AngleAxis(turn, axis)) * BoneTurn(bone2.world);
        bone2.local = BoneTurn(inside) * BoneTurn(bone2.world);
        bone3.pos = bone2.pos + bone2.world * bone3Off;
    }
    // Swing the whole limb to where the target is.
    const XVector3 from = inside * (bone3.pos - bone1.pos), to = inside * toTarget;
    bone1.local = BoneTurn(bone1.local) * BoneTurn(XQuaternion::FromToRotation(from.normalized(), to.normalized()));
    bone1.world = BoneTurn(above) * BoneTurn(bone1.local);
    bone2.world = BoneTurn(bone1.world) * BoneTurn(bone2.local);
    bone3.world = BoneTurn(bone2.world) * BoneTurn(bone3.local);
    bone2.pos = bone1.pos + bone1.world * bone2Off;
    bone3.pos = targetPos;
}
