/*
 * Serves HTTP and websocket connections with coroutines on a network thread. Accept spawns one
 * Serve for each connection; Talk answers its requests in turn and hands back the one that asks
 * for a websocket, which Upgrade then turns into a link and a socket for the route's handler.
 * Handlers run through RunHandler, either directly or on the main thread while the coroutine
 * waits. Routes must be complete before Start, since they are read without a lock.
 */
#include "engine/server/Server.h"

#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/server/ListenAddress.h"
#include "engine/server/Routes.h"
#include "engine/websocket/internal/NetworkThread.h"
#include "engine/websocket/internal/WebSocketLink.h"

#include <sys/resource.h>
#include <boost/asio/as_tuple.hpp>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/parser.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/write.hpp>
#include <boost/beast/websocket/rfc6455.hpp>

#include <set>

namespace engine {

namespace beast = boost::beast;
namespace http = beast::http;
namespace net = boost::asio;
using net::ip::tcp;

namespace {

// Hands errors back as values. Waits with plain use_awaitable throw them instead.
constexpr auto untilDone = net::as_tuple(net::use_awaitable);
constexpr int mostHeaders = 100;

auto Seconds(double seconds) {
    return std::chrono::duration_cast<std::chrono::steady_clock::duration>(std::chrono::duration<double>(seconds));
}

using Stream = beast::tcp_stream;
using Request = http::request<http::string_body>;
using Answer = http::response<http::string_body>;

ServerRequest ToServerRequest(const Request& request) {
    ServerRequest question{.method = std::string(request.method_string()), .body = request.body()};
    for (auto& field : request) question.headers.Set(std::string(field.name_string()), std::string(field.value()));
    return question;
}

Answer ToAnswer(ServerResponse response, const Request& request) {
    Answer answer(static_cast<http::status>(response.status), request.version());
    answer.set(http::field::content_type, response.contentType);
    for (auto& [name, value] : response.headers) answer.set(name, value);
    // Taken before the body is moved. A HEAD request gets the length of the body it would have
    // had, but not the body.
    answer.content_length(response.body.size());
    if (request.method() != http::verb::head) answer.body() = std::move(response.body);
    answer.keep_alive(request.keep_alive());
    return answer;
}

/// The status for an unreadable request; 0 when the connection just broke.
int RefusalOf(const beast::error_code& error) {
    if (error == http::error::end_of_stream || error == http::error::partial_message) return 0;
    if (error == http::error::body_limit) return 413;
    if (error == http::error::header_limit) return 431;
    // Other errors of the HTTP parser share one category and mean a malformed request. Socket
    // errors and timeouts belong to other categories and get no answer.
    return error.category() == beast::error_code(http::error::bad_target).category() ? 400 : 0;
}

/// Dispatches a websocket's incoming messages to its owner, in bounded batches.
class Turns : public std::enable_shared_from_this<Turns> {
public:
    Turns(std::weak_ptr<detail::WebSocketLink> link, WebSocket& socket) : _link(std::move(link)), _socket(socket) {}

    /// Returns true if more may be pending.
    bool Take() {
        constexpr size_t turnBytes = 16 << 10;
        const auto link = _link.lock();
        // Must come before any use of the socket, which may be gone once the link is abandoned.
        if (!link || link->IsAbandoned()) return false;
        try {
            return _socket.Dispatch(turnBytes);
        } catch (const std::exception& error) {
            Log::Exception(error, "Server");
            // One message's handler has failed, but others may still wait behind it.
            return true;
        }
    }

    /// On the main thread, each peer gets one batch per frame.
    void AskForOne() {
        // At most one turn is posted at a time, however many messages arrive meanwhile.
        if (_isAsked.exchange(true)) return;
        MainThread::Post([self = shared_from_this()] {
            // Cleared before dispatching, so a message that arrives during the batch can ask for
            // the next turn.
            self->_isAsked = false;
            if (self->Take()) self->AskForOne();
        });
    }

private:
    const std::weak_ptr<detail::WebSocketLink> _link;
    WebSocket& _socket;  ///< lives until the link is abandoned
    std::atomic<bool> _isAsked = false;
};

/// The usual soft limit of 1024 is less than a server's connections.
void RaiseDescriptorLimit() {
    rlimit limit{};
    if (getrlimit(RLIMIT_NOFILE, &limit) != 0) return;
    // Raising the soft limit up to the hard one needs no privileges. If it fails, the old limit
    // stays.
    limit.rlim_cur = limit.rlim_max;
    setrlimit(RLIMIT_NOFILE, &limit);
}

}  // namespace

/// What runs on the server's thread. Its connections hold it, so it lives until the last of them has ended.
class Server::Service : public std::enable_shared_from_this<Service> {
public:
    explicit Service(ServerSettings settings) : _settings(std::move(settings)) {}

    detail::Routes routes;
    uint16_t port = 0;

    void Start() {
        RaiseDescriptorLimit();
        _thread.Run([this] {
            try {
                Listen({net::ip::make_address_v4(_settings.address), _settings.port});
            } catch (const boost::system::system_error& error) {
                FailToListen("TCP", _settings.address, _settings.port, error.code());
            }
            Spawn(Accept());
        });
    }

    void Stop() {
        _thread.Run([this] {
            // Set first, so that handlers already posted to the main thread return without running
            // and the coroutines end at their next check.
            _isStopped = true;
            _acceptor.close();
            for (Stream* stream : _streams) stream->close();
            for (auto& socket : _sockets) {
                if (auto link = socket.lock()) link->Abort();
            }
        });
    }

private:
    void Listen(const tcp::endpoint& address) {
        _acceptor.open(address.protocol());
        _acceptor.set_option(net::socket_base::reuse_address(true));
        _acceptor.bind(address);
        _acceptor.listen();
        // Read back from the socket, because port 0 in the settings lets the system choose.
        port = _acceptor.local_endpoint().port();
    }

    void Spawn(net::awaitable<void> routine) {
        // The completion handler holds the service until the routine has ended. It also drops the
        // routine's exception.
        net::co_spawn(_thread.Context(), std::move(routine), [self = shared_from_this()](std::exception_ptr) {});
    }

    net::awaitable<void> Accept() {
        while (!_isStopped) {
            auto [error, socket] = co_await _acceptor.async_accept(untilDone);
            // Closing the acceptor ends the wait with an error, which is no refusal to warn of.
            if (_isStopped) break;
            if (error) {
                WarnOfRefusal(error.message());
                // An error such as running out of descriptors would come back at once, and the
                // loop would spin without this pause.
                net::steady_timer pause(_thread.Context(), std::chrono::milliseconds(100));
                co_await pause.async_wait(untilDone);
                continue;
            }
            // Links that have ended leave expired pointers, which would otherwise count as
            // connections below.
            std::erase_if(_sockets, [](auto& socket) { return socket.expired(); });
            if (_streams.size() + _sockets.size() >= _settings.maxConnections) {
                WarnOfRefusal(fmt::format("it is full with {}", _settings.maxConnections));
                // Leaving the round destroys the accepted socket, which closes the connection.
                continue;
            }
            socket.set_option(tcp::no_delay(true), error);  // fails when the peer is gone already
            Spawn(Serve(Stream(std::move(socket))));
        }
    }

    void WarnOfRefusal(const std::string& reason) {
        const auto now = std::chrono::steady_clock::now();
        // One warning per 10 seconds at most; those in between are dropped.
        if (now < _nextWarning) return;
        _nextWarning = now + std::chrono::seconds(10);
        Log::Warning("Port {} takes no connections: {}", port, reason);
    }

    net::awaitable<void> Serve(Stream stream) {
        _streams.insert(&stream);
        std::optional<Request> upgrade;
        try {
            upgrade = co_await Talk(stream);
        } catch (const std::exception&) {  // the peer is gone
        }
        // Must happen before the stream is moved or destroyed, since Stop follows these raw
        // pointers.
        _streams.erase(&stream);
        if (upgrade && !_isStopped) co_await Upgrade(std::move(stream), std::move(*upgrade));
    }

    /// Answers one request after the other, until one of them asks for a websocket.
    // NOLINTNEXTLINE(*-coroutine-parameters): Serve owns the stream, and awaits this
    net::awaitable<std::optional<Request>> Talk(Stream& stream) {
        // The parser limits neither the head of a chunk nor a trailer.
        beast::flat_buffer buffer(_settings.maxHeaderBytes);
        // Each request gets a new parser, but the buffer is shared: it may already hold the start
        // of the next request.
        for (bool goesOn = true; goesOn;) {
            http::request_parser<http::string_body> parser;
            parser.header_limit(static_cast<uint32_t>(_settings.maxHeaderBytes));
            parser.body_limit(_settings.maxBodyBytes);
            // With the defaults of 10 and 30 seconds, the head has 10 seconds to arrive.
            stream.expires_after(Seconds(std::min(_settings.idleTimeout, _settings.timeout)));
            auto [error, size] = co_await http::async_read_header(stream, buffer, parser, untilDone);
            // Overrides any other error, so 101 fields are answered with 431.
            if (std::distance(parser.get().begin(), parser.get().end()) > mostHeaders)
                error = http::error::header_limit;
            // A request without a body is done after its head.
            if (!error && !parser.is_done()) {
                stream.expires_after(Seconds(_settings.timeout));
                std::tie(error, size) = co_await http::async_read(stream, buffer, parser, untilDone);
            }
            if (error) {
                // Refuse ends only by an exception, which Serve catches, so the line below is
                // reached just for status 0.
                if (int status = RefusalOf(error)) co_await Refuse(stream, status);
                co_return std::nullopt;
            }

            const Request& request = parser.get();
            bool isUpgrade = beast::websocket::is_upgrade(request);
            ServerRequest question = ToServerRequest(request);
            auto [route, status] = routes.Find(request.target(), isUpgrade, question);
            // An upgrade that fits no route goes on and gets an ordinary error response.
            if (route && isUpgrade) co_return parser.release();

            ServerResponse response{.status = status};
            if (route) {
                // Stands if the handler throws, because the assignment of its response then
                // doesn't happen.
                response.status = 500;
                co_await RunHandler([&] { response = route->handler(question); });
            }
            Answer answer = ToAnswer(std::move(response), request);
            stream.expires_after(Seconds(_settings.timeout));
            co_await http::async_write(stream, answer, net::use_awaitable);
            goesOn = answer.keep_alive();
        }
        stream.socket().shutdown(tcp::socket::shutdown_send);
        co_return std::nullopt;
    }

    /// The rest of what the peer sends is read and dropped: closing on it could cost the peer our answer.
    // NOLINTNEXTLINE(*-coroutine-parameters): Serve owns the stream, and awaits this
    net::awaitable<void> Refuse(Stream& stream, int status) {
        // The 11 is Beast's notation for HTTP/1.1.
        Answer answer(static_cast<http::status>(status), 11);
        answer.keep_alive(false);
        answer.prepare_payload();
        // One deadline for the write and all the reading after it. It is not renewed, so a peer
        // that keeps sending is cut off after 2 seconds.
        stream.expires_after(std::chrono::seconds(2));
        co_await http::async_write(stream, answer, net::use_awaitable);
        stream.socket().shutdown(tcp::socket::shutdown_send);
        std::array<char, 2048> rest;  // thousands of refused peers may linger here
        for (;;) co_await stream.async_read_some(net::buffer(rest), net::use_awaitable);
    }

    net::awaitable<void> Upgrade(Stream stream, Request request) {
        ServerRequest question = ToServerRequest(request);
        // Repeats the search that succeeded in Talk. It gives the same route only because none are
        // added after Start, which could also move the routes in memory.
        const detail::Route* route = routes.Find(request.target(), true, question).route;
        auto link = detail::WebSocketLink::ToClient(std::move(stream), std::move(request), _settings.webSockets);
        _sockets.push_back(link);

        auto socket = std::make_unique<WebSocket>(link);
        // The link holds the turns through its callback, while they hold it weakly, so the two
        // don't keep each other alive.
        auto turns = std::make_shared<Turns>(link, *socket);
        if (_settings.runsOnMainThread) {
            link->onArrival = [turns] { turns->AskForOne(); };
        } else {
            // Without a frame to wait for, it takes batch after batch until nothing is pending.
            link->onArrival = [turns] { while (turns->Take()); };
        }
        co_await RunHandler([&] { route->socketHandler(std::move(socket), question); });
        // Comes after the handler, which can thus set up the socket's events before the link
        // starts.
        link->Start();
    }

    /// Runs it on the handlers' thread, then resumes here. Exceptions are logged.
    net::awaitable<void> RunHandler(std::function<void()> handler) {
        // The handler refers to locals of the waiting coroutine, which stay in place until it
        // resumes.
        auto run = [self = shared_from_this(), handler = std::move(handler)] {
            if (self->_isStopped) return;
            try {
                handler();
            } catch (const std::exception& error) {
                Log::Exception(error, "Server");
            }
        };
        if (!_settings.runsOnMainThread) {
            run();
            co_return;
        }
        // Serves as a signal: it doesn't expire by itself, and cancelling it wakes the coroutine.
        auto done = std::make_shared<net::steady_timer>(_thread.Context(), net::steady_timer::time_point::max());
        MainThread::Post([run, done, &context = _thread.Context()] {
            run();
            // Posted back because the timer belongs to the server's thread and must not be touched
            // from the main thread.
            net::post(context, [done] { done->cancel(); });
        });
        co_await done->async_wait(untilDone);
    }

    const ServerSettings _settings;
    detail::NetworkThread& _thread = detail::NetworkThread::ForServers();
    tcp::acceptor _acceptor{_thread.Context()};
    // Holds a stream only while Serve is in Talk; websockets are tracked below.
    std::set<Stream*> _streams;
    std::vector<std::weak_ptr<detail::WebSocketLink>> _sockets;
    // Atomic because handlers posted to the main thread read it there.
    std::atomic<bool> _isStopped = false;
    std::chrono::steady_clock::time_point _nextWarning;
};

Server::Server(ServerSettings settings) : _service(std::make_shared<Service>(std::move(settings))) {}
// Only asks the service to stop. Connections that are still ending keep it alive beyond the
// server.
Server::~Server() { _service->Stop(); }

void Server::Route(std::string method, std::string path, Handler handler) {
    _service->routes.Add(std::move(method), path, std::move(handler), nullptr);
}
void Server::RouteSocket(std::string path, SocketHandler handler) {
    // The empty method is what marks a websocket route in the search.
    _service->routes.Add("", path, nullptr, std::move(handler));
}

void Server::Start() { _service->Start(); }
// Gives 0 until the server listens.
uint16_t Server::Port() const { return _service->port; }

}  // namespace engine
