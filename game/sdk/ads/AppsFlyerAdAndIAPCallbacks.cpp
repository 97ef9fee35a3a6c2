/*
 * Initialises AppsFlyer, starts or stops it according to the tester's choice, and passes on what
 * ads earn. While the component is enabled, paid events of the MAX formats arrive at
 * OnAdRevenuePaid; AdMob revenue comes in through the static LogAdMobRevenue instead. Both paths
 * send nothing while ThirdPartyAnalytics is off.
 */
#include "game/sdk/ads/AppsFlyerAdAndIAPCallbacks.h"

#include "game/analytics/outside/ThirdPartyAnalytics.h"

using engine::AppsFlyer;
using engine::MaxSdk;

namespace {

constexpr auto Sdk = ThirdPartyAnalytics::Sdk::AppsFlyer;

/// All that may earn something.
std::vector<engine::MaxAds*> Formats() {
    return {&MaxSdk::Interstitial(), &MaxSdk::Rewarded(), &MaxSdk::Banner(), &MaxSdk::MRec(), &MaxSdk::AppOpen()};
}

}  // namespace

void AppsFlyerAdAndIAPCallbacks::Begin() {
    AppsFlyer::SetIsDebug(false);
    AppsFlyer::InitSdk(appsFlyerDevKey, iosAppId, this);
    // An empty value means that no choice was made, and the SDK simply starts. Otherwise true
    // keeps it stopped and false starts it.
    const std::optional<bool> off = ThirdPartyAnalytics::Wanted(Sdk);
    if (off) {
        SetStoppedForTester(*off);
    } else {
        AppsFlyer::StartSdk();
    }
    ThirdPartyAnalytics::Started(Sdk, off);
    ThirdPartyAnalytics::Register(Sdk, SetStoppedForTester);
}

void AppsFlyerAdAndIAPCallbacks::SetStoppedForTester(bool stopped) {
    AppsFlyer::StopSdk(stopped);
    // Begin can come here before the SDK has ever started, so false must start it as well as lift
    // the stop.
    if (!stopped) AppsFlyer::StartSdk();
}

void AppsFlyerAdAndIAPCallbacks::OnEnable() {
    for (auto* ads : Formats()) ads->RevenuePaid.Subscribe(*this, OnAdRevenuePaid);
}

void AppsFlyerAdAndIAPCallbacks::OnDisable() {
    for (auto* ads : Formats()) ads->RevenuePaid.Unsubscribe(*this);
}

void AppsFlyerAdAndIAPCallbacks::OnAdRevenuePaid(const std::string& adUnitId, const engine::MaxAdInfo& ad) {
    if (ThirdPartyAnalytics::Off()) return;
    engine::AppsFlyerTexts additional{{"ad_unit", adUnitId}, {"ad_type", ad.adFormat}, {"placement", ad.placement}};
    // Empty texts are left out: an ad without a placement is sent with its unit and type only.
    std::erase_if(additional, [](const auto& text) { return text.second.empty(); });
    AppsFlyer::LogAdRevenue({.monetizationNetwork = ad.networkName,
                             .mediationNetwork = "ApplovinMax",
                             .currency = "USD",
                             .revenue = ad.revenue},
                            additional);
}

void AppsFlyerAdAndIAPCallbacks::LogAdMobRevenue(const std::string& format, const std::string& adUnitId,
                                                 const std::string& network, double revenue,
                                                 const std::string& currency) {
    if (!Instance() || ThirdPartyAnalytics::Off()) return;
    // The revenue travels as text with six decimals, so 0.0012 is sent as "0.001200".
    AppsFlyer::SendEvent("af_ad_revenue", {{"ad_network", network},
                                           {"ad_unit", adUnitId},
                                           {"ad_format", format},
                                           {"revenue", fmt::format("{:.6f}", revenue)},
                                           {"currency", currency}});
    engine::Log::Info("[AppsFlyer] Ad revenue sent from AdMob: {}, {}, {}, {} {}", network, format, adUnitId, revenue,
                      currency);
}
