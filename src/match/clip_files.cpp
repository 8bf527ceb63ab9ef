#include "match/clip_files.h"

#include <algorithm>

#include "core/log.h"
#include "football/coach_records.h"
#include "serialization/binary.h"
#include "serialization/files.h"

namespace {

constexpr int men = 22;

bool isWhole(const CoachRecordInfo& clip) {
    const auto isKnown = [](const CoachRecordKickInfo& kick) { return kick.playerIdx >= -1 && kick.playerIdx < men; };
    const auto hasAll = [](const MatchSnapData& snap) { return snap.playerList.size() == men; };
    return clip.Scales.size() == men && !clip.SnapDatas.empty() && std::ranges::all_of(clip.KickInfos, isKnown) &&
           std::ranges::all_of(clip.SnapDatas, hasAll);
}

template <class Stored, class Snap>
std::optional<CoachRecordInfo> readClip(std::span<const uint8_t> bytes, std::string_view name) {
    Reader in(bytes);
    std::optional<CoachRecordInfo> clip;
    if (auto stored = read<std::optional<Stored>>(in); in.ok() && stored) {
        clip.emplace(CoachRecordInfo{std::move(stored->Scales), std::move(stored->KickInfos), {}, std::move(stored->yellowCardTimes)});
        for (Snap& snap : stored->SnapDatas) clip->SnapDatas.push_back(MatchSnapData(std::move(snap)));
        if (isWhole(*clip)) return clip;
    }
    XLogger::LogErrorFormat("{0}: {1}", name, in.ok() ? "no clip of a whole match" : in.error());
    return {};
}

template <class Stored> bool writeClip(const std::string& file, const Stored& clip) {
    Writer out;
    write(out, clip);
    return XLz4File::writeBytes(file, out.bytes());
}

}  // namespace

std::optional<CoachRecordInfo> readRecordedClip(std::span<const uint8_t> bytes, std::string_view name) {
    return readClip<CoachRecordInfo, MatchSnapData>(bytes, name);
}
std::optional<CoachRecordInfo> readPlayedClip(std::span<const uint8_t> bytes, std::string_view name) {
    return readClip<CoachRecordLMInfo, MatchSnapLMData>(bytes, name);
}

bool writeRecordedClip(const std::string& file, const CoachRecordInfo& clip) { return writeClip(file, clip); }
bool writePlayedClip(const std::string& file, const CoachRecordInfo& clip) {
    CoachRecordLMInfo packed{clip.Scales, clip.KickInfos, {}, clip.yellowCardTimes};
    for (const MatchSnapData& snap : clip.SnapDatas) packed.SnapDatas.emplace_back(snap);
    return writeClip(file, packed);
}
