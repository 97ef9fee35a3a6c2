// A stand-in for the attribution service AppsFlyer. Nothing leaves this machine: what would be sent is raised as an
// event.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ref.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace engine {

using AppsFlyerTexts = std::vector<std::pair<std::string, std::string>>;

struct AppsFlyerAdRevenue {
    std::string monetizationNetwork;
    std::string mediationNetwork;
    std::string currency;
    double revenue = 0;
};

/// Where an installation came from, as the service found out.
class IAppsFlyerConversionData {
public:
    virtual ~IAppsFlyerConversionData() = default;
    virtual void OnConversionDataSuccess(const std::string& conversionData) = 0;
    virtual void OnConversionDataFail(const std::string& error) = 0;
    virtual void OnAppOpenAttribution(const std::string& attributionData) = 0;
    virtual void OnAppOpenAttributionFailure(const std::string& error) = 0;
};

struct AppsFlyerAnswers {
    std::optional<std::string> conversionData;  ///< delivered after each start
    std::optional<std::string> conversionError;
};

class AppsFlyer {
public:
    static void SetIsDebug(bool isOn);
    static void InitSdk(const std::string& devKey, const std::string& appId, Ref<IAppsFlyerConversionData> receiver);
    static void StartSdk();
    /// While it is stopped nothing is sent, whether it was started or not.
    static void StopSdk(bool isStopped);
    static bool IsRunning();

    static void LogAdRevenue(const AppsFlyerAdRevenue& revenue, const AppsFlyerTexts& additional);
    static void SendEvent(const std::string& name, const AppsFlyerTexts& values);

    static Event<const AppsFlyerAdRevenue&, const AppsFlyerTexts&>& AdRevenueSent();
    static Event<const std::string&, const AppsFlyerTexts&>& EventSent();
    static AppsFlyerAnswers& Answers();
};

}  // namespace engine
