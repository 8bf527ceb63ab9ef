#pragma once
// Messages over TCP: to the game server, to the login server, and one leg of the link to a match room.
//
// On the wire a message is its number and the length of its body, four bytes each, the highest first, and the body. With a
// key, bodies are mixed with it, each from the key's beginning.
//
// A connection knows nothing about kinds of messages: it hands bodies to whoever registered for their number. What he gets
// is valid during the call only. Main thread only; nothing here waits but a send into a full pipe.
#include <deque>
#include <functional>
#include <span>
#include <unordered_map>
#include <vector>

#include "core/event.h"
#include "net/transport/addresses.h"

class TcpConnection {
  public:
    using Body = std::span<const uint8_t>;
    using Handler = std::function<void(Body)>;

    explicit TcpConnection(std::string password = {});
    ~TcpConnection() { close(); }
    TcpConnection(const TcpConnection&) = delete;

    /// A connection that is open or on its way is closed first. `onConnected` is called once, in a later frame, unless the
    /// connection is closed before. A host whose name nobody knows is one that can't be reached.
    void connect(const std::string& ip, int port, std::function<void(bool success)> onConnected);
    bool Connected() const { return client && isOpen && connected; }
    /// Handlers stay, for the next `connect`.
    void close();

    /// False, and `OnDisconnected`, when the server is gone. Only sending finds that out, so somebody must send now and then.
    bool send(int msgId, Body body);

    /// Hears every message of this number, after those who registered before.
    void registerMsg(int msgId, Handler);
    /// Hears the next one that nobody else in this queue waits for: answers come in the order of their requests.
    void registerMsgOnce(int msgId, Handler);
    Event<> OnDisconnected;

    static constexpr size_t longest = 512 * 1024;      ///< a message with its head
    static constexpr std::string_view colour = "008000ff", answerColour = "808000ff";      ///< of messages in the log
    /// How far the last attempt of any connection came, for the notice that a player reads to the support.
    static inline int step = 0;

  private:
    void begin(const Endpoint& server);
    void everyFrame();
    void finishConnect();
    void report(bool success);
    void receive();
    void dispatch(int msgId, std::span<uint8_t> body);
    void scramble(std::span<uint8_t> body) const;
    bool fail(const std::string& message);

    std::string password;
    std::shared_ptr<void> lookUp;                      // of the server's address, while it goes on
    Socket client;
    bool isOpen = false;                               // the socket has reached the server
    bool connected = false;                            // until a send fails
    uint64_t tickerId = 0;
    std::function<void(bool)> onConnected;
    std::vector<uint8_t> recvBuf;
    size_t recvCurLen = 0;
    std::unordered_map<int, std::deque<Handler>> recvMap;
    std::unordered_map<int, std::deque<Handler>> recvQueue;
};

struct MsgUtils {
    /// Those that come many times a second: traces of them are kept apart.
    static bool isFrequency(int msgId);
    /// A login or a payment: nobody shall read in a log what it holds.
    static bool isPrivate(int msgId);
};
