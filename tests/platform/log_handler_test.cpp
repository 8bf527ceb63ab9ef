#include "platform/log_handler.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <regex>

#include "core/date_text.h"
#include "core/log.h"
#include "platform/log_viewer.h"
#include "serialization/data_files.h"

namespace fs = std::filesystem;

class LogHandler : public testing::Test {
  protected:
    fs::path folder = fs::temp_directory_path() / ("log_test" + std::to_string(getpid()));
    std::vector<std::string> console, crashes;
    LogSink before = setLogSink([this](LogType, std::string_view text) { console.emplace_back(text); });
    LogSink listener = setErrorListener([this](LogType, std::string_view text) { crashes.emplace_back(text); });

    LogHandler() { ResPath::Logs = folder.string() + "/Logs/"; }
    ~LogHandler() override {
        XLogHandler::reset();
        XLogHandler::Write2Console = XLogHandler::Write2File = XLogHandler::Write2Web = false;
        setLogSink(before);
        setErrorListener(listener);
        fs::remove_all(folder);
    }
    void start(bool onConsole, bool toFile, bool toWeb) {
        XLogHandler::Write2Console = onConsole, XLogHandler::Write2File = toFile, XLogHandler::Write2Web = toWeb;
        XLogHandler::start();
    }
    static void crash(const char* why) { runGuarded("frame", [=] { throw std::runtime_error(why); }); }
    /// What was written, with "T" for each time of day.
    static std::string file() {
        const std::string text = XFile::ReadAllText(XLogHandler::LogFileName()).value_or("no file");
        return std::regex_replace(text, std::regex(R"(\d\d:\d\d:\d\d:\d{3})"), "T");
    }
};

TEST_F(LogHandler, EachSinkGetsItsFormOfALine) {
    start(false, true, false);
    XLogger::Log("hello {0}");
    XLogger::EditorLogErrorFormat("bad {0}", 7);
    crash("lost\nin main()");
    EXPECT_EQ(file(), "[T][Log] hello {0}\n[T][Error] bad 7\n[T][Exception][frame: lost]\nin main()\n");
    EXPECT_EQ(console, std::vector<std::string>{"frame: lost\nin main()"});      // what nobody caught is always shown
    fs::remove_all(folder);

    start(true, true, false);
    XLogger::Log("hello");
    EXPECT_EQ(file(), "[T][Log][[T][Log] hello]\n");
    XLogHandler::setDateFormat("'frame' {0}", 12);
    XLogger::Log("late");
    EXPECT_EQ(console.back(), "[frame 12][Log] late");
    XLogHandler::setDateFormat("HH:mm:ss:fff");
}

TEST_F(LogHandler, WithAllSwitchesOffOnlyCrashReportsHearOfErrors) {
    start(false, false, false);
    XLogger::Log("hello");
    crash("lost");
    EXPECT_TRUE(console.empty());
    EXPECT_EQ(crashes, std::vector<std::string>{"frame: lost"});
    XLogHandler::reset();
    XLogger::Log("back");
    EXPECT_EQ(console, std::vector<std::string>{"back"});
}

TEST_F(LogHandler, AFileThatCannotBeWrittenIsReportedOnce) {
    ResPath::Logs = "/dev/null/Logs/";
    start(false, true, false);
    testing::internal::CaptureStderr();
    for (int i = 0; i < 3; ++i) XLogger::Log("hello");
    const std::string said = testing::internal::GetCapturedStderr();
    EXPECT_EQ(std::ranges::count(said, '\n'), 1) << said;
    EXPECT_NE(said.find("Not a directory"), said.npos) << said;
}

/// A browser, as far as the viewer sees one.
struct Browser {
    int socket = ::socket(AF_INET, SOCK_STREAM, 0);
    explicit Browser(uint16_t port) {
        const sockaddr_in place{AF_INET, htons(port), {htonl(INADDR_LOOPBACK)}, {}};
        const timeval patience{10, 0};
        setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        EXPECT_EQ(connect(socket, reinterpret_cast<const sockaddr*>(&place), sizeof place), 0);
        const std::string_view request = "GET / HTTP/1.1\r\nHost: x\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                                         "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nSec-WebSocket-Version: 13\r\n\r\n";
        EXPECT_EQ(write(socket, request.data(), request.size()), ssize_t(request.size()));
        for (std::string answer; !answer.ends_with("\r\n\r\n");) answer += bytes(1);
    }
    ~Browser() { close(socket); }
    std::string bytes(size_t count) {
        std::string read(count, 0);
        if (recv(socket, read.data(), count, MSG_WAITALL) != ssize_t(count)) throw std::runtime_error("the viewer says nothing");
        return read;
    }
    std::string message() {                            // short ones, in one piece
        const std::string head = bytes(2);
        return bytes(size_t(head[1]));
    }
};

TEST_F(LogHandler, BrowsersSeeTheLog) {
    XLogHandler::viewerPort = uint16_t(12000 + getpid() % 20000);     // below those that the system gives away
    start(false, false, true);
    Browser browser(XLogHandler::viewerPort);
    EXPECT_TRUE(browser.message().starts_with("Log:---------- connected to Qmotor:"));
    XLogger::LogError("a < b");
    EXPECT_TRUE(browser.message().ends_with("] <font color=red>a &lt; b</font>"));
    const uint8_t content[] = {1, 2, 3};
    XLogHandler::sendFile("memory", content);
    EXPECT_EQ(browser.message(), "record:memory");
    EXPECT_EQ(browser.message(), "\1\2\3");
    EXPECT_EQ(LogViewer::toHtml("<color=red onclick=x><script>"), "&lt;color=red onclick=x&gt;&lt;script&gt;");
}
