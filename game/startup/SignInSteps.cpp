/*
 * Takes the start from the network config to the loaded profile: login, Firebase settings,
 * realtime link, A/B variant, progress. Run chains these steps, and false from it means that
 * startup can't go on. Login and LoadProfile are loops: a failure that may pass is shown, and the
 * step runs again when the player asks for it. A required update goes to AppUpdateGate instead and
 * ends the loop with false.
 */
#include "game/startup/SignInSteps.h"

#include "engine/text/Names.h"
#include "game/analytics/ConnectionFlowAnalytics.h"
#include "game/analytics/SdkInitializationAnalytics.h"
#include "game/analytics/StartupFlowAnalytics.h"
#include "game/analytics/outside/FirebaseInit.h"
#include "game/analytics/outside/FirebaseRemoteConfigLoader.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/app/StartupApiWatcher.h"
#include "game/app/StartupProblems.h"
#include "game/config/AppUpdateGate.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/diagnostics/DebugMode.h"
#include "game/loading/Splashscreen.h"
#include "game/profile/SaveLoadData.h"
#include "game/profile/identity/AuthorizationManager.h"
#include "game/profile/saving/ISaveJournal.h"
#include "game/profile/saving/PlayerSaveService.h"

using namespace Project::App;
using namespace Project::Net::Api;
using engine::CancellationToken;
using engine::Log;
using engine::Task;
using Project::Net::Realtime::ConnectivityLink;
using Project::Scripts::Analytics::Facades::ConnectionFlowAnalytics;
using Project::Scripts::Analytics::Facades::SdkInitializationAnalytics;
using Project::Scripts::Analytics::Facades::StartupFlowAnalytics;

namespace {

constexpr double FirebaseTimeout = 10;

// Dereferenced without a test, so the app layer must be installed first, as GameInitializer::Start
// does.
ConnectionStatusPresenter& Status() { return *ClientApp::App()->status; }

/// The error code of a failed login, for the player and analytics.
std::string CodeOf(const LoginResult& login) {
    // The login's own code is preferred. If it is empty, the name of the outcome is used, such as
    // "UpdateRequired".
    return login.code.empty() ? engine::EnumName(login.outcome) : login.code;
}

void ReportLoadingFailed(const std::string& code) {
    if (auto analytics = ClientApp::AppAnalytics()) analytics->LoadingFailed(code);
}

/// Ends when the player wants to try again.
Task<> ShowError(std::string code, std::string requestId, CancellationToken cancellation) {
    // This is a plain function that returns the presenter's task, so the old API status is cleared
    // at the call and not when the task is awaited.
    Status().ClearApi();
    return Status().ShowErrorAsync({.code = code, .link = ConnectivityLink::Api, .requestId = requestId}, cancellation);
}

// Running out of time is not an error: startup goes on with the values at hand. Only cancellation
// ends the wait differently.
Task<> WaitFirebaseSettings(engine::Ref<FirebaseInit> firebase, CancellationToken cancellation) {
    if (!firebase) co_return;
    const double startedAt = engine::Time::Real();
    const auto waited = [startedAt] { return engine::Time::Real() - startedAt; };
    co_await engine::WaitUntil([=] { return firebase->IsInitialized() || waited() >= FirebaseTimeout; }, cancellation);
    // The wait ends for either of two reasons, so readiness is asked again. Settings that arrive
    // right at the limit still count as ready.
    if (firebase->IsInitialized()) co_return;
    Log::Warning(
        "[GameInitializer] InitializeAuthorizationAndLoadProgress: Firebase settings were not ready in 10 seconds; "
        "using available defaults.");
    // Sent in milliseconds: 10.5 seconds become 10500.
    SdkInitializationAnalytics::FirebaseConfigLoadTimeout(int64_t(waited() * 1000));
}

Task<bool> Login(CancellationToken cancellation) {
    auto& manager = AuthorizationManager::Instance();
    for (;;) {
        DebugMode::Log("Await AuthorizationManager Init");
        co_await manager.Init();
        manager.Object().KeepAcrossScenes();
        const LoginResult& login = manager.LastLogin();
        // Reports each attempt, failed ones too. The session's player id is read only after a
        // successful init; otherwise the text is empty.
        StartupFlowAnalytics::FinishAuth(manager.Inited(), manager.Inited() ? ClientApp::Session()->PlayerIdText() : "",
                                         manager.AccountCreated(), manager.GameIdSource(), CodeOf(login),
                                         login.requestId);
        Status().ClearApi();
        if (manager.Inited()) break;

        Log::Error("Login failed: {} {}.", login.outcome, login.code);
        // Trying again can't help an outdated app, so this case leaves the loop before the error
        // screen with its retry.
        if (login.outcome == LoginOutcome::UpdateRequired) {
            AppUpdateGate::RequireFromServer("api");
            co_return false;
        }
        ReportLoadingFailed(CodeOf(login));
        co_await ShowError(CodeOf(login), login.requestId, cancellation);
    }
    DebugMode::Log("AuthorizationManager is Init");
    Splashscreen::Stage(LoadStage::Profile);
    co_return true;
}

void StartRealtime() {
    auto realtime = ClientApp::Realtime();
    // Without a node address the link isn't started, and sign-in continues without it.
    if (realtime && !NetworkConfigLoader::Instance().NodeUrl().empty()) realtime->Start();
}

Task<> ResolveABTest() {
    // Frozen before the two reads below, so the test starts from this session's fixed values. Run
    // calls this after the wait for Firebase, which gives fetched values the chance to be among
    // them.
    FirebaseRemoteConfigLoader::FreezeSessionValues();
    ABTestService::Initialization(FirebaseRemoteConfigLoader::ABTestMode(),
                                  FirebaseRemoteConfigLoader::ABTestAcceptedVariant())
        .Forget();
    // Initialization runs detached above; the caller waits here for the variant alone.
    return ABTestService::WaitVariant();
}

/// The session was lost, mostly to another device: the player may take it back. False when the app must be updated.
Task<bool> PlayHere(SessionEndReason reason, CancellationToken cancellation) {
    Status().ShowSession(reason);
    // No login is tried until the player asks for it, so this device doesn't take the session back
    // by itself.
    co_await Status().WaitPlayHereAsync(cancellation);
    Status().ClearSession();
    const auto session = ClientApp::Session();
    for (;;) {
        // Uses the credentials the session already holds, so they must be there. A failed attempt
        // is shown and repeated until it succeeds or an update is required.
        const LoginResult login = co_await session->LoginAsync(session->Credentials().value(), cancellation);
        if (login.IsOk()) co_return true;
        if (login.outcome == LoginOutcome::UpdateRequired) {
            AppUpdateGate::RequireFromServer("api");
            co_return false;
        }
        co_await ShowError(CodeOf(login), "", cancellation);
    }
}

// Repeats the load until it succeeds or the app must be updated. What happens between two attempts
// depends on the outcome: a new login for a lost session, an error screen for the rest.
Task<bool> LoadProfile(CancellationToken cancellation) {
    for (;;) {
        DebugMode::Log("Await LoadProgress");
        const LoadProgressOutcome outcome = co_await SaveLoadData::LoadProgress();
        Status().ClearApi();
        if (outcome == LoadProgressOutcome::Ok) co_return true;

        Log::Error("Player progress was not loaded ({}).", outcome);
        switch (outcome) {
            case LoadProgressOutcome::SchemaTooNew:
            // Progress saved in a newer schema is treated like a required update, as this build
            // can't get past either by retrying.
            case LoadProgressOutcome::UpdateRequired: AppUpdateGate::RequireFromServer("api"); co_return false;
            case LoadProgressOutcome::SessionReplaced:
                if (!co_await PlayHere(SessionEndReason::Replaced, cancellation)) co_return false;
                // Leaves only the switch, so the loop loads the progress again under the session
                // just regained.
                break;
            case LoadProgressOutcome::SessionInvalid:
                if (!co_await PlayHere(SessionEndReason::Invalid, cancellation)) co_return false;
                break;
            default: {
                const std::string code = StartupProblems::CodeOf(outcome);
                ReportLoadingFailed(code);
                // Waits for the player's retry, then the loop goes round. The request id is that
                // of the save API's latest request.
                co_await ShowError(code, ClientApp::ApiServices()->saveApi->LastRequestId(), cancellation);
            }
        }
    }
}

/// The previous run ended before the server had confirmed its last save.
void ReportSaveJournal(const SaveJournalFinding& finding) {
    Log::Warning(
        "[GameInitializer] Undelivered save of the previous run: saveId {}, server {}, lag {}, same account {}, age {} "
        "ms, {} bytes, version {}.",
        finding.entry.saveId, finding.serverSaveId, finding.SaveIdLag(), engine::FlagText(finding.sameAccount),
        finding.ageMs, finding.entry.bytes, finding.entry.appVersion);
    ConnectionFlowAnalytics::SaveJournalFound(finding.SaveIdLag(), finding.ageMs, finding.sameAccount,
                                              finding.entry.appVersion, finding.entry.bytes);
}

}  // namespace

Task<bool> SignInSteps::Run(engine::Ref<FirebaseInit> firebase, CancellationToken cancellation) {
    // Started before the config wait and the login, which gives it a head start: the 10 seconds of
    // WaitFirebaseSettings begin only after login.
    if (firebase) firebase->Init();
    auto& config = NetworkConfigLoader::Instance();
    // Two things end the wait, the loaded config or an update that blocks startup. The reference
    // captured by the lambda lives in this coroutine's frame, which stays alive while it waits.
    co_await engine::WaitUntil([&config] { return config.loadComplete() || AppUpdateGate::BlocksStartup(); },
                               cancellation);
    Status().ClearError();  // the player was told when its server didn't answer
    // Not loaded at this point means that the update gate ended the wait.
    if (!config.loadComplete()) co_return false;
    if (config.ApiUrl().empty()) {
        Log::Error("Startup stopped: PlayerSettings.json has no API_URL.");
        StartupFlowAnalytics::ConfigLoadFailed(AnalyticsErrorCode::ConfigEmpty, "api_url_empty", "", {});
        co_return false;
    }
    // Comes after the check of the API address, and before the login and the services used below.
    ClientApp::InstallForGame();
    // Runs beside the login and doesn't delay it.
    if (auto realtime = ClientApp::RealtimeServices()) realtime->CheckMaintenanceAtStartupAsync(cancellation).Forget();
    {
        // The braces set the watcher's lifetime: it covers login to profile and is destroyed on
        // every way out, early returns and exceptions included.
        const StartupApiWatcher watcher;
        if (!co_await Login(cancellation)) co_return false;
        co_await WaitFirebaseSettings(firebase, cancellation);
        // After the login, but not awaited, so a slow link doesn't keep the profile from loading.
        StartRealtime();
        co_await ResolveABTest();
        if (!co_await LoadProfile(cancellation)) co_return false;
    }
    auto& api = *ClientApp::ApiServices();
    // Reached only when LoadProfile has returned true, so the services learn of the progress after
    // it is in place.
    api.OnProgressLoaded();
    // Usually a run has nothing to report; the finding is optional and is tested before it is
    // read.
    if (const auto& finding = api.saveStorage->LastJournalFinding()) ReportSaveJournal(*finding);
    StartupFlowAnalytics::ProgressLoaded(api.saveApi->LastLoadedSchemaVersion(), api.saveApi->LastLoadRequestId());
    DebugMode::Log("Progress is loaded");
    Splashscreen::Stage(LoadStage::Content);
    co_return true;
}
