#include "match/clip_files.h"

#include <algorithm>

#include "core/log.h"
#include "football/coach_records.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"

namespace {

constexpr int men = 22;

bool isWhole(const CoachRecordInfo& clip) {
    const auto isKnown = [](const CoachRecordKickInfo& kick) { return kick.playerIdx >= -1 && kick.playerIdx < men; };
    const auto hasAll = [](const MatchSnapData& snap) { return snap.playerList.size() == men; };
    return clip.Scales.size() == men && !clip.SnapDatas.empty() && std::ranges::all_of(clip.KickInfos, isKnown) &&
           std::ranges::all_of(clip.SnapDatas, hasAll);
}

template <class Stored>
std::optional<CoachRecordInfo> readClip(const std::optional<Bytes>& bytes, const std::string& file) {
    const auto refuse = [&](std::string_view why) {
        XLogger::LogErrorFormat("{0}: {1}", file, why);
        return std::nullopt;
    };
    if (!bytes) return refuse("there is no such clip");
    Reader in(*bytes);
    auto stored = read<std::optional<Stored>>(in);
    if (!in.ok()) return refuse(in.error());
    if (!stored) return refuse("it is empty");
    CoachRecordInfo clip{stored->Scales, stored->KickInfos, {}, stored->yellowCardTimes};
    for (auto& snap : stored->SnapDatas) clip.SnapDatas.push_back(MatchSnapData(std::move(snap)));
    if (!isWhole(clip)) return refuse("no clip of a whole match");
    return clip;
}

template <class Stored> bool writeClip(const std::string& file, const Stored& clip) {
    Writer out;
    write(out, clip);
    return XLz4File::writeBytes(file, out.bytes());
}

}  // namespace

std::optional<CoachRecordInfo> loadRecordedClip(const std::string& file) {
    return readClip<CoachRecordInfo>(XFile::Exists(file) ? XLz4File::loadBytes(file) : std::nullopt, file);
}
std::optional<CoachRecordInfo> loadPlayedClip(const std::string& name) {
    const std::string file = "coachrhds/" + name + ".snap";
    return readClip<CoachRecordLMInfo>(DataFiles::loadLz4Bytes(file), file);
}

bool writeRecordedClip(const std::string& file, const CoachRecordInfo& clip) { return writeClip(file, clip); }
bool writePlayedClip(const std::string& file, const CoachRecordInfo& clip) {
    CoachRecordLMInfo packed{clip.Scales, clip.KickInfos, {}, clip.yellowCardTimes};
    for (const MatchSnapData& snap : clip.SnapDatas) packed.SnapDatas.emplace_back(snap);
    return writeClip(file, packed);
}
