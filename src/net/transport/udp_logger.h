#pragma once
// Looks at the fast way to a match room while it is used: what was lost, what came late, and how many frames each
// picture had to work off. Off unless a developer switches it on. Main thread only.
#include <cstdint>
#include <map>
#include <span>
#include <string>

struct UDPLogger {
    static inline bool isOn = false;
    static void start();                               ///< anew
    static void add(int frame, int exec, int rest);    ///< a picture has run `exec` frames, and `rest` wait
    static void toLogic(int frame);                    ///< one of them
    /// A datagram with its number, and the segments inside.
    static void append(bool recv, std::span<const uint8_t> datagram);
    /// Ends it, and writes a file "Logs/UDP_...": what was counted, then all that was noted. Its path, or nothing.
    static std::string upload();

    struct Counted {
        std::map<int, int> frames;                     ///< how often a picture had so many
        std::map<uint32_t, uint32_t> drop;             ///< the first number that is missing, and how many are
        std::map<uint32_t, uint32_t> lag;  ///< a segment that came late, and the milliseconds since the one before
    };
    static const Counted& counted();
};
