// One kind of socket. Lives on the thread of the SocketTransport and tells the main thread what happens.
#pragma once

#include "engine/net/SocketTransport.h"

#include <boost/asio/awaitable.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/address.hpp>

#include <mutex>

namespace engine {

/// Events on their way to the main thread.
class SocketInbox {
public:
    void Put(TransportEvent event) {
        std::lock_guard guard(_lock);
        _events.push_back(std::move(event));
    }
    std::vector<TransportEvent> Take() {
        std::lock_guard guard(_lock);
        return std::exchange(_events, {});
    }

private:
    std::mutex _lock;
    std::vector<TransportEvent> _events;
};

class SocketLink {
public:
    virtual ~SocketLink() = default;

    /// Throws when the port can't be had. Returns the port.
    virtual uint16_t Listen() = 0;
    virtual void Connect() = 0;
    virtual void Send(ConnectionId connection, Bytes packet) = 0;
    virtual void Flush() {}
    virtual void Disconnect(ConnectionId connection, Farewell farewell) = 0;
};

// The ids of UDP connections are even, those of websockets odd.
std::unique_ptr<SocketLink> MakeUdpLink(boost::asio::io_context& io, SocketInbox& inbox,
                                        const SocketSettings& settings);
std::unique_ptr<SocketLink> MakeWebSocketLink(boost::asio::io_context& io, SocketInbox& inbox,
                                              const SocketSettings& settings);

/// The addresses of a host; none when it has none or they can't be found out in time. Looking them up may take longer
/// than the transport lives, so it happens on a thread that nobody waits for.
boost::asio::awaitable<std::vector<boost::asio::ip::address>> Resolve(std::string host, int timeoutMs);

}  // namespace engine
