#pragma once
#include <atomic>
#include <map>
#include <string>
#include <thread>
#include <vector>

#include "transport/local_port.h"

/// Answers each request on this machine by its path. A page that is an address leads there.
struct WebServer {
    int listening = socket(AF_INET, SOCK_STREAM, 0), port = listenHere(listening);
    std::vector<std::string> asked;                    // first lines and headers; read after `stop`
    std::map<std::string, std::string> pages;          // by the beginning of the path
    std::thread thread;
    std::atomic<int> answered = 0;

    explicit WebServer(std::map<std::string, std::string> pages) : pages(std::move(pages)) {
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
                    answer = (page.starts_with("http://") ? "HTTP/1.1 302 Found\r\nLocation: " + page : "HTTP/1.1 200 OK") +
                             "\r\nConnection: close\r\nContent-Length: " + std::to_string(page.size()) +
                             "\r\n\r\n" + page;
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
            ++answered;
        }
    }
    std::string url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port) + path; }
};
