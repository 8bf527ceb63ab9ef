#include <gtest/gtest.h>

#include <chrono>
#include <fstream>
#include <iterator>

#include "core/log.h"
#include "core/patience.h"
#include "engine/backends/backends.h"
#include "engine/engine.h"
#include "net/http/request.h"
#include "transport/local_port.h"
#include "transport/web_server.h"
#include "ui/effects/films.h"

using namespace engine;

namespace {

/// Sends the first half of a film, and the rest when it may.
struct SlowServer {
    int listening = socket(AF_INET, SOCK_STREAM, 0), port = listenHere(listening);
    std::string answer;
    std::atomic<bool> mayGoOn = false, wasLeft = false;
    std::thread thread;

    explicit SlowServer(const std::string& film)
        : answer("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(film.size()) + "\r\n\r\n" + film) {
        thread = std::thread([this] { serve(); });
    }
    ~SlowServer() {
        mayGoOn = true;
        shutdown(listening, SHUT_RDWR);
        thread.join();
        close(listening);
    }
    void serve() {
        const int client = accept(listening, nullptr, nullptr);
        if (client < 0) return;
        char request[4096];
        recv(client, request, sizeof request, 0);
        const size_t half = answer.size() / 2;
        send(client, answer.data(), half, MSG_NOSIGNAL);
        while (!mayGoOn && !wasLeft) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            wasLeft = recv(client, request, sizeof request, MSG_DONTWAIT) == 0;
        }
        send(client, answer.data() + half, answer.size() - half, MSG_NOSIGNAL);
        close(client);
    }
    std::string url() const { return "http://127.0.0.1:" + std::to_string(port) + "/film.mp4"; }
};

struct FilmsFromAnAddress : testing::Test {
    Engine game{{.mode = Mode::offscreen, .step = 0.04, .width = 200, .height = 100}, openOffscreen()};
    Handle<Node> window = newNode("window");
    Handle<UIVideoUrl> film;
    Handle<VideoPlayer> player;
    FilmsFromAnAddress() {
        readAssetsFrom("data");                                  // shaders
        window->add<Box>()->setSize({128, 8});
        window->add<TexturePicture>();
        film = window->add<UIVideoUrl>();
        player = window->get<VideoPlayer>();
    }
    bool comes(const std::function<bool()>& test, double seconds = 60) {
        return happens(test, [&] { HttpRequest::update(), game.frame(); }, seconds);
    }
};

std::string boards() {
    std::ifstream file("data/video/boards.mp4", std::ios::binary);
    return {std::istreambuf_iterator(file), {}};
}

}  // namespace

TEST_F(FilmsFromAnAddress, BeginWhileTheRestIsOnItsWay) {
    SlowServer server(boards());
    int ends = 0;
    const Connection hears = player->ended.add([&] { ++ends; });
    film->Play(server.url());
    ASSERT_TRUE(comes([&] { return player->time() > 1; }));
    const Picture seen = game.painter()->read(player->target.get());
    EXPECT_NE(std::ranges::count(seen.pixels, seen.pixels.front()), std::ssize(seen.pixels));
    EXPECT_FALSE(comes([&] { return !player->playing(); }, 1));  // it stands still where the rest is missing
    EXPECT_LT(player->time(), 7);
    server.mayGoOn = true;
    EXPECT_TRUE(comes([&] { return !player->playing(); }));
    EXPECT_EQ(ends, 1);
    EXPECT_NEAR(player->time(), 8, 0.1f);
}

TEST_F(FilmsFromAnAddress, EndWithTheirWindow) {
    SlowServer server(boards());
    film->Play(server.url());
    ASSERT_TRUE(comes([&] { return player->time() > 0; }));
    destroy(window);
    EXPECT_TRUE(comes([&] { return server.wasLeft.load(); }));
}

TEST_F(FilmsFromAnAddress, WhatFailsIsNamedAndDoesNotPlay) {
    WebServer server(std::map<std::string, std::string>{{"/text", "no film"}});
    std::string said;
    const LogSink before = setLogSink([&](LogType, std::string_view text) { said += text; });
    film->Play(server.url("/none"));
    EXPECT_TRUE(comes([&] { return said.find("HTTP status 404") != said.npos; }));
    film->Play(server.url("/text"));
    EXPECT_TRUE(comes([&] { return said.find("this is no film") != said.npos; }));
    EXPECT_FALSE(player->playing());
    setLogSink(before);
}
