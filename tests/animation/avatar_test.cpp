// Animations and the bodies that play them: on the game's own motion set where it must look right, on a small one where
// a rule must hold.
#include <gtest/gtest.h>

#include "animation/free_body.h"
#include "animation/motion_files.h"
#include "animation/motion_source.h"
#include "animation/test_motions.h"
#include "config/settings/inverse_kinematics.h"
#include "core/crc.h"
#include "serialization/files.h"

using enum QAVBoneType;

namespace {

int hashOf(std::string_view state) { return CRCHelper::CRC32(state); }

MotionSource smallSet() {
    const auto between = [](const char* low, const char* high) {
        return MotionNode{{}, QAVParameter::MoveSpeed, {{{low}, 0}, {{high}, 1}}};
    };
    MotionClip wave{"wave", {}};
    for (int i = 0; i < 31; ++i) {
        wave.frames.push_back(standing());
        wave.frames.back().rotations[size_t(LeftArm)] = XQuaternion::identity;          // straight out
        wave.frames.back().rotations[size_t(Chest)] = XQuaternion::Euler(0, 0, 40);
    }
    return {{going("one", 1), going("two", 2), going("long", 2, 0, 61), going("turn", 1, 90), wave},
            {{"Base.One", true, false, {"one"}},
             {"Base.Once", false, false, {"one"}},
             {"Base.Turn", true, false, {"turn"}},
             {"Base.Mirrored", true, true, {"turn"}},
             {"Base.Blend", true, false, between("one", "two")},
             {"Base.Longer", true, false, between("one", "long")},
             {"Body.Wave", false, false, {"wave"}},
             {"Body.WaveRight", false, true, {"wave"}}}};
}
const QAVAnimator& smallAnimator() {
    static const std::unique_ptr<const QAVAnimator> set = read(motionFiles(smallSet()));
    return *set;
}

}  // namespace

/// With the lower accuracy only the man whom the user steers has poses between the frames.
TEST(Avatar, KeepsNoMiddlePoseFromWhenItWasSteered) {
    QAVAvatar::HFreqFrame = 1;
    FreeBody body(smallAnimator());
    body.avatar.Play(hashOf("Base.One"), 0);
    body.frame();
    body.avatar.UpdateHFreqTmpData(true, 0, 0, 1);
    body.avatar.UpdateHFreqData(true);
    EXPECT_TRUE(body.avatar.HighFreqValid);
    body.frame();
    EXPECT_FALSE(body.avatar.HighFreqValid);
    QAVAvatar::HFreqFrame = 0;
}

TEST(Avatar, RunsWithFeetThatStayWhereTheyStand) {
    FreeBody body(sampleSet());
    body.avatar.SetParam(int(QAVParameter::MoveSpeed), 5);
    body.avatar.Play(hashOf("Base.RunWithoutBall"), 0);
    body.frame();
    int steps = 0;
    for (int i = 1; i < 100; ++i) {
        body.frame();
        EXPECT_GT(body.avatar.HipY, 0.8_x);
        EXPECT_LT(body.avatar.HipY, 0.95_x);
        for (const QAVBoneType foot : {LeftFoot, RightFoot}) {
            const XVector3 now = body.avatar.getNodeWorldPos(foot), before = body.avatar.getNodeWorldPosLast(foot);
            EXPECT_GT(now.y, 0.09_x);                  // not in the ground
            if (now.y > 0.12_x || before.y > 0.12_x) continue;
            ++steps;
            EXPECT_LT(XVector3::DistanceXZ(now, before), 0.03_x) << "frame " << i;
        }
    }
    EXPECT_GT(steps, 10);
    EXPECT_NEAR(float(body.avatar.Position3D.z), 5 * 100 * 0.0498f, 0.5f);
    EXPECT_LT(XIntMath::Abs(body.avatar.Position3D.x), 0.05_x);
}

TEST(Avatar, SampleSetMovesAlikeOnEveryDevice) {
    EXPECT_EQ(std::to_string(checkValue(sampleSet())) + "\n", XFile::ReadAllText("data/motions/check_value.txt"))
        << "after a wanted change of rules or motions: build/release/make_motions data";
}

TEST(Avatar, SharesWeightOutBetweenNeighbours) {
    const struct { XNumber speed; std::vector<XNumber> weights; } cases[] = {
        {-1, {1}}, {0, {1}}, {0.01_x, {1}}, {0.5_x, {0.5_x, 0.5_x}}, {0.99_x, {1}}, {1, {1}}, {3, {1}}};
    for (const auto& [speed, weights] : cases) {
        QAVParameters parameters{};
        parameters[0] = speed;
        QAVBlendWeight blend{.animator = &smallAnimator()};
        smallAnimator().GetState(hashOf("Base.Blend"))->GetBlendWeight(blend, parameters);
        std::vector<XNumber> found;
        for (int i = 0; i < blend.CurCount; ++i) found.push_back(blend.entries[size_t(i)].weight);
        EXPECT_EQ(found, weights) << speed;
    }
}

TEST(Avatar, KeepsItsShareWhenTheLengthChanges) {
    FreeBody body(smallAnimator());
    body.avatar.SetParam(0, 1);
    body.avatar.Play(hashOf("Base.Longer"), XNumber::half);
    EXPECT_EQ(body.avatar.CurTime(), 1);
    EXPECT_EQ(body.avatar.CurLength(), 2);
    body.avatar.SetParam(0, 0);
    body.avatar.UpdateBlendWeight();
    EXPECT_EQ(body.avatar.CurTime(), XNumber::half);
    EXPECT_EQ(body.avatar.CurLength(), 1);
}

TEST(Avatar, LoopsGoOnAndOtherStatesEnd) {
    const struct { const char* state; XVector2 end; XNumber yaw; bool isOver; } cases[] = {
        {"Base.One", {0, 3}, 0, false}, {"Base.Once", {0, 1}, 0, true},
        {"Base.Turn", {1, 0}, -90, false}, {"Base.Mirrored", {-1, 0}, 90, false}};      // three sides of a square
    for (const auto& [state, end, yaw, isOver] : cases) {
        FreeBody body(smallAnimator());
        body.avatar.Play(hashOf(state), 0);
        XNumber farthest;                              // a step over the end is as long as the others
        for (int i = 0; i < 60; ++i) {
            const XVector3 before = body.avatar.Position3D;
            const auto next = body.avatar.GetMotionNextPosAndYaw();
            body.frame();
            const XNumber step = XVector3::Distance(before, body.avatar.Position3D);
            farthest = std::max(farthest, step);
            EXPECT_NEAR(float(next.dPos.magnitude()), float(step), 0.004f) << state << i;
        }
        EXPECT_NEAR(float(farthest), 0.05f, 0.004f) << state;
        EXPECT_NEAR(float(body.avatar.Position3D.x), float(end.x), 0.12f) << state;
        EXPECT_NEAR(float(body.avatar.Position3D.z), float(end.y), 0.12f) << state;
        EXPECT_NEAR(float(body.avatar.Yaw), float(yaw), 2) << state;
        EXPECT_EQ(body.avatar.RestLen() == 0, isOver) << state;
    }
}

TEST(Avatar, AGestureMovesTheArmsAloneAndEndsByItself) {
    for (const bool isRight : {false, true}) {
        FreeBody body(smallAnimator());
        body.avatar.Play(hashOf("Base.Once"), 1);
        body.avatar.PlayBody(hashOf("Body.Nothing"));  // is logged
        EXPECT_FALSE(body.avatar.IsPlayingBody());
        body.avatar.PlayBody(hashOf(isRight ? "Body.WaveRight" : "Body.Wave"));
        int frames = 0;
        XNumber highest[2];
        while (body.avatar.IsPlayingBody() && ++frames < 100) {
            body.frame();
            for (const int hand : {0, 1})
                highest[hand] = std::max(highest[hand], body.avatar.getNodeWorldPos(hand ? RightHand : LeftHand).y);
            EXPECT_EQ(body.avatar.LocalRotations[size_t(Chest)], XQuaternion::identity);
        }
        EXPECT_EQ(frames, 21);
        EXPECT_NEAR(float(highest[isRight]), 1.45f, 0.05f);
        EXPECT_NEAR(float(highest[!isRight]), 0.98f, 0.05f);
    }
}

TEST(Avatar, LooksAroundButNotOverHisBack) {
    const struct { const char* what; XVector3 target; XNumber least, most; } cases[] = {
        {"ahead", {0, 1.6_x, 10}, -3, 3}, {"to the right", {10, 1.6_x, 10}, 38, 45},
        {"behind", {1, 1.6_x, -10}, 75, 92}};
    for (const auto& [what, target, least, most] : cases) {
        FreeBody body(smallAnimator());
        body.avatar.Play(hashOf("Base.Once"), 1);
        for (int i = 0; i < 40; ++i) {
            body.avatar.LookAtTarget(body.avatar.Position3D + target);
            body.frame();
        }
        const XVector3 nose = body.avatar.Rotations[size_t(Head_Bone)] * XVector3::up;
        const XNumber angle = -XVector2::Angle180(XVector2::up, nose.xz());
        EXPECT_GE(angle, least) << what;
        EXPECT_LE(angle, most) << what;
    }
}

TEST(Avatar, RefusesMotionDataThatAMatchWouldStumbleOver) {
    const std::map<std::string, Bytes> good = motionFiles(smallSet());
    const auto without = [&](const char* path) {
        auto files = good;
        EXPECT_EQ(files.erase(path), 1u) << path;
        return files;
    };
    const auto changed = [&](const char* path, size_t at, int value) {
        auto files = good;
        std::memcpy(files.at(path).data() + at, &value, sizeof value);
        return files;
    };
    std::map<std::string, Bytes> cut = good;
    cut.at("qavmotions/controller/controller.ctrl").pop_back();
    const struct { const char* fault; std::map<std::string, Bytes> files; } cases[] = {
        {"no counter", without("qavmotions/v2/counter")},
        {"a part is missing", without("qavmotions/v2/rot_up_0")},
        {"a curve has no companion", without("qavmotions/curves/yaw_31")},
        {"other sizes than the counter says", changed("qavmotions/v2/counter", 16, 20)},
        {"a row beyond its table", changed("qavmotions/v2/index_0", 6, 900)},
        {"a pose beyond its table", changed("qavmotions/curves/rot_up_31", 0, 900)},
        {"two clips of one name", changed("qavmotions/v2/index_0", 20, hashOf("one"))},
        {"a clip that is missing", changed("qavmotions/controller/controller.ctrl", 11, 900)},
        {"a broken end", cut}};
    EXPECT_EQ(read(good)->NodesMap.size(), smallSet().states.size());
    for (const auto& [fault, files] : cases) EXPECT_THROW(read(files), std::runtime_error) << fault;

    const auto refuses = [](const char* name, MotionNode node) {
        MotionSource set = smallSet();
        set.states.push_back({name, false, false, std::move(node)});
        EXPECT_THROW(motionFiles(set), std::runtime_error) << name;
    };
    const auto both = [](const char* a, const char* b) {
        return MotionNode{{}, QAVParameter::BodyAngle, {{{a}, 0}, {{b}, 1}}};
    };
    refuses("Base.NoChildren", {});
    refuses("Base.NoSuchSlot", {{}, QAVParameter(31), {{{"one"}, 0}}});
    refuses("Body.ThreeClips", {{}, QAVParameter::direction, {{both("one", "two"), 0}, {{"turn"}, 1}}});
}
