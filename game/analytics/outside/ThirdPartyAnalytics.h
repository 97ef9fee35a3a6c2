// Disables and re-enables third-party analytics on testers' devices. It doesn't know the services: each one's owner
// queries it at startup and registers a switch.
#pragma once

#include "engine/text/EnumNames.h"

#include <functional>
#include <optional>

class ThirdPartyAnalytics {
public:
    enum class Sdk { Firebase, AppMetrica, AppsFlyer };
    BOOST_DESCRIBE_NESTED_ENUM(Sdk, Firebase, AppMetrica, AppsFlyer)

    /// True stops the service, false lets it run again.
    using Switch = std::function<void(bool off)>;

    /// While this is true nothing is sent to any of them.
    static bool Off();
    /// The state a service should start in: stopped, explicitly re-enabled after a stop, or its own default.
    static std::optional<bool> Wanted(Sdk sdk);
    /// The state that it has started in.
    static void Started(Sdk sdk, std::optional<bool> off);
    /// Replaces any earlier switch, and calls it immediately if the service is in the wrong state.
    static void Register(Sdk sdk, Switch setter);

    static void SubscribeAtLaunch();
};
