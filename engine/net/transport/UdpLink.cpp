// Reliable packets over UDP.
#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/net/transport/DatagramBatch.h"
#include "engine/net/transport/DatagramRules.h"
#include "engine/net/transport/PacketCopies.h"
#include "engine/net/transport/SocketLink.h"
#include "engine/server/ListenAddress.h"
#include "engine/websocket/internal/HostLookup.h"
#include "engine/websocket/internal/NetworkThread.h"

#include <enet/enet.h>
#include <enet/time.h>
#include <boost/asio/as_tuple.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>

#include <atomic>
#include <mutex>
#include <span>
#include <unordered_map>

namespace engine {

namespace {

namespace asio = boost::asio;
using detail::NetworkThread;
using std::chrono::milliseconds;

constexpr size_t maxPeers = 4095;
constexpr int socketBuffer = 4 << 20;
constexpr uint32_t unconfirmedBytes = 256 * 1024;           ///< may be on their way to a peer at once
constexpr size_t mostQueuedBytes = 8 << 20;                 ///< that wait for a peer's acknowledgement
constexpr size_t incompleteBytes = 1 << 20;                 ///< that a server holds of a client's packets
constexpr size_t mostStrangerBytes = 2 * MaxStrangerBytes;  ///< resends included
constexpr milliseconds servicePeriod{10};                   ///< for resends and timeouts
constexpr uint32_t timedOut = 0, onPurpose = 1;             ///< travel with a disconnect
constexpr double longSilence = 10;                          ///< whoever leaves after that has timed out

// Each round of ENet walks all peer slots, so a busy host lets packets gather between rounds: 8 ms with 1000 peers.
constexpr std::chrono::microseconds pausePerPeer{8};

// A connect takes one of the peers' slots before it has shown that anybody is behind it.
constexpr int maxStrangersPerAddress = 256;
constexpr uint32_t handshakeMs = 3000;

constexpr uint32_t longestResendMs = 1000;
constexpr uint32_t sweepPeriodMs = 250;  ///< for the two above

struct UdpPeer {
    ConnectionId id;
    ENetPeer* peer;
    bool isTrusted;
    size_t strangerBytes = 0;  ///< received while it was not trusted
    int queued = 0;            ///< packets that the peer has not acknowledged
    size_t queuedBytes = 0;    ///< in them
    enet_uint32 silentAt = 0;  ///< the last sweep that found it silent
    bool isClosing = false;
    bool mayHaveCopies = true;
    PacketCopies copies{};
};

/// The peer from which the host has just received a datagram, as that says; the maximum for a connect.
size_t SenderOf(const ENetHost& host) {
    return (host.receivedData[0] << 8 | host.receivedData[1]) & ENET_PROTOCOL_MAXIMUM_PEER_ID;
}

/// Limits how many of one address have not been let in, so that those who never will be can't lock others out.
class StrangerGuard {
public:
    /// Whether the datagram that the host has just received may be handled.
    bool Admits(const ENetHost& host) {
        if (host.receivedDataLength < sizeof(enet_uint16)) return false;
        return SenderOf(host) != ENET_PROTOCOL_MAXIMUM_PEER_ID ||
               ++_strangers[host.receivedAddress.host] <= maxStrangersPerAddress;
    }

    /// Drops the handshakes that take too long, and recounts the rest.
    void Sweep(ENetHost& host) {
        if (_strangers.empty()) return;
        _strangers.clear();
        for (ENetPeer& peer : std::span(host.peers, host.peerCount)) {
            const auto* known = static_cast<UdpPeer*>(peer.data);
            if (peer.state == ENET_PEER_STATE_DISCONNECTED || (known && known->isTrusted)) continue;
            ++_strangers[peer.address.host];
            if (peer.state == ENET_PEER_STATE_ACKNOWLEDGING_CONNECT) {
                enet_peer_timeout(&peer, 0, handshakeMs, handshakeMs);
            }
        }
    }

private:
    std::unordered_map<enet_uint32, int> _strangers;  ///< by address
};

/// ENet doubles its wait before each further resend, and everything behind the lost packet waits with it. After five
/// seconds without a line, both ends would stay silent for as long again, and another loss would cost the match.
void LimitResendWait(ENetPeer& peer) {
    for (auto* sent = enet_list_begin(&peer.sentReliableCommands); sent != enet_list_end(&peer.sentReliableCommands);
         sent = enet_list_next(sent)) {
        auto& wait = reinterpret_cast<ENetOutgoingCommand*>(sent)->roundTripTimeout;
        wait = std::min(wait, longestResendMs);
    }
    const enet_uint32 latest = peer.host->serviceTime + longestResendMs;
    if (ENET_TIME_GREATER(peer.nextTimeout, latest)) peer.nextTimeout = latest;
}

/// Whether copies are worth their bytes: packets get lost, and a resend would come later than the next tick's copy.
bool IsLossy(const ENetPeer& peer) {
    constexpr uint32_t slowRoundTripMs = 40;
    constexpr uint32_t notableLoss = ENET_PEER_PACKET_LOSS_SCALE / 1000;
    // ENet folds its count of losses into the mean only every ten seconds.
    return peer.roundTripTime >= slowRoundTripMs && (peer.packetsLost > 0 || peer.packetLoss > notableLoss);
}

/// The network thread's state. Everything but TakeEvents is called on that thread.
class UdpHost : public std::enable_shared_from_this<UdpHost> {
public:
    UdpHost(asio::io_context& io, const SocketSettings& settings)
        : _settings(settings), _socket(io), _timer(io), _pause(io), _attempt(io) {}

    uint16_t Open(const ENetAddress* address, size_t peers) {
        static const bool isReady = enet_initialize() == 0;
        _host = isReady ? enet_host_create(address, peers, 1, 0, 0) : nullptr;
        if (!_host) FailToListen("UDP", _settings.listenAddress, _settings.udpPort, {errno, std::generic_category()});
        _host->maximumPacketSize = MaxPacketBytes;
        _isServer = address != nullptr;
        _host->intercept = [](ENetHost* host, ENetEvent*) {
            _served->_heardAt = Time::Real();
            return _served->_strangers.Admits(*host) && _served->MayBeHeard(*host) ? 0 : 1;
        };
        enet_socket_set_option(_host->socket, ENET_SOCKOPT_RCVBUF, socketBuffer);
        enet_socket_set_option(_host->socket, ENET_SOCKOPT_SNDBUF, socketBuffer);
        _socket.assign(dup(_host->socket));
        WaitForPackets();
        WaitForTime();
        ENetAddress own{};
        enet_socket_get_address(_host->socket, &own);
        return own.port;
    }

    /// Work still queued on the thread will find it closed.
    void Close() {
        if (!_host) return;
        enet_host_destroy(_host);
        _host = nullptr;
        _socket.close();
        _timer.cancel();
        _pause.cancel();
        _attempt.cancel();
    }

    void Connect() { asio::co_spawn(_socket.get_executor(), Attempts(shared_from_this()), asio::detached); }

    void Send(ConnectionId connection, const Bytes& bytes) {
        UdpPeer* peer = Find(connection);
        if (!peer || peer->isClosing) return;
        if (peer->queued >= _settings.maxPacketQueueSize || peer->queuedBytes >= mostQueuedBytes) {
            Log::Warning("{} packets of {} bytes wait for a peer that doesn't take them; it is given up", peer->queued,
                         peer->queuedBytes);
            return Forget(*peer, DisconnectEvent::ProtocolTimeout);
        }
        ENetPacket* packet = enet_packet_create(bytes.data(), bytes.size(), ENET_PACKET_FLAG_RELIABLE);
        packet->userData = peer;
        packet->freeCallback = [](ENetPacket* sent) {
            auto* peer = static_cast<UdpPeer*>(sent->userData);
            --peer->queued;
            peer->queuedBytes -= sent->dataLength;
        };
        ++peer->queued;
        peer->queuedBytes += bytes.size();
        if (!Queue(*peer, packet)) return;
        const Bytes copy = peer->copies.OnSend(bytes, peer->mayHaveCopies && IsLossy(*peer->peer));
        if (!copy.empty()) Queue(*peer, enet_packet_create(copy.data(), copy.size(), ENET_PACKET_FLAG_UNSEQUENCED));
    }

    void Flush() {
        if (!_host) return;
        const DatagramBatch::Use use(_batch);
        enet_host_flush(_host);
    }

    void Trust(ConnectionId connection) {
        if (UdpPeer* peer = Find(connection)) peer->isTrusted = true;
    }

    void Disconnect(ConnectionId connection, Farewell farewell) {
        UdpPeer* peer = Find(connection);
        if (!peer || peer->isClosing) return;
        if (farewell == Farewell::AfterQueue) {
            peer->isClosing = true;
            enet_peer_disconnect_later(peer->peer, onPurpose);
            return Flush();
        }
        if (farewell == Farewell::AtOnce) {
            enet_peer_disconnect_now(peer->peer, SecondsOfSilence() > longSilence ? timedOut : onPurpose);
        }
        Forget(*peer, DisconnectEvent::ClosedRemoteConnection);
    }

    void TakeEvents(std::vector<TransportEvent>& events) {
        std::lock_guard guard(_lock);
        std::ranges::move(_events, std::back_inserter(events));
        _events.clear();
    }

    /// On any thread.
    double SecondsOfSilence() const { return Time::Real() - _heardAt; }

private:
    static bool Queue(UdpPeer& peer, ENetPacket* packet) {
        const bool isQueued = enet_peer_send(peer.peer, 0, packet) == 0;
        if (!isQueued) enet_packet_destroy(packet);
        return isQueued;
    }

    /// Whether a server takes the datagram that it has just received. Strangers may send only a little.
    bool MayBeHeard(ENetHost& host) {
        const std::span datagram(host.receivedData, host.receivedDataLength);
        const size_t sender = SenderOf(host);
        if (!_isServer || sender >= host.peerCount) return true;
        const ENetPeer& from = host.peers[sender];
        auto* peer = static_cast<UdpPeer*>(from.data);
        const bool isTrusted = peer && peer->isTrusted;
        host.maximumWaitingData = isTrusted ? incompleteBytes : mostStrangerBytes;
        if (!IsFromOurClient(datagram, from, isTrusted ? MaxPacketBytes : mostStrangerBytes)) return false;
        const bool isForged =
            from.address.host != host.receivedAddress.host || from.address.port != host.receivedAddress.port;
        if (!peer || isTrusted || isForged) return true;
        return (peer->strangerBytes += datagram.size()) <= mostStrangerBytes;
    }

    void Receive(UdpPeer& peer, const ENetPacket& packet) {
        const std::span bytes(packet.data, packet.dataLength);
        const bool isOriginal = packet.flags & ENET_PACKET_FLAG_RELIABLE;
        if (const auto next = isOriginal ? peer.copies.OnOriginal(bytes) : peer.copies.OnCopy(bytes)) {
            Put({TransportEvent::Received, peer.id, {next->begin(), next->end()}});
        }
    }

    void Put(TransportEvent event) {
        std::lock_guard guard(_lock);
        _events.push_back(std::move(event));
    }

    void WaitForPackets() {
        _socket.async_wait(asio::posix::stream_descriptor::wait_read, [self = shared_from_this()](auto error) {
            if (!self->_host) return;
            if (error) return self->Put({TransportEvent::Failed});
            self->Serve();
            self->Pause();
        });
    }

    /// Meanwhile the socket is off the thread's queue, or each packet would still wake it.
    void Pause() {
        _pause.expires_after(pausePerPeer * _peers.size());
        _pause.async_wait([self = shared_from_this(), socket = _socket.release()](auto) {
            if (!self->_host) return void(close(socket));
            self->_socket.assign(socket);
            self->WaitForPackets();
        });
    }

    void WaitForTime() {
        _timer.expires_after(servicePeriod);
        _timer.async_wait([self = shared_from_this()](auto) {
            if (!self->_host) return;
            self->Serve();
            self->Sweep();
            self->WaitForTime();
        });
    }

    void Sweep() {
        if (ENET_TIME_DIFFERENCE(_host->serviceTime, _sweptAt) < sweepPeriodMs) return;
        _sweptAt = _host->serviceTime;
        _strangers.Sweep(*_host);
        for (auto& [id, peer] : _peers) {
            LimitResendWait(*peer.peer);
            if (ENET_TIME_DIFFERENCE(_sweptAt, peer.peer->lastReceiveTime) >= sweepPeriodMs) peer.silentAt = _sweptAt;
        }
        LimitCopies();
    }

    /// On a full line, late packets count as lost, too. Copies for everybody would keep it full, so for a while only
    /// those with the worst lines get them.
    void LimitCopies() {
        constexpr size_t mostWithoutLimit = 6;
        constexpr double limitSeconds = 600;
        const bool areMany = _peers.size() > mostWithoutLimit;
        const bool wasFull = std::exchange(_isLineFull, areMany && IsLineFull());
        if (wasFull && _isLineFull) _copiesLimitedUntil = Time::Real() + limitSeconds;

        std::vector<UdpPeer*> peers;
        for (auto& [id, peer] : _peers) peers.push_back(&peer);
        const bool isLimited = areMany && Time::Real() < _copiesLimitedUntil;
        const size_t served = isLimited ? peers.size() / 5 : peers.size();
        const auto loss = [](const UdpPeer* peer) { return peer->peer->packetLoss; };
        std::ranges::nth_element(peers, peers.begin() + served, std::greater{}, loss);
        for (size_t i = 0; i < peers.size(); ++i) peers[i]->mayHaveCopies = i < served;
    }

    /// Whether packets gather for many peers at once, though these still answer: then it is the host's own line. They
    /// also gather after a silence, until all are resent.
    bool IsLineFull() const {
        constexpr int manyPackets = 15;
        constexpr uint32_t catchUpMs = longestResendMs + 2 * sweepPeriodMs;
        const auto isBehind = [&](const auto& entry) {
            const UdpPeer& peer = entry.second;
            return peer.queued > manyPackets && ENET_TIME_DIFFERENCE(_sweptAt, peer.silentAt) > catchUpMs;
        };
        return size_t(std::ranges::count_if(_peers, isBehind)) * 4 > _peers.size();
    }

    void Serve() {
        const DatagramBatch::Use use(_batch);
        _served = this;
        ENetEvent event;
        // Bounded, so that heavy traffic can't starve other work on this thread. An unreachable peer fails the whole
        // pass, so it is retried for the rest.
        for (int events = 0, failures = 0; events < 4096 && failures < 16;) {
            int result = enet_host_service(_host, &event, 0);
            if (result == 0) return;
            if (result < 0) {
                ++failures;
            } else {
                ++events;
                Handle(event);
            }
        }
    }

    void Handle(const ENetEvent& event) {
        auto* peer = static_cast<UdpPeer*>(event.peer->data);
        switch (event.type) {
            case ENET_EVENT_TYPE_CONNECT: return Add(*event.peer);
            case ENET_EVENT_TYPE_RECEIVE:
                if (peer && !peer->isClosing) Receive(*peer, *event.packet);
                return enet_packet_destroy(event.packet);
            case ENET_EVENT_TYPE_DISCONNECT:
                if (!peer) return;
                if (peer->isClosing) return Forget(*peer, DisconnectEvent::ClosedRemoteConnection);
                return Forget(*peer, event.data == onPurpose ? DisconnectEvent::ClosedByRemote
                                                             : DisconnectEvent::ProtocolTimeout);
            case ENET_EVENT_TYPE_NONE: return;
        }
    }

    void Add(ENetPeer& peer) {
        ConnectionId id = _lastConnection += 2;
        peer.data = &(_peers[id] = {.id = id, .peer = &peer, .isTrusted = !_isServer});
        uint32_t timeout = uint32_t(_settings.disconnectTimeoutMs);
        enet_peer_timeout(&peer, 0, timeout, timeout);
        peer.mtu = 1200;  // many VPNs swallow larger datagrams
        peer.windowSize = unconfirmedBytes;
        // All packets must arrive, so throttling on high latency gains nothing.
        enet_peer_throttle_configure(&peer, ENET_PEER_PACKET_THROTTLE_INTERVAL, ENET_PEER_PACKET_THROTTLE_SCALE, 0);
        Put({TransportEvent::Connected, id});
        _attempt.cancel();
    }

    void Forget(UdpPeer& peer, DisconnectEvent cause) {
        ConnectionId id = peer.id;
        enet_peer_reset(peer.peer);  // frees its packets, which lowers the queued count
        peer.peer->data = nullptr;
        _peers.erase(id);
        Put({TransportEvent::Disconnected, id, {}, cause});
    }

    UdpPeer* Find(ConnectionId connection) {
        auto place = _peers.find(connection);
        return !_host || place == _peers.end() ? nullptr : &place->second;
    }

    asio::awaitable<void> Attempts(std::shared_ptr<UdpHost>) {
        for (int attempt = 0; attempt < _settings.maxConnectAttempts; ++attempt) {
            _attempt.expires_after(milliseconds(_settings.connectTimeoutMs));
            ENetPeer* peer = nullptr;
            const std::optional<ENetAddress> address = co_await LookUp();
            if (address && !address->host) break;  // it has only IPv6, which ENet doesn't speak
            if (address && _host) {
                peer = enet_host_connect(_host, &*address, 1, 0);
                Flush();
            }
            co_await _attempt.async_wait(asio::as_tuple(asio::use_awaitable));
            if (!_host || _lastConnection) co_return;
            if (peer) enet_peer_reset(peer);
        }
        Put({TransportEvent::Disconnected, 0, {}, DisconnectEvent::MaxConnectionAttempts});
    }

    /// None while the name isn't found. Without an address of IPv4, its host is 0.
    asio::awaitable<std::optional<ENetAddress>> LookUp() {
        try {
            ENetAddress address{0, _settings.port};
            double patience = _settings.connectTimeoutMs / 1000.0;
            for (auto& found : co_await detail::LookUpHost(_settings.address, _settings.port, patience)) {
                if (found.address().is_v4()) address.host = htonl(found.address().to_v4().to_uint());
            }
            co_return address;
        } catch (const std::exception& error) {
            Log::Warning("{}", error.what());
            co_return std::nullopt;
        }
    }

    static inline thread_local UdpHost* _served = nullptr;  ///< ENet's callback has no user pointer

    const SocketSettings _settings;
    StrangerGuard _strangers;
    DatagramBatch _batch;
    asio::posix::stream_descriptor _socket;  ///< signals incoming packets
    asio::steady_timer _timer;
    asio::steady_timer _pause;
    asio::steady_timer _attempt;
    ENetHost* _host = nullptr;  ///< while it is open
    bool _isServer = false;
    enet_uint32 _sweptAt = 0;
    bool _isLineFull = false;  ///< at the last sweep
    double _copiesLimitedUntil = 0;
    std::unordered_map<ConnectionId, UdpPeer> _peers;
    ConnectionId _lastConnection = 0;
    std::atomic<double> _heardAt = 0;
    std::mutex _lock;
    std::vector<TransportEvent> _events;
};

class UdpLink final : public SocketLink {
public:
    explicit UdpLink(const SocketSettings& settings) : _settings(settings) {}
    ~UdpLink() override {
        if (_host) _thread->Run([this] { _host->Close(); });
    }

    uint16_t Listen() override {
        ENetAddress address{ENET_HOST_ANY, _settings.udpPort};
        if (enet_address_set_host_ip(&address, _settings.listenAddress.c_str()) != 0) {
            throw std::runtime_error(_settings.listenAddress + " is not an IPv4 address");
        }
        return Open(NetworkThread::ForServers(), &address, maxPeers);
    }

    void Connect() override {
        Open(NetworkThread::ForClients(), nullptr, 1);
        Post([](UdpHost& host) { host.Connect(); });
    }

    void TakeEvents(std::vector<TransportEvent>& events) override { _host->TakeEvents(events); }

    void Send(ConnectionId connection, Bytes packet) override { _outbox.emplace_back(connection, std::move(packet)); }

    void Flush() override {
        if (_outbox.empty()) return;
        Post([packets = std::exchange(_outbox, {})](UdpHost& host) {
            for (auto& [connection, packet] : packets) host.Send(connection, packet);
            host.Flush();
        });
    }

    void Trust(ConnectionId connection) override {
        Post([connection](UdpHost& host) { host.Trust(connection); });
    }

    void Disconnect(ConnectionId connection, Farewell farewell) override {
        Flush();
        Post([connection, farewell](UdpHost& host) { host.Disconnect(connection, farewell); });
    }

    double SecondsOfSilence() const override { return _host->SecondsOfSilence(); }

private:
    uint16_t Open(NetworkThread& thread, const ENetAddress* address, size_t peers) {
        _thread = &thread;
        _host = std::make_shared<UdpHost>(thread.Context(), _settings);
        uint16_t port = 0;
        thread.Run([&] { port = _host->Open(address, peers); });
        return port;
    }

    template <class Work>
    void Post(Work work) {
        asio::post(_thread->Context(), [host = _host, work = std::move(work)] { work(*host); });
    }

    const SocketSettings _settings;
    NetworkThread* _thread = nullptr;
    std::shared_ptr<UdpHost> _host;
    std::vector<std::pair<ConnectionId, Bytes>> _outbox;
};

}  // namespace

std::unique_ptr<SocketLink> MakeUdpLink(const SocketSettings& settings) { return std::make_unique<UdpLink>(settings); }

}  // namespace engine

// Takes the place of ENet's own, which follows the wall clock: when that is set, every peer would seem to have been
// silent for as long, and could be dropped.
extern "C" enet_uint32 enet_time_get() { return enet_uint32(int64_t(engine::Time::Real() * 1000)); }
