// Finds out why a link to the backend failed: no internet, no server, or maintenance. Asks the backend's health and a
// few public addresses, and notices when the device's network comes back.
#pragma once

#include "engine/core/Event.h"
#include "game/net/ConnectionPolicy.h"
#include "game/net/realtime/ConnectivityDiagnosis.h"
#include "game/net/realtime/DeviceConnectivityChecks.h"
#include "game/net/realtime/IRealtimeClock.h"

#include <functional>

namespace Project::Net::Realtime {

class ConnectivityProbe final : public IConnectivityDiagnostics,
                                public std::enable_shared_from_this<ConnectivityProbe> {
public:
    ConnectivityProbe(std::shared_ptr<IConnectivityChecks> checks, std::function<std::string()> apiUrl,
                      App::ConnectionPolicy policy, std::shared_ptr<const IRealtimeClock> clock);

    /// Once per frame.
    void Tick();

    bool NetworkAvailable() const override { return _checks->NetworkAvailable(); }
    engine::Task<ConnectivityDiagnosis> DiagnoseAsync(ConnectivityLink failedLink,
                                                      std::optional<Contracts::ErrorInfo> failure,
                                                      engine::CancellationToken cancellation) override;
    /// For startup: checks only the backend, and returns nullopt if it doesn't answer.
    engine::Task<std::optional<ConnectivityDiagnosis>> CheckHealthAsync(engine::CancellationToken cancellation);

    /// The backend announced maintenance. Remembered for a while, since it may soon be unable to say so again.
    void ReportMaintenance(MaintenanceInfo info);
    /// The backend works again.
    void ReportRecovered();

    const std::optional<ConnectivityDiagnosis>& Last() const { return _last; }

    engine::Event<const ConnectivityDiagnosis&> Diagnosed;
    engine::Event<> NetworkRestored;

private:
    /// The results of one round of probes.
    struct Findings {
        double at = 0;
        bool isHealthKnown = false;
        std::optional<MaintenanceInfo> maintenance;
        std::optional<int64_t> healthRttMs;
        bool isInternetAsked = false;
        bool isInternetReached = false;
        bool isCaptivePortal = false;
        std::optional<int64_t> internetRttMs;
        bool hasOnlyTimedOut = true;
    };
    struct Answer {
        ProbeResponse response;
        int64_t rttMs = 0;
    };

    engine::Task<Findings> RecentFindings();
    engine::Task<Findings> Check();
    engine::Task<Findings> AskAll();
    engine::Task<Answer> Ask(std::string url, ProbeTarget target, engine::CancellationToken cancellation = {});
    std::string HealthUrl() const;
    static void NoteHealth(Findings& findings, const Answer& answer);
    static void NoteInternet(Findings& findings, const std::string& url, const Answer& answer);

    ConnectivityDiagnosis Derive(const Findings& findings, ConnectivityLink link);
    ConnectivityDiagnosis Publish(ConnectivityDiagnosis diagnosis);
    std::optional<MaintenanceInfo> ReportedMaintenance() const;

    std::shared_ptr<IConnectivityChecks> _checks;
    std::function<std::string()> _apiUrl;
    App::ConnectionPolicy _policy;
    std::shared_ptr<const IRealtimeClock> _clock;

    bool _wasNetworkAvailable;
    int _lastNetworkReturns;  ///< as the platform counts them
    double _nextNetworkPollAt = 0;
    int _networkReturns = 0;  ///< a check that began before the last of them is out of date

    std::optional<engine::Task<Findings>> _check;  ///< shared by concurrent callers
    std::optional<Findings> _findings;
    bool _hasChecked = false;
    std::optional<ConnectivityDiagnosis> _last;

    std::optional<MaintenanceInfo> _maintenance;
    double _maintenanceBeginsAt = 0;
    double _maintenanceHoldsUntil = 0;  ///< when the maintenance report expires
};

}  // namespace Project::Net::Realtime
