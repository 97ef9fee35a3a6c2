// The game server's link to the realtime node, which sends it its players. Reconnects automatically; connected players
// are unaffected.
#pragma once

#include "engine/websocket/WebSocketClient.h"
#include "game/net/ConnectionPolicy.h"
#include "game/net/contracts/messages/GameServerMessages.h"
#include "game/net/contracts/messages/Messages.h"

namespace Project::GameServerHosting {

class NodeLink {
public:
    NodeLink(std::string url, std::function<Contracts::GsHelloRequest()> hello);

    /// Requests and events from the node.
    Contracts::Messages<NodeLink> orders;
    /// The node has accepted the hello. It knows nothing yet of what was here before.
    engine::Event<const Contracts::GsHelloResponse&> Welcomed;

    /// Does nothing while the node is disconnected: it gets a full snapshot on reconnect.
    template <class Event>
    void Tell(Event event) {
        if (!_isWelcome) return;
        event.seq = ++_lastEvent;
        Send(Contracts::Envelope::Event(Event::MessageType, Contracts::ContractJson::ToToken(event)));
    }

    /// Resent after each reconnect until the node answers.
    template <class Request>
    void Ask(const Request& request) {
        const int64_t id = ++_lastRequest;
        auto& envelope = _unanswered[id];
        envelope = Contracts::Envelope::Request(Request::MessageType, id, Contracts::ContractJson::ToToken(request));
        if (_isWelcome) Send(envelope);
    }

    void Tick();
    bool IsUp() const { return _isWelcome; }
    /// Notifies the node and disconnects for good.
    void Close();
    bool IsClosed() const { return _isOver && !_socket; }

private:
    void Connect();
    void SayHello();
    void Read(const std::string& text);
    void TakeReply(const Contracts::Envelope& reply);
    void OnClosed(int code);
    void Send(const Contracts::Envelope& envelope);

    const std::string _url;
    const std::function<Contracts::GsHelloRequest()> _hello;
    const App::ConnectionPolicy _policy;
    std::unique_ptr<engine::WebSocketClient> _socket;
    bool _isWelcome = false;
    bool _isOver = false;
    int _failures = 0;
    double _nextAttemptAt = 0;
    double _helloDeadline = 0;
    int64_t _helloId = 0;
    int64_t _lastRequest = 0;
    int64_t _lastEvent = 0;
    std::map<int64_t, Contracts::Envelope> _unanswered;
};

}  // namespace Project::GameServerHosting
