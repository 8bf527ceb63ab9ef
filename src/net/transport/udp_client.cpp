/*
 * Exchanges messages with one server over UDP. Outgoing ones go from `kcp` through `fec` to the
 * socket. The thread only queues what comes in; `recvUpdate` takes it through `fec` and `kcp` to
 * the callback. Neither layer has a lock, so `send` and `recvUpdate` belong on the same thread.
 */
#include "net/transport/udp_client.h"

#include <algorithm>
#include <cerrno>
#include <cstring>

#include "core/clock.h"
#include "core/log.h"
#include "net/transport/udp_logger.h"

void Fec::send(std::span<const uint8_t> content) {
    // The oldest comes to the front and is overwritten. The third call sends 3, 2, 1 and the
    // fourth 4, 3, 2, so each number leaves three times if enough calls follow.
    std::ranges::rotate(queue, queue.end() - 1);
    Datagram& newest = queue.front();
    newest.resize(HEAD_LEN);
    // Numbers begin at 1, because the slots of a receiver start at 0 and would take a first 0 for
    // a repeat.
    ++sendSeq;
    for (size_t i = 0; i < HEAD_LEN; ++i) newest[i] = static_cast<uint8_t>(sendSeq >> (8 * i));
    newest.insert(newest.end(), content.begin(), content.end());
    for (const Datagram& each : queue)
        if (!each.empty()) callback_send(each);
}

void Fec::recv(std::span<const uint8_t> datagram) {
    if (datagram.size() < HEAD_LEN) return;
    uint32_t sequence = 0;
    for (size_t i = 0; i < HEAD_LEN; ++i) sequence |= uint32_t(datagram[i]) << (8 * i);
    // Copies of 5 meet in slot 5 and fall, until 261 takes that slot, as 261 % 256 = 5.
    if (std::exchange(recvSeqs[sequence % recvSeqs.size()], sequence) != sequence) callback_recv(datagram.subspan(HEAD_LEN));
}

UDPClient::UDPClient(uint32_t conv, const Endpoint& server, std::function<void(Message)> callback)
    : socket(::socket(server.family(), SOCK_DGRAM | SOCK_CLOEXEC, 0)),
      kcp(conv, {.interval = 16, .minRto = 30, .noDelay = true, .fastResend = 2, .congestionControl = false},
          [this](Message datagram) { fec.send(datagram); }),
      callback_recvData(std::move(callback)) {
    if (!socket) throwSocketError("no socket");
    const int room = 64 * 1024;
    setsockopt(socket, SOL_SOCKET, SO_RCVBUF, &room, sizeof room);
    setsockopt(socket, SOL_SOCKET, SO_SNDBUF, &room, sizeof room);
    if (connect(socket, server.raw(), server.length) != 0) throwSocketError("udp connect");      // hears this server only
    fec.callback_send = [this](const Fec::Datagram& datagram) {
        UDPLogger::append(false, datagram);
        if (::send(socket, datagram.data(), datagram.size(), MSG_NOSIGNAL | MSG_DONTWAIT) < 0)
            XLogger::LogErrorFormat("udp: {0}", std::strerror(errno));     // KCP sends it again
    };
    fec.callback_recv = [this](Message content) { kcp.Input(content); };
    // Last, so that a throw above leaves no running thread behind.
    thread = std::thread([this] { receive(); });
}

UDPClient::~UDPClient() {
    isClosing = true;
    shutdown(socket, SHUT_RDWR);                       // ends the wait of the thread
    thread.join();
}

void UDPClient::receive() {
    // The server may not be listening yet, or the phone be between two networks: that passes.
    constexpr std::chrono::milliseconds rest(10);
    std::array<uint8_t, 1024> datagram;
    while (true) {
        // 0 means an empty datagram or the shutdown; `isClosing` tells which.
        const ssize_t length = ::recv(socket, datagram.data(), datagram.size(), 0);
        if (length > 0) queue.enqueue({datagram.begin(), datagram.begin() + length});
        else if (isClosing) return;
        else if (length < 0) std::this_thread::sleep_for(rest);
    }
}

void UDPClient::recvUpdate() {
    for (std::vector<uint8_t> datagram; queue.tryDequeue(datagram);) {
        UDPLogger::append(true, datagram);
        fec.recv(datagram);
    }
    while (kcp.Recv(recvBuffer)) callback_recvData(recvBuffer);
    // After the callbacks, so that what they send can leave in this call. Going through 64 bits
    // lets the milliseconds wrap at 2^32, after about 49.7 days.
    kcp.Update(static_cast<uint32_t>(static_cast<uint64_t>(Clock::real() * 1000)));
}
