#pragma once
// Where the lines of the log go: to the console, to a file of the day and to a browser. Each has its switch. With all
// switches off, lines cost nothing.
//
//     XLogHandler::Write2File = true;
//     XLogHandler::start();                           // after every change of the switches
#include <atomic>
#include <span>

#include "core/format.h"

struct XLogHandler {
    static inline std::atomic<bool> Write2Console = false, Write2File = false, Write2Web = true;
    /// Where browsers find the viewer. Other machines see the log only if a developer names an address that they reach.
    static inline std::string viewerAddress = "127.0.0.1";
    static inline uint16_t viewerPort = 4649;

    /// Follows the switches. Main thread.
    static void start();
    /// Back to the sink before `start`, with logging on. Browsers stay connected until the next start.
    static void reset();
    /// Whether anybody reads the log: asked before a costly line is put together.
    static bool logEnable() { return Write2Console || Write2File || Write2Web; }
    /// The file of this start; empty without one.
    static std::string LogFileName();

    /// How lines show their time, as in `dateText`. Changes nothing while nobody reads the log.
    static void setDateFormat(std::string_view format);
    template <class T> static void setDateFormat(std::string_view format, const T& value) {
        setDateFormat(formatText(format, value));
    }

    /// Shows a file in the browser: its name, then its bytes.
    static void sendRecord(std::string_view fileName, std::span<const uint8_t> bytes);
    static void sendFile(std::string_view fileName, std::span<const uint8_t> bytes) { sendRecord(fileName, bytes); }
};
