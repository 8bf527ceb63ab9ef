#include "net/transport/redis.h"

#include <gtest/gtest.h>

#include <thread>

#include "transport/local_port.h"

TEST(Redis, GivesTheLastPartOfAReplyOnceItIsWhole) {
    const struct { std::string received; bool isWhole; const char* content; bool isError = false; } cases[] = {
        {"$3\r\nabc\r\n", true, "abc"},
        {"$3\r\nab", false, nullptr},
        {"*2\r\n$4\r\nlist\r\n$3\r\na\r\n\r\n", true, "a\r\n"},
        {"*2\r\n$4\r\nlist\r\n$3\r\na", false, nullptr},
        {"*-1\r\n", true, nullptr},
        {"$-1\r\n", true, nullptr},
        {":7\r\n", true, nullptr},
        {"-LOADING not ready yet\r\n", true, nullptr, true},
        {"", false, nullptr},
    };
    for (const auto& [received, isWhole, content, isError] : cases) {
        const auto reply = XRedis::parse({reinterpret_cast<const uint8_t*>(received.data()), received.size()});
        EXPECT_EQ(reply.isWhole, isWhole) << received;
        EXPECT_EQ(reply.isError, isError) << received;
        EXPECT_EQ(reply.content.has_value(), content != nullptr) << received;
        if (!reply.content || !content) continue;
        EXPECT_EQ(std::string(reply.content->begin(), reply.content->end()), content);
    }
    const std::string page = "HTTP/1.1 400 Bad Request\r\n";
    EXPECT_THROW(XRedis::parse({reinterpret_cast<const uint8_t*>(page.data()), page.size()}), std::runtime_error);
}

/// Whoever takes jobs asks until he has an answer: a job that nobody can take must not be asked for for ever.
TEST(Redis, AReplyThatIsTooLongCountsAsNoneAndTheNextOneComes) {
    const Socket listening(socket(AF_INET, SOCK_STREAM, 0));
    XRedis redis("127.0.0.1", listenHere(listening));
    std::thread server([&] {
        for (const size_t length : {3 << 20, 3}) {
            const Socket client(accept(listening, nullptr, nullptr));
            char question[100];
            recv(client, question, sizeof question, 0);
            const std::string reply = "$" + std::to_string(length) + "\r\n" + std::string(length, 'x') + "\r\n";
            send(client, reply.data(), reply.size(), MSG_NOSIGNAL);
        }
    });
    const XRedis::Reply tooLong = redis.SendCommand("lindex", {"jobs", "0"}), next = redis.SendCommand("lindex", {"jobs", "0"});
    server.join();
    EXPECT_TRUE(tooLong.isDone());
    EXPECT_FALSE(tooLong.content);
    ASSERT_TRUE(next.content);
    EXPECT_EQ(next.content->size(), 3u);
}
