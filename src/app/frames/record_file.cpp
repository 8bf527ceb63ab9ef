#include "app/frames/record_file.h"

#include "config/settings/login.h"
#include "core/date_text.h"
#include "core/log.h"
#include "football/sync_setting.h"
#include "match/game_match.h"
#include "net/http/request.h"
#include "scripting/script.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"
#include "serialization/files.h"

Bytes packRecord(const RecordInfo& record) {
    Writer out;
    write(out, record);
    return XLz4File::getFastLz4Bytes(out.bytes()).value_or(Bytes());
}

bool writeRecordFile(const std::string& path, const RecordInfo& record) {
    const Bytes packed = packRecord(record);
    return !packed.empty() && XRawFile::writeBytes(path, packed);
}

std::string recordName(const std::string& what) {
    return formatText("{0}_{1}_{2}", dateText("yyyyMMdd_HHmm"), LoginConfig::Singleton().GetSVNRevision(), what);
}

static std::string inUrl(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        constexpr char digits[] = "0123456789ABCDEF";
        const bool isLetter = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
        const bool isPlain = isLetter || (c >= '0' && c <= '9') || c == '-' || c == '_' || c == '.';
        if (isPlain) escaped += c;
        else escaped.append({'%', digits[uint8_t(c) >> 4], digits[uint8_t(c) & 15]});
    }
    return escaped;
}

std::string keepRecord(const std::string& name, const std::function<Bytes()>& pack, const std::string& owner) {
    const LoginConfig& login = LoginConfig::Singleton();
    if (!login.couldUseGM() && login.recordAddress.empty()) return name;
    std::string own = name;
    for (int next = 2; XFile::Exists(ResPath::Records + own + ".rep"); ++next) own = formatText("{0}_{1}", name, next);
    const Bytes packed = pack();
    if (packed.empty()) return "";
    if (!login.recordAddress.empty())
        XHttpRequest::Post(formatText("{0}/rep?dir={1}&filename={2}", login.recordAddress, inUrl(owner), inUrl(owner + "/" + own + ".rep")),
                           std::string(packed.begin(), packed.end()));
    return !login.couldUseGM() || XRawFile::writeBytes(ResPath::Records + own + ".rep", packed) ? own : "";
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
