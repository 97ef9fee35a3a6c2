/*
 * Runs one request to the node until it succeeds, fails in a way that repeating can't help, or
 * reaches a limit from its options. Repeat is the loop behind SendAsync: it waits for the link if
 * asked to, runs beforeSend, sends, lets Retries judge the outcome, and pauses before the next
 * round. The pause comes from the node's error when it names one, otherwise from BackOff. Retries
 * lives as long as one call, so calls share no retry state.
 */
#include "game/net/services/NodeRequester.h"

#include "engine/math/Random.h"

namespace Project::Net::Services {

using namespace engine;
using namespace Realtime;
using Contracts::ErrorCodes;

namespace {

/// Which failures are retryable. Some are only retried once per call.
class Retries {
public:
    // std::exchange returns the old flag, so the first malformed reply and the first Internal
    // refusal are each allowed, and a second of the same kind ends the call. Internal, Malformed,
    // Internal stops at the third.
    bool Allow(const RealtimeOutcome& outcome) {
        switch (outcome.failure) {
            case RealtimeFailure::NoResponse:
            case RealtimeFailure::Disconnected: return true;
            case RealtimeFailure::Malformed: return !std::exchange(_sawMalformed, true);
            case RealtimeFailure::Refused:
                if (outcome.IsRefused(ErrorCodes::Internal)) return !std::exchange(_sawInternal, true);
                return Contracts::ErrorCatalog::ClassOf(outcome.Code()) == Contracts::ErrorClass::Temporary;
            default: return false;
        }
    }

private:
    bool _sawMalformed = false, _sawInternal = false;
};

}  // namespace

NodeRequester::NodeRequester(std::shared_ptr<RealtimeConnection> connection, std::shared_ptr<TickScheduler> scheduler,
                             App::ConnectionPolicy policy, std::function<double()> random)
    : _connection(std::move(connection)),
      _scheduler(std::move(scheduler)),
      _policy(std::move(policy)),
      _random(random ? std::move(random) : [] { return Random::Shared().Unit(); }) {
    if (!_connection) throw std::invalid_argument("connection");
    if (!_scheduler) throw std::invalid_argument("scheduler");
}

bool NodeRequester::IsEnded() const {
    return _connection->Status() == RealtimeStatus::Closed || _connection->EndReason() != RealtimeEndReason::None;
}

Task<RealtimeOutcome> NodeRequester::Repeat(RealtimeRequest request, NodeCallOptions options,
                                            CancellationToken cancellation) {
    // Returned as it is when the link is down before the first send.
    RealtimeOutcome last{request.type, RealtimeFailure::NotConnected};
    Retries retries;
    int attempts = 0, failures = 0;
    while (true) {
        cancellation.ThrowIfCancelled();
        if (!IsOnline()) {
            if (!options.waitForConnection) co_return last;
            if (!co_await WaitOnline(options.connectionWait, cancellation)) co_return last;
        }
        if (options.beforeSend) {
            co_await options.beforeSend(cancellation);
            // The link can drop while beforeSend runs. The loop then starts over without counting
            // an attempt, and beforeSend runs again.
            if (!IsOnline()) continue;
        }
        last = co_await _connection->SendAsync(request, cancellation);
        if (last.failure == RealtimeFailure::NotConnected && options.waitForConnection) continue;
        // Throws only if the caller cancelled. A request cancelled for another reason is returned
        // as an outcome, since Retries doesn't allow it.
        if (last.failure == RealtimeFailure::Cancelled) cancellation.ThrowIfCancelled();

        ++attempts;
        const bool isLast = IsEnded() || (options.maxAttempts > 0 && attempts >= options.maxAttempts);
        if (last.IsOk() || !retries.Allow(last) || isLast) co_return last;

        ++failures;
        const double serverPause = last.error ? last.error->ServerPause() : 0;
        const double pause = serverPause > 0 ? serverPause : BackOff(last, failures);
        // PlayerAction has a maxPause of 5, so a server pause of 8 seconds returns the failure at
        // once.
        if (pause > options.maxPause) co_return last;
        Log::Warning("[NodeRequester] {}, retry {} in {:.0f} ms", last.ToString(), attempts + 1, pause * 1000);
        if (serverPause > 0) {  // the player can't skip this delay
            auto isOver = [this, end = _scheduler->Now() + pause] { return _scheduler->Now() >= end || IsEnded(); };
            co_await _scheduler->WaitUntil(isOver, NodeCallOptions::NoLimit, cancellation);
        } else if (co_await _scheduler->Delay(pause, cancellation)) {
            // The back-off starts again from its first step, but attempts keeps counting, so
            // maxAttempts still holds.
            failures = 0;
        }
    }
}

double NodeRequester::BackOff(const RealtimeOutcome& outcome, int failures) const {
    if (outcome.Code() == ErrorCodes::Maintenance) return _policy.maintenanceRetryInterval;
    return _policy.RetryDelay(failures, _random());
}

Task<bool> NodeRequester::WaitOnline(double atMost, CancellationToken cancellation) {
    // NoLimit makes the deadline infinite; IsEnded still stops the wait for a link that won't come
    // back.
    co_await _scheduler->WaitUntil([this] { return IsOnline() || IsEnded(); }, _scheduler->Now() + atMost,
                                   std::move(cancellation));
    co_return IsOnline();
}

}  // namespace Project::Net::Services
