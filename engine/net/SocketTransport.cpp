/*
 * Runs the sockets on a thread of their own and links it to the main thread by two queues. Events
 * come back through a locked inbox that TakeEvents empties; packets gather in _outbox, which needs
 * no lock, until Flush posts them to the io_context as one batch. All that belongs to one run
 * lives in Running, so starting builds a new one and stopping destroys it, which joins the thread.
 */
#include "engine/net/SocketTransport.h"

#include "engine/core/Log.h"
#include "engine/net/SocketLink.h"

#include <netdb.h>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/this_coro.hpp>
#include <boost/asio/use_awaitable.hpp>

#include <cstring>
#include <future>
#include <thread>

namespace engine {

namespace asio = boost::asio;

struct SocketTransport::Running {
    explicit Running(const SocketSettings& settings) : settings(settings) {}
    ~Running() {
        // The thread was never started if opening a socket threw.
        if (!thread.joinable()) return;
        // After everything that was asked for before, such as the last packets.
        asio::post(io, [this] { io.stop(); });
        thread.join();
    }

    void Start() {
        thread = std::thread([this] {
            // An exception from a handler leaves run, but doesn't stop the io_context, so the loop
            // reports it and carries on. It ends once the destructor's stop has been handled.
            while (!io.stopped()) {
                try {
                    io.run();
                } catch (const std::exception& error) {
                    Log::Exception(error, "Sockets");
                    inbox.Put({TransportEvent::Failed});
                }
            }
        });
    }

    // Connection 6 is on UDP, 7 on a websocket. Null if that link wasn't made, as a client makes
    // only one of the two.
    SocketLink* LinkOf(ConnectionId connection) const { return connection % 2 ? web.get() : udp.get(); }

    // A copy, so that the main thread may edit its settings during a run. The order of the members
    // matters: they are destroyed from the last to the first, so the links go before the inbox and
    // the io_context that they were given.
    const SocketSettings settings;
    asio::io_context io{1};
    // Keeps run from returning when there is nothing to do, which would end the thread.
    asio::executor_work_guard<asio::io_context::executor_type> work{io.get_executor()};
    SocketInbox inbox;
    std::unique_ptr<SocketLink> udp, web;
    uint16_t udpPort = 0, webSocketPort = 0;
    std::thread thread;
};

SocketTransport::SocketTransport() = default;
SocketTransport::~SocketTransport() = default;

bool SocketTransport::StartServer() {
    return Start([](Running& running) {
        running.udp = MakeUdpLink(running.io, running.inbox, running.settings);
        running.web = MakeWebSocketLink(running.io, running.inbox, running.settings);
        // Listening happens before the thread starts. A port that can't be had thus makes
        // StartServer return false, and the port numbers can later be read without a lock.
        running.udpPort = running.udp->Listen();
        running.webSocketPort = running.web->Listen();
    });
}

bool SocketTransport::StartClient() {
    // True means only that the attempt has begun; how it went is told by the events.
    return Start([](Running& running) {
        auto& link = running.settings.useWebSockets ? running.web : running.udp;
        auto make = running.settings.useWebSockets ? MakeWebSocketLink : MakeUdpLink;
        link = make(running.io, running.inbox, running.settings);
        link->Connect();
    });
}

// The new run replaces _running only once it has opened. On failure its links are destroyed and
// _running stays as it was.
bool SocketTransport::Start(void (*open)(Running&)) {
    auto running = std::make_unique<Running>(settings);
    try {
        open(*running);
        running->Start();
    } catch (const std::exception& error) {
        Log::Error("The sockets can't be opened: {}", error.what());
        return false;
    }
    _running = std::move(running);
    return true;
}

void SocketTransport::Stop() {
    // Packets that were not flushed are lost. Those already posted are still handed to their
    // links, as the stop is queued behind them.
    _outbox.clear();
    _latestConnection = 0;
    // Blocks until the socket thread has ended.
    _running = nullptr;
}

std::vector<TransportEvent> SocketTransport::TakeEvents() {
    if (!_running) return {};
    std::vector<TransportEvent> events = _running->inbox.Take();
    for (const TransportEvent& event : events) {
        // Remembered for DropClient, which does nothing until this event has been taken.
        if (event.kind == TransportEvent::Connected) _latestConnection = event.connection;
    }
    return events;
}

void SocketTransport::Send(ConnectionId connection, Bytes packet) {
    _outbox.emplace_back(connection, std::move(packet));
}

void SocketTransport::Flush() {
    if (!_running || _outbox.empty()) return;
    // The plain pointer holds because Running joins the thread before its members are destroyed.
    // The packets move into the handler, so both threads never share them.
    asio::post(_running->io, [running = _running.get(), packets = std::exchange(_outbox, {})]() mutable {
        for (auto& [connection, packet] : packets) running->LinkOf(connection)->Send(connection, std::move(packet));
        for (auto* link : {running->udp.get(), running->web.get()}) {
            if (link) link->Flush();
        }
    });
}

void SocketTransport::Disconnect(ConnectionId connection, Farewell farewell) {
    // Puts the waiting packets ahead of the disconnect, as the io_context runs posted work in
    // order on its one thread.
    Flush();
    if (!_running) return;
    asio::post(_running->io, [running = _running.get(), connection, farewell] {
        running->LinkOf(connection)->Disconnect(connection, farewell);
    });
}

void SocketTransport::DropClient() {
    if (_latestConnection) Disconnect(_latestConnection, Farewell::None);
}

// Zero when nothing runs, and for a client, which doesn't listen.
uint16_t SocketTransport::UdpPort() const { return _running ? _running->udpPort : 0; }
uint16_t SocketTransport::WebSocketPort() const { return _running ? _running->webSocketPort : 0; }

asio::awaitable<std::vector<asio::ip::address>> Resolve(std::string host, int timeoutMs) {
    using Addresses = std::vector<asio::ip::address>;
    boost::system::error_code isName;
    asio::ip::address literal = asio::ip::make_address(host, isName);
    // An error here means that the host isn't a numeric address and has to be looked up.
    if (!isName) co_return Addresses{literal};

    // Shared, because the thread may deliver its answer after the coroutine has given up and gone.
    auto lookup = std::make_shared<std::promise<Addresses>>();
    std::future<Addresses> found = lookup->get_future();
    std::thread([host, lookup] {
        Addresses addresses;
        addrinfo hints{}, *all = nullptr;
        // Without a socket type getaddrinfo would list each address several times, once per type.
        hints.ai_socktype = SOCK_STREAM;
        if (getaddrinfo(host.c_str(), nullptr, &hints, &all) == 0) {
            for (addrinfo* each = all; each; each = each->ai_next) {
                asio::ip::tcp::endpoint endpoint;
                std::memcpy(endpoint.data(), each->ai_addr, each->ai_addrlen);
                addresses.push_back(endpoint.address());
            }
            freeaddrinfo(all);
        }
        // Set after a failed lookup too, with an empty list, so that the caller needn't wait for
        // the timeout.
        lookup->set_value(std::move(addresses));
    }).detach();

    asio::steady_timer timer(co_await asio::this_coro::executor);
    // Looks every 5 ms without blocking, and the socket thread serves others in between. A timeout
    // of 2500 allows 500 looks; with 0 there is none and the result is empty.
    for (int waited = 0; waited < timeoutMs; waited += 5) {
        if (found.wait_for(std::chrono::seconds(0)) == std::future_status::ready) co_return found.get();
        timer.expires_after(std::chrono::milliseconds(5));
        co_await timer.async_wait(asio::use_awaitable);
    }
    co_return Addresses{};
}

}  // namespace engine
