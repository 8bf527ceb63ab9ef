#include "core/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace {
std::atomic<bool> enabled = true;

struct Installed {
    std::mutex lock;                                   // for copying the pointer, never for writing a line
    std::shared_ptr<const LogSink> sink;
};
Installed& installed() {
    static Installed& once = *new Installed;           // never destroyed: lines are written until the very end
    return once;
}
}  // namespace

std::string_view nameOf(LogType type) {
    constexpr std::string_view names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    return names[static_cast<int>(type)];
}

LogSink setLogSink(LogSink sink) {
    auto next = sink ? std::make_shared<const LogSink>(std::move(sink)) : nullptr;
    std::lock_guard hold(installed().lock);
    installed().sink.swap(next);
    return next ? *next : LogSink();
}

void setLogEnabled(bool on) { enabled = on; }
bool logEnabled() { return enabled; }

void writeLog(LogType type, std::string_view text) try {
    if (!enabled) return;
    std::shared_ptr<const LogSink> sink;
    {
        std::lock_guard hold(installed().lock);
        sink = installed().sink;
    }
    if (sink) {
        (*sink)(type, text);
    } else {
        std::string line;                              // one call, so that lines of several threads stay whole
        line.append("[").append(nameOf(type)).append("] ").append(text).append("\n");
        std::fwrite(line.data(), 1, line.size(), stderr);
    }
} catch (...) {
    // A line that cannot be written must not stop the code that wrote it.
}

void logCurrentException(std::string_view where) {
    std::string line(where);
    try {
        throw;
    } catch (const std::exception& error) {
        line.append(": ").append(error.what());
    } catch (...) {
        line.append(": unknown exception");
    }
    writeLog(LogType::Exception, line);
}

std::string XLogger::red(std::string_view text) {
    std::string line = "<color=red>";
    return line.append(text).append("</color>");
}
