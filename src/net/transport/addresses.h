#pragma once
// Host names and sockets.
#include <netdb.h>
#include <sys/socket.h>

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>

/// The address of a server, ready for a socket.
struct Endpoint {
    sockaddr_storage address{};
    socklen_t length = 0;
    int family() const { return address.ss_family; }
    const sockaddr* raw() const { return reinterpret_cast<const sockaddr*>(&address); }
    std::string text() const;                          ///< without the port
};

struct Ipv6Utils {
    /// Of a host name or an address. Waits for the answer. `prefer` is AF_INET or AF_INET6; the other kind does when there
    /// is none. Throws std::runtime_error for what is neither.
    static Endpoint resolve(const std::string& host, int port, int prefer = AF_INET);
    /// The same on a thread of its own: a phone without a network searches for long. `found` is called in a later frame,
    /// with nothing when there is no address, which the log tells; and never when what is returned is gone by then.
    [[nodiscard]] static std::shared_ptr<void> lookUp(const std::string& host, int port, int prefer,
                                                      std::function<void(const std::optional<Endpoint>&)> found);
    /// The first IPv4 address as text, or what there is.
    static std::string getIpaddress(const std::string& host) { return resolve(host, 0).text(); }
};

/// A socket that closes itself.
class Socket {
  public:
    Socket() = default;
    explicit Socket(int descriptor) : descriptor(descriptor) {}
    Socket(Socket&& other) noexcept : descriptor(std::exchange(other.descriptor, -1)) {}
    Socket& operator=(Socket&& other) noexcept { return std::swap(descriptor, other.descriptor), *this; }
    ~Socket();
    explicit operator bool() const { return descriptor >= 0; }
    operator int() const { return descriptor; }

  private:
    int descriptor = -1;
};
/// Throws std::runtime_error with the system's words.
[[noreturn]] void throwSocketError(const std::string& what);
