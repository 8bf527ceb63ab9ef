#pragma once
// Where a coach match gets its logic frames from, and what is kept of a run. Nobody steers, so a frame is nothing or a
// command. A record holds them all, and plays again alike.
#include <deque>
#include <functional>
#include <string>

#include "football/coach_records.h"
#include "serialization/package.h"

struct CGameMatch;

class CFrameManager {
  public:
    using Command = std::shared_ptr<ICommand>;
    struct Options {
        bool isReplay = false;                         ///< the frames come out of the record
        std::function<Command()> nextCommand;          ///< else from here: the next one that waits, or null
        bool exportScript = false;                     ///< developers get the script as a table
        std::string owner;                             ///< whose folder on the server of records gets the run
    };
    /// The record has to live as long.
    CFrameManager(CRecordInfo& record, Options options);

    void OnUpdate(float deltaTime);                    ///< once for each picture, with the seconds since the last one
    int FrameCount() const { return int(mFrameDataQueue.size()); }
    Command DequeueFrame();                            ///< null as well when none waits
    void GenerateFrame();
    /// Runs a recorded match on to a frame.
    void FastGotoFrame(CGameMatch& match, int index);
    /// The match is left: its record is written, unless it was a replay. `detail` is a line for the table of tried scripts,
    /// in which "{0}" stands for the record. Gives the record's name, or nothing when that failed.
    std::string Finish(const std::string& detail = {}, int roomId = 0);

  private:
    CRecordInfo& recordInfo;
    Options options;
    std::deque<Command> mFrameDataQueue;
    float timeCounter = 0;                             // seconds that are not frames yet
    size_t nextFrameIndex = 0;                         // of the record
};

/// Packed, in the game's binary form. Nothing, with a line in the log, for what is none.
std::optional<CRecordInfo> readCoachRecord(const std::string& path);
Bytes packCoachRecord(const CRecordInfo& record);
/// The script as the server sent it: a table as the game's own, with tabs.
std::string coachScripts2String(const CMatchInfo& setUp);
