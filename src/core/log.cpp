#include "core/log.h"

#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>

namespace {
std::atomic<bool> enabled = true;

class Installed {
  public:
    LogSink replace(LogSink sink) {
        auto next = sink ? std::make_shared<const LogSink>(std::move(sink)) : nullptr;
        std::lock_guard hold(lock);
        now.swap(next);
        return next ? *next : LogSink();
    }
    std::shared_ptr<const LogSink> get() {
        std::lock_guard hold(lock);
        return now;
    }

  private:
    std::mutex lock;                                   // for copying the pointer, never for writing a line
    std::shared_ptr<const LogSink> now;
};
// Never destroyed: lines are written until the very end.
Installed& sinks() { static Installed& once = *new Installed; return once; }
Installed& errorListeners() { static Installed& once = *new Installed; return once; }

/// With the colour tags turned into what terminals understand, or without them.
std::string forConsole(std::string_view text, bool coloured) {
    constexpr std::pair<std::string_view, std::string_view> tags[] = {
        {"<color=red>", "\x1b[31m"}, {"<color=green>", "\x1b[32m"}, {"<color=yellow>", "\x1b[33m"}, {"</color>", "\x1b[0m"}};
    std::string line;
    for (size_t at = 0; at < text.size();) {
        const auto tag = std::ranges::find_if(tags, [&](const auto& one) { return text.substr(at).starts_with(one.first); });
        if (tag == std::end(tags)) line += text[at++];
        else at += tag->first.size(), line += coloured ? tag->second : "";
    }
    return line;
}
}  // namespace

std::string_view nameOf(LogType type) {
    constexpr std::string_view names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    return names[static_cast<int>(type)];
}

LogSink setLogSink(LogSink sink) { return sinks().replace(std::move(sink)); }
LogSink setErrorListener(LogSink listener) { return errorListeners().replace(std::move(listener)); }

void setLogEnabled(bool on) { enabled = on; }
bool logEnabled() { return enabled; }

/// False when there is nobody. What he throws must not stop the code that wrote the line.
static bool tell(Installed& whom, LogType type, std::string_view text) try {
    const auto sink = whom.get();
    if (sink) (*sink)(type, text);
    return sink != nullptr;
} catch (...) {
    return true;
}

void writeLog(LogType type, std::string_view text) {
    if (type == LogType::Error || type == LogType::Exception) tell(errorListeners(), type, text);
    if (enabled && !tell(sinks(), type, text)) writeToConsole("[" + std::string(nameOf(type)) + "] " + std::string(text));
}

void writeToConsole(std::string_view line) {
    static const bool coloured = isatty(STDERR_FILENO);
    const std::string shown = forConsole(line, coloured) + "\n";       // one call, so that lines of several threads stay whole
    std::fwrite(shown.data(), 1, shown.size(), stderr);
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
