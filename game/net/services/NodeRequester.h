// Sends the services' requests to the node, retrying across reconnects.
#pragma once

#include "game/net/realtime/RealtimeConnection.h"
#include "game/net/services/TickScheduler.h"

#include <limits>

namespace Project::Net::Services {

struct NodeCallOptions {
    static constexpr double NoLimit = std::numeric_limits<double>::infinity();

    int maxAttempts = 0;             ///< 0: any number
    double maxPause = NoLimit;       ///< seconds; the call fails rather than wait longer
    bool waitForConnection = false;  ///< otherwise the call ends when the link is down
    double connectionWait = NoLimit;
    /// Awaited before every attempt.
    std::function<engine::Task<>(engine::CancellationToken)> beforeSend = {};

    /// Somebody is watching.
    static NodeCallOptions PlayerAction() { return {.maxAttempts = 3, .maxPause = 5}; }
    /// Nobody is.
    static NodeCallOptions Background() {
        return {.maxAttempts = 4, .maxPause = 30, .waitForConnection = true, .connectionWait = 30};
    }
    static NodeCallOptions Unlimited() { return {.waitForConnection = true}; }
};

class NodeRequester : public std::enable_shared_from_this<NodeRequester> {
public:
    /// The random source returns numbers from 0 to 1.
    NodeRequester(std::shared_ptr<Realtime::RealtimeConnection> connection, std::shared_ptr<TickScheduler> scheduler,
                  App::ConnectionPolicy policy = App::ConnectionPolicy::Default(), std::function<double()> random = {});

    /// Returns the outcome of the last attempt. Only a cancelled call throws.
    template <class Request, class Reply = typename Request::Reply>
    engine::Task<Realtime::RealtimeResult<Reply>> SendAsync(Request request,
                                                            NodeCallOptions options = NodeCallOptions::PlayerAction(),
                                                            engine::CancellationToken cancellation = {}) {
        Reply value{};
        auto outcome = co_await Repeat(Realtime::RealtimeRequest::For(request, value), std::move(options),
                                       std::move(cancellation));
        co_return Realtime::RealtimeResult<Reply>{std::move(outcome), std::move(value)};
    }

    bool IsOnline() const { return _connection->IsOnline(); }
    /// The link is closed for good.
    bool IsEnded() const;

    Realtime::RealtimeConnection& Connection() const { return *_connection; }
    TickScheduler& Scheduler() const { return *_scheduler; }
    const App::ConnectionPolicy& Policy() const { return _policy; }

private:
    engine::Task<Realtime::RealtimeOutcome> Repeat(Realtime::RealtimeRequest request, NodeCallOptions options,
                                                   engine::CancellationToken cancellation);
    double BackOff(const Realtime::RealtimeOutcome& outcome, int failures) const;
    engine::Task<bool> WaitOnline(double atMost, engine::CancellationToken cancellation);

    std::shared_ptr<Realtime::RealtimeConnection> _connection;
    std::shared_ptr<TickScheduler> _scheduler;
    App::ConnectionPolicy _policy;
    std::function<double()> _random;
};

}  // namespace Project::Net::Services
