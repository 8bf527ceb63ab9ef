#include "net/transport/redis.h"

#include <netinet/in.h>
#include <netinet/tcp.h>

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <cstring>
#include <stdexcept>

#include "core/log.h"

namespace {

/// Reads a reply from its beginning on.
struct Parser {
    std::span<const uint8_t> in;
    size_t at = 0;

    /// The text up to the end of the line; empty when that has not come yet.
    std::optional<std::string_view> line() {
        const auto rest = in.subspan(at);
        const std::string_view text(reinterpret_cast<const char*>(rest.data()), rest.size());
        const size_t end = text.find("\r\n");
        if (end == text.npos) return {};
        at += end + 2;
        return text.substr(0, end);
    }
    static int64_t number(std::string_view text) {
        int64_t value = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error != std::errc() || end != text.data() + text.size()) throw std::runtime_error("redis: no number: " + std::string(text));
        return value;
    }

    XRedis::Reply reply(int depth = 0) {
        const auto head = line();
        if (!head) return {};
        if (head->empty() || depth > 8) throw std::runtime_error("redis: no reply");
        const std::string_view rest = head->substr(1);
        switch ((*head)[0]) {
            case '$': {
                const int64_t length = number(rest);
                if (length < 0) return {true, {}};
                if (in.size() - at < size_t(length) + 2) return {};
                const auto from = in.begin() + ptrdiff_t(at);
                at += size_t(length) + 2;
                return {true, XRedis::Bytes(from, from + length)};
            }
            case '*': {
                XRedis::Reply last{true, {}};
                for (int64_t left = number(rest); left > 0 && last.isWhole; --left) last = reply(depth + 1);
                return last;
            }
            case '-': XLogger::LogErrorFormat("redis: {0}", rest); return {true, {}, true};
            case '+': case ':': return {true, {}};
            default: throw std::runtime_error("redis: no reply: " + std::string(*head));
        }
    }
};

std::string encode(const std::string& command, const std::vector<std::string>& arguments) {
    std::string text = "*" + std::to_string(1 + arguments.size()) + "\r\n";
    const auto add = [&](const std::string& part) { text += "$" + std::to_string(part.size()) + "\r\n" + part + "\r\n"; };
    add(command);
    for (const std::string& argument : arguments) add(argument);
    return text;
}

}  // namespace

XRedis::Reply XRedis::parse(std::span<const uint8_t> received) { return Parser{received}.reply(); }

/// The other machine may vanish without a word, while nobody speaks or in the middle of a question.
static void noticeACutLine(int socket) {
    constexpr int on = 1, quiet = 10, between = 5;     // seconds
    constexpr unsigned unanswered = 20'000;            // milliseconds
    constexpr timeval longestWait{.tv_sec = 5, .tv_usec = 0};          // for a machine that does not answer at all
    setsockopt(socket, SOL_SOCKET, SO_KEEPALIVE, &on, sizeof on);
    setsockopt(socket, IPPROTO_TCP, TCP_KEEPIDLE, &quiet, sizeof quiet);
    setsockopt(socket, IPPROTO_TCP, TCP_KEEPINTVL, &between, sizeof between);
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &unanswered, sizeof unanswered);
    setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &longestWait, sizeof longestWait);
}

bool XRedis::connect() {
    if (socket) return true;
    try {
        const Endpoint server = Ipv6Utils::resolve(host, port);
        Socket made(::socket(server.family(), SOCK_STREAM | SOCK_CLOEXEC, 0));
        const int noDelay = 1;
        setsockopt(made, IPPROTO_TCP, TCP_NODELAY, &noDelay, sizeof noDelay);
        noticeACutLine(made);
        if (!made || ::connect(made, server.raw(), server.length) != 0) throwSocketError("redis " + host);
        socket = std::move(made);
        return true;
    } catch (const std::exception& failure) {
        XLogger::LogError(std::string(failure.what()));
        return false;
    }
}

Routine XRedis::SendCommandAsync(std::string command, std::vector<std::string> arguments, Reply& reply) {
    constexpr double pause = 1;                        // a server that is away is not asked in every frame
    reply = {};
    while (!connect()) co_await seconds(pause);
    const std::string question = encode(command, arguments);
    for (size_t sent = 0; sent < question.size();) {
        const ssize_t count = ::send(socket, question.data() + sent, question.size() - sent, MSG_NOSIGNAL | MSG_DONTWAIT);
        if (count > 0) sent += size_t(count);
        else if (errno == EAGAIN || errno == EWOULDBLOCK) co_await nextFrame();
        else co_return XLogger::LogErrorFormat("redis: {0}", std::strerror(errno)), Close();
    }
    Bytes received;
    while (true) {
        uint8_t part[65536];
        const ssize_t count = ::recv(socket, part, sizeof part, holdsEverythingUp ? 0 : MSG_DONTWAIT);
        if (count < 0 && (errno == EAGAIN || errno == EWOULDBLOCK)) {
            co_await nextFrame();
            continue;
        }
        if (count <= 0) co_return XLogger::LogError("recv data len <= 0"), Close();
        if (received.size() + size_t(count) > capacity) {          // asked again, it would be as long
            XLogger::LogErrorFormat("redis: a reply to {0} has more than {1} bytes", command, capacity);
            reply.isWhole = true;
            co_return Close();
        }
        received.insert(received.end(), part, part + count);
        try {
            if (Reply whole = parse(received); whole.isWhole) co_return void(reply = std::move(whole));
        } catch (const std::exception& failure) {
            co_return XLogger::LogError(std::string(failure.what())), Close();
        }
    }
}

XRedis::Reply XRedis::SendCommand(std::string command, std::vector<std::string> arguments) {
    Reply reply;
    if (!connect()) return reply;
    holdsEverythingUp = true;
    syncRun(SendCommandAsync(std::move(command), std::move(arguments), reply));
    holdsEverythingUp = false;
    return reply;
}
