// The player's link to the node with all that hangs on it. What one link finds out helps the others: a network that is
// back, or announced maintenance, is told to the HTTP API too.
#pragma once

#include "game/app/connection/ConnectionBadgePresenter.h"
#include "game/app/services/ApiServices.h"
#include "game/app/services/NodeServices.h"
#include "game/net/realtime/ConnectivityProbe.h"

namespace Project::App {

struct RealtimeServicesParts {
    std::shared_ptr<ApiServices> api;
    std::shared_ptr<Net::Realtime::IRealtimeSocketFactory> sockets;
    std::shared_ptr<Net::Realtime::IConnectivityChecks> checks;
    std::shared_ptr<Net::Services::IRegionPinger> pinger = {};
    std::function<std::string()> nodeUrl;  ///< asked at each attempt, as are the others
    std::function<std::string()> apiUrl;
    std::function<std::string()> compatKey;
    std::shared_ptr<const Net::Realtime::IRealtimeClock> clock = std::make_shared<Net::Realtime::AppRealtimeClock>();
    std::function<double()> random = {};  ///< from 0 to 1
};

class RealtimeServices {
public:
    /// After a longer gap between two frames the app counts as having been away.
    static constexpr double ResumeGapSeconds = 5;
    /// The HTTP API asks again quickly for so long after the device's network has come back.
    static constexpr double NetworkBackSeconds = 60;

    explicit RealtimeServices(RealtimeServicesParts parts);
    ~RealtimeServices();

    const std::shared_ptr<Net::Realtime::ConnectivityProbe> probe;
    const std::shared_ptr<Net::Realtime::RealtimeConnection> connection;
    const std::shared_ptr<NodeServices> node;
    const std::shared_ptr<ConnectionBadgePresenter> badge;

    /// Once per frame.
    void Tick();
    /// The app is back in front.
    void OnResumed() { connection->OnResumed(); }
    /// The player does not want to wait.
    void RetryNow();
    /// Lets the player hear of maintenance before anything has failed.
    engine::Task<> CheckMaintenanceAtStartupAsync(engine::CancellationToken cancellation);

private:
    void ConnectLinks();
    std::optional<double> NoResponsePauseLimit() const;
    std::optional<Contracts::SessionHelloRequest> MakeHello(const std::string& token);
    void CheckSentHash();

    const std::shared_ptr<ApiServices> _api;
    const std::shared_ptr<const Net::Realtime::IRealtimeClock> _clock;
    const std::function<std::string()> _compatKey;
    const ConnectionPolicy _policy;

    std::optional<double> _lastTickAt;
    double _networkBackAt = -std::numeric_limits<double>::infinity();
    std::string _sentBakedHash;  ///< when the last hello went out before there was a scene to tell
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::App
