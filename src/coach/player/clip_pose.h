#pragma once
// What a footballer looks like. That is known while a recorded clip runs, and only then.
#include "football/snapshots.h"

/// Between two of a clip's snapshots: 0 for the left one, 1 for the right one.
struct ClipMoment {
    const PlayerSnapData &left, &right;
    XNumber lerp;
};

struct CPlayerHDRenderData {
    XVector3 Position3D;
    XNumber HipY;                                      ///< height of the hips
    XQuaternion Rotation = XQuaternion::identity;      ///< where he faces
    std::array<XQuaternion, PlayerSnapData::bones> LocalRotations;     ///< of the skeleton's bones
    XQuaternion LocalRotation_UpSpine1 = XQuaternion::identity;

    CPlayerHDRenderData() { LocalRotations.fill(XQuaternion::identity); }
    explicit CPlayerHDRenderData(const ClipMoment& moment);
};
