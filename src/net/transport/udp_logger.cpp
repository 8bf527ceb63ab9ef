/*
 * Notes frames and datagrams as lines of text and counts what stands out, all in one static
 * `state`. `start` empties it and switches the noting on; `add`, `toLogic` and `append` do nothing
 * while it is off. `upload` switches it off and writes the counts before the text.
 */
#include "net/transport/udp_logger.h"

#include "core/clock.h"
#include "core/date_text.h"
#include "core/format.h"
#include "serialization/data_files.h"

static struct {
    std::string text;
    UDPLogger::Counted counted;
    uint32_t recvSeq = 0;                              // the number of the datagram that is expected,
    uint32_t recvSn = 0, recvTs = 0;                   // of the segment, and the time of the one before; 0: of none yet
} state;

const UDPLogger::Counted& UDPLogger::counted() { return state.counted; }

void UDPLogger::start() {
    state = {};
    isOn = true;
}

void UDPLogger::add(int frame, int exec, int rest) {
    if (!isOn) return;
    state.text += formatText("[frame:{0}, exec:{1}, rest:{2}]\n", frame, exec, rest);
    ++state.counted.frames[exec];
}
void UDPLogger::toLogic(int frame) { if (isOn) state.text += formatText("[logic:{0}]\n", frame); }

void UDPLogger::append(bool recv, std::span<const uint8_t> datagram) {
    constexpr size_t numberLength = 4, headLength = 24;
    constexpr uint32_t push = 81, late = 45;           // milliseconds: a frame lasts 50
    if (!isOn || datagram.size() < numberLength) return;
    size_t at = 0;
    // Reads the lowest byte first and moves `at` on. It checks no bounds: the size test above and
    // the loop condition do that.
    const auto take = [&](int bytes) {
        uint32_t number = 0;
        for (int i = 0; i < bytes; ++i) number |= uint32_t(datagram[at++]) << (8 * i);
        return number;
    };
    const uint32_t sequence = take(4);
    uint32_t cmd = 0, ts = 0, sn = 0;
    while (datagram.size() - at >= headLength) {
        const uint32_t conv = take(4);
        cmd = take(1);
        const uint32_t frg = take(1), wnd = take(2);
        // Each read moves `at`, so the order of these statements is the layout: 4+1+1+2+4+4+4+4 =
        // 24 bytes.
        ts = take(4), sn = take(4);
        const uint32_t una = take(4), length = take(4);
        state.text += formatText("[{10:f3}][{9},{0},{1},{2},{3},{4},{5},{6},{7},{8}]\n", sequence, conv, cmd, frg, wnd,
                                 ts, sn, una, length, recv ? "recv" : "send", Clock::real());
        // A length that reaches past the end stops at the end; otherwise the unsigned subtraction
        // in the loop condition would wrap.
        at += std::min<size_t>(length, datagram.size() - at);
    }
    if (!recv || sequence < state.recvSeq) return;     // each comes three times
    // If 5 is expected and 8 comes, `drop[5]` is 3. A copy of 5 that arrives later does not take
    // that back.
    if (state.recvSeq != 0 && sequence > state.recvSeq) state.counted.drop[state.recvSeq] = sequence - state.recvSeq;
    state.recvSeq = sequence + 1;
    if (cmd != push || sn < state.recvSn) return;      // sent again
    const uint32_t gap = state.recvTs == 0 ? 0 : ts - state.recvTs;
    // These values are from the last segment of the datagram. Stamps 1000 and 1100 give a lag of
    // 100; the first segment is entered with 0.
    if (gap == 0 || gap > late) state.counted.lag[sn] = gap;
    state.recvSn = sn + 1;
    state.recvTs = ts;
}

// Two pictures with 3 frames and one with 4 give "[frames,3:2,4:1]".
template <class Key, class Value> static std::string line(const std::map<Key, Value>& counts, const char* name) {
    std::string text = std::string("[") + name;
    for (const auto& [key, count] : counts) text += formatText(",{0}:{1}", key, count);
    return text + "]\n";
}

std::string UDPLogger::upload() {
    isOn = false;
    const std::string path = ResPath::Logs + "UDP_" + dateText("yyyyMMdd_HHmm") + ".log";
    // The counts stay readable through `counted` until the next `start`.
    const Counted& all = state.counted;
    return XFile::WriteAllText(path,
                               line(all.frames, "frames") + line(all.drop, "drop") + line(all.lag, "lag") + state.text)
               ? path
               : "";
}
