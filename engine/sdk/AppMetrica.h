// A stand-in for the analytics service AppMetrica. Nothing leaves this machine: what would be sent is raised as an
// event.
#pragma once

#include "engine/core/Event.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine {

struct AppMetricaConfig {
    std::string apiKey;
    bool firstActivationAsUpdate = false;
    bool revenueAutoTrackingEnabled = true;
    bool logs = false;
    std::optional<bool> dataSendingEnabled;  ///< none leaves it as it is
};

struct StartupParamsItem {
    std::string name;
    std::string status;
    std::string errorDetails;
};

struct StartupParams {
    std::optional<std::string> deviceId;
    std::optional<std::string> uuid;
    std::vector<StartupParamsItem> items;
};

struct AppMetricaAnswers {
    std::string activationError;  ///< when set, activation throws it
    std::string startupError;     ///< when set, the start-up parameters don't arrive
    double seconds = 0.1;         ///< real time until they arrive
};

class AppMetrica {
public:
    static void Activate(const AppMetricaConfig& config);
    static bool IsActivated();
    static void SetDataSendingEnabled(bool isEnabled);
    static void SetUserProfileId(const std::string& userId);
    /// The parameters are the text of a JSON object, or nothing.
    static void ReportEvent(const std::string& name, const std::string& json = {});

    /// None before the start-up parameters have come.
    static std::optional<std::string> GetDeviceId();
    static std::optional<std::string> GetUuid();
    static std::string GetLibraryVersion();
    /// The second argument is the error, empty when there is none.
    using StartupCallback = std::function<void(const std::optional<StartupParams>&, const std::string&)>;
    static void RequestStartupParams(StartupCallback done, std::vector<std::string> identifiers);

    static Event<const std::string&, const std::string&>& EventSent();
    static AppMetricaAnswers& Answers();
};

}  // namespace engine
