/*
 * Checks Firebase's dependencies once, then either opens the event queue and loads the remote
 * configuration, or discards the queue and reports the failure. Both ways end with the component
 * marked as initialized.
 */
#include "game/analytics/outside/FirebaseInit.h"

#include "engine/sdk/Firebase.h"
#include "engine/text/EnumNames.h"
#include "game/analytics/SdkInitializationAnalytics.h"
#include "game/analytics/outside/FirebaseEvents.h"
#include "game/analytics/outside/FirebaseRemoteConfigLoader.h"

using Project::Scripts::Analytics::Facades::SdkInitializationAnalytics;

void FirebaseInit::Init() {
    // The flag is set before the task starts, so a repeated call can't start a second one.
    if (!std::exchange(_started, true)) Start().Forget();
}

engine::Task<> FirebaseInit::Start() {
    // Stays like this if the check throws, which leads into the failure branch below.
    auto status = engine::DependencyStatus::UnavailableOther;
    std::string failure;
    try {
        status = co_await engine::FirebaseApp::CheckDependenciesAsync();
    } catch (const std::exception& error) {
        failure = error.what();
    }
    if (status == engine::DependencyStatus::Available) {
        engine::Log::Info("[Firebase] dependencies available");
        // Before the load, so that events don't wait for the network.
        FirebaseEvents::SetReady();
        co_await FirebaseRemoteConfigLoader::LoadAsync();
    } else {
        engine::Log::Error("Firebase initialization failed: {}, Remote Config is not loaded", status);
        FirebaseEvents::SetFailed();
        SdkInitializationAnalytics::FirebaseFailed(engine::EnumName(status), failure);
    }
    _isInitialized = true;
}
