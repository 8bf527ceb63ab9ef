#pragma once
// The link to the server of a match room: TCP for everything, and a faster way beside it for input, frames and pings, once
// the server has given it a session. A link is for one attempt; who connects again makes a new one. Main thread only.
#include <array>
#include <memory>

#include "net/transport/tcp_connection.h"
#include "net/transport/udp_client.h"

/// A message here is one byte for its number, then the body: 256 bytes in all.
class UdpConnection {
  public:
    using Handler = TcpConnection::Handler;
    static constexpr std::string_view colour = "f0679AFF";         ///< of messages in the log
    UdpConnection() = default;
    ~UdpConnection() { close(); }
    UdpConnection(const UdpConnection&) = delete;

    /// The address is looked up on a thread of its own, with IPv6 first. `callback` comes in a later frame; a host that has
    /// no address is logged, and the link stays with TCP.
    void connect(uint32_t conv, const std::string& ip, int port, std::function<void(bool success)> callback);
    void close();
    void update() { if (client) client->recvUpdate(); }

    void registerMsg(int msgId, Handler handler) { msgEvents[static_cast<uint8_t>(msgId)] = std::move(handler); }  ///< replaces
    /// Throws for a body of more than 255 bytes.
    void send(int msgId, TcpConnection::Body body);

  private:
    void onRecvMsg(TcpConnection::Body message);

    std::unique_ptr<UDPClient> client;
    std::array<Handler, 256> msgEvents;
    std::shared_ptr<void> lookUp;                      // of the server's address; gone once it is given up
};

class TUdpConnection {
  public:
    std::function<void(bool success)> EventOnTcpConnected, EventOnKcpConnected;
    std::function<void()> EventOnTcpDisconnected;

    void Connect(const std::string& ip, int port);
    bool TcpConnected() const { return tcp.Connected(); }
    void ConnectKcp(uint32_t kcpConv);
    void close();
    void updateUdp() { udp.update(); }

    TcpConnection tcp;
    UdpConnection udp;

  private:
    std::string ip;
    int port = 0;
};
