#pragma once
// Motion sets for tests: the game's own, and small ones of somebody who stands upright while he goes somewhere.
#include "animation/motion_files.h"
#include "animation/motion_source.h"

inline std::unique_ptr<const QAVAnimator> read(const std::map<std::string, Bytes>& files) {
    std::unique_ptr<const QAVAnimator> set;
    syncRun(loadQAVMotion([&](const std::string& path) {
        const auto file = files.find(path);
        return file == files.end() ? std::nullopt : std::optional(file->second);
    }, set));
    return set;
}

/// The game's own.
inline const QAVAnimator& sampleSet() {
    static const std::unique_ptr<const QAVAnimator> set = [] {
        std::unique_ptr<const QAVAnimator> set;
        syncRun(loadQAVMotion(motionFilesBelow("data"), set));
        return set;
    }();
    return *set;
}

/// Stands upright, the arms hanging.
inline MotionFrame standing(XVector2 position = {}, XNumber yaw = 0) {
    MotionFrame frame{.position = position, .yaw = yaw, .hipY = 0.95_x};
    using enum QAVBoneType;
    const XNumber half = XNumber::half, side = 0.707_x;
    frame.rotations.fill(XQuaternion::identity);
    const auto turn = [&](QAVBoneType bone) -> XQuaternion& { return frame.rotations[size_t(bone)]; };
    turn(Spine) = {half, -half, -half, -half};
    turn(LeftUpLeg) = turn(RightUpLeg) = {0, 1, 0, 0};
    turn(LeftShoulder) = turn(LeftArm) = {0, side, 0, side};
    turn(RightShoulder) = turn(RightArm) = {0, -side, 0, side};
    return frame;
}

/// A second in which he goes so many metres ahead and turns by so many degrees, evenly.
inline MotionClip going(const char* name, int metres, int degrees = 0, int frames = 31) {
    MotionClip clip{name, {}};
    for (int i = 0; i < frames; ++i)
        clip.frames.push_back(standing({0, XNumber(metres * i) / (frames - 1)}, XNumber(degrees * i) / (frames - 1)));
    return clip;
}
