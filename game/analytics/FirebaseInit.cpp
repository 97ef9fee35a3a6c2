/*
 * Checks Firebase's dependencies once, in the background, and counts as initialized whatever the
 * outcome, so that a failed check doesn't hold up those who wait for it.
 */
#include "game/analytics/FirebaseInit.h"

#include "engine/sdk/Firebase.h"
#include "engine/text/EnumNames.h"

void FirebaseInit::Init() {
    // The exchange sets the flag and returns its old value, so only the first call starts a check.
    if (!std::exchange(_started, true)) CheckDependencies().Forget();
}

engine::Task<> FirebaseInit::CheckDependencies() {
    auto status = engine::DependencyStatus::UnavailableOther;
    try {
        status = co_await engine::FirebaseApp::CheckDependenciesAsync();
    } catch (const std::exception&) {  // counts as unavailable
    }
    if (status == engine::DependencyStatus::Available) {
        engine::Log::Info("[Firebase] dependencies available");
    } else {
        engine::Log::Error("Firebase initialization failed: {}, Remote Config is not loaded", status);
    }
    _isInitialized = true;
}
