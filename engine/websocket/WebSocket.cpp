/*
 * Passes the calls on a websocket to a shared link, and turns what the link has queued into
 * events. Dispatch takes the arrivals one at a time and raises the matching event on the caller's
 * thread. A client makes its link from a checked address but starts it only in Connect, so
 * handlers can be attached in between.
 */
#include "engine/websocket/WebSocket.h"

#include "engine/websocket/WebSocketClient.h"
#include "engine/websocket/internal/WebSocketLink.h"

#include <stdexcept>

namespace engine {

using detail::WebSocketArrival;
using detail::WebSocketLink;

WebSocket::WebSocket(std::shared_ptr<WebSocketLink> link) : _link(std::move(link)) {}

WebSocket::~WebSocket() { _link->Abandon(); }

bool WebSocket::IsOpen() const { return _link->IsOpen(); }
WebSocketFault WebSocket::Fault() const { return _link->Fault(); }
void WebSocket::Send(std::string text) { _link->Send(std::move(text), false); }
void WebSocket::SendBinary(std::string bytes) { _link->Send(std::move(bytes), true); }
void WebSocket::Trust() { _link->Trust(); }
void WebSocket::Close(int code) { _link->Close(code); }
void WebSocket::Abort() { _link->Abort(); }

bool WebSocket::Dispatch(size_t turnBytes) {
    // A handler may destroy this object; the link then yields no more events.
    auto link = _link;
    for (size_t taken = 0; taken < turnBytes;) {
        const auto arrival = link->Take();
        if (!arrival) return false;
        // The size of the arrival itself counts too, so even empty messages use up the turn. The
        // limit is checked between arrivals: one long message may exceed it, but is still
        // delivered whole.
        taken += sizeof(*arrival) + arrival->text.size();
        switch (arrival->kind) {
            case WebSocketArrival::Kind::Opened: Opened.Raise(); break;
            case WebSocketArrival::Kind::Message: MessageReceived.Raise(arrival->text); break;
            case WebSocketArrival::Kind::Failed: Failed.Raise(arrival->text); break;
            case WebSocketArrival::Kind::Closed: Closed.Raise(arrival->closeCode); break;
        }
    }
    return true;
}

namespace {

Url ParseAddress(const std::string& text) {
    auto url = Url::Parse(text);
    if (!url || (url->scheme != "ws" && url->scheme != "wss")) {
        throw std::invalid_argument("Not a websocket address: " + text);
    }
    return *url;
}

}  // namespace

// The address is parsed before the link is made, so a bad one throws without leaving a link
// behind.
WebSocketClient::WebSocketClient(const std::string& url, WebSocketSettings settings)
    : WebSocket(WebSocketLink::ToServer(ParseAddress(url), settings)) {}

void WebSocketClient::Connect() { _link->Start(); }

}  // namespace engine
