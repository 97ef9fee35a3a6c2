/*
 * Works out when to try the node again from two counters, failed attempts and links that dropped
 * soon after going online. NoteLoss has to run before AfterLoss, which reads the counter it
 * updates.
 */
#include "game/net/realtime/ReconnectSchedule.h"

namespace Project::Net::Realtime {

namespace {

constexpr double StableOnlineSeconds = 15;
constexpr int QuickDropsWithoutPause = 2;

}  // namespace

void ReconnectSchedule::NoteLoss(double uptimeSeconds) {
    _quickDrops = uptimeSeconds < StableOnlineSeconds ? _quickDrops + 1 : 0;
}

void ReconnectSchedule::AfterLoss(double now) {
    // The first and second quick drop pass -1 and 0 as the retry number, and the third passes 1.
    TryAt(now + _policy.RetryDelay(_quickDrops - QuickDropsWithoutPause, _random()));
}

void ReconnectSchedule::AfterFailure(double now, const std::optional<Contracts::ErrorInfo>& error,
                                     ConnectivityState diagnosis, bool countLosses) {
    // Takes the larger count, not the sum: no failures and 5 quick drops give 3, then 4 with this
    // failure.
    if (countLosses) _failures = std::max(_failures, _quickDrops - QuickDropsWithoutPause);
    ++_failures;
    _lastFailureAt = now;
    const double serverPause = error ? error->ServerPause() : 0;
    _isServerPause = serverPause > 0;
    if (_isServerPause) {
        TryAt(now + serverPause);
    } else if (error && error->code == Contracts::ErrorCodes::Maintenance) {
        TryAt(now + PauseFor(ConnectivityState::Maintenance));
    } else {
        TryAt(now + PauseFor(diagnosis));
    }
}

void ReconnectSchedule::AfterDiagnosis(ConnectivityState diagnosis) {
    // Counts from the failure, so the time spent on the diagnosis does not lengthen the wait.
    if (_nextAttemptAt && !_isServerPause) TryAt(_lastFailureAt + PauseFor(diagnosis));
}

double ReconnectSchedule::PauseFor(ConnectivityState diagnosis) const {
    switch (diagnosis) {
        case ConnectivityState::Maintenance: return _policy.maintenanceRetryInterval;
        case ConnectivityState::NoInternet: return _policy.noInternetRetryInterval;
        case ConnectivityState::Online:
        case ConnectivityState::ServerUnavailable: break;
    }
    return _policy.RetryDelay(_failures, _random());
}

void ReconnectSchedule::ForgetFailures() {
    _failures = 0;
    _isServerPause = false;
}

void ReconnectSchedule::Restart(double now) {
    ForgetFailures();
    _quickDrops = 0;
    TryAt(now);
}

void ReconnectSchedule::Hurry(double now) {
    _failures = 0;
    // A server pause that has already run out no longer holds the attempt back.
    if (!_nextAttemptAt || (_isServerPause && now < *_nextAttemptAt)) return;
    _isServerPause = false;
    TryAt(now);
}

}  // namespace Project::Net::Realtime
