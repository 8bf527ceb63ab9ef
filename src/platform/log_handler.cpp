#include "platform/log_handler.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <filesystem>
#include <mutex>

#include "core/date_text.h"
#include "core/log.h"
#include "platform/log_viewer.h"
#include "serialization/data_files.h"

namespace {

// Lines come from all threads: the lock keeps them whole, in the file and in the browser.
struct Sinks {
    std::mutex lock;
    std::string dateFormat = "HH:mm:ss:fff", file;
    bool fileFailed = false;                           // that was said, once
    std::unique_ptr<LogViewer> viewer;
    bool installed = false;
    LogSink before;                                    // exceptions still go there, and lines for the console
};
Sinks& sinks() { static Sinks& once = *new Sinks; return once; }

/// Why the text could not be added; empty when it was. The file keeps whole lines only, also on a full disk.
std::string append(const std::string& path, std::string_view text) {
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0644);
    if (file < 0) return std::strerror(errno);
    const off_t length = lseek(file, 0, SEEK_END);
    const ssize_t written = write(file, text.data(), text.size());
    std::string why;
    if (written != static_cast<ssize_t>(text.size())) {
        why = std::strerror(written < 0 ? errno : ENOSPC);
        if (written > 0 && ftruncate(file, length) != 0) why += ", and its last line is broken";
    }
    close(file);
    return why;
}

void write2File(Sinks& to, std::string_view text) {
    if (to.file.empty()) return;
    const std::string why = append(to.file, text);
    if (!why.empty() && !to.fileFailed) writeToConsole("the log is not written to " + to.file + ": " + why);
    to.fileFailed = !why.empty();
}

void handle(LogType type, std::string_view text) {
    if (!XLogHandler::logEnable()) return;
    Sinks& to = sinks();
    std::unique_lock hold(to.lock);
    const std::string time = dateText(to.dateFormat);
    const LogSink console = to.before ? to.before : [](LogType, std::string_view line) { writeToConsole(line); };
    hold.unlock();

    // An exception comes as it is, with its trace in the lines behind the first, and the console shows it in any case.
    const std::string_view level = nameOf(type);
    const bool isException = type == LogType::Exception, isOnConsole = isException || XLogHandler::Write2Console;
    const size_t end = isException ? std::min(text.find('\n'), text.size()) : text.size();
    const std::string line = isException ? std::string(text.substr(0, end)) : formatText("[{0}][{1}] {2}", time, level, text);
    if (isOnConsole) console(type, isException ? text : line);

    // What has been on the console gets its head once more.
    std::string entry = line;
    if (isOnConsole) entry = formatText("[{0}][{1}][{2}]", time, level, line);
    if (isOnConsole && (isException || type == LogType::Error)) entry.append("\n").append(text.substr(std::min(end + 1, text.size())));
    hold.lock();
    if (XLogHandler::Write2File) write2File(to, entry + "\n");
    if (XLogHandler::Write2Web && to.viewer)
        to.viewer->SendToBrowser(std::string(level) + ":" + LogViewer::toHtml(XLogHandler::Write2Console ? line : entry));
}

}  // namespace

void XLogHandler::start() {
    reset();
    setLogEnabled(logEnable());
    if (!logEnable()) return;
    Sinks& to = sinks();
    std::lock_guard hold(to.lock);
    to.file = Write2File ? ResPath::Logs + dateText("yyyy_MM_dd_HH_mm") + ".log" : "";
    to.fileFailed = false;
    std::error_code ignored;                           // without a folder, the first line says so
    if (Write2File) std::filesystem::create_directories(ResPath::Logs, ignored);
    if (Write2Web) try {
        to.viewer = nullptr;                           // first, since it holds the port
        to.viewer = std::make_unique<LogViewer>(viewerAddress, viewerPort);
    } catch (const std::exception& failure) {
        writeToConsole("the log is not shown in browsers: " + std::string(failure.what()));
    }
    to.before = setLogSink(handle);
    to.installed = true;
}

void XLogHandler::reset() {
    Sinks& to = sinks();
    std::lock_guard hold(to.lock);
    if (std::exchange(to.installed, false)) setLogSink(std::exchange(to.before, nullptr));
    setLogEnabled(true);
}

std::string XLogHandler::LogFileName() {
    std::lock_guard hold(sinks().lock);
    return sinks().file;
}

void XLogHandler::setDateFormat(std::string_view format) {
    if (!logEnable()) return;
    std::lock_guard hold(sinks().lock);
    sinks().dateFormat = format;
}

void XLogHandler::sendRecord(std::string_view fileName, std::span<const uint8_t> bytes) {
    std::lock_guard hold(sinks().lock);
    if (!Write2Web || !sinks().viewer) return;
    sinks().viewer->SendToBrowser("record:" + std::string(fileName));
    sinks().viewer->SendBytes(bytes);
}
