// One end of a websocket, client or server. Events are queued in order until Dispatch is called: none is raised at any
// other time, or after the object is destroyed.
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
    double silenceTimeout = 0;          ///< idle timeout in real seconds; 0: the usual web default
    size_t maxMessageBytes = 16 << 20;  ///< a longer message ends the connection
    size_t maxWaitingBytes = 64 << 20;  ///< unread bytes stall the peer; unsent ones end the connection
    size_t maxStrangerBytes = 0;        ///< a server's limit for both while it doesn't trust the peer; 0: none
};

enum class WebSocketFault { None, Timeout, Certificate, Other };

class WebSocket {
public:
    explicit WebSocket(std::shared_ptr<detail::WebSocketLink> link);
    WebSocket(const WebSocket&) = delete;
    ~WebSocket();  ///< drops the connection, unless it is closing already

    Event<> Opened;
    Event<const std::string&> MessageReceived;
    Event<const std::string&> Failed;  ///< why the connection broke or failed to open; Closed follows
    Event<int> Closed;                 ///< the peer's code; 1006 when the connection ended without a close frame

    bool IsOpen() const;
    /// The cause of Failed.
    WebSocketFault Fault() const;
    void Send(std::string text);
    void SendBinary(std::string bytes);
    /// The peer has shown who it is: maxStrangerBytes applies no more.
    void Trust();
    /// Closes once everything sent before is out.
    void Close(int code);
    /// Drops the connection without a close frame. Nothing arrives any more.
    void Abort();

    /// Raises the queued events, up to about this many bytes, so that a flooding peer can't hog the thread. Returns
    /// true if more may be pending. Handlers may close and even destroy the socket.
    bool Dispatch(size_t turnBytes = 1 << 20);

protected:
    const std::shared_ptr<detail::WebSocketLink> _link;
};

}  // namespace engine
