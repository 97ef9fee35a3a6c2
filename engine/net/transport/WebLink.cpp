// Packets as binary messages of websockets.
#include "engine/frame/Time.h"
#include "engine/net/transport/SocketLink.h"
#include "engine/server/Server.h"
#include "engine/websocket/WebSocketClient.h"

#include <limits>
#include <unordered_map>

namespace engine {

namespace {

constexpr int normalClosure = 1000;
constexpr int noCloseFrame = 1006;
constexpr size_t maxConnections = 4095;
// Turns the limit on queued packets into one on bytes: the default of 2048 packets allows 4 MiB to
// wait.
constexpr size_t usualPacketBytes = 2 * 1024;
// As a deadline it is not reached, which switches off the retries in TakeEvents.
constexpr double never = std::numeric_limits<double>::infinity();

// Nothing here is locked, so the handlers of the sockets must run on the thread that calls the
// link. Hence the server is set to run on the main thread, and a client's socket is dispatched
// from TakeEvents.
class WebLink final : public SocketLink {
public:
    explicit WebLink(const SocketSettings& settings) : _settings(settings) {
        _sockets.handshakeTimeout = settings.connectTimeoutMs / 1000.0;
        _sockets.silenceTimeout = settings.disconnectTimeoutMs / 1000.0;
        _sockets.maxMessageBytes = MaxPacketBytes;
        _sockets.maxWaitingBytes = settings.maxPacketQueueSize * usualPacketBytes;
        _sockets.maxStrangerBytes = MaxStrangerBytes;
    }

    uint16_t Listen() override {
        _server = std::make_unique<Server>(ServerSettings{.address = _settings.listenAddress,
                                                          .port = _settings.webSocketPort,
                                                          .runsOnMainThread = true,
                                                          .maxHeaderBytes = 8 << 10,
                                                          .maxBodyBytes = 0,
                                                          .maxConnections = maxConnections,
                                                          .webSockets = _sockets});
        // Routed before the start, so that no early connection finds the route missing. The
        // pattern takes whatever path a client has in its settings.
        _server->RouteSocket(
            "/{path...}", [this](std::unique_ptr<WebSocket> socket, const ServerRequest&) { Add(std::move(socket)); });
        _server->Start();
        // Asks the server, because a configured port of 0 is replaced by a free one.
        return _server->Port();
    }

    // Starts one attempt. TakeEvents calls it again for a retry, so the count and the deadline are
    // renewed here.
    void Connect() override {
        ++_attempts;
        _attemptEnds = Time::Real() + _sockets.handshakeTimeout;
        bool isIPv6 = _settings.address.find(':') != std::string::npos;
        std::string host = isIPv6 ? "[" + _settings.address + "]" : _settings.address;
        std::string url = fmt::format("{}://{}:{}{}", _settings.useEncryption ? "wss" : "ws", host, _settings.port,
                                      _settings.webSocketPath);
        auto client = std::make_unique<WebSocketClient>(url, _sockets);
        client->Connect();
        Add(std::move(client));
    }

    void TakeEvents(std::vector<TransportEvent>& events) override {
        // A server dispatches its own sockets.
        if (!_server && !_peers.empty()) _peers.begin()->second.socket->Dispatch();
        // A refused attempt still waits for its deadline before the next one. With the defaults, a
        // refusal after 0.1 s leads to a second attempt at 2.5 s. On a server the deadline stays
        // infinite, so this is skipped.
        if (_peers.empty() && Time::Real() >= _attemptEnds) {
            if (_attempts < _settings.maxConnectAttempts) {
                Connect();
            } else {
                GiveUp(DisconnectEvent::MaxConnectionAttempts);
            }
        }
        std::ranges::move(_events, std::back_inserter(events));
        _events.clear();
    }

    // Hands the packet to the socket at once, so Flush has nothing to do. A packet for an id that
    // is already gone is dropped.
    void Send(ConnectionId connection, Bytes packet) override {
        auto place = _peers.find(connection);
        if (place != _peers.end()) place->second.socket->SendBinary({packet.begin(), packet.end()});
    }

    void Trust(ConnectionId connection) override {
        auto place = _peers.find(connection);
        if (place != _peers.end()) place->second.socket->Trust();
    }

    void Disconnect(ConnectionId connection, Farewell farewell) override {
        auto place = _peers.find(connection);
        if (place == _peers.end()) return;
        if (farewell == Farewell::AfterQueue) {
            // The peer stays in the map until its socket reports the close. OnClosed then sees
            // from this flag that the close was ours, and messages that still arrive are ignored.
            place->second.isClosing = true;
            place->second.socket->Close(normalClosure);
            return;
        }
        place->second.socket->Abort();
        _peers.erase(place);
        _events.push_back({TransportEvent::Disconnected, connection, {}, DisconnectEvent::ClosedRemoteConnection});
    }

    double SecondsOfSilence() const override {
        constexpr double usualPause = 1;  // only whole messages are seen here
        // A message 0.4 s ago gives 0, one 3 s ago gives 2.
        return std::max(0.0, Time::Real() - _heardAt - usualPause);
    }

private:
    struct Peer {
        std::unique_ptr<WebSocket> socket;
        bool wasOpen = false;
        bool isClosing = false;
    };

    void Add(std::unique_ptr<WebSocket> added) {
        ConnectionId id = _lastConnection += 2;
        // The handlers below look the peer up by id, so its entry must stay until OnClosed removes
        // it.
        WebSocket& socket = *(_peers[id].socket = std::move(added));
        socket.Opened.SubscribeForever([this, id] {
            // Ends the retries for good: a connection that is lost after opening is reported, not
            // dialled again.
            _attemptEnds = never;
            _peers[id].wasOpen = true;
            _events.push_back({TransportEvent::Connected, id});
        });
        socket.MessageReceived.SubscribeForever([this, id](const std::string& bytes) {
            _heardAt = Time::Real();
            if (!_peers[id].isClosing) {
                _events.push_back({TransportEvent::Received, id, {bytes.begin(), bytes.end()}});
            }
        });
        socket.Closed.SubscribeForever([this, id](int code) { OnClosed(id, code); });
    }

    void OnClosed(ConnectionId id, int code) {
        // Moved out, so that the socket still lives for the call of Fault while the entry is
        // already gone. The empty map is what lets TakeEvents retry.
        Peer peer = std::move(_peers[id]);
        _peers.erase(id);
        WebSocketFault fault = peer.socket->Fault();
        // No Connected event was reported for this id, so no Disconnected event may follow for it.
        if (!peer.wasOpen) {
            // No answer: try again. A certificate failure is not retried.
            if (fault == WebSocketFault::Certificate) GiveUp(DisconnectEvent::AuthenticationFailure);
            return;
        }
        // Our own close takes precedence over the code. Otherwise a code other than 1006 means
        // that the remote end sent a close frame, and 1006 is a timeout or, failing that, a plain
        // loss.
        DisconnectEvent cause = DisconnectEvent::Disconnected;
        if (peer.isClosing) {
            cause = DisconnectEvent::ClosedRemoteConnection;
        } else if (code != noCloseFrame) {
            cause = DisconnectEvent::ClosedByRemote;
        } else if (fault == WebSocketFault::Timeout) {
            cause = DisconnectEvent::ProtocolTimeout;
        }
        _events.push_back({TransportEvent::Disconnected, id, {}, cause});
    }

    void GiveUp(DisconnectEvent cause) {
        _attemptEnds = never;
        // Carries the id 0, as no connection ever came about.
        _events.push_back({TransportEvent::Disconnected, 0, {}, cause});
    }

    const SocketSettings _settings;
    WebSocketSettings _sockets;
    std::unordered_map<ConnectionId, Peer> _peers;
    std::vector<TransportEvent> _events;
    // The first id is 3, and steps of 2 keep them odd, as SocketTransport::LinkOf requires.
    ConnectionId _lastConnection = 1;
    int _attempts = 0;
    double _attemptEnds = never;
    double _heardAt = 0;
    // Declared last and so destroyed first, while the peers and events that its route handler uses
    // still exist.
    std::unique_ptr<Server> _server;
};

}  // namespace

std::unique_ptr<SocketLink> MakeWebLink(const SocketSettings& settings) { return std::make_unique<WebLink>(settings); }

}  // namespace engine
