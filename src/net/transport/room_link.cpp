#include "net/transport/room_link.h"

#include <stdexcept>

void UdpConnection::connect(uint32_t conv, const std::string& ip, int port, std::function<void(bool)> callback) {
    close();
    lookUp = Ipv6Utils::lookUp(ip, port, AF_INET6, [=, this](const std::optional<Endpoint>& server) {
        if (!server) return;
        XLogger::LogFormat("udp connect to: {0}", server->text());
        client = std::make_unique<UDPClient>(conv, *server, [this](TcpConnection::Body message) { onRecvMsg(message); });
        if (callback) callback(true);
    });
}

void UdpConnection::close() {
    lookUp = nullptr;
    client = nullptr;
}

void UdpConnection::send(int msgId, TcpConnection::Body body) {
    if (body.size() > 255) throw std::length_error("a message of " + std::to_string(body.size()) + " bytes over UDP");
    if (!client) return;
    std::array<uint8_t, 256> sendBuf;
    sendBuf[0] = static_cast<uint8_t>(msgId);
    std::ranges::copy(body, sendBuf.begin() + 1);
    client->send({sendBuf.data(), body.size() + 1});
}

void UdpConnection::onRecvMsg(TcpConnection::Body message) {
    if (message.empty()) return;
    const int msgId = message.front();
    if (const Handler& handler = msgEvents[static_cast<size_t>(msgId)])
        runGuarded("message " + std::to_string(msgId), [&] { handler(message.subspan(1)); });
    else XLogger::LogError("收到未监听的事件：" + std::to_string(msgId));
}

void TUdpConnection::Connect(const std::string& host, int atPort) {
    ip = host;
    port = atPort;
    tcp.OnDisconnected.set(EventOnTcpDisconnected);
    tcp.connect(ip, port, EventOnTcpConnected);
}

void TUdpConnection::ConnectKcp(uint32_t kcpConv) {
    XLogger::LogFormat("connect kcp, conv:{0}, ip:{1}, port:{2}", kcpConv, ip, port);
    udp.connect(kcpConv, ip, port, EventOnKcpConnected);
}

void TUdpConnection::close() {
    tcp.close();
    udp.close();
}
