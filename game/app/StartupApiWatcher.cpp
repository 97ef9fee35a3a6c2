/*
 * Listens for failed API attempts, finds out the cause of each and passes it to the status
 * presenter. Every failure starts its own detached diagnosis, which shares only the lifetime token
 * with the watcher. Destroying the watcher cancels the running ones and clears the API problem
 * from the presenter.
 */
#include "game/app/StartupApiWatcher.h"

#include "engine/tasks/Waits.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"

namespace Project::App {

using namespace engine;
using namespace Net::Realtime;
using Contracts::ErrorCodes;
using Contracts::ErrorInfo;
using Net::Api::ApiAttemptFailure;

StartupApiWatcher::StartupApiWatcher()
    : StartupApiWatcher(ClientApp::Api().get(), ClientApp::Connectivity(),
                        ClientApp::App() ? ClientApp::App()->status : nullptr) {}

StartupApiWatcher::StartupApiWatcher(Net::Api::ApiClient* api, std::shared_ptr<IConnectivityDiagnostics> diagnostics,
                                     std::shared_ptr<ConnectionStatusPresenter> status)
    : _status(std::move(status)) {
    // Without a client or a presenter the watcher stays idle, for example when the app layer is
    // not there.
    if (!api || !_status) return;
    _attemptFailed = api->AttemptFailed.Subscribe([this, diagnostics](const ApiAttemptFailure& failure) {
        Diagnose(failure, diagnostics, _status, _lifetime.Token()).Forget();
    });
}

StartupApiWatcher::~StartupApiWatcher() {
    // Cancel before clearing, or a diagnosis that finishes later could report the problem again.
    _lifetime.Cancel();
    if (_status) _status->ClearApi();
}

// Static, with its arguments taken by value, because the coroutine may outlive the watcher.
Task<> StartupApiWatcher::Diagnose(ApiAttemptFailure failure, std::shared_ptr<IConnectivityDiagnostics> diagnostics,
                                   std::shared_ptr<ConnectionStatusPresenter> status, CancellationToken lifetime) {
    std::optional<ConnectivityDiagnosis> diagnosis;
    try {
        std::optional<ErrorInfo> error;
        if (!failure.code.empty()) error = ErrorInfo::Create(failure.code);
        // The client reports the host's text and the end only after the failure.
        if (failure.code == ErrorCodes::Maintenance) co_await NextFrame(lifetime);
        // Without diagnostics, or if they throw, the diagnosis stays empty and the failure is
        // still reported.
        if (diagnostics) diagnosis = co_await diagnostics->DiagnoseAsync(ConnectivityLink::Api, error, lifetime);
    } catch (const OperationCanceled&) {
    } catch (const std::exception& error) {
        Log::Warning("[StartupApiWatcher] diagnosis failed: {}", error.what());
    }
    if (!lifetime.IsCancelled()) status->ReportApiFailure(diagnosis, failure.code, failure.requestId);
}

}  // namespace Project::App
