#include "animation/free_body.h"

#include "core/crc.h"

int32_t checkValue(const QAVRenderData& pose) {
    int32_t sum = 0;
    const auto add = [&sum](const auto& items) {
        const auto* const first = reinterpret_cast<const uint8_t*>(items.data());
        sum = CRCHelper::StructCrc32(sum, CRCHelper::CRC32({first, items.size() * sizeof(items[0])}));
    };
    add(std::array{pose.Position3D, XVector3(pose.Yaw, pose.HipY, pose.HipYInMotion), pose.TarselSpeed});
    add(std::array{pose.LocalRotation_UpSpine1, pose.Rotation_UpSpine1});
    add(pose.LocalRotationsInMotion);
    add(pose.LocalRotations);
    add(pose.Rotations);
    add(pose.Positions);
    return sum;
}

int32_t checkValue(const QAVAnimator& set) {
    int32_t sum = 0;
    for (const auto& [name, state] : set.NodesMap)
        for (int value = -2; value <= 8; value += 2) {  // whatever the parameters mean
            FreeBody body(set);
            for (size_t slot = 0; slot < QAVParameters().size(); ++slot) body.avatar.SetParam(int(slot), value);
            body.avatar.Play(name, 0);
            for (int i = 0; i < 40; ++i) {
                body.frame();
                sum = CRCHelper::StructCrc32(sum, checkValue(body.avatar));
            }
        }
    return sum;
}
