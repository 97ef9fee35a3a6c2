// The client's end of a websocket, ws or wss. One object serves one connection.
#pragma once

#include "engine/websocket/WebSocket.h"

namespace engine {

class WebSocketClient : public WebSocket {
public:
    /// Throws std::invalid_argument when this is not a websocket URL.
    explicit WebSocketClient(const std::string& url, WebSocketSettings settings = {});

    /// Returns at once; Opened or Failed reports the outcome.
    void Connect();
};

}  // namespace engine
