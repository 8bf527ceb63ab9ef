#pragma once
// The one way to write diagnostic lines. What becomes of a line (console, file, remote viewer, nothing) is decided by
// the sink that the platform layer installs; until then lines go to the standard error stream. Any thread may write.
#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "core/format.h"

enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };
std::string_view nameOf(LogType type);

/// Called on the thread that wrote the line, several at a time if it comes to that. What it throws is dropped.
using LogSink = std::function<void(LogType type, std::string_view text)>;

/// Installs a sink and gives back the one before it; an empty one stands for the standard error stream.
LogSink setLogSink(LogSink sink);
/// While logging is off, lines are dropped before they reach the sink.
void setLogEnabled(bool enabled);
bool logEnabled();

void writeLog(LogType type, std::string_view text);

/// Hears every exception that nobody caught and every line of the level Error, also while logging is off: for crash
/// reports. Gives back the listener before it.
LogSink setErrorListener(LogSink listener);

/// A line on the standard error stream, for sinks that show lines there too. On a terminal the tags <color=red> and
/// </color> colour it; elsewhere they are left out.
void writeToConsole(std::string_view line);

/// Writes the exception that is being handled, as "where: what"; only inside a catch block.
void logCurrentException(std::string_view where);

/// Runs a callback that must not take its caller down: an exception is logged, and false returned.
template <class Action> bool runGuarded(std::string_view where, Action&& action) {
    try {
        action();
        return true;
    } catch (...) {
        logCurrentException(where);
        return false;
    }
}

/// "Errors" are lines of the plain level in red. Only `EditorLogErrorFormat` writes at the level Error, to which crash
/// reports and the script-error dumps listen.
struct XLogger {
    template <class T> static void Log(const T& message) { writeLog(LogType::Log, toText(message)); }
    template <class T> static void LogWarning(const T& message) { writeLog(LogType::Warning, toText(message)); }
    template <class T> static void LogError(const T& message) { writeLog(LogType::Log, red(toText(message))); }

    template <class... Values> static void LogFormat(std::string_view format, const Values&... values) {
        writeLog(LogType::Log, formatText(format, values...));
    }
    template <class... Values> static void LogWarningFormat(std::string_view format, const Values&... values) {
        writeLog(LogType::Warning, formatText(format, values...));
    }
    template <class... Values> static void LogErrorFormat(std::string_view format, const Values&... values) {
        writeLog(LogType::Log, red(formatText(format, values...)));
    }
    template <class... Values> static void EditorLogErrorFormat(std::string_view format, const Values&... values) {
        writeLog(LogType::Error, formatText(format, values...));
    }

  private:
    static std::string red(std::string_view text);
};
