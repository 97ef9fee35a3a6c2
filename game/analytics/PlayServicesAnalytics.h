// Reports to analytics whether the player has an id at Google Play Games.
#pragma once

#include "game/analytics/collector/AnalyticsErrorCode.h"
#include "game/profile/identity/GPGSManager.h"

namespace Project::Scripts::Analytics::Facades {

class PlayServicesAnalytics {
public:
    static void GooglePlayerIdReceived();
    /// Reports the fallback used instead of the id, and the failure details.
    static void GooglePlayerIdFailed(GooglePlayerIdFailureReason reason, const std::string& fallback,
                                     const std::string& detail);

    // These throw std::out_of_range for an invalid reason.

    static std::string ToWire(GooglePlayerIdFailureReason reason);
    static AnalyticsErrorCode ToErrorCode(GooglePlayerIdFailureReason reason);
};

}  // namespace Project::Scripts::Analytics::Facades
