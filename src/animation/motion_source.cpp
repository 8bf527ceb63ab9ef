#include "animation/motion_source.h"

#include <stdexcept>

#include "animation/avatar.h"
#include "animation/motion_files.h"
#include "core/crc.h"
#include "core/format.h"
#include "serialization/binary.h"

namespace {

template <class... Values> [[noreturn]] void refuse(std::string_view why, const Values&... values) {
    throw std::runtime_error(formatText(why, values...));
}

template <class T> Bytes bytesOf(const std::vector<T>& items) {
    const auto* const first = reinterpret_cast<const uint8_t*>(items.data());
    return {first, first + items.size() * sizeof(T)};
}
template <class T> void append(Bytes& bytes, const T& item) {
    const auto* const first = reinterpret_cast<const uint8_t*>(&item);
    bytes.insert(bytes.end(), first, first + sizeof(T));
}

/// Numbers its items, equal ones with the same number.
class Table {
  public:
    template <class T> int add(const T& item) {
        Bytes bytes;
        if constexpr (std::is_same_v<T, Bytes>) bytes = item;
        else append(bytes, item);
        const auto [place, isNew] = numbers.try_emplace(std::move(bytes), int(numbers.size()));
        if (isNew) all.insert(all.end(), place->first.begin(), place->first.end());
        return place->second;
    }
    Bytes all;                                         ///< one after the other

  private:
    std::map<Bytes, int> numbers;
};

class SetWriter {
  public:
    explicit SetWriter(const MotionSource& set) : set(set) {}

    std::map<std::string, Bytes> files() {
        for (const MotionClip& clip : set.clips) add(clip);
        const Bytes index = bytesOf(records);
        QAVClipCounter counter{.clip = int(records.size()), .index_len = int(index.size()),
                               .rot_up_len = int(up.all.size()), .rot_down_len = int(down.all.size())};
        counter.index_count = addParts("index_", index);
        counter.rot_up_count = addParts("rot_up_", up.all);
        counter.rot_down_count = addParts("rot_down_", down.all);
        Writer out;
        write(out, counter);
        put(std::string(QAVPath::ClipV2Directory) + "counter", out);
        for (const auto& [name, rows] : curves) made[QAVPath::CurvesDirectory + name] = rows.all;

        Writer names;
        names.count(set.states.size());
        for (const MotionState& state : set.states) names.text(state.name);
        put(QAVPath::ControllerStrs, names);
        writeStates({});
        writeStates(startsOfStates());
        return std::move(made);
    }

  private:
    /// How a state begins: from where he stands.
    struct Start { XNumber hipY; XVector3 leftFoot, rightFoot; XNumber speed; };

    const MotionSource& set;
    std::map<std::string, Bytes> made;
    std::vector<QAVClipV2> records;
    std::map<std::string, Table> curves;
    Table up, down;

    void put(const std::string& path, const Writer& out) { made[path] = {out.bytes().begin(), out.bytes().end()}; }
    int addParts(const char* name, const Bytes& all) {
        constexpr size_t most = 1 << 20;
        int count = 0;
        for (size_t at = 0; at < all.size(); at += most)
            made[formatText("{0}{1}{2}", QAVPath::ClipV2Directory, name, count++)] = {
                all.begin() + ptrdiff_t(at), all.begin() + ptrdiff_t(std::min(at + most, all.size()))};
        return count;
    }

    void add(const MotionClip& clip) {
        const size_t frames = clip.frames.size();
        if (frames == 0 || frames > MotionClip::mostFrames) refuse("clip {0} has {1} frames", clip.name, frames);
        Bytes pos, hip, ball, yaw, poseUp, poseDown;
        for (const MotionFrame& frame : clip.frames) {
            const auto& [x, y, z] = frame.ball;
            for (const XNumber part : {frame.position.x, frame.position.y, frame.hipY, x, y, z})
                if (part < -32 || part >= 32) refuse("clip {0} goes beyond 32 m", clip.name);
            for (const XQuaternion& turn : frame.rotations)
                if (XIntMath::Abs(turn.magnitude() - 1) > 0.01_x)
                    refuse("clip {0} has a rotation that is none", clip.name);
            QAVPoseUp upper;
            QAVPoseDown lower;
            std::copy_n(frame.rotations.begin(), QAVBoneIndex::UpCount, upper.bones.begin());
            std::copy_n(frame.rotations.begin() + QAVBoneIndex::UpCount, QAVBoneIndex::DownCount, lower.bones.begin());
            append(pos, XVec2Short(frame.position));
            append(hip, XNumShort(frame.hipY));
            append(ball, XVec3Short(frame.ball));
            append(yaw, frame.yaw);
            append(poseUp, up.add(upper));
            append(poseDown, down.add(lower));
        }
        const auto row = [&](const char* kind, const Bytes& bytes) {
            return uint16_t(curves[kind + std::to_string(frames)].add(bytes));
        };
        records.push_back({CRCHelper::CRC32(clip.name), uint16_t(frames), row("pos_", pos), row("hip_", hip),
                           row("yaw_", yaw), row("ball_", ball), row("rot_up_", poseUp), row("rot_down_", poseDown)});
    }

    void writeNode(Writer& out, const MotionNode& node, const std::string& state) const {
        out.number<uint8_t>(!node.clip.empty());
        if (!node.clip.empty()) {
            if (std::ranges::find(set.clips, node.clip, &MotionClip::name) == set.clips.end())
                refuse("state {0} plays a clip {1}, which is missing", state, node.clip);
            return out.number<int32_t>(CRCHelper::CRC32(node.clip));
        }
        out.number<int32_t>(int(node.parameter));
        out.count(node.children.size());
        for (const MotionNode::Child& child : node.children) {
            if (child.timeScale <= 0) refuse("state {0} plays a clip at no speed", state);
            writeNode(out, child.node, state);
            out.number<int32_t>(child.threshold.raw);
            out.number<int32_t>(child.timeScale.raw);
        }
    }

    void writeStates(const std::vector<Start>& starts) {
        Writer out;
        out.count(set.states.size());
        for (size_t i = 0; i < set.states.size(); ++i) {
            const MotionState& state = set.states[i];
            const Start start = i < starts.size() ? starts[i] : Start();
            out.number<int32_t>(CRCHelper::CRC32(state.name));
            out.number<uint8_t>(state.loop);
            out.number<uint8_t>(state.mirror);
            writeNode(out, state.node, state.name);
            const auto& [hipY, left, right, speed] = start;
            for (const XNumber part : {hipY, left.x, left.y, left.z, right.x, right.y, right.z, speed})
                out.number<int16_t>(int16_t(part.raw));
        }
        put(QAVPath::Controller, out);
    }

    /// Asks a body that plays them. So the set is read once as the game will read it, which finds all other faults.
    std::vector<Start> startsOfStates() const {
        std::unique_ptr<const QAVAnimator> controller;
        syncRun(loadQAVMotion([this](const std::string& path) -> std::optional<Bytes> {
            const auto file = made.find(path);
            return file == made.end() ? std::nullopt : std::optional(file->second);
        }, controller));
        std::vector<Start> starts;
        for (const MotionState& state : set.states) {
            const XNumber noTime;
            QAVAvatar body(0, *controller, noTime);
            body.Scale = 1;
            body.Play(CRCHelper::CRC32(state.name), 0);
            body.UpdateMotion(0);
            body.cancelIK();
            body.UpdateBoneLimit();
            body.UpdatePosition();
            starts.push_back({body.HipY, body.getNodeRelativePos(QAVBoneType::LeftFoot),
                              body.getNodeRelativePos(QAVBoneType::RightFoot), body.GetVelocityCurTime().magnitude()});
        }
        return starts;
    }
};

}  // namespace

std::map<std::string, Bytes> motionFiles(const MotionSource& set) { return SetWriter(set).files(); }
