// While the player waits for the login and the profile: reports why the HTTP API does not answer.
#pragma once

#include "game/app/connection/ConnectionStatusPresenter.h"
#include "game/net/api/ApiClient.h"

namespace Project::App {

class StartupApiWatcher {
public:
    /// Uses the installed services.
    StartupApiWatcher();
    StartupApiWatcher(Net::Api::ApiClient* api, std::shared_ptr<Net::Realtime::IConnectivityDiagnostics> diagnostics,
                      std::shared_ptr<ConnectionStatusPresenter> status);
    StartupApiWatcher(const StartupApiWatcher&) = delete;
    ~StartupApiWatcher();

private:
    static engine::Task<> Diagnose(Net::Api::ApiAttemptFailure failure,
                                   std::shared_ptr<Net::Realtime::IConnectivityDiagnostics> diagnostics,
                                   std::shared_ptr<ConnectionStatusPresenter> status,
                                   engine::CancellationToken lifetime);

    std::shared_ptr<ConnectionStatusPresenter> _status;
    engine::CancellationSource _lifetime;
    engine::Subscription _attemptFailed;
};

}  // namespace Project::App
