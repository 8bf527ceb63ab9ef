#include "animation/motion_files.h"

#include <stdexcept>

#include "core/clock.h"
#include "core/crc.h"
#include "core/format.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"
#include "serialization/registry.h"

namespace {

template <class... Values> [[noreturn]] void refuse(std::string_view why, const Values&... values) {
    throw std::runtime_error("motion data: " + formatText(why, values...));
}

/// The curves of all clips of one length: rows of so many frames.
struct Curves {
    std::vector<XVec2Short> pos;
    std::vector<XNumShort> hip;
    std::vector<XVec3Short> ball;
    std::vector<XNumber> yaw;
    std::vector<int> up, down;
};

class SetReader {
  public:
    SetReader(const MotionFiles& files, QAVAnimator& set) : files(files), set(set) {}

    void readTables() {
        const Bytes bytes = needed("qavmotions/v2/counter");
        Reader in(bytes);
        read(in, counter);
        if (!in.ok()) refuse("the counter: {0}", in.error());
        readParts(records, "index_", counter.index_count, counter.index_len);
        readParts(up, "rot_up_", counter.rot_up_count, counter.rot_up_len);
        readParts(down, "rot_down_", counter.rot_down_count, counter.rot_down_len);
        if (int(records.size()) != counter.clip)
            refuse("the counter says {0} clips, and there are {1}", counter.clip, records.size());
    }

    /// Frames without a curve file are no fault: no clip is so long.
    void readCurves(int frames) {
        const auto file = [&](const char* kind) {
            return files(formatText("{0}{1}{2}", QAVPath::CurvesDirectory, kind, frames));
        };
        const std::optional<Bytes> pos = file("pos_");
        if (!pos) return;
        Curves& here = curves[size_t(frames)];
        take(here.pos, *pos, "pos_", frames);
        const auto companion = [&](auto& rows, const char* kind) {
            const std::optional<Bytes> bytes = file(kind);
            if (!bytes) refuse("there is a file pos_{0}, but none {1}{0}", frames, kind);
            take(rows, *bytes, kind, frames);
        };
        companion(here.hip, "hip_");
        companion(here.ball, "ball_");
        companion(here.yaw, "yaw_");
        companion(here.up, "rot_up_");
        companion(here.down, "rot_down_");
    }

    void makeClips() {
        size_t frames = 0;
        for (const QAVClipV2& record : records) frames += record.len;
        set.frames.reserve(frames);                    // clips point there
        set.poses.reserve(std::max(up.size(), down.size()));   // many megabytes, which would be copied while they grow
        for (const QAVClipV2& record : records) {
            if (!clipsByName.insert(record.hash, int(set.clips.size())).second) refuse("two clips {0}", record.hash);
            if (record.len == 0 || record.len >= curves.size())
                refuse("clip {0} has {1} frames", record.hash, record.len);
            set.clips.push_back({record.hash, record.len, set.frames.data() + set.frames.size()});
            const Curves& here = curves[record.len];
            for (int i = 0; i < record.len; ++i) {
                const auto at = [&](const auto& rows, int row) {
                    const size_t place = size_t(row) * record.len + size_t(i);
                    if (place >= rows.size()) refuse("clip {0} has a row {1} that its table has not", record.hash, row);
                    return rows[place];
                };
                set.frames.push_back({at(here.pos, record.posIdx), at(here.hip, record.hipIdx),
                                      at(here.ball, record.ballIdx), at(here.yaw, record.yawIdx),
                                      poseOf(at(here.up, record.rotUpIdx), at(here.down, record.rotDownIdx))});
            }
        }
    }

    void readStates() {
        OrderedMap<int, std::string> names;
        if (const std::optional<Bytes> bytes = files(QAVPath::ControllerStrs)) names = deserializeStrs(*bytes);
        const Bytes bytes = needed(QAVPath::Controller);
        Reader in(bytes);
        const size_t count = in.count(27);             // bytes that the smallest state takes
        if (!in.ok()) refuse("{0}: {1}", QAVPath::Controller, in.error());
        for (size_t i = 0; i < count; ++i) {
            QAVBlendState state;
            state.NameHash = in.number<int32_t>();
            state.Loop = in.flag();
            state.Mirror = in.flag();
            state.Node = readNode(in);
            const auto part = [&] { return XNumber::create_row(in.number<int16_t>()); };
            const auto place = [&] {
                const XNumber x = part(), y = part(), z = part();
                return XVector3(x, y, z);
            };
            state.HipY = part();
            state.LFoot = place();
            state.RFoot = place();
            state.Speed = part();
            if (!in.ok()) refuse("state {0}: {1}", state.NameHash, in.error());

            const std::string* const name = names.find(state.NameHash);
            const bool isGesture = name && name->starts_with("Body.");
            const int most = isGesture ? QAVBlendWeight::bodyCapacity : QAVBlendWeight::capacity;
            if (mostClips(state.Node) > most)
                refuse("state {0} {1} may blend more than {2} clips", state.NameHash, name ? *name : "", most);
            if (!set.NodesMap.insert(state.NameHash, std::move(state)).second) refuse("two states {0}", state.NameHash);
        }
    }

  private:
    const MotionFiles& files;
    QAVAnimator& set;
    QAVClipCounter counter;
    std::vector<QAVClipV2> records;
    std::vector<QAVPoseUp> up;
    std::vector<QAVPoseDown> down;
    OrderedMap<std::pair<int, int>, int> poses;        // by their halves
    std::array<Curves, 512> curves;                    // by the number of frames
    OrderedMap<int, int> clipsByName;

    Bytes needed(const std::string& path) const {
        std::optional<Bytes> bytes = files(path);
        if (!bytes) refuse("there is no file {0}", path);
        return std::move(*bytes);
    }
    /// Appends what a file holds: the items as they lie in memory.
    template <class Item> static void append(std::vector<Item>& items, const Bytes& bytes) {
        const size_t count = bytes.size() / sizeof(Item), old = items.size();
        items.resize(old + count);
        if (count) std::memcpy(items.data() + old, bytes.data(), count * sizeof(Item));
    }
    template <class Item> static void take(std::vector<Item>& rows, const Bytes& bytes, const char* kind, int frames) {
        const size_t row = sizeof(Item) * size_t(std::max(frames, 1));
        if (bytes.size() % row) refuse("{0}{1} ends within a row", kind, frames);
        append(rows, bytes);
    }
    template <class Item> void readParts(std::vector<Item>& items, const char* name, int count, int length) {
        Bytes all;
        for (int i = 0; i < count; ++i) {
            const Bytes part = needed(formatText("{0}{1}{2}", QAVPath::ClipV2Directory, name, i));
            all.insert(all.end(), part.begin(), part.end());
        }
        if (all.size() != size_t(length) || all.size() % sizeof(Item))
            refuse("the parts {0} have {1} bytes, the counter says {2}", name, all.size(), length);
        append(items, all);
    }

    int poseOf(int upper, int lower) {
        if (size_t(upper) >= up.size() || size_t(lower) >= down.size())
            refuse("a clip shows poses {0} and {1} of {2} and {3}", upper, lower, up.size(), down.size());
        const auto [number, isNew] = poses.insert({upper, lower}, int(set.poses.size()));
        if (!isNew) return *number;
        QAVClipPose& pose = set.poses.emplace_back();
        size_t bone = 0;
        for (const XQuat48U& turn : up[size_t(upper)].bones) pose.set(bone++, turn);
        for (const XQuat48U& turn : down[size_t(lower)].bones) pose.set(bone++, turn);
        return *number;
    }

    QAVBlendNode readNode(Reader& in) {
        const Reader::Nesting nesting(in);
        QAVBlendNode node;
        if (in.flag()) {
            const int clip = in.number<int32_t>();
            const int* const index = clipsByName.find(clip);
            if (!index && in.ok()) refuse("a state plays clip {0}, which is missing", clip);
            node.ClipIndex = index ? *index : 0;
            return node;
        }
        node.ParameterIndex = in.number<int32_t>();
        if (size_t(node.ParameterIndex) >= QAVParameters().size())
            refuse("a state asks for parameter {0}", node.ParameterIndex);
        const size_t count = in.count(13);
        if (count == 0 && in.ok()) refuse("a state has a node without children");
        std::vector<XNumber> thresholds, timeScales;
        for (size_t i = 0; i < count && in.ok(); ++i) {
            node.Children.push_back(readNode(in));
            thresholds.push_back(XNumber::create_row(in.number<int32_t>()));
            timeScales.push_back(XNumber::create_row(in.number<int32_t>()));
        }
        if (!std::ranges::is_sorted(thresholds)) refuse("a state has thresholds that do not rise");
        node.Thresholds = *set.numberLists.insert(std::move(thresholds)).first;
        node.TimeScales = *set.numberLists.insert(std::move(timeScales)).first;
        return node;
    }

    /// How many clips it may play at once: those of two neighbours.
    static int mostClips(const QAVBlendNode& node) {
        if (node.ClipIndex >= 0) return 1;
        int most = 0, before = 0;
        for (const QAVBlendNode& child : node.Children) {
            const int here = mostClips(child);
            most = std::max(most, before + here);
            before = here;
        }
        return most;
    }
};

}  // namespace

void registerMotionRecords() { registerRecords<QAVClipCounter, QAVClipV2, QAVPoseDown, QAVPoseUp>(); }

MotionFiles motionFilesBelow(std::string folder) {
    return [folder = std::move(folder)](const std::string& path) {
        const std::string file = folder + "/" + path;
        return XFile::Exists(file) ? XLz4File::loadBytes(file) : std::nullopt;
    };
}

Routine loadQAVMotion(MotionFiles files, std::unique_ptr<const QAVAnimator>& controller) {
    constexpr float longestSlice = 0.1f;               // seconds of reading before the next frame is drawn
    auto set = std::make_unique<QAVAnimator>();
    {
        const auto reader = std::make_unique<SetReader>(files, *set);
        reader->readTables();
        double rested = Clock::real();
        for (int frames = 0; frames < 512; ++frames) {
            reader->readCurves(frames);
            if (Clock::real() - rested < longestSlice) continue;
            co_await nextFrame();
            rested = Clock::real();                    // however long a slow device has drawn
        }
        reader->makeClips();
        if (DataFiles::needYield(longestSlice)) co_await nextFrame();
        reader->readStates();
    }
    controller = std::move(set);
}

OrderedMap<int, std::string> deserializeStrs(std::span<const uint8_t> names) {
    Reader in(names);
    OrderedMap<int, std::string> byHash;
    for (size_t rest = in.count(4); rest > 0 && in.ok(); --rest) {
        const std::string name = in.text();
        byHash.insert(CRCHelper::CRC32(name), name);
    }
    return byHash;
}
