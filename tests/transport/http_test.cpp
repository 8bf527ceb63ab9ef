#include "core/log.h"
#include "core/patience.h"
#include "net/http/http_dns.h"
#include "transport/web_server.h"

template <class Request> void finish(Request& request) {
    EXPECT_TRUE(happens([&] { return !request.step(); }, HttpRequest::update));
}

TEST(Http, WhateverFailsOnTheResolversWayAnOrdinaryRequestFollows) {
    WebServer server({{"/list", "北京 1"}, {"/v2/", R"({"domain": "127.0.0.1", "addrs": ["127.0.0.2"], "ttl": 60})"}});
    XHttpDns::setDnsUrl(server.url("/v2/?domain={0}"));
    XHttpDns::setAccess("football", "12345678");
    XHttpDns::domains.clear();
    XHttpDns first(server.url("/list"));               // nobody listens at the address that the resolver gives
    finish(first);
    EXPECT_TRUE(first.isDone());
    EXPECT_EQ(first.text(), "北京 1");
    EXPECT_EQ(first.errorMsg(), "");
    XHttpDns missing(server.url("/none"));
    finish(missing);
    EXPECT_EQ(missing.errorMsg(), "HTTP status 404(1,2,12,28,0,27)");
    server.stop();
    const auto toResolver = std::ranges::count_if(server.asked, [](const std::string& text) { return text.find("AUTH-TOKEN: 12345678") != text.npos; });
    EXPECT_EQ(toResolver, 1);                          // its answer holds for all later requests
}

/// The address is that of one host. Another one's pages are not there.
TEST(Http, OnlyTheOrdinaryRequestFollowsToAnotherHost) {
    using Pages = std::map<std::string, std::string>;
    WebServer other(Pages{{"/moved", "here"}}), server(Pages{{"/moved", other.url("/moved")}});
    for (const char* const address : {"", "127.0.0.1"}) {
        const auto request = HttpRequest::begin(server.url("/moved"), {.address = address});
        EXPECT_TRUE(happens([&] { return request->done(); }, HttpRequest::update));
        EXPECT_EQ(request->error(), *address ? "HTTP status 302" : "");
        EXPECT_EQ(request->text() == "here", !*address);
    }
}

TEST(Http, FilesComePieceByPieceAndOnlyFromTheWeb) {
    WebServer server({{"/file", std::string(100000, 'x')}});
    size_t length = 0;
    const auto count = [&](std::string_view piece) { return length += piece.size(), true; };
    EXPECT_EQ(HttpRequest::fetch(server.url("/file"), {}, count), "");
    EXPECT_EQ(length, 100000u);
    EXPECT_NE(HttpRequest::fetch("file:///etc/passwd", {}, count), "");
    EXPECT_NE(HttpRequest::fetch(server.url("/file"), {}, [](std::string_view) { return false; }), "");
}

/// Where no timers run, too.
TEST(Http, WhatCannotBePostedIsLogged) {
    std::string log;
    const LogSink before = setLogSink([&](LogType, std::string_view line) { log += line; });
    XHttpRequest::Post("http://127.0.0.1:1/measured", "{}");
    EXPECT_TRUE(happens([&] { return log.find("url:http://127.0.0.1:1/measured, err:") != log.npos; }, HttpRequest::update));
    setLogSink(before);
}
