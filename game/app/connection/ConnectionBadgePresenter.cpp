/*
 * Turns the offline time of the link into a badge that appears only after a delay, so short drops
 * go unnoticed. Tick alone changes the visibility; the reason is worked out on request from the
 * current state of the link. Changed is raised when the visibility, the details or the diagnosis
 * change, and after a retry.
 */
#include "game/app/connection/ConnectionBadgePresenter.h"

namespace Project::App {

using Net::Realtime::ConnectivityState;

ConnectionBadgePresenter::ConnectionBadgePresenter(std::shared_ptr<Net::Realtime::RealtimeConnection> connection,
                                                   ConnectionPolicy policy,
                                                   std::shared_ptr<const Net::Realtime::IRealtimeClock> clock,
                                                   std::function<void()> retryNow)
    : _connection(std::move(connection)),
      _policy(std::move(policy)),
      _clock(std::move(clock)),
      _retryNow(std::move(retryNow)) {
    if (!_connection) throw std::invalid_argument("connection");
    if (!_clock) throw std::invalid_argument("clock");
    if (!_retryNow) _retryNow = [this] { _connection->RetryNow(); };
    _diagnosed = _connection->DiagnosisChanged.Subscribe([this](auto&...) { RaiseChanged(); });
}

void ConnectionBadgePresenter::Tick() {
    const auto offlineSince = _connection->OfflineSince();
    // Suppression hides the badge but does not restart the delay, which is counted from the start
    // of the outage.
    const bool isDue = !_isSuppressed && offlineSince && _clock->Now() - *offlineSince >= _policy.badgeDelay;
    if (isDue == _isVisible) return;
    _isVisible = isDue;
    // Each appearance starts with the details closed.
    _areDetailsOpen = false;
    RaiseChanged();
}

void ConnectionBadgePresenter::ToggleDetails() {
    if (!_isVisible) return;
    _areDetailsOpen = !_areDetailsOpen;
    RaiseChanged();
}

ConnectionBadgeReason ConnectionBadgePresenter::Reason() const {
    // Checked first, as it outranks whatever the diagnosis says.
    if (_connection->ReplacedByAnotherCopy()) return ConnectionBadgeReason::OtherCopy;
    const auto& diagnosis = _connection->Diagnosis();
    if (!diagnosis) return ConnectionBadgeReason::Checking;
    switch (diagnosis->state) {
        case ConnectivityState::NoInternet: return ConnectionBadgeReason::NoInternet;
        case ConnectivityState::ServerUnavailable: return ConnectionBadgeReason::ServerUnavailable;
        case ConnectivityState::Maintenance: return ConnectionBadgeReason::Maintenance;
        case ConnectivityState::Online: break;
    }
    return ConnectionBadgeReason::Checking;
}

bool ConnectionBadgePresenter::CanRetry() const {
    // The last retry starts at minus infinity, so the first one is always allowed.
    return _clock->Now() - _lastRetryAt >= _policy.retryButtonMinInterval;
}

bool ConnectionBadgePresenter::RetryNow() {
    if (!CanRetry()) return false;
    _lastRetryAt = _clock->Now();
    // Taking the link back from another copy replaces the ordinary retry.
    if (!_connection->TakeBackFromAnotherCopy()) _retryNow();
    RaiseChanged();
    return true;
}

}  // namespace Project::App
