#pragma once
// Reports errors of the running game: each line of the level Error and each exception goes to the crash reports, with the
// last messages that were sent and received. The same one again says nothing new.
#include <string>
#include <string_view>

struct Quillet {
    /// `enable` false changes nothing, so that a later call may start it. Later calls only tell the versions.
    static void Init(const std::string& projectId, const std::string& appKey, const std::string& engineVersion, const std::string& resVersion, bool enable);
    static void setHotfixVer(const std::string& version);      ///< of the scripts
    static void Start();
    static void Stop();
    static void RecordMsgString(const std::string& text);      ///< what the scripts send and receive
    static std::string getExtraContent();                      ///< the messages of a report
};
