#pragma once
// An encrypted connection for whoever speaks a protocol of his own over it. The certificate is checked for the host's name.
// It waits, so it is for threads other than the main one.
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>

class TlsStream {
  public:
    /// `address` is where to connect, the host's name or one of its addresses. What fails throws std::runtime_error, and so
    /// does a silence of more than `patience` seconds in any call.
    TlsStream(const std::string& address, int port, const std::string& host, int patience);
    ~TlsStream();
    TlsStream(const TlsStream&) = delete;

    void write(std::string_view bytes);
    /// At least one byte; 0 when the other side has ended. Who brings `waitsOn` is asked after each such silence.
    size_t read(std::span<uint8_t> into, const std::function<bool()>& waitsOn = {});

  private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};
