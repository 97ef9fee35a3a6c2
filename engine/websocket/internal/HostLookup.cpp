/*
 * Finds the addresses of a host while the calling coroutine waits, without blocking its executor.
 * A separate thread asks the system and posts the result to that executor, where it cancels the
 * timer the coroutine is waiting on. Both sides share the Answer, so a result that comes after the
 * timeout still has a valid place to go.
 */
#include "engine/websocket/internal/HostLookup.h"

#include <boost/asio/as_tuple.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/this_coro.hpp>
#include <boost/asio/use_awaitable.hpp>

#include <memory>
#include <stdexcept>
#include <thread>

namespace engine::detail {

namespace net = boost::asio;
using Endpoints = std::vector<net::ip::tcp::endpoint>;

namespace {

Endpoints AskSystem(const std::string& host, uint16_t port) {
    net::io_context context;
    boost::system::error_code error;
    // A failure leaves the list empty, which LookUpHost reports as an unknown host.
    const auto found = net::ip::tcp::resolver(context).resolve(host, std::to_string(port), error);
    Endpoints endpoints;
    // The first has a head start, and packets to IPv6 addresses vanish more often.
    for (const bool isV4 : {true, false}) {
        for (const auto& entry : found) {
            if (entry.endpoint().address().is_v4() == isV4) endpoints.push_back(entry.endpoint());
        }
    }
    return endpoints;
}

struct Answer {
    net::steady_timer wait;
    Endpoints endpoints = {};
};

}  // namespace

net::awaitable<Endpoints> LookUpHost(std::string host, uint16_t port, double timeout) {
    boost::system::error_code isName;
    auto address = net::ip::make_address(host, isName);
    if (!isName) co_return Endpoints{{address, port}};

    auto executor = co_await net::this_coro::executor;
    auto patience = std::chrono::milliseconds(static_cast<int64_t>(timeout * 1000));
    auto answer = std::make_shared<Answer>(Answer{net::steady_timer(executor, patience)});
    std::thread([answer, executor, host, port]() mutable {
        // AskSystem runs while the capture is being made, so on the detached thread; only the
        // handler's body runs on the executor.
        net::post(executor, [answer = std::move(answer), endpoints = AskSystem(host, port)]() mutable {
            answer->endpoints = std::move(endpoints);
            answer->wait.cancel();
        });
    }).detach();
    // With as_tuple a cancelled wait returns normally instead of throwing. Expiry ends up here
    // too, and the empty list tells them apart.
    co_await answer->wait.async_wait(net::as_tuple(net::use_awaitable));
    if (answer->endpoints.empty()) throw std::runtime_error("The host " + host + " was not found.");
    co_return answer->endpoints;
}

}  // namespace engine::detail
