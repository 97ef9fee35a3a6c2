// Decides whether this build may run, should be updated some time, or must be updated first.
#pragma once

#include "game/base/terms/AppUpdateRequirement.h"

#include <optional>
#include <string>

struct JObjectLaunchConfig;

class AppUpdateGate {
public:
    static constexpr const char* RequiredScreenResource = "AppUpdate/Update Required Screen";

    /// Uses the versions in the remote configuration. An unparsable version imposes no restriction.
    static void Evaluate(const std::optional<JObjectLaunchConfig>& config);
    /// The backend refuses this build. `source` is "api", "node" or "game_server".
    static void RequireFromServer(const std::string& source);
    /// Covers everything for the rest of the run, when an update is required.
    static void ShowRequiredScreen();

    static AppUpdateRequirement Requirement();
    static bool BlocksStartup() { return Requirement() == AppUpdateRequirement::Required; }
    static const std::string& RequiredVersion();  ///< empty when the backend did not name one
    static const std::string& TargetVersion();
    static const std::string& StoreUrl();  ///< empty for the app's usual page
    static const std::string& Source();
};
