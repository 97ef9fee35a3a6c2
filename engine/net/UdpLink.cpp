// Reliable packets over UDP.
#include "engine/core/Log.h"
#include "engine/net/SocketLink.h"

#include <enet/enet.h>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>

#include <unordered_map>

namespace engine {

namespace {

namespace asio = boost::asio;
using std::chrono::milliseconds;

// The most that ENet takes; enet_host_create returns null for a greater number.
constexpr size_t maxPeers = 4095;
constexpr int socketBuffer = 4 << 20;
constexpr uint32_t unconfirmedBytes = 256 * 1024;  ///< may be on their way to a peer at once
constexpr milliseconds servicePeriod{10};          ///< for repeats and time-outs; packets that arrive are read at once
constexpr uint32_t onPurpose = 1;                  ///< travels with a disconnect; a time-out has 0

// ENet's peer and the packets under way hold the plain address of this object, so it must stay in
// place until Forget has made ENet let go of it.
struct UdpPeer {
    ConnectionId id;
    ENetPeer* peer;
    int queued = 0;  ///< packets that the other side has not confirmed
    bool isClosing = false;
};

// Nothing here locks, and an ENet host is not thread-safe, so calls from outside and the handlers
// on the io_context must not overlap.
class UdpLink final : public SocketLink {
public:
    UdpLink(asio::io_context& io, SocketInbox& inbox, const SocketSettings& settings)
        : _io(io), _inbox(inbox), _settings(settings), _socket(io), _timer(io), _attempt(io) {
        // As a static local this runs once per process, and later links see the same result, even
        // a failure.
        static const bool isReady = enet_initialize() == 0;
        if (!isReady) throw std::runtime_error("UDP is not available");
    }

    // Destroying the host resets its peers, which frees their packets and runs the callbacks that
    // write to UdpPeer::queued. Members are destroyed only after this body, so _peers still exists
    // then.
    ~UdpLink() override {
        if (_host) enet_host_destroy(_host);
    }

    uint16_t Listen() override {
        ENetAddress address{ENET_HOST_ANY, _settings.udpPort};
        enet_address_set_host_ip(&address, _settings.listenAddress.c_str());
        Open(&address, maxPeers);
        // Reads the port back, so that with udpPort 0 the caller learns which one the system
        // picked.
        enet_socket_get_address(_host->socket, &address);
        return address.port;
    }

    void Connect() override {
        // Without an address the system picks the port. There is one peer slot, so Attempts has to
        // free it before it can try again.
        Open(nullptr, 1);
        asio::co_spawn(_io, Attempts(), asio::detached);
    }

    void Send(ConnectionId connection, Bytes bytes) override {
        UdpPeer* peer = Find(connection);
        if (!peer || peer->isClosing) return;
        if (peer->queued >= _settings.maxPacketQueueSize) {
            Log::Warning("{} packets wait for a peer that doesn't take them; it is given up", peer->queued);
            return Forget(*peer, DisconnectEvent::ProtocolTimeout);
        }
        ENetPacket* packet = enet_packet_create(bytes.data(), bytes.size(), ENET_PACKET_FLAG_RELIABLE);
        packet->userData = peer;
        // ENet calls this when it frees the packet, which is after the confirmation or at a reset
        // of the peer. So queued also counts packets that were sent but not yet confirmed.
        packet->freeCallback = [](ENetPacket* sent) { --static_cast<UdpPeer*>(sent->userData)->queued; };
        ++peer->queued;
        // A refused packet still belongs to the caller. Destroying it runs the callback, which
        // takes back the increment above.
        if (enet_peer_send(peer->peer, 0, packet) < 0) enet_packet_destroy(packet);
    }

    void Flush() override { enet_host_flush(_host); }

    void Disconnect(ConnectionId connection, Farewell farewell) override {
        UdpPeer* peer = Find(connection);
        if (!peer || peer->isClosing) return;
        if (farewell == Farewell::AfterQueue) {
            // The peer stays in _peers until ENet reports the disconnect. Meanwhile this flag
            // stops Send and makes Handle drop what still arrives.
            peer->isClosing = true;
            enet_peer_disconnect_later(peer->peer, onPurpose);
            return Flush();
        }
        // ENet reports no event after this call, so Forget has to. With Farewell::None the other
        // side hears nothing and runs into its own time-out.
        if (farewell == Farewell::AtOnce) enet_peer_disconnect_now(peer->peer, onPurpose);
        Forget(*peer, DisconnectEvent::ClosedRemoteConnection);
    }

private:
    void Open(const ENetAddress* address, size_t peers) {
        _host = enet_host_create(address, peers, 1, 0, 0);
        if (!_host) throw std::runtime_error("UDP port " + std::to_string(_settings.udpPort) + " can't be opened");
        _host->maximumPacketSize = MaxPacketBytes;
        enet_socket_set_option(_host->socket, ENET_SOCKOPT_RCVBUF, socketBuffer);
        enet_socket_set_option(_host->socket, ENET_SOCKOPT_SNDBUF, socketBuffer);
        // The descriptor closes what it holds and ENet closes its socket, so each needs a
        // descriptor of its own.
        _socket.assign(dup(_host->socket));
        WaitForPackets();
        WaitForTime();
    }

    void WaitForPackets() {
        _socket.async_wait(asio::posix::stream_descriptor::wait_read, [this](const boost::system::error_code& error) {
            // Destroying the link cancels the wait, which ends with an error; that has to be
            // checked before anything touches the members.
            if (error) return;
            Serve();
            WaitForPackets();
        });
    }

    void WaitForTime() {
        _timer.expires_after(servicePeriod);
        _timer.async_wait([this](const boost::system::error_code& error) {
            if (error) return;
            Serve();
            WaitForTime();
        });
    }

    // A call of enet_host_service hands back at most one event, so this repeats until 0 says that
    // nothing is left. The same call also sends repeats and finds time-outs.
    void Serve() {
        ENetEvent event;
        // A peer that can't be reached fails the whole round, so the others get another one.
        for (int failures = 0; failures < 16;) {
            int result = enet_host_service(_host, &event, 0);
            if (result == 0) return;
            if (result < 0) {
                ++failures;
            } else {
                Handle(event);
            }
        }
    }

    void Handle(const ENetEvent& event) {
        auto* peer = static_cast<UdpPeer*>(event.peer->data);
        switch (event.type) {
            case ENET_EVENT_TYPE_CONNECT: {
                // Gives 2, 4, 6 and so on, while WebSocketLink gives odd numbers, so both can fill
                // one inbox without a clash. 0 stays free for "none".
                ConnectionId id = _lastConnection += 2;
                event.peer->data = &(_peers[id] = {id, event.peer});
                uint32_t timeout = uint32_t(_settings.disconnectTimeoutMs);
                // With both limits equal, a peer is dropped once a reliable packet has waited that
                // long for its confirmation, however many repeats there were. The 0 selects ENet's
                // default.
                enet_peer_timeout(event.peer, 0, timeout, timeout);
                // ENet scales this window by the throttle, so the deceleration of 0 below also
                // keeps it from shrinking.
                event.peer->windowSize = unconfirmedBytes;
                // All packets must arrive, so holding them back when answers are slow gains nothing.
                enet_peer_throttle_configure(event.peer, ENET_PEER_PACKET_THROTTLE_INTERVAL,
                                             ENET_PEER_PACKET_THROTTLE_SCALE, 0);
                _inbox.Put({TransportEvent::Connected, id});
                // Wakes Attempts before its time is up. On a server nothing waits on this timer.
                _attempt.cancel();
                return;
            }
            case ENET_EVENT_TYPE_RECEIVE:
                if (peer && !peer->isClosing) {
                    _inbox.Put({TransportEvent::Received, peer->id,
                                Bytes(event.packet->data, event.packet->data + event.packet->dataLength)});
                }
                return enet_packet_destroy(event.packet);
            case ENET_EVENT_TYPE_DISCONNECT:
                // An attempt that never got as far as Connected has no UdpPeer and needs no event;
                // Attempts deals with it.
                if (!peer) return;
                if (peer->isClosing) return Forget(*peer, DisconnectEvent::ClosedRemoteConnection);
                return Forget(*peer, event.data == onPurpose ? DisconnectEvent::ClosedByRemote
                                                             : DisconnectEvent::ProtocolTimeout);
            case ENET_EVENT_TYPE_NONE: return;
        }
    }

    asio::awaitable<void> Attempts() {
        for (int attempt = 0; attempt < _settings.maxConnectAttempts; ++attempt) {
            // Starts before the lookup, so that the lookup's time counts as well. 3 attempts of
            // 2000 ms give up after about 6 s.
            _attempt.expires_after(milliseconds(_settings.connectTimeoutMs));
            ENetAddress address{0, _settings.port};
            for (const asio::ip::address& each : co_await Resolve(_settings.address, _settings.connectTimeoutMs)) {
                // ENet wants IPv4 in network byte order. The last such address wins; with none,
                // host stays 0 and the attempt only waits.
                if (each.is_v4()) address.host = htonl(each.to_v4().to_uint());
            }
            ENetPeer* peer = address.host ? enet_host_connect(_host, &address, 1, 0) : nullptr;
            Flush();
            boost::system::error_code ignored;
            co_await _attempt.async_wait(asio::redirect_error(asio::use_awaitable, ignored));
            // Stays set after the first Connected, so this also holds if the connection has
            // already ended again.
            if (_lastConnection) co_return;
            if (peer) enet_peer_reset(peer);
        }
        _inbox.Put({TransportEvent::Disconnected, 0, {}, DisconnectEvent::MaxConnectionAttempts});
    }

    UdpPeer* Find(ConnectionId connection) {
        auto place = _peers.find(connection);
        return place == _peers.end() ? nullptr : &place->second;
    }

    // The order matters: the reset runs callbacks that write to the peer, and the erase destroys
    // it, so the id is copied first. ENet keeps the data pointer over a reset, and a reused slot
    // must not find the old one. The caller's reference is dead afterwards.
    void Forget(UdpPeer& peer, DisconnectEvent cause) {
        ConnectionId id = peer.id;
        enet_peer_reset(peer.peer);  // its packets go, and count themselves off
        peer.peer->data = nullptr;
        _peers.erase(id);
        _inbox.Put({TransportEvent::Disconnected, id, {}, cause});
    }

    asio::io_context& _io;
    SocketInbox& _inbox;
    const SocketSettings& _settings;
    asio::posix::stream_descriptor _socket;  ///< tells when packets arrive
    asio::steady_timer _timer;
    asio::steady_timer _attempt;
    ENetHost* _host = nullptr;
    std::unordered_map<ConnectionId, UdpPeer> _peers;
    ConnectionId _lastConnection = 0;
};

}  // namespace

std::unique_ptr<SocketLink> MakeUdpLink(asio::io_context& io, SocketInbox& inbox, const SocketSettings& settings) {
    return std::make_unique<UdpLink>(io, inbox, settings);
}

}  // namespace engine
