/*
 * Joins a UDP link and a websocket link into one transport. Starting a server creates both links,
 * starting a client just one. Calls about a connection go to the link that the parity of its id
 * selects, and are dropped if that link doesn't exist. TakeEvents merges the events of both and
 * remembers the connection reported last, on which SecondsOfSilence and DropClient depend. Sent
 * packets may wait for Flush, as the UDP link gathers them in an outbox.
 */
#include "engine/net/transport/SocketTransport.h"

#include "engine/core/Log.h"
#include "engine/net/transport/SocketLink.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ip/udp.hpp>

namespace engine {

namespace {

namespace ip = boost::asio::ip;

// Probes by binding a socket that closes again on return, so the port is not reserved. Other bind
// failures, such as a lack of permission, don't count as taken.
template <class Protocol>
bool IsTaken(const std::string& address, uint16_t port) {
    boost::system::error_code error;
    const typename Protocol::endpoint place(ip::make_address_v4(address, error), port);
    boost::asio::io_context io;
    typename Protocol::socket socket(io, Protocol::v4());
    socket.set_option(boost::asio::socket_base::reuse_address(true));  // closed connections linger, but block nobody
    socket.bind(place, error);
    return error == std::errc::address_in_use;
}

}  // namespace

SocketTransport::SocketTransport() = default;
SocketTransport::~SocketTransport() = default;

bool SocketTransport::StartServer() {
    try {
        _udp = MakeUdpLink(settings);
        _web = MakeWebLink(settings);
        _udpPort = _udp->Listen();
        // If this throws, Stop also destroys the UDP link that already listens, so the server runs
        // on both or on neither.
        _webSocketPort = _web->Listen();
        return true;
    } catch (const std::exception& error) {
        Log::Error("The server can't listen: {}", error.what());
        Stop();
        return false;
    }
}

bool SocketTransport::ArePortsTaken() const {
    return IsTaken<ip::udp>(settings.listenAddress, settings.udpPort) ||
           IsTaken<ip::tcp>(settings.listenAddress, settings.webSocketPort);
}

bool SocketTransport::StartClient() {
    try {
        auto& link = settings.useWebSockets ? _web : _udp;
        link = settings.useWebSockets ? MakeWebLink(settings) : MakeUdpLink(settings);
        link->Connect();
        return true;
    } catch (const std::exception& error) {
        Log::Error("The client can't connect: {}", error.what());
        Stop();
        return false;
    }
}

void SocketTransport::Stop() {
    _udp = nullptr;
    _web = nullptr;
    _latestConnection = 0;
}

std::vector<TransportEvent> SocketTransport::TakeEvents() {
    std::vector<TransportEvent> events;
    if (_udp) _udp->TakeEvents(events);
    if (_web) _web->TakeEvents(events);
    for (const TransportEvent& event : events) {
        if (event.kind == TransportEvent::Connected) _latestConnection = event.connection;
    }
    return events;
}

// UDP ids run 2, 4, 6 and websocket ids 3, 5, 7. The 0 that stands for no connection is even, too,
// and selects the UDP link.
SocketLink* SocketTransport::LinkOf(ConnectionId connection) const { return connection % 2 ? _web.get() : _udp.get(); }

void SocketTransport::Send(ConnectionId connection, Bytes packet) {
    if (SocketLink* link = LinkOf(connection)) link->Send(connection, std::move(packet));
}

void SocketTransport::Flush() {
    if (_udp) _udp->Flush();
    if (_web) _web->Flush();
}

void SocketTransport::Trust(ConnectionId connection) {
    if (SocketLink* link = LinkOf(connection)) link->Trust(connection);
}

void SocketTransport::Disconnect(ConnectionId connection, Farewell farewell) {
    if (SocketLink* link = LinkOf(connection)) link->Disconnect(connection, farewell);
}

double SocketTransport::SecondsOfSilence() const {
    const SocketLink* link = LinkOf(_latestConnection);
    return link ? link->SecondsOfSilence() : 0;
}

void SocketTransport::DropClient() {
    if (_latestConnection) Disconnect(_latestConnection, Farewell::None);
}

}  // namespace engine
