// Packets as binary messages of websockets, with or without TLS.
#include "engine/core/Log.h"
#include "engine/net/SocketLink.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/connect.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/ssl/ssl_stream.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <deque>
#include <unordered_map>

namespace engine {

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::use_awaitable;
using asio::ip::tcp;
using std::chrono::milliseconds;
using Plain = websocket::stream<beast::tcp_stream>;
using Encrypted = websocket::stream<beast::ssl_stream<beast::tcp_stream>>;

// Hides whether the socket is Plain or Encrypted, so that the link can keep both in one map.
class WebSocketPeer {
public:
    virtual ~WebSocketPeer() = default;
    virtual void Send(Bytes packet) = 0;
    virtual void Close(Farewell farewell, DisconnectEvent cause) = 0;
};

/// An open websocket. Its coroutines keep it until the connection ends.
template <class Socket>
class OpenWebSocket final : public WebSocketPeer, public std::enable_shared_from_this<OpenWebSocket<Socket>> {
public:
    OpenWebSocket(Socket socket, const SocketSettings& settings) : _socket(std::move(socket)), _settings(settings) {
        // Text messages would have to be valid UTF-8, which packets are not.
        _socket.binary(true);
        // A longer message makes the read fail with message_too_big, which Read reports as
        // ProtocolError.
        _socket.read_message_max(MaxPacketBytes);
        // Small packets go out at once instead of waiting for the confirmation of earlier ones.
        beast::get_lowest_layer(_socket).socket().set_option(tcp::no_delay(true));
    }

    /// Until the connection ends; says why it did.
    asio::awaitable<DisconnectEvent> Read(ConnectionId id, SocketInbox& inbox) {
        try {
            while (true) {
                // A new buffer for each message, since the full one is moved into the inbox.
                Bytes packet;
                auto buffer = asio::dynamic_buffer(packet);
                co_await _socket.async_read(buffer, use_awaitable);
                // Once this side has closed, packets are dropped, but reading goes on until the
                // socket reports its end.
                if (!_cause) inbox.Put({TransportEvent::Received, id, std::move(packet)});
            }
        } catch (const boost::system::system_error& error) {
            // Comes first, because closing the socket here makes the read fail as well, with an
            // error that says nothing about the reason.
            if (_cause) co_return *_cause;
            if (error.code() == websocket::error::closed) co_return DisconnectEvent::ClosedByRemote;
            if (error.code() == beast::error::timeout) co_return DisconnectEvent::ProtocolTimeout;
            if (error.code() == websocket::error::message_too_big) co_return DisconnectEvent::ProtocolError;
            co_return DisconnectEvent::Disconnected;
        }
    }

    void Send(Bytes packet) override {
        if (_cause) return;
        // The packet being written stays in the queue until it is done, so it counts too.
        if (int(_queue.size()) >= _settings.maxPacketQueueSize) {
            Log::Warning("{} packets wait for a peer that doesn't take them; it is given up", _queue.size());
            // Only closes the socket. The pending read then fails, Read returns this cause, and
            // Run reports the end.
            return Close(Farewell::None, DisconnectEvent::ProtocolTimeout);
        }
        _queue.push_back(std::move(packet));
        // Beast allows one async_write at a time on a websocket. A Write that is running goes on
        // until the queue is empty, so it takes this packet along.
        if (!_isWriting) asio::co_spawn(_socket.get_executor(), Write(this->shared_from_this()), asio::detached);
    }

    // The first cause stays, and later calls do nothing. AfterQueue lets Write send the rest and
    // then a close frame. AtOnce and None both cut the TCP connection without a close frame, and
    // what is queued is lost.
    void Close(Farewell farewell, DisconnectEvent cause) override {
        if (_cause) return;
        _cause = cause;
        if (farewell != Farewell::AfterQueue) return beast::get_lowest_layer(_socket).close();
        // A running Write finds _cause itself when the queue is empty. Otherwise one is started
        // just for the close frame.
        if (!_isWriting) asio::co_spawn(_socket.get_executor(), Write(this->shared_from_this()), asio::detached);
    }

private:
    // The unnamed parameter lives in the coroutine's frame and keeps this object alive while a
    // write is pending, even if the link has already erased the peer.
    asio::awaitable<void> Write(std::shared_ptr<OpenWebSocket>) {
        _isWriting = true;
        try {
            while (!_queue.empty()) {
                // The buffer points into the front packet, so that may only go after the write.
                // Send can add to the back meanwhile, as a deque leaves its other elements in
                // place.
                co_await _socket.async_write(asio::buffer(_queue.front()), use_awaitable);
                _queue.pop_front();
            }
            // Nothing is awaited between the last look at the queue and this one, and Send adds
            // nothing once _cause is set, so no packet is left behind the close frame.
            if (_cause) co_await _socket.async_close(websocket::close_code::normal, use_awaitable);
        } catch (const boost::system::system_error&) {  // the reading side tells why the connection ended
        }
        _isWriting = false;
    }

    Socket _socket;
    const SocketSettings& _settings;
    std::deque<Bytes> _queue;
    bool _isWriting = false;
    std::optional<DisconnectEvent> _cause;  ///< once this side closes it
};

// Server and client differ only in how a websocket gets opened. Both paths end in Run, which
// registers the peer, reports Connected, reads until the end and reports Disconnected.
class WebSocketLink final : public SocketLink {
public:
    WebSocketLink(asio::io_context& io, SocketInbox& inbox, const SocketSettings& settings)
        : _io(io), _inbox(inbox), _settings(settings), _acceptor(io), _tls(asio::ssl::context::tls) {}

    uint16_t Listen() override {
        // The certificate decides for the whole port: with one, Welcome expects TLS from each
        // client, without one from none.
        if (!_settings.certificateFile.empty()) {
            _tls.use_certificate_chain_file(_settings.certificateFile);
            _tls.use_private_key_file(_settings.keyFile, asio::ssl::context::pem);
        }
        tcp::endpoint endpoint(asio::ip::make_address(_settings.listenAddress), _settings.webSocketPort);
        _acceptor.open(endpoint.protocol());
        // Lets a restarted server bind while connections of the last run still linger in the
        // system. It has to be set between open and bind.
        _acceptor.set_option(tcp::acceptor::reuse_address(true));
        _acceptor.bind(endpoint);
        _acceptor.listen();
        asio::co_spawn(_io, Accept(), asio::detached);
        // The port that was really bound, which matters when webSocketPort is 0.
        return _acceptor.local_endpoint().port();
    }

    void Connect() override { asio::co_spawn(_io, Attempts(), asio::detached); }

    void Send(ConnectionId connection, Bytes packet) override {
        // A connection that has ended is no longer found, and the packet is dropped. The shared
        // pointer keeps the peer alive during the call.
        if (auto peer = Find(connection)) peer->Send(std::move(packet));
    }

    void Disconnect(ConnectionId connection, Farewell farewell) override {
        if (auto peer = Find(connection)) peer->Close(farewell, DisconnectEvent::ClosedRemoteConnection);
    }

private:
    std::shared_ptr<WebSocketPeer> Find(ConnectionId connection) {
        auto place = _peers.find(connection);
        return place == _peers.end() ? nullptr : place->second;
    }

    // Has to run before the websocket handshake, whose limit is connectTimeoutMs. After that,
    // disconnectTimeoutMs limits the silence. The true turns on pings at half of it: with 10000
    // ms, a quiet peer is pinged after 5 s, and after 10 s the read fails with
    // beast::error::timeout.
    template <class Socket>
    void Configure(Socket& socket) {
        // From here on the websocket looks after the time itself.
        beast::get_lowest_layer(socket).expires_never();
        socket.set_option(websocket::stream_base::timeout{milliseconds(_settings.connectTimeoutMs),
                                                          milliseconds(_settings.disconnectTimeoutMs), true});
    }

    template <class Socket>
    asio::awaitable<void> Run(Socket socket) {
        // The count starts at 1, so this gives 3, 5, 7 and so on, apart from the even ids of
        // UdpLink.
        ConnectionId id = _lastConnection += 2;
        auto peer = std::make_shared<OpenWebSocket<Socket>>(std::move(socket), _settings);
        // Before Connected is put, so that whoever reacts to the event can already send.
        _peers[id] = peer;
        _inbox.Put({TransportEvent::Connected, id});
        DisconnectEvent cause = co_await peer->Read(id, _inbox);
        // Before Disconnected is put, so that nobody who has seen the event can still reach the
        // peer.
        _peers.erase(id);
        _inbox.Put({TransportEvent::Disconnected, id, {}, cause});
    }

    // Server

    asio::awaitable<void> Accept() {
        while (true) {
            boost::system::error_code error;
            tcp::socket socket = co_await _acceptor.async_accept(asio::redirect_error(use_awaitable, error));
            if (!error) {
                // A coroutine of its own for each client, so that a slow handshake doesn't keep
                // others from being accepted.
                asio::co_spawn(_io, Welcome(std::move(socket)), asio::detached);
                continue;
            }
            // Such as too many open files: gets better when somebody leaves.
            asio::steady_timer pause(_io, milliseconds(100));
            // Without the pause, an accept that fails at once would keep this loop spinning.
            co_await pause.async_wait(use_awaitable);
        }
    }

    asio::awaitable<void> Welcome(tcp::socket socket) {
        try {
            beast::tcp_stream stream(std::move(socket));
            // Limits the TLS handshake. Configure then switches this timer off, and the
            // websocket's own limit takes over.
            stream.expires_after(milliseconds(_settings.connectTimeoutMs));
            if (_settings.certificateFile.empty()) {
                Plain plain(std::move(stream));
                Configure(plain);
                co_await plain.async_accept(use_awaitable);
                co_await Run(std::move(plain));
            } else {
                Encrypted encrypted(std::move(stream), _tls);
                co_await encrypted.next_layer().async_handshake(asio::ssl::stream_base::server, use_awaitable);
                Configure(encrypted);
                co_await encrypted.async_accept(use_awaitable);
                co_await Run(std::move(encrypted));
            }
        } catch (const boost::system::system_error&) {  // whoever it was spoke no websocket
        }
    }

    // Client

    asio::awaitable<void> Attempts() {
        DisconnectEvent cause = DisconnectEvent::MaxConnectionAttempts;
        for (int attempt = 0; attempt < _settings.maxConnectAttempts; ++attempt) {
            // Starts together with the attempt, so attempts begin at least connectTimeoutMs apart.
            // With 2000 ms, one that is refused after 50 ms waits another 1950, and one that took
            // longer doesn't wait at all.
            asio::steady_timer rest(_io, milliseconds(_settings.connectTimeoutMs));
            try {
                co_await Attempt();
                // Run has already reported the end of the connection, so no second Disconnected
                // may follow.
                co_return;  // it was open, and has ended
            } catch (const boost::system::system_error& error) {
                Log::Warning("No websocket to {}:{}: {}", _settings.address, _settings.port, error.code().message());
                // TLS failures, such as a certificate that doesn't pass, are not tried again; the
                // other errors are.
                if (error.code().category() == asio::error::get_ssl_category()) {
                    cause = DisconnectEvent::AuthenticationFailure;
                    break;
                }
            }
            co_await rest.async_wait(use_awaitable);
        }
        // No connection ever got an id, hence 0.
        _inbox.Put({TransportEvent::Disconnected, 0, {}, cause});
    }

    asio::awaitable<void> Attempt() {
        std::vector<tcp::endpoint> endpoints;
        for (const asio::ip::address& address : co_await Resolve(_settings.address, _settings.connectTimeoutMs)) {
            endpoints.emplace_back(address, _settings.port);
        }
        // Thrown like a failed connect, so that Attempts logs it and tries again.
        if (endpoints.empty()) throw boost::system::system_error(asio::error::host_not_found);
        beast::tcp_stream stream(_io);
        // One deadline for connecting and for the TLS handshake, until Configure takes over.
        stream.expires_after(milliseconds(_settings.connectTimeoutMs));
        co_await stream.async_connect(endpoints, use_awaitable);

        // serverName lets a client connect to one address but ask for, and check, another name. It
        // goes into the Host header, and with TLS also into the certificate check and the server
        // name indication.
        const std::string& server = _settings.serverName.empty() ? _settings.address : _settings.serverName;
        std::string host = server + ":" + std::to_string(_settings.port);
        if (!_settings.useEncryption) {
            Plain plain(std::move(stream));
            Configure(plain);
            co_await plain.async_handshake(host, _settings.webSocketPath, use_awaitable);
            co_await Run(std::move(plain));
            co_return;
        }
        _tls.set_default_verify_paths();
        Encrypted encrypted(std::move(stream), _tls);
        // Without verify_peer, a client's handshake would accept any certificate. The callback
        // below also demands that it was issued for this server's name.
        encrypted.next_layer().set_verify_mode(asio::ssl::verify_peer);
        encrypted.next_layer().set_verify_callback(asio::ssl::host_name_verification(server));
        // Has to be set before the handshake, as it travels in the first message and lets a server
        // with several names choose the certificate.
        SSL_set_tlsext_host_name(encrypted.next_layer().native_handle(), server.c_str());
        co_await encrypted.next_layer().async_handshake(asio::ssl::stream_base::client, use_awaitable);
        Configure(encrypted);
        co_await encrypted.async_handshake(host, _settings.webSocketPath, use_awaitable);
        co_await Run(std::move(encrypted));
    }

    asio::io_context& _io;
    SocketInbox& _inbox;
    const SocketSettings& _settings;
    tcp::acceptor _acceptor;
    // Shared by all encrypted streams of this link.
    asio::ssl::context _tls;
    std::unordered_map<ConnectionId, std::shared_ptr<WebSocketPeer>> _peers;
    ConnectionId _lastConnection = 1;
};

}  // namespace

// The link keeps references to all three arguments, so they have to outlive it.
std::unique_ptr<SocketLink> MakeWebSocketLink(asio::io_context& io, SocketInbox& inbox,
                                              const SocketSettings& settings) {
    return std::make_unique<WebSocketLink>(io, inbox, settings);
}

}  // namespace engine
