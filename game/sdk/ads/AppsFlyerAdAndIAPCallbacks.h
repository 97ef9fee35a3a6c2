// Starts the attribution service AppsFlyer, which finds out where players come from, and reports ad revenue to it.
#pragma once

#include "engine/sdk/AppsFlyer.h"
#include "engine/sdk/MaxSdk.h"
#include "game/base/inhouse/LastingService.h"

class AppsFlyerAdAndIAPCallbacks : public LastingService<AppsFlyerAdAndIAPCallbacks>,
                                   public engine::IAppsFlyerConversionData {
public:
    // Set by the scene
    std::string appsFlyerDevKey = "Qm7TwLd4Hx9NbVc2YpKs6R";
    std::string iosAppId = "123456789";

    /// What an ad of Google's own service earned.
    static void LogAdMobRevenue(const std::string& format, const std::string& adUnitId, const std::string& network,
                                double revenue, const std::string& currency);

    void OnEnable() override;
    void OnDisable() override;

    // The game makes no use of where a player comes from.
    void OnConversionDataSuccess(const std::string&) override {}
    void OnConversionDataFail(const std::string&) override {}
    void OnAppOpenAttribution(const std::string&) override {}
    void OnAppOpenAttributionFailure(const std::string&) override {}

private:
    void Begin() override;
    static void SetStoppedForTester(bool stopped);
    static void OnAdRevenuePaid(const std::string& adUnitId, const engine::MaxAdInfo& ad);
};

/// Does nothing: the callbacks above report the revenue, too.
class AppsFlyerAdRevenueHandler : public LastingService<AppsFlyerAdRevenueHandler> {};
