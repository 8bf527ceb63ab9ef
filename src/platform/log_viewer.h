#pragma once
// Feeds the log viewer, a page in a browser, through a web socket.
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

class LogViewer {
  public:
    /// Listens from now on. Throws std::runtime_error when the address cannot be had.
    LogViewer(const std::string& address, uint16_t port);
    ~LogViewer();                                      ///< ends all connections

    // To every browser that is connected, from any thread. One that does not keep up loses its connection.
    void SendToBrowser(std::string text);
    void SendBytes(std::span<const uint8_t> bytes);

    /// The text as the page shows it: nothing in it is markup but the log's own colour tags.
    static std::string toHtml(std::string_view text);

  private:
    struct Server;
    std::unique_ptr<Server> server;
};
