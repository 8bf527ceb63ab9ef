/*
 * Turns passing time into the logic frames of a coach match, and stores and reloads the record of
 * a run. `OnUpdate` calls `GenerateFrame` once per interval, which queues a command for
 * `DequeueFrame` to hand out. In a live run each frame is also added to `recordInfo`, which
 * `Finish` packs and writes at the end. A replay takes its frames from that same list, and
 * `Finish` writes nothing for it.
 */
#include "app/frames/coach_frames.h"

#include "app/frames/record_file.h"
#include "coach/match/game_match.h"
#include "core/clock.h"
#include "core/format.h"
#include "core/log.h"
#include "football/sync_setting.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"

static std::string detailFile() { return ResPath::Records + "000_Coach_Scripts_Execute_Detail.csv"; }

CFrameManager::CFrameManager(CRecordInfo& record, Options wanted) : recordInfo(record), options(std::move(wanted)) {
    // Reads the member, because `wanted` has been moved from by now.
    if (!options.exportScript) return;
    // The heading is written only once, since `Finish` adds rows below it. The file of the current
    // script is replaced at every start.
    if (!XFile::Exists(detailFile()))
        XFile::WriteAllText(detailFile(), "record名字\t事件总数\t事件完成数\t非空事件完成数\t事件卡死数\t事件超时数\t"
                                          "事件卡死帧数\t事件超时帧数\t剧本总执行帧数");
    XFile::WriteAllText(ResPath::Records + "000_Current_Running_Coach_Scripts.csv",
                        coachScripts2String(record.matchInfo));
}

// ---- frames ----

void CFrameManager::OnUpdate(float deltaTime) {
    if (frameClock.scale == 0) return;                 // the game is paused
    constexpr int mostWaiting = 10;
    const float interval = SyncSetting::intervalFloat();
    // With an interval of 0.05, a counter of 0.12 makes two frames and keeps 0.02. While ten
    // frames wait, the time is still used up but no command is fetched, so none is lost. The
    // interval must be above 0, or the loop would not end.
    for (timeCounter += deltaTime; timeCounter >= interval; timeCounter -= interval)
        if (FrameCount() < mostWaiting) GenerateFrame();
}

void CFrameManager::GenerateFrame() {
    if (!options.isReplay) {
        // Frames without a command are stored as null, so that a command's position in the record
        // is also its frame.
        recordInfo.frames.push_back(options.nextCommand ? options.nextCommand() : nullptr);
        mFrameDataQueue.push_back(recordInfo.frames.back());
    } else if (nextFrameIndex < recordInfo.frames.size()) {
        mFrameDataQueue.push_back(recordInfo.frames[nextFrameIndex++]);
    }
}

CFrameManager::Command CFrameManager::DequeueFrame() {
    if (mFrameDataQueue.empty()) return nullptr;
    // An empty frame looks the same as an empty queue to the caller; `FrameCount` tells them apart
    // beforehand.
    const Command frame = std::move(mFrameDataQueue.front());
    mFrameDataQueue.pop_front();
    return frame;
}

void CFrameManager::FastGotoFrame(CGameMatch& match, int index) {
    // Stops at the wanted frame or at the end of the record, whichever comes first. It relies on
    // `FixedUpdate` to advance `FrameIndex`.
    while (match.FrameIndex < index && nextFrameIndex < recordInfo.frames.size()) {
        GenerateFrame();
        match.FixedUpdate(DequeueFrame().get());
    }
    // Time gathered before the jump must not produce frames after it.
    timeCounter = 0;
}

// ---- what is kept ----

Bytes packCoachRecord(const CRecordInfo& record) {
    Writer out;
    write(out, record);
    // If packing fails, the result is empty bytes.
    return XLz4File::getFastLz4Bytes(out.bytes()).value_or(Bytes());
}

std::optional<CRecordInfo> readCoachRecord(const std::string& path) {
    const std::optional<Bytes> bytes = XLz4File::loadBytes(path);
    if (!bytes) return {};
    Reader in(*bytes);
    auto record = read<std::optional<CRecordInfo>>(in);
    // Covers both a reading error and a record that was stored as null; the log line tells which.
    if (!in.ok() || !record) {
        XLogger::LogError(path + ": " + (in.ok() ? "an empty record" : in.error()));
        return {};
    }
    // Each man gets the configuration stored with the record, in both teams and on the bench, so
    // the replay uses the values of that run. Missing teams and men are skipped.
    for (auto* team : {&record->matchInfo.teamA, &record->matchInfo.teamB})
        if (*team) for (auto* men : {&(*team)->playerList, &(*team)->benchPlayerList})
            for (auto& man : *men) if (man) man->config = man->recordConfig;
    return record;
}

std::string coachScripts2String(const CMatchInfo& setUp) {
    std::string table =
        "#时间窗口id\t队伍id\t过程1事件id\t过程1结果\t过程1球员id\t过程1区域id\t过程2事件id\t过程2结果\t过程2球员id\t"
        "过程2失败形式ID\t过程2区域id\t精彩镜头\n"
        "int\tint\tint\tbool\tint\tint\tint\tbool\tint\tint\tint\tint\n"
        "chapter\tteam\tevent1\tevent1_result\tevent1_player\tevent1_zone\tevent2\tevent2_result\tevent2_player\t"
        "event2_fail\tevent2_zone\thighlight\n";
    // One row per script entry, in the order of the three heading lines. The two results are cast
    // to int and appear as 0 or 1.
    for (const CoachScriptData& entry : setUp.coachScripts)
        table += formatText("{0}\t{1}\t{2}\t{3}\t{4}\t{5}\t{6}\t{7}\t{8}\t{9}\t{10}\t{11}\n", entry.chapter, entry.team,
                            entry.event1, int(entry.event1_result), entry.event1_player, entry.event1_zone, entry.event2,
                            int(entry.event2_result), entry.event2_player, entry.event2_fail, entry.event2_zone, entry.highlight);
    return table;
}

std::string CFrameManager::Finish(const std::string& detail, int roomId) {
    if (options.isReplay) return {};
    const std::string stem = keepRecord(recordName(formatText("coach_{0}_{1}", nameOf(recordInfo.matchInfo.mySide), roomId)),
                                        [this] { return packCoachRecord(recordInfo); }, options.owner);
    if (stem.empty()) return {};
    const std::string name = stem + ".rep";
    if (!options.exportScript) return name;
    // Appends by reading the whole table and writing it back. The line break goes in front of the
    // new row, because the file does not end with one.
    const std::string before = detail.empty() ? "" : XFile::ReadAllText(detailFile()).value_or("");
    if (!detail.empty()) XFile::WriteAllText(detailFile(), before + "\n" + formatText(detail, name));
    const bool isKept = XFile::WriteAllText(ResPath::Records + stem + ".coachscript.csv", coachScripts2String(recordInfo.matchInfo));
    // When the script is exported, the name is given only if its table was written as well.
    return isKept ? name : "";
}
