#include "net/http/http_dns.h"

#include <chrono>
#include <cstdlib>

#include "core/log.h"
#include "serialization/json.h"

const std::string& XHttpDns::HttpDnsData::getRandomIp() const {
    return addrs.empty() ? domain : addrs[static_cast<size_t>(std::rand()) % addrs.size()];
}

static std::string hostOf(const std::string& url) {
    const size_t scheme = url.find("://"), start = scheme == url.npos ? 0 : scheme + 3;
    return url.substr(start, url.find_first_of("/:?", start) - start);
}

/// The same page, but always encrypted: the resolver's way uses no other.
static std::string encrypted(const std::string& url) {
    const size_t scheme = url.find("://"), start = scheme == url.npos ? 0 : scheme + 3;
    return "https://" + hostOf(url) + url.substr(std::min(url.find_first_of("/?", start), url.size()));
}

/// In steps of 100 ns since the year 1.
static int64_t ticks() {
    using namespace std::chrono;
    return duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100 + 621355968000000000;
}

XHttpDns::XHttpDns(const std::string& plainUrl, std::function<void(float)> callback_progress)
    : uid(++count), url(plainUrl + "?r=" + std::to_string(ticks())), domain(hostOf(plainUrl)), callback_progress(std::move(callback_progress)) {
    XLogger::LogFormat("XHttpDns uid:{0}, url:{1}", uid, url);
    advance();
}

void XHttpDns::note(int taken) { excuteStep += (excuteStep.empty() ? "" : ",") + std::to_string(taken); }
void XHttpDns::enter(State next) {
    state = next;
    progress = static_cast<float>(state) / static_cast<float>(State::done);
}

bool XHttpDns::step() {
    advance();
    if (callback_progress) callback_progress(isOrdinary && request ? request->progress() : progress);
    return !isDone();
}

void XHttpDns::advance() {
    switch (state) {
        case State::dns_wait: askResolver(); break;
        case State::dns_downloading: if (dnsRequest->done()) takeAddresses(); break;
        case State::tcp_response:
        case State::www: if (request->done()) takeAnswer(); break;
        default: break;
    }
}

void XHttpDns::askResolver() {
    const auto known = domains.find(domain);
    if (known == domains.end() && !dnsUrl.empty()) {
        note(3);
        dnsRequest = HttpRequest::begin(formatText(dnsUrl, domain), {.headers = httpDnsHeader, .connectSeconds = 5, .stalledSeconds = 5});
        return enter(State::dns_downloading);
    }
    note(1);
    if (known == domains.end() || known->second.addrs.empty()) return useOrdinaryRequest();
    note(2);
    request = HttpRequest::begin(encrypted(url), {.address = known->second.getRandomIp(), .connectSeconds = 5, .stalledSeconds = 5});
    enter(State::tcp_response);
}

void XHttpDns::takeAddresses() {
    note(4);
    const auto answer = std::exchange(dnsRequest, nullptr);
    dnsError = answer->error();
    if (!dnsError.empty()) return note(5), useOrdinaryRequest();
    try {
        domains.insert({domain, XJsonUtility::FromJson<HttpDnsData>(answer->text())});
    } catch (const std::exception& failure) {
        XLogger::LogErrorFormat("xhttpdns exception json parse, err = {0} \n *********json********\n{1}\n*********json********", failure.what(), answer->text());
        return useOrdinaryRequest();
    }
    note(7);
    enter(State::dns_wait);
    advance();
}

void XHttpDns::takeAnswer() {
    if (isOrdinary || request->error().empty()) {
        note(27);
        return enter(State::done);
    }
    using enum HttpRequest::Failure;
    note(request->kind() == connection ? 12 : request->kind() == encryption ? 11 : request->kind() == transfer ? 22 : 17);
    note(28);
    useOrdinaryRequest();
}

void XHttpDns::useOrdinaryRequest() {
    XLogger::LogFormat("useQmotorWWW, uid:{0}, url:{1}, excuteStep: {2}", uid, url, excuteStep);
    note(0);
    isOrdinary = true;
    request = HttpRequest::get(url);
    enter(State::www);
}

static const std::string nothingYet;
const std::string& XHttpDns::text() const { return request ? request->text() : nothingYet; }
const std::string& XHttpDns::error() const { return request ? request->error() : nothingYet; }

std::string XHttpDns::errorMsg() const {
    if (!isOrdinary || error().empty()) return "";
    return formatText("{0}({1})", dnsError.empty() ? error() : dnsError + "," + error(), excuteStep);
}

void XHttpDns::setDnsUrl(const std::string& newUrl) {
    if (newUrl.empty()) return;
    dnsUrl = newUrl;
    XLogger::Log("[HTTPDNS] set: " + hostOf(newUrl));
}
