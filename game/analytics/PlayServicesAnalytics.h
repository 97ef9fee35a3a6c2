// Tells the analytics whether the player has an id at Google Play Games.
#pragma once

#include "game/analytics/collector/AnalyticsErrorCode.h"
#include "game/profile/identity/GPGSManager.h"

namespace Project::Scripts::Analytics::Facades {

class PlayServicesAnalytics {
public:
    static void GooglePlayerIdReceived();
    /// What is used in place of the id, and what is known of the failure.
    static void GooglePlayerIdFailed(GooglePlayerIdFailureReason reason, const std::string& fallback,
                                     const std::string& detail);

    // These raise std::out_of_range for a number that no reason has.

    static std::string ToWire(GooglePlayerIdFailureReason reason);
    static AnalyticsErrorCode ToErrorCode(GooglePlayerIdFailureReason reason);
};

}  // namespace Project::Scripts::Analytics::Facades
