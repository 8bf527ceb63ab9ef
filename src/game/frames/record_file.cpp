#include "game/frames/record_file.h"

#include "core/log.h"
#include "football/sync_setting.h"
#include "game/match/game_match.h"
#include "scripting/script.h"
#include "serialization/binary.h"
#include "serialization/files.h"

bool writeRecordFile(const std::string& path, const RecordInfo& record) {
    Writer out;
    write(out, record);
    return XLz4File::writeBytesFast(path, out.bytes());
}

std::optional<RecordInfo> readRecordFile(const std::string& path) {
    const std::optional<Bytes> bytes = XLz4File::loadBytes(path);
    if (!bytes) return {};
    Reader in(*bytes);
    auto record = read<std::optional<RecordInfo>>(in);
    if (in.ok() && record) {
        record->matchInfo.useRecordedCards();
        return record;
    }
    XLogger::LogError(path + ": " + (in.ok() ? "an empty record" : in.error()));
    return {};
}

std::string toString36(int64_t number) {
    const std::string decimal = std::to_string(number);
    std::string shorter;
    runGuarded("a record's name", [&] {
        shorter = callService<std::string>("BattleRecordService", "ToNumber36", decimal).value_or("");
    });
    return shorter.empty() ? decimal : decimal + "_" + shorter;
}

void addMoments(RecordInfo& record, const GameMatch& match) {
    if (!record.momentList.empty()) return;
    for (const MatchMoment& moment : match.moments)
        record.momentList.push_back({int(moment.eventTime / SyncSetting::interval), moment.matchTimePassed, moment.type,
                                     moment.camp});
}
