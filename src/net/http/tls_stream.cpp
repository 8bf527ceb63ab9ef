#include "net/http/tls_stream.h"

#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <sys/time.h>

#include <stdexcept>

#include "net/transport/addresses.h"

struct TlsStream::Inside {
    Socket socket;
    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context{SSL_CTX_new(TLS_client_method()), SSL_CTX_free};
    std::unique_ptr<SSL, decltype(&SSL_free)> ssl{nullptr, SSL_free};

    [[noreturn]] void fail(const std::string& what) const {
        char reason[256] = "the connection has ended or is silent";
        if (const long verified = ssl ? SSL_get_verify_result(ssl.get()) : X509_V_OK; verified != X509_V_OK)
            throw std::runtime_error(what + ": " + X509_verify_cert_error_string(verified));
        if (const unsigned long code = ERR_get_error()) ERR_error_string_n(code, reason, sizeof reason);
        throw std::runtime_error(what + ": " + reason);
    }
};

TlsStream::TlsStream(const std::string& address, int port, const std::string& host, int patience) : inside(std::make_unique<Inside>()) {
    const Endpoint server = Ipv6Utils::resolve(address, port);
    inside->socket = Socket(socket(server.family(), SOCK_STREAM | SOCK_CLOEXEC, 0));
    const Socket& socket = inside->socket;
    if (!socket) throwSocketError("no socket");
    const timeval wait{.tv_sec = patience, .tv_usec = 0};
    const int now = 1, receiveRoom = 512 * 1024, sendRoom = 256 * 1024;
    setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &wait, sizeof wait);
    setsockopt(socket, SOL_SOCKET, SO_SNDTIMEO, &wait, sizeof wait);
    setsockopt(socket, SOL_SOCKET, SO_RCVBUF, &receiveRoom, sizeof receiveRoom);
    setsockopt(socket, SOL_SOCKET, SO_SNDBUF, &sendRoom, sizeof sendRoom);
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &now, sizeof now);
    if (connect(socket, server.raw(), server.length) != 0) throwSocketError("connect to " + server.text());

    SSL_CTX* const context = inside->context.get();
    SSL_CTX_set_default_verify_paths(context);
    SSL_CTX_set_verify(context, SSL_VERIFY_PEER, nullptr);
    SSL_CTX_set_min_proto_version(context, TLS1_2_VERSION);
    inside->ssl.reset(SSL_new(context));
    SSL* const ssl = inside->ssl.get();
    SSL_set_tlsext_host_name(ssl, host.c_str());
    if (!SSL_set1_host(ssl, host.c_str()) || !SSL_set_fd(ssl, socket) || SSL_connect(ssl) != 1) inside->fail("TLS with " + host);
}

TlsStream::~TlsStream() = default;

void TlsStream::write(std::string_view bytes) {
    size_t written = 0;
    if (!bytes.empty() && SSL_write_ex(inside->ssl.get(), bytes.data(), bytes.size(), &written) != 1) inside->fail("TLS write");
}

size_t TlsStream::read(std::span<uint8_t> into, const std::function<bool()>& waitsOn) {
    SSL* const ssl = inside->ssl.get();
    size_t length = 0;
    while (SSL_read_ex(ssl, into.data(), into.size(), &length) != 1) {
        const int reason = SSL_get_error(ssl, 0);
        if (reason == SSL_ERROR_ZERO_RETURN) return 0;
        if (reason != SSL_ERROR_WANT_READ || !waitsOn || !waitsOn()) inside->fail("TLS read");
    }
    return length;
}
