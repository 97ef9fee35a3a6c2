// When the realtime connection tries to reach the node again.
#pragma once

#include "game/net/ConnectionPolicy.h"
#include "game/net/realtime/ConnectivityDiagnosis.h"

#include <functional>

namespace Project::Net::Realtime {

class ReconnectSchedule {
public:
    /// The random source returns numbers from 0 to 1.
    ReconnectSchedule(App::ConnectionPolicy policy, std::function<double()> random)
        : _policy(std::move(policy)), _random(std::move(random)) {}

    /// None while there is nothing to try: a link is there, or somebody else has to act first.
    const std::optional<double>& NextAttemptAt() const { return _nextAttemptAt; }
    void TryAt(double time) { _nextAttemptAt = time; }
    void TryNever() { _nextAttemptAt.reset(); }

    /// Records the loss of a link after this uptime.
    void NoteLoss(double uptimeSeconds);
    /// Retries immediately, unless links keep dropping right after connecting.
    void AfterLoss(double now);

    /// Back-off, or the pause that the node asked for. Links lost as soon as they were online can count as failures
    /// too.
    void AfterFailure(double now, const std::optional<Contracts::ErrorInfo>& error, ConnectivityState diagnosis,
                      bool countLosses);
    /// Call when the last failure has been diagnosed.
    void AfterDiagnosis(ConnectivityState diagnosis);

    /// Resets the back-off.
    void ForgetFailures();
    /// Clears all history and makes the next attempt due.
    void Restart(double now);
    /// The player does not want to wait. A pause that the node asked for stays.
    void Hurry(double now);

private:
    double PauseFor(ConnectivityState diagnosis) const;

    App::ConnectionPolicy _policy;
    std::function<double()> _random;
    std::optional<double> _nextAttemptAt;
    double _lastFailureAt = 0;
    int _failures = 0;
    int _quickDrops = 0;  ///< links in a row that were online for a moment only
    bool _isServerPause = false;
};

}  // namespace Project::Net::Realtime
