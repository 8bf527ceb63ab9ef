#include "net/services/voice_downloads.h"

#include <gtest/gtest.h>

#include <cstring>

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

TEST(VoiceDownloads, EachFileOfTheListIsOrdered) {
    struct Ordered : NarratorAudioResDowloader { using VoiceDownloads::downloadlist; } ordered;
    ordered.New("https://example.org/", "", 2, R"([{"url": "a", "size": 1}, {"url": "b", "size": 2}, {"url": "c", "size": 3}])", 0);
    std::string urls;
    for (const VoiceFile& file : ordered.downloadlist) urls += file.url + std::to_string(file.size);
    EXPECT_EQ(urls, "a1b2c3");
}
