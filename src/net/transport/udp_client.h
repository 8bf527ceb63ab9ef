#pragma once
// The fast way to a match room: KCP over UDP, and under it a layer that sends every datagram three times.
#include <atomic>
#include <array>
#include <functional>
#include <memory>
#include <thread>

#include "core/block_queue.h"
#include "net/transport/addresses.h"
#include "net/transport/kcp.h"

/// Numbers the datagrams, sends each one again with the next two, and lets repeated ones fall.
class Fec {
  public:
    using Datagram = std::vector<uint8_t>;
    std::function<void(const Datagram&)> callback_send;
    std::function<void(std::span<const uint8_t> content)> callback_recv;
    void send(std::span<const uint8_t> content);
    void recv(std::span<const uint8_t> datagram);
    static constexpr size_t HEAD_LEN = 4;

  private:
    uint32_t sendSeq = 0;
    std::array<Datagram, 3> queue;                     // the newest first
    std::array<uint32_t, 256> recvSeqs{};              // the last one that came for each slot
};

/// One session: made, connected, used and thrown away.
class UDPClient {
  public:
    using Message = std::span<const uint8_t>;
    /// `conv` names the session, as the room server says. The callback hears whole messages, from `recvUpdate`.
    UDPClient(uint32_t conv, const Endpoint& server, std::function<void(Message)> callback_recvData);
    ~UDPClient();
    UDPClient(const UDPClient&) = delete;

    void send(Message message) { kcp.Send(message); }  ///< leaves with the next update
    /// Once a picture.
    void recvUpdate();

  private:
    void receive();

    Socket socket;
    Fec fec;
    KCP kcp;
    std::function<void(Message)> callback_recvData;
    std::vector<uint8_t> recvBuffer;
    BlockQueue<std::vector<uint8_t>> queue;            // from the thread, which does nothing but receive
    std::atomic<bool> isClosing = false;
    std::thread thread;
};
