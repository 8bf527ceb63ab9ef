#include "net/http/request.h"

#include <curl/curl.h>

#include <algorithm>
#include <cstdlib>

#include "core/log.h"
#include "core/timers.h"

namespace {

/// Everything that one transfer needs until its end.
struct Transfer {
    CURL* easy = curl_easy_init();
    curl_slist *headers = nullptr, *places = nullptr;
    std::function<bool(std::string_view)> take;
    char error[CURL_ERROR_SIZE] = "";

    Transfer(const std::string& url, const HttpRequest::Options& options, std::function<bool(std::string_view)> take) : take(std::move(take)) {
        set(CURLOPT_URL, url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, options.address.empty() ? 1L : 0L);            // another host has another address
        set(CURLOPT_MAXREDIRS, 5L);
        if (const char* const trusted = std::getenv("SSL_CERT_FILE"))
            set(CURLOPT_CAINFO, trusted);              // as patches' files do
        set(CURLOPT_NOSIGNAL, 1L);                     // several threads
        set(CURLOPT_ERRORBUFFER, error);
        set(CURLOPT_WRITEFUNCTION, +[](char* data, size_t, size_t length, void* self) {
            return static_cast<Transfer*>(self)->take({data, length}) ? length : 0;
        });
        set(CURLOPT_WRITEDATA, this);
        if (options.connectSeconds) set(CURLOPT_CONNECTTIMEOUT, long{options.connectSeconds});
        if (options.stalledSeconds) {
            set(CURLOPT_LOW_SPEED_LIMIT, 1L);
            set(CURLOPT_LOW_SPEED_TIME, long{options.stalledSeconds});
        }
        if (options.from) set(CURLOPT_RESUME_FROM_LARGE, curl_off_t{options.from});
        for (const std::string& header : options.headers) headers = curl_slist_append(headers, header.c_str());
        if (!options.body.empty()) {
            if (std::ranges::none_of(options.headers, [](const std::string& header) { return header.starts_with("Content-Type:"); }))
                headers = curl_slist_append(headers, "Content-Type: application/json");
            set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(options.body.size()));
            set(CURLOPT_COPYPOSTFIELDS, options.body.data());
        }
        set(CURLOPT_HTTPHEADER, headers);
        if (!options.address.empty()) {                // "::address:", for any host and port
            const bool isIpv6 = options.address.find(':') != std::string::npos;
            places = curl_slist_append(nullptr, ("::" + (isIpv6 ? "[" + options.address + "]" : options.address) + ":").c_str());
            set(CURLOPT_CONNECT_TO, places);
        }
    }
    ~Transfer() {
        curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
        curl_slist_free_all(places);
    }
    template <class Value> void set(CURLoption option, Value value) { curl_easy_setopt(easy, option, value); }

    int status() const {
        long code = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &code);
        return static_cast<int>(code);
    }
    std::string problem(CURLcode result) const {
        if (result != CURLE_OK) return *error ? error : curl_easy_strerror(result);
        return status() / 100 == 2 ? "" : "HTTP status " + std::to_string(status());
    }
};

/// All that run beside the frames.
CURLM* crowd() {
    static CURLM* const all = [] {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        return curl_multi_init();
    }();
    return all;
}

HttpRequest::Failure kindOf(CURLcode result) {
    switch (result) {
        case CURLE_OK: return HttpRequest::Failure::status;
        case CURLE_COULDNT_RESOLVE_HOST: case CURLE_COULDNT_CONNECT: return HttpRequest::Failure::connection;
        case CURLE_SSL_CONNECT_ERROR: case CURLE_PEER_FAILED_VERIFICATION: return HttpRequest::Failure::encryption;
        default: return HttpRequest::Failure::transfer;
    }
}

}  // namespace

struct HttpRequest::Running : Transfer {
    using Transfer::Transfer;
    ~Running() { curl_multi_remove_handle(crowd(), easy); }
};

std::shared_ptr<HttpRequest> HttpRequest::begin(const std::string& url, Options options) {
    [[maybe_unused]] static const uint64_t everyFrame = XTimeManager::Singleton().tickUpdate(update);
    const std::shared_ptr<HttpRequest> made(new HttpRequest);
    HttpRequest* const self = made.get();
    made->running = std::make_unique<Running>(url, options, [self](std::string_view piece) {
        constexpr size_t most = 256 << 20;             // it stays in memory
        self->code = self->running->status();          // who reads along knows what it is
        if (self->content.size() + piece.size() > most) return self->failure = "the answer is longer than 256 MB", false;
        return self->content += piece, true;
    });
    made->running->set(CURLOPT_PRIVATE, self);
    curl_multi_add_handle(crowd(), made->running->easy);
    return made;
}

HttpRequest::~HttpRequest() = default;

/// Those that nobody waits for, with their addresses.
static std::vector<std::pair<std::string, std::shared_ptr<HttpRequest>>> posted;

void HttpRequest::update() {
    int left = 0;
    curl_multi_perform(crowd(), &left);
    while (const CURLMsg* const message = curl_multi_info_read(crowd(), &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        HttpRequest* request = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &request);
        const CURLcode result = message->data.result;  // the message ends with the transfer
        request->code = request->running->status();
        if (request->failure.empty()) request->failure = request->running->problem(result);
        request->what = request->failure.empty() ? Failure::none : kindOf(result);
        request->running = nullptr;
        request->isDone = true;
    }
    std::erase_if(posted, [](const auto& one) {
        if (one.second->done() && !one.second->error().empty()) XLogger::LogErrorFormat("url:{0}, err:{1}", one.first, one.second->error());
        return one.second->done();
    });
}

float HttpRequest::progress() const {
    if (isDone) return 1;
    curl_off_t length = 0;
    curl_easy_getinfo(running->easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    return length > 0 ? std::min(1.f, static_cast<float>(content.size()) / static_cast<float>(length)) : 0;
}

std::string HttpRequest::fetch(const std::string& url, const Options& options, const std::function<bool(std::string_view)>& take) {
    crowd();                                           // prepares the library
    Transfer transfer(url, options, take);
    return transfer.problem(curl_easy_perform(transfer.easy));
}

void XHttpRequest::Post(const std::string& url, std::string content) {
    if (url.empty() || content.empty()) return;
    posted.emplace_back(url, HttpPost(url, std::move(content)));
}

std::shared_ptr<HttpRequest> XHttpRequest::HttpPost(const std::string& url, std::string data) {
    if (url.empty() || data.empty()) return nullptr;
    return HttpRequest::begin(url, {.connectSeconds = 30, .stalledSeconds = 30, .body = std::move(data)});
}
