/*
 * Carries numbered messages over one non-blocking socket, driven by a tick in each frame.
 * `connect` looks up the host, `begin` starts the tick and the socket, `finishConnect` polls until
 * the outcome is known, and `report` tells it. From then on the same tick receives, cuts the
 * stream into messages and hands them to `dispatch`, while `send` writes at once. A failure in use
 * clears `connected`, which ends both sending and receiving until a later `connect` succeeds.
 */
#include "net/transport/tcp_connection.h"

#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/ioctl.h>

#include <algorithm>
#include <cerrno>
#include <cstring>

#include "core/timers.h"
#include "net/protocol/message_ids.h"
#include "net/transport/ping.h"

namespace {

constexpr size_t headLength = 8;
constexpr int longestWait = 5000;                      // milliseconds that a full pipe may hold up the game

// The shifts are 24, 16, 8 and 0: 258 becomes 0, 0, 1, 2.
void putBigEndian(uint8_t* to, uint32_t value) { for (int i = 0; i < 4; ++i) to[i] = static_cast<uint8_t>(value >> (24 - 8 * i)); }
uint32_t bigEndian(const uint8_t* from) {
    return uint32_t(from[0]) << 24 | uint32_t(from[1]) << 16 | uint32_t(from[2]) << 8 | from[3];
}

/// How far an attempt to connect has come.
enum Step { started = 302, closesOld = 303, resolves = 304, resolved = 305, created = 306, begins = 308, beginFailed = 319,
            finishes = 310, failed = 311, finished = 312, isConnected = 314, reports = 317, callsBack = 318 };

// With 0 milliseconds it asks and does not wait. An error on the socket gives true as well.
bool writable(int socket, int milliseconds) {
    pollfd wait{socket, POLLOUT, 0};
    return poll(&wait, 1, milliseconds) > 0;
}

}  // namespace

TcpConnection::TcpConnection(std::string password) : password(std::move(password)), recvBuf(longest) {}

// ---- connecting ----

void TcpConnection::connect(const std::string& ip, int port, std::function<void(bool)> whenConnected) {
    Wifi4GController::needReconnect = false;
    step = started;
    if (client || tickerId || lookUp) {                // an attempt that failed at once has no socket, but still its frames
        step = closesOld;
        close();
    }
    // Only after `close`, which empties it.
    onConnected = std::move(whenConnected);
    step = resolves;
    lookUp = Ipv6Utils::lookUp(ip, port, AF_INET, [this](const std::optional<Endpoint>& server) {
        lookUp = nullptr;
        if (server) begin(*server);
        else report(false);
    });
}

void TcpConnection::begin(const Endpoint& server) {
    step = resolved;
    // Started before the socket is made, so that a connect that fails at once is still told by a
    // frame, which finds no `client`.
    tickerId = XTimeManager::Singleton().tickUpdate([this] { everyFrame(); });
    client = Socket(socket(server.family(), SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0));
    step = created;
    const int now = 1;
    setsockopt(client, IPPROTO_TCP, TCP_NODELAY, &now, sizeof now);
    step = begins;
    if (::connect(client, server.raw(), server.length) != 0 && errno != EINPROGRESS) {
        step = beginFailed;
        XLogger::LogErrorFormat("tcp connect: {0}", std::strerror(errno));
        client = {};                                   // the next frame tells
    }
}

void TcpConnection::everyFrame() {
    if (!isOpen) finishConnect();
    else if (connected) receive();
}

void TcpConnection::finishConnect() {
    if (!onConnected) return;                          // it has failed, and said so
    if (!client) return report(false);
    if (!writable(client, 0)) return;
    step = finishes;
    int error = 0;
    socklen_t length = sizeof error;
    // The socket turns writable on success and on failure alike; this tells which it was.
    getsockopt(client, SOL_SOCKET, SO_ERROR, &error, &length);
    if (error) {
        step = failed;
        XLogger::LogErrorFormat("tcp connect: {0}", std::strerror(error));
        return report(false);
    }
    step = finished;
    // Drops the piece of a message that an earlier connection may have left. All this is set
    // before `report`, since the callback may send at once.
    recvCurLen = 0;
    isOpen = connected = true;
    step = isConnected;
    report(true);
}

void TcpConnection::report(bool success) {
    step = reports;
    const auto tell = std::exchange(onConnected, {});  // it may connect anew
    step = callsBack;
    if (tell) runGuarded("connected", [&] { tell(success); });
}

void TcpConnection::close() {
    // The 0 left in `tickerId` is how `receive` notices that a handler has closed the connection.
    if (tickerId) XTimeManager::Singleton().cancelCall(std::exchange(tickerId, 0));
    if (client) XLogger::Log("### tcp connection is closed.");
    lookUp = nullptr;
    client = {};
    isOpen = false;
    onConnected = {};
}

// ---- receiving ----

void TcpConnection::receive() {
    // There is room here each time: a whole message fits into the buffer and the loop below takes
    // out whole ones, so less than one message remains.
    const ssize_t count = recv(client, recvBuf.data() + recvCurLen, recvBuf.size() - recvCurLen, 0);
    if (count <= 0) return;                            // nothing there; a lost server shows when we send
    recvCurLen += static_cast<size_t>(count);
    const uint64_t frame = tickerId;                   // a handler may close this connection, or connect it anew
    size_t at = 0;
    while (recvCurLen - at >= headLength) {
        const size_t length = bigEndian(&recvBuf[at + 4]);
        // Checked before the body is awaited: one of more than 524288 - 8 = 524280 bytes would
        // never fit, and the connection would wait for its end forever.
        if (length > longest - headLength) {
            close();                                   // first: who hears of it may connect anew
            fail("tcp: a message of " + std::to_string(length) + " bytes");
            return;
        }
        if (recvCurLen - at < headLength + length) break;
        const int msgId = static_cast<int>(bigEndian(&recvBuf[at]));
        runGuarded("message " + std::to_string(msgId), [&] { dispatch(msgId, {&recvBuf[at + headLength], length}); });
        if (tickerId != frame) return;
        at += headLength + length;
    }
    // With 20 bytes received and a first body of 5, that message takes 8 + 5 = 13. The 7 left are
    // less than a head: they move to the front, and the next `recv` writes behind them. Source and
    // target may overlap, which `memcpy` does not allow.
    std::memmove(recvBuf.data(), recvBuf.data() + at, recvCurLen - at);
    recvCurLen -= at;
}

void TcpConnection::dispatch(int msgId, std::span<uint8_t> body) {
    scramble(body);
    if (const auto found = recvMap.find(msgId); found != recvMap.end()) {
        const std::deque<Handler>& handlers = found->second;               // they may add others: a deque stays in its place
        // The size is asked anew on each pass, so a handler that is added meanwhile for this
        // number hears this message too.
        for (size_t i = 0; i < handlers.size(); ++i) handlers[i](body);
    }
    // Looked up after the loop, so one who was queued by a handler above can already take this
    // message.
    const auto queue = recvQueue.find(msgId);
    if (queue == recvQueue.end() || queue->second.empty()) return;
    // Out of the queue before the call: if it registers itself again, it waits for a later message
    // and is not the one removed.
    const Handler next = std::move(queue->second.front());
    queue->second.pop_front();
    next(body);
}

void TcpConnection::registerMsg(int msgId, Handler handler) { recvMap[msgId].push_back(std::move(handler)); }
void TcpConnection::registerMsgOnce(int msgId, Handler handler) { recvQueue[msgId].push_back(std::move(handler)); }

// XOR undoes itself, so the same method serves both directions. With a key of 3 bytes, `body[4]`
// meets `password[1]`. Without a key the remainder would divide by zero, hence the early return.
void TcpConnection::scramble(std::span<uint8_t> body) const {
    if (password.empty()) return;
    for (size_t i = 0; i < body.size(); ++i) body[i] ^= static_cast<uint8_t>(password[i % password.size()]);
}

// ---- sending ----

bool TcpConnection::send(int msgId, Body body) {
    // Too long a body throws, whatever the state of the connection; `receive` refuses the same
    // lengths.
    if (body.size() > longest - headLength) throw std::length_error("a message of " + std::to_string(body.size()) + " bytes");
    // The loss was told when `connected` was cleared, so `OnDisconnected` is not raised again.
    if (!connected) {
        XLogger::LogError("连接已经发生了异常，无法继续");
        return false;
    }
    if (!client) return fail("tcp 发送消息失败 ：client == null");
    if (!isOpen) return fail("tcp 发送消息失败 ：client.Connected == false");

    static std::vector<uint8_t> sendBuf;               // all connections send from the main thread
    sendBuf.resize(headLength + body.size());
    putBigEndian(&sendBuf[0], static_cast<uint32_t>(msgId));
    putBigEndian(&sendBuf[4], static_cast<uint32_t>(body.size()));
    std::ranges::copy(body, sendBuf.begin() + headLength);
    scramble(std::span(sendBuf).subspan(headLength));
    // The system may take only a part, and the next pass goes on behind it. When the pipe is full,
    // each wait lasts at most `longestWait`. After a message that broke off, the other side would
    // read heads in the wrong places, so the connection is given up.
    for (size_t sent = 0; sent < sendBuf.size();) {
        const ssize_t count = ::send(client, &sendBuf[sent], sendBuf.size() - sent, MSG_NOSIGNAL);
        if (count > 0) sent += static_cast<size_t>(count);
        else if (errno != EAGAIN || !writable(client, longestWait))
            return fail(std::string("tcp 发送消息失败 ：") + std::strerror(errno));
    }
    return true;
}

bool TcpConnection::fail(const std::string& message) {
    XLogger::LogError(message);
    // Cleared before the event, so that a listener who sends gets a plain false and does not raise
    // it again.
    connected = false;
    OnDisconnected();
    return false;
}

bool MsgUtils::isFrequency(int msgId) {
    constexpr int many[] = {20, 22, 30, 34, 47, 48, 65544, 65545};
    return std::ranges::find(many, msgId) != std::end(many);
}

bool MsgUtils::isPrivate(int msgId) {
    using enum NetMsgId;
    // Only what is listed here counts as private, so a new message with secrets must be added.
    constexpr NetMsgId secrets[] = {c2lLoginValtori, l2cLoginValtori, c2lGetZonesInfo, l2cGetZonesInfo, C2SLogin, S2CLogin,
                                    c2sGMSdkGetToken, s2cGMSdkGetToken, C2SBindGuest, S2CBindGuest, S2CNoticeChargeOrderShip,
                                    S2CNoticeChargeOrderShips, charge2gameNoticeShipOrder};
    return std::ranges::find(secrets, NetMsgId(msgId)) != std::end(secrets);
}
