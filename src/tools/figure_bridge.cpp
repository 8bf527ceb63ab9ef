#include "tools/figure_bridge.h"

#include <algorithm>
#include <cmath>

#include "config/settings/inverse_kinematics.h"
#include "match/player/collisions.h"
#include "match/player/player.h"

BoneNode IKBridge::getBone(IKBoneType bone) const {
    return root->find(bone == IKBoneType::Head ? "Head_Bone" : nameOf(bone), engine::Inactive::see);
}

void IKFootLimit::onAnimatorIK() {
    for (const IKBoneType side : {IKBoneType::LeftFoot, IKBoneType::RightFoot}) {
        const BoneNode foot = bridge.getBone(side);
        if (!foot || foot->position().y >= disMinLimit) continue;
        const vec3 place = foot->position();
        bridge.setBipedIK(side, {place.x, disMinLimit, place.z}, 1);
    }
}

bool IKShove::needIK() {
    const Motion& motion = bridge.player.motionEntity;
    const Player* const shover = motion.pBePhysicShoveByWho;
    if (!motion.pBePhysicShoveThisTime() || !shover) return false;
    const vec3 up = normalized(chest->rotation().up().flat()), other = toFloat(shover->position()).flat();
    const vec3 way = normalized(other - chest->position().flat());
    const float between = angle(up, way);
    if (between < 45 || between > 135) return false;
    targetDir = way;
    // Whose body is farther away than that leaves room: the chest need only turn past it.
    const vec3 from = chest->position().flat() + up * (dot(up, way) > 0 ? 0.1f : -0.1f);
    const float room = float(getPhysicShoveDis(*shover)), far = distance(other, from);
    if (far > room) {
        const float aside = std::asin(room / far) * 57.29578f;
        const bool isRight = cross(targetDir, -chest->rotation().forward()).y > 0;
        targetDir = quat::euler(0, isRight ? aside : -aside, 0) * targetDir;
    }
    return true;
}

float IKShove::fixAngle(float angle) {
    const IKDataConfig& limits = IKDataConfig::Singleton();
    const auto least = float(limits.Body_LeftAndRight_MinAngle), most = float(limits.Body_LeftAndRight_MaxAngle);
    if (angle >= least + 360) angle -= 360;
    if (angle <= most) return angle;
    return angle - most <= least + 360 - angle ? most : least;
}

void IKShove::onAnimatorIK(float seconds) {
    if (!chest) return;
    const float step = seconds * 6;
    lerp = needIK() ? (lerp + step > 0.9f ? 1 : lerp + step) : std::max(lerp - step, 0.f);
    if (lerp == 0) return;
    const vec3 up = normalized(chest->rotation().up().flat()), now = chest->localEuler();
    const float turn = angle(targetDir, up) * lerp * (cross(targetDir, up).y < 0 ? -1.f : 1.f);
    chest->setLocalEuler({fixAngle(std::fmod(now.x + turn + 720, 360.f)), now.y, now.z});
}
