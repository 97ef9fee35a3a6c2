// Reports to analytics which ads players watch, and what these earn.
#pragma once

#include <optional>
#include <string>

namespace Project::Scripts::Analytics::Facades {

class AdAnalytics {
public:
    using Text = const std::string&;

    static void RewardAdWatched(Text placement);
    /// nullopt if it is unknown whether the ad was visible.
    static void InterstitialAdWatched(Text placement, std::optional<bool> displayed);
    /// A revenue below 0 is unknown.
    static void AdRevenue(Text network, Text adUnitId, Text adFormat, Text revenuePrecision, double revenueUsd);
};

}  // namespace Project::Scripts::Analytics::Facades
