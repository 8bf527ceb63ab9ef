#include "coach/player/clip_pose.h"

#include "animation/skeleton.h"
#include "coach/player/player.h"

CPlayerHDRenderData::CPlayerHDRenderData(const ClipMoment& moment) {
    const auto& [left, right, lerp] = moment;
    const auto between = [&](XQuaternion from, XQuaternion to) { return XQuaternion::Lerp(from, to, lerp); };
    Position3D = XVector3::Lerp(left.Position3D, right.Position3D, lerp);
    HipY = XIntMath::Lerp(XNumber(left.HipY), XNumber(right.HipY), lerp);
    Rotation = XQuaternion::AngleAxisY(QAVBoneUtils::LerpYaw(left.Yaw, right.Yaw, lerp));
    for (size_t bone = 0; bone < LocalRotations.size(); ++bone)
        LocalRotations[bone] = between(left.Rotations[bone], right.Rotations[bone]);
    LocalRotation_UpSpine1 = between(left.RotationUpSpine1, right.RotationUpSpine1);
}

void CPlayer::ApplySnapShootData(const ClipMoment& previous, const ClipMoment& current) {
    LastHDData = CPlayerHDRenderData(previous);
    CurHDData = CPlayerHDRenderData(current);
    TransportTo(CurHDData.Position3D.xz());
}
