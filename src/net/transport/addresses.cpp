#include "net/transport/addresses.h"

#include <arpa/inet.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <stdexcept>
#include <thread>

#include "core/log.h"
#include "core/tasks.h"

std::string Endpoint::text() const {
    char name[INET6_ADDRSTRLEN + 1] = "";
    getnameinfo(raw(), length, name, sizeof name, nullptr, 0, NI_NUMERICHOST);
    return name;
}

Endpoint Ipv6Utils::resolve(const std::string& host, int port, int prefer) {
    addrinfo wanted{};
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    const int failure = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found);
    if (failure) throw std::runtime_error("Ipv6Utils.getIpaddress(" + host + ") fail:" + gai_strerror(failure));
    const addrinfo* best = found;
    for (const addrinfo* next = found; next && best->ai_family != prefer; next = next->ai_next)
        if (next->ai_family == prefer) best = next;
    Endpoint endpoint{.length = best->ai_addrlen};
    std::memcpy(&endpoint.address, best->ai_addr, best->ai_addrlen);
    freeaddrinfo(found);
    return endpoint;
}

std::shared_ptr<void> Ipv6Utils::lookUp(const std::string& host, int port, int prefer,
                                        std::function<void(const std::optional<Endpoint>&)> found) {
    const auto wanted = std::make_shared<bool>();
    std::thread([=, wish = std::weak_ptr<void>(wanted), found = std::move(found)] {
        std::optional<Endpoint> server;
        runGuarded("looking up a server", [&] { server = resolve(host, port, prefer); });
        ThreadHelper::addTask([=] { if (const auto stillWanted = wish.lock()) found(server); });
    }).detach();
    return wanted;
}

Socket::~Socket() { if (descriptor >= 0) close(descriptor); }

void throwSocketError(const std::string& what) { throw std::runtime_error(what + ": " + std::strerror(errno)); }
