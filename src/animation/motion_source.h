#pragma once
// Motion data as whoever makes it sees them: plain frames and named states. `motionFiles` writes them in the form that
// the game reads.
//
//     MotionSource set;
//     set.clips.push_back({"walk", framesOfWalking()});
//     set.clips.push_back({"run", framesOfRunning()});
//     set.states.push_back({.name = "Base.RunWithoutBall", .loop = true, .node = {.parameter = QAVParameter::MoveSpeed,
//                           .children = {{{"walk"}, 1.5_x}, {{"run"}, 5}}}});
#include <map>

#include "animation/blend_tree.h"
#include "serialization/package.h"

/// A picture of a movement, 30 to the second.
struct MotionFrame {
    XVector2 position;                                 ///< on the ground: right and ahead of where the clip began
    XNumber yaw;                                       ///< degrees clockwise from where he faced then; never wrapped
    XNumber hipY;                                      ///< height of the hips in metres
    XVector3 ball;                                     ///< to the right, up, ahead of him as he stands in this frame
    std::array<XQuaternion, QAVBoneIndex::RotCount> rotations;         ///< of each bone against its parent
};

struct MotionClip {
    static constexpr size_t mostFrames = 511;

    std::string name;                                  ///< any; states refer to it
    /// A clip of n frames lasts (n - 1)/30 seconds. In a loop the last frame shows the pose of the first.
    std::vector<MotionFrame> frames;
};

/// A clip, or several that a parameter chooses between.
struct MotionNode {
    struct Child;
    std::string clip;                                  ///< empty: look at the children
    QAVParameter parameter{};
    std::vector<Child> children;                       ///< by rising thresholds
    FIELDS(MotionNode, clip, parameter, children)
};
struct MotionNode::Child {
    MotionNode node;
    XNumber threshold;                                 ///< for this value of the parameter it plays alone
    XNumber timeScale = 1;                             ///< 2: twice as fast. Counts at clips only
    FIELDS(Child, node, threshold, timeScale)
};

struct MotionState {
    std::string name;                                  ///< "Base.RunWithoutBall": layer, group, name
    bool loop = false;
    bool mirror = false;                               ///< plays left for right
    MotionNode node;
    FIELDS(MotionState, name, loop, mirror, node)
};

struct MotionSource {
    std::vector<MotionClip> clips;
    std::vector<MotionState> states;
};

/// The files by their paths, ready to be packed. Throws std::runtime_error, which names the clip or state, for a set
/// that the game would refuse.
std::map<std::string, Bytes> motionFiles(const MotionSource& set);
