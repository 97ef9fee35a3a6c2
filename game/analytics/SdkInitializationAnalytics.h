// Reports to analytics how the start of the in-house SDK layer and of Firebase goes.
#pragma once

#include <cstdint>
#include <exception>
#include <string>

namespace Project::Scripts::Analytics::Facades {

class SdkInitializationAnalytics {
public:
    using Text = const std::string&;

    // SDK layer stages. Each call ends one and reports its duration; ignored outside initialisation.

    static void Started();
    static void ParametersLoaded(Text rawLanguage, Text rawPlatformId);
    static void ManagersCreated();
    static void ServicesInitialized();
    static void StorageInitialized();
    static void LocalizationInitialized();
    static void SubscriptionsConfigured();
    static void Completed(Text rawLanguage, Text rawPlatformId);
    static void Failed(const std::exception& error);

    static void FirebaseFailed(Text status, Text rawError);
    static void FirebaseConfigLoaded(int64_t durationMs, bool activated, bool applied);
    static void FirebaseConfigLoadFailed(int64_t durationMs, Text stage, Text rawError);
    static void FirebaseConfigLoadTimeout(int64_t durationMs);
};

}  // namespace Project::Scripts::Analytics::Facades
