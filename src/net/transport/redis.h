#pragma once
// Asks a Redis server, as far as the verification of matches needs it: take a job from a list, put the verdict into another.
//
//     XRedis redis("127.0.0.1", 6380);
//     XRedis::Reply job;
//     co_await redis.SendCommandAsync("blpop", {"List.Verify.1.2", "10"}, job);
//     if (!job.isDone()) ...                      // ask again: the line was cut, or the server refused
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

    struct Reply {
        bool isWhole = false;                          ///< nothing is missing
        std::optional<Bytes> content;                  ///< a text, or the last of a list; none for numbers and for "nothing"
        bool isError = false;                          ///< the server has not done what it was asked
        bool isDone() const { return isWhole && !isError; }
    };
    /// Connects if need be, and tries again every second while nobody is there. A line that is cut ends it with a reply
    /// that is not whole. `reply` must outlive the routine.
    Routine SendCommandAsync(std::string command, std::vector<std::string> arguments, Reply& reply);
    /// The same at once: nothing else goes on meanwhile. Without a server the reply is not whole.
    Reply SendCommand(std::string command, std::vector<std::string> arguments);
    void Close() { socket = {}; }

    /// What has come so far. Throws std::runtime_error for what is no reply.
    static Reply parse(std::span<const uint8_t> received);

  private:
    bool connect();

    std::string host;
    int port;
    size_t capacity;
    Socket socket;
    bool holdsEverythingUp = false;                    // until the reply is there
};
