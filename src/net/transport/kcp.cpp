#include "net/transport/kcp.h"

#include <algorithm>

namespace {

enum Command : uint8_t { push = 81, ack = 82, askWindow = 83, tellWindow = 84 };
constexpr uint32_t window = 32;                        // segments, in both directions
constexpr int longestRto = 60000;
constexpr uint32_t firstProbe = 7000, longestProbe = 120000;

/// Numbers and times wrap: what counts is which one is ahead.
int ahead(uint32_t later, uint32_t earlier) { return static_cast<int>(later - earlier); }

template <class T> void put(std::vector<uint8_t>& to, T value) {
    for (size_t i = 0; i < sizeof(T); ++i) to.push_back(static_cast<uint8_t>(value >> (8 * i)));
}
template <class T> T take(std::span<const uint8_t>& from) {
    uint32_t value = 0;
    for (size_t i = 0; i < sizeof(T); ++i) value |= uint32_t(from[i]) << (8 * i);
    from = from.subspan(sizeof(T));
    return static_cast<T>(value);
}

}  // namespace

int KCP::Send(std::span<const uint8_t> message) {
    if (message.empty() || message.size() > mss) return -1;
    Segment segment{.cmd = push};
    segment.data.assign(message.begin(), message.end());
    sendQueue.push_back(std::move(segment));
    return 0;
}

// ---- what comes in ----

int KCP::Input(std::span<const uint8_t> bytes) {
    const uint32_t firstOpen = sendUna;
    bool anyAck = false;
    uint32_t newest = 0;
    while (bytes.size() >= overhead) {
        if (take<uint32_t>(bytes) != conv) return -1;
        Segment segment;
        segment.cmd = take<uint8_t>(bytes);
        segment.frg = take<uint8_t>(bytes);
        segment.wnd = take<uint16_t>(bytes);
        segment.ts = take<uint32_t>(bytes);
        segment.sn = take<uint32_t>(bytes);
        segment.una = take<uint32_t>(bytes);
        const uint32_t length = take<uint32_t>(bytes);
        if (length > bytes.size()) return -2;
        if (segment.cmd < push || segment.cmd > tellWindow) return -3;

        remoteWindow = segment.wnd;
        // Answers are repeated. Only the first one tells how long the way is: a later one, how long nobody spoke.
        const bool isAwaited = segment.cmd == ack && std::ranges::count(sendBuffer, segment.sn, &Segment::sn);
        while (!sendBuffer.empty() && ahead(segment.una, sendBuffer.front().sn) > 0) sendBuffer.pop_front();
        if (segment.cmd == ack) {
            if (isAwaited && ahead(current, segment.ts) >= 0) learnRoundTrip(ahead(current, segment.ts));
            acknowledged(segment.sn);
            newest = !anyAck || ahead(segment.sn, newest) > 0 ? segment.sn : newest;
            anyAck = true;
        } else if (segment.cmd == push && ahead(recvNext + window, segment.sn) > 0) {
            ackList.push_back({segment.sn, segment.ts});           // a repeated one too: our answer may have been lost
            segment.data.assign(bytes.begin(), bytes.begin() + length);
            if (ahead(segment.sn, recvNext) >= 0) keep(std::move(segment));
        }
        sendUna = sendBuffer.empty() ? sendNext : sendBuffer.front().sn;
        bytes = bytes.subspan(length);
    }
    if (anyAck) skipped(newest);
    if (ahead(sendUna, firstOpen) > 0) widen();
    return 0;
}

void KCP::learnRoundTrip(int rtt) {
    if (smoothRtt == 0) {
        smoothRtt = rtt;
        rttVariance = rtt / 2;
    } else {
        rttVariance = (3 * rttVariance + std::abs(rtt - smoothRtt)) / 4;
        smoothRtt = std::max(1, (7 * smoothRtt + rtt) / 8);
    }
    rto = std::clamp(smoothRtt + std::max(tuning.interval, 4 * rttVariance), tuning.minRto, longestRto);
}

void KCP::acknowledged(uint32_t sn) {
    const auto found = std::ranges::find(sendBuffer, sn, &Segment::sn);
    if (found != sendBuffer.end()) sendBuffer.erase(found);
}

void KCP::skipped(uint32_t newest) {
    for (Segment& segment : sendBuffer)
        if (ahead(newest, segment.sn) > 0) ++segment.fastack;
}

void KCP::keep(Segment segment) {
    auto at = recvBuffer.end();
    while (at != recvBuffer.begin() && ahead(std::prev(at)->sn, segment.sn) > 0) --at;
    if (at == recvBuffer.begin() || std::prev(at)->sn != segment.sn) recvBuffer.insert(at, std::move(segment));
    deliver();
}

void KCP::deliver() {
    for (; !recvBuffer.empty() && recvBuffer.front().sn == recvNext && recvQueue.size() < window; ++recvNext) {
        recvQueue.push_back(std::move(recvBuffer.front()));
        recvBuffer.pop_front();
    }
}

int KCP::PeekSize() const {
    int length = 0;
    for (const Segment& segment : recvQueue) {
        length += static_cast<int>(segment.data.size());
        if (segment.frg == 0) return length;
    }
    return -1;
}

bool KCP::Recv(std::vector<uint8_t>& message) {
    if (PeekSize() < 0) return false;
    message.clear();
    for (bool isLast = false; !isLast; recvQueue.pop_front()) {
        const Segment& segment = recvQueue.front();
        message.insert(message.end(), segment.data.begin(), segment.data.end());
        isLast = segment.frg == 0;
    }
    deliver();
    return true;
}

/// The congestion window grows with what the other side has taken: fast at first, then slowly.
void KCP::widen() {
    if (congestionWindow >= remoteWindow) return;
    if (congestionWindow < threshold) {
        ++congestionWindow;
        increment += mss;
    } else {
        increment = std::max<uint32_t>(increment, mss);
        increment += mss * mss / increment + mss / 16;
        if ((congestionWindow + 1) * mss <= increment) ++congestionWindow;
    }
    if (congestionWindow > remoteWindow) {
        congestionWindow = remoteWindow;
        increment = remoteWindow * mss;
    }
}

// ---- what goes out ----

bool KCP::Update(uint32_t now) {
    current = now;
    if (!updated) {
        updated = true;
        flushAt = now;
    }
    const int late = ahead(now, flushAt);
    if (late >= 10000 || late < -10000) flushAt = now;             // the clock has jumped
    else if (late < 0) return false;
    flushAt += static_cast<uint32_t>(tuning.interval);
    if (ahead(now, flushAt) >= 0) flushAt = now + static_cast<uint32_t>(tuning.interval);
    flush();
    return true;
}

uint16_t KCP::freeWindow() const { return static_cast<uint16_t>(recvQueue.size() < window ? window - recvQueue.size() : 0); }

void KCP::put(const Segment& segment) {
    if (datagram.size() + overhead + segment.data.size() > mtu) sendRest();
    ::put(datagram, conv);
    ::put(datagram, segment.cmd);
    ::put(datagram, segment.frg);
    ::put(datagram, freeWindow());
    ::put(datagram, segment.ts);
    ::put(datagram, segment.sn);
    ::put(datagram, recvNext);
    ::put(datagram, static_cast<uint32_t>(segment.data.size()));
    datagram.insert(datagram.end(), segment.data.begin(), segment.data.end());
}

void KCP::sendRest() {
    if (!datagram.empty()) output(datagram);
    datagram.clear();
}

void KCP::flushAcks() {
    if (!ackList.empty()) {
        needFastAck = false;
        std::swap(lastAckList, ackList);
        ackList.clear();
    } else {
        needFastAck = !needFastAck;
        if (needFastAck) return;
    }
    for (const Ack& each : lastAckList) put({.cmd = ack, .ts = each.ts, .sn = each.sn});
}

/// The other side has no room: ask now and then whether it has some again.
void KCP::flushProbe() {
    if (remoteWindow != 0) {
        probeWait = 0;
    } else if (probeWait == 0) {
        probeWait = firstProbe;
        probeAt = current + probeWait;
    } else if (ahead(current, probeAt) >= 0) {
        probeWait = std::min(probeWait + probeWait / 2, longestProbe);
        probeAt = current + probeWait;
        put({.cmd = askWindow});
    }
}

bool KCP::isDue(Segment& segment, bool& lost, bool& skipped) {
    if (segment.xmit == 0) {
        segment.rto = static_cast<uint32_t>(rto);
        segment.resendts = current + segment.rto + (tuning.noDelay ? 0 : segment.rto / 8);
    } else if (ahead(current, segment.resendts) >= 0) {
        segment.rto += static_cast<uint32_t>(tuning.noDelay ? rto / 2 : rto);
        segment.resendts = current + segment.rto;
        lost = true;
    } else if (tuning.fastResend > 0 && segment.fastack >= static_cast<uint32_t>(tuning.fastResend)) {
        segment.fastack = 0;
        segment.resendts = current + segment.rto;
        skipped = true;
    } else {
        return false;
    }
    ++segment.xmit;
    return true;
}

void KCP::flush() {
    flushAcks();
    flushProbe();

    uint32_t open = std::min(window, remoteWindow);
    if (tuning.congestionControl) open = std::min(open, congestionWindow);
    for (; !sendQueue.empty() && ahead(sendUna + open, sendNext) > 0; sendQueue.pop_front()) {
        sendBuffer.push_back(std::move(sendQueue.front()));
        sendBuffer.back().sn = sendNext++;
    }

    bool lost = false, skipped = false;
    for (Segment& segment : sendBuffer) {
        if (!isDue(segment, lost, skipped)) continue;
        needFastAck = false;
        segment.ts = current;
        put(segment);
    }
    sendRest();

    if (skipped) {
        threshold = std::max<uint32_t>(2, (sendNext - sendUna) / 2);
        congestionWindow = threshold + static_cast<uint32_t>(tuning.fastResend);
        increment = congestionWindow * mss;
    }
    if (lost) threshold = std::max<uint32_t>(2, open / 2);
    if (lost || congestionWindow < 1) {
        congestionWindow = 1;
        increment = mss;
    }
}
