// Legacy analytics: a named value for the publishing platform. The game's own collector receives it through RAnalytics.
#pragma once

#include "engine/text/EnumNames.h"

enum class AnalyticsEventName {
    HardPurchase,  ///< paid with gems
    SoftPurchase,  ///< paid with obolins
};
BOOST_DESCRIBE_ENUM(AnalyticsEventName, HardPurchase, SoftPurchase)

class Analytics {
public:
    template <class T>
    static void SendEvent(const std::string& name, const T& value) {
        Send(name, fmt::format("{}", value));
    }
    template <class T>
    static void SendEvent(AnalyticsEventName name, const T& value) {
        Send(engine::EnumName(name), fmt::format("{}", value));
    }

private:
    static void Send(const std::string& name, const std::string& value);
};
