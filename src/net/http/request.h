#pragma once
// HTTP requests. They go on by themselves while frames run; whoever wants the answer looks whether it is there:
//
//     auto list = HttpRequest::get("https://example.org/list.json");
//     co_await until([&] { return list->done(); });
//     if (list->error().empty()) use(list->text());
//
// Certificates are checked. Other protocols than http and https are refused, also by way of a redirection. Main thread
// only; `fetch` runs on any.
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class HttpRequest {
  public:
    struct Options {
        std::vector<std::string> headers;              ///< "Name: value"
        std::string address;                           ///< connect here, whatever the host's name stands for
        int connectSeconds = 0, stalledSeconds = 0;    ///< give up; 0: as long as the system waits
        std::string body;                              ///< not empty: it is posted
        int64_t from = 0;                              ///< of a file: the bytes from here on
    };

    static std::shared_ptr<HttpRequest> get(const std::string& url) { return begin(url, {.connectSeconds = 30, .stalledSeconds = 30}); }
    static std::shared_ptr<HttpRequest> begin(const std::string& url, Options options);
    /// Waits for the answer, so it may block the frames. `take` gets it piece by piece, and gives false to end it.
    /// Returns what went wrong, or nothing.
    static std::string fetch(const std::string& url, const Options& options, const std::function<bool(std::string_view piece)>& take);
    /// Lets all requests go on. Frames do that; tests without frames call it.
    static void update();

    ~HttpRequest();                                    ///< ends it
    HttpRequest(const HttpRequest&) = delete;

    bool done() const { return isDone; }
    const std::string& error() const { return failure; }       ///< empty when the answer is whole and its status is 2xx
    int status() const { return code; }                ///< 0: no answer
    float progress() const;                            ///< 0..1
    const std::string& text() const { return content; }
    /// What failed, when no answer came.
    enum class Failure { none, connection, encryption, status, transfer };
    Failure kind() const { return what; }

  private:
    struct Running;
    HttpRequest() = default;
    std::unique_ptr<Running> running;
    std::string content, failure;
    int code = 0;
    Failure what = Failure::none;
    bool isDone = false;
};

struct XHttpRequest {
    /// Sends JSON and forgets it; what fails is logged.
    static void Post(const std::string& url, std::string content);
    /// For who wants to know what became of it. Null without an address or without data.
    static std::shared_ptr<HttpRequest> HttpPost(const std::string& url, std::string data);
};
