/*
 * Runs one websocket connection, at either end, as coroutines on the network thread. Start spawns
 * Run, which opens the connection, spawns Write beside itself and then reads until an error ends
 * it. Calls from other threads are posted to that thread, so the queue to send and the reason for
 * the end need no lock. What happens goes to the owner through a locked queue that Take empties;
 * while too many bytes wait there, reading pauses. Each end of a started connection leads through
 * Finish, which queues Closed as the last arrival.
 */
#include "engine/websocket/internal/WebSocketLink.h"

#include "engine/websocket/internal/HostLookup.h"
#include "engine/websocket/internal/NetworkThread.h"
#include "engine/websocket/internal/SocketStream.h"

#include <boost/asio/as_tuple.hpp>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/bind_cancellation_slot.hpp>
#include <boost/asio/cancellation_signal.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/deferred.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/experimental/parallel_group.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/ssl/error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/websocket.hpp>

namespace engine::detail {

namespace beast = boost::beast;
namespace net = boost::asio;
namespace websocket = beast::websocket;

namespace {

constexpr int noCloseFrame = 1006;
constexpr int closeFrameWithoutCode = 1005;
constexpr double headStart = 0.25;  ///< in seconds, of each address of a host before the next

// Keeps fractions: 0.25 becomes 250 milliseconds.
auto Seconds(double seconds) {
    return std::chrono::duration_cast<std::chrono::steady_clock::duration>(std::chrono::duration<double>(seconds));
}

std::string Describe(const std::exception& error) {
    auto* failure = dynamic_cast<const boost::system::system_error*>(&error);
    return failure ? failure->code().message() : error.what();
}

// Null stands for an error without a code, such as that of StopIfBroken, and gives Other.
WebSocketFault FaultOf(const boost::system::system_error* failure) {
    if (failure && failure->code() == beast::error::timeout) return WebSocketFault::Timeout;
    if (failure && failure->code().category() == net::error::get_ssl_category()) return WebSocketFault::Certificate;
    return WebSocketFault::Other;
}

/// Lets a coroutine wait until another one (or a call from outside) has something for it.
class Signal {
public:
    // The timer never runs out by itself, so only Raise ends a wait.
    explicit Signal(const net::any_io_executor& executor) : _timer(executor, net::steady_timer::time_point::max()) {}
    // Wakes only those who wait now and isn't remembered. Whoever waits must check its condition
    // first, on the same thread, so that nothing comes in between.
    void Raise() { _timer.cancel(); }
    // The cancelled timer reports an error, which as_tuple returns instead of throwing.
    net::awaitable<void> Wait() { co_await _timer.async_wait(net::as_tuple(net::use_awaitable)); }

private:
    net::steady_timer _timer;
};

// Has to be owned by a shared_ptr: each posted call and each running coroutine holds one, so the
// link outlives its owner's interest until they are done.
class Link final : public WebSocketLink, public std::enable_shared_from_this<Link> {
public:
    Link(const WebSocketSettings& settings, beast::tcp_stream stream)
        : WebSocketLink(settings),
          _socket(std::move(stream)),
          _ownerCaughtUp(_socket.get_executor()),
          _somethingToSend(_socket.get_executor()) {}

    Url url;                 ///< the server, when this is the client's end
    UpgradeRequest upgrade;  ///< what the client asked, when this is the server's end

    void Start() override {
        Post([](Link& link) { link.Spawn(&Link::Run); });
    }

    void Send(std::string bytes, bool isBinary) override {
        Post([bytes = std::move(bytes), isBinary](Link& link) mutable {
            link._unsentBytes += bytes.size();
            link._unsent.push_back({std::move(bytes), isBinary});
            // Write subtracts a message only once it is written, so the one under way counts, too.
            if (link._unsentBytes > link._settings.maxWaitingBytes) {
                link.Break("The peer does not take what it is sent.");
            }
            link._somethingToSend.Raise();
        });
    }

    void Close(int code) override {
        // Only the first call counts, and none after Abort, which sets this as well.
        if (_isClosing.exchange(true)) return;
        Post([code](Link& link) {
            // A client that is still connecting has nobody to send a close frame to. A server's
            // end keeps the code, and Write sends it after the handshake.
            if (!link._isOpen && !link.IsServer()) return link.Break("Closed before the connection was open.");
            link._closeCode = code;
            link._somethingToSend.Raise();
        });
    }

    void Trust() override {
        _isStranger = false;
        Post([](Link& link) {
            link._socket.read_message_max(link._settings.maxMessageBytes);
            // Read may be waiting under the lower limit. Take wakes it only when the bytes fall
            // past the current limit, which they may already be below.
            link._ownerCaughtUp.Raise();
        });
    }

private:
    struct Message {
        std::string bytes;
        bool isBinary;
    };
    using Connection = std::optional<net::ip::tcp::socket>;

    // Rests on ToClient setting the request before the start; a client's end leaves it empty.
    bool IsServer() const { return !upgrade.target().empty(); }

    template <class Work>
    void Post(Work work) {
        net::post(_executor, [self = shared_from_this(), work = std::move(work)]() mutable { work(*self); });
    }
    void Spawn(net::awaitable<void> (Link::*routine)()) {
        auto self = shared_from_this();
        // The handler keeps the link alive until the routine ends. It can ignore the exception,
        // since Run and Write deal with errors themselves.
        net::co_spawn(_socket.get_executor(), std::invoke(routine, *self), [self](std::exception_ptr) {});
    }

    void GoOnReading() override {
        Post([](Link& link) { link._ownerCaughtUp.Raise(); });
    }
    void Drop() override {
        Post([](Link& link) { link.Break("Aborted."); });
    }

    /// Ends the connection at once, whatever is under way.
    void Break(std::string reason) {
        // The first reason stays, so the later "Closed." of Finish doesn't hide it. It must not be
        // empty, which would mean that nothing was broken.
        if (_end.empty()) _end = std::move(reason);
        _attempts.emit(net::cancellation_type::terminal);
        _socket.next_layer().Tcp().close();
        // Read and Write may be waiting for a signal and not for the socket, whose closing
        // wouldn't wake them.
        _ownerCaughtUp.Raise();
        _somethingToSend.Raise();
    }
    // Needed after a wait: Break may have run meanwhile, when there was no socket yet whose
    // closing would fail the next step.
    void StopIfBroken() const {
        if (!_end.empty()) throw std::runtime_error(_end);
    }

    net::awaitable<void> Run() {
        try {
            StopIfBroken();
            co_await Open();
            StopIfBroken();
            // Set before the arrival, so that an owner who hears of Opened also finds IsOpen true.
            _isOpen = true;
            Arrive({WebSocketArrival::Kind::Opened});
            Spawn(&Link::Write);
            // Read returns only by throwing, so Finish always follows.
            co_await Read();
        } catch (const std::exception& error) {
            Finish(error);
        }
    }

    net::awaitable<void> Open() {
        _isStranger = IsServer() && _settings.maxStrangerBytes > 0;
        _socket.read_message_max(_isStranger ? _settings.maxStrangerBytes : _settings.maxMessageBytes);
        auto& tcp = _socket.next_layer().Tcp();
        if (!IsServer()) {
            auto addresses = co_await LookUpHost(url.host, url.port, _settings.handshakeTimeout);
            StopIfBroken();
            co_await Connect(std::move(addresses));
            // Covers the TLS handshake; the lookup and each attempt to connect have had their own
            // time.
            tcp.expires_after(Seconds(_settings.handshakeTimeout));
        }
        tcp.socket().set_option(net::ip::tcp::no_delay(true));
        // At the server's end url is empty, so only a client encrypts here.
        if (url.scheme == "wss") {
            co_await _socket.next_layer().Encrypt(url.host);
            StopIfBroken();
        }

        tcp.expires_never();  // from here on the websocket has its own timeouts
        auto role = IsServer() ? beast::role_type::server : beast::role_type::client;
        auto times = websocket::stream_base::timeout::suggested(role);
        times.handshake_timeout = Seconds(_settings.handshakeTimeout);
        // With 30 seconds, Beast pings after 15 silent ones and gives up after 30, so a peer that
        // is merely quiet stays connected.
        if (_settings.silenceTimeout > 0) {
            times.idle_timeout = Seconds(_settings.silenceTimeout);
            times.keep_alive_pings = true;
        }
        _socket.set_option(times);
        if (IsServer()) {
            co_await _socket.async_accept(upgrade, net::use_awaitable);
        } else {
            // An IPv6 address needs brackets to tell its colons from the port's: "::1" and 8080
            // become "[::1]:8080".
            std::string host = url.host.find(':') == std::string::npos ? url.host : "[" + url.host + "]";
            co_await _socket.async_handshake(host + ":" + std::to_string(url.port), url.target, net::use_awaitable);
        }
    }

    /// To the first address that answers. All are tried side by side, since packets to some may vanish.
    net::awaitable<void> Connect(std::vector<net::ip::tcp::endpoint> addresses) {
        // Deferred, so nothing runs before the group starts them all. The first address is then
        // tried at once, the second after 0.25 seconds, the third after 0.5.
        const auto attempt = [&](size_t index) {
            return net::co_spawn(_socket.get_executor(), Try(addresses[index], headStart * double(index)),
                                 net::deferred);
        };
        std::vector<decltype(attempt(0))> attempts;
        for (size_t i = 0; i < addresses.size(); ++i) attempts.push_back(attempt(i));
        // The first success cancels the other attempts, and Break cancels all through the slot.
        // Errors and connections are in the order of the addresses.
        auto [order, errors, connections] =
            co_await net::experimental::make_parallel_group(std::move(attempts))
                .async_wait(net::experimental::wait_for_one_success(),
                            net::bind_cancellation_slot(_attempts.slot(), net::use_awaitable));
        StopIfBroken();
        // Two may succeed before the cancellation arrives. The earlier address wins, and the other
        // socket closes with the vector.
        const auto connection = std::ranges::find_if(connections, &Connection::has_value);
        if (connection == connections.end()) std::rethrow_exception(errors.front());
        _socket.next_layer().Tcp().socket() = std::move(**connection);
    }

    net::awaitable<Connection> Try(net::ip::tcp::endpoint address, double delay) {
        co_await net::steady_timer(_socket.get_executor(), Seconds(delay)).async_wait(net::use_awaitable);
        beast::tcp_stream stream(_socket.get_executor());
        stream.expires_after(Seconds(_settings.handshakeTimeout));
        co_await stream.async_connect(address, net::use_awaitable);
        // Hands over the bare socket, so that the timeout of this stream ends with it.
        co_return stream.release_socket();
    }

    net::awaitable<void> Read() {
        for (;;) {
            std::string message;
            auto buffer = net::dynamic_buffer(message);
            co_await _socket.async_read(buffer, net::use_awaitable);
            message.shrink_to_fit();  // the read leaves room for more, which would add up over many short messages
            Arrive({WebSocketArrival::Kind::Message, std::move(message)});
            // What isn't read stays with TCP, which slows the peer down. A loop, since a signal
            // may come while the owner is still behind.
            while (IsOwnerBehind()) {
                co_await _ownerCaughtUp.Wait();
                StopIfBroken();
            }
        }
    }

    /// Sends in order, and closes when all is out.
    net::awaitable<void> Write() {
        try {
            while (_end.empty()) {
                if (!_unsent.empty()) {
                    // Moved into the coroutine, because the write only refers to the bytes and
                    // they must last until it is done.
                    Message message = std::move(_unsent.front());
                    _unsent.pop_front();
                    _socket.binary(message.isBinary);
                    co_await _socket.async_write(net::buffer(message.bytes), net::use_awaitable);
                    _unsentBytes -= message.bytes.size();
                } else if (_closeCode) {
                    co_await _socket.async_close(static_cast<websocket::close_code>(_closeCode), net::use_awaitable);
                    co_return;
                } else {
                    co_await _somethingToSend.Wait();
                }
            }
        } catch (const std::exception& error) {
            // Closing the socket makes Read fail, and Run then calls Finish. Calling it here could
            // tell the owner twice.
            Break(Describe(error));
        }
    }

    void Finish(const std::exception& error) {
        int code = noCloseFrame;
        auto* failure = dynamic_cast<const boost::system::system_error*>(&error);
        // A peer that hangs up right after its close frame makes our answer to it fail.
        if (_socket.reason().code != 0 || (failure && failure->code() == websocket::error::closed)) {
            code = _socket.reason().code;
            if (code == 0) code = closeFrameWithoutCode;
        } else {
            _fault = FaultOf(failure);
            // After Break, the error is just that of the closed socket, so the reason kept in _end
            // is told instead.
            Arrive({WebSocketArrival::Kind::Failed, _end.empty() ? Describe(error) : _end});
        }
        _isOpen = false;
        // Wakes Write, which would otherwise wait on and keep the link alive.
        Break("Closed.");
        Arrive({WebSocketArrival::Kind::Closed, {}, code});
    }

    websocket::stream<SocketStream, false> _socket;                 ///< without compression
    const net::any_io_executor _executor = _socket.get_executor();  ///< for all threads; Connect replaces the socket's
    net::cancellation_signal _attempts;                             ///< ends those to connect
    Signal _ownerCaughtUp;
    Signal _somethingToSend;
    std::deque<Message> _unsent;
    size_t _unsentBytes = 0;
    // 0 means that no close was asked for.
    int _closeCode = 0;
    std::string _end;  ///< why the connection was ended from this side; empty while it was not
};

}  // namespace

// Nothing connects before Start, which leaves the owner time to set onArrival.
std::shared_ptr<WebSocketLink> WebSocketLink::ToServer(const Url& url, const WebSocketSettings& settings) {
    auto& context = NetworkThread::ForClients().Context();
    auto link = std::make_shared<Link>(settings, beast::tcp_stream(context));
    link->url = url;
    return link;
}

std::shared_ptr<WebSocketLink> WebSocketLink::ToClient(beast::tcp_stream stream, UpgradeRequest request,
                                                       const WebSocketSettings& settings) {
    auto link = std::make_shared<Link>(settings, std::move(stream));
    link->upgrade = std::move(request);
    return link;
}

void WebSocketLink::Arrive(WebSocketArrival arrival) {
    {
        std::lock_guard guard(_lock);
        // Checked under the lock that Forget takes, so nothing is queued after it has cleared the
        // queue.
        if (_isAbandoned) return;
        _waitingBytes += arrival.HeldBytes();
        _arrivals.push_back(std::move(arrival));
    }
    // Outside the lock, since the owner may call Take from here.
    if (onArrival) onArrival();
}

std::optional<WebSocketArrival> WebSocketLink::Take() {
    std::unique_lock guard(_lock);
    if (_arrivals.empty()) return {};
    auto arrival = std::move(_arrivals.front());
    _arrivals.pop_front();
    // Reading goes on only when this arrival crosses the limit: with a limit of 1000 bytes, going
    // from 1500 to 900 wakes Read, and from 900 to 400 doesn't.
    bool wasBehind = _waitingBytes > MostUnread();
    _waitingBytes -= arrival.HeldBytes();
    bool isBehind = _waitingBytes > MostUnread();
    guard.unlock();
    if (wasBehind && !isBehind) GoOnReading();
    return arrival;
}

// Read asks after queueing, so the last message may exceed the limit.
bool WebSocketLink::IsOwnerBehind() {
    std::lock_guard guard(_lock);
    return _waitingBytes > MostUnread();
}

void WebSocketLink::Forget() {
    std::lock_guard guard(_lock);
    _isAbandoned = true;
    _arrivals.clear();
    _waitingBytes = 0;
}

void WebSocketLink::Abandon() {
    Forget();
    // A close in progress still has to read the peer's close frame, so a paused Read must go on.
    // Forget has emptied the queue, and Read won't pause again.
    if (_isClosing) {
        GoOnReading();
    } else {
        Drop();
    }
}

void WebSocketLink::Abort() {
    _isClosing = true;
    Forget();
    Drop();
}

}  // namespace engine::detail
