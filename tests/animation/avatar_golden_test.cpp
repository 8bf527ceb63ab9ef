// Bodies with random motions, parameters, gestures, looks and touches, against the check values of what becomes of
// them. They guard every optimisation: one bit of one bone, and a match runs apart between two phones.
#include <gtest/gtest.h>

#include "animation/free_body.h"
#include "animation/motion_files.h"
#include "animation/motion_source.h"
#include "config/settings/inverse_kinematics.h"
#include "core/crc.h"
#include "math/random.h"

namespace {

int whole(int min, int max) { return XRandom::Range(min, max + 1); }
/// In thousandths.
XNumber part(int min, int max) { return XNumber::create_row(whole(min * 1024 / 1000, max * 1024 / 1000)); }
XVector3 place(int reach) {
    const XNumber x = part(-reach, reach), y = part(-reach, reach), z = part(-reach, reach);
    return {x, y, z};
}
XQuaternion turn(int degrees) {
    const XVector3 by = place(degrees * 1000);
    return XQuaternion::Euler(by.x, by.y, by.z);
}

/// He stands or walks, unsteadily; some clips lay him down.
MotionClip randomClip(const std::string& name) {
    MotionClip clip{name, {}};
    const bool lies = whole(0, 7) == 0;
    const int sway = whole(1, 12), stride = whole(-200, 300);
    const XNumber half = XNumber::half, side = 0.707_x;
    MotionFrame frame{.hipY = lies ? 0.3_x : 0.92_x};
    for (int i = whole(1, 40); i > 0; --i) {
        frame.position += {part(-20, 20), part(stride - 20, stride + 20)};
        frame.yaw += part(-3000, 3000);
        frame.hipY = XIntMath::Clamp(frame.hipY + part(-20, 20), lies ? 0.2_x : 0.85_x, 0.95_x);
        frame.ball = place(900);
        for (XQuaternion& bone : frame.rotations) bone = turn(sway);
        const auto bone = [&](int index) -> XQuaternion& { return frame.rotations[size_t(index)]; };
        if (!lies) bone(0) = XQuaternion{half, -half, -half, -half} * bone(0);
        for (const int leg : {21, 25}) bone(leg) = XQuaternion{0, 1, 0, 0} * bone(leg);
        for (const int arm : {4, 5}) bone(arm) = XQuaternion{0, side, 0, side} * bone(arm);
        for (const int arm : {12, 13}) bone(arm) = XQuaternion{0, -side, 0, side} * bone(arm);
        clip.frames.push_back(frame);
    }
    return clip;
}

MotionNode randomNode(const std::vector<MotionClip>& clips, int depth) {
    if (depth == 0 || whole(0, 2) == 0)
        return {.clip = clips[size_t(whole(0, depth == 2 ? 2 : int(clips.size()) - 1))].name};
    MotionNode node{.parameter = QAVParameter(whole(0, 3))};
    XNumber threshold = part(-1000, 0);
    for (int i = whole(1, 4); i > 0; --i) {
        node.children.push_back({randomNode(clips, depth - 1), threshold, XNumber(2) / whole(1, 3)});
        threshold += part(100, 1000);
    }
    return node;
}

MotionSource randomSet() {
    MotionSource set;
    for (int i = 0; i < 24; ++i) set.clips.push_back(randomClip("clip" + std::to_string(i)));
    for (int i = 0; i < 40; ++i)
        set.states.push_back(
            {"Base." + std::to_string(i), whole(0, 1) == 1, whole(0, 2) == 0, randomNode(set.clips, 3)});
    for (int i = 0; i < 6; ++i)
        set.states.push_back({"Body." + std::to_string(i), false, whole(0, 1) == 1, randomNode(set.clips, 1)});
    return set;
}

struct Sums {
    int32_t poses = 0, middlePoses = 0, ways = 0;
    template <class... T> static void add(int32_t& sum, const T&... values) {
        sum = CRCHelper::StructCrc32(sum, values...);
    }
};

void act(QAVAvatar& avatar, FreeBody::Wish& wish) {
    const auto seldom = [](int times) { return whole(0, times) == 0; };
    const auto state = [](const char* layer, int most) {
        return CRCHelper::CRC32(layer + std::to_string(whole(0, most)));
    };
    if (seldom(3)) {
        const int slot = whole(0, 3);
        avatar.SetParam(slot, part(-1500, 3000));
    }
    if (seldom(15)) {
        const int next = state("Base.", 39);
        avatar.Play(next, part(0, 1000));
        if (seldom(1)) wish.delay = part(1, 49);
        else if (seldom(2)) wish.patch = part(0, 1000);
    }
    if (seldom(20)) avatar.PlayBody(state("Body.", 5));
    if (seldom(60)) avatar.StopBody();
    if (seldom(15)) avatar.SetBodyAngle(part(-1000, 1000));
    if (seldom(4)) avatar.LookAtTarget(avatar.Position3D + place(9000));
    if (seldom(25)) avatar.StopLookAt();
    if (seldom(10)) {
        const XVector3 hand = place(400);
        seldom(1) ? avatar.UpLeftHand(hand.x, hand.y, hand.z) : avatar.UpRightHand(hand.x, hand.y, hand.z);
    }
    if (seldom(20)) seldom(1) ? avatar.DownLeftHand() : avatar.DownRightHand();
    if (seldom(40)) avatar.cancelIK();
    if (seldom(10)) avatar.EnableTarselIk(seldom(1));
    if (seldom(8)) wish.touchFoot = whole(0, 2), wish.touchOffset = place(100);
}

/// The values hold for these settings, whatever the files say.
struct FixedSettings {
    FixedSettings() {
        IKDataConfig config;
        config.TarselSpeedMax = {300, 200, 250};
        config.LerpBoneLimit = 0.8_x;
        config.LockFoot_HeightLimitFoot = 0.12_x;
        config.LockFoot_HeightLimitToe = 0.1_x;
        config.LockFoot_HipLimit = config.LockFoot_FootHipLimit = 0.86_x;
        config.LockFoot_ToeHipLimit = 1;
        config.LockFoot_InFloorLimit = 0.1_x;
        IKDataConfig::set(config);
        QAVAvatar::HFreqFrame = 2;
    }
    ~FixedSettings() {
        IKDataConfig::reload();
        QAVAvatar::HFreqFrame = 0;
    }
};

}  // namespace

TEST(AvatarGolden, TwoHundredBodiesInRandomMotion) {
    const FixedSettings settings;
    XRandom::setSeed(11);
    const std::map<std::string, Bytes> files = motionFiles(randomSet());
    std::unique_ptr<const QAVAnimator> set;
    syncRun(loadQAVMotion([&](const std::string& path) {
        const auto file = files.find(path);
        return file == files.end() ? std::nullopt : std::optional(file->second);
    }, set));

    Sums sums;
    for (int i = 0; i < 200; ++i) {
        FreeBody body(*set, i);
        body.avatar.Scale = part(900, 1100);
        for (int frame = 0; frame < 100; ++frame) {
            FreeBody::Wish wish;
            act(body.avatar, wish);
            body.frame(wish);
            QAVAvatar& avatar = body.avatar;
            Sums::add(sums.poses, checkValue(avatar), checkValue(avatar.LastData), avatar.GetBallWorldPos());
            Sums::add(sums.middlePoses, avatar.HFreqHip, avatar.HFreqRotations[size_t(whole(0, 28))]);
            Sums::add(sums.ways, avatar.GetVelocityCurTime(), avatar.GetVelocityEndTime(),
                      avatar.GetDeltaPosAtTime(part(0, 900)));
            for (const QAVAvatar::Step& way :
                 {avatar.GetMotionEndPosAndYaw(), avatar.GetMotionEndPosAndYaw_Continuous(),
                  avatar.GetMotionDelayPosAndYaw(part(0, 300)), avatar.GetMotionNextPosAndYaw()})
                Sums::add(sums.ways, way.dPos, way.dYaw);
            Sums::add(sums.ways, int(avatar.getFeetStaus(0.12_x)), int(avatar.getShotFoot()));
        }
    }
    EXPECT_EQ(sums.poses, 446744669);
    EXPECT_EQ(sums.middlePoses, -78317598);
    EXPECT_EQ(sums.ways, -1311218362);
}
