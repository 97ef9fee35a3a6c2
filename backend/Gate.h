// Blocks access during maintenance and for outdated apps. Set by the backend's operator.
#pragma once

#include "game/net/contracts/ErrorInfo.h"
#include "game/net/contracts/http/HealthBodies.h"

namespace Project::Backend {

struct Gate {
    Contracts::MaintenanceState maintenance;
    std::string minVersion;  ///< of the app, such as "1.9.0"; empty lets every version in

    /// Refuses while there is maintenance.
    void CheckOpen() const;
    /// Refuses a version below the minimum.
    void CheckVersion(const std::string& appVersion) const;
};

}  // namespace Project::Backend
