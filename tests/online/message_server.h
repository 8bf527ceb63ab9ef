#pragma once
// The other end of a connection: a server on this machine that takes messages and may answer them.
#include <fcntl.h>

#include "net/protocol/message.h"
#include "net/transport/addresses.h"
#include "transport/local_port.h"

struct MessageServer {
    using Bytes = std::vector<uint8_t>;
    struct Client { Socket socket; Bytes received; int64_t playerId = 0; };
    Socket listening{socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0)};
    int port = listenHere(listening);
    std::vector<Client> clients;

    virtual ~MessageServer() = default;
    virtual void take(Client& from, int id, const Bytes& body) = 0;

    static void send(Client& to, int id, const Bytes& body) {
        Bytes message;
        for (const uint32_t number : {uint32_t(id), uint32_t(body.size())})
            for (int shift = 24; shift >= 0; shift -= 8) message.push_back(uint8_t(number >> shift));
        message.insert(message.end(), body.begin(), body.end());
        ::send(to.socket, message.data(), message.size(), MSG_NOSIGNAL);
    }
    template <class M> static void say(Client& to, const M& message) { send(to, idOf<M>, encode(message)); }

    void step() {
        for (int one; (one = accept4(listening, nullptr, nullptr, SOCK_NONBLOCK)) >= 0;)
            clients.push_back({Socket(one), {}, 0});
        for (Client& client : clients) {
            std::array<uint8_t, 4096> piece;
            for (ssize_t length; (length = recv(client.socket, piece.data(), piece.size(), 0)) > 0;)
                client.received.insert(client.received.end(), piece.begin(), piece.begin() + length);
            while (client.received.size() >= 8) {
                const auto number = [&](int at) {
                    uint32_t all = 0;
                    for (int i = 0; i < 4; ++i) all = all << 8 | client.received[size_t(at + i)];
                    return all;
                };
                const uint32_t id = number(0), length = number(4);
                if (client.received.size() < 8 + length) break;
                const Bytes body(client.received.begin() + 8, client.received.begin() + 8 + length);
                client.received.erase(client.received.begin(), client.received.begin() + 8 + length);
                take(client, int(id), body);
            }
        }
    }
};
