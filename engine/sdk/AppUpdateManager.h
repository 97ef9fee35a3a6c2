// A stand-in for Google Play's in-app updates. No update is available unless its answers are set to offer one.
#pragma once

#include "engine/tasks/Task.h"

#include <boost/describe/enum.hpp>

#include <optional>
#include <string>

namespace engine {

enum class UpdateAvailability { Unknown, UpdateNotAvailable, UpdateAvailable };
BOOST_DESCRIBE_ENUM(UpdateAvailability, Unknown, UpdateNotAvailable, UpdateAvailable)

struct AppUpdateInfo {
    std::string errorCode;  ///< empty when the store has answered; only then is the rest valid
    UpdateAvailability availability = UpdateAvailability::UpdateNotAvailable;
    int availableVersionCode = 0;
    int updatePriority = 0;
    std::optional<int> clientVersionStalenessDays;
    bool isImmediateAllowed = true;
};

struct AppUpdateAnswers {
    std::string creationError;  ///< when set, creating a manager throws it
    AppUpdateInfo info;
    std::string updateErrorCode;  ///< of an update that is started; empty when it succeeds
    double seconds = 0.1;         ///< real time until each answer
};

class AppUpdateManager {
public:
    AppUpdateManager();

    Task<AppUpdateInfo> GetAppUpdateInfo();
    /// The error code when the update has ended; empty when all went well.
    Task<std::string> StartImmediateUpdate();

    static AppUpdateAnswers& Answers();
};

}  // namespace engine
