#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "net/http/http_dns.h"

/// Answers each request on this machine by its path.
struct WebServer {
    int listening = socket(AF_INET, SOCK_STREAM, 0), port = 0;
    std::vector<std::string> asked;                    // first lines and headers; read after `stop`
    std::map<std::string, std::string> pages;          // by the beginning of the path
    std::thread thread;

    explicit WebServer(std::map<std::string, std::string> pages) : pages(std::move(pages)) {
        sockaddr_in here{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof here;
        bind(listening, reinterpret_cast<sockaddr*>(&here), length);
        listen(listening, 8);
        getsockname(listening, reinterpret_cast<sockaddr*>(&here), &length);
        port = ntohs(here.sin_port);
        thread = std::thread([this] { serve(); });
    }
    ~WebServer() { stop(); }
    void stop() {
        shutdown(listening, SHUT_RDWR);
        if (thread.joinable()) thread.join(), close(listening);
    }
    void serve() {
        for (int client; (client = accept(listening, nullptr, nullptr)) >= 0; close(client)) {
            std::string request(4096, ' ');
            request.resize(size_t(std::max<ssize_t>(0, recv(client, request.data(), request.size(), 0))));
            asked.push_back(request);
            std::string answer = "HTTP/1.1 404 None\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
            for (const auto& [path, page] : pages)
                if (request.find(" " + path) != request.npos)
                    answer = "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(page.size()) + "\r\n\r\n" + page;
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        }
    }
    std::string url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port) + path; }
};

template <class Request> void finish(Request& request) {
    for (int i = 0; i < 2000 && request.step(); ++i) {
        HttpRequest::update();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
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

TEST(Http, FilesComePieceByPieceAndOnlyFromTheWeb) {
    WebServer server({{"/file", std::string(100000, 'x')}});
    size_t length = 0;
    const auto count = [&](std::string_view piece) { return length += piece.size(), true; };
    EXPECT_EQ(HttpRequest::fetch(server.url("/file"), {}, count), "");
    EXPECT_EQ(length, 100000u);
    EXPECT_NE(HttpRequest::fetch("file:///etc/passwd", {}, count), "");
    EXPECT_NE(HttpRequest::fetch(server.url("/file"), {}, [](std::string_view) { return false; }), "");
}
