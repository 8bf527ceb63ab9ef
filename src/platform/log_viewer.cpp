/*
 * Shows the log in browsers through a small WebSocket server. `LogViewer` may be called from other
 * threads: it only posts messages to the loop, whose single thread accepts browsers, keeps the set
 * of sessions and writes to them, so none of that needs a lock. Each `Session` queues its own
 * messages, and is kept alive by the callbacks of its pending reads and writes.
 */
#include "platform/log_viewer.h"

#include <boost/asio.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <set>
#include <stdexcept>
#include <thread>

#include "core/date_text.h"

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using Error = boost::system::error_code;

namespace {

// The content is shared, so one text serves all browsers and lives until the last write of it is
// done.
struct Message { bool isText; std::shared_ptr<const std::string> content; };

constexpr size_t mostWaiting = 10'000;                 // messages for a browser that does not read

/// One browser. Lives as long as it reads.
class Session : public std::enable_shared_from_this<Session> {
  public:
    Session(asio::ip::tcp::socket socket, std::set<Session*>& all) : stream(std::move(socket)), all(all) {}
    // Harmless for a session whose handshake failed and which was never in the set.
    ~Session() { all.erase(this); }

    // Not part of the constructor, because `shared_from_this` works only once a `shared_ptr` owns
    // the session.
    void open() {
        stream.async_accept([self = shared_from_this()](Error error) {
            if (error) return;
            self->all.insert(self.get());
            const std::string now = dateText("MM/dd/yyyy HH:mm:ss");
            self->send({true, std::make_shared<std::string>("Log:---------- connected to Qmotor:" + now + " ----------")});
            self->read();
        });
    }
    void send(const Message& message) {
        if (waiting.size() >= mostWaiting) return close();
        waiting.push_back(message);
        // A stream allows one write at a time. With more than one waiting, a write is under way,
        // and its callback starts the next.
        if (waiting.size() == 1) writeNext();
    }
    void close() {
        Error ignored;
        stream.next_layer().close(ignored);            // what is under way ends with an error, and nobody holds the session
    }

  private:
    void read() {                                      // nothing that browsers say matters, only that they are there
        // After an error no new read starts, and this callback lets go of the session.
        stream.async_read(heard, [self = shared_from_this()](Error error, size_t) {
            self->heard.clear();
            if (!error) self->read();
        });
    }
    void writeNext() {
        stream.text(waiting.front().isText);
        stream.async_write(asio::buffer(*waiting.front().content), [self = shared_from_this()](Error error, size_t) {
            if (error) return;
            // Removed only now, since the write was reading from its content. After an error it
            // stays, so the queue is never empty and `send` starts no further write.
            self->waiting.pop_front();
            if (!self->waiting.empty()) self->writeNext();
        });
    }

    websocket::stream<asio::ip::tcp::socket> stream;
    std::set<Session*>& all;
    // 4096 is the limit of the buffer, not its first size: a longer message from a browser ends
    // the reading with an error.
    boost::beast::flat_buffer heard{4096};
    std::deque<Message> waiting;                       // the first is being written
};

}  // namespace

/// Everything but its making runs on its own thread.
struct LogViewer::Server {
    std::set<Session*> sessions;                       // before the loop, which holds the sessions
    asio::io_context loop;
    asio::ip::tcp::acceptor acceptor{loop};
    std::thread thread;

    Server(const std::string& address, uint16_t port) {
        const asio::ip::tcp::endpoint place(asio::ip::make_address(address), port);
        acceptor.open(place.protocol());
        acceptor.set_option(asio::socket_base::reuse_address(true));
        // Throws if the port is taken. The thread does not run yet, so there is nothing to join.
        acceptor.bind(place);
        acceptor.listen();
        // Before the thread starts, because `run` returns at once when the loop has no work.
        accept();
        thread = std::thread([this] { loop.run(); });
    }
    ~Server() {
        // Lets `run` return though an accept is still pending. After the join, destroying the loop
        // drops the remaining callbacks and with them the sessions.
        loop.stop();
        thread.join();
    }
    void accept() {
        acceptor.async_accept([this](Error error, asio::ip::tcp::socket socket) {
            if (!error) std::make_shared<Session>(std::move(socket), sessions)->open();
            if (acceptor.is_open()) accept();
        });
    }
    void send(Message message) {
        asio::post(loop, [this, message = std::move(message)] {
            // The plain pointers hold because a session leaves the set when it dies, and that
            // happens on this thread while the loop runs.
            for (Session* session : std::set(sessions)) session->send(message);
        });
    }
};

LogViewer::LogViewer(const std::string& address, uint16_t port) : server(std::make_unique<Server>(address, port)) {}
// Defined here, where `Server` is complete, as its deletion requires.
LogViewer::~LogViewer() = default;

void LogViewer::SendToBrowser(std::string text) { server->send({true, std::make_shared<std::string>(std::move(text))}); }
void LogViewer::SendBytes(std::span<const uint8_t> bytes) {
    server->send({false, std::make_shared<std::string>(bytes.begin(), bytes.end())});
}

// Turns colour tags into HTML and escapes other markup: "<color=red>a<b</color>" becomes "<font
// color=red>a&lt;b</font>".
std::string LogViewer::toHtml(std::string_view text) {
    constexpr std::string_view opening = "<color=", closing = "</color>";
    std::string html;
    while (!text.empty()) {
        size_t taken = 1;
        const size_t end = text.starts_with(opening) ? text.find('>') : text.npos;
        const auto isPlain = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '#'; };
        // A value with anything but letters, digits and # is no tag, and its "<" is escaped below.
        // So quotes or spaces can't add attributes to the font tag.
        if (end != text.npos && std::ranges::all_of(text.substr(opening.size(), end - opening.size()), isPlain)) {
            // For "<color=red>" the opening has 7 characters and `end` is 10, so the 4 characters
            // "red>" are copied and 11 are taken.
            html.append("<font color=").append(text.substr(opening.size(), end + 1 - opening.size()));
            taken = end + 1;
        } else if (text.starts_with(closing)) {
            html += "</font>";
            taken = closing.size();
        } else {
            switch (text[0]) {
                case '<': html += "&lt;"; break;
                case '>': html += "&gt;"; break;
                case '&': html += "&amp;"; break;
                default: html += text[0];
            }
        }
        text.remove_prefix(taken);
    }
    return html;
}
