#include "net/transport/ping.h"

#include <netinet/ip_icmp.h>
#include <sys/socket.h>

#include <array>
#include <future>
#include <thread>

#include "core/clock.h"
#include "core/format.h"
#include "core/log.h"
#include "net/transport/addresses.h"

namespace {

constexpr int noAnswer = -2;
constexpr double patience = 8;                         // seconds

/// An echo request, as the system lets every program send it.
Socket askForEcho(const Endpoint& server) {
    const bool isIpv6 = server.family() == AF_INET6;
    Socket socket(::socket(server.family(), SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, isIpv6 ? int{IPPROTO_ICMPV6} : int{IPPROTO_ICMP}));
    if (!socket) throwSocketError("no socket for an echo");
    std::array<uint8_t, 16> request{static_cast<uint8_t>(isIpv6 ? 128 : ICMP_ECHO)};      // the system adds the check sum
    if (connect(socket, server.raw(), server.length) != 0 || send(socket, request.data(), request.size(), 0) < 0)
        throwSocketError("echo to " + server.text());
    return socket;
}

/// The address of a host, once it is known. The system may take seconds for a name.
std::future<Endpoint> lookUp(std::string host, int prefer = AF_INET) {
    std::packaged_task<Endpoint()> task(
        [host = std::move(host), prefer] { return Ipv6Utils::resolve(host, 0, prefer); });
    std::future<Endpoint> found = task.get_future();
    std::thread(std::move(task)).detach();
    return found;
}
bool isKnown(const std::future<Endpoint>& server) {
    return server.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

Routine learnKind(std::string domain) {
    std::future<Endpoint> server = lookUp(domain, AF_INET6);
    co_await until([&] { return isKnown(server); });
    Ipv6Network::isIpv6Only = false;
    try {
        Ipv6Network::isIpv6Only = server.get().family() == AF_INET6;
        XLogger::LogFormat("[IPV6] use: {0}, ipv6Only: {1}", domain, Ipv6Network::isIpv6Only);
    } catch (const std::exception& failure) {
        XLogger::LogError(std::string(failure.what()));
    }
}

}  // namespace

void Ipv6Network::setIpv6Only(std::string domain) {
    XCoroutineManager::Singleton().startCoroutine(learnKind(std::move(domain)));
}

Routine XPing::crPing(std::string address, std::function<void(int)> delayCall) {
    const size_t colon = address.find(':');
    const bool hasPort = colon != address.npos && address.find(':', colon + 1) == address.npos;
    const double asked = Clock::real();
    std::future<Endpoint> server = lookUp(hasPort ? address.substr(0, colon) : address);
    co_await until([&] { return isKnown(server) || Clock::real() - asked >= patience; });
    Socket socket;
    const double start = Clock::real();
    try {
        if (!isKnown(server)) throw std::runtime_error(formatText("nobody knows the address of {0}", address));
        socket = askForEcho(server.get());
    } catch (const std::exception& failure) {
        XLogger::LogError(std::string(failure.what()));
        if (delayCall) delayCall(noAnswer);
        co_return;
    }
    int result = noAnswer;
    while (result == noAnswer && Clock::real() - asked < patience) {
        std::array<uint8_t, 64> answer;
        if (recv(socket, answer.data(), answer.size(), 0) > 0) result = static_cast<int>((Clock::real() - start) * 1000);
        else co_await nextFrame();
    }
    if (delayCall) delayCall(result);
}

void XPing::Start(const std::string& address, std::function<void(int)> delayCall) {
    XCoroutineManager::Singleton().startCoroutine(crPing(address, std::move(delayCall)));
}

void Wifi4GController::onWifiChanged(Reachability nextState) {
    if (nextState == Reachability::local && CurrentState == Reachability::carrier && On4G2Wifi) On4G2Wifi();
    CurrentState = nextState;
}
