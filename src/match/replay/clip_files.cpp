#include "match/replay/clip_files.h"

#include <algorithm>

#include "core/log.h"
#include "football/coach_records.h"
#include "match/replay/snapshots.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"

namespace {

constexpr int men = 22;

bool isKnown(const CoachRecordKickInfo& kick) { return kick.playerIdx >= -1 && kick.playerIdx < men; }

/// `readSnap` reads one snapshot over an older one: the two kinds of file differ in nothing else.
std::optional<CoachRecordInfo> readClip(const std::optional<Bytes>& bytes, const std::string& file,
                                        void (*readSnap)(Reader&, MatchSnapData&)) {
    const auto refuse = [&](std::string_view why) {
        XLogger::LogErrorFormat("{0}: {1}", file, why);
        return std::nullopt;
    };
    if (!bytes) return refuse("there is no such clip");
    Reader in(*bytes);
    if (in.flag()) return refuse("it is empty");
    CoachRecordInfo clip;
    read(in, clip.Scales);
    read(in, clip.KickInfos);
    const size_t count = in.count();
    if (count > size_t(SnapManager::capacity)) return refuse("longer than a replay can be");
    MatchSnapData snap = newSnapshot();                 // what one of them leaves out stays as it was in the last
    for (size_t i = 0; i < count && in.ok(); ++i) {
        readSnap(in, snap);
        clip.SnapDatas.push_back(snap);
    }
    read(in, clip.yellowCardTimes);
    if (!in.ok()) return refuse(in.error());
    if (clip.Scales.size() != men || clip.SnapDatas.empty() || !std::ranges::all_of(clip.KickInfos, isKnown))
        return refuse("no clip of a whole match");
    return clip;
}

template <class Stored> bool writeClip(const std::string& file, const Stored& clip) {
    Writer out;
    write(out, clip);
    return XLz4File::writeBytes(file, out.bytes());
}

}  // namespace

std::optional<CoachRecordInfo> loadRecordedClip(const std::string& file) {
    return readClip(XFile::Exists(file) ? XLz4File::loadBytes(file) : std::nullopt, file, readOver);
}
std::optional<CoachRecordInfo> loadPlayedClip(const std::string& name) {
    const std::string file = "coachrhds/" + name + ".snap";
    return readClip(DataFiles::loadLz4Bytes(file), file, readCompactOver);
}

bool writeRecordedClip(const std::string& file, const CoachRecordInfo& clip) { return writeClip(file, clip); }
bool writePlayedClip(const std::string& file, const CoachRecordInfo& clip) {
    CoachRecordLMInfo packed{clip.Scales, clip.KickInfos, {}, clip.yellowCardTimes};
    for (const MatchSnapData& snap : clip.SnapDatas) packed.SnapDatas.emplace_back(snap);
    return writeClip(file, packed);
}
