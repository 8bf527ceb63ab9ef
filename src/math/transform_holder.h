#pragma once
// Where something is and how it is turned, for whoever needs that without a footballer or an object of the scene.
#include "math/rotations.h"

class TransformHolder {
  public:
    /// All of it at one moment, to be given back as it was.
    struct CopyData {
        XVector2 position2D;
        XVector3 position;
        XQuaternion rotation = XQuaternion::identity;
        XNumber scale = 1;
        XVector3 forward;
        XVector2 forward2D;
        XVector3 right = XVector3::right;
        void copyTo(TransformHolder& holder) const { holder.now = *this; }
        void copyFrom(const TransformHolder& holder) { *this = holder.now; }
        bool operator==(const CopyData&) const = default;
    };

    // Neither place follows the other.
    XVector2& position2D() { return now.position2D; }
    XVector3& position() { return now.position; }
    XNumber& scale() { return now.scale; }
    XQuaternion rotation() const { return now.rotation; }
    XVector3 forward() const { return now.forward; }       ///< zero until a rotation or a direction is set
    XVector2 forward2D() const { return now.forward2D; }
    XVector3 right() const { return now.right; }

    void setRotation(XQuaternion rotation) {
        now.rotation = rotation;
        now.forward = rotation * XVector3::forward;
        now.forward2D = now.forward.xz();
        now.right = rotation * XVector3::right;
    }
    /// Turns on the spot. Only the way on the ground counts.
    void setForward(XVector3 forward) {
        now.forward = {forward.x, now.forward.y, forward.z};
        now.forward.normalizeXZ();
        now.forward2D = now.forward.xz();
        const XNumber yaw = XIntMath::Asin(now.forward.x);
        now.rotation = XQuaternion::AngleAxisY(now.forward.z < 0 ? 180 - yaw : yaw);
        now.right = now.rotation * XVector3::right;
    }
    void Rotate(XNumber yAngle) { if (yAngle != 0) setRotation(now.rotation * XQuaternion::AngleAxisY(yAngle)); }
    XVector3 local2World(XVector3 relativePos) const { return now.position + now.rotation * relativePos; }
    std::string ToString() const {
        return "pos:" + now.position.ToString() + ", rotation:" + now.rotation.ToString() + ", f:" + now.forward.ToString();
    }

  private:
    CopyData now;
};
