// The sample motion set as a whole: is everything there that rules ask for, and could a body move like that?
#include <gtest/gtest.h>

#include <regex>

#include "animation/free_body.h"
#include "animation/test_motions.h"
#include "config/config_reader.h"
#include "config/tables/free_move.h"
#include "core/crc.h"
#include "math/floats.h"
#include "serialization/files.h"
#include "tools/motions/motions.h"

using enum QAVBoneType;

namespace {

std::vector<std::string> namesIn(const std::string& file) {
    const std::string text = XFile::ReadAllText(file).value();
    const std::regex name("\"((Base|Body)\\.[^\"]+)\"");
    std::vector<std::string> names;
    for (std::sregex_iterator found(text.begin(), text.end(), name), end; found != end; ++found)
        names.push_back((*found)[1]);
    return names;
}

/// How far a foot that stands is pushed over the ground, at worst while it stands.
class Slide {
  public:
    XNumber worst;
    void look(const QAVAvatar& avatar, QAVBoneType foot) {
        const XVector3 now = avatar.getNodeWorldPos(foot), before = avatar.getNodeWorldPosLast(foot);
        const XVector3 toes = avatar.getNodeWorldPos(QAVBoneType(int(foot) + 1));
        const bool stands =
            avatar.HipY > 0.6_x && now.y < 0.125_x && before.y < 0.125_x && toes.y < 0.04_x; // not lying
        way = stands ? way + (now - before).ignoreY() : XVector3();
        worst = std::max(worst, way.magnitude());
    }

  private:
    XVector3 way;
};

}  // namespace

TEST(Motions, EveryStateThatRulesNameIsThere) {
    for (const std::string& name : namesIn("src/football/animation_hashes.h"))
        EXPECT_TRUE(sampleSet().NodesMap.find(CRCHelper::CRC32(name))) << name;
    for (const auto& run : ConfigReader::ReadCSV<FreeMoveLoopActionDataConfigItem>("match/FreeMoveLoopActionData"))
        EXPECT_TRUE(sampleSet().NodesMap.find(CRCHelper::CRC32("Base." + run.anim_name))) << run.anim_name;
}

TEST(Motions, FeetThatStandStay) {
    const struct {
        XNumber speed, angle;
    } wishes[] = {{0.5_x, 0}, {1.2_x, 10}, {3.4_x, -35}, {5, 0}, {4.4_x, 100}, {7.6_x, 20}};
    for (const std::string& name : namesIn("data/motions/states.json")) {
        if (name.starts_with("Body.")) continue;
        for (const auto& [speed, angle] : wishes) {
            FreeBody body(sampleSet());
            body.avatar.SetParam(int(QAVParameter::MoveSpeed), speed);
            for (const QAVParameter steer :
                 {QAVParameter::direction, QAVParameter::switchAngle, QAVParameter::TurnAmount})
                body.avatar.SetParam(int(steer), angle);
            body.avatar.Play(CRCHelper::CRC32(name), 0);
            body.frame();
            Slide left, right;
            XNumber lowest = 1;
            for (XNumber time = 0; time < body.avatar.CurLength() && time < 4; time += SyncSetting::interval) {
                body.frame();
                left.look(body.avatar, LeftFoot);
                right.look(body.avatar, RightFoot);
                lowest = std::min(lowest, body.avatar.HipY);
            }
            const XNumber most = lowest < 0.6_x ? 0.25_x : 0.06_x; // who gets up from the ground shuffles his feet
            EXPECT_LT(std::max(left.worst, right.worst), most)
                << name << " at " << speed << " m/s, " << angle << " degrees";
        }
    }
}

TEST(Motions, JointsBendAsTheyCan) {
    // Degrees that a joint is bent about its hinge: knees backwards, elbows forwards.
    const auto bend = [](const XQuaternion& turn) {
        return 2 * std::atan2(toFloat(turn).z, toFloat(turn).w) / radians;
    };
    for (const std::string& name : namesIn("data/motions/states.json")) {
        if (name.starts_with("Body.")) continue;
        FreeBody body(sampleSet());
        body.avatar.SetParam(int(QAVParameter::MoveSpeed), 4);
        body.avatar.Play(CRCHelper::CRC32(name), 0);
        float straightest = 180, mostBent = 0;
        XNumber lowest = 1;
        for (XNumber time = 0; time < body.avatar.CurLength() && time < 4; time += SyncSetting::interval) {
            body.frame();
            for (const auto& [joint, sign] :
                 {std::pair{LeftLeg, 1}, {RightLeg, 1}, {LeftForeArm, -1}, {RightForeArm, -1}}) {
                const float now = wrapAngle(bend(body.avatar.LocalRotationsInMotion[size_t(joint)])) * float(sign);
                straightest = std::min(straightest, now);
                mostBent = std::max(mostBent, now);
            }
            for (const QAVBoneType part :
                 {Chest, Neck, Head_Bone, LeftLeg, RightLeg, LeftFoot, RightFoot, LeftHand, RightHand})
                lowest = std::min(lowest, body.avatar.getNodeWorldPos(part).y);
        }
        EXPECT_GT(straightest, -3) << name;
        EXPECT_LT(mostBent, 155) << name;
        EXPECT_GT(lowest, -0.06_x) << name;            // nobody sinks into the ground
    }
}

TEST(Motions, TouchesMeetTheBall) {
    const Movements all = readMotions("data/motions");
    for (const auto& [name, area] : all.areas) {
        if (area["anim_type"].asInt() == 4) continue;  // a goalkeeper who dives in vain
        const MotionState& state = *std::ranges::find(all.set.states, name, &MotionState::name);
        const MotionNode* node = &state.node;
        while (node->clip.empty()) node = &node->children[node->children.size() / 2].node;
        const Touch& touch = all.touches.at(node->clip);
        FreeBody body(sampleSet());
        body.avatar.Play(CRCHelper::CRC32(name), 0);
        body.frame();
        while (float(body.avatar.CurTime()) + 0.02f < touch.at) body.frame();
        XNumber nearest = 9;
        for (const QAVBoneType part :
             {LeftFoot, RightFoot, LeftToe, RightToe, LeftHand, RightHand, Head_Bone, Neck, LeftLeg, RightLeg})
            nearest =
                std::min(nearest, XVector3::Distance(body.avatar.getNodeWorldPos(part), body.avatar.GetBallWorldPos()));
        EXPECT_LT(nearest, touch.part == TouchPart::body ? 0.4_x : 0.25_x) << name; // of a joint from the ball's middle
    }
}
