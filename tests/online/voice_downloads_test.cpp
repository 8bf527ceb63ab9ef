#include "net/services/voice_downloads.h"

#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>

#include "core/clock.h"
#include "core/patience.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "net/services/downloads.h"
#include "serialization/data_files.h"
#include "serialization/files.h"
#include "transport/web_server.h"

/// Hands the text over in pieces of some size.
static std::vector<std::string> bodiesOf(const std::string& text, size_t piece, size_t room = 200) {
    AnswersInTurn answers(room);
    std::vector<std::string> bodies;
    for (size_t at = 0; at < text.size(); at += piece) {
        const std::string part = text.substr(at, piece);
        std::memcpy(answers.free().data(), part.data(), part.size());
        answers.came(part.size(), [&](std::string_view body) { bodies.emplace_back(body); });
    }
    return bodies;
}

TEST(VoiceDownloads, AnswersComeInAnyPieces) {
    const std::string text = "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello"
                             "HTTP/1.1 200 OK\r\ncontent-length: 6\r\n\r\n\r\n\r\n!!";
    for (const size_t piece : {1, 7, 40, 130}) EXPECT_EQ(bodiesOf(text, piece), (std::vector<std::string>{"hello", "\r\n\r\n!!"})) << piece;
    EXPECT_THROW(bodiesOf("HTTP/1.1 404 Not Found\r\nContent-Length: 5\r\n\r\nsorry", 50), std::runtime_error);
    EXPECT_THROW(bodiesOf("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n5\r\n", 50), std::runtime_error);
    EXPECT_THROW(bodiesOf("HTTP/1.1 200 OK\r\nContent-Length: 900\r\n\r\n" + std::string(900, 'x'), 10), std::runtime_error);
}

struct Ordered : NarratorAudioResDowloader { using VoiceDownloads::downloadlist; };

TEST(VoiceDownloads, EachFileOfTheListIsOrdered) {
    Ordered ordered;
    ordered.New("https://example.org/", "", 2, R"([{"url": "a", "size": 1}, {"url": "b", "size": 2}, {"url": "c", "size": 3}])", 0);
    std::string urls;
    for (const VoiceFile& file : ordered.downloadlist) urls += file.url + std::to_string(file.size);
    EXPECT_EQ(urls, "a1b2c3");
}

TEST(VoiceDownloads, WhatCannotBeWrittenDoesNotCountAsThere) {
    Routines routines(frameClock);
    XCoroutineManager::Singleton().setHandlers([&](Routine routine) { return routines.start(std::move(routine)); }, {});
    const std::string folder = testing::TempDir() + "voices/", before = std::exchange(ResPath::ResRoot01, folder + "ResRoot/");
    XFile::WriteAllText(*downloadedFile("", "taken"), "a file where a folder should be");
    WebServer server(std::map<std::string, std::string>{{"/a", "one"}, {"/b", "other"}});
    Ordered ordered;
    ordered.New(server.url("/"), "", 2, R"([
        {"url": "a", "size": 3, "md5": "f97c5d29941bfb1b2fdab0874906ab82", "folder2Save": "taken", "fileName2Save": "a"},
        {"url": "b", "size": 5, "md5": "795f3202b17cb6bc3d4b771d8c6c9eaf", "folder2Save": "free", "fileName2Save": "b"}])", 1);
    ordered.StartDownload({});
    EXPECT_TRUE(happens([&] { return ordered.downloadlist.empty(); },
                        [&] { frameClock.advance(0.001), XTimeManager::Singleton().onUpdate(), routines.onFrame(); }));
    EXPECT_EQ(ordered.totalDownloadSize, 5);
    EXPECT_EQ(XFile::ReadAllText(*downloadedFile("free", "b")), "other");
    XCoroutineManager::Singleton().setHandlers({}, {});
    ResPath::ResRoot01 = before;
    std::filesystem::remove_all(folder);
}
