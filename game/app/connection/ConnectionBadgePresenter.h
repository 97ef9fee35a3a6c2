// Decides when the main menu shows that the link to the node is down. The quiet counterpart of the problem window.
#pragma once

#include "game/net/realtime/RealtimeConnection.h"

namespace Project::App {

enum class ConnectionBadgeReason { Checking, NoInternet, ServerUnavailable, Maintenance, OtherCopy };
BOOST_DESCRIBE_ENUM(ConnectionBadgeReason, Checking, NoInternet, ServerUnavailable, Maintenance, OtherCopy)

class ConnectionBadgePresenter {
public:
    /// `retryNow` retries more than just this link, which is the default.
    ConnectionBadgePresenter(std::shared_ptr<Net::Realtime::RealtimeConnection> connection, ConnectionPolicy policy,
                             std::shared_ptr<const Net::Realtime::IRealtimeClock> clock,
                             std::function<void()> retryNow);

    /// Once per frame, after the link.
    void Tick();

    /// Set while something else covers the screen or already explains the problem.
    void SetSuppressed(bool isSuppressed) { _isSuppressed = isSuppressed; }
    bool Visible() const { return _isVisible; }
    bool DetailsOpen() const { return _areDetailsOpen; }
    void ToggleDetails();

    ConnectionBadgeReason Reason() const;
    const std::optional<Net::Realtime::ConnectivityDiagnosis>& Diagnosis() const { return _connection->Diagnosis(); }
    std::optional<double> NextAttemptIn() const { return _connection->NextAttemptIn(); }

    /// False if the last retry was too recent.
    bool RetryNow();
    bool CanRetry() const;

    engine::Event<> Changed;

private:
    void RaiseChanged() { Changed.RaiseGuarded("[ConnectionBadgePresenter]"); }

    std::shared_ptr<Net::Realtime::RealtimeConnection> _connection;
    ConnectionPolicy _policy;
    std::shared_ptr<const Net::Realtime::IRealtimeClock> _clock;
    std::function<void()> _retryNow;
    engine::Subscription _diagnosed;
    double _lastRetryAt = -std::numeric_limits<double>::infinity();
    bool _isSuppressed = false;
    bool _isVisible = false;
    bool _areDetailsOpen = false;
};

}  // namespace Project::App
