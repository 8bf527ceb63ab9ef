#pragma once
// The published KCP protocol: messages over datagrams, all of them, in order. Each datagram holds segments; those that are
// not acknowledged are sent again, early ones wait for those before them.
//
// The room server speaks a dialect: a message is one segment, questions for our window get no answer of their own (every
// segment carries it), and while nothing new comes, every second flush repeats the last acknowledgements.
//
// Set for speed, not for bandwidth. It has no clock and no socket: the caller gives the time and takes the datagrams.
#include <cstdint>
#include <deque>
#include <functional>
#include <span>
#include <vector>

class KCP {
  public:
    struct Tuning {
        int interval = 100;                            ///< milliseconds between two flushes
        int minRto = 100;                              ///< the shortest wait before a segment is sent again
        bool noDelay = false;                          ///< waits grow by half instead of doubling
        int fastResend = 0;                            ///< so many later ones acknowledged: send again at once; 0: never
        bool congestionControl = true;
    };
    using Output = std::function<void(std::span<const uint8_t> datagram)>;

    KCP(uint32_t conv, Tuning tuning, Output output) : conv(conv), tuning(tuning), output(std::move(output)) {}

    static constexpr int mtu = 996, overhead = 24, mss = mtu - overhead;

    /// Queues a message; it leaves with a flush. -1 for an empty one and for one that no datagram could carry.
    int Send(std::span<const uint8_t> message);
    /// A datagram of the other side. 0, or why it is refused: -1 another conversation, -2 cut short, -3 unknown command.
    int Input(std::span<const uint8_t> datagram);
    /// The length of the next whole message, or -1.
    int PeekSize() const;
    /// Takes it. False when there is none.
    bool Recv(std::vector<uint8_t>& message);
    /// Sends what is due, when the interval has passed; says whether it has. Milliseconds, which may wrap.
    bool Update(uint32_t now);

  private:
    struct Ack { uint32_t sn, ts; };
    struct Segment {
        uint8_t cmd = 0, frg = 0;
        uint16_t wnd = 0;
        uint32_t ts = 0, sn = 0, una = 0;
        std::vector<uint8_t> data;
        uint32_t resendts = 0, rto = 0, fastack = 0, xmit = 0;
    };
    void learnRoundTrip(int rtt);
    void acknowledged(uint32_t sn);
    void skipped(uint32_t newest);
    void keep(Segment);
    void deliver();
    void widen();
    void flush();
    void flushAcks();
    void flushProbe();
    bool isDue(Segment&, bool& lost, bool& skipped);
    void put(const Segment&);
    void sendRest();
    uint16_t freeWindow() const;

    uint32_t conv;
    Tuning tuning;
    Output output;

    std::deque<Segment> sendQueue, sendBuffer;         // not yet sent, and not yet acknowledged
    std::deque<Segment> recvBuffer, recvQueue;         // with gaps, and without
    uint32_t sendUna = 0, sendNext = 0, recvNext = 0;
    std::vector<Ack> ackList, lastAckList;
    bool needFastAck = false;

    int rttVariance = 0, smoothRtt = 0, rto = 200;
    uint32_t remoteWindow = 32, congestionWindow = 0, threshold = 2, increment = 0;
    uint32_t probeAt = 0, probeWait = 0;
    uint32_t current = 0, flushAt = 0;
    bool updated = false;
    std::vector<uint8_t> datagram;                     // being filled
};
