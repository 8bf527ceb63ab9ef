#pragma once
// Requests that don't trust the phone's look-up of names, which some networks bend: a resolver service tells the addresses
// of a host, and we connect to one of them, with the certificate still checked for the host's name. Whatever fails on this
// way, an ordinary request follows, and only its failure counts.
#include <map>

#include "core/tasks.h"
#include "net/http/request.h"
#include "serialization/fields.h"

class XHttpDns : public CoroutineObject {
  public:
    enum class State { dns_wait = 1, dns_downloading, tcp_connect, tcp_connect_wait, tcp_header_send, tcp_header_recv, tcp_header_reading,
                       tcp_response, tcp_response_reading, tcp_end, failed, www, done };
    struct HttpDnsData {
        std::string domain;
        std::vector<std::string> addrs;
        int ttl = 0;
        const std::string& getRandomIp() const;        ///< the host's name when there is no address
        FIELDS(HttpDnsData, domain, addrs, ttl)
    };

    /// Begins at once. The answer may come from no cache.
    explicit XHttpDns(const std::string& url, std::function<void(float)> callback_progress = {});
    /// Once a frame, until it says false.
    bool step() override;

    bool isDone() const { return state == State::done; }
    const std::string& text() const;
    const std::string& error() const;
    std::string errorMsg() const;                      ///< for reports: with the steps that were taken

    /// Where the resolver is, "{0}" standing for the host. An empty one changes nothing.
    static void setDnsUrl(const std::string& url);
    /// What the resolver knows us by.
    static void setAccess(const std::string& project, const std::string& token) { httpDnsHeader = {"AUTH-PROJECT: " + project, "AUTH-TOKEN: " + token}; }
    /// What it has told, for the rest of the run.
    static inline std::map<std::string, HttpDnsData, std::less<>> domains;

  private:
    void advance();
    void askResolver();
    void takeAddresses();
    void takeAnswer();
    void useOrdinaryRequest();
    void note(int taken);
    void enter(State);

    static inline std::string dnsUrl;
    static inline std::vector<std::string> httpDnsHeader;
    static inline int count = 0;

    int uid;
    std::string url, domain, excuteStep;
    State state = State::dns_wait;
    float progress = 0;
    std::function<void(float)> callback_progress;
    std::shared_ptr<HttpRequest> dnsRequest, request;  // to the resolver; for the answer
    std::string dnsError;
    bool isOrdinary = false;
};
