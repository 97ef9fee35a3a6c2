/*
 * Reports ads to two collectors. RAnalytics gets every watched ad with its placement as given.
 * AppMetrica gets rewarded ads too, but interstitials only if they are known to have been
 * displayed, and an empty placement reaches it as "unknown". Revenue goes to RAnalytics alone.
 */
#include "game/analytics/AdAnalytics.h"

#include "game/analytics/collector/RAnalytics.h"
#include "game/analytics/outside/AppMetricaEvents.h"

namespace Project::Scripts::Analytics::Facades {

namespace {

using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;

engine::Json AppMetricaPlacement(const std::string& placement) {
    engine::Json parameters;
    parameters["placement"] = placement.empty() ? "unknown" : placement;
    return parameters;
}

}  // namespace

void AdAnalytics::RewardAdWatched(Text placement) {
    RAnalytics::Track(Event::RewardAdWatched, Category::AdRewarded, {.properties = {{"placement", placement}}});
    AppMetricaEvents::Send(AppMetricaEventName::AdRewarded, AppMetricaPlacement(placement));
}

void AdAnalytics::InterstitialAdWatched(Text placement, std::optional<bool> displayed) {
    AnalyticsProperties properties{{"placement", placement}};
    // Left out if unknown, so that a missing answer can't be read as "not displayed".
    if (displayed) properties["displayed"] = AnalyticsFlag(*displayed);
    RAnalytics::Track(Event::InterstitialAdWatched, Category::AdInterstitial, {.properties = std::move(properties)});
    // An empty optional compares unequal to true, so nullopt and false both keep the ad out of
    // AppMetrica.
    if (displayed == true) AppMetricaEvents::Send(AppMetricaEventName::AdInterstitial, AppMetricaPlacement(placement));
}

void AdAnalytics::AdRevenue(Text network, Text adUnitId, Text adFormat, Text revenuePrecision, double revenueUsd) {
    // A negative amount drops the whole event, not just its value; 0 is still reported.
    if (revenueUsd < 0) return;
    RAnalytics::Track(Event::AdRevenue, Category::AdRevenue,
                      {.value = revenueUsd,
                       .properties = {{"network", network},
                                      {"ad_unit", adUnitId},
                                      {"ad_format", adFormat},
                                      {"revenue_precision", revenuePrecision},
                                      {"currency", "USD"}}});
}

}  // namespace Project::Scripts::Analytics::Facades
