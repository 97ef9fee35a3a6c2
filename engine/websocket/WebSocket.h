// One end of a websocket, the client's or the server's. Whatever happens on the connection waits in order until
// Dispatch is called: no event is raised at any other time, and none once the object is gone.
#pragma once

#include "engine/core/Event.h"

#include <memory>
#include <string>

namespace engine {

namespace detail {
class WebSocketLink;
}

struct WebSocketSettings {
    double handshakeTimeout = 15;       ///< real seconds to connect, and to wait for the answer to a close frame
    double silenceTimeout = 0;          ///< real seconds without a sign of life that end it; 0: as usual on the web
    size_t maxMessageBytes = 16 << 20;  ///< a longer message ends the connection
    size_t maxWaitingBytes = 64 << 20;  ///< unread ones hold the peer up; unsent ones end the connection
};

enum class WebSocketFault { None, Timeout, Certificate, Other };

class WebSocket {
public:
    explicit WebSocket(std::shared_ptr<detail::WebSocketLink> link);
    WebSocket(const WebSocket&) = delete;
    ~WebSocket();  ///< drops the connection, unless it is closing already

    Event<> Opened;
    Event<const std::string&> MessageReceived;
    Event<const std::string&> Failed;  ///< why the connection broke or never came to be; Closed follows
    Event<int> Closed;                 ///< the peer's code; 1006 when the connection ended without a close frame

    bool IsOpen() const;
    /// What Failed was about.
    WebSocketFault Fault() const;
    void Send(std::string text);
    void SendBinary(std::string bytes);
    /// Closes once everything sent before is out.
    void Close(int code);
    /// Drops the connection without a close frame. Nothing arrives any more.
    void Abort();

    /// Raises the events of what has arrived, for one turn of about this many bytes: a peer that sends without pause
    /// must not keep the thread. True when more may wait. Handlers may close and even destroy the socket.
    bool Dispatch(size_t turnBytes = 1 << 20);

protected:
    const std::shared_ptr<detail::WebSocketLink> _link;
};

}  // namespace engine
