#pragma once
// Asks a Redis server, as far as the verification of matches needs it: take a job from a list, put the verdict into another.
//
//     XRedis redis("127.0.0.1", 6380);
//     std::optional<Bytes> job;
//     co_await redis.SendCommandAsync("blpop", {"List.Verify.1.2", "0"}, job);
//
// One question at a time. Main thread.
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "core/routine.h"
#include "net/transport/addresses.h"

class XRedis {
  public:
    using Bytes = std::vector<uint8_t>;
    /// A reply may have so many bytes.
    XRedis(std::string host, int port, size_t capacity = 2 << 20) : host(std::move(host)), port(port), capacity(capacity) {}

    /// Connects if need be, and tries again each frame while nobody is there. `reply` gets the text or the bytes that come,
    /// of a list the last; nothing for numbers, for "nothing" and for errors. It must outlive the routine.
    Routine SendCommandAsync(std::string command, std::vector<std::string> arguments, std::optional<Bytes>& reply);
    void Close() { socket = {}; }

    /// What has come so far, as a reply. `isWhole`: nothing is missing. Throws std::runtime_error for what is no reply.
    struct Reply { bool isWhole = false; std::optional<Bytes> content; };
    static Reply parse(std::span<const uint8_t> received);

  private:
    bool connect();

    std::string host;
    int port;
    size_t capacity;
    Socket socket;
};
