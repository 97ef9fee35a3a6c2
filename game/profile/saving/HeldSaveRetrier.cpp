/*
 * Resends a held save for one of three reasons, checked in this order on each tick: the network
 * came back, a newer save waits behind the held one, or the interval has passed. They share one
 * time stamp, so a resend for the first two also puts off the periodic one.
 */
#include "game/profile/saving/HeldSaveRetrier.h"

HeldSaveRetrier::HeldSaveRetrier(std::shared_ptr<IHeldSaveTarget> target, double interval,
                                 std::function<double()> nowSeconds, std::function<bool()> isNetworkReachable)
    : _target(std::move(target)),
      _interval(interval),
      _nowSeconds(std::move(nowSeconds)),
      _isNetworkReachable(std::move(isNetworkReachable)) {}

void HeldSaveRetrier::Tick() {
    double now = _nowSeconds();
    if (NetworkReturned(now)) return RetryNow();
    if (!_target->HasHeldSnapshot()) {
        _lastAttemptAt.reset();
    } else if (_target->RetryForNewer()) {
        _lastAttemptAt = now;
        ++_attempts;
    } else if (!_lastAttemptAt) {
        // The first tick that finds a held save only starts the clock: with an interval of 10, one
        // found at 100 is due at 110.
        _lastAttemptAt = now;
    } else if (now - *_lastAttemptAt >= _interval) {
        RetryNow();
    }
}

bool HeldSaveRetrier::NetworkReturned(double now) {
    if (!_isNetworkReachable || now < _nextNetworkPollAt) return false;
    _nextNetworkPollAt = now + NetworkPollSeconds;
    // Stores the new state and takes the old one, so only a change from unreachable to reachable
    // counts.
    bool wasReachable = std::exchange(_wasReachable, _isNetworkReachable());
    return _wasReachable && !wasReachable;
}

void HeldSaveRetrier::RetryNow() {
    if (!_target->HasHeldSnapshot()) return;
    _lastAttemptAt = _nowSeconds();
    if (_target->RetryHeld()) ++_attempts;
}
