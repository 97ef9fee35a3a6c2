// The node link and the services built on it. Network recovery and announced maintenance are passed on to the HTTP API
// too.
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
    std::function<std::string()> nodeUrl;  ///< called on each attempt, like the others
    std::function<std::string()> apiUrl;
    std::function<std::string()> compatKey;
    std::shared_ptr<const Net::Realtime::IRealtimeClock> clock = std::make_shared<Net::Realtime::AppRealtimeClock>();
    std::function<double()> random = {};  ///< from 0 to 1
};

class RealtimeServices {
public:
    /// A frame gap longer than this counts as a resume from the background.
    static constexpr double ResumeGapSeconds = 5;
    /// The HTTP API retries quickly for this long after the network comes back.
    static constexpr double NetworkBackSeconds = 60;

    explicit RealtimeServices(RealtimeServicesParts parts);
    ~RealtimeServices();

    const std::shared_ptr<Net::Realtime::ConnectivityProbe> probe;
    const std::shared_ptr<Net::Realtime::RealtimeConnection> connection;
    const std::shared_ptr<NodeServices> node;
    const std::shared_ptr<ConnectionBadgePresenter> badge;

    /// Once per frame.
    void Tick();
    /// The app returned to the foreground.
    void OnResumed() { connection->OnResumed(); }
    /// The player does not want to wait.
    void RetryNow();
    /// Shows announced maintenance before any request fails.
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
